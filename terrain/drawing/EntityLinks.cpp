/*
 * Ties drawing entities to terrain records through extended data. BuildXData writes kind, project
 * number, record id and surface id; ReadXData takes them apart again and checks that the project
 * is the open one. The public functions only choose between points and strings, and between an
 * entity that is open already and one to be opened by its id. Writer and reader rely on the same
 * order of items, which entities in saved drawings have too.
 */
#include "terrain/drawing/EntityLinks.h"

#include "host/stored/DrawingProjects.h"
#include "platform/database/Database.h"
#include "terrain/application/TerrainApplication.h"

namespace {

constexpr const char* Application = "RuviZeminApp";
// These numbers are stored in drawings: with other values, entities drawn before would no longer
// be recognised.
enum RecordKind { TockaRecord = 0, NizRecord = 1 };

ResultBuffer BuildXData(RecordKind kind, int projectNumber, int id, const c_RuTrPovrsinaId& povrsina) {
    ResultBuffer data;
    // Point 15 of surface 3 in project 2 becomes 1070: 0, 1 and 1071: 2, 15, 3. The second 1070
    // item must be there, as ReadXData refuses a record with fewer than two.
    data.add(1001, Application).add(1070, kind).add(1070, 1);
    return data.add(1071, projectNumber).add(1071, id).add(1071, povrsina.value);
}

template <typename Id>
bool ReadXData(const AcDbObject& entity, RecordKind kind, Id& id, c_RuTrPovrsinaId& povrsina) {
    id = Id();
    std::vector<int> kinds;    // the record's, and one that isn't used
    std::vector<int> numbers;  // project, record, surface
    for (const ResultItem& item : entity.xData(Application)) {
        if (item.code == 1070) kinds.push_back(item.integer());
        if (item.code == 1071) numbers.push_back(item.integer());
    }
    // A refused record leaves the id at 0 and povrsina as the caller had it.
    if (kinds.size() < 2 || kinds[0] != kind || numbers.size() < 2) return false;

    const c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    id = Id(numbers[1]);
    if (numbers.size() > 2)
        povrsina = c_RuTrPovrsinaId(numbers[2]);
    else if (!database.GetPovrsine().empty())
        povrsina = database.GetPovrsine().front()->GetId();
    // The project is compared by name, since the number in the entity is just an index into the
    // list of projects. The id is set by now, so a record of another project gives false along
    // with its id.
    std::string project;
    return GetProjectNameByIndex(numbers[0], project) && project == GetZeminDatabaseName();
}

template <typename Id>
bool ReadXData(const AcDbObjectId& entity, RecordKind kind, Id& id, c_RuTrPovrsinaId& povrsina) {
    id = Id();
    const Opened<AcDbObject> opened(entity);
    return opened && ReadXData(*opened, kind, id, povrsina);
}

}  // namespace

// Extended data can be attached only under an application name that the drawing has registered, so
// this must come before the first picture is drawn.
void RegisterZeminRegApp() {
    if (AcDbDatabase* drawing = GetCurrentDatabase()) drawing->registerApplication(Application);
}

ResultBuffer BuildTockaXData(int projectNumber, const c_RuTrTockaId& id, const c_RuTrPovrsinaId& povrsina) {
    return BuildXData(TockaRecord, projectNumber, id.value, povrsina);
}

ResultBuffer BuildNizXData(int projectNumber, const c_RuTrNizId& id, const c_RuTrPovrsinaId& povrsina) {
    return BuildXData(NizRecord, projectNumber, id.value, povrsina);
}

bool ReadTockaXData(const AcDbObjectId& entity, c_RuTrTockaId& id, c_RuTrPovrsinaId& povrsina) {
    return ReadXData(entity, TockaRecord, id, povrsina);
}

bool ReadTockaXData(const AcDbObject& entity, c_RuTrTockaId& id, c_RuTrPovrsinaId& povrsina) {
    return ReadXData(entity, TockaRecord, id, povrsina);
}

bool ReadNizXData(const AcDbObjectId& entity, c_RuTrNizId& id, c_RuTrPovrsinaId& povrsina) {
    return ReadXData(entity, NizRecord, id, povrsina);
}

bool ReadNizXData(const AcDbObject& entity, c_RuTrNizId& id, c_RuTrPovrsinaId& povrsina) {
    return ReadXData(entity, NizRecord, id, povrsina);
}

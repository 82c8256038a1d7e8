#include "terrain/commands/PointCommands.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/prompts/Deletion.h"
#include "host/prompts/EditorInterface.h"
#include "host/prompts/ResourceGuard.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/commands/GroundInDrawing.h"
#include "terrain/commands/PlacePoints.h"
#include "terrain/drawing/EntityLinks.h"

namespace {

c_RuTrDatabase& Database() {
    return GetZeminApp()->GetDatabase();
}

// The terrain point that an entity shows; null for anything else.
const c_RuTrTocka* TockaOf(const AcDbObjectId& entity) {
    c_RuTrTockaId id;
    c_RuTrPovrsinaId povrsina;
    return ReadTockaXData(entity, id, povrsina) ? Database().FindTocka(id) : nullptr;
}

const c_RuTrNiz* NizOf(const AcDbObjectId& entity) {
    c_RuTrNizId id;
    c_RuTrPovrsinaId povrsina;
    return ReadNizXData(entity, id, povrsina) ? Database().FindNiz(id) : nullptr;
}

// None when the user picks no terrain point.
std::optional<AcGePoint3d> PickTocka(ZeminText prompt, ZeminText otherPicked) {
    int answer = RTCAN;
    const AcDbObjectId picked =
        GetEditorInterface().PickEntityOfClass(ZeminPrompt(prompt), nullptr, {}, &answer);
    if (answer != RTNORM) return {};
    if (const c_RuTrTocka* tocka = TockaOf(picked)) return tocka->point;
    PrintZeminText(otherPicked);
    return {};
}

std::optional<PointPair> PickTwoTocki(const c_RuTrPovrsina& povrsina) {
    if (povrsina.GetTockaCount() == 0) {
        PrintZeminText(ZeminText::SurfaceHasNoPoints);
        return {};
    }
    const auto first = PickTocka(ZeminText::FirstOfTwoPointsPrompt, ZeminText::FirstIsNoTerrainPoint);
    if (!first) return {};
    const auto second = PickTocka(ZeminText::SecondOfTwoPointsPrompt, ZeminText::SecondIsNoTerrainPoint);
    if (!second) return {};
    return PointPair(*first, *second);
}

// Asks for a new text; Enter keeps the old one. False when the user gives up.
bool AskText(ZeminText prompt, RareText& text) {
    constexpr int Longest = 120;
    std::string answer;
    GetEditorInterface().InitGet(0);
    const int result =
        GetEditorInterface().GetStringLen(true, ZeminPrompt(prompt, text.Get()), answer, Longest);
    if (!answer.empty()) text = answer;
    return result == RTNORM || result == RTNONE;
}

// Asks for what shall be different about a point. False when the user gives up.
bool AskChanges(c_RuTrTocka& tocka) {
    GetEditorInterface().InitGet(0);
    const int answer =
        GetEditorInterface().GetReal(ZeminPrompt(ZeminText::HeightPrompt, tocka.point.z), tocka.point.z);
    return (answer == RTNORM || answer == RTNONE) && AskText(ZeminText::NamePrompt, tocka.name) &&
           AskText(ZeminText::DescriptionPrompt, tocka.opis);
}

// Brings a point's record up to date, and replaces the picture of it that the user selected.
void ChangeTocka(const c_RuTrTocka& changed, const AcDbObjectId& picture) {
    c_RuTrDatabase& database = Database();
    database.SetTockaPoint(changed.id, changed.point);
    database.SetTockaName(changed.id, changed.name);
    database.SetTockaOpis(changed.id, changed.opis);
    GetZeminApp()->SetModified(true);

    const c_RuTrSkupTock* group = database.FindSkupTockOf(changed.id);
    const c_RuTrPovrsina* povrsina = group ? database.FindPovrsina(group->povrsina) : nullptr;
    if (povrsina && povrsina->DrawTocka(changed.id)) GetGraphicalInterface().EraseEntity(picture);
    PrintZeminText(ZeminText::PointChanged);
}

// What entities show, as the user knows it: points by their names, or else their heights.
std::string NamesOf(const AcDbObjectIdArray& entities) {
    constexpr int MostNames = 5;
    std::string names;
    int count = 0;
    for (const AcDbObjectId& entity : entities) {
        const c_RuTrTocka* const tocka = TockaOf(entity);
        if (!tocka && !NizOf(entity)) continue;
        if (++count > MostNames) continue;
        AddToList(names, !tocka                ? LoadZeminString(ZeminText::Line)
                         : tocka->name.empty() ? FormatText("%.2lf", tocka->point.z)
                                               : tocka->name.Get());
    }
    return count > MostNames ? FormatText("%s ... (%d)", names, count) : names;
}

// Removes what an entity shows.
bool RemoveRecordOf(const AcDbObjectId& entity) {
    if (const c_RuTrTocka* tocka = TockaOf(entity)) return Database().RemoveTocka(tocka->id);
    const c_RuTrNiz* niz = NizOf(entity);
    return niz && Database().RemoveNiz(niz->GetNizId());
}

// False when the string is so already.
bool SetConstraint(const c_RuTrNiz& niz, bool constraint) {
    c_RuTrPovrsina* povrsina = Database().FindPovrsina(niz.povrsina);
    if (!povrsina || niz.constraint == constraint) return false;
    Database().SetNizConstraint(niz.GetNizId(), constraint);
    if (constraint)
        povrsina->MoveNizToSkupNizov(niz.GetNizId(), niz.skupNizov,
                                     povrsina->EnsureSkupNizov(SkupNizovType::Constraints)->id);
    return true;
}

}  // namespace

int NewTerrainPoint(c_RuTrPovrsina& povrsina) {
    const auto add = [&](const AcGePoint3d& point) {
        const c_RuTrTockaId id = povrsina.AddManualTocka(point, {}, {});
        if (!id) return false;
        GetZeminApp()->SetModified(true);
        povrsina.DrawTocka(id);
        return true;
    };
    return PlacePoints(add, [&] { return PickTwoTocki(povrsina); });
}

void UpdateTerrainPoint() {
    const SelectionPrompts prompts{ZeminPrompt(ZeminText::SelectOnePoint),
                                   ZeminPrompt(ZeminText::SelectOnePoint)};
    AcDbObjectIdArray selection;
    while (ResGuardSSGet(":$:S", &prompts, selection) == RTNORM && !selection.empty()) {
        const c_RuTrTocka* tocka = TockaOf(selection[0]);
        if (!tocka) {
            PrintZeminText(ZeminText::EntityIsNoTerrainPoint);
            continue;
        }
        c_RuTrTocka changed = *tocka;
        if (AskChanges(changed)) return ChangeTocka(changed, selection[0]);
    }
}

int DeleteTerrainPoints() {
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectDrawnPoints, selection)) return 0;
    const std::string names = NamesOf(selection);
    if (!names.empty() && !MayDelete(names)) return 0;
    int deleted = 0;
    for (const AcDbObjectId& entity : selection) {
        if (!RemoveRecordOf(entity)) continue;
        GetGraphicalInterface().EraseEntity(entity);
        ++deleted;
    }
    if (deleted > 0) GetZeminApp()->SetModified(true);
    PrintZeminText(ZeminText::RecordsDeleted, deleted);
    return deleted;
}

void InfoTerrainHeight() {
    if (c_RuTrPovrsina* const povrsina = GetZeminApp()->GetDefaultPovrsina())
        TellHeight([&](double x, double y, double& z) { return povrsina->GetZ(x, y, z); });
}

void MarkNiziConstraint() {
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectStrings, selection)) return;
    c_AcadEditorInt& editor = GetEditorInterface();
    std::string answer;
    editor.InitGet(InitGetNoEmpty, LoadZeminString(ZeminText::YesNoKeywords));
    if (editor.GetKword(ZeminPrompt(ZeminText::AreStringsConstraintsPrompt), answer) != RTNORM) return;

    const bool constraint = EqualsNoCase(answer, "Da");
    int changed = 0;
    for (const AcDbObjectId& entity : selection)
        if (const c_RuTrNiz* niz = NizOf(entity)) changed += SetConstraint(*niz, constraint);
    if (changed > 0) GetZeminApp()->SetModified(true);
    PrintZeminText(constraint ? ZeminText::StringsMadeConstraints : ZeminText::StringsMadeOrdinary, changed);
}

void EmptyTerrainDatabase() {
    if (!MayDelete(LoadZeminString(ZeminText::TreeRoot))) return;
    Database().ClearAll();
    GetZeminApp()->SetModified(true);
}

void SelectTockeInDwg(c_RuTrTockaIdArray& ids) {
    AcDbObjectIdArray selection;
    SelectInDrawing(ZeminText::SelectDrawnPoints, selection);
    for (const AcDbObjectId& entity : selection)
        if (const c_RuTrTocka* tocka = TockaOf(entity)) ids.push_back(tocka->id);
}

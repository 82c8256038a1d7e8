#include "terrain/files/MarksRead.h"

#include "terrain/application/TerrainPrompts.h"
#include "terrain/model/GroundMarks.h"

#include <map>

MarksRead FindMarks(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                    const c_RuTrTockaId& lastBefore) {
    const AcGeVector2d beside(0.5, 0.5);  // metres: a straight track may run along x
    MarksRead read;
    c_RuTrTockaIdArray ids;
    surface.GetTockaIdsOfIncludedGroups(ids);
    std::map<std::string_view, AcGeBoundBlock2d> former;
    std::vector<std::pair<std::string_view, AcGePoint2d>> added;
    for (const c_RuTrTockaId& id : ids) {
        const c_RuTrTocka& tocka = *database.FindTocka(id);
        if (!MayBeGroundMark(tocka)) continue;
        const std::string_view code = GetGroundMark(tocka);
        if (code.empty()) continue;
        const AcGePoint2d place = tocka.point.plan();
        const bool isNew = id > lastBefore;
        if (IsRaisedGroundMark(tocka)) {
            if (isNew && read.raised++ == 0) read.firstRaised = place;
        } else if (isNew) {
            added.emplace_back(code, place);
        } else {
            former[code].extend(place + beside);
            former[code].extend(place - beside);
        }
    }
    for (const auto& [code, place] : added)
        if (const auto box = former.find(code); box != former.end() && box->second.contains(place))
            if (read.again++ == 0) read.code = code;
    return read;
}

void MarksRead::Print() const {
    if (raised > 0) PrintZeminText(ZeminText::PointsTakenForPoles, raised, firstRaised.x, firstRaised.y);
    if (again > 0) PrintZeminText(ZeminText::MarksAmongFormer, again, code);
}

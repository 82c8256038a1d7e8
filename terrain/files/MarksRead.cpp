#include "terrain/files/MarksRead.h"

#include "terrain/application/TerrainPrompts.h"
#include "terrain/model/GroundMarks.h"

#include <map>

MarksRead FindMarks(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                    const c_RuTrTockaId& lastBefore) {
    const AcGeVector2d Beside(0.5, 0.5);  // metres: a straight track may run along x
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
        if (!IsRaisedGroundMark(tocka)) {
            if (id <= lastBefore)
                former[code].extend(tocka.point.plan() + Beside), former[code].extend(tocka.point.plan() - Beside);
            else
                added.emplace_back(code, tocka.point.plan());
        } else if (id > lastBefore && read.raised++ == 0) {
            read.firstRaised = tocka.point.plan();
        }
    }
    for (const auto& [code, place] : added)
        if (const auto box = former.find(code); box != former.end() && box->second.contains(place))
            if (read.again++ == 0) read.code = code;
    return read;
}

void MarksRead::Print() const {
    if (raised > 0)
        PrintZeminText(ZeminText::PointsTakenForPoles, raised, firstRaised.x, firstRaised.y);
    if (again > 0) PrintZeminText(ZeminText::MarksAmongFormer, again, code);
}

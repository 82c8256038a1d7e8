#include "river/exchange/ExportedSection.h"

#include "host/geometry/CurveUtilities.h"
#include "model/values/FlagList.h"
#include "river/RegulationObject.h"
#include "road/plan/PlacedSections.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

// Metres in x and in y, within which a point of a bank is one of a section.
constexpr double BankTolerance = 0.01;

c_ListHecRasPoints GroundOf(const c_RuMnPrProfilDef& section) {
    const c_RuTrTockeOnCurve& terrain = section.GetTerrainPoints();
    c_ListHecRasPoints ground;
    for (int i = 0; i < terrain.GetCount(); ++i)
        if (AcGePoint3d place; terrain.GetTockaPoint3d(i, place))
            ground.push_back({place, terrain.GetParams()[i]});
    return ground;
}

void MoveOntoLine(c_ListHecRasPoints& points, const AcGeLineSeg2d& line) {
    for (c_HecRasPoint& point : points)
        if (AcGePointOnCurve2d foot; IsClosestPointInside(line, point.place.plan(), foot))
            point.place = {foot.point.x, foot.point.y, point.place.z};
}

// The points of an element that runs leftwards go to the front in turn, so that those of a vertical wall
// keep their order too.
c_ListHecRasPoints MarkedPointsOf(const c_FlagList& marks, const PlacedSection& placed, bool& lacksAny) {
    c_ListHecRasPoints marked;
    for (const c_RuMnPrElement& element : placed.section.GetProfil().GetElements().Items()) {
        if (element.GetPointCount() == 0) continue;
        const double from = element.GetFirstPoint()->GetPositionRef().x;
        const double to = element.GetLastPoint()->GetPositionRef().x;
        // A wall rises away from the bed on either side.
        const bool runsRight = to > from || (to == from && from > 0);
        for (const auto& point : element.GetActivePointArray()) {
            if (!marks.HasFlag(element.GetElemTipId().number, point->GetId())) continue;
            if (!point->IsCalculated()) {
                lacksAny = true;
                continue;
            }
            const AcGePoint2d& inSection = point->GetPositionRef();
            const AcGePoint2d inPlan = placed.point + placed.Across() * inSection.x;
            marked.insert(runsRight ? marked.end() : marked.begin(),
                          {{inPlan.x, inPlan.y, inSection.y}, inSection.x});
        }
    }
    std::ranges::stable_sort(marked, {}, &c_HecRasPoint::offset);
    return marked;
}

// A marked point needs a point of the ground at its right. False when one has none, and is left out.
bool ReplaceStretch(c_ListHecRasPoints& surface, const c_ListHecRasPoints& marked) {
    if (marked.empty()) return true;
    const auto first = std::ranges::lower_bound(surface, marked.front().offset, {}, &c_HecRasPoint::offset);
    const auto last = std::ranges::upper_bound(surface, marked.back().offset, {}, &c_HecRasPoint::offset);
    const auto after = surface.erase(first, last);
    if (after == surface.end()) return false;
    surface.insert(after, marked.begin(), marked.end());
    return true;
}

// The offset at which the bank has a point of the ground, whose left end doesn't count. Of several, that of
// the bank's last point, and the leftmost.
std::optional<double> FindBank(const c_RuMnTrTockeOnAlgn& bank, const c_ListHecRasPoints& ground) {
    AcGePoint2dArray points;
    GetZeminApp()->GetDatabase().GetTockePoints2d(bank.GetIdArray(), points);
    for (auto point = points.rbegin(); point != points.rend(); ++point)
        for (std::size_t i = 1; i < ground.size(); ++i)
            if (AreWithin(ground[i].place.plan(), *point, BankTolerance)) return ground[i].offset;
    return {};
}

// In the plan, along the surface.
double LengthRightOf(double offset, const c_ListHecRasPoints& surface) {
    double length = 0;
    for (std::size_t i = 1; i < surface.size(); ++i) {
        const c_HecRasPoint &left = surface[i - 1], &right = surface[i];
        if (right.offset <= offset && left.offset < offset) continue;
        const double share =
            left.offset >= offset ? 1 : (right.offset - offset) / (right.offset - left.offset);
        length += share * (right.place.plan() - left.place.plan()).length();
    }
    return length;
}

std::optional<BySide<double>> BankFractions(const BySide<std::optional<double>>& offsets,
                                            const c_ListHecRasPoints& surface) {
    if (!offsets.left || !offsets.right || surface.empty()) return {};
    const double whole = LengthRightOf(surface.front().offset, surface);
    if (whole <= 0) return {};
    return BySide<double>{LengthRightOf(*offsets.left, surface) / whole,
                          LengthRightOf(*offsets.right, surface) / whole};
}

}  // namespace

std::optional<ExportedSection> ExportSection(c_RuRgRegulacijaObject& river, c_RuMnPrProfilDef& section) {
    ExportedSection exported;
    c_Point2d centre;
    double direction = 0;
    const std::unique_ptr<AcGeLineSeg2d> line = river.GetPrProfilDefSeznam().MakeCrossLine(&section);
    if (!line || !section.GetStac(exported.stac) || !section.GetPlanPoint(centre) ||
        !section.GetPositionValue(direction))
        return {};

    exported.surface = GroundOf(section);
    const BySide<std::optional<double>> banks{FindBank(river.GetBreg(Side::Left), exported.surface),
                                              FindBank(river.GetBreg(Side::Right), exported.surface)};
    if (section.HasFlags(PrProfilDefFlag::TerrainFromNearPoints)) MoveOntoLine(exported.surface, *line);

    const c_FlagList& marks = river.GetFlagList(MarkedPoints::ForRiverExport);
    if (river.CalcPrecni(section, false, false)) {
        const c_ListHecRasPoints marked =
            MarkedPointsOf(marks, {section, centre, direction}, exported.lacksMarkedPoints);
        if (!ReplaceStretch(exported.surface, marked)) exported.lacksMarkedPoints = true;
    } else {
        exported.lacksMarkedPoints = !marks.empty();
    }
    exported.banks = BankFractions(banks, exported.surface);
    return exported;
}

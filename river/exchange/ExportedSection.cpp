/*
 * Turns a section of the river into the line of ground, with its banks, that a hydraulic
 * calculation gets. ExportSection takes the ground, gives it points at the banks, calculates the
 * section and puts the marked points in place of the ground that was built over; the bank
 * fractions come last, since they are measured on the finished surface. Points of the profile are
 * read only after the calculation has succeeded. Lists of points must stay in rising order of
 * offset throughout, because the searches and the merge depend on it. FindCrossing then compares
 * the finished sections with each other.
 */
#include "river/exchange/ExportedSection.h"

#include "host/geometry/CurveUtilities.h"
#include "model/values/FlagList.h"
#include "platform/geometry/CurveOperations.h"
#include "river/ChannelTypes.h"
#include "river/RegulationObject.h"
#include "river/WaterLevels.h"
#include "river/exchange/WettedOrder.h"
#include "road/plan/PlacedSections.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionGround.h"
#include "xsection/stations/StationList.h"
#include "xsection/stations/WaterLevel.h"

#include <algorithm>
#include <array>

namespace {

// Metres within which a bank meets a point of the ground, or a section beside its end.
constexpr double BankTolerance = 0.01;

c_ListHecRasPoints GroundOf(const c_RuMnPrProfilDef& section) {
    const c_RuTrTockeOnCurve terrain = GetGroundOf(section);
    c_ListHecRasPoints ground;
    // A point that yields no place is skipped, so the result can be shorter than the terrain's own
    // list, and indices into the two needn't agree.
    for (int i = 0; i < terrain.GetCount(); ++i)
        if (AcGePoint3d place; terrain.GetTockaPoint3d(i, place))
            ground.push_back({place, terrain.GetParams()[i]});
    return ground;
}

// By offset and height.
AcGePoint2dArray LineThrough(const c_ListHecRasPoints& points) {
    AcGePoint2dArray line;
    for (const c_HecRasPoint& point : points) line.push_back({point.offset, point.place.z});
    return line;
}

// Changes only the place in the plan: height and offset stay, and with them the order of the list.
// A point whose foot would fall beyond the line's ends isn't moved.
void MoveOntoLine(c_ListHecRasPoints& points, const AcGeLineSeg2d& line) {
    for (c_HecRasPoint& point : points)
        if (AcGePointOnCurve2d foot; IsClosestPointInside(line, point.place.plan(), foot))
            point.place = {foot.point.x, foot.point.y, point.place.z};
}

// On the line along which the ground was taken, which a surveyor may have laid askew.
AcGePoint2d PlaceAt(double offset, const c_ListHecRasPoints& ground, const PlacedSection& placed) {
    if (ground.empty()) return placed.point + placed.Across() * offset;
    const auto next = std::ranges::upper_bound(ground, offset, {}, &c_HecRasPoint::offset);
    const c_HecRasPoint& last = next == ground.begin() ? *next : *std::prev(next);
    // Beyond either end there is nothing to interpolate, so the place is reached from the end
    // point, straight across the axis.
    if (next == ground.begin() || next == ground.end())
        return last.place.plan() + placed.Across() * (offset - last.offset);
    // For offset 14 between points at 10 and 20 the share is 0.4. The next point lies strictly to
    // the right of the offset and the last one doesn't, so the divisor is never zero, even where
    // points share an offset.
    const double share = (offset - last.offset) / (next->offset - last.offset);
    return last.place.plan() + (next->place.plan() - last.place.plan()) * share;
}

bool IsOfChannel(const c_RuMnPrElement& element) {
    const c_RuMnPrElemTip* const type = element.GetElemTip();
    return type && (type->name == ChannelType::Bed || type->name == ChannelType::Slope.left ||
                    type->name == ChannelType::Slope.right);
}

// Areas, descriptions and the water's own lines are in the profile too, but nothing is built along
// them. The leftmost point is asked for because FindMarkedStretches reads the ends of such a line
// without checking.
bool IsBuilt(const c_RuMnPrElement& element) {
    const c_RuMnPrElemTip* const type = element.GetElemTip();
    return type && !type->IsAreaType() && !type->IsUserDescription() && !IsWaterLine(type->name) &&
           element.GetLeftmostPoint();
}

// A mark consists of the number of a line's type and the id of a point. It names no section, so
// the same marks hold for all sections of the river.
bool IsMarked(const c_FlagList& marks, const c_RuMnPrElement& line, const c_RuMnPrElemPoint& point) {
    return marks.HasFlag(line.GetElemTipId().number, point.GetId());
}

// Asks about the line's type alone: it is also true where this section's line lacks the point that
// is marked.
bool HasMarks(const c_FlagList& marks, const c_RuMnPrElement& line) {
    return std::ranges::count(marks, line.GetElemTipId().number, &c_FlagList::value_type::first) > 0;
}

RankedLines LinesUnderWater(const c_FlagList& marks, const c_RuMnPrProfil& profile,
                            const c_ListHecRasPoints& ground) {
    // Three ranks: first the channel and the lines with marks, then whatever else is built, and
    // last the ground, which is added after the loop.
    RankedLines lines(2);
    for (const c_RuMnPrElement& element : profile.GetElements().Items()) {
        if (!IsBuilt(element)) continue;
        AcGePoint2dArray line;
        for (const auto& point : element.GetActivePointArray())
            if (point->IsCalculated()) line.push_back(point->GetPositionRef());
        lines[IsOfChannel(element) || HasMarks(marks, element) ? 0 : 1].push_back(std::move(line));
    }
    lines.push_back({LineThrough(ground)});
    return lines;
}

// Gathers the marked points of all lines, puts them in order along the wetted line and finds their
// places in the plan. `lacksAny` is only ever set to true here, so the caller has to start it as
// false.
c_ListHecRasPoints MarkedPointsOf(const c_FlagList& marks, const PlacedSection& placed,
                                  const c_ListHecRasPoints& ground, bool& lacksAny) {
    const c_RuMnPrProfil& profile = placed.section.GetProfil();
    AcGePoint2dArray marked;
    for (const c_RuMnPrElement& element : profile.GetElements().Items())
        for (const auto& point : element.GetActivePointArray()) {
            if (!IsMarked(marks, element, *point)) continue;
            if (point->IsCalculated())
                marked.push_back(point->GetPositionRef());
            else
                lacksAny = true;
        }
    PutInWettedOrder(marked, LinesUnderWater(marks, profile, ground), FindWater(profile));
    c_ListHecRasPoints points;
    for (const AcGePoint2d& point : marked) {
        // In the profile x is the offset and y the height. A point at (6, 98) gets the plan
        // position of offset 6 on the ground's line, and height 98.
        const AcGePoint2d inPlan = PlaceAt(point.x, ground, placed);
        points.push_back({{inPlan.x, inPlan.y, point.y}, point.x});
    }
    return points;
}

// The bed and its slopes are exported whole, of other lines, such as a wall, the stretch that is marked.
std::span<const CloningPtr<c_RuMnPrElemPoint>> PointsToExport(const c_FlagList& marks,
                                                              const c_RuMnPrElement& element) {
    const std::span points(element.GetActivePointArray());
    if (IsOfChannel(element)) return points;
    const auto isMarked = [&](const auto& point) { return IsMarked(marks, element, *point); };
    const auto first = std::ranges::find_if(points, isMarked);
    // The search from the back stops at the first marked point, and base() is one past the one it
    // finds, so both marked ends are included. With the second and fourth of five points marked,
    // the second to fourth are returned. With none marked the range is empty.
    const auto last = std::find_if(points.rbegin(), std::reverse_iterator(first), isMarked).base();
    return {first, last};
}

bool LeavesOutCorners(const c_FlagList& marks, const c_RuMnPrProfil& profile,
                      const c_ListHecRasPoints& surface) {
    // Without marks nothing was meant to be exported but the ground, and a single point makes no
    // line to measure from.
    if (marks.empty() || surface.size() < 2) return false;
    const AcGePolyline2d line(LineThrough(surface));
    const auto isBeside = [&](const AcGePoint2d& place) {
        // Metres. A corner nearer than this to the exported line changes nothing that matters, as
        // one in the middle of a straight stretch.
        constexpr double Worth = 0.01;
        return line.closestPoint(place).point.distanceTo(place) > Worth;
    };
    return std::ranges::any_of(profile.GetElements().Items(), [&](const c_RuMnPrElement& element) {
        return std::ranges::any_of(PointsToExport(marks, element), [&](const auto& point) {
            return point->IsCalculated() && !IsMarked(marks, element, *point) &&
                   isBeside(point->GetPositionRef());
        });
    });
}

// Lines that touch each other, as the bed, its slopes and a berm do, with the offsets between which they lie.
struct BuiltStretch {
    std::vector<const c_RuMnPrElement*> lines;
    double from = INFINITY;
    double to = -INFINITY;
};

// Asked both ways, because the end of one line may rest on the middle of the other. Lines that
// merely cross, with no end on each other, don't touch.
bool Touch(const c_RuMnPrElement& one, const c_RuMnPrElement& other) {
    const auto ends = [](const c_RuMnPrElement& line, const c_RuMnPrElement& on) {
        return std::ranges::any_of(std::array{line.GetFirstPoint(), line.GetLastPoint()},
                                   [&](const c_RuMnPrElemPoint* end) {
                                       return end->IsCalculated() && on.IsPointOn(end->GetPositionRef());
                                   });
    };
    return ends(one, other) || ends(other, one);
}

// Those that have marked points.
std::vector<BuiltStretch> FindMarkedStretches(const c_FlagList& marks, const c_RuMnPrProfil& profile) {
    std::vector<BuiltStretch> stretches;
    for (const c_RuMnPrElement& element : profile.GetElements().Items()) {
        if (!IsBuilt(element)) continue;
        BuiltStretch joined{{&element},
                            element.GetLeftmostPoint()->GetPositionRef().x,
                            element.GetRightmostPoint()->GetPositionRef().x};
        // A new line takes in all the stretches that it touches. With the bed and a distant berm
        // found first, the slope between them removes both and leaves one stretch of three lines.
        // The condition gathers what it removes, which works because it is asked once for each
        // stretch.
        std::erase_if(stretches, [&](const BuiltStretch& one) {
            const auto touches = [&](const c_RuMnPrElement* line) { return Touch(*line, element); };
            if (std::ranges::none_of(one.lines, touches)) return false;
            joined.lines.insert(joined.lines.end(), one.lines.begin(), one.lines.end());
            joined.from = std::min(joined.from, one.from);
            joined.to = std::max(joined.to, one.to);
            return true;
        });
        stretches.push_back(std::move(joined));
    }
    // Done only after all lines are joined: a stretch without marks may still have been linked to
    // a marked line by a later one.
    std::erase_if(stretches, [&](const BuiltStretch& one) {
        return std::ranges::none_of(one.lines, [&](const auto* line) { return HasMarks(marks, *line); });
    });
    return stretches;
}

// The marked points take the place of the ground from the first to the last. But between lines that don't
// touch, as the channel and a dyke, nothing is built, and the ground stays. False when a marked point has no
// point of the ground at its right, and is left out.
bool ReplaceGround(c_ListHecRasPoints& surface, const c_ListHecRasPoints& marked,
                   std::span<const BuiltStretch> built) {
    if (marked.empty()) return true;
    const auto isBuilt = [&](const c_HecRasPoint& point) {
        return std::ranges::any_of(built, [&](const BuiltStretch& one) {
            return one.from <= point.offset && point.offset <= one.to;
        });
    };
    // Both conditions are needed. With marked points from -8 to 30 and stretches from -8 to 8 and
    // from 20 to 30, a ground point at 5 goes, while one at 14 stays.
    std::erase_if(surface, [&](const c_HecRasPoint& point) {
        return marked.front().offset <= point.offset && point.offset <= marked.back().offset &&
               isBuilt(point);
    });
    // A last ground point at the very offset of the last marked one doesn't count as lying to its
    // right.
    if (surface.empty() || surface.back().offset <= marked.back().offset) return false;
    const auto added = surface.insert(surface.end(), marked.begin(), marked.end());
    // Both parts must already be in order of offset. The merge keeps equal offsets as they were:
    // the foot and top of an upright wall stay in their wetted order, after any ground point at
    // the same offset.
    std::ranges::inplace_merge(surface, added, {}, &c_HecRasPoint::offset);
    return true;
}

// The offset at which the bank, as it is drawn, crosses the section: of several, the one nearest to the axis.
std::optional<double> FindBank(const c_RuMnTrTockeOnAlgn& bank, const c_RuMnPrProfilDef& section,
                               const c_ListHecRasPoints& ground) {
    std::vector<double> offsets;
    // A section may have taken a point of the bank that lies beside its line.
    const c_RuTrTockeOnCurve& terrain = section.GetTerrainPoints();
    for (int i = 0; i < terrain.GetCount(); ++i)
        if (bank.Contains(terrain.GetIdArray()[i])) offsets.push_back(terrain.GetParams()[i]);

    AcGePoint2dArray points, line;
    GetZeminApp()->GetDatabase().GetTockePoints2d(bank.GetIdArray(), points);
    for (const c_HecRasPoint& point : ground) line.push_back(point.place.plan());
    // Crossings are sought only when the section has taken no point of the bank. Both lines need
    // two points, which also keeps the subtraction below from going under zero.
    if (offsets.empty() && points.size() > 1 && line.size() > 1)
        for (const CurveCrossing2d& crossing :
             Intersect(AcGePolyline2d(line), AcGePolyline2d(points), {BankTolerance})) {
            // The whole part of the crossing's position names the stretch of ground, the rest the
            // share of it. A position of 2.25 between offsets 10 and 14 gives 11. At the very last
            // point the index is held one lower and the share becomes 1, so that `before + 1`
            // stays in range.
            const std::size_t before = std::min(std::size_t(crossing.first), line.size() - 2);
            offsets.push_back(
                std::lerp(ground[before].offset, ground[before + 1].offset, crossing.first - double(before)));
        }

    const auto nearest =
        std::ranges::min_element(offsets, {}, [](double offset) { return std::abs(offset); });
    return nearest == offsets.end() ? std::nullopt : std::optional(*nearest);
}

// The surface's height, unless the section has a ground of its own.
std::optional<double> SurfaceHeight(const c_RuRgRegulacijaObject& river, const c_RuMnPrProfilDef& section,
                                    const AcGePoint2d& place) {
    double height = 0;
    // Once points were added to the section or removed, the surface may differ from its ground,
    // and AddBankPoint interpolates between the neighbours instead.
    const bool isOfSurface = section.HasFlags(PrProfilDefFlag::TerrainFromSurface) &&
                             section.GetAddedPoints().empty() && section.GetRemovedPoints().empty();
    if (!isOfSurface || !GetZeminApp()->GetZ(river.GetDefaultPovrsinaId(), place.x, place.y, height))
        return {};
    return height;
}

// Gives the ground a point at the bank, unless it has one there. False for a bank beyond its ends.
bool AddBankPoint(const c_RuRgRegulacijaObject& river, const PlacedSection& placed, double offset,
                  c_ListHecRasPoints& ground) {
    // Starts a tolerance to the left, so that a point just short of the bank is found too. For a
    // bank at 12, one at 11.995 will do and nothing is added.
    const auto next = std::ranges::lower_bound(ground, offset - BankTolerance, {}, &c_HecRasPoint::offset);
    if (next == ground.end()) return false;
    if (next->offset <= offset + BankTolerance) return true;
    if (next == ground.begin()) return false;
    const c_HecRasPoint& last = *std::prev(next);
    const double share = (offset - last.offset) / (next->offset - last.offset);
    const AcGePoint2d place = PlaceAt(offset, ground, placed);
    // Between points at offsets 10 and 14 with heights 100 and 102, a bank at 12 gets 101, unless
    // the surface gives a height. All this is worked out before the insertion, which may move the
    // points that `last` and `next` refer to.
    const double height =
        SurfaceHeight(river, placed.section, place).value_or(std::lerp(last.place.z, next->place.z, share));
    ground.insert(next, {{place.x, place.y, height}, offset});
    return true;
}

// In the plan, along the surface.
double LengthRightOf(double offset, const c_ListHecRasPoints& surface) {
    double length = 0;
    for (std::size_t i = 1; i < surface.size(); ++i) {
        const c_HecRasPoint &left = surface[i - 1], &right = surface[i];
        // Stretches that end at or before the offset are skipped. One that starts at it counts
        // whole, even if it has no width in offset, so the division below is reached only where
        // the offset lies inside the stretch.
        if (right.offset <= offset && left.offset < offset) continue;
        // From offset 14, a stretch from 10 to 20 counts for 0.6 of its length.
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
    // Points that all share one place give no length to divide by.
    if (whole <= 0) return {};
    // On a straight surface from -20 to 30, banks at -5 and 10 give 35 / 50 = 0.7 for the left and
    // 20 / 50 = 0.4 for the right.
    return BySide<double>{LengthRightOf(*offsets.left, surface) / whole,
                          LengthRightOf(*offsets.right, surface) / whole};
}

// The comparisons agree only when the channel is on the same side of both: for banks at 12 and 20
// and a channel at 0 both are true. Which bank is further left makes no difference.
bool LiesBeside(const BySide<std::optional<double>>& banks, double channel) {
    return banks.left && banks.right && (channel < *banks.left) == (channel < *banks.right);
}

// The ground with the channel in it, whether or not that is marked for export. Empty where it has no place
// there.
AcGePoint2dArray BuildChannel(c_ListHecRasPoints ground, c_FlagList marks, const PlacedSection& placed) {
    // The ground and the marks are copies, so marking the whole channel here touches neither the
    // river's marks nor the surface that is being exported.
    const c_RuMnPrProfil& profile = placed.section.GetProfil();
    for (const c_RuMnPrElement& element : profile.GetElements().Items())
        if (IsOfChannel(element))
            for (const auto& point : element.GetActivePointArray())
                marks.SetFlag(element.GetElemTipId().number, point->GetId(), true);
    bool lacksAny = false;
    const c_ListHecRasPoints channel = MarkedPointsOf(marks, placed, ground, lacksAny);
    // HasBankInChannel takes an empty line to mean that there is nothing to judge.
    const bool hasPlace = ReplaceGround(ground, channel, FindMarkedStretches(marks, profile));
    return hasPlace ? LineThrough(ground) : AcGePoint2dArray();
}

// Such a bank is as low as the bed, and the land rises only behind it. Even a brook's bank is higher.
bool StandsInBed(double height, double bed, const std::vector<double>& landBehind) {
    constexpr double HighestInBed = 0.2, LowestLand = 1;  // metres
    // With the bed at 95, a bank at 95.1 and land at 97 behind it, both conditions hold. The list
    // of heights must not be empty, and heightsBetween puts at least two in it.
    return height < bed + HighestInBed && std::ranges::max(landBehind) > height + LowestLand;
}

// Its ground is gone, and what was built there rises away from the channel. On a berm it may be meant to be.
bool StandsOnDugSlope(double bank, Side side, const AcGePoint2dArray& ground, const AcGePoint2dArray& line) {
    constexpr double LeastDug = 0.5, Step = 0.1, LeastRise = 0.1 * Step;  // metres
    const double height = *TopOfPath(line, bank);
    // With ground at 100 and the channel's line at 98.5, 1.5 has been dug away. If the line then
    // rises by 0.05 in the next 0.1 outwards, the bank is on a slope. A level berm doesn't rise,
    // and passes.
    return *TopOfPath(ground, bank) - height > LeastDug &&
           *TopOfPath(line, bank + OutwardSign(side) * Step) - height > LeastRise;
}

// `line` is the ground with the channel in it.
bool HasBankInChannel(const BySide<std::optional<double>>& banks, const AcGePoint2dArray& ground,
                      const AcGePoint2dArray& line) {
    constexpr double Reach = 20;  // metres
    if (!banks.left || !banks.right || line.size() < 2) return false;
    const auto heightsBetween = [&](double from, double to) {
        // The line is straight between its points, so its ends and the corners between them hold
        // the highest and the lowest height.
        std::vector<double> heights{*TopOfPath(line, from), *TopOfPath(line, to)};
        for (const AcGePoint2d& point : line)
            if (point.x > from && point.x < to) heights.push_back(point.y);
        return heights;
    };
    // Put in order of offset, since the right bank may have come to lie left of the other. What
    // counts as behind, or outwards, follows from this order and not from the banks' names.
    const auto [first, last] = std::minmax(*banks.left, *banks.right);
    const double bed = std::ranges::min(heightsBetween(first, last));
    return StandsInBed(*TopOfPath(line, first), bed, heightsBetween(first - Reach, first)) ||
           StandsInBed(*TopOfPath(line, last), bed, heightsBetween(last, last + Reach)) ||
           StandsOnDugSlope(first, Side::Left, ground, line) ||
           StandsOnDugSlope(last, Side::Right, ground, line);
}

}  // namespace

std::optional<ExportedSection> ExportSection(c_RuRgRegulacijaObject& river, c_RuMnPrProfilDef& section) {
    ExportedSection exported;
    exported.section = &section;
    c_Point2d centre;
    double direction = 0;
    const std::unique_ptr<AcGeLineSeg2d> line = river.GetPrProfilDefSeznam().MakeCrossLine(&section);
    // Each of these is needed to place the section in the plan, so without one of them there is
    // nothing to export.
    if (!line || !section.GetStac(exported.stac) || !section.GetPlanPoint(centre) ||
        !section.GetPositionValue(direction))
        return {};

    const PlacedSection placed{section, centre, direction};
    exported.surface = GroundOf(section);
    // Has to come before the banks are sought, because FindBank crosses them with the line through
    // these points.
    if (section.HasFlags(PrProfilDefFlag::TerrainFromNearPoints)) MoveOntoLine(exported.surface, *line);
    BySide<std::optional<double>> banks;
    for (const Side side : BothSides) {
        banks[side] = FindBank(river.GetBreg(side), section, exported.surface);
        // A bank that gets no point in the ground is dropped, and from there on is treated as one
        // that doesn't cross the section.
        if (banks[side] && !AddBankPoint(river, placed, *banks[side], exported.surface)) banks[side].reset();
    }

    const c_FlagList& marks = river.GetFlagList(MarkedPoints::ForRiverExport);
    if (river.CalcPrecni(section, false, false)) {
        // Has to be asked before ReplaceGround changes the surface, because it compares the bare
        // ground with the ground that has the channel in it.
        exported.hasBankInChannel = HasBankInChannel(banks, LineThrough(exported.surface),
                                                     BuildChannel(exported.surface, marks, placed));
        const c_ListHecRasPoints marked =
            MarkedPointsOf(marks, placed, exported.surface, exported.lacksMarkedPoints);
        if (!ReplaceGround(exported.surface, marked, FindMarkedStretches(marks, section.GetProfil())))
            exported.lacksMarkedPoints = true;
        // Judged on the merged surface, as the question is whether the line that leaves here
        // passes the corners.
        exported.leavesOutCorners = LeavesOutCorners(marks, section.GetProfil(), exported.surface);
        exported.isBesideBanks = !marks.empty() && LiesBeside(banks, FindWater(section.GetProfil()));
    } else {
        // Without a calculated profile no marked point has a position: the bare ground is
        // exported, and the marks, if there are any, count as lacking.
        exported.lacksMarkedPoints = !marks.empty();
    }
    exported.banks = BankFractions(banks, exported.surface);
    return exported;
}

std::vector<const c_RuMnPrProfilDef*> FindCrossing(std::span<const ExportedSection> sections) {
    struct CutLine {
        const c_RuMnPrProfilDef* section;
        AcGeLineSeg2d line;
    };
    std::vector<CutLine> cutLines;
    // A section with fewer than two points has no line in the plan, and can't cross another.
    for (const ExportedSection& one : sections)
        if (one.surface.size() > 1)
            cutLines.push_back(
                {one.section, {one.surface.front().place.plan(), one.surface.back().place.plan()}});
    std::vector<const c_RuMnPrProfilDef*> crossing;
    // Each line is compared with all the others, so both sections of a crossing pair are reported,
    // in the order in which they came. The comparison of addresses keeps a line from being found
    // to cross itself.
    for (const CutLine& cut : cutLines)
        if (std::ranges::any_of(cutLines, [&](const CutLine& other) {
                return &other != &cut && !Intersect(cut.line, other.line).empty();
            }))
            crossing.push_back(cut.section);
    return crossing;
}

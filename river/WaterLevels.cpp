/*
 * Keeps the water level of a section as two elements of its profile, and finds where that water
 * ends on either side. SetWaterLevel adds the short level line, calculates the section so that
 * FindWater can read the bed, and only then adds the surface, whose ends start as intersections
 * with the lines that ShoresOf lists. LeadWaterToShores works on a calculated profile and puts
 * fixed points in place of those ends wherever FindShore finds a better place. Where it finds
 * none, the intersection stays.
 */
#include "river/WaterLevels.h"

#include "model/values/FlagList.h"
#include "river/ChannelTypes.h"
#include "river/RegulationObject.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

constexpr int SurfaceColour = 142;
constexpr double HalfLevelWidth = 5;

std::unique_ptr<c_RuMnPrElement> NewLevel(c_RuMnPrElemTipMap& types, double height) {
    auto level =
        std::make_unique<c_RuMnPrElement>(types.GetOrAddType(WaterLevelType, WaterLevelType, WaterColour));
    level->AddFixedPoints(AcGePoint2dArray{{-HalfLevelWidth, height}, {HalfLevelWidth, height}});
    return level;
}

// The lines at which the water may end on that side, the likelier first: the level is that of the surface
// that was exported. Above the slopes a dyke holds it, if its points were exported too.
c_RuMnPrElemTipIdArray ShoresOf(const c_RuRgRegulacijaObject& river, Side side) {
    c_RuMnPrElemTipIdArray shores;
    const auto add = [&](const c_RuMnPrElemTip* type) {
        // A line already in the list keeps its earlier place, so the ground can be added again at
        // the end without losing its rank. Types that the river doesn't have are passed over.
        if (type && !shores.Contains(type->id)) shores.push_back(type->id);
    };
    const c_RuMnPrElemTipMap& types = river.GetPrElemTipMap();
    const c_FlagList& marks = river.GetFlagList(MarkedPoints::ForRiverExport);
    // FindShore looks at the front of the list to learn whether the water is to end on the ground,
    // so this order carries meaning.
    if (marks.empty()) add(types.FindByName(ChannelType::Ground));
    add(types.FindByName(ChannelType::Slope[side]));
    // Only the type's number is used here: several marked points of one line add that line once.
    for (const auto& [type, point] : marks) add(types.FindById({&river, std::int32_t(type)}));
    add(types.FindByName(ChannelType::Ground));
    return shores;
}

// Its points are the left shore, the right one, and that between them from which they are found.
std::unique_ptr<c_RuMnPrElement> NewSurface(c_RuRgRegulacijaObject& river, double offset, double height) {
    c_RuMnPrElemTipMap& types = river.GetPrElemTipMap();
    auto surface = std::make_unique<c_RuMnPrElement>(
        types.GetOrAddType(WaterSurfaceType, WaterSurfaceType, SurfaceColour));
    const c_RuMnPrPointReference middle =
        surface->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(offset, height));
    // Each end goes in just before the middle, which gives left, right, middle. LeadWaterToShores
    // counts on it: it takes the ends at 0 and 1 and the middle as the last point.
    for (const Side side : BothSides)
        surface->InsertPointBefore(middle, std::make_unique<c_RuMnPrElemPointIntersect>(
                                               middle, OutwardSign(side), 0, ShoresOf(river, side)));
    return surface;
}

// Looks along a level ray from the point outwards, so what it finds has the height of the water. A
// line that is missing or isn't calculated is never met.
std::optional<AcGePoint2d> MeetFrom(const AcGePoint2d& from, Side side, const c_RuMnPrElement* line) {
    const c_Line2d way{from, from + AcGeVector2d(OutwardSign(side), 0), c_Line2d::Ray};
    return line && line->IsCalculated() ? NearestCrossing(line->GetPath(PathBuffer()), way) : std::nullopt;
}

// Where the ground has no height at that offset, 0 stands in for the difference, and the point
// counts as not under it.
bool IsUnder(const AcGePoint2d& point, const c_RuMnPrElement& ground) {
    return HeightOverPath(ground.GetPath(PathBuffer()), point).value_or(0) < 0;
}

// The nearest that one of the lines meets; none where it meets none.
std::optional<AcGePoint2d> MeetNearest(const AcGePoint2d& from, Side side, const c_RuMnPrProfil& profile,
                                       const c_RuMnPrElemTipIdArray& lines) {
    std::optional<AcGePoint2d> nearest;
    // Only a strictly nearer crossing replaces the one found before, so of two at the same
    // distance the earlier line in the list wins.
    for (const c_RuMnPrElemTipId& line : lines)
        if (const auto met = MeetFrom(from, side, profile.FindElement(line));
            met && (!nearest || met->distanceTo(from) < nearest->distanceTo(from)))
            nearest = met;
    return nearest;
}

// Between the slopes the old ground is dug away: it holds the water only beyond their ends, or where nothing
// but the ground was exported and the water stands over that.
std::optional<AcGePoint2d> FindShore(const c_RuMnPrProfil& profile, Side side, const AcGePoint2d& water,
                                     c_RuMnPrElemTipIdArray lines) {
    const c_RuMnPrElement* const ground = profile.FindElementByName(ChannelType::Ground);
    const c_RuMnPrElement* const slope = profile.FindElementByName(ChannelType::Slope[side]);
    if (!ground || !slope || !slope->IsCalculated()) return std::nullopt;
    const bool isOfGround = !lines.empty() && lines.front() == ground->GetElemTipId();
    // With ground at 100 and water at 101 the intersection with the ground is left to stand. With
    // water at 99 the channel holds it, and the search goes on along the slope.
    if (isOfGround && !IsUnder(water, *ground)) return std::nullopt;
    if (const auto onSlope = MeetFrom(water, side, slope)) return onSlope;

    // The list is this function's own copy. The ground is taken out because a ray from the middle
    // could meet it between the slopes, where it no longer exists.
    std::erase(lines, ground->GetElemTipId());
    if (const auto onDyke = MeetNearest(water, side, profile, lines)) return onDyke;
    const AcGePoint2d& end = slope->GetLastPoint()->GetPositionRef();
    // Water lower than the slope's end should have met the slope. As it didn't, no shore is made
    // up for it.
    if (end.y > water.y) return std::nullopt;
    const AcGePoint2d overEnd(end.x, water.y);
    // Say the slope ends at offset 12 and height 100, with the water at 101. If the ground there
    // is at 103, the shore is at 12 itself; if it is at 100, the search goes on outwards from 12.
    return IsUnder(overEnd, *ground) ? overEnd : MeetFrom(overEnd, side, ground);
}

}  // namespace

double FindWater(const c_RuMnPrProfil& profile) {
    const c_RuMnPrElement* const bed = profile.FindElementByName(ChannelType::Bed);
    if (!bed || !bed->GetLeftmostPoint()) return 0;
    const double left = bed->GetLeftmostPoint()->GetPositionRef().x;
    const double right = bed->GetRightmostPoint()->GetPositionRef().x;
    // A bed from -3 to 5 has the axis in it and gives 0; one from 4 to 10 gives its middle, 7.
    return left <= 0 && 0 <= right ? 0 : (left + right) / 2;
}

void LeadWaterToShores(c_RuMnPrProfil& profile) {
    c_RuMnPrElement* const surface = profile.FindElementByName(WaterSurfaceType);
    const c_RuMnPrElemPoint* const middle = surface ? surface->GetLastPoint() : nullptr;
    if (!middle || !middle->IsCalculated()) return;
    const AcGePoint2d water = middle->GetPositionRef();
    for (const Side side : BothSides) {
        const int index = side == Side::Left ? 0 : 1;
        // Only an end that is still an intersection carries a list of lines to search. One of
        // another kind, such as a fixed point, is left as it is.
        const auto* const end = dynamic_cast<const c_RuMnPrElemPointIntersect*>(surface->GetPointAt(index));
        const auto shore = end ? FindShore(profile, side, water, end->elementTypes) : std::nullopt;
        if (shore)
            surface->ReplacePoint(surface->GetPointReferenceAt(index),
                                  std::make_unique<c_RuMnPrElemPointFix>(shore->x, shore->y));
    }
    // Only the surface is calculated again, as no other element has changed here.
    surface->Calculate(&profile.GetElements(), false);
}

void SetWaterLevel(c_RuRgRegulacijaObject& river, c_RuMnPrProfilDef& section, std::optional<double> height) {
    c_RuMnPrProfil& profile = section.GetProfil();
    c_RuMnPrElemTipMap& types = river.GetPrElemTipMap();
    if (height) {
        profile.AddElement(NewLevel(types, *height));
        // This first calculation gives the bed its position, from which the surface's middle is
        // taken. If it fails, the middle goes on the axis.
        const bool isCalculated = river.CalcPrecni(section, false, false);
        profile.AddElement(NewSurface(river, isCalculated ? FindWater(profile) : 0, *height));
    } else {
        for (const std::string_view name : {WaterLevelType, WaterSurfaceType})
            if (const c_RuMnPrElemTip* type = types.FindByName(name))
                profile.RemoveFirstTmplElement(type->id);
    }
    river.GetPrProfilDefSeznam().EndAxisEdits();
    river.MarkChanged();
    // Calculated once more, because the elements have changed since.
    if (river.CalcPrecni(section, false, false)) return;

    // Outside the grade line there is no channel, but the profile's table shows the level all the same.
    profile.RemoveReferencedProfil(river.GetPrProfil().GetId());
    profile.Calculate(false);
}

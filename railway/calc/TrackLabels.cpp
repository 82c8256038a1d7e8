/*
 * Labels the cross section of a track with falls, slopes, heights, dimensions and a name block.
 * Most labels look up the lines they belong to by type and are left out where those aren't found,
 * so the lines must be in the section first. They are tied to points of these lines by reference,
 * whereas the name block gets a computed place. That place depends on the bounds of the profile at
 * the time of the call, so what is added later doesn't raise the block.
 */
#include "railway/calc/TrackLabels.h"

#include "design/objects/DesignObject.h"
#include "model/settings/DesignSettings.h"
#include "railway/calc/TrackSide.h"
#include "xsection/calc/results/Earthworks.h"
#include "xsection/descriptions/DimensionDescription.h"

namespace {

using Format = c_RuMnPrOpisBlockNaklon::Format;
using Variant = TrackSide::Variant;

// Places among a ditch's points.
constexpr int DitchInnerCorner = 1;
constexpr int DitchBottom = 2;

// How high the dimensions stand over the lower rail, or over the lower ditch, at 1 : 100.
constexpr double FormationRow = 1.5;
constexpr double SlopeRow = 3;
constexpr double DitchRow = -1;

void AddSlope(const TrackSide& side, const TypeName& type, const LinePiece& piece, Format format) {
    MarkSlope({side.TakeNumber(), side, type}, piece, format);
}

void AddFallAtAxis(const TrackSide& section, const TypeName& line, const TypeName& label) {
    if (const auto piece = FindPieceAtAxis(section, line)) AddSlope(section, label, *piece, Format::Percent);
}

// The point is given as the crossing of the line with the axis, not as coordinates, so nothing is
// added unless both are in the section.
void AddHeightAtAxis(const TrackSide& section, const TypeName& line, const TypeName& label, Variant variant) {
    if (section.Find(line) && section.Find(Type::AxisLine))
        section.AddHeight(label, Crossing(section.Type(line), section.Type(Type::AxisLine)), variant);
}

LinePiece FromEndToEnd(const c_RuMnPrElement& line) {
    return {line.GetFirstPointReference(), line.GetLastPointReference()};
}

// What falls away from the formation: a fill slope, or the flank of the sub-ballast and on into the ditch.
std::optional<LinePiece> FindFlank(const TrackSide& side) {
    // The flank of the sub-ballast goes before a fill slope: the fill only counts on a side that
    // has no such flank, and then even if there is a ditch.
    const c_RuMnPrElement* const flank = side.Find(Type::SubgradeSlope);
    if (const c_RuMnPrElement* const fill = SideSlopes(side.profile, side.side).fill; fill && !flank)
        return FromEndToEnd(*fill);
    const c_RuMnPrElement* const ditch = side.Find(Type::Ditch);
    if (!ditch) return flank ? std::optional(FromEndToEnd(*flank)) : std::nullopt;
    // One piece spans the flank and the near side of the ditch, so that both share a label.
    // Without a flank it begins at the ditch's own first point.
    return LinePiece{(flank ? flank : ditch)->GetFirstPointReference(),
                     ditch->GetPointReferenceAt(DitchInnerCorner)};
}

std::optional<PointRef> FindDitchBottom(const TrackSide& side) {
    const c_RuMnPrElement* const ditch = side.Find(Type::Ditch);
    return ditch ? std::optional(ditch->GetPointReferenceAt(DitchBottom)) : std::nullopt;
}

std::optional<PointRef> FindLowerDitchBottom(const TrackSide& section) {
    const auto left = FindDitchBottom(section.On(Side::Left)),
               right = FindDitchBottom(section.On(Side::Right));
    if (!left || !right) return left ? left : right;
    const auto leftPlace = section.Place(*left), rightPlace = section.Place(*right);
    return !leftPlace || (rightPlace && leftPlace->y > rightPlace->y) ? right : left;
}

// Measures horizontally from the axis to the end. The base only sets the height of the dimension
// line, so dimensions with the same base and row stand level. Both points are appended first
// because the description refers to them by what Append returns.
void AddDimension(const TrackSide& side, const TypeName& type, const PointRef& end, const PointRef& base,
                  double row) {
    NewLabel<c_RuMnPrOpisDimension> label(side.TakeNumber(), side, type);
    const PointRef measured = label.points.Append(At(end));
    const PointRef line = label.points.Append(At(base));
    label.description.SetElementDimension(side.Type(Type::AxisLine), measured, line,
                                          {0, side.OnPaper(row), 0},
                                          c_RuMnPrOpisDimension::Direction::Horizontal);
}

std::optional<Setting> NameBlockOf(const c_RuRlPrecniCalculation2& track) {
    // Neighbours count from 0 here: place 0 takes the setting of track 1, place 7 that of track 8,
    // and place 8 gets no block. This needs the eight settings to follow one another. A track
    // before the first neighbour has the general block, but only while neighbours aren't shown.
    const int place = track.GetTrackIndex() - c_RuRlPrecniCalculation2::FirstNeighbour;
    if (place < 0) return track.ShowsNeighbours() ? std::nullopt : std::optional(Setting::SectionNameBlock);
    const Setting setting = Setting::Track1SectionNameBlock + place;
    return setting <= Setting::Track8SectionNameBlock ? std::optional(setting) : std::nullopt;
}

}  // namespace

void AddTamponSlopeLabel(const TrackSide& section) {
    AddFallAtAxis(section, Type::Formation.baseCourse, Type::BaseCourseFallLabel);
}

void AddPlanumSlopeLabel(const TrackSide& section) {
    AddFallAtAxis(section, Type::Formation.surface, Type::FormationFallLabel);
}

void AddPlanumAxisElevation(const TrackSide& section) {
    // The arrow of the fall stands on the lower side of the axis.
    const bool risesToTheRight = section.track.GetTrack().formationGradient >= 0;
    // A level formation counts as rising to the right.
    AddHeightAtAxis(section, Type::Formation.surface, Type::FormationAtAxisLabel,
                    risesToTheRight ? Variant::RightAbove : Variant::LeftAbove);
}

void AddTamponAxisElevation(const TrackSide& section) {
    AddHeightAtAxis(section, Type::Formation.baseCourse, Type::BaseCourseAtAxisLabel, Variant::RightBelow);
}

void AddSlopeLabels(const TrackSide& section) {
    for (const Side side : BothSides)
        if (const c_RuMnPrElement* const cut = SideSlopes(section.profile, side).cut)
            AddSlope(section.On(side), Type::CutSlopeLabel, FromEndToEnd(*cut), Format::Ratio);
    for (const Side side : BothSides)
        if (const auto flank = FindFlank(section.On(side)))
            AddSlope(section.On(side), Type::FillSlopeLabel, *flank, Format::Ratio);
}

void AddDitchBottomElevations(const TrackSide& section) {
    for (const Side side : BothSides)
        if (const auto bottom = FindDitchBottom(section.On(side)))
            section.On(side).AddHeight(Type::DitchBottomLabel, At(*bottom), Variant::RightBelow);
}

void AddDimensions(const TrackSide& section) {
    const PointRef lowerRail = section.Point(Type::GradeHeightLabel, 1);
    const c_RuMnPrElement* const formation = section.Find(Type::Formation.surface);
    const auto lowerDitch = FindLowerDitchBottom(section);
    for (const TrackSide& side : {section.On(Side::Left), section.On(Side::Right)}) {
        if (formation)
            AddDimension(side, Type::PlanumDimension, side.OuterEnd(*formation), lowerRail, FormationRow);
        // The lower ditch is known here, since it is found as soon as either side has a bottom.
        // Both sides use it as their base, which keeps their dimensions in one row even if the
        // ditches differ in depth.
        if (const auto bottom = FindDitchBottom(side))
            AddDimension(side, Type::DitchDimension, *bottom, *lowerDitch, DitchRow);
        if (const c_RuMnPrElement* const slope = SideSlopes(side.profile, side.side).Outermost())
            AddDimension(side, Type::SlopeDimension, slope->GetLastPointReference(), lowerRail, SlopeRow);
    }
}

void AddTrackNameBlock(const TrackSide& section) {
    constexpr int NumberOffset = 10000;
    constexpr double OverTheTop = 2;
    const std::optional<Setting> setting = NameBlockOf(section.track);
    const c_BlockDesc* const block =
        setting ? section.calculation.GetDesignObject().GetNastavitve().GetBlockDesc(*setting) : nullptr;
    AcGeBoundBlock2d bounds;
    if (!block || !section.profile.GetBoundBlock(bounds)) return;
    // Never among the dimensions.
    const TrackGeometry& track = section.track.GetTrack();
    // At 1 : 100, with the track's centre at 100 and the profile's top at 100.5, the row of the
    // slopes decides: 103 rather than 102.5. With a top at 104 the block goes to 106. The centre
    // is never below the lower rail, from which that row is measured.
    const double height = std::max(bounds.maxPoint().y + section.OnPaper(OverTheTop),
                                   track.centre.y + section.OnPaper(SlopeRow));
    section.AddBlock(NumberOffset + section.profile.TakeDescriptionNumber(), Type::NameLabel,
                     {track.centre.x, height}, *block);
}

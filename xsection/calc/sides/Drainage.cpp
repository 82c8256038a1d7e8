/*
 * Builds what carries water away beside the road and in the median: swales, ditches and drain
 * trenches with or without a pipe. Each point is defined from points or lines of the section, so
 * later points hang on earlier ones and the order of building matters. The ditches share one
 * builder and differ in how they find their bottom and which banks go on from it. The trenches
 * share another, which is told where the bottom lies and how a wall finds its top.
 */
#include "xsection/calc/sides/Drainage.h"

#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/carriageway/BaseCourse.h"
#include "xsection/calc/sides/Slopes.h"
#include "xsection/elements/RoundElements.h"
#include "xsection/points/CombinedPoints.h"

#include <cmath>
#include <numbers>

namespace {

// A direction needs some width to be followed across the road.
double NotZero(double distance) {
    // Only an exact 0 is replaced. A negative distance keeps its sign, and with it the way it
    // leads.
    return distance == 0 ? 1e-6 : distance;
}

// Gives the outer corner of its bottom.
template <typename Bottom>
PointRef BuildDitch(const SectionSide& side, const PointRef& start, Bottom bottomFrom) {
    const c_RuMnDataValFolder& values = side.Folder(ParameterFolder::Ditch);
    Line ditch = side.NewLine(Type::Ditch);
    const PointRef top = ditch.Append(At(start));
    // The caller decides how far the inner bank falls: to a height or by a depth. The slope comes
    // from the folder in either case.
    const PointRef inner =
        ditch.Append(bottomFrom(top, side.Falling(values.GetRatio(Parameter::DitchSlope))));
    const PointRef outer =
        ditch.Append(Across(inner, side.Outwards(), std::abs(values.GetDouble(Parameter::DitchBottomWidth))));
    // The middle needs both corners, so it comes last and is put between them: the line runs top,
    // inner corner, middle, outer corner.
    ditch.Insert(2, Midway(inner, outer));
    return outer;
}

// The ends of the two banks are dropped. Callers get the corner of the bottom, from which both
// banks start.
PointRef WithEitherBank(const SectionSide& side, const PointRef& bottom) {
    BuildCutBeyondDitch(side, bottom);
    BuildFillBeyondDitch(side, bottom);
    return bottom;
}

// From the top of the outer wall over the bottom to that of the inner one. Gives the middle of the bottom.
template <typename WallTop>
PointRef BuildTrench(const SectionSide& side, const TypeName& type, NewPoint bottom, double diameter,
                     const SlopeRatio& wall, WallTop wallTopFrom) {
    constexpr double RoomBesidePipe = 0.1;
    // A pipe of 0.2 gives 0.1 + 0.1 = 0.2 to each side of the middle, so a bottom 0.4 wide.
    const double halfWidth = std::abs(diameter) / 2 + RoomBesidePipe;
    Line trench = side.NewLine(type);
    // The middle is made first because both corners are placed from it. Adding in turn at the
    // front and at the back then gives the order outer top, outer corner, middle, inner corner,
    // inner top.
    const PointRef middle = trench.Append(std::move(bottom));
    const PointRef outer = trench.Prepend(Across(middle, side.Outwards(), halfWidth));
    const PointRef inner = trench.Append(Across(middle, side.Inwards(), halfWidth));
    trench.Prepend(wallTopFrom(outer, side.Outwards(wall.run, wall.rise)));
    trench.Append(wallTopFrom(inner, side.Inwards(wall.run, wall.rise)));
    return middle;
}

// Beside a cut a trench ends at the latest under the foot of the slope, or under the end of a berm that has
// hardly any. A flat wall would run on inside the hillside.
NewPoint UnderFootOfSlope(const SectionSide& side, const PointRef& corner, const AcGeVector2d& way,
                          NewPoint wallTop) {
    // The place where the line of the wall passes plumb under that point. The berm's end counts
    // only where the foot of the cut slope gives no such place, and the wall's own top stays when
    // it is nearer to the corner.
    const auto under = [&](const PointRef& point) { return Crossing(corner, way, point, {0, -1}); };
    return NearerTo(corner, std::move(wallTop),
                    FirstOf(under(side.Point(Type::CutSlope, PointId::Start)),
                            under(side.Point(Type::Berm, PointId::End))));
}

// What differs between a drain at the roadside and one in the median, so that one function builds
// both.
struct PipeDrain {
    TypeName trench, pipe;
    BySide<TypeName> backfill;     // at the left and the right of the pipe
    c_RuMnPrElemTipIdArray above;  // at which the walls end; else they go up to the ground or the grass
    double diameter;
    SlopeRatio wall;
};

void BuildPipeDrain(const SectionSide& side, const PipeDrain& drain, NewPoint bottom) {
    const PointRef middle = BuildTrench(
        side, drain.trench, std::move(bottom), drain.diameter, drain.wall,
        [&](const PointRef& corner, const AcGeVector2d& way) {
            // The ground and the median's grass are a second choice: they count only when the wall
            // meets none of the lines in `above`, even if they are nearer.
            return UnderFootOfSlope(
                side, corner, way,
                FirstOf(UntilNearest(corner, way, drain.above),
                        UntilNearest(corner, way, side.Types({Type::Ground, Type::MedianGrass}))));
        });

    const double radius = std::abs(drain.diameter) / 2;
    Line pipe = side.NewLine<c_RuMnPrElementCircle>(drain.pipe, radius);
    // The pipe rests on the trench's bottom, so its centre is one radius above the middle. The
    // points are the centre, the top and the bottom, in that order.
    const PointRef centre = pipe.Append(Above(middle, radius));
    pipe.Append(Above(centre, radius));
    pipe.Append(Below(centre, radius));

    // It rises from two thirds of the pipe's height to the walls.
    for (const Side beside : {Side::Right, Side::Left}) {
        // Left and right of the pipe, whichever side of the road the drain is on. The trench is
        // still looked up through `side`, under which it was made.
        const SectionSide towards = side.On(beside);
        Line backfill = side.NewLine(drain.backfill[beside]);
        // The direction has length 1, as 8/9 + 1/9 = 1, so the point lies on the circle, a third
        // of the radius above the centre. With a radius of 0.15 that is 0.15 + 0.05 = 0.2 above
        // the pipe's bottom, two thirds of 0.3.
        const PointRef onPipe =
            backfill.Append(Along(centre, towards.Outwards(2 * std::numbers::sqrt2 / 3, 1.0 / 3), radius));
        backfill.Append(Until(onPipe, towards.Outwards(2, 1), side.Types({drain.trench})));
    }
}

}  // namespace

PointRef BuildMulda(const SectionSide& side, const PointRef& start) {
    const c_RuMnDataValFolder& values = side.Folder(ParameterFolder::Swale);
    const double width = std::abs(values.GetDouble(Parameter::SwaleWidth));
    const double thickness = std::abs(values.GetDouble(Parameter::SwaleThickness));

    Line swale = side.NewLine<c_RuMnPrElementArc>(Type::Swale);
    const PointRef inner = swale.Append(At(start));
    // The arc goes through three points: a width of 0.5 and a depth of 0.05 put the lowest one
    // 0.25 outwards and 0.05 down, and the outer edge 0.5 outwards.
    const PointRef bottom = swale.Append(
        Across(inner, side.Outwards(width / 2, -values.GetDouble(Parameter::SwaleDepth)), width / 2));
    const PointRef outer = swale.Append(Across(inner, side.Outwards(width), width));

    Line underside = side.NewLine<c_RuMnPrElementArc>(Type::SwaleUnderside);
    // The same three points moved straight down, so the thickness is measured plumb and not square
    // to the arc.
    for (const PointRef& point : {inner, bottom, outer}) underside.Append(Below(point, thickness));

    for (const auto& [type, top] :
         {std::pair(Type::SwaleInnerEdge, inner), std::pair(Type::SwaleOuterEdge, outer)}) {
        Line edge = side.NewLine(type);
        edge.Append(At(top));
        edge.Append(Below(top, thickness));
    }
    return outer;
}

PointRef BuildDitchDownTo(const SectionSide& side, const PointRef& start, double height) {
    return BuildDitch(side, start, [&](const PointRef& top, const AcGeVector2d& way) {
        return ToHeight(top, way, height);
    });
}

// Unlike BuildToeDitch it lets a cut and a fill start from the bottom, and gives the bottom's
// corner rather than the end of a bank.
PointRef BuildJarek(const SectionSide& side, const PointRef& start, double height) {
    return WithEitherBank(side, BuildDitchDownTo(side, start, height));
}

PointRef BuildToeDitch(const SectionSide& side, const PointRef& start, double height) {
    return BuildCutBeyondDitch(side, BuildDitchDownTo(side, start, height));
}

// The depth counts from the start, so this bottom follows the start up and down, while one built
// to a height stays at its level.
PointRef BuildJarekGlobina(const SectionSide& side, const PointRef& start, double depth) {
    const auto bottomFrom = [&](const PointRef& top, const AcGeVector2d& way) {
        return ByHeight(top, way, depth);
    };
    return WithEitherBank(side, BuildDitch(side, start, bottomFrom));
}

void BuildDrenaza(const SectionSide& side, double height, const PointRef& edge, double distance) {
    const c_RuMnDataValFolder& values = side.Folder(ParameterFolder::DrainPipe);
    if (!values.IsOn(Parameter::DrainPipeDrawn)) return;

    // The two coordinates have different sources: across the road the bottom follows the edge, at
    // half the distance, while its height is fixed by the caller. A distance of 3 puts it 1.5
    // outwards.
    auto bottom = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    bottom->SetXFromPoint(Across(edge, side.Outwards(), NotZero(distance) / 2));
    bottom->SetY(height);
    using namespace Type;
    auto above = side.Types({SidewalkBase, Berm, CutSlope, CutSlopeCover, FillSlope, FillSlopeCover, Shoulder,
                             ShoulderCover, KerbBed, Gutter, SwaleUnderside, side.Pavement().surface});
    const TypeName& formation = side.Pavement().baseCourse;
    // The formation and the ground join the lines that stop a wall only when the formation's edge
    // has a place and doesn't end at the drain. Otherwise the ground is just the fallback below,
    // for a wall that meets nothing in `above`.
    if (const auto end = side.Place(side.Point(formation, PointId::SecondWideningEdge[side.side]));
        end && !EndsAtDrain(side, *end))
        for (const TypeName& type : {formation, Ground}) above.push_back(side.Type(type));
    BuildTrench(side, Trench, std::move(bottom), values.GetDouble(Parameter::DrainPipeDiameter),
                values.GetRatio(Parameter::DrainPipeTrenchSlope),
                [&](const PointRef& corner, const AcGeVector2d& way) {
                    return UnderFootOfSlope(
                        side, corner, way,
                        FirstOf(UntilNearest(corner, way, above), Until(corner, way, side.Types({Ground}))));
                });
}

void BuildDrenazaCev(const SectionSide& side, const PointRef& edge, double depth, double distance) {
    const c_RuMnDataValFolder& values = side.Folder(ParameterFolder::DrainPipe);
    if (!values.IsOn(Parameter::DrainPipeDrawn)) return;

    using namespace Type;
    const PipeDrain drain{
        Trench,
        Pipe,
        {BackfillLeftOfPipe, BackfillRightOfPipe},
        side.Types({SidewalkBase, Berm, BermCover, CutSlope, CutSlopeCover, FillSlope, FillSlopeCover,
                    Shoulder, ShoulderCover, KerbBed, Gutter, SwaleUnderside, side.Pavement().surface}),
        values.GetDouble(Parameter::DrainPipeDiameter),
        values.GetRatio(Parameter::DrainPipeTrenchSlope)};
    // The direction and the width use the same distance, so the point comes out exactly `depth`
    // under the edge: 1.5 and 0.8 lead 1.5 outwards and 0.8 down. A negative distance leads
    // inwards, which is why the width is taken without its sign.
    BuildPipeDrain(side, drain,
                   Across(edge, side.Outwards(NotZero(distance), -depth), std::abs(NotZero(distance))));
}

void BuildMedianDrain(const SectionSide& section, const c_RuMnDataValFolder& values, const PointRef& above) {
    if (!values.IsOn(Parameter::MedianDrainPipeDrawn)) return;

    using namespace Type;
    PipeDrain drain{MedianTrench,
                    MedianPipe,
                    {MedianBackfill.left, MedianBackfill.right},
                    section.Types({MedianPaving, MedianPavingUnderside}),
                    values.GetDouble(Parameter::MedianDrainPipeDiameter),
                    values.GetRatio(Parameter::MedianDrainPipeTrenchSlope)};
    // The trench can reach into both halves of the median, so the lines of each half may stop a
    // wall. The names are resolved per half, as the two carriageways have their own pavements.
    for (const Side side : BothSides) {
        const SectionSide half = section.On(side);
        const auto& layers = half.Pavement().asphaltUndersides;
        for (const TypeName& type :
             {half.Pavement().surface, layers[0], layers[1], layers[2], half.Pavement().upperBaseCourse,
              MedianShoulder, MedianKerbBed, MedianKerb, MedianGutter})
            drain.above.push_back(half.Type(type));
    }
    // The distance counts to the right.
    const double distance = NotZero(values.GetDouble(Parameter::MedianDrainPipeDistance));
    // The vector isn't turned by a side, so -0.5 leads to the left. The left side here only
    // settles which wall is the outer one.
    BuildPipeDrain(
        section.On(Side::Left), drain,
        Across(above, {distance, -values.GetDouble(Parameter::MedianDrainPipeDepth)}, std::abs(distance)));
}

/*
 * Builds what lies between the two carriageways of a motorway, from the inner edges of their
 * surfaces towards the axis. The chosen kind decides between two shoulders joined by grass and two
 * kerbs joined by paving. Either way gives back one point, and the drain is built last because it
 * is measured from there. Other kinds build nothing, not even the drain.
 */
#include "xsection/calc/carriageway/Median.h"

#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/sides/Drainage.h"
#include "xsection/calc/sides/Kerbs.h"

#include <algorithm>

namespace {

const c_RuMnDataValFolder& GeneralValues(const SectionSide& section) {
    using enum ParameterFolder;
    return section.calculation.GetRootFolder()[Motorway][Median][General];
}

// The inner edge of the left half is the right end of its surface, and the other way round, hence
// the opposite side.
PointRef InnerEdge(const SectionSide& half) {
    return half.Point(half.Pavement().surface, PointId::SecondWideningEdge[Opposite(half.side)]);
}

const c_RuMnDataValFolder& ShoulderValues(const SectionSide& half) {
    return half.calculation.GetMedianFolder(half.side, ParameterFolder::Shoulder);
}

// In a median that is too narrow for both they meet: in its middle, or where the narrower one ends.
BySide<double> FitShoulders(const SectionSide& section) {
    // The widths as entered are the most that a shoulder gets. They stay unchanged when one of the
    // inner edges has no place yet.
    BySide<double> widths;
    for (const Side side : BothSides)
        widths[side] = ShoulderValues(section.On(side)).GetDouble(Parameter::MedianShoulderWidth);
    const auto left = section.Place(InnerEdge(section.On(Side::Left))),
               right = section.Place(InnerEdge(section.On(Side::Right)));
    if (!left || !right) return widths;
    // Edges that overlap leave no room, and both widths become 0.
    const double room = std::max(0.0, right->x - left->x);
    const auto fit = [&](Side side) {
        // Each may take half the room, or what the other leaves if that is more. With widths 3 and
        // 1 in a room of 3 they get 2 and 1; with 3 and 2 both get 1.5. In a room of 10 both keep
        // their own.
        return std::min(widths[side], std::max(room / 2, room - widths[Opposite(side)]));
    };
    return {fit(Side::Left), fit(Side::Right)};
}

// Gives its edge towards the axis.
PointRef BuildShoulder(const SectionSide& half, double width) {
    const c_RuMnDataValFolder& values = ShoulderValues(half);
    const SlopeRatio fall = values.GetRatio(Parameter::MedianShoulderFall);
    const double thickness = values.GetDouble(Parameter::MedianShoulderThickness);

    // The outline runs from the carriageway along the top, down by the thickness and back
    // underneath. The last point lies on the first and closes it.
    Line shoulder = half.NewLine(Type::MedianShoulder);
    const PointRef start = shoulder.Append(At(InnerEdge(half)));
    const PointRef edge = shoulder.Append(Across(start, half.Inwards(fall.run, -fall.rise), width));
    shoulder.Append(Below(edge, thickness));
    shoulder.Append(Below(start, thickness));
    shoulder.Append(At(start));
    return edge;
}

// Both give the point from which the drain is measured.
PointRef BuildLocilnaBankina(const SectionSide& section) {
    const BySide<double> widths = FitShoulders(section);
    const PointRef left = BuildShoulder(section.On(Side::Left), widths.left);
    const PointRef right = BuildShoulder(section.On(Side::Right), widths.right);
    Line grass = section.NewLine(Type::MedianGrass);
    grass.Append(At(left));
    grass.Append(At(right));
    return right;
}

PointRef BuildLocilniPlocnik(const SectionSide& section) {
    BySide<PointRef> kerbTop;
    for (const Side side : BothSides) {
        const SectionSide half = section.On(side);
        // The gutter is built first, from the carriageway's edge, and the kerb goes on from the
        // point that it gives.
        kerbTop[side] =
            BuildRobnik(half, KerbPlace::Median, BuildKoritnica(half, KerbPlace::Median, InnerEdge(half)));
    }
    Line paving = section.NewLine(Type::MedianPaving);
    for (const Side side : BothSides) paving.Append(At(kerbTop[side]));
    // The middle is put between the two kerb tops, where the line from left to right meets the
    // axis, so both must be in the paving before it.
    const PointRef middle = paving.Insert(1, Until(kerbTop.left, Heading::FromTo(kerbTop.left, kerbTop.right),
                                                   section.Types({Type::AxisLine})));

    const double thickness = GeneralValues(section).GetDouble(Parameter::MedianAsphaltThickness);
    Line underside = section.NewLine(Type::MedianPavingUnderside);
    const PointRef underMiddle = underside.Append(Below(middle, thickness));
    // Each end is defined with the help of the other, so both need a reference before either has
    // its definition. The middle is already there, and they go to its left and right.
    const BySide<PointRef> ends{underside.Prepend(Line::Later()), underside.Append(Line::Later())};
    for (const Side side : BothSides) {
        // The underside runs parallel to the paving above until it meets the kerb or its bed. The
        // place under the kerb's top is the other choice.
        auto atKerb = UntilNearest(underMiddle, Heading::FromTo(middle, kerbTop[side]),
                                   section.On(side).Types({Type::MedianKerb, Type::MedianKerbBed}));
        underside.Define(ends[side],
                         NearerTo(ends[Opposite(side)], std::move(atKerb), Below(kerbTop[side], thickness)));
    }
    return middle;
}

}  // namespace

void BuildLocilniPasDetails(const SectionSide& section) {
    const c_RuMnDataValFolder& values = GeneralValues(section);
    const auto kind = values.GetChoice<MedianEdge>(Parameter::MedianKind);
    if (kind != MedianEdge::ShoulderOnly && kind != MedianEdge::GutterAndKerb) return;
    const PointRef aboveDrain =
        kind == MedianEdge::ShoulderOnly ? BuildLocilnaBankina(section) : BuildLocilniPlocnik(section);
    BuildMedianDrain(section, values[ParameterFolder::DrainPipe], aboveDrain);
}

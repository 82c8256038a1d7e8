/*
 * Builds the gutter and the kerb with its bed, at the edge of the road or in the median. The place
 * picks the element types, the parameters, the folder and the direction, and after that the same
 * steps serve both. The gutter looks for the kerb and the bed by type and ends at them, or at its
 * own width when it meets neither. Its outer top corner is in turn where the kerb starts, so the
 * two depend on each other.
 */
#include "xsection/calc/sides/Kerbs.h"

#include <cmath>

namespace {

// What differs between the two places.
struct KerbParts {
    TypeName gutter, kerb, bed;
    Parameter gutterWidth, gutterThickness, gutterFall;
    Parameter width, height, heightAboveRoad, chamferWidth;
};

const KerbParts& PartsAt(KerbPlace place) {
    using enum Parameter;
    // Filled by position, in the order of the fields. The compiler wouldn't notice two types or
    // two parameters that are swapped.
    static constexpr KerbParts Edge{Type::Gutter,        Type::Kerb,      Type::KerbBed, GutterWidth,
                                    GutterThickness,     GutterFall,      KerbWidth,     KerbHeight,
                                    KerbHeightAboveRoad, KerbChamferWidth};
    static constexpr KerbParts Median{Type::MedianGutter,    Type::MedianKerb,      Type::MedianKerbBed,
                                      MedianGutterWidth,     MedianGutterThickness, MedianGutterFall,
                                      MedianKerbWidth,       MedianKerbHeight,      MedianKerbHeightAboveRoad,
                                      MedianKerbChamferWidth};
    return place == KerbPlace::Edge ? Edge : Median;
}

const c_RuMnDataValFolder& FolderAt(const SectionSide& side, KerbPlace place, ParameterFolder folder) {
    return place == KerbPlace::Edge ? side.Folder(folder)
                                    : side.calculation.GetMedianFolder(side.side, folder);
}

// Its "outwards" leads away from the carriageway that is bordered: in the median towards the axis.
SectionSide AwayFromLanes(const SectionSide& side, KerbPlace place) {
    // On the left half of the median this gives the right side. Only directions are taken from it:
    // the elements are still made under the original side.
    return place == KerbPlace::Edge ? side : side.On(Opposite(side.side));
}

}  // namespace

PointRef BuildKoritnica(const SectionSide& side, KerbPlace place, const PointRef& start) {
    const KerbParts& parts = PartsAt(place);
    const c_RuMnDataValFolder& values = FolderAt(side, place, ParameterFolder::Gutter);
    const double width = std::abs(values.GetDouble(parts.gutterWidth));
    SlopeRatio fall = values.GetRatio(parts.gutterFall);
    // A ratio without a run means that the gutter has no fall of its own. It takes the
    // carriageway's, without its sign, so it still falls away from the lanes: 0.025 becomes 2.5 to
    // 100.
    if (fall.run == 0) fall = {100 * std::abs(side.calculation.GetPrecniSklon(side.side)), 100};
    const AcGeVector2d way = AwayFromLanes(side, place).Falling(fall);
    const auto elseAtWidth = [&](const PointRef& from, NewPoint atKerb) {
        return FirstOf(std::move(atKerb), Across(from, way, width));
    };

    Line gutter = side.NewLine(parts.gutter);
    const PointRef innerTop = gutter.Append(At(start));
    // The kerb stands at this corner, and takes its bed along. That may come up in front of it: where the
    // gutter ended there, both would come nearer and nearer.
    const PointRef outerTop =
        gutter.Prepend(elseAtWidth(innerTop, Until(innerTop, way, side.Types({parts.kerb, parts.bed}))));
    // Holds the place in the line. The point is found from the inner bottom corner, which is made
    // after it, so it must be defined below. The order becomes outer top, inner top, inner bottom,
    // outer bottom.
    const PointRef outerBottom = gutter.Append(Line::Later());
    const PointRef innerBottom =
        gutter.Insert(2, Below(innerTop, std::abs(values.GetDouble(parts.gutterThickness))));
    gutter.Define(outerBottom, elseAtWidth(innerBottom, UntilNearest(innerBottom, way,
                                                                     side.Types({parts.bed, parts.kerb}))));
    return outerTop;
}

PointRef BuildRobnik(const SectionSide& side, KerbPlace place, const PointRef& start) {
    const KerbParts& parts = PartsAt(place);
    const c_RuMnDataValFolder& values = FolderAt(side, place, ParameterFolder::Kerb);
    const double width = values.GetDouble(parts.width);
    const double height = values.GetDouble(parts.height);
    // Both are capped so that the remaining lengths below, width less chamfer and height less the
    // part above the road, can't turn negative because of them.
    const double chamferWidth = std::min(width, values.GetDouble(parts.chamferWidth));
    const double aboveRoad = std::min(height, values.GetDouble(parts.heightAboveRoad));
    const SectionSide away = AwayFromLanes(side, place);

    Line kerb = side.NewLine(parts.kerb);
    const PointRef foot = kerb.Append(At(start));
    // The chamfer takes the whole height above the road. Without one the face is plumb, and a
    // plumb direction has no width to go across.
    kerb.Append(chamferWidth == 0 ? Above(foot, aboveRoad)
                                  : Across(foot, away.Outwards(chamferWidth, aboveRoad), chamferWidth));
    const PointRef outerTop = kerb.Append(Across(kerb.Last(), away.Outwards(), width - chamferWidth));
    const PointRef outerBottom = kerb.Append(Below(outerTop, height));
    const PointRef innerBottom = kerb.Append(Across(outerBottom, away.Inwards(), width));
    // Ends level with the foot: with a height of 0.25 and 0.12 above the road, the bottom is 0.13
    // under the foot and this goes 0.13 up.
    kerb.Append(Above(innerBottom, height - aboveRoad));

    // The bed wraps the inner bottom corner, runs under the kerb, and rises behind it to half its height.
    constexpr double Lip = 0.1;
    constexpr double BedThickness = 0.15;
    Line bed = side.NewLine(parts.bed);
    bed.Append(Above(innerBottom, Lip));
    bed.Append(Along(innerBottom, away.Inwards(), Lip));
    bed.Append(Below(bed.Last(), BedThickness));
    // As far down as out, so this corner is level with the one before it, 0.15 under the kerb's
    // bottom.
    bed.Append(Across(outerBottom, away.Outwards(1, -1), BedThickness));
    const PointRef halfWayUp = bed.Append(Midway(outerTop, outerBottom));
    // It is placed from the point halfway up, so it can only be made after it, but belongs before
    // it in the line. For a kerb 0.3 high that point is 0.15 above the bottom, and this one lies
    // 0.15 behind it, level with the bottom.
    bed.Insert(4, Across(halfWayUp, away.Outwards(1, -1), BedThickness));
    return outerTop;
}

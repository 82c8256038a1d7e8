/*
 * Lays out the sidewalk beside the carriageway, from gutter and kerb to the edging stone.
 * BuildPlocnik sets the order: kerb, surface, slabs from the top down, base course, edging. One
 * Sidewalk holds the sizes and outward directions; its width and surface direction may be
 * corrected by a trial calculation before the base course uses them. Slabs and base name kerb and
 * edging by type, so they can be defined before the final edging is laid.
 */
#include "xsection/calc/sides/Sidewalk.h"

#include "xsection/calc/building/EditedLines.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/sides/Kerbs.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>
#include <cmath>

namespace {

// Gives its outer top corner.
PointRef BuildEdging(const SectionSide& side, const PointRef& start, double width, double height) {
    // The outline starts and ends at the inner top corner, so the bed can be measured down from
    // the stone's last point.
    Line stone = side.NewLine(Type::Edging);
    stone.Append(At(start));
    const PointRef outerTop = stone.Append(Across(stone.Last(), side.Outwards(), width));
    stone.Append(Below(outerTop, height));
    stone.Append(Across(stone.Last(), side.Inwards(), width));
    stone.Append(Above(stone.Last(), height));

    // The bed wraps the stone's lower half.
    Line bed = side.NewLine(Type::EdgingBed);
    // The bed leaves the inner face at half height, slopes to the level of the stone's foot half a
    // width further in, then drops by one width. A stone 0.1 wide and 0.2 high gets a bed 0.2 wide
    // that starts 0.1 below the top.
    bed.Append(Below(stone.Last(), height / 2));
    bed.Append(Across(bed.Last(), side.Inwards(width, -height), width / 2));
    bed.Append(Below(bed.Last(), width));
    bed.Append(Across(bed.Last(), side.Outwards(), 2 * width));
    bed.Append(Above(bed.Last(), width));
    bed.Append(Across(bed.Last(), side.Inwards(width, height), width / 2));
    return outerTop;
}

// The sizes of one sidewalk, and its directions outwards.
struct Sidewalk {
    Sidewalk(const SectionSide& side, bool inCut) : values(side.Folder(ParameterFolder::Sidewalk)) {
        const auto outwards = [&](const SlopeRatio& fall) {
            // A rise of -0.02 on a run of 1 goes up outwards in cut and down outwards in fill.
            return side.Outwards(std::abs(fall.run), inCut ? std::abs(fall.rise) : fall.rise);
        };
        surfaceWay = outwards(values.GetRatio(Parameter::SidewalkFall));
        baseWay = outwards(values.GetRatio(Parameter::SidewalkBaseFall));

        constexpr double LeastPavedWidth = 0.1;
        const double whole = Size(Parameter::SidewalkWidth);
        // A width of 1.6 with a kerb of 0.15 and an edging of 0.05 leaves 1.4 to pave. When 0.1 or
        // less is left, the whole width is paved instead.
        const double paved = whole - side.Folder(ParameterFolder::Kerb).GetDouble(Parameter::KerbWidth) -
                             Size(Parameter::SidewalkEdgingWidth);
        pavedWidth = paved > LeastPavedWidth ? paved : whole;
    }

    double Size(Parameter id) const { return std::abs(values.GetDouble(id)); }

    // Where the surface rises outwards more than the base course's underside, that has its least thickness at
    // the kerb, and this much more at the edging.
    double ExtraBaseAtEdging() const {
        if (baseWay.x == 0) return 0;
        const auto gradient = [](const AcGeVector2d& way) { return way.y / std::abs(way.x); };
        // Both gradients count outwards on either side of the road. A surface rising 0.02 over a
        // base falling 0.03 adds 0.05 * 2 = 0.1 for a width of 2.
        return std::max(0.0, gradient(surfaceWay) - gradient(baseWay)) * pavedWidth;
    }

    PointRef AddEdging(const SectionSide& side, const PointRef& start) const {
        return BuildEdging(side, start, Size(Parameter::SidewalkEdgingWidth),
                           Size(Parameter::SidewalkEdgingHeight));
    }

    // Its outer edge may follow a line, or go along with an edging that does, and the user may have changed
    // both in this section. Gives the surface as it was built.
    Line MeasureAsItLies(const SectionSide& side, const Line& surface) {
        // Lays a trial edging and the section's changed lines, calculates, and reads width and
        // direction off the result. The line as first built is then put back, so only pavedWidth
        // and surfaceWay keep the outcome.
        const c_RuMnPrProfilDef* const section = side.profile.GetProfilDef();
        const auto findChanged = [&](const TypeName& name) {
            return section ? section->GetProfil().FindTmplElement(side.Type(name)) : nullptr;
        };
        const bool followsLine = std::ranges::any_of(
            side.profile.GetDodatnaOsRedefinicije(), [&](const c_RuMnDodatnaOsRedefinicija& one) {
                return one.point.elementType == side.Type(Type::Sidewalk) ||
                       one.point.elementType == side.Type(Type::Edging);
            });
        if (!followsLine && !findChanged(Type::Sidewalk)) return surface;

        auto built = surface.Element().Clone();
        // The loop below needs a laid line for each changed one, so the edging has to be there
        // first.
        AddEdging(side, surface.Last());
        for (const TypeName& name : {Type::Sidewalk, Type::Edging})
            if (const c_RuMnPrElement* const changed = findChanged(name))
                side.Put(CopyAsLaid(*changed, *side.profile.FindTmplElement(changed->GetElemTipId())));
        side.Calculate();
        AcGePoint2dArray ends;
        if (side.Find(Type::Sidewalk)->GetPoints2d(ends) >= 2) {
            pavedWidth = std::abs(ends.back().x - ends.front().x);
            if (pavedWidth != 0) surfaceWay = ends.back() - ends.front();
        }
        return side.Put(std::move(built));
    }

    const c_RuMnDataValFolder& values;
    AcGeVector2d surfaceWay;
    AcGeVector2d baseWay;
    double pavedWidth;
};

// The underside of a slab, so far under the line above it, between kerb and edging.
Line BuildSlab(const SectionSide& side, const TypeName& type, const Line& surface, const Line& above,
               double thickness) {
    Line slab = side.NewLine(type);
    // Both ends are reserved first, because each is defined from the other.
    const PointRef inner = slab.Append(Line::Later());
    const PointRef outer = slab.Append(Line::Later());
    // Of the kerb's face and the place straight below the line above, the one nearer to the outer
    // end wins, so the slab stops at a kerb that stands in its way.
    slab.Define(inner, NearerTo(outer,
                                UntilNearest(outer, Heading::FromTo(surface.Last(), surface.First()),
                                             side.Types({Type::Kerb, Type::KerbBed})),
                                Below(above.First(), thickness)));
    slab.Define(outer, NearerTo(inner,
                                UntilNearest(inner, Heading::Like(surface.Last()),
                                             side.Types({Type::Edging, Type::EdgingBed})),
                                Below(above.Last(), thickness)));
    return slab;
}

// The underside of a layer of the base course: from the edging's bed down a steep face to a corner, and on to
// the kerb, or under that. The sidewalk may be wider than its parameters say, where its edge follows a line.
Line BuildBase(const SectionSide& side, const TypeName& type, const Sidewalk& sidewalk, const Line& slab,
               double thickness) {
    const AcGeVector2d way = -sidewalk.baseWay;
    const PointRef bedCorner = side.Point(Type::EdgingBed, PointId::EdgingBedOuterBottom);

    Line base = side.NewLine(type);
    const PointRef corner = base.Append(Line::Later());
    const PointRef end =
        base.Append(FirstOf(Until(corner, way, side.Types({Type::KerbBed, Type::Kerb})),
                            ToOffsetOf(corner, way, side.Point(Type::Sidewalk, PointId::Start))));
    base.Prepend(FirstOf(At(bedCorner), At(corner)));

    Choices choices;
    if (thickness != 0) {
        const c_RuMnPrElemTipId ground = side.Type(Type::Ground);
        // While the corner lies in the ground, the steep face runs down from the bed towards the
        // road; over the ground it runs down away from it.
        choices.Or(While(corner, LimitSide::Below, ground,
                         Crossing(end, -way, bedCorner, side.Inwards(1, -SteepFace))));
        choices.Or(While(corner, LimitSide::Above, ground,
                         Crossing(end, -way, bedCorner, side.Outwards(1, -SteepFace))));
    }
    // The crossings depend on the end, which itself is sought from this corner. The last choice
    // needs only the slab, so it can give the corner a place before those are known.
    base.Define(corner, choices.Or(Below(slab.Last(), thickness + sidewalk.ExtraBaseAtEdging())).First());
    return base;
}

}  // namespace

PointRef BuildPlocnik(const SectionSide& side, bool inCut, const PointRef& start) {
    const PointRef kerbTop = BuildRobnik(side, KerbPlace::Edge, BuildKoritnica(side, KerbPlace::Edge, start));
    Sidewalk sidewalk(side, inCut);
    if (sidewalk.pavedWidth == 0 || sidewalk.surfaceWay.x == 0) return kerbTop;

    Line built = side.NewLine(Type::Sidewalk);
    built.Append(At(kerbTop));
    built.Append(Across(built.Last(), sidewalk.surfaceWay, sidewalk.pavedWidth));
    const Line surface = sidewalk.MeasureAsItLies(side, built);

    const Line slab =
        BuildSlab(side, Type::SidewalkSlab, surface, surface, sidewalk.Size(Parameter::SidewalkThickness1));
    const double second = sidewalk.Size(Parameter::SidewalkThickness2);
    const Line lowestSlab =
        second == 0 ? slab : BuildSlab(side, Type::SidewalkSecondSlab, surface, slab, second);

    const double upper = sidewalk.Size(Parameter::SidewalkBaseMinThickness1);
    // Both undersides are measured from the lowest slab, so the lower one takes the sum:
    // thicknesses of 0.2 and 0.15 put them 0.2 and 0.35 below it, before any extra at the edging.
    BuildBase(side, Type::SidewalkBase, sidewalk, lowestSlab,
              upper + sidewalk.Size(Parameter::SidewalkBaseMinThickness2))
        .CalculateInIdOrder();
    BuildBase(side, Type::SidewalkUpperBase, sidewalk, lowestSlab, upper);
    return sidewalk.AddEdging(side, surface.Last());
}

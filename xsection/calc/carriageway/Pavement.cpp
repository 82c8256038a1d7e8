#include "xsection/calc/carriageway/Pavement.h"

#include "host/drawing/Colours.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/carriageway/BaseCourse.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/SectionedRoute.h"

#include <cmath>

namespace {

using Mode = SuperelevationMode;

// How a carriageway hangs from the grade line, and lies to both sides of its crown.
struct Hanging {
    double planumOffset = 0;
    AcGeVector2d towardsCrown;
    double crownDistance = 0;  // across the road
    BySide<double> halfWidth;
    BySide<double> fall;  // from left to right
};

// A break of the formation moves the crown to one side; the edges stay.
void ShiftCrown(Hanging& hanging, double offset) {
    const Side side = offset < 0 ? Side::Left : Side::Right;
    const double distance = std::abs(offset);
    if (offset == 0 || hanging.halfWidth[side] < distance) return;
    hanging.halfWidth[side] -= distance;
    hanging.halfWidth[Opposite(side)] += distance;
    hanging.towardsCrown = {offset, offset * hanging.fall[Opposite(side)]};
    hanging.crownDistance = distance;
}

// A motorway's carriageway turns about its own centre, its inner edge or the axis. Each is one plane: the
// crown of both together is the median.
void HangBesideMedian(Hanging& hanging, const c_RuRdPrecniCalculation& input, Side side) {
    hanging.fall[Opposite(side)] = hanging.fall[side];
    const double sign = OutwardSign(side);
    const double median = input.GetMedianWidth(side);
    const double centre = input.GetOsX() + sign * (median + input.GetDodatnaSirina(Opposite(side)) +
                                                   input.GetSirinaVozisca() / 2);
    const Mode mode = input.GetPrecniMode();
    hanging.towardsCrown = {sign, sign * hanging.fall[side]};
    hanging.crownDistance = mode == Mode::Axis ? std::abs(centre) : 0;
    if (mode == Mode::Centre) hanging.planumOffset = centre;
    if (mode == Mode::InnerEdge || mode == Mode::InnerEdgeFallingOutwards) {
        hanging.planumOffset += sign * std::abs(median);
        hanging.crownDistance = std::abs(centre) - std::abs(median);
    }
    if (mode == Mode::InnerEdgeFallingOutwards) {
        hanging.towardsCrown.y = -std::abs(hanging.fall[side]);
        for (const Side half : BothSides) hanging.fall[half] = -sign * std::abs(hanging.fall[half]);
    }
}

Hanging HangingOf(const c_RuRdPrecniCalculation& input, Carriageway carriageway) {
    Hanging hanging;
    hanging.planumOffset = input.GetOsX();
    for (const Side side : BothSides) {
        hanging.halfWidth[side] = input.GetPolSirinaVozisca(side);
        hanging.fall[side] = input.GetFallOfLanes(side);
    }
    ShiftCrown(hanging, input.GetLomPlanuma());
    if (carriageway != Carriageway::Single) HangBesideMedian(hanging, input, SideOf(carriageway));
    return hanging;
}

void BuildPlanum(const SectionSide& section, Carriageway carriageway) {
    const c_RuRdPrecniCalculation& input = section.calculation;
    const CarriagewayTypes& types = input.GetCarriagewayTypes(carriageway);
    const Hanging hanging = HangingOf(input, carriageway);

    const std::string_view planumName = types.planumPoint.left;
    input.GetDesignObject().GetPrElemTipMap().GetOrAddType(planumName, "PR_" + std::string(planumName),
                                                           Colour::Green);
    const PointRef planum =
        section.NewLine(types.planumPoint).Append(Fixed(hanging.planumOffset, input.GetVisinaNivelete()));

    Line surface = section.NewLine(types.surface);
    surface.Append(Across(planum, hanging.towardsCrown, hanging.crownDistance));
    const auto widen = [&](auto widthAt) {
        for (const Side side : BothSides) {
            const double sign = OutwardSign(side);
            surface.Extend(side, Across(surface.End(side), {sign, sign * hanging.fall[side]}, widthAt(side)));
        }
    };
    // A side may be narrower by its extra width: a step back would rise where the road falls.
    widen([&](Side side) { return hanging.halfWidth[side] + std::min(0.0, input.GetDodatnaSirina(side)); });
    widen([&](Side side) { return input.GetDodatek(side); });
    widen([&](Side side) { return std::max(0.0, input.GetDodatnaSirina(side)); });
    surface.CalculateInIdOrder();
}

// Where an asphalt layer goes on to: that place, unless a kerb stands right at the edge, without a gutter,
// and is in the way.
NewPoint UnlessKerb(const SectionSide& edge, Carriageway carriageway, const PointRef& from,
                    const Heading& way, NewPoint place) {
    const bool median = IsMedianEdge(carriageway, edge.side);
    // The median's left half lies at the right edge of a carriageway.
    const SectionSide beside = median ? edge.On(Opposite(edge.side)) : edge;
    const TypeName gutter = median ? Type::MedianGutter : Type::Gutter;
    constexpr double NoWidth = 0.0001;
    const c_RuMnPrElemPointIf_Condition_PointDistance withoutGutter(
        {beside.Point(gutter, PointId::GutterInnerTop), beside.Point(gutter, PointId::GutterOuterTop)}, false,
        NoWidth);
    auto kerbs = median ? beside.Types({Type::MedianKerbBed, Type::MedianKerb, Type::MedianTrench})
                        : beside.Types({Type::KerbBed, Type::Kerb});
    return NearerTo(from, If(withoutGutter, UntilNearest(from, way, std::move(kerbs))), std::move(place));
}

// Follows the surface at its depth, and comes up to the surface's ends.
void BuildAsfaltSloj(const SectionSide& section, Carriageway carriageway, int layer, double depth) {
    const CarriagewayTypes& types = section.calculation.GetCarriagewayTypes(carriageway);
    Line underside = section.NewLine(types.asphaltUndersides[layer]);
    underside.Append(Below(section.Point(types.surface, PointId::Crown), depth));
    const auto goOn = [&](const BySide<int>& surfaceIds, auto placeAt) {
        for (const Side side : BothSides) {
            const PointRef above = section.Point(types.surface, surfaceIds[side]);
            underside.Extend(side, UnlessKerb(section.On(side), carriageway, underside.End(side),
                                              Heading::Like(above), placeAt(above)));
        }
    };
    for (const auto& edge : {PointId::LaneEdge, PointId::FirstWideningEdge, PointId::SecondWideningEdge})
        goOn(edge, [&](const PointRef& above) { return Below(above, depth); });
    goOn(PointId::SecondWideningEdge, At);
    underside.CalculateInIdOrder();
}

// From the crown outwards, as deep as there: a corner under each that the surface has besides the built ones,
// and the next one on the way from that.
void LayUnderInsertedCorners(const SectionSide& edge, Carriageway carriageway, c_RuMnPrElement& underside,
                             const c_RuMnPrElement& surface) {
    const auto indexOf = [&](int id) { return surface.FindPointIndex(surface.FindPointById(id)); };
    const int crown = indexOf(PointId::Crown), end = indexOf(PointId::SecondWideningEdge[edge.side]);
    const auto* const depth =
        dynamic_cast<const c_RuMnPrElemPointVector*>(underside.FindPointById(PointId::Crown));
    if (crown < 0 || end < 0 || !depth) return;
    const int outwards = edge.side == Side::Left ? -1 : 1;
    PointRef from = underside.GetPointReference(PointId::Crown);
    bool isBehindInserted = false;
    for (int i = crown; (end - i) * outwards > 0; i += outwards) {
        const PointRef inner = surface.GetPointReferenceAt(i),
                       above = surface.GetPointReferenceAt(i + outwards);
        const bool isInserted = above.pointId > PointId::SecondWideningEdge.right;
        const auto place = [&] {
            return UnlessKerb(edge, carriageway, from, Heading::FromTo(inner, above),
                              Below(above, depth->value));
        };
        if (isInserted) {
            const int index = underside.FindPointIndex(underside.FindPointById(from.pointId));
            from = underside.InsertPointAt(edge.side == Side::Left ? index : index + 1, place());
        } else {
            const PointRef built = underside.GetPointReference(above.pointId);
            if (isBehindInserted) underside.ReplacePoint(built, place());
            from = built;
        }
        isBehindInserted = isInserted;
    }
}

// Whether a corner that the user has inserted into the surface is itself built on the layers under it: then
// it has no place where they have none.
bool HangsOnLayers(const SectionSide& built, const c_RuMnPrProfil& drawn, const CarriagewayTypes& types) {
    const c_RuMnPrElement& surface = *drawn.FindTmplElement(built.Type(types.surface));
    const auto isInserted = [](const auto& corner) {
        return corner->GetId() > PointId::SecondWideningEdge.right;
    };
    if (std::ranges::none_of(surface.GetActivePointArray(), isInserted)) return false;
    const WithoutIds withoutIds;
    c_RuMnPrProfil bare(drawn);
    const auto [first, second, third] = types.asphaltUndersides;
    for (const TypeName& layer : {first, second, third, types.upperBaseCourse, types.baseCourse})
        bare.AddElement(std::make_unique<c_RuMnPrElement>(built.Type(layer)));
    bare.Calculate(true);
    return std::ranges::any_of(surface.GetActivePointArray(), [&](const auto& corner) {
        const c_RuMnPrElemPoint* const there = bare.FindPoint(surface.GetPointReference(corner->GetId()));
        return isInserted(corner) && !(there && there->IsCalculated());
    });
}

}  // namespace

void CalcPlanumAtStac(const SectionSide& section) {
    for (const Carriageway carriageway : section.calculation.GetCarriageways())
        BuildPlanum(section, carriageway);
}

bool BuildVozisce(const SectionSide& section) {
    CalcPlanumAtStac(section);
    const std::vector<Carriageway> carriageways = section.calculation.GetCarriageways();
    // Both carriageways of a motorway have the asphalt of the left one.
    const c_RuMnDataValFolder& asphalt =
        section.calculation.GetCarriagewayFolder(Side::Left, ParameterFolder::Asphalt);
    constexpr Parameter Thicknesses[] = {Parameter::AsphaltThickness1, Parameter::AsphaltThickness2,
                                         Parameter::AsphaltThickness3};
    double depth = 0;
    for (int layer = 0; layer < std::ssize(Thicknesses); ++layer) {
        depth += asphalt.GetDouble(Thicknesses[layer]);
        for (const Carriageway carriageway : carriageways)
            BuildAsfaltSloj(section, carriageway, layer, depth);
    }
    for (const Carriageway carriageway : carriageways) BuildTamponCourse(section, carriageway);
    return true;
}

void LayAsphaltUnderInsertedCorners(const SectionSide& built, const c_RuMnPrProfil& drawn) {
    for (const Carriageway carriageway : built.calculation.GetCarriageways()) {
        const CarriagewayTypes& types = built.calculation.GetCarriagewayTypes(carriageway);
        const c_RuMnPrElement* const surface = drawn.FindTmplElement(built.Type(types.surface));
        if (!surface || HangsOnLayers(built, drawn, types)) continue;
        for (const TypeName& layer : types.asphaltUndersides)
            if (c_RuMnPrElement* const underside = built.profile.FindTmplElement(built.Type(layer)))
                for (const Side side : BothSides)
                    LayUnderInsertedCorners(built.On(side), carriageway, *underside, *surface);
    }
}

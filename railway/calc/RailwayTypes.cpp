/*
 * Enters the element types of a railway's track and formation into its type map, for both sides,
 * and the track point by its left name alone.
 */
#include "railway/calc/RailwayTypes.h"

#include "host/drawing/Colours.h"
#include "xsection/elements/ElementTypes.h"

void RegisterRailwayTypes(c_RuMnPrElemTipMap& types) {
    const auto add = [&](int colour, const TypeName& type) {
        for (const Side side : BothSides) types.GetOrAddType(type[side], type[side], colour);
    };
    add(Colour::White, Type::Ballast);
    add(Colour::White, Type::BallastSlope);
    add(Colour::Red, Type::RailTop);
    add(Colour::Red, Type::Formation.surface);
    for (const TypeName& layer : Type::Formation.asphaltUndersides) add(Colour::White, layer);
    // Its second name is the axis point's with a prefix, where the types above repeat their own.
    types.GetOrAddType(Type::TrackPoint.left, "PR_" + std::string(Type::AxisPoint.left), Colour::Green);
}

/*
 * Answers a builder's questions about one side of the section: directions outwards, element types
 * by name, and places from the last calculation. Names are resolved through the type map of the
 * design object, which is held by reference like the calculation and the profile, so those must
 * outlive the object.
 */
#include "xsection/calc/building/SectionSide.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/route/PaperFactor.h"
#include "xsection/route/SectionedRoute.h"

#include <cmath>

SectionSide::SectionSide(const c_RuRdPrecniCalculation2& calculation, c_RuMnPrProfil& profile, Side side)
    : calculation(calculation),
      profile(profile),
      side(side),
      m_types(calculation.GetDesignObject().GetPrElemTipMap()) {}

AcGeVector2d SectionSide::Rising(const SlopeRatio& slope) const {
    // The signs are dropped, so a run of -3 with a rise of 2 gives Outwards(3, 2).
    return Outwards(std::abs(slope.run), std::abs(slope.rise));
}

AcGeVector2d SectionSide::Falling(const SlopeRatio& slope) const {
    return Outwards(std::abs(slope.run), -std::abs(slope.rise));
}

const CarriagewayTypes& SectionSide::Pavement() const {
    return calculation.GetCarriagewayTypes(calculation.GetOuterCarriageway(side));
}

double SectionSide::OnPaper(double distance) const {
    return distance * GetPaperFactor(&calculation.GetDesignObject());
}

c_RuMnPrElemTipId SectionSide::Type(const TypeName& name) const {
    const c_RuMnPrElemTip* const type = m_types.FindByName(name[side]);
    return type ? type->id : c_RuMnPrElemTipId();
}

c_RuMnPrElemTipIdArray SectionSide::Types(std::initializer_list<TypeName> names) const {
    c_RuMnPrElemTipIdArray types;
    types.reserve(names.size());
    // A name without a type still adds an empty id, so the result has as many entries as names.
    for (const TypeName& name : names) types.push_back(Type(name));
    return types;
}

void SectionSide::Remove(std::initializer_list<TypeName> names) const {
    for (const TypeName& name : names) profile.RemoveFirstTmplElement(Type(name));
}

std::optional<AcGePoint2d> SectionSide::Place(const PointRef& point) const {
    const c_RuMnPrElemPoint* const found = profile.FindPoint(point);
    // A point can exist without being calculated; its position is then not handed out.
    return found && found->IsCalculated() ? std::optional(found->GetPositionRef()) : std::nullopt;
}

PointRef SectionSide::OuterEnd(const c_RuMnPrElement& line) const {
    return side == Side::Left ? line.GetFirstPointReference() : line.GetLastPointReference();
}

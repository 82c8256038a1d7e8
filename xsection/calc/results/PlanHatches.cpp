/*
 * Goes through both sides of a section and hands the design object the start and end point of each
 * ditch, subgrade, cut or fill slope it finds there.
 */
#include "xsection/calc/results/PlanHatches.h"

#include "xsection/calc/building/PointIds.h"
#include "xsection/route/SectionedRoute.h"

void CreateOsTrupSrafure(const SectionSide& section) {
    for (const TypeName& type : {Type::Ditch, Type::SubgradeSlope, Type::CutSlope, Type::FillSlope})
        for (const Side side : BothSides)
            if (const c_RuMnPrElement* const element = section.On(side).Find(type))
                section.calculation.GetDesignObject().AddOsTrupSrafura(
                    element->GetPointReference(PointId::Start), element->GetPointReference(PointId::End));
}

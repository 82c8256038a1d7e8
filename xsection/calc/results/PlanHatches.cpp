#include "xsection/calc/results/PlanHatches.h"

#include "xsection/body/BodyHatch.h"
#include "xsection/route/SectionedRoute.h"

void CreateOsTrupSrafure(const SectionSide& section) {
    c_RuMnOsTrupSrafuraArray& hatches = section.calculation.GetDesignObject().GetOsTrupSrafure();
    for (const TypeName& type : {Type::Ditch, Type::SubgradeSlope, Type::CutSlope, Type::FillSlope}) {
        for (const Side side : BothSides) {
            const c_RuMnPrElement* const element = section.On(side).Find(type);
            if (!element) continue;
            const PointRef first = element->GetPointReferenceAt(0), second = element->GetPointReferenceAt(1);
            if (!hatches.FindSrafura(first.elementType, first.pointId, second.elementType, second.pointId))
                hatches.push_back(std::make_unique<c_RuMnOsTrupSrafura>(first, second));
        }
    }
}

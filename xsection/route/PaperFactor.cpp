/*
 * Divides the scale set for the sections by 100: 250 gives 2.5. Zero or less gives 1.
 */
#include "xsection/route/PaperFactor.h"

#include "model/settings/DesignSettings.h"
#include "xsection/route/SectionedRoute.h"

double GetPaperFactor(const SectionedRoute* object) {
    constexpr double UsualScale = 100;
    const double scale = object ? object->GetNastavitve().GetDouble(Setting::SectionScale) : 0;
    return scale > 0 ? scale / UsualScale : 1;
}

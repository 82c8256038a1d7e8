/*
 * Compares an alignment's end station with the limit, and names that limit in kilometres in the
 * warning.
 */
#include "alignment/Overlong.h"

#include "alignment/Alignment.h"
#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Format.h"

bool IsOverlong(const c_RuMnAlignment& alignment) {
    // Comparisons with NaN are false, so a plain > would miss it.
    return !(alignment.GetEndStac() <= LongestAlignment);
}

void WarnIfOverlong(const c_RuMnAlignment& alignment, OverlongText text) {
    constexpr double Kilometre = 1000;
    if (IsOverlong(alignment))
        acedPrompt("\n" + FormatText(LoadRuviString(text), LongestAlignment / Kilometre));
}

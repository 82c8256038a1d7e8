/*
 * Writes and reads the steps of a broken slope as six reals each.
 */
#include "model/values/SlopeBreaks.h"

#include "platform/os/Record.h"

bool c_RuRdLomiBrezineList::Save(RecordWriter& out) const {
    out.List(*this, [&](const c_RuRdLomiBrezine& step) {
        for (const double real :
             {step.height, step.slopeDx, step.slopeDy, step.bermWidth, step.bermDx, step.bermDy})
            out.Real(real);
    });
    return true;
}

bool c_RuRdLomiBrezineList::Load(RecordReader& in) {
    return in.List(*this, sizeof(c_RuRdLomiBrezine), [&] {
        // Braces evaluate from left to right, so the reals are read in the order in which Save
        // wrote them.
        return c_RuRdLomiBrezine{in.Real(), in.Real(), in.Real(), in.Real(), in.Real(), in.Real()};
    });
}

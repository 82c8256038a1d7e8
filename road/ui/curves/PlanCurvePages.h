#pragma once

#include "host/ui/IndirectPage.h"
#include "road/ui/curves/PlanCurveValues.h"

#include <array>

// The pages of a curve's sheet. Each stores into the values when it is left.

// Apex, radius, transitions and widening.
class c_DlgRdOsKrivinaTeme : public c_DlgIndirectPage {
public:
    explicit c_DlgRdOsKrivinaTeme(PlanCurveValues& values);

private:
    // One end of the curve: the names of its controls, and its values.
    struct End {
        const char* byLength;
        const char* byParameter;
        const char* length;
        const char* parameter;
        const char* run;
        const char* ratio;
        double& transitionLength;
        bool isFixed;  // it follows from the arcs, or has no effect
        WideningRun& widening;
        std::string shownRatio{};
    };

    void bindEnd(End& end);
    // The length and the parameter follow each other, and the widening has its own run only without them.
    void followTransition(const End& end);
    bool hasNewRatio(const End& end) const;
    bool check() override;
    bool apply() override;

    std::array<End, 2> m_ends;
};

// The cross-fall in the curve and after it.
class c_DlgRdOsKrivinaPrSklon : public c_DlgIndirectPage {
public:
    c_DlgRdOsKrivinaPrSklon(PlanCurveValues& values, double designSpeed);

private:
    void enter(bool) override { showComputedSlope(); }
    void showComputedSlope();

    PlanCurveValues& m_values;
    double m_designSpeed;
};

#pragma once

#include "road/sections/SectionProblems.h"
#include "xsection/elements/ElementTypeId.h"

#include <map>

// The lines that the user has drawn into a section, closed or not, against how they lay there before an edit:
// what goes with the ground stays behind when the road's slopes move.
class LinesInTime {
public:
    // Of the section as it was just calculated. Each change is found once.
    std::vector<SectionProblemRange> Follow(const c_RuMnPrProfilDef& section);
    // The line has just been drawn anew.
    void Forget(const c_RuMnPrElemTipId& type) { m_lines.erase(type.number); }

private:
    struct Line {
        std::optional<double> beside;  // how far from the axis it began when it lay beside the slopes
    };

    std::map<std::int32_t, Line> m_lines;  // by the types' numbers
};

// Whether the user has drawn any there, or taken them over from a characteristic profile.
bool HoldsLinesOfUser(const c_RuMnPrProfilDef& section);

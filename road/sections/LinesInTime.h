#pragma once

#include "host/geometry/Point2d.h"
#include "platform/geometry/Points.h"
#include "road/sections/SectionProblems.h"
#include "xsection/elements/ElementTypeId.h"

#include <map>

class c_RuMnPrElement;

// The lines that the user has drawn into a section, closed or not, against how they lay there before an edit:
// what goes with the ground stays behind when the road's slopes move, and follows a new survey, though it may
// show how the ground was before.
class LinesInTime {
public:
    // Of the section as it was just calculated. Each change is found once.
    std::vector<SectionProblemRange> Follow(const c_RuMnPrProfilDef& section);
    // The line has just been drawn anew.
    void Forget(const c_RuMnPrElemTipId& type) { m_lines.erase(type.number); }

private:
    struct Line {
        std::optional<double> beside;  // how far from the axis it began when it lay beside the slopes
        AcGePoint2dArray path;         // of one that lies on the ground or in it, across under the road
    };

    std::map<std::int32_t, Line> m_lines;  // by the types' numbers
    AcGePoint2dArray m_ground;
    std::uint64_t m_groundRevision = 0;
    c_Point2d m_place;  // of the section in the plan
};

// Of a calculated section, the user's own.
std::vector<const c_RuMnPrElement*> FindDrawnLines(const c_RuMnPrProfilDef& section);
// Whether the user has drawn any there, or taken them over from a characteristic profile.
bool HoldsLinesOfUser(const c_RuMnPrProfilDef& section);

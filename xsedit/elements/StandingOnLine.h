#pragma once

#include "xsection/profile/Profile.h"

// The line as the section had it last: also one that was deleted, until the section is read from its file
// again. Null for none.
const c_RuMnPrElement* FindFormer(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line);

// What the user has drawn in a section on the corners of another line of the user's, as a drain at a wall's
// foot, while the line is drawn anew. The corners then have other numbers where it was drawn from its other
// end, or has more of them.
class StandingOnLine {
public:
    // Before the new line comes into the section. The old one may be deleted already.
    StandingOnLine(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line);

    // Where the new line has a corner in each place on which something stands, all of it stays there. Else it
    // goes to where the corners of the same numbers are, as with a wall that is drawn farther out.
    void StayOnCornersOf(const c_RuMnPrElement& line) const;
    // The lines that don't stand where they did, once the section is calculated with the new one.
    c_RuMnPrElemTipIdArray FindMoved() const;

private:
    struct Foot {
        c_RuMnPrPointReference point;
        c_RuMnPrPointReference corner;  // of the line
        AcGePoint2d placeOfCorner;
    };

    const c_RuMnPrProfil& m_profile;
    std::vector<std::pair<c_RuMnPrPointReference, AcGePoint2d>> m_standing;  // with their places
    std::vector<Foot> m_feet;                                                // those that can be moved
};

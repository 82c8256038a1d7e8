#pragma once

#include "xsection/points/DirectedPoints.h"

class c_RuMnPrElement;
class c_RuMnPrProfil;

// A carriageway that the user has changed in a section falls as it is laid there: a wider edge follows when
// the road gets another cross-fall. On a side where he has changed the fall, it keeps that. Does nothing to
// other elements.
void LetFall(c_RuMnPrElement& changed, const c_RuMnPrElement& laid);

// While it stands, those of a section fall so.
class ChangedSurfacesAsLaid {
public:
    ChangedSurfacesAsLaid(const c_RuMnPrProfil& section, const c_RuMnPrProfil& calculated);
    ~ChangedSurfacesAsLaid();
    ChangedSurfacesAsLaid(const ChangedSurfacesAsLaid&) = delete;
    ChangedSurfacesAsLaid& operator=(const ChangedSurfacesAsLaid&) = delete;

private:
    struct Step {
        c_RuMnPrElemPointVector* point;
        c_RuMnPrPointDirection direction;  // as the user has it
    };
    std::vector<Step> m_steps;
};

#pragma once

#include "xsection/points/DirectedPoints.h"

class c_RuMnPrElement;
class c_RuMnPrProfil;

// The user may have edited a line of the calculation in a section. What he hasn't given of it goes on
// following the calculation. One from an older file doesn't tell what that is: of those only the carriageway
// follows, on each side where its fall wasn't edited.

// A copy that follows the line as the calculation lays it there.
std::unique_ptr<c_RuMnPrElement> CopyAsLaid(const c_RuMnPrElement& edited, const c_RuMnPrElement& laid);

// Lets the edited lines of a section follow; those from an older file while it stands.
class EditedLinesAsLaid {
public:
    EditedLinesAsLaid(c_RuMnPrProfil& section, const c_RuMnPrProfil& calculated);
    ~EditedLinesAsLaid();
    EditedLinesAsLaid(const EditedLinesAsLaid&) = delete;
    EditedLinesAsLaid& operator=(const EditedLinesAsLaid&) = delete;

private:
    struct Step {
        c_RuMnPrElemPointVector* point;
        c_RuMnPrPointDirection direction;  // as the user has it
    };
    std::vector<Step> m_steps;
};

#pragma once

#include "xsection/points/DirectedPoints.h"

class c_RuMnPrElement;
class c_RuMnPrProfil;

// The user may have edited a line of the calculation in a section. What he hasn't given of it goes on
// following the calculation. One from an older file doesn't tell what that is: of those only the carriageway
// follows, on each side where its fall wasn't edited, and a line that began where there is nothing any more.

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
    void LetBegin(c_RuMnPrElement& edited, const c_RuMnPrElement& laid, const c_RuMnPrProfil& section);

    struct Step {
        c_RuMnPrElemPointVector* point;
        c_RuMnPrPointDirection direction;  // both as the user has them
        c_RuMnPrPointReference base;
    };
    std::vector<Step> m_steps;
};

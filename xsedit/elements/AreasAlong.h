#pragma once

#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"

// The areas that the user has drawn along lines of the calculation, as a river's excavation along its bed.
// Every section has these lines, and may have areas of its own along them. So where the lines are copied, an
// area that is there already follows them, and one that isn't comes only if nothing else has its place: no
// ground is counted twice that isn't in the section from which the lines come.
class AreasAlong {
public:
    // Those of a section that is calculated. What is copied itself isn't among them.
    AreasAlong(const c_RuMnPrProfil& source, const Elements& copied);

    c_RuMnPrElemTipIdArray GetTypes() const;

    // Gives them to a section that is calculated and has the lines. The result is what stays away, which the
    // user may have to draw there.
    struct LeftOut {
        c_RuMnPrElemTipId type;
        StoringText why;
    };
    std::vector<LeftOut> AddTo(const c_RuMnPrProfil& section) const;

private:
    struct Area {
        std::unique_ptr<c_RuMnPrElement> element;
        c_RuMnPrElemTipIdArray overlapping;  // in the source
    };
    // None when the section has it now.
    static std::optional<StoringText> Add(const Area& area, const c_RuMnPrProfil& section);

    std::vector<Area> m_areas;
};

#pragma once

#include "xsection/calc/building/PointPhrases.h"
#include "xsection/elements/LabelElements.h"
#include "xsedit/labels/LabelTexts.h"
#include "xsedit/picking/PointPicks.h"

// What the commands share that put a description into a cross section. They ask everything first, so that a
// user who gives up leaves no trace.

// A description on its way into a profile, which must have a design object.
//
//     UserLabel label(profile);
//     auto& mark = label.Describe<c_RuMnPrOpisBlockKota>(label.NextNumber());
//     mark.SetInsertPoint(label.Append(At(point)));
//     label.Place();
class UserLabel {
public:
    // Gives the design object a new element type for it.
    explicit UserLabel(const c_RuMnPrProfil& profile);

    // The project counts its descriptions.
    int NextNumber() const;

    template <typename Description, typename... Arguments>
    Description& Describe(Arguments... arguments) {
        m_holder->SetDescription(std::make_unique<Description>(arguments...));
        return static_cast<Description&>(*m_holder->GetDescription());
    }
    // A point that the description can name.
    PointRef Append(NewPoint point) { return m_holder->AddPoint(std::move(point)); }

    // Hands it to the profile, and draws the section again.
    void Place();

private:
    const c_RuMnPrProfil& m_profile;
    std::unique_ptr<c_RuMnPrElementOpis> m_holder;
};

// A drawn section that has a design object.
struct LabelledSection {
    const c_RuMnPrProfil* profile = nullptr;
    c_Transform2d view = IdentityView;

    // False when the user gives none.
    bool Pick();
};

// A point of an element, or the element alone; either may be missing.
struct PickedAnchor {
    PointRef point;
    std::optional<c_RuMnPrElemTipId> element;
};
// The section becomes the one in which the user picks. `mayBeElement` chooses the prompt.
PickedAnchor PickAnchor(LabelledSection& section, bool mayBeElement);

// The menu "Dodajanje Brisanje Izhod", on a new line. False ends the command; a label is deleted here, as any
// element of a section is.
bool WantsToAdd(LabelText prompt, LabelText keywords = LabelText::MenuKeywords);

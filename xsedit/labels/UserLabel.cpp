/*
 * Takes a new description from its making to its place in a profile, and holds the prompts that
 * lead there. UserLabel owns the element until Place moves it into the profile, so describing and
 * appending points must come before that.
 */
#include "xsedit/labels/UserLabel.h"

#include "design/objects/DesignObject.h"
#include "design/workspace/Project.h"
#include "xsection/elements/ElementTypes.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/sections/SectionChanges.h"

UserLabel::UserLabel(const c_RuMnPrProfil& profile)
    : m_profile(profile),
      m_holder(std::make_unique<c_RuMnPrElementOpis>(profile.GetElemTipMap()->AddUserDescriptionType())) {}

// Gives 0 when the design object belongs to no project.
int UserLabel::NextNumber() const {
    c_RuMnDesignProject* const project = ToDesignObject(m_profile.GetDesignObject())->GetProject();
    return project ? static_cast<int>(project->NewDescriptionValueId()) : 0;
}

// Leaves m_holder empty, so the label cannot be used afterwards.
void UserLabel::Place() {
    AddToSection(m_profile, std::move(m_holder));
    RedrawSection(m_profile);
}

bool LabelledSection::Pick() {
    return PickPrProfil(profile, view) && profile->GetDesignObject();
}

PickedAnchor PickAnchor(LabelledSection& section, bool mayBeElement) {
    // The pick works on a copy, so a failed one leaves the caller's section and view as they were.
    LabelledSection picked = section;
    PickedAnchor anchor;
    c_RuMnPrElement* element = nullptr;
    c_RuMnPrElemPoint* point = nullptr;
    PickPrElemPoint(anchor.point, picked.profile, element, point, picked.view,
                    mayBeElement ? PointPurpose::PointOrLine : PointPurpose::ToBuildOn);
    if (!element || !picked.profile->GetDesignObject()) return {};
    section = picked;
    anchor.element = element->GetElemTipId();
    return anchor;
}

bool WantsToAdd(LabelText prompt, LabelText keywords) {
    for (;;) {
        const auto choice = AskKeyword({("\n" + LoadRuviString(prompt)).c_str(), keywords, 0});
        // Brisanje deletes and then asks again; an answer other than Dodajanje ends the menu.
        if (!choice.Is("Brisanje")) return choice.Is("Dodajanje");
        DeleteElementsCommand();
    }
}

/*
 * Adds hatches to the plan of a design object and deletes them. A hatch is made from two point
 * references, picked one after the other in sections of the same object, and belongs to that
 * object's list. After either change the body is drawn again in the plan, since the list alone
 * does not alter the drawing.
 */
#include "xsedit/masks/BodyHatches.h"

#include "model/settings/DesignSettings.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/route/SectionedRoute.h"
#include "xsedit/picking/PointPicks.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

enum class HatchText {
    Menu = 50310,
    MenuKeywords = 50311,
    PickTwoPoints = 50312,
    FirstPoint = 50313,
    SecondPoint = 50314,
    Added = 50315,
    PickHatch = 50316,
    Deleted = 50317,
    NoHatch = 50319,
    NotDrawn = 50323,
};

// In any section of the object. Empty when there is none.
c_RuMnPrPointReference PickLinePoint(HatchText prompt, const c_RuMnPrProfil* profile) {
    // Read before the pick, which may move profile to another section. The parameter is the
    // function's own copy, so the second point is again asked for from the section picked at the
    // start.
    const SectionedRoute* const object = profile->GetDesignObject();
    c_RuMnPrPointReference reference;
    c_RuMnPrElement* element = nullptr;
    c_RuMnPrElemPoint* point = nullptr;
    c_Transform2d view = IdentityView;
    Tell(prompt);
    PickPrElemPoint(reference, profile, element, point, view);
    // An empty pick goes back without a message; only a point of another design object is reported
    // and dropped.
    if (reference.IsEmpty() || profile->GetDesignObject() == object) return reference;
    Tell(PickText::OtherSection);
    return {};
}

}  // namespace

void EditHatchesCommand() {
    const auto choice = AskKeyword({HatchText::Menu, HatchText::MenuKeywords, 0});
    if (choice.Is("Nova")) CreateSrafura();
    if (choice.Is("Brisi")) DeleteSrafura();
}

void CreateSrafura() {
    const c_RuMnPrProfil* profile = nullptr;
    c_Transform2d view = IdentityView;
    SectionedRoute* const object = PickPrProfil(profile, view) ? profile->GetDesignObject() : nullptr;
    if (!object) return;

    Tell(HatchText::PickTwoPoints);
    const c_RuMnPrPointReference first = PickLinePoint(HatchText::FirstPoint, profile);
    if (first.IsEmpty()) return;
    const c_RuMnPrPointReference second = PickLinePoint(HatchText::SecondPoint, profile);
    if (second.IsEmpty()) return;

    object->ChangeOsTrupSrafure()->push_back(std::make_unique<c_RuMnOsTrupSrafura>(first, second));
    RedrawBodyInPlan(*object);
    Tell(HatchText::Added);
    // The hatch is kept even when the setting hides it, so the user is told why nothing appears.
    if (!object->GetNastavitve().IsOn(Setting::DrawSlopeHatching)) Tell(HatchText::NotDrawn);
}

bool DeleteSrafura() {
    SectionedRoute* object = nullptr;
    c_RuMnBaseObject* hatch = nullptr;
    // The test also fills object and hatch, which are used after the pick.
    const auto isHatch = [&](const AcDbObjectId& entity) {
        return GetXDataSrafuraLink(entity, object, hatch);
    };
    // The order matters: object is null until an entity has been accepted, and the pick fails
    // before it is used.
    if (!PickEntity({HatchText::PickHatch, "", 0}, {isHatch, HatchText::NoHatch}) ||
        !object->ChangeOsTrupSrafure()->RemoveSrafura(dynamic_cast<c_RuMnOsTrupSrafura*>(hatch)))
        return false;
    RedrawBodyInPlan(*object);
    Tell(HatchText::Deleted);
    return true;
}

/*
 * Switches points of a section in and out of a flag list by picks on their markers.
 * PickPrElementOrProfile settles where to start and whether the markers cover the whole profile or
 * one element, and TogglePoints then runs until the user ends it. EditMarkedPoints works on a copy
 * of the object's list and writes it back, while EditPointFlags changes the caller's list
 * directly.
 */
#include "xsedit/masks/PointMasks.h"

#include "model/values/FlagList.h"
#include "road/ui/commands/PickMonitor.h"
#include "xsection/route/SectionedRoute.h"
#include "xsedit/picking/PointPicks.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

enum class MaskText { PickKeywords = 215, Pick = 216, OtherObject = 50318 };

// Where the picking of points begins.
struct Start {
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view = IdentityView;
    MarkerScope scope = MarkerScope::OfProfile;
};

// A pick on an element stands for its whole section; for the element alone there is a keyword.
std::optional<Start> PickPrElementOrProfile() {
    Start start;
    const auto picked = PickShownElement({MaskText::Pick, MaskText::PickKeywords});
    if (picked) {
        picked.value.CopyTo(start.profile, start.element, start.view);
        return start;
    }
    start.scope = MarkerScope::OfElement;
    // The keyword only sets the scope; the element comes from this second pick.
    if (picked.Is("Element") && PickPrProfil(start.profile, start.view, &start.element)) return start;
    return std::nullopt;
}

void TogglePoints(Start at, c_FlagList& flags) {
    const c_RuMnPointMonitor monitor;
    for (;;) {
        c_RuMnPrPointReferenceArray points;
        // Remembered because the pick may move at.profile to another section.
        const c_RuMnPrProfil* const before = at.profile;
        if (!PickPointsOfProfile(at.profile, at.element, points, at.view, 1, flags, at.scope)) return;
        if (points.empty()) continue;
        // Point ids start at 1, so a lower one means a line was hit without a point. Nothing is
        // switched, and the loop asks again.
        if (points.front().pointId <= 0) {
            // On a line, which may have led over to another section or element.
            if (at.scope == MarkerScope::OfProfile && at.profile == before) Tell(PickText::NoPointOfElement);
            continue;
        }
        const std::uint32_t type = points.front().elementType.number, point = points.front().pointId;
        // The first pick on point 3 of type 12 sets its flag, and a second pick clears it.
        flags.SetFlag(type, point, !flags.HasFlag(type, point));
    }
}

}  // namespace

bool EditMarkedPoints(MarkedPoints which) {
    const auto start = PickPrElementOrProfile();
    SectionedRoute* const object = start ? start->profile->GetDesignObject() : nullptr;
    if (!object) return false;
    c_FlagList flags = object->GetFlagList(which);
    TogglePoints(*start, flags);
    // An unchanged list is not written back, which also spares the drawing of the plan.
    if (flags == object->GetFlagList(which)) return true;
    *object->ChangeFlagList(which) = flags;
    if (which == MarkedPoints::InPlan) RedrawBodyInPlan(*object);
    return true;
}

bool EditPointFlags(c_FlagList& flags, const SectionedRoute& owner) {
    const auto start = PickPrElementOrProfile();
    if (!start) return false;
    // Checked before the first toggle, so a refused section leaves the caller's flags untouched.
    if (start->profile->GetDesignObject() != &owner) {
        Tell(MaskText::OtherObject);
        return false;
    }
    TogglePoints(*start, flags);
    return true;
}

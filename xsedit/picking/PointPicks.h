#pragma once

#include "xsedit/picking/ElementPicks.h"

class c_FlagList;

// The user picks points of elements by their markers. These are the temporary drawing while he does, and are
// gone afterwards. See ElementPicks.h for what all picks share.

// What a point is wanted for. Only the points of lines are good to build on.
enum class PointPurpose {
    ToBuildOn,
    StartOfElement,  // offers also a point of its own, the axis, and any place on the ground
    PointOrLine,     // the line alone will do
    ToChange,
};

// The point that is meant by one that was picked. A layer's underside ends in a steep face, which may be as
// good as none: what is laid on it stands at the foot of that.
c_RuMnPrPointReference PointToBuildOn(const c_RuMnPrElement& line, const c_RuMnPrPointReference& picked);

// How an element begins that doesn't start on a point of the section.
struct OwnStart {
    bool isWanted = false;               // the user will say where
    std::optional<AcGePoint2d> place{};  // on the line that he has picked, which has no points, as the ground
};

// An element, then one of its points; or a point from the list. Without a point the reference is empty and
// `point` null, but there may be an element. The profile becomes that of the picked section: see
// IsSameSection.
void PickPrElemPoint(c_RuMnPrPointReference& reference, const c_RuMnPrProfil*& profile,
                     c_RuMnPrElement*& element, c_RuMnPrElemPoint*& point, c_Transform2d& view,
                     PointPurpose purpose = PointPurpose::ToBuildOn, OwnStart* start = nullptr);

// A point of the element; a pick on another element of the profile makes that the element. RTNORM with the
// point, or without one when the list was cancelled. RTKWORD for a keyword (see LastKeywordIs); "Seznam" may
// have chosen another element, and a point. Anything else is the prompt's status. The list can delete, so
// afterwards the element is the one that the profile has now, null when it is gone.
int PickPointOfElement(std::string_view keywords, std::string_view prompt, const c_RuMnPrProfil& profile,
                       c_RuMnPrElement*& element, const c_Transform2d& view, c_RuMnPrElemPoint*& point,
                       c_RuMnPrPointReference& reference);

// The following append to `points`. Profile and element may be null at first; the user changes to another
// element of the profile by picking it.

// Until "Koncaj" or Enter. 0 when the user gave up.
int PickPoints(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_RuMnPrPointReferenceArray& points,
               const c_Transform2d& view);

// Gives `count` when so many were picked, 0 for Esc, and else the prompt's status.
int PickNPoints(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element,
                c_RuMnPrPointReferenceArray& points, const c_Transform2d& view, int count);

// Whose points have markers.
enum class MarkerScope { OfElement = 1, OfProfile = 2 };

// Highlights the points of the flag list, and goes over to any section of the design object. A pick on a line
// in place of a marker gives point number 0. 0 when the user has finished; otherwise, as when he only changed
// the mode, the caller asks again.
int PickPointsOfProfile(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element,
                        c_RuMnPrPointReferenceArray& points, c_Transform2d& view, int count,
                        const c_FlagList& highlighted, MarkerScope& mode);

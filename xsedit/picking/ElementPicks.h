#pragma once

#include "host/geometry/Transform2d.h"
#include "road/ui/shared/Questions.h"
#include "xsection/profile/Profile.h"
#include "xsedit/picking/PickTexts.h"

// The user points at a drawn cross section or its elements. A pick is traced by the entity's link alone.
// Elements are the profile's evaluated ones, good until it is next calculated; `view` becomes the transform
// with which the picked section is drawn. What isn't found stays as the caller had it, unless said otherwise.

inline constexpr c_Transform2d IdentityView{0, 0, 1, 1};

struct EntityPick {
    AcDbObjectId id;
    AcGePoint2d at;  // in the drawing
};
// One pick, asked for on a new line. A miss and Enter both give RTERROR. A section that the command picks for
// the first time is calculated, unless it is up to date with all that is drawn of it.
Answer<EntityPick> PickEntity(const Question& question);
// Whether the last question was answered with that keyword.
bool LastKeywordIs(std::string_view word);

// Lets the user pick a section, unless `profile` is one already, and choose from the list of its elements.
// None when he cancels either. The type is 0 when he chose nothing, and there is no point when he chose an
// element.
std::optional<c_RuMnPrPointReference> ChooseFromElementList(c_RuMnPrProfil*& profile, c_Transform2d& view);

// Whether both belong to the same cross section, or to none.
bool IsSameSection(const c_RuMnPrProfil& a, const c_RuMnPrProfil& b);

// Asks again after a pick of anything but an element. False for Esc, Enter and a miss.
bool PickPrProfil(c_RuMnPrProfil*& profile, c_Transform2d& view, c_RuMnPrElement** element = nullptr);

// One pick, or a choice from the list. The element is null when there was neither.
void PickPrElement(c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_Transform2d& view);
// `at` is where the user picked, in the drawing.
void PickPrElementAt(c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_Transform2d& view,
                     AcGePoint2d& at);

// These two collect from one profile, which is the given one or, for null, that of the first pick, until
// Enter or a miss. False for Esc; what was collected stays in the lists.
bool PickPrElemTipIds(c_RuMnPrProfil*& profile, c_RuMnPrElemTipIdArray& types);
// `objects` are the descriptions and dimensions of drawings of earlier versions.
bool PickObjectsToCopy(c_RuMnPrProfil*& profile, c_RuMnPrElemTipIdArray& elementTypes,
                       c_RuMnPrElemTipIdArray& areaTypes, std::vector<c_RuMnBaseObjectId>& objects);

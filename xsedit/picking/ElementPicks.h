#pragma once

#include "host/geometry/Transform2d.h"
#include "platform/editor/input/EntityPicking.h"
#include "road/ui/shared/Questions.h"
#include "xsection/profile/Profile.h"
#include "xsedit/picking/PickTexts.h"
#include "xsedit/picking/ShownElement.h"

// The user points at a drawn cross section or its elements. A pick is traced by the entity's link alone.
// Elements are the profile's evaluated ones, good until it is next calculated; `view` becomes the transform
// with which the picked section is drawn. What isn't found stays as the caller had it, unless said otherwise.

inline constexpr c_Transform2d IdentityView{0, 0, 1, 1};

struct EntityPick {
    AcDbObjectId id;
    AcGePoint2d at;  // in the drawing
};
// What a question lets the user pick: whatever else lies there is passed over.
struct Pickable {
    EntityFilter accepts;
    Wording miss;  // what he is told where there is none
};
// Of a drawn section: its elements of every kind; the lines, on which something can be built; the areas.
Pickable AnyElement();
Pickable AnyLine();
Pickable AnyArea();
// Those alone that belong to the profile, unless it is null.
Pickable In(const c_RuMnPrProfil* profile, Pickable pickable);
// A polyline of the drawing, whether it shows an element or not; with the lines, all that can become one.
Pickable AnyPolyline();
Pickable LineOrPolyline();
// A section's line on the axis; with its elements, everything that shows the section.
Pickable SectionOnAxis();
Pickable AnySection();

// One pick, asked for on a new line. A click that misses is explained and asked for again, so only Enter
// (RTNONE) and Esc end without one. What was picked stays marked. A section that the command picks for the
// first time is calculated, unless it is up to date with all that is drawn of it.
Answer<EntityPick> PickEntity(const Question& question, const Pickable& pickable);
// The same for an element.
Answer<ShownElement> PickShownElement(const Question& question, const Pickable& pickable = AnyElement());
// Whether the last question was answered with that keyword.
bool LastKeywordIs(std::string_view word);

// Lets the user pick a section, unless `profile` is one already, and choose from the list of its elements.
// None when he cancels either. The type is 0 when he chose nothing, and there is no point when he chose an
// element.
std::optional<c_RuMnPrPointReference> ChooseFromElementList(const c_RuMnPrProfil*& profile,
                                                            c_Transform2d& view);

// Whether both belong to the same cross section, or to none.
bool IsSameSection(const c_RuMnPrProfil& a, const c_RuMnPrProfil& b);

// False for Esc and Enter.
bool PickPrProfil(const c_RuMnPrProfil*& profile, c_Transform2d& view, c_RuMnPrElement** element = nullptr);

// One pick, or a choice from the list. The element is null when there was neither.
void PickPrElement(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_Transform2d& view);
// `at` is where the user picked, in the drawing.
void PickPrElementAt(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_Transform2d& view,
                     AcGePoint2d& at);

// These two collect from one profile, which is the given one or, for null, that of the first pick, until
// Enter. False for Esc; what was collected stays in the lists.
bool PickPrElemTipIds(const c_RuMnPrProfil*& profile, c_RuMnPrElemTipIdArray& types);
// `objects` are the descriptions and dimensions of drawings of earlier versions.
bool PickObjectsToCopy(const c_RuMnPrProfil*& profile, c_RuMnPrElemTipIdArray& elementTypes,
                       c_RuMnPrElemTipIdArray& areaTypes, std::vector<c_RuMnBaseObjectId>& objects);

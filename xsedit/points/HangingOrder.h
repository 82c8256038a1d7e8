#pragma once

#include "xsection/profile/Profile.h"

// In which order the corners of a new element are hung on the section, and on each other. An open line hangs
// on the first point of the section that it has, from its drawn beginning on. For a body the order of clicks
// doesn't matter: it hangs on its corner nearest to the axis that lies on a point of the section, and is
// built from there along its upper line first. So it's the same in all sections from whichever corner it was
// drawn, and whichever way round.

struct HungElement {
    // With the corners in the order in which they were hung.
    std::unique_ptr<c_RuMnPrElement> element;
    // Their ids in the order in which they were drawn. Empty where that is the same.
    std::vector<std::int32_t> drawn;
    // Where they were put, and which of these places are free. Empty where more was asked for than places.
    AcGePoint2dArray places{}, free{};
};

// An element with corners in these places. The free ones, as those within arcs, are tied to nothing there.
HungElement HangPlaces(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type,
                       const AcGePoint2dArray& places, const AcGePoint2dArray& free);

// The same for one that was clicked corner by corner. It stays as it is where a slope, a length or another
// element's point was asked for, and so does paving that was begun at a yard or a bank of earth beside the
// road.
HungElement HangClicked(const c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> clicked);

// Gives the corners these ids, in the order in which they were drawn: areas and other elements may be built
// on them.
void TakeOverIds(HungElement& hung, std::span<const std::int32_t> ids);
// The same for a body that is drawn anew, as a thicker layer: each corner has the id of the one in its place,
// from whichever it was drawn.
void TakePlaceOf(const c_RuMnPrElement& former, HungElement& hung);

// Back into the order in which the corners were drawn, once they hang as they will.
void PutInDrawnOrder(const HungElement& hung);

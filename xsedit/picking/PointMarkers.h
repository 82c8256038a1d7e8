#pragma once

class c_FlagList;
class c_RuMnPrElement;
struct c_Transform2d;

struct MarkerOption {
    enum : unsigned {
        // A marker names its profile and element too, not only its point, and the points of the flag list
        // (type number, point number) are highlighted.
        LinkElement = 1,
        // It shows the point's number and the element's name.
        Labelled = 2,
        // Also the points that merely repeat a point of another element get one.
        EveryPoint = 4,
        // Of points at one place a click takes the one on which the others are built, and not the outermost.
        ToChange = 8,
    };
};

// Puts a marker on the calculated points of an element, so that the user can pick one. The flag list may be
// null. False without an element, and when the drawing file of a marker is missing.
bool DrawPrElemPointMarkers(const c_RuMnPrElement* element, const c_Transform2d& view,
                            const c_FlagList* flags, unsigned options);

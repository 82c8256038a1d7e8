#pragma once

#include "platform/geometry/Points.h"

#include <map>
#include <vector>

class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// What the user has drawn on a road's sheets, as a title block or a note beside a section, stays where it is
// when they are drawn anew. This notes where sheets and sections stood before, and tells him of what has
// lost its place.
class LeftOnSheets {
public:
    // The frames of the sheets are the current picture, here and in Tell.
    explicit LeftOnSheets(c_RuRdRoadObject& road);
    void Tell() const;

private:
    c_RuRdRoadObject& m_road;
    std::vector<AcGeBoundBlock2d> m_sheets;
    std::map<const c_RuMnPrProfilDef*, AcGePoint2d> m_sections;
};

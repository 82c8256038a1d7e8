#pragma once

#include "platform/database/objects/Object.h"

#include <functional>
#include <string_view>

class c_RuMnDesignObject;
class c_RuTrPovrsina;
class c_RuTrTockaIdArray;
class c_RuTrTockeOnCurve;
struct c_Transform2d;

// How a ground line is seen from the side, and what is drawn there besides.
struct GroundView {
    const c_Transform2d& view;
    double paperScale = 100;      // 1 : this
    // The height at an x, both in the drawing, under which the ground's texts stand below it. None: all do.
    std::function<double(double)> levelAt{};
    bool isMirrored = false;
    AcDbObjectIdArray entities{};
    bool hasOrdinates = false;  // which run through the points, so that texts stand on their left
};

// Draws the surface's points of a ground line. Their texts stand upright, side by side, over the ground where
// that is higher than the road, say, and else under it. One that would lie on another text or on a level line
// is left out.
void DrawGroundHeights(const c_RuTrPovrsina& surface, const c_RuTrTockeOnCurve& points,
                       std::string_view layer, const GroundView& where);

// Draws these points of the surface in the object's plan, as large on paper at each scale.
void DrawGroundHeightsInPlan(const c_RuMnDesignObject& object, const c_RuTrTockaIdArray& points,
                             std::string_view layer);

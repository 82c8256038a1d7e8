/*
 * Moves the current view to an axis or to a profile: each function gathers a bounding box, answers
 * false and leaves the view alone if that box is empty, and otherwise passes its corners to Show,
 * the profile's only after its own transform has turned them into drawing coordinates.
 */
#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "design/objects/DesignObject.h"
#include "host/drawing/CurrentView.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Transform2d.h"
#include "road/profile/ProfileParts.h"

namespace {

AcGeBoundBlock2d BoxOf(const c_RuMnAlignment& alignment) {
    if (alignment.IsEmpty()) return {};
    const c_Extents2d& extents = alignment.GetExtents();
    return {{extents.xmin, extents.ymin}, {extents.xmax, extents.ymax}};
}

// With room around it: the ends of an axis or a profile can't be picked on the very edge of the window.
void Show(const AcGeBoundBlock2d& box) {
    constexpr double Margin = 0.05;  // of the size, on each side
    const AcGeVector2d margin = (box.maxPoint() - box.minPoint()) * Margin;
    GetGraphicalInterface().ZoomWindow(box.minPoint() - margin, box.maxPoint() + margin);
}

}  // namespace

bool ZoomToAxis(const c_RuMnAlignment& axis, bool always) {
    const AcGeBoundBlock2d box = BoxOf(axis);
    if (box.isEmpty()) return false;
    AcGeBoundBlock2d seen;
    GetCurrentViewExtents(seen);
    // An axis that is partly in view already stays as it is unless the caller insists; the answer
    // is true in both cases.
    if (always || seen.isDisjoint(box)) Show(box);
    return true;
}

bool ZoomToVp(const c_RuMnDesignObject& object) {
    AcGeBoundBlock2d box = BoxOf(object.GetNiveleta());
    if (AcGeBoundBlock2d ground; object.GetVpZemin().GetPoints()->GetBoundBlock(ground)) box.extend(ground);
    // The grade line or the ground alone is enough to show.
    if (box.isEmpty()) return false;

    c_Transform2d view{};
    object.GetVpTransform(view);
    c_Point2d low = box.minPoint(), high = box.maxPoint();
    view.ApplyToPoint(low);
    view.ApplyToPoint(high);
    Show({low, high});
    return true;
}

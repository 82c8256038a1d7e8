#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "host/drawing/CurrentView.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Transform2d.h"
#include "model/design/DesignObject.h"
#include "road/profile/ProfileParts.h"

namespace {

AcGeBoundBlock2d BoxOf(const c_RuMnAlignment& alignment) {
    if (alignment.IsEmpty()) return {};
    const c_Extents2d& extents = alignment.GetExtents();
    return {{extents.xmin, extents.ymin}, {extents.xmax, extents.ymax}};
}

}  // namespace

bool ZoomToOs(const c_RuMnDesignObject& object, bool always) {
    const AcGeBoundBlock2d axis = BoxOf(object.GetOs());
    if (axis.isEmpty()) return false;
    AcGeBoundBlock2d seen;
    GetCurrentViewExtents(seen);
    if (always || seen.isDisjoint(axis)) GetGraphicalInterface().ZoomWindow(axis.minPoint(), axis.maxPoint());
    return true;
}

bool ZoomToVp(const c_RuMnDesignObject& object) {
    AcGeBoundBlock2d box = BoxOf(object.GetNiveleta());
    if (AcGeBoundBlock2d ground; object.GetVpZemin().GetPoints()->GetBoundBlock(ground)) box.extend(ground);
    if (box.isEmpty()) return false;

    c_Transform2d view{};
    object.GetVpTransform(view);
    c_Point2d low = box.minPoint(), high = box.maxPoint();
    view.ApplyToPoint(low);
    view.ApplyToPoint(high);
    GetGraphicalInterface().ZoomWindow(low, high);
    return true;
}

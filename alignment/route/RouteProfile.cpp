// How far the longitudinal profile of a design object reaches.

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "alignment/route/Route.h"
#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"

#include <cmath>

namespace {

// Of ground and grade line, as (station, height). With ground it holds the whole axis. None without either.
std::optional<c_Extents2d> ExtentsOf(const Route& object) {
    std::optional<c_Extents2d> extents;
    if (AcGeBoundBlock2d box; object.GetVpZemin().GetPoints()->GetBoundBlock(box)) {
        const AcGePoint2d low = box.minPoint(), high = box.maxPoint();
        // Ground from 12 to 80 on an axis of 100 gives 0 to 100; ground from -3 to 104 keeps its
        // own reach. The heights are those of the ground alone.
        extents = {std::min(0.0, low.x), low.y, std::max(object.GetOsEndStac(), high.x), high.y};
    }
    if (object.GetNiveleta().IsEmpty()) return extents;
    const c_Extents2d grade = GetExtentsOnAxis(object.GetNiveleta());
    if (!extents) return grade;
    // Two opposite corners are enough to take in the whole box of the grade line.
    extents->Include({grade.xmin, grade.ymin});
    extents->Include({grade.xmax, grade.ymax});
    return extents;
}

double DatumUnder(double lowestHeight, const c_RuMnDesignNastavitve& settings) {
    // A lowest height of 312.7 with a margin of 5 gives 312 - 5 = 307.
    return std::floor(lowestHeight) - settings.GetDouble(Setting::ProfileMarginBelow);
}

}  // namespace

bool Route::GetVpVisinaRange(double& low, double& high) const {
    const std::optional<c_Extents2d> extents = ExtentsOf(*this);
    low = DatumUnder(extents ? extents->ymin : 0, *m_nastavitve);
    high = extents ? extents->ymax : 0;
    return extents.has_value();
}

bool Route::GetVpExtents(double& datum, double& firstStac, double& lastStac) const {
    const std::optional<c_Extents2d> extents = ExtentsOf(*this);
    firstStac = extents ? extents->xmin : 0;
    lastStac = extents ? extents->xmax : GetOsEndStac();
    // Without ground and grade line the caller's datum stays, which GetVpBoundBlock relies on.
    if (extents) datum = DatumUnder(extents->ymin, *m_nastavitve);
    return extents.has_value();
}

bool Route::GetVpBoundBlock(AcGeBoundBlock2d& out) const {
    constexpr double Headroom = 5;  // metres
    constexpr double Margin = 0.1;  // of the size, on each side
    double datum = 0, high = 0, first = 0, last = 0;
    // The order matters: this call sets the datum in every case, and the next leaves it so when
    // there is nothing to measure. Both results can then be ignored, for an empty profile still
    // gets a block along the whole axis, from the datum up to the headroom over 0.
    GetVpVisinaRange(datum, high);
    GetVpExtents(datum, first, last);

    c_Transform2d view{};
    GetVpTransform(view);
    const AcGePoint2d from(view.GetX(first), view.GetY(datum));
    const AcGePoint2d to(view.GetX(last), view.GetY(high + Headroom));
    // The differences are taken without sign, so the margin widens the block even if the view
    // mirrors an axis. A width of 200 gets 20 on each side.
    const AcGeVector2d margin(std::abs(to.x - from.x) * Margin, std::abs(to.y - from.y) * Margin);
    out = AcGeBoundBlock2d(from - margin, to + margin);
    return true;
}

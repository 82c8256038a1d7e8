#include "alignment/route/GradeLineOnAxis.h"

#include "alignment/Alignment.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/route/Route.h"

double GetEndOfGradeLine(const c_RuMnAlignment& gradeLine) {
    constexpr double LaidBeyond = 1;
    const double furthest = gradeLine.GetExtents().xmax;
    if (!gradeLine.GetOwner()) return furthest;
    const double end = gradeLine.GetOwner()->GetOsEndStac();
    for (const c_RuMnKrivina& gradeBreak : gradeLine.Items())
        if (c_Point2d apex; gradeBreak.GetTeme(apex) && apex.x > end)
            return apex.x < end + LaidBeyond ? apex.x : end;
    return std::min(end, furthest);
}

std::vector<const c_RuMnKrivina*> GetBreaksOnAxis(const c_RuMnAlignment& gradeLine) {
    const double end = GetEndOfGradeLine(gradeLine);
    std::vector<const c_RuMnKrivina*> breaks;
    for (const c_RuMnKrivina& gradeBreak : gradeLine.Items()) {
        if (c_Point2d apex; gradeBreak.GetTeme(apex) && apex.x > end) break;
        breaks.push_back(&gradeBreak);
    }
    return breaks;
}

c_Extents2d GetExtentsOnAxis(const c_RuMnAlignment& gradeLine) {
    const c_Extents2d& whole = gradeLine.GetExtents();
    const double end = GetEndOfGradeLine(gradeLine);
    if (whole.xmax <= end) return whole;
    c_RuMnAlgnPolyline line;
    gradeLine.BuildAlgnPolylineRangeX(line, whole.xmin, end);
    AcGeBoundBlock2d box;
    for (int i = 0; i < line.numVerts(); ++i) box.extend(line.vertices()[i].point);
    if (box.isEmpty()) return whole;
    return {box.minPoint().x, box.minPoint().y, box.maxPoint().x, box.maxPoint().y};
}

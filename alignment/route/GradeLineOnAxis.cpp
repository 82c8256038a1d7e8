/*
 * Cuts a grade line to the stretch that counts along its axis, in station and height.
 * GetSpanOnAxis decides where that stretch begins and ends, and the breaks and extents are both
 * taken from its answer, so they agree. Nothing in the grade line is altered, and the breaks are
 * handed out as pointers to its own items.
 */
#include "alignment/route/GradeLineOnAxis.h"

#include "alignment/Alignment.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/route/Route.h"

bool GradeLineSpan::Holds(const c_RuMnKrivina& gradeBreak) const {
    c_Point2d apex;
    return !gradeBreak.GetTeme(apex) || (from <= apex.x && apex.x <= to);
}

GradeLineSpan GetSpanOnAxis(const c_RuMnAlignment& gradeLine) {
    constexpr double LaidBeyond = 1;
    const c_Extents2d& whole = gradeLine.GetExtents();
    if (!gradeLine.GetOwner()) return {whole.xmin, whole.xmax};
    const double end = gradeLine.GetOwner()->GetOsEndStac();
    GradeLineSpan span{std::max(0.0, whole.xmin), std::min(end, whole.xmax)};
    c_Point2d apex;
    for (const c_RuMnKrivina& gradeBreak : gradeLine.Items()) {
        if (!gradeBreak.GetTeme(apex)) continue;
        // This counts on breaks in order of station: the last one before 0 overwrites those before
        // it, and the first one past the end stops the loop. On an axis of 100, breaks at -5 and
        // -0.4 give -0.4, and one at 103 gives 100.
        if (apex.x < 0) span.from = apex.x > -LaidBeyond ? apex.x : 0;
        if (apex.x <= end) continue;
        span.to = apex.x < end + LaidBeyond ? apex.x : end;
        break;
    }
    return span;
}

std::vector<const c_RuMnKrivina*> GetBreaksOnAxis(const c_RuMnAlignment& gradeLine) {
    const GradeLineSpan span = GetSpanOnAxis(gradeLine);
    std::vector<const c_RuMnKrivina*> breaks;
    for (const c_RuMnKrivina& gradeBreak : gradeLine.Items())
        if (span.Holds(gradeBreak)) breaks.push_back(&gradeBreak);
    return breaks;
}

c_Extents2d GetExtentsOnAxis(const c_RuMnAlignment& gradeLine) {
    const c_Extents2d& whole = gradeLine.GetExtents();
    const GradeLineSpan span = GetSpanOnAxis(gradeLine);
    if (span.from <= whole.xmin && whole.xmax <= span.to) return whole;
    c_RuMnAlgnPolyline line;
    gradeLine.BuildAlgnPolylineRangeX(line, span.from, span.to);
    AcGeBoundBlock2d box;
    for (int i = 0; i < line.numVerts(); ++i) box.extend(line.vertices()[i].point);
    // A range that yields no vertices has no box of its own, so the whole extents stand in.
    if (box.isEmpty()) return whole;
    return {box.minPoint().x, box.minPoint().y, box.maxPoint().x, box.maxPoint().y};
}

/*
 * Reads polylines into lists of vertices, turns, cuts or joins these, and makes a new polyline
 * through the outcome. For a joining, the first vertex of the element's line that the addition
 * shares is where the two meet, and ResumeIndex then tells where the line goes on.
 */
#include "xsedit/polylines/PolylineJoining.h"

#include "host/geometry/CurveUtilities.h"
#include "platform/database/entities/Polylines.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/points/SectionPaths.h"
#include "xsedit/points/TiedPoints.h"

#include <algorithm>

namespace {

// `rest` begins where the addition does. Gives the index in it at which the line goes on after the addition.
std::optional<int> ResumeIndex(SectionPath rest, SectionPath addition) {
    std::optional<int> resume;
    // Later touches replace earlier ones, so the last one counts. With `rest` A B C D and the
    // addition A X C, C has index 1 behind A, and 1 + 2 = 3 is the index of D.
    for (const AcGePoint2d& vertex : addition.subspan(1)) {
        // A closed line has its first vertex twice; coming back to it means its end.
        if (int index = 0; FindVertex(rest.subspan(1), vertex, index))
            resume = index + 2;
        else if (AreWithin(rest.front(), vertex, PointTolerance))
            resume = 1;
    }
    return resume;
}

}  // namespace

bool FindVertex(std::span<const AcGePoint2d> vertices, const AcGePoint2d& point, int& index) {
    const auto found = std::ranges::find_if(
        vertices, [&](const AcGePoint2d& vertex) { return AreWithin(vertex, point, PointTolerance); });
    // Without a match `index` keeps the value that the caller gave it.
    if (found != vertices.end()) index = static_cast<int>(found - vertices.begin());
    return found != vertices.end();
}

bool HaveCommonVertex(std::span<const AcGePoint2d> a, std::span<const AcGePoint2d> b) {
    int index = 0;
    return std::ranges::any_of(a, [&](const AcGePoint2d& vertex) { return FindVertex(b, vertex, index); });
}

std::unique_ptr<AcDbPolyline> MakePolylineFromVertices(const AcDbPolyline& polyline) {
    return NewPolylineThrough(ShapeOf(polyline, ElementDeviation));
}

std::unique_ptr<AcDbPolyline> MakePolylineAlong(const AcDbPolyline& element, const AcDbPolyline& polyline) {
    const AcGePoint2dArray line = VerticesOf(element);
    AcGePoint2dArray shape = ShapeOf(polyline, ElementDeviation);
    if (line.empty() || shape.empty()) return NewPolylineThrough(shape);
    const auto distance = [&](const AcGePoint2d& first, const AcGePoint2d& last) {
        return line.front().distanceTo(first) + line.back().distanceTo(last);
    };
    // Compares the summed gaps between the ends for both directions. Equal sums leave the polyline
    // as it was drawn.
    if (distance(shape.back(), shape.front()) < distance(shape.front(), shape.back()))
        std::ranges::reverse(shape);
    return NewPolylineThrough(shape);
}

std::unique_ptr<AcDbPolyline> JoinPolylines(const AcDbPolyline& element, const AcDbPolyline& addition) {
    const AcGePoint2dArray line = VerticesOf(element);
    AcGePoint2dArray added = VerticesOf(addition);
    if (!HaveCommonVertex(line, added)) return nullptr;

    int touched = 0;
    const auto start = std::ranges::find_if(
        line, [&](const AcGePoint2d& vertex) { return FindVertex(added, vertex, touched); });
    AcGePoint2dArray joined(line.begin(), start);
    if (touched != 0 && touched + 1 != std::ssize(added)) return NewPolylineThrough(joined);

    if (touched != 0) std::ranges::reverse(added);
    std::optional<int> resume = ResumeIndex({start, line.end()}, added);
    // Line A B C and addition A X Y give Y X A B C, where resume 1 keeps A from standing twice. If
    // they meet farther along and don't touch again, the rest of the line is dropped: A B C D and
    // C X give A B C X.
    if (!resume && start == line.begin()) {
        std::ranges::reverse(added);
        resume = 1;
    }
    joined.insert(joined.end(), added.begin(), added.end());
    if (resume) joined.insert(joined.end(), start + *resume, line.end());
    return NewPolylineThrough(joined);
}

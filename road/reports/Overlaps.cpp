/*
 * Finds the stretches between cross sections whose ground is shared with another stretch. Two
 * neighbouring sections span a strip in the plan; a box tree pairs the strips that may meet, and
 * clipping gives the area they share. Index i stands for the stretch from section i to i + 1.
 * Where an end is missing, and at the last index, the strip stays empty.
 */
#include "road/reports/Overlaps.h"

#include "platform/geometry/BoxTree.h"
#include "platform/geometry/CurveOperations.h"

namespace {

double AreaOf(const AcGePoint2dArray& polygon) {
    BulgePath path;
    for (const AcGePoint2d& point : polygon) path.push_back({point});
    return AreaOfPath(path);
}

// The ground between two sections.
struct Strip {
    AcGePoint2dArray outline;
    bool crossesItself = false;
};

Strip StripBetween(const SectionEnds& one, const SectionEnds& next) {
    const auto crossings =
        Intersect(AcGeLineSeg2d(one.left, one.right), AcGeLineSeg2d(next.left, next.right));
    if (crossings.empty()) return {{one.left, one.right, next.right, next.left}};
    // What lies beyond the crossing belongs to the neighbours.
    const AcGePoint2d& end = crossings.front().point;
    // Crossing sections span two triangles that meet at the crossing, and the larger is kept as
    // the strip.
    const AcGePoint2dArray onLeft{one.left, end, next.left}, onRight{end, one.right, next.right};
    return {AreaOf(onLeft) > AreaOf(onRight) ? onLeft : onRight, true};
}

}  // namespace

std::vector<bool> FindOverlaps(const std::vector<std::optional<SectionEnds>>& sections) {
    std::vector<Strip> strips(sections.size());
    for (std::size_t i = 1; i < sections.size(); ++i)
        if (sections[i - 1] && sections[i]) strips[i - 1] = StripBetween(*sections[i - 1], *sections[i]);

    const BoxTree tree(strips.size(), [&](std::size_t i) {
        AcGeBoundBlock2d box;
        for (const AcGePoint2d& corner : strips[i].outline) box.extend(corner);
        return box;
    });
    std::vector<double> shared(strips.size());
    tree.forEachPair(tree, [&](std::size_t i, std::size_t j) {
        if (i != j) shared[i] += AreaOf(ClipPolygon(strips[i].outline, strips[j].outline));
    });

    // Toes of slopes that just touch hold next to no earth.
    constexpr double WorthNaming = 0.05;
    // A strip of 200 square metres counts once more than 10 of them are shared.
    const auto overlap = [&](std::size_t i) {
        return strips[i].crossesItself || shared[i] > WorthNaming * AreaOf(strips[i].outline);
    };
    std::vector<bool> overlaps(strips.size());
    // A single strip between two overlapping ones is counted with them, so that one stretch is
    // named instead of two. The test asks for the neighbours' own overlap, so filled places don't
    // spread.
    for (std::size_t i = 0; i < strips.size(); ++i)
        overlaps[i] = overlap(i) || (i > 0 && i + 1 < strips.size() && overlap(i - 1) && overlap(i + 1));
    return overlaps;
}

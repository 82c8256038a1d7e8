#pragma once

#include "host/geometry/Point2d.h"
#include "platform/geometry/BoxTree.h"

class c_RuMnAlignment;
class c_RuMnKrivina;

// Finds the place of a station or a point on an alignment without walking it. The answers are those of a walk
// from the start, also where curves overlap. It holds for an alignment that isn't empty, until that changes.
class CurveLookup {
public:
    struct Foot {
        c_Point2d point;
        double stac = 0;
        c_RuMnKrivina* krivina = nullptr;  // on a straight, the element after it
    };

    explicit CurveLookup(const c_RuMnAlignment& alignment);

    // The first element after which no other has begun by that station, or x, less the tolerance.
    c_RuMnKrivina* AtStac(double stac) const { return FirstBelow(m_stacLimits, stac); }
    c_RuMnKrivina* AtX(double x) const { return FirstBelow(m_xLimits, x); }

    // The nearest point of the elements, and of the straights between them if asked; none where that can't be
    // measured. With straights, what leads back from a curve that reaches too far doesn't count: a place is
    // looked for on the curve.
    std::optional<Foot> Nearest(const c_Point2d& p, bool withStraights) const;
    // Where a walk from that station towards p ends: no other leg of the road counts, however near it comes.
    std::optional<Foot> WalkTowards(const c_Point2d& p, double stac) const;

    // A box that holds the whole element of that index (from 0), and one for the straight that leads to it.
    const AcGeBoundBlock2d& BoxOfCurve(std::size_t index) const { return m_boxes[2 * index]; }
    const AcGeBoundBlock2d& BoxOfStraight(std::size_t index) const { return m_boxes[2 * index + 1]; }
    const AcGeBoundBlock2d& BoxOfAll() const { return m_boxOfAll; }

    // The elements of a grade line stand at positions of an axis, and move when that does.
    bool DependsOnOtherAlignments() const { return m_dependsOnOthers; }

private:
    c_RuMnKrivina* FirstBelow(const std::vector<double>& limits, double value) const;

    const c_RuMnAlignment& m_alignment;
    std::vector<AcGeBoundBlock2d> m_boxes;  // of each element, then of the straight before it
    AcGeBoundBlock2d m_boxOfAll;
    BoxTree m_tree;
    // For each element but the last, how far it and those before it reach. Rising.
    std::vector<double> m_stacLimits;
    std::vector<double> m_xLimits;
    bool m_dependsOnOthers = false;
};

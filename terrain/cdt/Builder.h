#pragma once

#include "host/geometry/BoundBox3d.h"
#include "host/geometry/Point2d.h"
#include "terrain/cdt/LargeMemory.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace cdt {

class c_cdtSurface;

// Loads many points and break lines into a surface at once, in an order that makes it fast whatever the order
// in which they come. The surface keeps the points in the order in which they were added.
class c_cdtBuilder {
public:
    explicit c_cdtBuilder(c_cdtSurface& surface) : m_surface(surface) {}
    // What wasn't built is forgotten.
    ~c_cdtBuilder();
    c_cdtBuilder(const c_cdtBuilder&) = delete;
    c_cdtBuilder& operator=(const c_cdtBuilder&) = delete;

    // False for coordinates that are no number or beyond all measure.
    bool AddPoint(double x, double y, double z);
    // A break line from one point to the other; false when they are equal in the plan.
    bool AddSegment(double x1, double y1, double z1, double x2, double y2, double z2);
    // Vertices that no mesh has yet: of the surface's pools, or of a caller who keeps them as long as the
    // surface. Those that don't go in get the height CDT_DELETED_Z.
    void AddPointRun(c_Point25d* first, std::size_t count);

    // Inserts everything added, and returns how many points and segments went in. Of points at the same place
    // it is the one added first.
    std::int64_t Build();
    // Points that were left out because one of another height has their place, and vertices of break lines
    // that took the height of such a point.
    const std::vector<c_Point25d>& GetRefusedPoints() const { return m_refusedPoints; }
    const std::vector<c_Point25d>& GetMovedVertices() const { return m_movedVertices; }

private:
    // Vertices that lie one after the other.
    struct VertexRun {
        c_Point25d* first;
        std::size_t count;
    };
    struct VertexRecord {
        c_Point25d* vertex;
        std::uint64_t key;
    };
    using VertexRecords = std::vector<VertexRecord, c_LargeAllocator<VertexRecord>>;
    struct SegmentRecord {
        c_Point25d p1;
        c_Point25d p2;
        std::uint64_t key;
    };

    std::size_t CountPoints() const;
    // Between what was added and the frame of a new surface.
    double GetMargin() const;
    // By key, and those of the same key in the order in which they were added.
    VertexRecords TakeSortedVertices();
    std::int64_t InsertVertices();
    std::int64_t InsertSegments();
    bool HasOtherHeight(const c_Point25d& p) const;

    c_cdtSurface& m_surface;
    std::vector<VertexRun> m_runs;
    std::vector<SegmentRecord> m_segments;
    c_BoundBox3d m_box;
    std::vector<c_Point25d> m_refusedPoints;
    std::vector<c_Point25d> m_movedVertices;
};

// Puts the points' numbers in the order in which a builder inserts the points: neighbours mostly follow each
// other. Points that also lie in memory like that are triangulated faster.
void SortByPlace(std::span<const c_Point25d> points, std::span<std::uint32_t> numbers);

// The whole parts of x and y, bit by bit in turns: places near each other mostly have near keys.
std::uint64_t MortonKey(double x, double y);

}  // namespace cdt

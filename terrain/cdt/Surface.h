#pragma once

#include "terrain/cdt/Mesh.h"
#include "terrain/cdt/StacPoints.h"

#include <functional>
#include <memory>

class RecordReader;
class RecordWriter;
class c_PolyArc2d;
class c_PolyLine2d;

namespace cdt {

// A triangulated ground surface: points with heights and break lines, one height for every place in the plan.
//
// Points equal in the plan are one point, and the height that came first stays. Break lines that cross get a
// common point, at the height of the older one. The surface has heights where its triangles join real points;
// between those and the frame around it there are none. The frame grows with the data.
class c_cdtSurface {
public:
    c_cdtSurface() = default;
    c_cdtSurface(const c_cdtSurface&) = delete;
    c_cdtSurface& operator=(const c_cdtSurface&) = delete;

    // An empty frame between two values of x and two of y, in any order.
    void Init(double x1, double x2, double y1, double y2);
    // Before the first Init, Build or Read a surface is empty and not valid: it has no frame, and neither
    // takes points nor has heights.
    bool IsEmpty() const { return !m_mesh; }
    bool IsValid() const { return m_mesh != nullptr; }

    // A place on the frame or outside it moves the frame until it lies 1 inside, or further in a large
    // surface. True when that was needed.
    bool ExtendBounds(double x, double y);

    // False when there is a point already.
    bool InsertPoint(double x, double y, double z);
    // A break line; false when its ends are equal in the plan.
    bool InsertConstraint(const c_Point25d& p1, const c_Point25d& p2);
    // Break lines that pass through the point lose the parts next to it.
    bool RemovePoint(double x, double y);
    // Removes the points that lie in one of the polygons, or with removeInside false those that lie in none,
    // and returns their number. The polygons are closed: they repeat their first point at the end.
    std::int64_t RemovePointsInPolygons(const std::vector<c_PolyLine2d*>& polygons, bool removeInside);
    // Triangulates the same points and break lines anew.
    void Rebuild();

    // The height at a place; false where there is none. The search starts at `hint`, an edge of this surface
    // from an earlier answer, or at the latest operation's place when it is null; then hint is where the next
    // search nearby should start.
    bool GetZ(double x, double y, double& z, c_cdtEdge*& hint);
    // Appends where the path meets the surface's edges, its start and its end, as far as there is ground.
    // Stations are counted from startStac.
    int IntersectPolyArc(const c_PolyArc2d& path, ct_trStacPoints& points, double startStac);

    std::int64_t GetPointCount() const { return m_mesh ? m_mesh->vertexCount : 0; }
    std::int64_t CountLivePoints() const;
    // Calls visit(first, count) for runs of points that lie one after the other in memory, all in the order
    // in which they were added as long as none was removed.
    void ForEachPointBlock(const std::function<void(const c_Point25d*, std::size_t)>& visit) const;

    // Version (int32, 1), count of points (int64); unless that is 0: lower left and upper right corner of the
    // frame, the points, count of constrained edges (int64), both ends of each. A point is x, y, z.
    bool Write(RecordWriter& out) const;
    // Replaces what the surface holds, unless the record has no points. False when the record is damaged: the
    // surface is then to be discarded.
    bool Read(RecordReader& in);

    // Copies the surface, for a PutBackByJob: what this gives makes it again as it is now, to the last edge.
    std::function<void()> Keep();

    // The triangles themselves, for drawing; null while the surface is empty.
    c_cdtMesh* GetMesh() const { return m_mesh.get(); }

private:
    friend class c_cdtBuilder;
    using Edges = std::vector<std::pair<c_Point25d, c_Point25d>>;

    void StartMesh(double x1, double x2, double y1, double y2);
    bool InsertVertex(c_Point25d* vertex);
    bool RestoreEdges(const Edges& edges);

    c_cdtPools m_pools;
    std::unique_ptr<c_cdtMesh> m_mesh;
    // Where the last successful operation ended.
    c_cdtEdge* m_hint = nullptr;
};

// An empty surface with the frame given, for trying things out.
std::unique_ptr<c_cdtSurface> CreateSampleSurface(double xmin, double xmax, double ymin, double ymax);

}  // namespace cdt

/*
 * Holds a triangulated ground and carries out edits, queries, reading and writing on it. Vertices
 * and edges live in m_pools, while m_mesh holds the frame and the count of points. Insertions
 * first move the frame outwards where needed and then change the mesh in place. Removal by
 * polygons, Rebuild and Read hand their points to a builder instead, triangulate them in one go
 * and lay the break lines last, since these need the finished triangles. m_hint goes from one
 * operation to the next as the place where the search starts, so it must be cleared or replaced
 * whenever its edge goes.
 */
#include "terrain/cdt/Surface.h"

#include "platform/os/JobMeter.h"
#include "platform/os/Record.h"
#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Constraints.h"
#include "terrain/cdt/Heights.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/PolygonTest.h"
#include "terrain/cdt/Profile.h"
#include "terrain/cdt/Removal.h"

#include <algorithm>
#include <optional>

namespace cdt {

void c_cdtSurface::Init(double x1, double x2, double y1, double y2) {
    m_pools.ResetVertices();
    StartMesh(x1, x2, y1, y2);
}

// A new frame without any vertex; those in the pools stay there.
void c_cdtSurface::StartMesh(double x1, double x2, double y1, double y2) {
    auto [xmin, xmax] = std::minmax({x1, x2});
    auto [ymin, ymax] = std::minmax({y1, y2});
    // A frame needs an area.
    constexpr double Margin = 1;
    // Each direction is widened on its own: 5 and 5 become 4 and 6.
    if (xmax - xmin < Margin) xmin -= Margin, xmax += Margin;
    if (ymax - ymin < Margin) ymin -= Margin, ymax += Margin;

    m_pools.ResetEdges();
    // The edge it pointed to went with ResetEdges.
    m_hint = nullptr;
    // The mesh object is made once and then overwritten, so a pointer from GetMesh stays good
    // across a Rebuild.
    if (!m_mesh) m_mesh = std::make_unique<c_cdtMesh>(m_pools);
    *m_mesh = c_cdtMesh(m_pools);
    // Counted round from the lower left. ExtendBounds lists its new places in the same order,
    // because the index is what it hands to MoveCorner.
    m_mesh->corners = {c_Point25d(xmin, ymin, 0), c_Point25d(xmin, ymax, 0), c_Point25d(xmax, ymax, 0),
                       c_Point25d(xmax, ymin, 0)};
    InitFrame(*m_mesh);
}

std::function<void()> c_cdtSurface::Keep() {
    // The copies of the mesh and the hint hold pointers to edges in the pools, so they mean
    // something only together with what the pools keep. The function also holds the address of
    // this surface and must not be called once the surface is gone.
    return
        [this, pools = m_pools.Keep(), mesh = m_mesh ? std::optional(*m_mesh) : std::nullopt, hint = m_hint] {
            pools();
            if (mesh)
                *m_mesh = *mesh;
            else
                m_mesh.reset();
            m_hint = hint;
        };
}

bool c_cdtSurface::ExtendBounds(double x, double y) {
    if (!m_mesh || !IsUsablePoint({x, y, 0})) return false;
    const c_Point2d low = m_mesh->corners[c_cdtMesh::LL], high = m_mesh->corners[c_cdtMesh::UR];
    // A move changes every triangle at the corners, which are as many as there are points on the border.
    // Where that is a lot, points that come one by one outwards mustn't each cause one.
    constexpr std::int64_t ManyPoints = 1000;
    constexpr double Stride = 1.0 / 16;
    // With 1000 points or more and a frame 1600 long, a place outside gets a margin of 100. Below
    // that count the size is taken as 0, which leaves a margin of 1.
    const double size = m_mesh->vertexCount < ManyPoints ? 0 : std::max(high.x - low.x, high.y - low.y);
    const double margin = std::max(1.0, Stride * size);
    // With low.x = 0 and a margin of 1, x = -5 gives -6. A place on the side counts as outside
    // too: x = 0 gives -1.
    const double xmin = x - low.x <= PointTolerance ? x - margin : low.x;
    const double ymin = y - low.y <= PointTolerance ? y - margin : low.y;
    const double xmax = x - high.x >= -PointTolerance ? x + margin : high.x;
    const double ymax = y - high.y >= -PointTolerance ? y + margin : high.y;

    const c_Point2d corners[4] = {{xmin, ymin}, {xmin, ymax}, {xmax, ymax}, {xmax, ymin}};
    bool moved = false;
    for (int i = 0; i < 4; ++i) {
        const c_Point25d& corner = m_mesh->corners[i];
        // Coordinates that stay are copies of the old ones, so exact comparison is enough. One
        // side that moves takes two corners with it, two sides that meet take three.
        if (corner.x == corners[i].x && corner.y == corners[i].y) continue;
        MoveCorner(*m_mesh, i, corners[i].x, corners[i].y);
        moved = true;
    }
    return moved;
}

bool c_cdtSurface::InsertPoint(double x, double y, double z) {
    if (!m_mesh || !IsUsablePoint({x, y, z})) return false;
    // The frame moves first, so that the new vertex lies neither on it nor beyond it.
    ExtendBounds(x, y);
    return InsertVertex(NewVertex(*m_mesh, {x, y, z}));
}

// Puts a vertex of the pools into the mesh; one that can't go there returns to the pools.
bool c_cdtSurface::InsertVertex(c_Point25d* vertex) {
    m_hint = InsertVertexDelaunay(*m_mesh, vertex, m_hint);
    // A null result leaves m_hint null as well, and the next search starts without one.
    if (!m_hint) m_pools.FreeVertex(vertex);
    return m_hint;
}

bool c_cdtSurface::InsertConstraint(const c_Point25d& p1, const c_Point25d& p2) {
    if (!m_mesh || !IsUsablePoint(p1) || !IsUsablePoint(p2)) return false;
    ExtendBounds(p1.x, p1.y);
    ExtendBounds(p2.x, p2.y);
    c_cdtEdge* e = InsertSegment(*m_mesh, p1, p2, m_hint);
    // Unlike in InsertVertex, a refused line leaves the former hint in use.
    if (e) m_hint = e;
    return e;
}

// Lays break lines as they were between the points. False when these can't be the edges of one triangulation:
// there would be no end to the places where they cross.
bool c_cdtSurface::RestoreEdges(const Edges& edges) {
    // Programs that reckon less exactly may have let a few cross.
    std::int64_t mostPieces = 1000 + 2 * static_cast<std::int64_t>(edges.size());
    // RestoreEdge draws on mostPieces, which is 1020 for 10 lines. A line for which it returns
    // null is passed over; only an unusable end or a spent allowance makes the result false.
    for (const auto& [p1, p2] : edges) {
        if (!IsUsablePoint(p1) || !IsUsablePoint(p2)) return false;
        if (c_cdtEdge* e = RestoreEdge(*m_mesh, p1, p2, m_hint, mostPieces)) m_hint = e;
    }
    return mostPieces > 0;
}

bool c_cdtSurface::RemovePoint(double x, double y) {
    if (!m_mesh || !IsUsablePoint({x, y, 0})) return false;
    c_cdtEdge* e = RemoveVertex(*m_mesh, {x, y}, m_hint);
    if (e) m_hint = e;
    return e;
}

std::int64_t c_cdtSurface::RemovePointsInPolygons(const std::vector<c_PolyLine2d*>& polygons,
                                                  bool removeInside) {
    if (!m_mesh) return 0;
    const PolygonTest inside(polygons);
    std::vector<c_Point25d*> removed;
    // One half is for the search, the other for the triangulation.
    JobMeter meter({}, 2 * GetPointCount());
    const auto find = [&](c_Point25d* first, std::size_t count) {
        meter.next(count);
        for (c_Point25d* vertex = first; vertex != first + count; ++vertex)
            if (inside.Contains(*vertex) == removeInside) removed.push_back(vertex);
    };
    m_pools.ForEachVertexRun(find);
    if (removed.empty()) return 0;
    // Has to be taken before the first vertex is freed, or it would bring back a surface that
    // already lacks points.
    const PutBackByJob kept(Keep());
    meter.next(GetPointCount());
    // The old edges still point to the freed vertices. Rebuild knows these by their z and leaves
    // out the break lines that end there.
    for (c_Point25d* const vertex : removed) m_pools.FreeVertex(vertex);
    Rebuild();
    return std::ssize(removed);
}

void c_cdtSurface::Rebuild() {
    if (!m_mesh) return;
    // Copies of the ends, because StartMesh throws away the edges that lead to them.
    Edges edges;
    m_pools.ForEachEdge([&](const c_cdtEdge* e) {
        const c_Point25d &a = *e->org, &b = *e->Dest();
        if (e->Has(CDT_CONSTRAINED) && a.z != CDT_DELETED_Z && b.z != CDT_DELETED_Z) edges.push_back({a, b});
    });
    c_cdtBuilder builder(*this);
    m_pools.ForEachVertexRun(
        [&](c_Point25d* first, std::size_t count) { builder.AddPointRun(first, count); });
    const c_Point2d low = m_mesh->corners[c_cdtMesh::LL], high = m_mesh->corners[c_cdtMesh::UR];
    // Not Init, which would also reset the vertices that the builder has just been given.
    StartMesh(low.x, high.x, low.y, high.y);
    builder.Build();
    RestoreEdges(edges);
}

bool c_cdtSurface::GetZ(double x, double y, double& z, c_cdtEdge*& hint) {
    if (!m_mesh) return false;
    // Replaces m_hint even if no height is found, so it must be an edge that still exists.
    if (hint) m_hint = hint;
    if (!GetHeight(*m_mesh, {x, y}, m_hint, z)) return false;
    // Reached on success only; after a miss the caller's hint is as it was.
    hint = m_hint;
    return true;
}

int c_cdtSurface::IntersectPolyArc(const c_PolyArc2d& path, ct_trStacPoints& points, double startStac) {
    if (!m_mesh) return 0;
    c_cdtEdgeStack crossed;
    ProfileAlongPolyArc(*m_mesh, path, points, crossed, startStac);
    // Says only that there is a surface, even when the path met no ground. The crossed edges are
    // not passed on.
    return 1;
}

std::int64_t c_cdtSurface::CountLivePoints() const {
    std::int64_t count = 0;
    m_pools.ForEachVertexRun([&](const c_Point25d*, std::size_t points) { count += points; });
    return count;
}

void c_cdtSurface::ForEachPointBlock(const std::function<void(const c_Point25d*, std::size_t)>& visit) const {
    JobMeter meter({}, GetPointCount());
    m_pools.ForEachVertexRun([&](const c_Point25d* first, std::size_t count) {
        meter.next(count);
        visit(first, count);
    });
}

bool c_cdtSurface::Write(RecordWriter& out) const {
    constexpr std::int32_t Version = 1;
    out.Int32(Version);
    // Counted from the same runs that are written below, so the number agrees with the points that
    // follow it.
    const std::int64_t points = m_mesh ? CountLivePoints() : 0;
    out.Int64(points);
    if (points == 0) return true;

    // Two corners are enough, as the frame is a rectangle along the axes.
    m_mesh->corners[c_cdtMesh::LL].Write(out);
    m_mesh->corners[c_cdtMesh::UR].Write(out);
    m_pools.ForEachVertexRun([&](const c_Point25d* first, std::size_t count) {
        for (const c_Point25d* vertex = first; vertex != first + count; ++vertex) vertex->Write(out);
    });

    // By place, not as the mesh happens to hold them: a surface that was read then gives the same record.
    const auto place = [](const c_Point25d& p) { return std::pair(p.x, p.y); };
    Edges constraints;
    m_pools.ForEachEdge([&](const c_cdtEdge* e) {
        // A line between (5, 0) and (2, 9) is written from (2, 9), whichever way its half-edge
        // runs.
        if (e->Has(CDT_CONSTRAINED))
            constraints.push_back(place(*e->org) < place(*e->Dest()) ? std::pair(*e->org, *e->Dest())
                                                                     : std::pair(*e->Dest(), *e->org));
    });
    std::ranges::sort(constraints, {},
                      [&](const auto& edge) { return std::pair(place(edge.first), place(edge.second)); });
    out.Int64(static_cast<std::int64_t>(constraints.size()));
    for (const auto& [from, to] : constraints) {
        from.Write(out);
        to.Write(out);
    }
    return true;
}

bool c_cdtSurface::Read(RecordReader& in) {
    if (in.Int32() != 1) return false;
    const std::int64_t points = in.Int64();
    if (points == 0) return in.Ok();

    c_Point25d low, high;
    low.Read(in);
    high.Read(in);
    // The frame has room around its points, also around the farthest that there can be.
    const auto isCorner = [](const c_Point25d& p) { return IsUsablePoint({p.x / 2, p.y / 2, 0}); };
    // Halving lets a corner lie twice as far out as a point may.
    if (!in.HasRoomFor(points, c_Point25d::RecordSize) || !isCorner(low) || !isCorner(high)) return false;
    // Up to here a failure leaves the surface as it was; from here on it leaves it partly filled.
    Init(low.x, high.x, low.y, high.y);

    c_cdtBuilder builder(*this);
    c_Point25d a, b;
    for (std::int64_t i = 0; i < points; ++i) {
        a.Read(in);
        if (!builder.AddPoint(a.x, a.y, a.z)) return false;
    }
    Edges edges;
    const bool isWhole = in.Records(edges, in.Int64(), 2 * c_Point25d::RecordSize, [&] {
        a.Read(in);
        b.Read(in);
        return std::pair(a, b);
    });
    // The break lines are read before the triangulation, so that a record cut short doesn't cost a
    // Build.
    if (!isWhole) return false;
    builder.Build();
    return RestoreEdges(edges);
}

std::unique_ptr<c_cdtSurface> CreateSampleSurface(double xmin, double xmax, double ymin, double ymax) {
    auto surface = std::make_unique<c_cdtSurface>();
    surface->Init(xmin, xmax, ymin, ymax);
    return surface;
}

}  // namespace cdt

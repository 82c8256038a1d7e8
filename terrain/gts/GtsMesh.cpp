#include "terrain/gts/GtsMesh.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "platform/geometry/Curves.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Heights.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/Surface.h"
#include "terrain/cdt/Traversal.h"
#include "terrain/gts/GtsCall.h"

#include <gts.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <random>
#include <unordered_map>
#include <utility>

// GTS holds the vertices, edges and faces, and says without rounding on which side of a line or circle a
// point lies. Points are found and break lines laid here: GTS's own search runs in circles on grids of
// points, and its break lines fail where a point lies in line with an edge. A whole survey is
// triangulated by our own engine and then copied: GLib's lists make each turn of an edge slow.

// The straight way between two vertices on which a break line is laid.
struct Way {
    GtsVertex* from;
    GtsVertex* to;
};

template <typename T>
using LargeVector = std::vector<T, cdt::c_LargeAllocator<T>>;

// Objects of a surface, which stay as long as it does. Allocating millions one by one, as GTS would, takes
// longer than triangulating them.
template <typename Object>
struct Objects {
    LargeVector<Object> ofSurvey;      // which came all at once
    cdt::c_cdtBlocks<Object> ofLater;  // one by one

    template <typename Visit>
    void ForEach(Visit visit) {
        for (Object& object : ofSurvey) visit(object);
        ofLater.ForEachBlock([&](Object* first, std::size_t count) {
            for (Object& object : std::span(first, count)) visit(object);
        });
    }

    void Clear() {
        ofSurvey.clear();
        ofLater.Reset();
    }
};

struct DmrHandle {
    GtsSurface* surface = nullptr;  // null when it isn't built
    GtsVertex* enclosing[3] = {};   // corners of the first face, far outside the terrain

    Objects<GtsVertex> vertices;
    Objects<GtsEdge> edges;
    Objects<GtsTriangle> faces;  // a GtsFace would only add a list of its surfaces

    // Where a search in each part of the rectangle begins: at the face that was found there last. Faces stay
    // and hardly move when points are added. The survey of a long road lies in few of the parts, which are
    // therefore divided again.
    static constexpr int Parts = 128;  // along each side
    static constexpr int Divisions = 16;
    AcGePoint2d min;
    double partSize = 1;
    GtsTriangle* lastFound = nullptr;
    std::array<GtsTriangle*, Parts * Parts> found{};
    std::unordered_map<int, GtsTriangle*> foundInDivision;

    // Work lists. They stand here because the way out of a failed GTS call skips destructors.
    std::vector<Way> ways;
    std::vector<GtsEdge*> crossed;
    std::vector<GtsEdge*> changed;
    std::vector<BreakLineCrossing> crossings;
};

namespace {

constexpr guint BreakLine = 1 << GTS_USER_FLAG;
constexpr guint Crossed = 2 << GTS_USER_FLAG;  // a vertex that only stands where break lines cross

// How many times farther out than the terrain the enclosing corners stand. From nearer ones, the outline
// would be hollow where points stand far apart.
constexpr double EnclosingScale = 1e5;
// Metres by which the outline may be off for that and for rounding. So near, points count as on it.
constexpr double Outline = 0.001;

bool IsBreakLine(GtsEdge* edge) {
    return GTS_OBJECT_FLAGS(edge) & BreakLine;
}

void SetBreakLine(GtsEdge* edge, bool isBreakLine) {
    if (isBreakLine)
        GTS_OBJECT_SET_FLAGS(edge, BreakLine);
    else
        GTS_OBJECT_UNSET_FLAGS(edge, BreakLine);
}

// A face's corners counter-clockwise, each with the edge that leads to the next one.
struct Corners {
    explicit Corners(GtsTriangle* face, GtsEdge* first = nullptr) {
        gts_triangle_vertices_edges(face, first, &vertex[0], &vertex[1], &vertex[2], &edge[0], &edge[1],
                                    &edge[2]);
    }

    GtsVertex* vertex[3];
    GtsEdge* edge[3];
};

// Positive when p lies left of the way from a to b; 0 only when it lies exactly on the line.
double Side(GtsVertex* a, GtsVertex* b, GtsPoint* p) {
    return gts_point_orientation(GTS_POINT(a), GTS_POINT(b), p);
}

double Side(GtsVertex* a, GtsVertex* b, GtsVertex* p) {
    return Side(a, b, GTS_POINT(p));
}

GtsPoint PointAt(double x, double y, double z = 0) {
    GtsPoint point{};
    point.x = x;
    point.y = y;
    point.z = z;
    return point;
}

bool IsEnclosing(const DmrHandle& dmr, const GtsVertex* vertex) {
    const auto* end = std::end(dmr.enclosing);
    return std::find(dmr.enclosing, end, vertex) != end;
}

// GTS lists the edges of each vertex and the faces of each edge, and a large survey would need half as much
// memory again for those lists. A vertex here knows one of its faces instead, and an edge its two, in the
// room that GTS leaves to its callers and in that of the list. So no function of GTS may be called that asks
// an edge for its faces.
GtsTriangle* FaceAt(const GtsVertex* vertex) {
    return static_cast<GtsTriangle*>(vertex->p.object.reserved);
}

void SetFaceAt(GtsVertex* vertex, GtsTriangle* face) {
    vertex->p.object.reserved = face;
}

// Null where there is none.
struct FacePair {
    GtsTriangle* later;
    GtsTriangle* earlier;
};

FacePair FacesOf(const GtsEdge* edge) {
    return {static_cast<GtsTriangle*>(edge->segment.object.reserved),
            reinterpret_cast<GtsTriangle*>(edge->triangles)};
}

void SetFacesOf(GtsEdge* edge, const FacePair& faces) {
    edge->segment.object.reserved = faces.later;
    edge->triangles = reinterpret_cast<GSList*>(faces.earlier);
}

GtsTriangle* FaceAcross(GtsEdge* edge, const GtsTriangle* face) {
    const auto [later, earlier] = FacesOf(edge);
    return later == face ? earlier : later;
}

// The number of the square that holds the point, with each part divided so many times along each side.
int SquareOf(const DmrHandle& dmr, const GtsPoint& p, int divisions) {
    const int squares = DmrHandle::Parts * divisions;
    const auto place = [&](double distance) {
        return static_cast<int>(std::clamp(distance * divisions / dmr.partSize, 0.0, squares - 1.0));
    };
    return place(p.y - dmr.min.y) * squares + place(p.x - dmr.min.x);
}

// The face in which a point lies, or on whose border; null outside the first face.
GtsTriangle* FindFace(DmrHandle& dmr, GtsPoint* p) {
    if (!std::isfinite(p->x) || !std::isfinite(p->y)) return nullptr;
    // With edges tried in always the same order, break lines could lead the search around for ever.
    std::minstd_rand random;
    GtsTriangle*& inPart = dmr.found[SquareOf(dmr, *p, 1)];
    GtsTriangle*& inDivision = dmr.foundInDivision[SquareOf(dmr, *p, DmrHandle::Divisions)];
    GtsTriangle* face = inDivision ? inDivision : inPart ? inPart : dmr.lastFound;
    while (face) {
        const Corners corners(face);
        const auto first = random();
        int tried = 0;
        int i = 0;
        for (; tried < 3; ++tried) {
            i = (first + tried) % 3;
            if (Side(corners.vertex[i], corners.vertex[(i + 1) % 3], p) < 0) break;
        }
        if (tried == 3) return dmr.lastFound = inPart = inDivision = face;
        face = FaceAcross(corners.edge[i], face);
    }
    return nullptr;
}

GtsVertex* CornerAt(GtsTriangle* face, const GtsPoint& p) {
    for (GtsVertex* corner : Corners(face).vertex)
        if (GTS_POINT(corner)->x == p.x && GTS_POINT(corner)->y == p.y) return corner;
    return nullptr;
}

template <typename Object, typename Class>
void InitObject(Object* object, Class* kind) {
    gts_object_init(GTS_OBJECT(object), GTS_OBJECT_CLASS(kind));
}

GtsVertex* InitVertex(GtsVertex* vertex, const GtsPoint& p) {
    InitObject(vertex, gts_vertex_class());
    gts_point_set(&vertex->p, p.x, p.y, p.z);
    return vertex;
}

GtsVertex* NewVertex(DmrHandle& dmr, const GtsPoint& p) {
    return InitVertex(dmr.vertices.ofLater.Take(), p);
}

void SetEnds(GtsEdge* edge, GtsVertex* from, GtsVertex* to) {
    edge->segment.v1 = from;
    edge->segment.v2 = to;
}

void SetEdges(GtsTriangle* face, GtsEdge* first, GtsEdge* second, GtsEdge* third) {
    face->e1 = first;
    face->e2 = second;
    face->e3 = third;
    for (GtsEdge* edge : {first, second, third}) {
        SetFacesOf(edge, {face, FacesOf(edge).later});
        SetFaceAt(edge->segment.v1, face);
        SetFaceAt(edge->segment.v2, face);
    }
}

// Until it gets other edges.
void Detach(GtsTriangle* face) {
    for (GtsEdge* edge : {face->e1, face->e2, face->e3}) {
        const auto [later, earlier] = FacesOf(edge);
        SetFacesOf(edge, {later == face ? earlier : later, nullptr});
    }
}

GtsEdge* InitEdge(GtsEdge* edge, GtsVertex* from, GtsVertex* to) {
    InitObject(edge, gts_edge_class());
    SetEnds(edge, from, to);
    return edge;
}

GtsEdge* NewEdge(DmrHandle& dmr, GtsVertex* from, GtsVertex* to) {
    return InitEdge(dmr.edges.ofLater.Take(), from, to);
}

GtsTriangle* InitFace(GtsTriangle* face, GtsEdge* first, GtsEdge* second, GtsEdge* third) {
    InitObject(face, gts_triangle_class());
    SetEdges(face, first, second, third);
    return face;
}

GtsTriangle* AddFace(DmrHandle& dmr, GtsEdge* first, GtsEdge* second, GtsEdge* third) {
    return InitFace(dmr.faces.ofLater.Take(), first, second, third);
}

// Makes the edge between two faces join their other corners. The edges around the faces are noted as changed.
void Turn(DmrHandle& dmr, GtsEdge* edge) {
    const auto [left, right] = FacesOf(edge);
    const Corners l(left, edge);
    const Corners r(right, edge);
    Detach(left);
    Detach(right);
    SetEnds(edge, l.vertex[2], r.vertex[2]);
    SetEdges(left, l.edge[2], r.edge[1], edge);
    SetEdges(right, r.edge[2], l.edge[1], edge);
    dmr.changed.insert(dmr.changed.end(), {l.edge[1], l.edge[2], r.edge[1], r.edge[2]});
}

// Turns edges until no corner lies in the circle through a neighbouring face, but across break lines.
void RestoreDelaunay(DmrHandle& dmr) {
    while (!dmr.changed.empty()) {
        GtsEdge* edge = dmr.changed.back();
        dmr.changed.pop_back();
        const auto [later, earlier] = FacesOf(edge);
        if (IsBreakLine(edge) || !earlier) continue;
        const Corners face(later, edge);
        const Corners other(earlier, edge);
        if (gts_point_in_circle(GTS_POINT(other.vertex[2]), GTS_POINT(face.vertex[0]),
                                GTS_POINT(face.vertex[1]), GTS_POINT(face.vertex[2])) > 0)
            Turn(dmr, edge);
    }
}

double DistanceBetween(const GtsVertex* a, const GtsVertex* b) {
    return std::hypot(b->p.x - a->p.x, b->p.y - a->p.y);
}

// Whether a break line goes through a vertex beside its way, whose Side is given. Coordinates are rounded: of
// points measured or drawn on the line, and of others that end on it, every second one lies a trifle beyond.
bool GoesThrough(const Way& way, const GtsVertex* vertex, double side) {
    if (side == 0) return true;
    const double length = DistanceBetween(way.from, way.to);
    return std::abs(side) < PointTolerance * length && DistanceBetween(way.from, vertex) < length &&
           DistanceBetween(vertex, way.to) < length;
}

GtsVertex* AddVertex(DmrHandle& dmr, GtsTriangle* face, const GtsPoint& p) {
    GtsVertex* vertex = NewVertex(dmr, p);
    const Corners corners(face);
    GtsEdge* spokes[3];
    for (int i = 0; i < 3; ++i) spokes[i] = NewEdge(dmr, corners.vertex[i], vertex);
    for (int i = 0; i < 3; ++i) {
        const int next = (i + 1) % 3;
        const Way way{corners.vertex[i], corners.vertex[next]};
        if (!IsBreakLine(corners.edge[i]) || !GoesThrough(way, vertex, Side(way.from, way.to, vertex)))
            continue;
        // The old edge, beside which the face is now flat, gets turned.
        SetBreakLine(corners.edge[i], false);
        SetBreakLine(spokes[i], true);
        SetBreakLine(spokes[next], true);
    }
    Detach(face);
    SetEdges(face, corners.edge[0], spokes[1], spokes[0]);
    for (int i = 1; i < 3; ++i) AddFace(dmr, corners.edge[i], spokes[(i + 1) % 3], spokes[i]);
    dmr.changed.assign(corners.edge, corners.edge + 3);
    RestoreDelaunay(dmr);
    return vertex;
}

// Gives a crossing the height of a point that was measured there. False for any other vertex.
bool Measure(GtsVertex* vertex, const GtsPoint& p) {
    if (!(GTS_OBJECT_FLAGS(vertex) & Crossed)) return false;
    GTS_OBJECT_UNSET_FLAGS(vertex, Crossed);
    vertex->p.z = p.z;
    return true;
}

GtsVertex* VertexAt(DmrHandle& dmr, GtsPoint p) {
    GtsTriangle* face = FindFace(dmr, &p);
    GtsVertex* corner = CornerAt(face, p);
    if (corner) Measure(corner, p);
    return corner ? corner : AddVertex(dmr, face, p);
}

GtsVertex* CrossingAt(DmrHandle& dmr, GtsPoint p) {
    GtsTriangle* face = FindFace(dmr, &p);
    if (GtsVertex* corner = CornerAt(face, p)) return corner;
    GtsVertex* vertex = AddVertex(dmr, face, p);
    GTS_OBJECT_SET_FLAGS(vertex, Crossed);
    return vertex;
}

// The corners of a face at the vertex, which comes first.
Corners CornersFrom(GtsVertex* vertex, GtsTriangle* face) {
    Corners corners(face);
    while (corners.vertex[0] != vertex) corners = Corners(face, corners.edge[1]);
    return corners;
}

// Between two neighbours.
GtsEdge* EdgeBetween(GtsVertex* from, GtsVertex* to) {
    GtsTriangle* face = FaceAt(from);
    Corners corners = CornersFrom(from, face);
    while (corners.vertex[1] != to) {
        face = FaceAcross(corners.edge[2], face);
        corners = CornersFrom(from, face);
    }
    return corners.edge[0];
}

// The first vertex that a break line goes through on its way, which can be the last one. Edges that it
// crosses until there are listed.
GtsVertex* NextOnTheWay(DmrHandle& dmr, const Way& way) {
    dmr.crossed.clear();
    GtsTriangle* face = FaceAt(way.from);
    GtsEdge* edge = nullptr;
    while (!edge) {
        const Corners corners = CornersFrom(way.from, face);
        const double right = Side(way.from, corners.vertex[1], way.to);
        const double left = Side(corners.vertex[2], way.from, way.to);
        if (right < 0 || left < 0) {
            face = FaceAcross(corners.edge[2], face);
            continue;
        }
        if (GoesThrough(way, corners.vertex[1], right)) return corners.vertex[1];
        if (GoesThrough(way, corners.vertex[2], left)) return corners.vertex[2];
        edge = corners.edge[1];
    }
    for (;;) {
        dmr.crossed.push_back(edge);
        face = FaceAcross(edge, face);
        const Corners corners(face, edge);
        const double side = Side(way.from, way.to, corners.vertex[2]);
        if (GoesThrough(way, corners.vertex[2], side)) return corners.vertex[2];
        edge = corners.edge[side > 0 ? 1 : 2];
    }
}

bool Crosses(GtsVertex* from, GtsVertex* to, GtsVertex* a, GtsVertex* b) {
    return Side(from, to, a) * Side(from, to, b) < 0;
}

// Joins two vertices between which no other lies, by turning all edges that are in the way.
void Join(DmrHandle& dmr, const Way& way) {
    for (std::size_t i = 0; i < dmr.crossed.size(); ++i) {
        GtsEdge* edge = dmr.crossed[i];
        SetBreakLine(edge, false);
        const auto [later, earlier] = FacesOf(edge);
        GtsVertex* a = Corners(later, edge).vertex[2];
        GtsVertex* b = Corners(earlier, edge).vertex[2];
        // An edge that would leave its two faces waits until others have been turned.
        const bool canTurn = Crosses(a, b, edge->segment.v1, edge->segment.v2);
        if (canTurn) Turn(dmr, edge);
        if (!canTurn || Crosses(way.from, way.to, a, b))
            dmr.crossed.push_back(edge);
        else
            dmr.changed.push_back(edge);
    }
    SetBreakLine(EdgeBetween(way.from, way.to), true);
    RestoreDelaunay(dmr);
}

// Where a break line crosses an older one, with the height of that.
GtsPoint CrossingOf(const Way& way, const Way& older) {
    const double right = Side(way.from, way.to, older.from), left = Side(way.from, way.to, older.to);
    const double share = right / (right - left);
    const GtsPoint &a = older.from->p, &b = older.to->p;
    return PointAt(std::lerp(a.x, b.x, share), std::lerp(a.y, b.y, share), std::lerp(a.z, b.z, share));
}

void NoteCrossing(DmrHandle& dmr, const Way& line, const GtsPoint& p) {
    // Metres. Lines that end a few millimetres beyond another differ by less.
    constexpr double SameCrossingHeight = 0.01;
    const double share =
        std::hypot(p.x - line.from->p.x, p.y - line.from->p.y) / DistanceBetween(line.from, line.to);
    const double height = std::lerp(line.from->p.z, line.to->p.z, share);
    if (std::abs(height - p.z) >= SameCrossingHeight) dmr.crossings.push_back({{p.x, p.y, p.z}, height});
}

void LayBreakLine(DmrHandle& dmr, const Way& whole) {
    // Ever shorter ways come to an end, but rounding must not be trusted with that.
    constexpr int MostCrossings = 100'000;
    int count = 0;
    const auto add = [&](GtsVertex* from, GtsVertex* to) {
        if (from != to) dmr.ways.push_back({from, to});
    };
    dmr.ways.clear();
    for (add(whole.from, whole.to); !dmr.ways.empty();) {
        const Way way = dmr.ways.back();
        dmr.ways.pop_back();
        // A vertex on the way splits it in two, each shorter and with its own vertices beside it.
        GtsVertex* next = NextOnTheWay(dmr, way);
        const auto crossed = std::ranges::find_if(dmr.crossed, IsBreakLine);
        if (next == way.to && (crossed == dmr.crossed.end() || ++count > MostCrossings)) {
            Join(dmr, way);
            continue;
        }
        if (next == way.to) {
            // Both lines go on through a common vertex.
            SetBreakLine(*crossed, false);
            const Way older{(*crossed)->segment.v1, (*crossed)->segment.v2};
            const GtsPoint crossing = CrossingOf(way, older);
            NoteCrossing(dmr, whole, crossing);
            next = CrossingAt(dmr, crossing);
            add(older.from, next);
            add(next, older.to);
        }
        add(next, way.to);
        add(way.from, next);
    }
}

// The points of a profile at the survey's end are measured some centimetres off its line. The outline is
// convex and leads past those that lie farther in, so that long faces a few centimetres wide lie outside the
// profile. Their planes join points far apart, over or under all that was measured between them. On such
// faces the ground is as high as on the measured line beside them.

// Metres from the third corner to the first edge, less than anybody measures across an outline on purpose.
constexpr double FlatFace = 0.1;

// The place beside which a face's third corner stands, as a share of the way along its first edge. Nothing
// unless the face is flat over that edge.
std::optional<double> FootOfFlat(const Corners& face) {
    // For each metre aside. A wall's foot right behind its top isn't a point of the same line.
    constexpr double LeastAlong = 2;
    const auto &a = face.vertex[0]->p, &b = face.vertex[1]->p, &c = face.vertex[2]->p;
    const AcGeVector2d edge(b.x - a.x, b.y - a.y), corner(c.x - a.x, c.y - a.y);
    const double square = edge.dot(edge), along = edge.dot(corner);
    const double area = std::abs(edge.x * corner.y - edge.y * corner.x);
    if (area * area >= FlatFace * FlatFace * square || std::min(along, square - along) <= LeastAlong * area)
        return std::nullopt;
    return along / square;
}

// The edge over which a face is flat, which is its longest; null for nearly all faces.
GtsEdge* LongEdgeOfFlat(GtsTriangle* face) {
    const Corners corners(face);
    const auto way = [&](int from, int to) {
        const GtsPoint &a = corners.vertex[from]->p, &b = corners.vertex[to]->p;
        return AcGeVector2d(b.x - a.x, b.y - a.y);
    };
    const AcGeVector2d ways[] = {way(0, 1), way(1, 2), way(2, 0)};
    const double squares[] = {ways[0].dot(ways[0]), ways[1].dot(ways[1]), ways[2].dot(ways[2])};
    const auto longest = std::max_element(squares, squares + 3) - squares;
    const double area = ways[0].x * ways[1].y - ways[0].y * ways[1].x;
    if (area * area >= FlatFace * FlatFace * squares[longest]) return nullptr;
    GtsEdge* const edge = corners.edge[longest];
    return FootOfFlat(Corners(face, edge)) ? edge : nullptr;
}

bool IsOutside(const DmrHandle& dmr, GtsTriangle* face) {
    return std::ranges::any_of(Corners(face).vertex, [&](auto* corner) { return IsEnclosing(dmr, corner); });
}

// The outer edge of a face that lies outside the measured line; null for all others. Several may lie one on
// the other. A break line is always meant.
GtsEdge* OuterEdge(const DmrHandle& dmr, GtsTriangle* face) {
    GtsEdge* const outer = LongEdgeOfFlat(face);
    if (!outer || IsOutside(dmr, face)) return nullptr;
    for (GtsEdge* edge = outer; !IsBreakLine(edge);) {
        face = FaceAcross(edge, face);
        if (IsOutside(dmr, face)) return outer;
        GtsEdge* const next = LongEdgeOfFlat(face);
        if (!next || next == edge) return nullptr;
        edge = next;
    }
    return nullptr;
}

// A place on an edge between measured points.
struct MeasuredPlace {
    GtsVertex* from;
    GtsVertex* to;
    double share;

    double Height() const { return std::lerp(from->p.z, to->p.z, share); }
};

// The place on the measured line beside p, which lies in a face outside it or on the outer edge of that.
MeasuredPlace PlaceBeside(GtsTriangle* face, GtsEdge* outer, const GtsPoint& p) {
    Corners corners(face, outer);
    const auto &a = corners.vertex[0]->p, &b = corners.vertex[1]->p;
    const AcGeVector2d edge(b.x - a.x, b.y - a.y);
    double share = std::clamp(edge.dot({p.x - a.x, p.y - a.y}) / edge.dot(edge), 0.0, 1.0);
    // From each edge straight on to those behind it.
    for (;;) {
        const std::optional<double> foot = IsBreakLine(outer) ? std::nullopt : FootOfFlat(corners);
        if (!foot) return {corners.vertex[0], corners.vertex[1], share};
        const bool isBefore = share < *foot;
        share = isBefore ? share / *foot : (share - *foot) / (1 - *foot);
        outer = corners.edge[isBefore ? 2 : 1];
        face = FaceAcross(outer, face);
        corners = Corners(face, outer);
    }
}

// Heights change evenly across a face. False when the point lies outside the terrain.
bool HeightIn(const DmrHandle& dmr, GtsTriangle* face, const GtsPoint& p, double& z) {
    c_Point25d ground[3];
    int count = 0;
    for (const GtsVertex* corner : Corners(face).vertex)
        if (!IsEnclosing(dmr, corner)) ground[count++] = {corner->p.x, corner->p.y, corner->p.z};
    if (count == 0) return false;
    if (count == 3) {
        if (GtsEdge* const outer = OuterEdge(dmr, face)) {
            z = PlaceBeside(face, outer, p).Height();
            return true;
        }
        z = cdt::InterpolateInTriangle(ground[0], ground[1], ground[2], {p.x, p.y});
        return true;
    }
    // Beside the terrain, between two points of its outline or at one.
    const c_Point25d &a = ground[0], &b = ground[count - 1];
    const auto [nearest, share] = AcGeLineSeg2d({a.x, a.y}, {b.x, b.y}).closestPoint({p.x, p.y});
    if (nearest.distanceTo({p.x, p.y}) > Outline) return false;
    z = std::lerp(a.z, b.z, share);
    for (GtsEdge* const edge : {face->e1, face->e2, face->e3}) {
        GtsTriangle* const inner = FaceAcross(edge, face);
        if (inner && OuterEdge(dmr, inner) == edge) z = PlaceBeside(inner, edge, p).Height();
    }
    return true;
}

// Appends where the measured line bends beside a way through a face outside it, between two lengths.
void AddBends(GtsTriangle* face, GtsEdge* outer, const GtsPoint& start, const AcGeVector2d& way, double from,
              double to, std::vector<c_Point2d>& out) {
    constexpr double Step = 0.001;  // metres
    const auto placeAt = [&](double at) {
        return PlaceBeside(face, outer, PointAt(start.x + way.x * at, start.y + way.y * at));
    };
    const auto lengthTo = [&](const GtsVertex* v) { return way.dot({v->p.x - start.x, v->p.y - start.y}); };
    for (double at = from; at < to;) {
        const MeasuredPlace place = placeAt(at);
        const double bend = std::max(lengthTo(place.from), lengthTo(place.to));
        if (bend > at && bend < to) out.push_back({bend, placeAt(bend).Height()});
        at = std::max(bend, at) + Step;
    }
}

void MakeFirstFace(DmrHandle& dmr, GtsPoint min, GtsPoint max) {
    dmr.min = {min.x, min.y};
    dmr.partSize = std::max({max.x - min.x, max.y - min.y, 1.0}) / DmrHandle::Parts;
    GSList second{&max, nullptr};
    GSList corners{&min, &second};
    GtsTriangle* triangle = gts_triangle_enclosing(gts_triangle_class(), &corners, EnclosingScale);
    dmr.surface =
        gts_surface_new(gts_surface_class(), gts_face_class(), gts_edge_class(), gts_vertex_class());
    auto& [a, b, c] = dmr.enclosing;
    gts_triangle_vertices(triangle, &a, &b, &c);
    for (GtsVertex*& corner : dmr.enclosing) corner = NewVertex(dmr, corner->p);
    gts_object_destroy(GTS_OBJECT(triangle));
    dmr.lastFound = AddFace(dmr, NewEdge(dmr, a, b), NewEdge(dmr, b, c), NewEdge(dmr, c, a));
}

// The first point divides the face between the enclosing corners.
bool HasPoints(const DmrHandle& dmr) {
    const Corners corners(dmr.lastFound);
    return !std::ranges::all_of(corners.vertex, [&](const GtsVertex* v) { return IsEnclosing(dmr, v); });
}

// GTS's surface doesn't list its faces, since it mustn't destroy what it hasn't allocated.
void DestroyFaces(DmrHandle& dmr) {
    dmr.faces.Clear();
    dmr.edges.Clear();
    dmr.vertices.Clear();
    dmr.found = {};
    dmr.foundInDivision.clear();
}

void DestroySurface(DmrHandle& dmr) {
    if (!dmr.surface) return;
    CallGts([&dmr] {
        DestroyFaces(dmr);
        gts_object_destroy(GTS_OBJECT(dmr.surface));
    });
    dmr.surface = nullptr;
}

// Points inside the enclosing corners, as our own engine triangulates them. Only numbers stay of its mesh,
// which would take half as much memory again beside the copy.
class Survey {
public:
    Survey(const DmrHandle& dmr, std::span<const c_Point25d> points) : m_isLeftOut(points.size(), true) {
        for (int i = 0; i < 3; ++i) m_points.push_back({dmr.enclosing[i]->p.x, dmr.enclosing[i]->p.y, 0});
        const auto isInside = [&](const c_Point25d& p) {
            const auto isLeftOf = [&](int i) {
                return cdt::SideValue(m_points[i], m_points[(i + 1) % 3], p) < 0;
            };
            return cdt::IsUsablePoint(p) && isLeftOf(0) && isLeftOf(1) && isLeftOf(2);
        };
        // Neighbours one after the other, so that they lie together in memory.
        LargeVector<std::uint32_t> numbers;
        numbers.reserve(points.size());
        for (std::size_t i = 0; i < points.size(); ++i)
            if (isInside(points[i])) numbers.push_back(static_cast<std::uint32_t>(i));
        cdt::SortByPlace(points, numbers);
        m_points.reserve(3 + numbers.size());
        for (const std::uint32_t number : numbers) m_points.push_back(points[number]);
        Triangulate();
        for (std::size_t i = 0; i < numbers.size(); ++i)
            m_isLeftOut[numbers[i]] = m_points[3 + i].z == cdt::CDT_DELETED_Z;
    }

    // In place of the first face.
    void CopyInto(DmrHandle& dmr) const {
        DestroyFaces(dmr);
        dmr.vertices.ofSurvey.resize(m_points.size());
        dmr.edges.ofSurvey.resize(m_edges.size());
        dmr.faces.ofSurvey.resize(m_faces.size());
        GtsVertex* const vertices = dmr.vertices.ofSurvey.data();
        for (std::size_t i = 0; i < m_points.size(); ++i)
            InitVertex(vertices + i, PointAt(m_points[i].x, m_points[i].y, m_points[i].z));
        std::ranges::generate(dmr.enclosing, [next = vertices]() mutable { return next++; });

        // Each edge is made with its first face, so that both lie together in memory.
        GtsEdge* const edges = dmr.edges.ofSurvey.data();
        GtsTriangle* face = dmr.faces.ofSurvey.data();
        std::uint32_t made = 0;
        for (const auto& sides : m_faces) {
            for (const std::uint32_t side : sides) {
                if (side < made) continue;
                const auto [from, to] = m_edges[made];
                InitEdge(edges + made++, vertices + from, vertices + to);
            }
            const auto [first, second, third] = sides;
            InitFace(face, edges + first, edges + second, edges + third);
            const auto [from, to] = m_edges[first];
            dmr.found[SquareOf(dmr, vertices[from].p, 1)] = face++;
        }
        dmr.lastFound = face - 1;
    }

    // The engine leaves out a point that stands a hair beside another, or too far out for it.
    bool HasLeftOut(std::size_t point) const { return m_isLeftOut[point]; }

private:
    void Triangulate() {
        cdt::c_cdtSurface engine;
        cdt::c_cdtBuilder builder(engine);
        builder.AddPointRun(m_points.data(), 3);
        for (int i = 0; i < 3; ++i) {
            const c_Point25d &from = m_points[i], &to = m_points[(i + 1) % 3];
            builder.AddSegment(from.x, from.y, 0, to.x, to.y, 0);
        }
        builder.Build();
        cdt::c_cdtBuilder inside(engine);
        inside.AddPointRun(m_points.data() + 3, m_points.size() - 3);
        inside.Build();

        m_edges.reserve(3 * m_points.size());
        m_faces.reserve(2 * m_points.size());
        const cdt::c_cdtTraversal pass(*engine.GetMesh());
        engine.GetMesh()->pools->ForEachEdge([&](cdt::c_cdtEdge* e) {
            for (cdt::c_cdtEdge* half : {e, e->sym})
                if (half->Has(cdt::CDT_INSIDE) && pass.Enter(half))
                    m_faces.push_back({NumberOf(half), NumberOf(half->Lnext()), NumberOf(half->Lprev())});
        });
    }

    std::uint32_t NumberOf(cdt::c_cdtEdge* e) {
        if (e->number == 0) {
            const auto numberOf = [&](const c_Point25d* p) {
                return static_cast<std::uint32_t>(p - m_points.data());
            };
            m_edges.push_back({numberOf(e->org), numberOf(e->Dest())});
            e->number = e->sym->number = static_cast<std::uint32_t>(m_edges.size());
        }
        return e->number - 1;
    }

    std::vector<bool> m_isLeftOut;                      // by the points' numbers
    LargeVector<c_Point25d> m_points;                   // the enclosing corners, then those inside
    LargeVector<std::array<std::uint32_t, 2>> m_edges;  // their ends, as places in m_points
    LargeVector<std::array<std::uint32_t, 3>> m_faces;  // their edges counter-clockwise
};

// A face that reaches out to an enclosing corner is no ground.
void DrawFace(const DmrHandle& dmr, GtsTriangle* face, std::string_view layer) {
    AcGePoint3dArray outline;
    for (GtsVertex* corner : Corners(face).vertex) {
        if (IsEnclosing(dmr, corner)) return;
        outline.push_back({corner->p.x, corner->p.y, corner->p.z});
    }
    outline.push_back(outline.front());
    AcDbObjectId id;
    GetGraphicalInterface().Add3dPolyline(id, outline, layer, ColourByLayer, 0, "");
}

// After a failure nobody knows what the triangulation is like, so it goes. What GTS can't destroy any more
// leaks.
template <typename Operation>
bool Run(DmrHandle& dmr, Operation operation) {
    bool result = false;
    if (CallGts([&] { result = operation(); })) return result;
    DestroySurface(dmr);
    return false;
}

}  // namespace

DmrHandle* DmrCreate(double xMin, double yMin, double xMax, double yMax) {
    auto dmr = std::make_unique<DmrHandle>();
    Run(*dmr, [&] { return MakeFirstFace(*dmr, PointAt(xMin, yMin), PointAt(xMax, yMax)), true; });
    return dmr.release();
}

void DmrDestroy(DmrHandle* dmr) {
    const std::unique_ptr<DmrHandle> owned(dmr);
    if (dmr) DestroySurface(*dmr);
}

bool DmrIsBuilt(const DmrHandle* dmr) {
    return dmr && dmr->surface;
}

bool DmrAddPoint(DmrHandle* dmr, double x, double y, double z) {
    if (!DmrIsBuilt(dmr)) return false;
    GtsPoint p = PointAt(x, y, z);
    return Run(*dmr, [&] {
        GtsTriangle* face = FindFace(*dmr, &p);
        GtsVertex* corner = face ? CornerAt(face, p) : nullptr;
        return corner ? Measure(corner, p) : face && AddVertex(*dmr, face, p);
    });
}

void DmrAddPoints(DmrHandle* dmr, std::span<const c_Point25d> points) {
    if (!DmrIsBuilt(dmr)) return;
    std::optional<Survey> survey;
    const auto isUsable = [](const GtsVertex* v) { return cdt::IsUsablePoint({v->p.x, v->p.y, 0}); };
    if (!HasPoints(*dmr) && std::ranges::all_of(dmr->enclosing, isUsable)) {
        survey.emplace(*dmr, points);
        Run(*dmr, [&] { return survey->CopyInto(*dmr), true; });
    }
    for (std::size_t i = 0; i < points.size(); ++i)
        if (!survey || survey->HasLeftOut(i)) DmrAddPoint(dmr, points[i].x, points[i].y, points[i].z);
}

bool DmrSetZ(DmrHandle* dmr, double x, double y, double z) {
    if (!DmrIsBuilt(dmr)) return false;
    GtsPoint p = PointAt(x, y);
    return Run(*dmr, [&] {
        GtsTriangle* face = FindFace(*dmr, &p);
        GtsVertex* vertex = face ? CornerAt(face, p) : nullptr;
        if (vertex) vertex->p.z = z;
        return vertex != nullptr;
    });
}

bool DmrAddConstraint(DmrHandle* dmr, double x1, double y1, double z1, double x2, double y2, double z2,
                      std::vector<BreakLineCrossing>& crossings) {
    if (!DmrIsBuilt(dmr)) return false;
    dmr->crossings.clear();
    GtsPoint p1 = PointAt(x1, y1, z1);
    GtsPoint p2 = PointAt(x2, y2, z2);
    const bool isAdded = Run(*dmr, [&] {
        if (!FindFace(*dmr, &p2) || !FindFace(*dmr, &p1)) return false;
        GtsVertex* from = VertexAt(*dmr, p1);
        GtsVertex* to = VertexAt(*dmr, p2);
        if (from != to) LayBreakLine(*dmr, {from, to});
        return true;
    });
    crossings.insert(crossings.end(), dmr->crossings.begin(), dmr->crossings.end());
    return isAdded;
}

bool DmrGetZ(DmrHandle* dmr, double x, double y, double& z) {
    if (!DmrIsBuilt(dmr)) return false;
    GtsPoint p = PointAt(x, y);
    return Run(*dmr, [&] {
        GtsTriangle* face = FindFace(*dmr, &p);
        return face && HeightIn(*dmr, face, p, z);
    });
}

bool DmrCrossEdges(DmrHandle* dmr, const c_Point2d& from, const c_Point2d& to, std::vector<c_Point2d>& out) {
    // A way that runs along edges, as on a grid of points, is taken a hair beside them: it then leaves each
    // face by one edge.
    constexpr double Hair = 1e-6;  // metres
    const double length = from.GetDistanceTo(to);
    if (!(length > Hair) || !DmrIsBuilt(dmr)) return false;
    const AcGeVector2d way((to.x - from.x) / length, (to.y - from.y) / length);
    GtsPoint start = PointAt(from.x + way.y * Hair, from.y - way.x * Hair);
    GtsPoint end = PointAt(to.x + way.y * Hair, to.y - way.x * Hair);
    const auto side = [&](GtsVertex* corner) { return gts_point_orientation(&start, &end, &corner->p); };
    return Run(*dmr, [&] {
        double entered = 0;
        GtsTriangle* face = FindFace(*dmr, &start);
        GtsEdge* outer = face ? OuterEdge(*dmr, face) : nullptr;
        while (face) {
            const Corners corners(face);
            int i = 0;
            while (i < 3 && !(side(corners.vertex[i]) < 0 && side(corners.vertex[(i + 1) % 3]) >= 0)) ++i;
            if (i == 3) break;
            GtsVertex *right = corners.vertex[i], *left = corners.vertex[(i + 1) % 3];
            const double share = side(right) / (side(right) - side(left));
            const AcGeVector2d passed(std::lerp(right->p.x, left->p.x, share) - start.x,
                                      std::lerp(right->p.y, left->p.y, share) - start.y);
            const double at = way.dot(passed);
            if (outer) AddBends(face, outer, start, way, entered, std::min(at, length), out);
            if (at > length) break;
            GtsEdge* const edge = corners.edge[i];
            GtsTriangle* const next = FaceAcross(edge, face);
            GtsEdge* const nextOuter = next ? OuterEdge(*dmr, next) : nullptr;
            if (at > 0 && !IsEnclosing(*dmr, right) && !IsEnclosing(*dmr, left)) {
                const GtsPoint place = PointAt(start.x + passed.x, start.y + passed.y);
                const double height = edge == outer       ? PlaceBeside(face, edge, place).Height()
                                      : edge == nextOuter ? PlaceBeside(next, edge, place).Height()
                                                          : std::lerp(right->p.z, left->p.z, share);
                out.push_back({at, height});
            }
            entered = std::max(at, 0.0);
            face = next;
            outer = nextOuter;
        }
        return true;
    });
}

void DmrDrawTriangles(DmrHandle* dmr, std::string_view layer) {
    if (!DmrIsBuilt(dmr)) return;
    std::size_t count = 0;
    dmr->faces.ForEach([&](GtsTriangle&) { ++count; });
    JobMeter progress(LoadZeminString(ZeminText::DrawingProgress), count);
    dmr->faces.ForEach([&](GtsTriangle& face) { progress.next(), DrawFace(*dmr, &face, layer); });
}

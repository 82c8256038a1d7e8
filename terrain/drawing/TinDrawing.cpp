/*
 * Turns a triangulation into drawing entities and prints single edges as text. The drawing
 * functions stop early when there is no usable surface or mesh; otherwise they get a layer from
 * the writer, walk triangles, edges or points, and add entities one by one. DrawTest makes and
 * opens its own writer and runs several of the others through it, while the rest write through the
 * one they are given. The printing functions share EdgeDump, whose list order gives the edges
 * their numbers, so a number means something only while the mesh keeps that order.
 */
#include "terrain/drawing/TinDrawing.h"

#include "host/drawing/Colours.h"
#include "host/drawing/DrawingUtilities.h"
#include "host/drawing/TagScope.h"
#include "host/geometry/BoundBox3d.h"
#include "platform/editor/input/Prompts.h"
#include "terrain/cdt/PolygonTest.h"
#include "terrain/cdt/Profile.h"
#include "terrain/cdt/Surface.h"
#include "terrain/cdt/Traversal.h"

namespace cdt {
namespace {

constexpr int OutsideColour = 253;
constexpr int LayerColour = 255;

AcDbObjectId TrianglesLayer(c_ModelSpaceWriter& writer) {
    return writer.EnsureLayer("vexo_triangles", LayerColour);
}

// Each chain is walked from its first edge, adding the far end of each edge on the way. The last
// edge ends where the first began, so the line closes without an extra point: edges A-B, B-C and
// C-A give A, B, C, A. The loop relies on NextHullEdge leading back to the very edge it started
// from.
bool DrawHullChains(c_cdtMesh* mesh, c_ModelSpaceWriter& writer, const AcDbObjectId& layer) {
    if (!mesh) return false;
    const std::vector<c_cdtEdge*> chains = FindHullChains(*mesh);
    for (c_cdtEdge* const first : chains) {
        c_PolyLine25d line{*first->org};
        c_cdtEdge* e = first;
        do {
            line.AddPoint(*e->Dest());
            e = NextHullEdge(e);
        } while (e != first);
        writer.Add3dPolyline(line, layer);
    }
    return !chains.empty();
}

// Prints edges with their neighbours. They are named "e 12" and, the other half, "e 12.sym".
class EdgeDump {
public:
    // The place in this list plus one is the edge's number, both in NameOf and in ShowEdge. The
    // pointers are borrowed from the mesh, which has to outlive the dump.
    explicit EdgeDump(const c_cdtMesh& mesh) {
        mesh.pools->ForEachEdge([&](const c_cdtEdge* e) { m_edges.push_back(e); });
    }

    const std::vector<const c_cdtEdge*>& GetEdges() const { return m_edges; }

    void Print(const c_cdtEdge* e) const {
        constexpr std::string_view Line = "\n--------------------";
        acedPrompt("\n********************");
        PrintStep("\nedge=", e, "");
        PrintStep("\nsym=", e, "s");
        acedPrompt(Line);
        // Two steps around the triangle reach the edge that ends at the origin of e, and its other
        // half starts there. With triangle A, B, C and e from A to B: "n" gives B-C, "n" again
        // C-A, and "s" gives A-C.
        PrintStep("\nonext= ", e, OriginNext);
        PrintStep("\noprev= ", e, "sn");
        PrintStep("\ndnext= ", e, "snn");
        PrintStep("\ndprev= ", e, "ns");
        acedPrompt(Line);
        PrintStep("\nlnext= ", e, "n");
        PrintStep("\nlprev= ", e, "nn");
        PrintStep("\nrnext= ", e, "sns");
        PrintStep("\nrprev= ", e, "snns");
    }

private:
    // The way to a neighbour: "n" next around the triangle, "s" the other half.
    static constexpr std::string_view OriginNext = "nns";

    // Null when the way leads out of the frame.
    static const c_cdtEdge* Follow(const c_cdtEdge* e, std::string_view way) {
        // After a null the remaining steps do nothing, so a way can be followed at the frame
        // without a check at each step.
        for (const char step : way) {
            if (e) e = step == 's' ? e->sym : e->next;
        }
        return e;
    }

    std::string NameOf(const c_cdtEdge* e) const {
        if (!e) return "NULL (NULL)";
        const bool isSecond = e->Has(CDT_SECOND_HALF);
        // A second half is looked up through its sym, so both halves share one number and differ
        // only in the suffix. The search goes through the list from the start for each name, which
        // is fine for a few edges but slow for many.
        const auto found = std::find(m_edges.begin(), m_edges.end(), isSecond ? e->sym : e);
        return FormatText(" e %d%s", found - m_edges.begin() + 1, isSecond ? ".sym" : "");
    }

    void PrintStep(std::string_view label, const c_cdtEdge* from, std::string_view way) const {
        acedPrompt(label);
        const c_cdtEdge* e = Follow(from, way);
        if (!e) return acedPrompt("NULL");
        acutPrintf("%s next=%s%s org(%.2lf,%.2lf)  dest(%.2lf,%.2lf) ", NameOf(e),
                   NameOf(Follow(e, OriginNext)),
                   e->Has(CDT_CONSTRAINED) ? " constraint " : " non-constraint ", e->org->x, e->org->y,
                   e->Dest()->x, e->Dest()->y);
    }

    std::vector<const c_cdtEdge*> m_edges;
};

}  // namespace

std::int64_t DrawTriangles(c_cdtSurface& surface, c_ModelSpaceWriter& writer, const c_BoundBox3d* window,
                           bool insideOnly) {
    if (!surface.IsValid()) return 0;
    const AcDbObjectId layer = TrianglesLayer(writer);
    std::int64_t count = 0;
    const auto draw = [&](const c_cdtEdge* e) {
        const int colour = e->Has(CDT_INSIDE) ? Colour::White : OutsideColour;
        // The origin comes first and again last, which closes the outline.
        writer.Add3dPolyline({*e->org, *e->Dest(), *Apex(e), *e->org}, layer, colour);
        ++count;
    };
    VisitTriangles(*surface.GetMesh(), window, draw, insideOnly);
    return count;
}

bool DrawConstraints(const c_cdtSurface& surface, c_ModelSpaceWriter& writer, const c_BoundBox3d* window) {
    if (!surface.IsValid()) return false;
    const AcDbObjectId layer = TrianglesLayer(writer);
    // A missing or invalid window shows everything. As only the two ends are tested, a break line
    // that passes right through the window with both ends outside is left out.
    const auto isShown = [&](const c_Point2d& p) {
        return !window || !window->valid || window->ContainsXY(p.x, p.y);
    };
    surface.GetMesh()->pools->ForEachEdge([&](const c_cdtEdge* e) {
        if (e->Has(CDT_CONSTRAINED) && (isShown(*e->org) || isShown(*e->Dest())))
            writer.AddLine(*e->org, *e->Dest(), layer, Colour::Red);
    });
    return true;
}

bool DrawBoundary(c_cdtSurface& surface, c_ModelSpaceWriter& writer) {
    return DrawHullChains(surface.GetMesh(), writer, writer.EnsureLayer("vexo_boundary", Colour::Yellow));
}

bool DrawHullOutline(c_cdtSurface& surface, c_ModelSpaceWriter& writer) {
    return DrawHullChains(surface.GetMesh(), writer, TrianglesLayer(writer));
}

std::int64_t DrawPoints(const c_cdtSurface& surface, c_ModelSpaceWriter& writer, const c_BoundBox3d* window,
                        const std::vector<c_PolyLine2d*>* polygons) {
    if (!surface.IsValid()) return 0;
    const AcDbObjectId layer = writer.EnsureLayer("vexo_points", LayerColour);
    const PolygonTest inside(polygons ? *polygons : std::vector<c_PolyLine2d*>());
    std::int64_t count = 0;
    surface.ForEachPointBlock([&](const c_Point25d* first, std::size_t points) {
        for (const c_Point25d* p = first; p != first + points; ++p) {
            // Unlike in DrawConstraints, a null window lets no point through here; then only the
            // polygons can. One test covers both, so a point in the window and in a polygon is
            // drawn and counted once.
            if (!(window && window->ContainsXY(p->x, p->y)) && !inside.Contains(*p)) continue;
            writer.AddPoint(*p, layer, -1);
            ++count;
        }
    });
    return count;
}

int DrawIntersections(c_cdtSurface& surface, c_ModelSpaceWriter& writer, const c_PolyArc2d& path) {
    if (!surface.IsValid()) return 0;
    const AcDbObjectId layer = writer.EnsureLayer("cdt_intersect", Colour::Red);
    writer.AddPolyArc(path, false, layer);

    ct_trStacPoints points;
    c_cdtEdgeStack crossed;
    ProfileAlongPolyArc(*surface.GetMesh(), path, points, crossed, 0);
    for (const c_trStacPoint& p : points) writer.AddCircle(p, 0.5, layer, Colour::Red);
    // Crossed edges are laid flat at height 0, as they mark places in the plan; their own heights
    // are dropped.
    for (const c_cdtEdge* e : crossed)
        writer.AddLine({e->org->x, e->org->y, 0}, {e->Dest()->x, e->Dest()->y, 0}, layer, Colour::Yellow);
    return static_cast<int>(crossed.size());
}

bool DrawTest(c_cdtSurface& surface) {
    c_ModelSpaceWriter writer;
    // Declared after the writer, so it is destroyed first, while the writer it refers to still
    // exists.
    c_TagScope scope(writer);
    // The order counts: the writer is opened only for a valid surface, and the scope is entered
    // only once the writer is open.
    if (!surface.IsValid() || !writer.Open() || !scope.Enter("vexo_trapp", "vexo_cdt_triangles", 1, 0, true))
        return false;
    const std::int64_t count = DrawTriangles(surface, writer, nullptr, false);
    DrawConstraints(surface, writer, nullptr);
    DrawBoundary(surface, writer);
    acutPrintf("\nvexo.cdt: Drawn %d triangles.", count);
    return true;
}

bool ShowEdge(const c_cdtSurface& surface, std::uint32_t number, std::int32_t rotation) {
    if (!surface.IsValid()) return false;
    const EdgeDump dump(*surface.GetMesh());
    // Number 0 or one past the end prints nothing and still gives true, as false stands for a
    // surface that is not valid. This has to come before the index number - 1 is used.
    if (number < 1 || number > dump.GetEdges().size()) return true;
    const c_cdtEdge* e = dump.GetEdges()[number - 1];
    if (rotation < -1 || rotation > 3) {
        acedPrompt("vexo.cdt: invalid filter edge num!");
    } else {
        // Of the accepted values -1 to 3 only 2 changes what is printed.
        dump.Print(rotation == 2 ? e->sym : e);
    }
    return true;
}

bool ShowEdgesOnSegment(const c_cdtSurface& surface, double x1, double y1, double x2, double y2) {
    if (!surface.IsValid()) return false;
    const c_Point2d a(x1, y1), b(x2, y2);
    const EdgeDump dump(*surface.GetMesh());
    for (const c_cdtEdge* e : dump.GetEdges()) {
        const bool isForward = e->org->IsEqual(a) && e->Dest()->IsEqual(b);
        const bool isBackward = e->org->IsEqual(b) && e->Dest()->IsEqual(a);
        // Prints the half that is in the list, whichever way round the two places were given.
        if (isForward || isBackward) dump.Print(e);
    }
    return true;
}

}  // namespace cdt

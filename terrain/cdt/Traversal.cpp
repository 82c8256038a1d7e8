#include "terrain/cdt/Traversal.h"

#include "terrain/cdt/Insertion.h"

#include <algorithm>

namespace cdt {
namespace {

// A triangle from which all others in the area can be reached; null when there is none.
c_cdtEdge* FindStartEdge(c_cdtMesh& mesh, const c_BoundBox3d* area, bool insideOnly) {
    const auto fits = [&](const c_cdtEdge* e) { return !insideOnly || e->Has(CDT_INSIDE); };
    if (area && area->valid) {
        const c_Point2d &low = mesh.corners[c_cdtMesh::LL], &high = mesh.corners[c_cdtMesh::UR];
        const double xmin = std::max(area->minX, low.x), xmax = std::min(area->maxX, high.x);
        const double ymin = std::max(area->minY, low.y), ymax = std::min(area->maxY, high.y);
        if (xmin > xmax || ymin > ymax) return nullptr;
        const c_Point2d middle((xmin + xmax) / 2, (ymin + ymax) / 2);
        for (const c_Point2d& probe : {c_Point2d(xmin, ymin), c_Point2d(xmin, ymax), c_Point2d(xmax, ymin),
                                       c_Point2d(xmax, ymax), middle}) {
            int kind;
            c_cdtEdge* e = Locate(mesh, probe, nullptr, kind);
            if (e && fits(e)) return e;
        }
        if (!FaceOverlapsArea(mesh.last, *area)) return nullptr;
    }
    return fits(mesh.last) ? mesh.last : nullptr;
}

}  // namespace

c_cdtTraversal::c_cdtTraversal(c_cdtMesh& mesh) {
    // 0 is the stamp of new edges. Once all others are used up, every edge counts as new again.
    if (++mesh.traversalStamp == 0) {
        mesh.pools->ForEachEdge([](c_cdtEdge* e) { e->stamp = e->sym->stamp = 0; });
        mesh.traversalStamp = 1;
    }
    m_stamp = mesh.traversalStamp;
}

bool c_cdtTraversal::Enter(c_cdtEdge* e) const {
    if (!e->next || e->stamp == m_stamp) return false;
    e->stamp = e->Lnext()->stamp = e->Lprev()->stamp = m_stamp;
    return true;
}

bool FaceOverlapsArea(const c_cdtEdge* e, const c_BoundBox3d& area) {
    const c_Point2d corners[3] = {*e->org, *e->Dest(), *Apex(e)};
    const auto [xmin, xmax] = std::minmax({corners[0].x, corners[1].x, corners[2].x});
    const auto [ymin, ymax] = std::minmax({corners[0].y, corners[1].y, corners[2].y});
    if (xmin > area.maxX || xmax < area.minX || ymin > area.maxY || ymax < area.minY) return false;

    // Apart when one of the triangle's sides has the whole area on its outer side.
    const c_Point2d areaCorners[4] = {
        {area.minX, area.minY}, {area.minX, area.maxY}, {area.maxX, area.minY}, {area.maxX, area.maxY}};
    for (int i = 0; i < 3; ++i) {
        const auto isOutside = [&](const c_Point2d& p) {
            return SideValue(corners[i], corners[(i + 1) % 3], p) > 0;
        };
        if (std::all_of(std::begin(areaCorners), std::end(areaCorners), isOutside)) return false;
    }
    return true;
}

void VisitTriangles(c_cdtMesh& mesh, const c_BoundBox3d* area, const std::function<void(c_cdtEdge*)>& visit,
                    bool insideOnly) {
    c_cdtEdge* start = FindStartEdge(mesh, area, insideOnly);
    if (!start) return;
    const c_cdtTraversal traversal(mesh);
    c_cdtEdgeStack found;
    const auto enter = [&](c_cdtEdge* e) {
        if (insideOnly && !e->Has(CDT_INSIDE)) return;
        if (traversal.Enter(e) && (!area || !area->valid || FaceOverlapsArea(e, *area))) found.push_back(e);
    };
    enter(start);
    for (std::size_t i = 0; i < found.size(); ++i) {
        c_cdtEdge* e = found[i];
        visit(e);
        for (c_cdtEdge* x : {e, e->Lnext(), e->Lprev()}) enter(x->sym);
    }
}

std::vector<c_cdtEdge*> FindHullChains(c_cdtMesh& mesh) {
    std::vector<c_cdtEdge*> chains;
    // Every triangle outside the region has a corner of the frame, and at most one edge of the hull.
    const c_cdtTraversal traversal(mesh);
    for (c_cdtEdge* side : mesh.frame) {
        for (c_cdtEdge* e = side->sym; e->next; e = e->Onext()) {
            c_cdtEdge* first = e->next;
            if (!first->Has(CDT_HULL) || !traversal.Enter(first)) continue;
            chains.push_back(first);
            for (c_cdtEdge* x = NextHullEdge(first); x != first; x = NextHullEdge(x)) traversal.Enter(x);
        }
    }
    return chains;
}

c_cdtEdge* NextHullEdge(c_cdtEdge* e) {
    // Around the destination, through the region.
    c_cdtEdge* x = e->sym->Onext();
    while (!x->Has(CDT_HULL)) x = x->Onext();
    return x;
}

}  // namespace cdt

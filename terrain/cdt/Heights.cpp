#include "terrain/cdt/Heights.h"

#include "terrain/cdt/Insertion.h"

#include <cmath>

namespace cdt {
namespace {

bool IsInFrame(const c_cdtMesh& mesh, const c_Point2d& p) {
    const c_Point2d &low = mesh.corners[c_cdtMesh::LL], &high = mesh.corners[c_cdtMesh::UR];
    return p.x >= low.x && p.x <= high.x && p.y >= low.y && p.y <= high.y;
}

// The edge on which the ground ends at p, which lies outside in the triangle of e. Null where there is none.
c_cdtEdge* FindHullEdge(c_cdtEdge* e, const c_Point2d& p) {
    for (c_cdtEdge* x : {e, e->Lnext(), e->Lprev()}) {
        if (x->Has(CDT_HULL) && IsOnEdge(p, x)) return x;
    }
    return nullptr;
}

}  // namespace

bool GetHeight(c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge*& hint, double& z) {
    if (!IsInFrame(mesh, p)) return false;
    int kind;
    c_cdtEdge* e = Locate(mesh, p, hint, kind);
    if (!e) return false;
    if (kind == CDT_AT_ORG && !mesh.IsCorner(e->org)) {
        z = e->org->z;
    } else if (e->Has(CDT_INSIDE)) {
        z = InterpolateInFace(e, p.x, p.y);
    } else {
        e = FindHullEdge(e, p);
        if (!e) return false;
        // The triangle behind can be so flat that beside it its plane is far up or down.
        z = InterpolateHeight(*e->org, *e->Dest(), p);
    }
    hint = e;
    return true;
}

double InterpolateInFace(const c_cdtEdge* e, double x, double y) {
    const c_Point25d &a = *e->org, &b = *e->Dest(), &c = *Apex(e);
    // first * second - third * fourth with one rounding: triangles along the border of the data are often so
    // flat that plain products would leave nothing but rounding.
    const auto crossProduct = [](double first, double second, double third, double fourth) {
        const double product = third * fourth;
        return std::fma(first, second, -product) - std::fma(third, fourth, -product);
    };
    const double dx = x - c.x, dy = y - c.y;
    const double whole = crossProduct(a.y - c.y, c.x - b.x, c.x - a.x, b.y - c.y);
    const double shareA = crossProduct(dy, c.x - b.x, -dx, b.y - c.y) / whole;
    const double shareB = crossProduct(c.y - a.y, dx, -dy, a.x - c.x) / whole;
    // From c's height on, a level triangle gives exactly its height.
    return c.z + shareA * (a.z - c.z) + shareB * (b.z - c.z);
}

}  // namespace cdt

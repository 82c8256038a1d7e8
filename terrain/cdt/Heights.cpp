#include "terrain/cdt/Heights.h"

#include "terrain/cdt/Insertion.h"

#include <algorithm>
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

// From one point to another, and what rounding took from it.
struct Way {
    Way(const c_Point2d& from, const c_Point2d& to)
        : x(to.x - from.x),
          y(to.y - from.y),
          lostX(detail::LostInDifference(to.x, from.x, x)),
          lostY(detail::LostInDifference(to.y, from.y, y)) {}

    double x, y, lostX, lostY;
};

// Twice the area between two ways, positive when b leads to the left of a. Triangles beside break lines and
// along the border of the data are often so flat that plain arithmetic would leave nothing but rounding.
double Area(const Way& a, const Way& b) {
    const double product = a.y * b.x;
    return std::fma(a.x, b.y, -product) - std::fma(a.y, b.x, -product) +
           (a.x * b.lostY + a.lostX * b.y - a.y * b.lostX - a.lostY * b.x);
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
        z = InterpolateInTriangle(*e->org, *e->Dest(), *Apex(e), p);
    } else {
        e = FindHullEdge(e, p);
        if (!e) return false;
        // The triangle behind can be so flat that beside it its plane is far up or down.
        z = InterpolateHeight(*e->org, *e->Dest(), p);
    }
    hint = e;
    return true;
}

double InterpolateInTriangle(const c_Point25d& a, const c_Point25d& b, const c_Point25d& c,
                             const c_Point2d& p) {
    const Way toA(p, a), toB(p, b), toC(p, c);
    const double shares[] = {Area(toB, toC), Area(toC, toA), Area(toA, toB)};
    const double heights[] = {a.z, b.z, c.z};
    // Counted from the nearest corner on, heights are exact at corners and in level triangles.
    const double base = heights[std::max_element(shares, shares + 3) - shares];
    double rise = 0;
    for (int i = 0; i < 3; ++i) rise += shares[i] * (heights[i] - base);
    return base + rise / (shares[0] + shares[1] + shares[2]);
}

}  // namespace cdt

/*
 * Keeps a line of offsets by station and can add a second one to it. Beside the host's vertices
 * runs a list of optional directions. Appending makes the two equally long, while a merge replaces
 * the vertices and empties the list, so a lookup treats an index beyond the list as unflagged.
 */
#include "alignment/polylines/OffsetProfile.h"

#include "alignment/positions/Position.h"

namespace {

// The offset at a station on the straight that ends at that vertex.
double OffsetBefore(const BulgePath& profile, std::size_t vertex, double stac) {
    // Two vertices at one station make a jump in the offset. The later one counts then, and
    // nothing is divided by zero.
    const AcGePoint2d a = profile[vertex - 1].point, b = profile[vertex].point;
    return b.x == a.x ? b.y : std::lerp(a.y, b.y, (stac - a.x) / (b.x - a.x));
}

}  // namespace

void c_RuMnStacFlagPolyline::Assign(const c_RuMnStacFlagPolyline& other) {
    setVertices(other.vertices());
    m_directions = other.m_directions;
}

void c_RuMnStacFlagPolyline::Clear() {
    setVertices({});
    m_directions.clear();
}

int c_RuMnStacFlagPolyline::AddVertex(double stac, double offset, double direction, bool flag) {
    return AddVertexBulge(stac, offset, 0, direction, flag);
}

int c_RuMnStacFlagPolyline::AddVertexBulge(double stac, double offset, double bulge, double direction,
                                           bool flag) {
    appendVertex({stac, offset}, bulge);
    m_directions.resize(numVerts());
    m_directions.back() = flag ? std::optional(ReduceDirection(direction)) : std::nullopt;
    return numVerts() - 1;
}

bool c_RuMnStacFlagPolyline::GetDirection(int index, double& direction) const {
    const bool isFlagged = index >= 0 && index < std::ssize(m_directions) && m_directions[index];
    direction = isFlagged ? *m_directions[index] : 0;
    return isFlagged;
}

bool c_RuMnStacFlagPolyline::MergeWith(const c_RuMnStacFlagPolyline& other) {
    const BulgePath& own = vertices();
    const BulgePath& added = other.vertices();
    if (own.empty() || added.empty()) return true;

    BulgePath sum;
    // The first vertex of the other line not yet used. With own (0, 2), (10, 4) and added (5, 1),
    // (20, 3) the sum is (0, 2), (5, 4), (10, 5.67): at 10 the other line gives 1 + 2 * 5/15.
    std::size_t j = 0;
    for (std::size_t i = 0; i < own.size(); ++i) {
        const auto [stac, offset] = own[i].point;
        for (; j < added.size() && stac - added[j].point.x >= SameStation; ++j) {
            const AcGePoint2d between = added[j].point;
            // Before this profile's first vertex there is no straight to interpolate on, so such
            // vertices are passed over.
            if (i > 0)
                sum.push_back({{between.x, OffsetBefore(own, i, between.x) + between.y}, added[j].bulge});
        }
        if (j == added.size())
            sum.push_back({{stac, offset}, 0});
        else if (added[j].point.x - stac < SameStation)
            sum.push_back({{stac, offset + added[j++].point.y}, own[i].bulge});
        else
            sum.push_back({{stac, offset + (j > 0 ? OffsetBefore(added, j, stac) : 0)}, own[i].bulge});
    }
    setVertices(std::move(sum));
    m_directions.clear();
    return true;
}

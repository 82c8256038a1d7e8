/*
 * Assigns the vertices of a picked polyline to the points of an element at the least cost, where a
 * smaller number of moved points outweighs any distance. The constructor brings both into the
 * section's coordinates, FindVertices chooses a vertex for each point by dynamic programming, and
 * MatchPoints turns that choice into a list in vertex order. LetPointsMeet must be called before
 * MatchPoints to have an effect.
 */
#include "xsection/elements/PolylineMatch.h"

#include "platform/database/entities/Polylines.h"
#include "xsection/elements/Element.h"
#include "xsection/points/SectionPaths.h"

#include <limits>

namespace {

// What a way to lay points on vertices costs: first of all how many move, then how far.
struct Cost {
    int moves = 0;
    double distance = 0;

    auto operator<=>(const Cost&) const = default;
    Cost operator+(const Cost& other) const { return {moves + other.moves, distance + other.distance}; }
};

// Half the largest number, so that moves can still be added without overflow.
constexpr Cost Impossible{std::numeric_limits<int>::max() / 2};

bool AreInOnePlace(const POINT_ENTRY_TYP& a, const POINT_ENTRY_TYP& b) {
    return AreWithin(a.position, b.position, PointTolerance);
}

Cost CostOfMove(const POINT_ENTRY_TYP& point, const POINT_ENTRY_TYP& vertex) {
    if (AreInOnePlace(point, vertex)) return {};
    return {1, point.position.distanceTo(vertex.position)};
}

}  // namespace

c_RuMnPrPolylineMatch::c_RuMnPrPolylineMatch(const c_RuMnPrElement& element, const AcDbPolyline& polyline,
                                             const c_Transform2d& placement) {
    for (int i = 0; i < element.GetPointCount(); ++i)
        m_points.push_back({element.GetPointAt(i)->GetPositionRef(), i, element.GetPointAt(i)->GetId()});
    for (int i = 0; i < polyline.numVerts(); ++i) {
        c_Point2d position = polyline.pointAt(i);
        // The polyline was picked in the drawing, so its vertices are taken back through the view
        // before they are compared with the points.
        placement.InvertPoint(position);
        m_vertices.push_back({position, i});
    }
}

bool c_RuMnPrPolylineMatch::MatchPoints() {
    m_result.clear();
    const std::vector<int> vertexOfPoint = FindVertices();
    // An element without points gets past this, and all vertices come out as new.
    if (vertexOfPoint.size() < m_points.size()) return true;
    auto point = m_points.begin();
    for (const POINT_ENTRY_TYP& vertex : m_vertices) {
        const auto isHere = [&] {
            return point != m_points.end() && vertexOfPoint[point - m_points.begin()] == vertex.index;
        };
        if (!isHere()) m_result.emplace_back(vertex).isNew = true;
        for (; isHere(); ++point) {
            POINT_ENTRY_TYP& entry = m_result.emplace_back(vertex);
            entry.pointId = point->pointId;
            entry.coincides = AreInOnePlace(*point, vertex);
        }
    }
    return true;
}

// Goes along the points, and remembers for each vertex that one could have how the points before it lie best.
// Empty when the vertices don't suffice.
std::vector<int> c_RuMnPrPolylineMatch::FindVertices() const {
    const int count = static_cast<int>(m_points.size()), places = static_cast<int>(m_vertices.size());
    if (count == 0 || places == 0) return {};
    std::vector<Cost> costs(places, Impossible);
    // The first point can have the first vertex alone; its other places stay impossible.
    costs.front() = CostOfMove(m_points.front(), m_vertices.front());
    std::vector<std::vector<int>> vertexBefore(count, std::vector<int>(places));
    for (int i = 1; i < count; ++i) {
        Cost least = Impossible;
        int best = 0;
        for (int vertex = 0; vertex < places; ++vertex) {
            // Read before this entry is overwritten, as it still holds the cost for the point
            // before. For points at 0, 5 and 10 and vertices at 0, 4, 5 and 10, the points get
            // vertices 0, 2 and 3 without a move.
            const Cost onLast = costs[vertex];
            const bool stays = m_mayMeet && onLast < least;
            vertexBefore[i][vertex] = stays ? vertex : best;
            costs[vertex] = (stays ? onLast : least) + CostOfMove(m_points[i], m_vertices[vertex]);
            // Updated after this vertex was dealt with, so that without meeting a point can follow
            // only from an earlier vertex.
            if (onLast < least) {
                least = onLast;
                best = vertex;
            }
        }
    }

    // The last point must have the last vertex, and the way there is followed backwards. A single
    // point keeps the first.
    int vertex = count > 1 ? places - 1 : 0;
    if (costs[vertex].moves >= Impossible.moves) return {};
    std::vector<int> vertices(count);
    for (int i = count - 1; i >= 0; --i) {
        vertices[i] = vertex;
        vertex = vertexBefore[i][vertex];
    }
    return vertices;
}

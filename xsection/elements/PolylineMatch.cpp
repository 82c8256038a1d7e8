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

constexpr Cost Impossible{std::numeric_limits<int>::max() / 2};

Cost CostOfMove(const POINT_ENTRY_TYP& point, const POINT_ENTRY_TYP& vertex) {
    if (AreWithin(point.position, vertex.position, PointTolerance)) return {};
    return {1, point.position.distanceTo(vertex.position)};
}

}  // namespace

c_RuMnPrPolylineMatch::c_RuMnPrPolylineMatch(const c_RuMnPrElement& element, const AcDbPolyline& polyline,
                                             const c_Transform2d& placement) {
    for (int i = 0; i < element.GetPointCount(); ++i)
        m_points.push_back({element.GetPointAt(i)->GetPositionRef(), i, element.GetPointAt(i)->GetId()});
    for (int i = 0; i < polyline.numVerts(); ++i) {
        c_Point2d position = polyline.pointAt(i);
        placement.InvertPoint(position);
        m_vertices.push_back({position, i});
    }
}

bool c_RuMnPrPolylineMatch::MatchPoints() {
    m_result.clear();
    if (m_vertices.empty() || m_vertices.size() < m_points.size()) return true;
    m_result = m_vertices;
    for (POINT_ENTRY_TYP& vertex : m_result) vertex.isNew = true;
    const std::vector<int> vertexOfPoint = FindVertices();
    for (std::size_t i = 0; i < m_points.size(); ++i) {
        POINT_ENTRY_TYP& vertex = m_result[vertexOfPoint[i]];
        vertex.pointId = m_points[i].pointId;
        vertex.coincides = CostOfMove(m_points[i], vertex).moves == 0;
        vertex.isNew = false;
    }
    return true;
}

// Goes along the points, and remembers for each vertex that one could have how the points before it lie best.
// Vertex `i + passed` is that of point `i` when so many in front of it are new.
std::vector<int> c_RuMnPrPolylineMatch::FindVertices() const {
    const int count = static_cast<int>(m_points.size());
    const int spare = static_cast<int>(m_vertices.size()) - count;
    std::vector<Cost> costs(spare + 1, Impossible);
    costs.front() = {};
    std::vector<std::vector<int>> passedBefore(count, std::vector<int>(spare + 1));
    for (int i = 1; i < count; ++i) {
        Cost least = Impossible;
        int best = 0;
        for (int passed = 0; passed <= spare; ++passed) {
            if (costs[passed] < least) {
                least = costs[passed];
                best = passed;
            }
            passedBefore[i][passed] = best;
            costs[passed] = least + CostOfMove(m_points[i], m_vertices[i + passed]);
        }
    }

    std::vector<int> vertices(count);
    int passed = count > 1 ? spare : 0;
    for (int i = count - 1; i >= 0; --i) {
        vertices[i] = i + passed;
        passed = passedBefore[i][passed];
    }
    return vertices;
}

#include "xsection/elements/PolylineMatch.h"

#include "platform/database/entities/Polylines.h"
#include "xsection/elements/Element.h"
#include "xsection/points/SectionPaths.h"

#include <algorithm>

namespace {

using Entries = std::vector<POINT_ENTRY_TYP>;

// A point isn't taken to have been moved farther than this.
constexpr double FarthestMove = 100;

bool Coincide(const POINT_ENTRY_TYP& a, const POINT_ENTRY_TYP& b) {
    return AreWithin(a.position, b.position, PointTolerance);
}

// Null when none is within reach.
POINT_ENTRY_TYP* Nearest(Entries& entries, const POINT_ENTRY_TYP& to) {
    const auto distance = [&](const POINT_ENTRY_TYP& entry) {
        return entry.position.distanceTo(to.position);
    };
    const auto nearest = std::ranges::min_element(entries, {}, distance);
    return nearest != entries.end() && distance(*nearest) < FarthestMove ? &*nearest : nullptr;
}

// Takes the first point that two vertices have chosen out of the running.
bool RemoveContestedPoint(const Entries& vertices, Entries& points) {
    for (const POINT_ENTRY_TYP& vertex : vertices)
        if (std::ranges::count(vertices, vertex.pointId, &POINT_ENTRY_TYP::pointId) > 1 &&
            std::erase_if(points,
                          [&](const POINT_ENTRY_TYP& point) { return point.pointId == vertex.pointId; }))
            return true;
    return false;
}

void ChooseNearestPoints(Entries& vertices, Entries points) {
    bool wasContested;
    do {
        for (POINT_ENTRY_TYP& vertex : vertices) {
            const POINT_ENTRY_TYP* point = Nearest(points, vertex);
            if (!point) break;
            vertex.pointId = point->pointId;
        }
        wasContested = RemoveContestedPoint(vertices, points);
    } while (wasContested && points.size() > 1);

    if (points.size() != 1) return;
    if (POINT_ENTRY_TYP* vertex = Nearest(vertices, points.front())) vertex->pointId = points.front().pointId;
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
    Entries vertices = m_vertices;
    MatchEndsAndCoinciding(vertices);
    if (vertices.size() > m_points.size())
        MatchMoreVertices(vertices);
    else
        MatchEqualCounts(std::move(vertices));
    return true;
}

// The ends of the line are the ends of the element, wherever they lie. Of an element of one point, the first
// vertex is that point.
void c_RuMnPrPolylineMatch::MatchEndsAndCoinciding(Entries& vertices) {
    if (m_points.empty()) return;
    const auto give = [](POINT_ENTRY_TYP& vertex, const POINT_ENTRY_TYP& point) {
        vertex.pointId = point.pointId;
        vertex.coincides = Coincide(vertex, point);
    };
    for (POINT_ENTRY_TYP& vertex : vertices)
        for (const POINT_ENTRY_TYP& point : m_points)
            if (Coincide(vertex, point)) give(vertex, point);

    give(vertices.front(), m_points.front());
    m_result.push_back(vertices.front());
    if (m_points.size() == 1) return;
    give(vertices.back(), m_points.back());
    m_result.push_back(vertices.back());
}

// A vertex on the old place of an end that has moved is a new point, as are those on no point at all.
void c_RuMnPrPolylineMatch::MatchMoreVertices(const Entries& vertices) {
    InsertInPointOrder(vertices);
    for (const POINT_ENTRY_TYP& vertex : vertices)
        if (!ResultHasVertex(vertex.index))
            m_result.insert(m_result.begin() + vertex.index,
                            {.position = vertex.position, .index = vertex.index, .isNew = true});
}

void c_RuMnPrPolylineMatch::MatchEqualCounts(Entries vertices) {
    InsertInPointOrder(vertices);
    for (std::size_t matched = 0; matched != m_result.size();) {
        matched = m_result.size();
        std::erase_if(vertices, [&](const POINT_ENTRY_TYP& vertex) { return ResultHasVertex(vertex.index); });
        for (POINT_ENTRY_TYP& vertex : vertices) vertex = {vertex.position, vertex.index};
        ChooseNearestPoints(vertices, FreePoints());
        InsertInPointOrder(vertices);
    }
}

Entries c_RuMnPrPolylineMatch::FreePoints() const {
    Entries points = m_points;
    std::erase_if(points, [&](const POINT_ENTRY_TYP& point) { return ResultHasPoint(point.pointId); });
    return points;
}

// Each free point goes to the first vertex that has chosen it.
void c_RuMnPrPolylineMatch::InsertInPointOrder(const Entries& vertices) {
    for (const POINT_ENTRY_TYP& point : FreePoints()) {
        const auto vertex = std::ranges::find(vertices, point.pointId, &POINT_ENTRY_TYP::pointId);
        if (vertex == vertices.end() || ResultHasVertex(vertex->index)) continue;
        const auto later = std::ranges::find_if(m_result, [&](const POINT_ENTRY_TYP& entry) {
            return IndexOfPoint(entry.pointId) > point.index;
        });
        m_result.insert(later, *vertex);
    }
}

bool c_RuMnPrPolylineMatch::ResultHasPoint(std::int32_t pointId) const {
    return std::ranges::find(m_result, pointId, &POINT_ENTRY_TYP::pointId) != m_result.end();
}

bool c_RuMnPrPolylineMatch::ResultHasVertex(int index) const {
    return std::ranges::find(m_result, index, &POINT_ENTRY_TYP::index) != m_result.end();
}

int c_RuMnPrPolylineMatch::IndexOfPoint(std::int32_t pointId) const {
    return static_cast<int>(std::ranges::find(m_points, pointId, &POINT_ENTRY_TYP::pointId) -
                            m_points.begin());
}

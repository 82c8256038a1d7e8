#pragma once

#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Surface.h"
#include "terrain/model/TerrainDatabase.h"

#include <array>
#include <functional>
#include <optional>

// What the points and break lines of one survey make, or of several.
class SurveyedGround {
public:
    using Corners = std::array<const c_Point25d*, 3>;

    void AddPoint(const AcGePoint3d& p) { m_builder.AddPoint(p.x, p.y, p.z); }
    void AddBreakLine(const AcGePoint3d& p1, const AcGePoint3d& p2) {
        m_builder.AddSegment(p1.x, p1.y, p1.z, p2.x, p2.y, p2.z);
    }
    // False where there is none.
    bool Build();
    // Of the triangle there; none where nothing was surveyed.
    std::optional<Corners> FindCorners(const c_Point2d& place);
    // To which triangles join the ground's point at that place.
    std::vector<const c_Point25d*> FindNeighbours(const c_Point2d& place);
    // Whether the ground's point at that place has land beside it where nothing was surveyed.
    bool IsAtBorder(const c_Point2d& place);

private:
    void TakeBaysOff();
    std::vector<const cdt::c_cdtEdge*> FindEdgesFrom(const c_Point2d& place);

    cdt::c_cdtSurface m_surface;
    cdt::c_cdtBuilder m_builder{m_surface};
    cdt::c_cdtEdge* m_hint = nullptr;
};

// Comes to all points of a surface that count as ground, vertices of its break lines too, and to each piece
// of these lines from a vertex to the next.
void VisitGround(
    const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
    const std::function<void(const c_RuTrTocka&)>& visitPoint,
    const std::function<void(const c_RuTrNiz&, const c_RuTrTocka&, const c_RuTrTocka&)>& visitPiece);

// The ground at their places is found fast then.
void SortByPlace(std::vector<const c_RuTrTocka*>& points);

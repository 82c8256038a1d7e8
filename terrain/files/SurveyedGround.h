#pragma once

#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Surface.h"
#include "terrain/model/TerrainDatabase.h"

#include <array>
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
    std::optional<double> FindHeight(const c_Point2d& place);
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

// What shapes a surface: the points that count as ground, each once, with the vertices of its break lines,
// and these lines' pieces from a vertex to the next.
struct PartsOfGround {
    struct Piece {
        const c_RuTrNiz* line;
        const c_RuTrTocka *from, *to;
    };
    std::vector<const c_RuTrTocka*> points;
    std::vector<Piece> pieces;
};
PartsOfGround CollectGround(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface);

// The ground at their places is found fast then.
void SortByPlace(std::vector<const c_RuTrTocka*>& points);

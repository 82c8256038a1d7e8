/*
 * Finds entities by letting them draw themselves into a BoxPainter, which puts nothing on the
 * screen but tests each piece against a box. FindEntityAt makes a small box around the point, goes
 * from the last drawn entity to the first and compares distances. FindEntitiesIn takes the user's
 * rectangle, goes in drawing order and needs no distances. Both call start() before each entity,
 * draw it, and then ask the painter for its findings. The aim that SetAim stores is separate from
 * this; the searches get their reach as an argument.
 */
#include "platform/editor/view/Picking.h"

#include "platform/database/entities/BlockBudget.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <unordered_map>

namespace {

double aim = 0;

// Whether the ring surely doesn't go around the point: the quick answer for nearly all texts of a drawing.
bool IsClearOf(const BulgePath& ring, const AcGePoint2d& point) {
    AcGeBoundBlock2d box;
    for (const BulgeVertex& vertex : ring) {
        // An arc can bulge out of the box of its vertices, so that box proves nothing here.
        if (vertex.bulge != 0) return false;
        box.extend(vertex.point);
    }
    return !box.contains(point);
}

// Tells whether what it is given lies inside a box or touches it.
class BoxPainter : public PlanPainter {
public:
    // The user aims at the middle of the box, if he aims.
    explicit BoxPainter(const AcGeBoundBlock2d& box, std::optional<AcGePoint2d> aim = {})
        : m_box(box), m_aim(aim) {
        const AcGePoint2d &a = box.minPoint(), &c = box.maxPoint();
        const AcGePoint2d b{c.x, a.y}, d{a.x, c.y};
        for (const auto& [from, to] : {std::pair{a, b}, {b, c}, {c, d}, {d, a}})
            m_sides.emplace_back(from, to);
    }

    // For the next entity.
    void start() {
        // Visibility and the known layers stay, so that one search opens a layer just once.
        m_touches = m_leaves = m_isSeen = false;
        m_distance = std::numeric_limits<double>::infinity();
    }
    bool touches() const { return m_touches; }
    // An entity of which nothing was seen, say on a hidden layer, never left the box but isn't
    // inside it either.
    bool liesInside() const { return m_isSeen && !m_leaves; }
    // From the aim to the nearest line that touches the box. A text counts as a line half way to the border,
    // and the inside of a fill as endlessly far.
    double distance() const { return m_distance; }

    void path(const BulgePath& vertices, bool closed) override {
        if (!m_isVisible || vertices.empty()) return;
        if (vertices.size() == 1) return point(vertices[0].point);
        // The piece that ends at vertex i takes its bulge from the vertex before. In a closed path
        // i = 0 stands for the piece from the last vertex back to the first.
        for (std::size_t i = closed ? 0 : 1; i < vertices.size(); ++i) {
            const BulgeVertex& from = vertices[i == 0 ? vertices.size() - 1 : i - 1];
            if (const auto arc = AcGeCircArc2d::ofBulge(from.point, vertices[i].point, from.bulge))
                piece(*arc);
            else
                piece(AcGeLineSeg2d(from.point, vertices[i].point));
        }
    }

    void fill(const std::vector<BulgePath>& rings) override {
        if (!m_isVisible) return;
        for (const BulgePath& ring : rings) path(ring, true);
        // Needed just where no outline touched the box. The box then lies wholly inside or wholly
        // outside, and one corner can answer for it. The distance stays infinite, which puts a
        // fill behind any line.
        if (!m_touches) m_touches = isWithin(rings);
    }

    void unbounded(const AcGePoint2d& base, const AcGeVector2d& direction, bool bothWays) override {
        if (!m_isVisible) return;
        if (bothWays)
            piece(AcGeLine2d(base, base + direction));
        else
            piece(AcGeRay2d(base, base + direction));
    }

    void point(const AcGePoint2d& position) override {
        if (!m_isVisible) return;
        m_isSeen = true;
        // A segment of no length lets touch() measure a point like any other curve.
        if (m_box.contains(position))
            touch(AcGeLineSeg2d(position, position));
        else
            m_leaves = true;
    }

    // A text is picked anywhere in its box.
    bool beginText(const std::array<AcGePoint2d, 4>& corners) override {
        // The findings so far are put aside, so that m_touches tells about this text alone after
        // fill(), and are joined again below. The border of the text must not count as a near
        // line, so the distance that fill() found is dropped for half the reach: the box is twice
        // the reach wide, and a reach of 8 gives 16 / 4 = 4.
        const double distance = m_distance;
        const bool touched = std::exchange(m_touches, false);
        fill({{{corners[0]}, {corners[1]}, {corners[2]}, {corners[3]}}});
        const double halfWay = (m_box.maxPoint().x - m_box.minPoint().x) / 4;
        m_distance = m_touches ? std::min(distance, halfWay) : distance;
        m_touches = m_touches || touched;
        return false;
    }

    void setLayer(const AcDbObjectId& id) override {
        const auto [found, isNew] = m_visibleLayers.try_emplace(id, true);
        if (isNew) {
            const Opened<AcDbLayerTableRecord> layer(id);
            // A layer that can't be opened counts as shown.
            found->second = !layer || layer->isShown();
        }
        m_isVisible = found->second;
    }
    void setColour(int) override {}
    void setDashes(const std::vector<double>&) override {}

private:
    // Goes from cheap tests to the dear one: bounds apart from the box, bounds within it, and at
    // last the crossing with its four sides. A curve without bounds, such as an endless line, goes
    // straight to the last.
    void piece(const AcGeCurve2d& curve) {
        m_isSeen = true;
        const AcGeBoundBlock2d bounds = curve.boundBlock();
        if (!bounds.isEmpty() && bounds.isDisjoint(m_box)) {
            m_leaves = true;
            return;
        }
        if (!bounds.isEmpty() && m_box.contains(bounds.minPoint()) && m_box.contains(bounds.maxPoint())) {
            return touch(curve);
        }
        // Has to be noted before the shortcut below, since liesInside() relies on it. The shortcut
        // is for searches without an aim, where one touch is enough; with an aim a later piece may
        // still be nearer.
        m_leaves = true;
        if (m_touches && !m_aim) return;
        if (std::ranges::any_of(m_sides, [&](const auto& side) { return !Intersect(curve, side).empty(); }))
            touch(curve);
    }

    void touch(const AcGeCurve2d& curve) {
        m_touches = true;
        if (m_aim) m_distance = std::min(m_distance, m_aim->distanceTo(curve.closestPoint(*m_aim).point));
    }

    // Whether the box, which no ring touches, lies in the filled part: a ray from it then crosses the rings
    // an odd number of times.
    bool isWithin(const std::vector<BulgePath>& rings) const {
        const AcGePoint2d& from = m_box.minPoint();
        bool within = false;
        for (const BulgePath& ring : rings) {
            // Most rings end here, before a curve is made and sampled.
            if (IsClearOf(ring, from)) continue;
            const auto curve = CurveOfPath(ring, true);
            const std::vector<AcGePointOnCurve2d> points =
                SamplePoints(*curve, curve->interval().lower, curve->interval().upper, RingDeviation);
            for (std::size_t i = 1; i < points.size(); ++i) {
                const AcGePoint2d &a = points[i - 1].point, &b = points[i].point;
                // The ray runs to the right. Comparing with > on both ends counts a vertex at the
                // height of the ray once, not twice, and rules out a division by zero. From (2, 5)
                // in a square from 0 to 10 the side at x = 10 is crossed and that at x = 0 isn't,
                // so the point is within; a hole around it would switch that back.
                if ((a.y > from.y) != (b.y > from.y) &&
                    from.x < a.x + (from.y - a.y) / (b.y - a.y) * (b.x - a.x))
                    within = !within;
            }
        }
        return within;
    }

    static constexpr double RingDeviation = 0.001;  // drawing units, far below what a hand can aim at

    AcGeBoundBlock2d m_box;
    std::optional<AcGePoint2d> m_aim;
    std::vector<AcGeLineSeg2d> m_sides;
    std::unordered_map<AcDbObjectId, bool> m_visibleLayers;
    bool m_isVisible = true;
    bool m_isSeen = false;
    bool m_touches = false;
    bool m_leaves = false;
    double m_distance = std::numeric_limits<double>::infinity();
};

// Where a point or a block stands; none for what has no such place.
std::optional<AcGePoint2d> StandOf(const AcDbEntity& entity) {
    if (const auto* point = dynamic_cast<const AcDbPoint*>(&entity)) return point->position().plan();
    if (const auto* block = dynamic_cast<const AcDbBlockReference*>(&entity)) return block->position().plan();
    return std::nullopt;
}

}  // namespace

AcDbObjectIdArray EntitiesInDrawingOrder() {
    const AcDbDatabase* database = GetCurrentDatabase();
    // Without a database the null id opens nothing, and the list is empty.
    const Opened<AcDbBlockTableRecord> space(database ? database->modelSpace() : AcDbObjectId());
    return space ? space->entities() : AcDbObjectIdArray();
}

AcDbObjectId FindEntityAt(const AcGePoint2d& point, double reach, const EntityFilter& accepts) {
    return FindEntityAt(point, reach, EntitiesInDrawingOrder(), accepts);
}

AcDbObjectId FindEntityAt(const AcGePoint2d& point, double reach, const AcDbObjectIdArray& entities,
                          const EntityFilter& accepts) {
    AcGeBoundBlock2d box(point, point);
    box.grow(reach);
    const BlockBudget budget(GetCurrentDatabase());
    BoxPainter painter(box, point);
    const double equallyNear = reach / 100;
    struct {
        AcDbObjectId id;
        bool stands = false;
        double distance = 0;
    } found;
    for (auto id = entities.rbegin(); id != entities.rend(); ++id) {
        const Opened<AcDbEntity> entity(*id);
        if (!entity) continue;
        const std::optional<AcGePoint2d> stand = StandOf(*entity);
        const bool stands = stand && box.contains(*stand);
        // Once something that stands here is found, lines and fills can't win any more and needn't
        // be drawn.
        if (found.stands && !stands) continue;
        painter.start();
        entity->draw(painter);
        // This holds for points and blocks too: one whose drawing doesn't touch the box, or is
        // hidden, isn't found by its place alone.
        if (!painter.touches()) continue;
        const double distance = stands ? point.distanceTo(*stand) : painter.distance();
        // The margin favours what was drawn later, as that is met first. With a reach of 10 it is
        // 0.1: after a find at 3.0 an earlier line at 2.95 loses, and one at 2.85 wins. Of two
        // fills, both endlessly far, the later one stays.
        const bool isNearer = !found.id || stands != found.stands || distance < found.distance - equallyNear;
        // The filter is asked last, just for an entity that would win; if it refuses, the find so
        // far stays.
        if (isNearer && (!accepts || accepts(*id))) found = {*id, stands, distance};
    }
    return found.id;
}

AcDbObjectIdArray FindEntitiesIn(const AcGeBoundBlock2d& area, bool crossing) {
    const BlockBudget budget(GetCurrentDatabase());
    // Without an aim the painter may stop looking for crossings after the first touch.
    BoxPainter painter(area);
    AcDbObjectIdArray found;
    for (const AcDbObjectId& id : EntitiesInDrawingOrder()) {
        const Opened<AcDbEntity> entity(id);
        if (!entity) continue;
        painter.start();
        entity->draw(painter);
        if (painter.liesInside() || (crossing && painter.touches())) found.push_back(id);
    }
    return found;
}

void SetAim(double reach) {
    aim = reach;
}

double GetAim() {
    return aim;
}

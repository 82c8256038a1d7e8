// Moves a station polyline sideways by an offset profile.

#include "alignment/polylines/OffsetProfile.h"
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/Angles.h"
#include "host/geometry/Arc2d.h"

using std::numbers::pi;

namespace {

constexpr double SameStation = c_RuMnStacFlagPolyline::SameStation;

// The point so many metres along the segment after a vertex; the vertex itself beyond the end of an arc.
c_Point2d PointAlong(const AcDbPolyline& polyline, int segment, double length) {
    // Stays as it is at the last vertex, where no segment follows.
    c_Point2d point = polyline.pointAt(segment);
    if (c_Arc2d arc; GetPolylineSegmentArc(polyline, segment, arc))
        arc.GetPointAtLength(length, point);
    else if (segment + 1 < polyline.numVerts())
        point.MoveTowards(length, polyline.pointAt(segment + 1));
    return point;
}

// A straight where the radius is too short for an arc.
double BulgeForRadius(const c_Point2d& from, const c_Point2d& to, double radius, int direction,
                      bool isMajor) {
    const double halfChord = from.GetDistanceTo(to) / 2;
    // A radius that isn't positive comes up when an offset towards the centre reaches or passes
    // it.
    if (from.IsEqual(to) || !(radius > 0) || halfChord > radius + PointTolerance) return 0;
    // The tolerance above lets half the chord exceed the radius slightly, for which asin has no
    // result; hence the limit of 1. A chord of 10 with radius 10 sweeps 60 degrees, so the bulge
    // is tan(15°) = 0.268, or tan(75°) = 3.732 for the major arc of 300 degrees.
    const double minorSweep = 2 * std::asin(std::min(halfChord / radius, 1.0));
    const double bulge = std::tan((isMajor ? 2 * pi - minorSweep : minorSweep) / 4);
    return direction == c_Arc2d::Clockwise ? -bulge : bulge;
}

struct OffsetVertex {
    double stac;
    double offset;
    double direction;
    c_Point2d point;
    // The segments of the base line and of the profile in which the line goes on; -1 before the profile.
    int baseSegment;
    int profileSegment;
};

// Works out the moved line without changing either input. Vertices() comes first and notes for
// each vertex the segments in which the line goes on; Bulge() then takes two neighbours from that
// list and reads the segments of the first. Both lines are held by reference and must stay
// unchanged meanwhile.
class OffsetLine {
public:
    OffsetLine(const c_RuMnAlgnPolyline& base, const c_RuMnStacFlagPolyline& profile, bool keepRadius)
        : m_base(base), m_profile(profile), m_keepRadius(keepRadius) {}

    // The vertices of both lines merged by station, within the base line. None when the profile ends before
    // that does.
    std::optional<std::vector<OffsetVertex>> Vertices() const {
        std::vector<OffsetVertex> vertices;
        const int last = m_profile.numVerts() - 1;
        // The last profile vertex passed, -1 before the first. With base stations 0, 100 and
        // profile stations 20, 100, the result is base vertex 0 with offset 0, then profile vertex
        // 0 at 20, then one vertex for both at 100.
        int j = -1;
        for (int i = 0; i < m_base.numVerts(); ++i) {
            const double stac = m_base.GetStacAt(i);
            while (j < last && stac - ProfileStac(j + 1) >= SameStation) {
                ++j;
                // Profile vertices before the base line's start are passed, so that j is right,
                // but give no vertex.
                if (i > 0) vertices.push_back(AtProfileVertex(i - 1, j));
            }
            // Once the profile is used up, its last vertex is compared again, so that a base
            // vertex that comes twice at that station still matches.
            const int next = std::min(j + 1, last);
            if (std::abs(stac - ProfileStac(next)) < SameStation) {
                j = next;
                vertices.push_back(AtBoth(i, j));
            } else if (stac < ProfileStac(next)) {
                vertices.push_back(AtBaseVertex(i, j));
            } else {
                return {};
            }
        }
        return vertices;
    }

    double Bulge(const OffsetVertex& from, const OffsetVertex& to) const {
        // A jump in the offset at one station is joined by a straight.
        if (std::abs(to.stac - from.stac) < SameStation) return 0;
        c_Arc2d baseArc, profileArc;
        const bool profileBends = GetPolylineSegmentArc(m_profile, from.profileSegment, profileArc);
        if (!GetPolylineSegmentArc(m_base, from.baseSegment, baseArc))
            return profileBends
                       ? BulgeForRadius(from.point, to.point, profileArc.radius, profileArc.direction, false)
                       : 0;

        // The loop of a ramp turns by more than half a circle.
        const double span = m_base.GetStacAt(from.baseSegment + 1) - m_base.GetStacAt(from.baseSegment);
        // The sweep of this piece is its share of the whole segment's. Where 90 m of arc turn by
        // 270 degrees, a piece of 70 m turns by 210 and is major, one of 50 m turns by 150 and
        // isn't.
        const bool isMajor = std::abs(baseArc.GetSweep()) * (to.stac - from.stac) > pi * span;
        if (!profileBends && std::abs(to.offset - from.offset) >= PointTolerance)
            return BulgeThroughMiddle(from, to, isMajor);

        // Positive offsets lie to the right, which is away from the centre on a counterclockwise
        // arc. With radius 100 and offset 5 the result is 105 there, and 95 on a clockwise arc.
        const double outwards = baseArc.direction == c_Arc2d::CounterClockwise ? from.offset : -from.offset;
        const double radius = profileBends || m_keepRadius ? baseArc.radius : baseArc.radius + outwards;
        return BulgeForRadius(from.point, to.point, radius, baseArc.direction, isMajor);
    }

private:
    double ProfileStac(int j) const { return m_profile.pointAt(j).x; }
    double ProfileOffset(int j) const { return m_profile.pointAt(j).y; }

    double DirectionAt(int j, double unlessFlagged) const {
        double flagged = 0;
        return m_profile.GetDirection(j, flagged) ? flagged : unlessFlagged;
    }

    OffsetVertex BesideBaseVertex(int i, int j, double offset, double direction) const {
        return {
            m_base.GetStacAt(i), offset, direction, PointBeside(m_base.pointAt(i), direction, offset), i, j};
    }

    OffsetVertex AtBoth(int i, int j) const {
        return BesideBaseVertex(i, j, ProfileOffset(j), DirectionAt(j, m_base.GetDirectionAt(i)));
    }

    // Within the segment j, so far behind its start. An offset that changes does so evenly with the station.
    double OffsetInSegment(int j, double travelled) const {
        if (c_Arc2d arc; GetPolylineSegmentArc(m_profile, j, arc))
            return PointAlong(m_profile, j, travelled).y;
        // After the last vertex there is no next one to interpolate to, so its offset holds on.
        if (j + 1 >= m_profile.numVerts()) return ProfileOffset(j);
        const double share = travelled / (ProfileStac(j + 1) - ProfileStac(j));
        return std::lerp(ProfileOffset(j), ProfileOffset(j + 1), share);
    }

    // Base vertex i lies in the profile's segment j.
    OffsetVertex AtBaseVertex(int i, int j) const {
        if (j < 0) return BesideBaseVertex(i, j, 0, m_base.GetDirectionAt(i));
        const double travelled = m_base.GetStacAt(i) - ProfileStac(j);
        double first = 0, second = 0;
        // Directions are blended just where both ends of the profile's segment are flagged; one
        // flag alone changes nothing between the vertices.
        if (!m_profile.GetDirection(j, first) || !m_profile.GetDirection(j + 1, second))
            return BesideBaseVertex(i, j, OffsetInSegment(j, travelled), m_base.GetDirectionAt(i));

        const double share = travelled / (ProfileStac(j + 1) - ProfileStac(j));
        // Sines and cosines are blended rather than the angles, which would go wrong across a full
        // turn: halfway between 350 and 10 degrees this gives 0, not 180.
        const double direction = std::atan2(std::lerp(std::sin(first), std::sin(second), share),
                                            std::lerp(std::cos(first), std::cos(second), share));
        return BesideBaseVertex(i, j, std::lerp(ProfileOffset(j), ProfileOffset(j + 1), share), direction);
    }

    // Profile vertex j lies in the base line's segment i.
    OffsetVertex AtProfileVertex(int i, int j) const {
        const double travelled = ProfileStac(j) - m_base.GetStacAt(i);
        // On a straight the direction of its first vertex holds throughout; on an arc it is
        // replaced by the tangent at that length. A flag on the profile's vertex overrides both.
        double direction = m_base.GetDirectionAt(i);
        if (c_Arc2d arc; GetPolylineSegmentArc(m_base, i, arc))
            arc.GetTangentAngleAtLength(travelled, direction);
        direction = DirectionAt(j, direction);
        const c_Point2d point = PointBeside(PointAlong(m_base, i, travelled), direction, ProfileOffset(j));
        return {ProfileStac(j), ProfileOffset(j), direction, point, i, j};
    }

    double BulgeThroughMiddle(const OffsetVertex& from, const OffsetVertex& to, bool isMajor) const {
        // An arc with a changing offset is no longer concentric, so one is laid through both ends
        // and a point beside the base line at the middle station, with the mean offset.
        c_Point2d onBase;
        if (!m_base.GetPointAtStac((from.stac + to.stac) / 2, onBase)) return 0;
        // Past half a circle, the middle of the shorter way between both directions points against
        // the travel, hence the half turn.
        const double direction = GetMeanAngle(to.direction, from.direction) + (isMajor ? pi : 0);
        const c_Point2d middle = PointBeside(onBase, direction, (from.offset + to.offset) / 2);
        return c_Arc2d(from.point, middle, to.point).GetBulge();
    }

    const c_RuMnAlgnPolyline& m_base;
    const c_RuMnStacFlagPolyline& m_profile;
    bool m_keepRadius;
};

}  // namespace

bool c_RuMnAlgnPolyline::IntersectWithPolyline(const c_RuMnStacFlagPolyline& profile, bool keepRadius) {
    if (numVerts() == 0 || profile.numVerts() == 0) return true;
    const OffsetLine line(*this, profile, keepRadius);
    // Everything that can fail happens here, before this line is touched.
    const auto vertices = line.Vertices();
    if (!vertices) return false;

    // Filled apart, because Bulge() still reads the old vertices and stations through the
    // reference in line.
    c_RuMnAlgnPolyline moved;
    for (std::size_t i = 0; i < vertices->size(); ++i) {
        const OffsetVertex& vertex = (*vertices)[i];
        const double bulge = i + 1 < vertices->size() ? line.Bulge(vertex, (*vertices)[i + 1]) : 0;
        moved.AddVertexBulge(vertex.stac, vertex.point.x, vertex.point.y, bulge, vertex.direction);
    }
    Assign(moved);
    return true;
}

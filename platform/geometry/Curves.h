#pragma once

#include "platform/geometry/BoxTree.h"

#include <memory>
#include <optional>
#include <vector>

// The stretch of a curve's parameter. An unbounded line has infinite ends.
struct AcGeInterval {
    double lower = 0;
    double upper = 1;
};

// A point that lies on a curve, with the parameter at which it does.
struct AcGePointOnCurve2d {
    AcGePoint2d point;
    double parameter = 0;
};

// A curve in the plan: exact arcs and straight pieces, never chains of chords. Curves are values; whoever
// makes one owns it.
//
// A parameter grows in the direction of travel. It is 0 to 1 on a segment, the vertex number on a
// polyline, the angle travelled on an arc (from 0), and on a composite curve the pieces' stretches one
// after the other, from 0.
class AcGeCurve2d {
public:
    enum class Kind { Line, Ray, Segment, Arc, Polyline, Composite };

    virtual ~AcGeCurve2d() = default;
    virtual Kind kind() const = 0;
    virtual std::unique_ptr<AcGeCurve2d> copy() const = 0;

    virtual AcGeInterval interval() const = 0;
    virtual AcGePoint2d pointAt(double parameter) const = 0;
    // The direction of travel, with the speed at which the parameter moves. At a corner, that of the
    // piece which begins there.
    virtual AcGeVector2d derivativeAt(double parameter) const = 0;

    // Length from one parameter to another; negative backwards.
    virtual double length(double from, double to) const = 0;
    double length() const;
    // The parameter at which so much has been travelled from `from`. Beyond the end it goes on as the
    // last piece does.
    virtual double parameterAtLength(double from, double length) const = 0;

    // The nearest point, ends included.
    virtual AcGePointOnCurve2d closestPoint(const AcGePoint2d& p) const = 0;
    // The nearest foot of a perpendicular from p that lies on the curve; none when every foot misses it
    // by more than the tolerance.
    virtual std::optional<AcGePointOnCurve2d> normalPoint(const AcGePoint2d& p,
                                                          const AcGeTol& tol = {}) const = 0;

    // Exact, bows of arcs included; empty for an unbounded curve.
    virtual AcGeBoundBlock2d boundBlock() const = 0;

    // None on a curve without that end.
    std::optional<AcGePoint2d> startPoint() const;
    std::optional<AcGePoint2d> endPoint() const;
    std::optional<double> parameterOf(const AcGePoint2d& p, const AcGeTol& tol = {}) const;
};

// The straight through two points: without ends, with one (at p1) or with two.
class AcGeStraight2d : public AcGeCurve2d {
public:
    const AcGePoint2d& p1() const { return m_p1; }
    const AcGePoint2d& p2() const { return m_p2; }
    AcGeVector2d direction() const { return m_p2 - m_p1; }

    AcGePoint2d pointAt(double parameter) const override;
    AcGeVector2d derivativeAt(double parameter) const override;
    using AcGeCurve2d::length;
    double length(double from, double to) const override;
    double parameterAtLength(double from, double length) const override;
    AcGePointOnCurve2d closestPoint(const AcGePoint2d& p) const override;
    std::optional<AcGePointOnCurve2d> normalPoint(const AcGePoint2d& p, const AcGeTol& tol) const override;

protected:
    AcGeStraight2d(const AcGePoint2d& p1, const AcGePoint2d& p2) : m_p1(p1), m_p2(p2) {}

private:
    AcGePoint2d m_p1;
    AcGePoint2d m_p2;
};

class AcGeLine2d : public AcGeStraight2d {
public:
    AcGeLine2d(const AcGePoint2d& p1, const AcGePoint2d& p2) : AcGeStraight2d(p1, p2) {}
    Kind kind() const override { return Kind::Line; }
    std::unique_ptr<AcGeCurve2d> copy() const override { return std::make_unique<AcGeLine2d>(*this); }
    AcGeInterval interval() const override { return {-INFINITY, INFINITY}; }
    AcGeBoundBlock2d boundBlock() const override { return {}; }
};

class AcGeRay2d : public AcGeStraight2d {
public:
    AcGeRay2d(const AcGePoint2d& base, const AcGePoint2d& through) : AcGeStraight2d(base, through) {}
    Kind kind() const override { return Kind::Ray; }
    std::unique_ptr<AcGeCurve2d> copy() const override { return std::make_unique<AcGeRay2d>(*this); }
    AcGeInterval interval() const override { return {0, INFINITY}; }
    AcGeBoundBlock2d boundBlock() const override { return {}; }
};

class AcGeLineSeg2d : public AcGeStraight2d {
public:
    AcGeLineSeg2d(const AcGePoint2d& start, const AcGePoint2d& end) : AcGeStraight2d(start, end) {}
    Kind kind() const override { return Kind::Segment; }
    std::unique_ptr<AcGeCurve2d> copy() const override { return std::make_unique<AcGeLineSeg2d>(*this); }
    AcGeInterval interval() const override { return {0, 1}; }
    AcGeBoundBlock2d boundBlock() const override { return {p1(), p2()}; }
};

// An arc or a full circle. The sweep is signed: positive counter-clockwise, at most 2 pi either way.
class AcGeCircArc2d : public AcGeCurve2d {
public:
    AcGeCircArc2d(const AcGePoint2d& centre, double radius, double startAngle, double sweep);

    // The arc from start through middle to end; none for points on one line.
    static std::optional<AcGeCircArc2d> through(const AcGePoint2d& start, const AcGePoint2d& middle,
                                                const AcGePoint2d& end);
    // The arc of a polyline's segment; none for a bulge of 0 or a chord without length.
    static std::optional<AcGeCircArc2d> ofBulge(const AcGePoint2d& start, const AcGePoint2d& end,
                                                double bulge);

    const AcGePoint2d& start() const { return m_start; }
    const AcGePoint2d& end() const { return m_end; }
    const AcGePoint2d& centre() const { return m_centre; }
    double radius() const { return m_radius; }
    double startAngle() const { return m_startAngle; }
    double endAngle() const { return m_startAngle + m_sweep; }
    double sweep() const { return m_sweep; }
    bool isClockWise() const { return m_sweep < 0; }
    double bulge() const { return std::tan(m_sweep / 4); }

    Kind kind() const override { return Kind::Arc; }
    std::unique_ptr<AcGeCurve2d> copy() const override { return std::make_unique<AcGeCircArc2d>(*this); }
    AcGeInterval interval() const override { return {0, std::abs(m_sweep)}; }
    AcGePoint2d pointAt(double parameter) const override;
    AcGeVector2d derivativeAt(double parameter) const override;
    using AcGeCurve2d::length;
    double length(double from, double to) const override;
    double parameterAtLength(double from, double length) const override;
    AcGePointOnCurve2d closestPoint(const AcGePoint2d& p) const override;
    std::optional<AcGePointOnCurve2d> normalPoint(const AcGePoint2d& p, const AcGeTol& tol) const override;
    AcGeBoundBlock2d boundBlock() const override;

private:
    AcGePoint2d m_centre;
    double m_radius;
    double m_startAngle;
    double m_sweep;
    // Kept as they were given: the centre of a very flat arc is too far away to find them again.
    AcGePoint2d m_start;
    AcGePoint2d m_end;
};

// Straight pieces through points.
class AcGePolyline2d : public AcGeCurve2d {
public:
    explicit AcGePolyline2d(AcGePoint2dArray points);

    const AcGePoint2dArray& points() const { return m_points; }

    Kind kind() const override { return Kind::Polyline; }
    std::unique_ptr<AcGeCurve2d> copy() const override { return std::make_unique<AcGePolyline2d>(*this); }
    AcGeInterval interval() const override;
    AcGePoint2d pointAt(double parameter) const override;
    AcGeVector2d derivativeAt(double parameter) const override;
    using AcGeCurve2d::length;
    double length(double from, double to) const override;
    double parameterAtLength(double from, double length) const override;
    AcGePointOnCurve2d closestPoint(const AcGePoint2d& p) const override;
    std::optional<AcGePointOnCurve2d> normalPoint(const AcGePoint2d& p, const AcGeTol& tol) const override;
    AcGeBoundBlock2d boundBlock() const override;

private:
    std::size_t segmentAt(double parameter) const;
    AcGeLineSeg2d segment(std::size_t index) const;
    double lengthTo(double parameter) const;

    AcGePoint2dArray m_points;
    std::vector<double> m_lengths;  // travelled from the first point to each
    BoxTree m_tree;                 // of the segments
};

// Curves one after the other, composite ones among them too.
class AcGeCompositeCurve2d : public AcGeCurve2d {
public:
    using Pieces = std::vector<std::unique_ptr<AcGeCurve2d>>;

    explicit AcGeCompositeCurve2d(Pieces pieces);
    AcGeCompositeCurve2d(const AcGeCompositeCurve2d& other);

    const Pieces& pieces() const { return m_pieces; }
    // The composite's parameter for one of a piece.
    double fromPiece(std::size_t piece, double parameter) const;

    Kind kind() const override { return Kind::Composite; }
    std::unique_ptr<AcGeCurve2d> copy() const override {
        return std::make_unique<AcGeCompositeCurve2d>(*this);
    }
    AcGeInterval interval() const override;
    AcGePoint2d pointAt(double parameter) const override;
    AcGeVector2d derivativeAt(double parameter) const override;
    using AcGeCurve2d::length;
    double length(double from, double to) const override;
    double parameterAtLength(double from, double length) const override;
    AcGePointOnCurve2d closestPoint(const AcGePoint2d& p) const override;
    std::optional<AcGePointOnCurve2d> normalPoint(const AcGePoint2d& p, const AcGeTol& tol) const override;
    AcGeBoundBlock2d boundBlock() const override;

private:
    std::size_t pieceAt(double parameter) const;
    // The parameter that a piece has where the composite has this one.
    double toPiece(std::size_t piece, double parameter) const;
    double lengthTo(double parameter) const;

    Pieces m_pieces;
    // At the start of each piece, and at the end of the last: the composite's parameter, and the length
    // travelled from the start.
    std::vector<double> m_starts;
    std::vector<double> m_lengths;
    BoxTree m_tree;
};

// Straight pieces in space. Only the plan decides what is near.
class AcGePolyline3d {
public:
    explicit AcGePolyline3d(AcGePoint3dArray points) : m_points(std::move(points)) {}

    const AcGePoint3dArray& points() const { return m_points; }
    // The point of the line that is nearest to p seen from above.
    AcGePoint3d closestPointInPlan(const AcGePoint3d& p) const;

private:
    AcGePoint3dArray m_points;
};

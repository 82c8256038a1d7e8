#pragma once

#include "xsection/points/ElementPoint.h"

#include <limits>

// The way that a point goes from its base.
struct c_RuMnPrPointDirection {
    enum class Mode : std::int32_t { Vector = 0, OfPoint = 1, BetweenPoints = 2 };

    Mode mode = Mode::Vector;
    AcGeVector2d vector;  // in the other two modes, what Resolve found last
    c_RuMnPrPointReference first;
    c_RuMnPrPointReference second;

    void SetVector(double dx, double dy);
    // The direction of a vector or an intersection point.
    void SetFromPoint(const c_RuMnPrPointReference& point);
    void SetFromTwoPoints(const c_RuMnPrPointReference& from, const c_RuMnPrPointReference& to);

    // Brings the vector up to date. False when a point is missing or of another kind, or one of two points
    // isn't calculated.
    bool Resolve(const PointContext& context);

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

// What vector and intersection points share: they lie in a direction from another point.
class DirectedPoint : public c_RuMnPrElemPoint {
public:
    // Null for a point of another kind, and for none.
    static const DirectedPoint* Cast(const c_RuMnPrElemPoint* point) {
        const bool isDirected =
            point && (point->GetKind() == PointKind::Vector || point->GetKind() == PointKind::Intersection);
        return isDirected ? static_cast<const DirectedPoint*>(point) : nullptr;
    }

    void SetDirection(const AcGeVector2d& vector) { direction.SetVector(vector.x, vector.y); }
    void SetDirectionXY(double dx, double dy) { direction.SetVector(dx, dy); }
    bool IsBasedOn(const c_RuMnPrPointReference& reference) const override { return reference == basePoint; }

    c_RuMnPrPointReference basePoint;
    c_RuMnPrPointDirection direction;

protected:
    DirectedPoint(PointKind kind, const c_RuMnPrPointReference& base)
        : c_RuMnPrElemPoint(kind), basePoint(base) {}

    // Called once the base is calculated and the direction is resolved.
    virtual PointStatus LocateFrom(AcGePoint2d base, const PointContext& context) = 0;

    void SaveStart(RecordWriter& out) const;
    void LoadStart(RecordReader& in, bool directionHasMode);

private:
    PointStatus Locate(const PointContext& context) final;
};

// A step from the base point. Until it is told how far, it lies on the base.
class c_RuMnPrElemPointVector final : public DirectedPoint {
public:
    enum class DistanceMode : std::int32_t {
        None = 0,
        Length = 1,
        DeltaX = 2,
        DeltaY = 3,
        AbsoluteX = 4,
        AbsoluteY = 5,
        TargetX = 6,
        TargetY = 7,
    };

    explicit c_RuMnPrElemPointVector(const c_RuMnPrPointReference& base = {})
        : DirectedPoint(PointKind::Vector, base) {}
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

    void SetLength(double length) { SetDistance(DistanceMode::Length, length); }
    // These five settle one coordinate. The other moves as the direction says, always forwards, and stays
    // when the direction has no part in the first. A step goes to the side that the direction points to; to
    // the right, or upwards, when it points to neither.
    void SetDeltaX(double step) { SetDistance(DistanceMode::DeltaX, step); }
    void SetDeltaY(double step) { SetDistance(DistanceMode::DeltaY, step); }
    void SetAbsoluteY(double y) { SetDistance(DistanceMode::AbsoluteY, y); }
    void SetTargetX(const c_RuMnPrPointReference& point) { SetTarget(DistanceMode::TargetX, point); }
    // Fails unless the direction rises or falls towards the target's height.
    void SetTargetY(const c_RuMnPrPointReference& point) { SetTarget(DistanceMode::TargetY, point); }
    // Keeps the mode; does nothing when there is a target.
    void SetValue(double newValue);
    bool HasTarget() const;

    DistanceMode distanceMode = DistanceMode::None;
    // Whether a step to an absolute x may end behind its base. One that may not has no width then. It isn't
    // saved.
    bool mayTurnBack = true;
    double value = 0;
    c_RuMnPrPointReference target;

private:
    void SetDistance(DistanceMode mode, double newValue);
    void SetTarget(DistanceMode mode, const c_RuMnPrPointReference& point);
    PointStatus LocateFrom(AcGePoint2d base, const PointContext& context) override;
    PointStatus LocateAtTarget(const AcGePoint2d& base, const PointContext& context);
    std::int32_t GetClassVersion() const override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;
};

// Which of the listed elements an intersection point takes.
enum class HitSearch : std::int32_t {
    FirstListed = 0,  // that is hit at all
    Nearest = 1,      // the earlier one of two that are as near
};

// How far an intersection point looks.
enum class HitReach : std::int32_t {
    Segment = 0,  // as far as the direction is long
    Ray = 1,
    Upright = 2,  // it lies over or under the end of the direction, on a line that runs from left to right
    Top = 3,      // likewise, on top of any line; beyond the line it is as high as that ends
    Layer = 4,    // likewise, on a layer of the road, which goes on beyond its ends as it falls
};

// Where the way from the base point first meets an element; the base itself when it lies on one, but for a
// slope that runs from there into the ground. A river's slope that comes out right before an old bank ends
// behind that. With a goal it is where the way meets an element nearest to that. Elements count as the
// straights between their points, and only once they are calculated.
class c_RuMnPrElemPointIntersect final : public DirectedPoint {
public:
    c_RuMnPrElemPointIntersect() : DirectedPoint(PointKind::Intersection, {}) {}
    c_RuMnPrElemPointIntersect(const c_RuMnPrPointReference& base, double dx, double dy,
                               c_RuMnPrElemTipIdArray types, HitSearch search = HitSearch::FirstListed,
                               HitReach reach = HitReach::Ray);
    c_RuMnPrElemPointIntersect(const c_RuMnPrPointReference& base, double dx, double dy,
                               const c_RuMnPrElemTipId& type, HitSearch search = HitSearch::FirstListed,
                               HitReach reach = HitReach::Ray)
        : c_RuMnPrElemPointIntersect(base, dx, dy, c_RuMnPrElemTipIdArray{type}, search, reach) {}
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

    // Whether it's as far aside as its direction leads, and looks for its height there.
    bool KeepsAside() const { return reach >= HitReach::Upright; }

    c_RuMnPrElemTipIdArray elementTypes;
    HitSearch search = HitSearch::FirstListed;
    HitReach reach = HitReach::Ray;
    double searchLimit = std::numeric_limits<float>::max();  // a hit must be nearer than this
    c_RuMnPrPointReference goal;
    double over = 0;  // how high an upright one, or one on a layer, is over its line
    // How far behind the base point an element may lie. The point then stays at the base, in place of failing.
    // It isn't saved.
    double leeway = 0;

private:
    PointStatus LocateFrom(AcGePoint2d base, const PointContext& context) override;
    PointStatus LocateUpright(const AcGePoint2d& end, const PointContext& context);
    PointStatus LocateOnTop(const AcGePoint2d& end, const PointContext& context);
    PointStatus LocateByLayer(const AcGePoint2d& end, const PointContext& context);
    bool IsJustPast(const AcGePoint2d& base, const PointContext& context) const;
    std::int32_t GetClassVersion() const override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;
};

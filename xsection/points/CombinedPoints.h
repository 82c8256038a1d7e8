/*
 * Declares four point definitions that work out one place from two inputs, on top of the common
 * base c_RuMnPrElemPoint. Each kind passes its PointKind to the base, keeps its inputs in public
 * fields and has private overrides for locating, saving and loading. The default constructors set
 * the kind alone, which leaves the inputs to be filled in afterwards. The first two work from
 * point references, the third from element ids, the last from a separate source for each
 * coordinate.
 */
#pragma once

#include "xsection/elements/LineElements.h"
#include "xsection/points/ElementPoint.h"

// Points that are made of two things: two points, two rays, two elements, an x and a y.

class c_RuMnPrElemPointMiddle final : public c_RuMnPrElemPoint {
public:
    c_RuMnPrElemPointMiddle() : c_RuMnPrElemPoint(PointKind::Middle) {}
    c_RuMnPrElemPointMiddle(const c_RuMnPrPointReference& first, const c_RuMnPrPointReference& second)
        : c_RuMnPrElemPoint(PointKind::Middle), first(first), second(second) {}
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;
    bool IsBasedOn(const c_RuMnPrPointReference& reference) const override;

    c_RuMnPrPointReference first;
    c_RuMnPrPointReference second;

private:
    PointStatus Locate(const PointContext& context) override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;
};

// Where two rays cross, ahead of both their points.
class c_RuMnPrElemPointIntersect_Vector final : public c_RuMnPrElemPoint {
public:
    c_RuMnPrElemPointIntersect_Vector() : c_RuMnPrElemPoint(PointKind::RayIntersection) {}
    c_RuMnPrElemPointIntersect_Vector(const c_RuMnPrPointReference& first, double dx1, double dy1,
                                      const c_RuMnPrPointReference& second, double dx2, double dy2);
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;
    bool IsBasedOn(const c_RuMnPrPointReference& reference) const override;

    c_RuMnPrPointReference first;
    AcGeVector2d firstDirection;
    c_RuMnPrPointReference second;
    AcGeVector2d secondDirection;

private:
    PointStatus Locate(const PointContext& context) override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;
};

// Where two elements cross; of several places the first along A. Arcs and circles count as such.
class c_RuMnPrElemPointIntersectElements final : public c_RuMnPrElemPoint {
public:
    c_RuMnPrElemPointIntersectElements() : c_RuMnPrElemPoint(PointKind::ElementIntersection) {}
    c_RuMnPrElemPointIntersectElements(const c_RuMnPrElemTipId& a, const c_RuMnPrElemTipId& b)
        : c_RuMnPrElemPoint(PointKind::ElementIntersection), elementA(a), elementB(b) {}
    // Unlike the two classes above it has no IsBasedOn of its own, as its inputs are elements and
    // not point references.
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

    // The order of the two matters: the first crossing along A counts, so swapping them can give
    // another place where they cross twice.
    void SetElementA(const c_RuMnPrElemTipId& type) { elementA = type; }
    void SetElementB(const c_RuMnPrElemTipId& type) { elementB = type; }

    c_RuMnPrElemTipId elementA;
    c_RuMnPrElemTipId elementB;

private:
    PointStatus Locate(const PointContext& context) override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;
};

// Where one coordinate of a point comes from: a point definition of its own, the base of a construction line
// of its own, or, with neither, the value.
struct CoordinateSource {
    // Counts when point and line are both empty; the setters below put 0 here when they set one of
    // those.
    double value = 0;
    CloningPtr<c_RuMnPrElemPoint> point;
    CloningPtr<c_RuMnPrElementXline> line;
};

class c_RuMnPrElemPointSeparateXY final : public c_RuMnPrElemPoint {
public:
    c_RuMnPrElemPointSeparateXY() : c_RuMnPrElemPoint(PointKind::SeparateXY) {}
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

    // Replaces the whole source, so that no older point or line outranks the value: SetX(3.5)
    // after SetXFromPoint leaves 3.5 and no point.
    void SetX(double x) { xSource = {x, {}, {}}; }
    void SetY(double y) { ySource = {y, {}, {}}; }
    void SetXFromPoint(std::unique_ptr<c_RuMnPrElemPoint> point) { xSource = {0, std::move(point), {}}; }
    void SetYFromPoint(std::unique_ptr<c_RuMnPrElemPoint> point) { ySource = {0, std::move(point), {}}; }
    void SetXFromXline(std::unique_ptr<c_RuMnPrElementXline> line) { xSource = {0, {}, std::move(line)}; }
    void SetYFromXline(std::unique_ptr<c_RuMnPrElementXline> line) { ySource = {0, {}, std::move(line)}; }
    // Null for another source.
    const c_RuMnPrElementXline* GetXConstructionLine() const { return xSource.line.get(); }
    // The line stays owned by ySource, so don't keep the pointer beyond a later change of the y
    // source.
    const c_RuMnPrElementXline* GetYConstructionLine() const { return ySource.line.get(); }

    // Also read from outside: WayToMovedPoint looks at the point of xSource first and turns to
    // ySource when there is none.
    CoordinateSource xSource;
    CoordinateSource ySource;

private:
    PointStatus Locate(const PointContext& context) override;
    std::int32_t GetClassVersion() const override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;
};

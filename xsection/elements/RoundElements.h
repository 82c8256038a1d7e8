#pragma once

#include "xsection/elements/Element.h"

// A view moves the centres of these two, but doesn't scale their radii.

// A circle around its first point.
class c_RuMnPrElementCircle final : public c_RuMnPrElement {
public:
    explicit c_RuMnPrElementCircle(const c_RuMnPrElemTipId& type = {}, double radius = 0)
        : c_RuMnPrElement(ElementKind::Circle, type), m_radius(radius) {}
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    double GetRadius() const { return m_radius; }

    std::unique_ptr<AcDbEntity> GetPolyline() const override;
    std::unique_ptr<AcGeCurve2d> GetCurve2d() const override;
    bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    const AcGePoint2d* Centre() const;

    double m_radius;
};

// An arc from its first point through the second to the third; nothing when they lie on one line.
class c_RuMnPrElementArc final : public c_RuMnPrElement {
public:
    explicit c_RuMnPrElementArc(const c_RuMnPrElemTipId& type = {})
        : c_RuMnPrElement(ElementKind::Arc, type) {}
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    std::unique_ptr<AcDbEntity> GetPolyline() const override;
    // The whole circle.
    std::unique_ptr<AcGeCurve2d> GetCurve2d() const override;
    bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const override {
        return DrawArcThrough(*this, drawing, view);
    }

    // The same for the points of any element.
    static std::unique_ptr<AcDbEntity> NewArcThrough(const c_RuMnPrElement& element);
    static bool DrawArcThrough(const c_RuMnPrElement& element, c_GraphicalInterface& drawing,
                               const c_Transform2d& view);

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
};

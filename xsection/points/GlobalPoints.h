#pragma once

#include "xsection/points/ElementPoint.h"

// Points on what every profile has. Nothing makes them any more, but stored profiles hold them.

// Number 1 is the axis at height 0; there is no other.
class c_RuMnPrElemPointGlobal final : public c_RuMnPrElemPoint {
public:
    c_RuMnPrElemPointGlobal() : c_RuMnPrElemPoint(PointKind::Global) {}
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

    std::int32_t globalPoint = 0;

private:
    PointStatus Locate(const PointContext& context) override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;
};

// Where the straight through the base point, either way, crosses a global line of the profile.
class c_RuMnPrElemPointGlIntersect final : public c_RuMnPrElemPoint {
public:
    c_RuMnPrElemPointGlIntersect() : c_RuMnPrElemPoint(PointKind::GlobalIntersection) {}
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

    c_RuMnPrPointReference basePoint;
    AcGeVector2d direction;
    std::int32_t globalLine = 0;

private:
    PointStatus Locate(const PointContext& context) override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;
};

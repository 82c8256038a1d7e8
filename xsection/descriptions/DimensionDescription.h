#pragma once

#include "platform/geometry/Points.h"
#include "xsection/descriptions/Description.h"

// A dimension between two points, or from the axis to one. Its line goes through a third point moved by an
// offset; without that point, through the second one moved by the offset. Between points of the same X
// a horizontal one isn't drawn, and between points of the same place none is. It is drawn in a style of
// its scale, "IXO_DIM_STYLE" at 1 : 100, which is made in the drawing that lacks it.
class c_RuMnPrOpisDimension : public c_RuMnPrOpis {
public:
    // Any other number is aligned too.
    enum class Direction : std::int32_t { Horizontal = 0, Vertical = 1, Aligned = 2 };

    explicit c_RuMnPrOpisDimension(int number = 0) : c_RuMnPrOpis(DescriptionKind::Dimension, number) {}
    std::unique_ptr<c_RuMnPrOpis> Clone() const override;

    void SetPointsDimension(const c_RuMnPrPointReference& first, const c_RuMnPrPointReference& second,
                            const c_RuMnPrPointReference& linePoint, const AcGeVector3d& offset,
                            Direction direction);
    // The first point stays as it is: none, in a new dimension. The type is only stored.
    void SetElementDimension(const c_RuMnPrElemTipId& type, const c_RuMnPrPointReference& second,
                             const c_RuMnPrPointReference& linePoint, const AcGeVector3d& offset,
                             Direction direction);

    bool Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) override;
    void MirrorX() override { m_offset.x = -m_offset.x; }
    bool Save(RecordWriter& out) const override;

private:
    bool Read(RecordReader& in, c_RuMnPrElement* oldHolder) override;

    c_RuMnPrElemTipId m_measuredType;
    c_RuMnPrPointReference m_first;
    c_RuMnPrPointReference m_second;
    c_RuMnPrPointReference m_linePoint;
    AcGeVector3d m_offset;
    Direction m_direction = Direction::Horizontal;
};

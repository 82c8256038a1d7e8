#pragma once

#include "xsection/elements/Element.h"

class AcDbPolyline;

// A line that is given as it is, as the ground. It has vertices but no points that could be referred to, and
// is always calculated. The vertices aren't stored: the calculation that needs the line makes it anew.
class c_RuMnPrElementFixPoly : public c_RuMnPrElement {
public:
    explicit c_RuMnPrElementFixPoly(const c_RuMnPrElemTipId& type = {}, AcGePoint2dArray vertices = {});
    // Arcs become their chords.
    c_RuMnPrElementFixPoly(const c_RuMnPrElemTipId& type, const AcDbPolyline& polyline);
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    int GetPoints2d(AcGePoint2dArray& points) const override;
    std::span<const AcGePoint2d> GetPath(AcGePoint2dArray&) const override { return m_vertices; }
    bool MirrorX() override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    AcGePoint2dArray m_vertices;
};

// Which way a positive distance moves an offset element. Files store these numbers.
enum class OffsetMode : std::int32_t {
    Vertical = 0,    // up
    Horizontal = 1,  // to the right
    Parallel = 2,    // to the right of the way the base runs
};

// A line at a distance from another element. Unless it was given points, it makes fixed ones when it is first
// calculated, and keeps them. The offset of an arc is an arc through its first three points.
class c_RuMnPrElementOffset final : public c_RuMnPrElement {
public:
    c_RuMnPrElementOffset() : c_RuMnPrElementOffset({}, {}, 0, OffsetMode::Vertical) {}
    c_RuMnPrElementOffset(const c_RuMnPrElemTipId& type, const c_RuMnPrElemTipId& baseType, double distance,
                          OffsetMode mode);
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    const c_RuMnPrElemTipId& GetBaseType() const { return m_baseType; }
    double GetDistance() const { return m_distance; }
    OffsetMode GetMode() const { return m_mode; }

    int Calculate(const c_RuMnPrElementArray* context, bool force) override;
    // These three need the base among the profile's evaluated elements.
    bool IsPolyline() const override;
    std::unique_ptr<AcDbEntity> GetPolyline() const override;
    bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    int CalculateGivenPoints(const c_RuMnPrElementArray* context);
    int MakePoints(const c_RuMnPrElement& base);
    const c_RuMnPrElement* FindBaseInProfile() const;

    c_RuMnPrElemTipId m_baseType;
    double m_distance;
    OffsetMode m_mode;
};

// A straight without ends, which stands for an axis or a grade line in the section. It has no points and is
// always calculated.
class c_RuMnPrElementXline : public c_RuMnPrElement {
public:
    c_RuMnPrElementXline() : c_RuMnPrElementXline({}, {}, {}) {}
    c_RuMnPrElementXline(const c_RuMnPrElemTipId& type, const AcGePoint3d& base,
                         const AcGeVector3d& direction);
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    const AcGePoint3d& GetBasePoint() const { return m_base; }
    const AcGeVector3d& GetDirection() const { return m_direction; }

    int GetPoints2d(AcGePoint2dArray&) const override { return 0; }
    std::span<const AcGePoint2d> GetPath(AcGePoint2dArray& buffer) const override;
    std::unique_ptr<AcDbEntity> GetPolyline() const override;
    // The base point alone.
    bool GetBoundBlock(AcGeBoundBlock2d& bounds) const override;
    bool IsPointOn(const AcGePoint2d& position) const override;
    bool MirrorX() override;
    // Draws the stretch that crosses the profile, and a little more.
    bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    AcGeVector2d UnitDirection() const;

    AcGePoint3d m_base;
    AcGeVector3d m_direction;
};

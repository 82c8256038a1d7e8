/*
 * Keeps the geometry of the simple entities and lets callers handle them alike through AcDbEntity.
 * An entity is either constructed from its values or made with the defaults and then filled by
 * takeItem, item by item, so a default stands wherever a file leaves a value out. The protected
 * turnOver converts geometry with a plane of its own when it is seen from the other side.
 * Positions keep their heights here; drawing and planCurve use the plan alone.
 */
#pragma once

#include "platform/database/entities/Entity.h"

class AcDbPoint : public AcDbEntity {
public:
    AcDbPoint() = default;
    explicit AcDbPoint(const AcGePoint3d& position) : m_position(position) {}

    static const AcRxClass* desc();
    // Gives the class of the object itself, even through a base pointer. A derived class has to
    // declare desc and isA anew, or it passes for its parent.
    const AcRxClass* isA() const override { return desc(); }

    const AcGePoint3d& position() const { return m_position; }

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    AcGePoint3d m_position;
};

class AcDbLine : public AcDbEntity {
public:
    AcDbLine() = default;
    AcDbLine(const AcGePoint3d& start, const AcGePoint3d& end) : m_start(start), m_end(end) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const AcGePoint3d& startPoint() const { return m_start; }
    const AcGePoint3d& endPoint() const { return m_end; }
    void setStartPoint(const AcGePoint3d& point);
    void setEndPoint(const AcGePoint3d& point);

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    // Makes a new curve that belongs to the caller and doesn't follow later changes. Heights are
    // dropped, so a vertical line gives a segment without length.
    std::unique_ptr<AcGeCurve2d> planCurve() const override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    AcGePoint3d m_start;
    AcGePoint3d m_end;
};

// A straight that ends on one side only, or on none.
class AcDbRay : public AcDbEntity {
public:
    AcDbRay() = default;
    AcDbRay(const AcGePoint3d& base, const AcGeVector3d& direction) : m_base(base), m_direction(direction) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const AcGePoint3d& basePoint() const { return m_base; }
    const AcGeVector3d& direction() const { return m_direction; }

    // Nothing bounded can enclose a straight without an end, so there are no extents to give.
    std::optional<AcDbExtents> geometricExtents() const override { return {}; }
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    std::unique_ptr<AcGeCurve2d> planCurve() const override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    AcGePoint3d m_base;
    // Relative to the base, so move leaves it alone. The length is kept as given, and the default
    // keeps a new ray from having no direction.
    AcGeVector3d m_direction{1, 0, 0};
};

// Runs both ways from its base point. Storage, moving, reading and writing are the ray's; just the
// class, the drawing and the plan curve differ. The ray's fields are private, so it reads them
// through basePoint and direction.
class AcDbXline : public AcDbRay {
public:
    using AcDbRay::AcDbRay;
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }
    void drawVisible(PlanPainter& painter) const override;
    std::unique_ptr<AcGeCurve2d> planCurve() const override;
};

class AcDbCircle : public AcDbEntity {
public:
    AcDbCircle() = default;
    AcDbCircle(const AcGePoint3d& center, double radius) : m_center(center), m_radius(radius) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const AcGePoint3d& center() const { return m_center; }
    double radius() const { return m_radius; }
    void setRadius(double radius);

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    std::unique_ptr<AcGeCurve2d> planCurve() const override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    // Mirroring the centre is enough, as a circle has no start, end or running direction to
    // convert.
    void turnOver() override;

private:
    AcGePoint3d m_center;
    double m_radius = 0;
};

// An arc always runs counter-clockwise from its start to its end angle (radians).
class AcDbArc : public AcDbEntity {
public:
    AcDbArc() = default;
    AcDbArc(const AcGePoint3d& center, double radius, double startAngle, double endAngle)
        : m_center(center), m_radius(radius), m_startAngle(startAngle), m_endAngle(endAngle) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const AcGePoint3d& center() const { return m_center; }
    double radius() const { return m_radius; }
    double startAngle() const { return m_startAngle; }
    double endAngle() const { return m_endAngle; }
    // Replaces the whole arc at once. The angles are kept as given and needn't ascend: from 350 to
    // 10 degrees is an arc of 20, not of 340.
    void set(const AcGePoint3d& center, double radius, double startAngle, double endAngle);

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    std::unique_ptr<AcGeCurve2d> planCurve() const override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    void turnOver() override;

private:
    AcGePoint3d m_center;
    double m_radius = 0;
    // Equal angles, as here by default, mean a whole turn and not an empty arc.
    double m_startAngle = 0;
    double m_endAngle = 0;
};

// An ellipse or a part of it. The angles are those of the ellipse's parameter, counter-clockwise from the
// major axis; 0 to 2 pi is the whole.
class AcDbEllipse : public AcDbEntity {
public:
    AcDbEllipse() = default;
    AcDbEllipse(const AcGePoint3d& center, const AcGeVector3d& majorAxis, double radiusRatio,
                double startAngle, double endAngle)
        : m_center(center),
          m_majorAxis(majorAxis),
          m_ratio(radiusRatio),
          m_startAngle(startAngle),
          m_endAngle(endAngle) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const AcGePoint3d& center() const { return m_center; }
    const AcGeVector3d& majorAxis() const { return m_majorAxis; }
    double radiusRatio() const { return m_ratio; }
    double startAngle() const { return m_startAngle; }
    double endAngle() const { return m_endAngle; }

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    void turnOver() override;

private:
    AcGePoint3d m_center;
    // Reaches from the centre to the end of the major axis, so its length is the larger radius.
    // With (3, 0, 0) and a ratio of 0.5, the smaller radius is 1.5.
    AcGeVector3d m_majorAxis{1, 0, 0};
    double m_ratio = 1;
    double m_startAngle = 0;
    // 2 pi, so an ellipse whose file names no angles is whole.
    double m_endAngle = 6.283185307179586;
};

// A filled area with four corners. The third and fourth lie opposite to the first and second, so the
// outline runs 1, 2, 4, 3.
class AcDbSolid : public AcDbEntity {
public:
    AcDbSolid() = default;
    // Takes the corners in stored order, not around the outline: a unit square is (0, 0), (1, 0),
    // (0, 1), (1, 1).
    AcDbSolid(const AcGePoint3d& p1, const AcGePoint3d& p2, const AcGePoint3d& p3, const AcGePoint3d& p4)
        : m_corners{p1, p2, p3, p4} {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // The index runs from 0 to 3 in stored order and isn't checked.
    const AcGePoint3d& corner(int index) const { return m_corners[index]; }

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    void turnOver() override;

    // Corner i is read from and written to the point group 10 + i. AcDbFace uses the same array,
    // but its corners run around.
    AcGePoint3d m_corners[4];
};

// A face in space; the corners run around it. With three corners the last is there twice.
class AcDbFace : public AcDbSolid {
public:
    using AcDbSolid::AcDbSolid;
    // Hides the solid's desc rather than overriding it, since it is static. Where only a base
    // pointer is at hand, isA is the one to ask.
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }
    void drawVisible(PlanPainter& painter) const override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;
};

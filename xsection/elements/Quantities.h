#pragma once

#include "xsection/elements/Element.h"
#include "xsection/points/GroundParts.h"

// What areas and lengths share. Evaluating one makes a polygon of its points, to which the vertices of the
// ground or of the topsoil between its two ends are added if that is asked for and both ends lie on that
// line.
class c_RuMnPrKolicina : public c_RuMnPrElement {
public:
    // One of this class itself measures nothing.
    explicit c_RuMnPrKolicina(const c_RuMnPrElemTipId& type = {})
        : c_RuMnPrKolicina(ElementKind::Quantity, type) {}
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    void SetCloseWithTerrain(bool close) { m_closeWithTerrain = close; }
    void SetCloseWithHumus(bool close) { m_closeWithHumus = close; }
    bool IsClosedWithTerrain() const { return m_closeWithTerrain; }
    bool IsClosedWithHumus() const { return m_closeWithHumus; }

    // Of the last evaluation; it isn't stored.
    const AcGePoint2dArray& GetPolygon() const { return m_polygon; }
    // What is measured and drawn: the polygon, or the several parts of a quantity that the calculation of a
    // section makes. None when it isn't calculated.
    virtual std::vector<AcGePoint2dArray> GetOutlines() const;
    // Inside the outlines, the ends of each joined by a straight, and along them from end to end. Never
    // negative. False when there is none.
    bool CalcArea(double& area) const;
    bool CalcLength(double& length) const;
    // Whether an outline crosses itself, as when the ground between its ends lies on either side of its other
    // part: what is on one side of the crossing is then taken off the area.
    bool CrossesItself() const;
    // What lies in the outlines of both.
    double CalcCommonArea(const c_RuMnPrKolicina& other) const;

    bool MirrorX() override;
    // Only areas are drawn.
    bool CreateDbEntity(c_GraphicalInterface&, const c_Transform2d&) const override { return true; }

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

protected:
    c_RuMnPrKolicina(ElementKind kind, const c_RuMnPrElemTipId& type) : c_RuMnPrElement(kind, type) {}
    c_RuMnPrKolicina(ElementKind kind, const c_RuMnPrElement& other);

    // Evaluates the points and makes them the polygon, which is empty unless all are calculated.
    int CalculatePolygon(const c_RuMnPrElementArray* context, bool force);
    // Null where it isn't closed along the ground.
    const c_RuMnPrElement* GroundToClose(const c_RuMnPrElementArray* context) const;
    // The vertices of the ground, from the polygon's first point to its last; none where it isn't closed so.
    std::optional<AcGePoint2dArray> GroundBetweenEnds(const c_RuMnPrElementArray* context) const;
    // From the polygon's first point to its last, without these.
    AcGePoint2dArray TopsoilBetweenEnds() const;

    AcGePoint2dArray m_polygon;

private:
    bool m_closeWithTerrain = false;
    bool m_closeWithHumus = false;
};

// Closed along the ground, it measures what lies on one side of that: under it as an excavation, or over it
// as a dyke. What lies on the other side, as where the ground has a scour hole, isn't part of it. Where an
// end has left the ground, as at a wall to which a slope was trimmed, it goes straight up or down to that.
class c_RuMnPrPovrsina : public c_RuMnPrKolicina {
public:
    explicit c_RuMnPrPovrsina(const c_RuMnPrElemTipId& type = {})
        : c_RuMnPrKolicina(ElementKind::Area, type) {}
    // Of an element from an old file's list of areas.
    explicit c_RuMnPrPovrsina(const c_RuMnPrElement& element)
        : c_RuMnPrKolicina(ElementKind::Area, element) {}
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    int Calculate(const c_RuMnPrElementArray* context, bool force) override;
    // Evaluates the points among the profile's elements, and tells whether both ends lie on the ground. From
    // then on the area keeps to the side on which it lies there.
    bool CanCloseWithTerrain(const c_RuMnPrProfil& profile);

    std::vector<AcGePoint2dArray> GetOutlines() const override;
    bool MirrorX() override;
    // A solid hatch and its outline.
    bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    struct DrawnCorner {
        std::int32_t id;
        double x;
    };
    void NoteCourse();
    bool RunsRightwards() const;
    bool LeadEndsToGround(const c_RuMnPrElementArray* context);
    void TakeSideWithParts(const std::vector<GroundPart>& parts);
    void KeepToOneSide(const std::vector<GroundPart>& parts);

    GroundSide m_side = GroundSide::Unknown;
    // Where the corners lay when the side was taken. They tell which way the line runs elsewhere: its ends
    // can change places, as those of the fill behind a wall, and it can be drawn outwards on both sides of a
    // road.
    std::vector<DrawnCorner> m_drawn;
    std::optional<std::vector<AcGePoint2dArray>> m_onSide;  // none: the whole polygon
};

// Closed with the topsoil, it follows that line on the way to its last point.
class c_RuMnPrDolzina : public c_RuMnPrKolicina {
public:
    explicit c_RuMnPrDolzina(const c_RuMnPrElemTipId& type = {})
        : c_RuMnPrKolicina(ElementKind::Length, type) {}
    // Of an element from an old file's list of lengths.
    explicit c_RuMnPrDolzina(const c_RuMnPrElement& element)
        : c_RuMnPrKolicina(ElementKind::Length, element) {}
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    int Calculate(const c_RuMnPrElementArray* context, bool force) override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
};

/*
 * Turns circle and arc elements into geometry: a database entity at the calculated place, a curve,
 * and an entity drawn through a view. A circle keeps a radius of its own and takes its centre from
 * its first point, while an arc is worked out anew from its three points on every call. Both
 * depend on the element having been evaluated: before that the getters return null and the drawing
 * methods return false.
 */
#include "xsection/elements/RoundElements.h"

#include "platform/database/entities/Curves.h"
#include "xsection/elements/ElementDrawing.h"

#include <numbers>

namespace {

std::unique_ptr<AcGeCurve2d> NewCircle(const AcGePoint2d& centre, double radius) {
    return std::make_unique<AcGeCircArc2d>(centre, radius, 0, 2 * std::numbers::pi);
}

// None when one of the three points is missing or not calculated, when the element itself isn't,
// or when no circle passes through the places.
std::optional<AcGeCircArc2d> ArcThrough(const c_RuMnPrElement& element) {
    AcGePoint2d places[3];
    for (int i = 0; i < 3; ++i) {
        const c_RuMnPrElemPoint* point = element.GetPointAt(i);
        if (!point || point->GetPosition(places[i]) != PointStatus::Calculated) return std::nullopt;
    }
    return element.IsCalculated() ? AcGeCircArc2d::through(places[0], places[1], places[2]) : std::nullopt;
}

// The host's arcs all run counter-clockwise.
std::unique_ptr<AcDbEntity> NewArcEntity(const AcGeCircArc2d& arc, const AcGePoint3d& centre) {
    // A clockwise arc has its ends swapped. One from (1, 0) through (0, -1) to (-1, 0) has the
    // angles 0 and pi; swapped, it runs from pi round to 0 and is still the lower half.
    double start = (arc.start() - arc.centre()).angle(), end = (arc.end() - arc.centre()).angle();
    if (arc.isClockWise()) std::swap(start, end);
    return std::make_unique<AcDbArc>(centre, arc.radius(), start, end);
}

}  // namespace

// --- Circle

std::unique_ptr<c_RuMnPrElement> c_RuMnPrElementCircle::Clone() const {
    return std::make_unique<c_RuMnPrElementCircle>(*this);
}

const AcGePoint2d* c_RuMnPrElementCircle::Centre() const {
    // Points into the first point, so it lasts no longer than that does.
    return IsCalculated() && GetFirstPoint() ? &GetFirstPoint()->GetPositionRef() : nullptr;
}

std::unique_ptr<AcDbEntity> c_RuMnPrElementCircle::GetPolyline() const {
    const AcGePoint2d* centre = Centre();
    return centre ? std::make_unique<AcDbCircle>(AcGePoint3d{centre->x, centre->y, 0}, m_radius) : nullptr;
}

std::unique_ptr<AcGeCurve2d> c_RuMnPrElementCircle::GetCurve2d() const {
    return Centre() ? NewCircle(*Centre(), m_radius) : nullptr;
}

bool c_RuMnPrElementCircle::CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const {
    const ElementDrawing target(*this, drawing, view);
    if (!target || !IsCalculated()) return false;
    // A radius of 0 adds nothing, yet counts as drawn.
    if (Centre() && m_radius > 0) target.Add(std::make_unique<AcDbCircle>(target.Shown(*Centre()), m_radius));
    return true;
}

bool c_RuMnPrElementCircle::Save(RecordWriter& out) const {
    if (!SaveWithKindVersion(out)) return false;
    out.Real(m_radius);
    return true;
}

bool c_RuMnPrElementCircle::Load(RecordReader& in) {
    LoadWithKindVersion(in);
    // Read in the order in which Save writes: the common part, then the radius.
    m_radius = in.Real();
    return in.Ok();
}

// --- Arc

std::unique_ptr<c_RuMnPrElement> c_RuMnPrElementArc::Clone() const {
    return std::make_unique<c_RuMnPrElementArc>(*this);
}

std::unique_ptr<AcDbEntity> c_RuMnPrElementArc::GetPolyline() const {
    return NewArcThrough(*this);
}

std::unique_ptr<AcGeCurve2d> c_RuMnPrElementArc::GetCurve2d() const {
    const auto arc = ArcThrough(*this);
    return arc ? NewCircle(arc->centre(), arc->radius()) : nullptr;
}

std::unique_ptr<AcDbEntity> c_RuMnPrElementArc::NewArcThrough(const c_RuMnPrElement& element) {
    const auto arc = ArcThrough(element);
    return arc ? NewArcEntity(*arc, {arc->centre().x, arc->centre().y, 0}) : nullptr;
}

bool c_RuMnPrElementArc::DrawArcThrough(const c_RuMnPrElement& element, c_GraphicalInterface& drawing,
                                        const c_Transform2d& view) {
    const ElementDrawing target(element, drawing, view);
    if (!target || !element.IsCalculated()) return false;
    // Points on one line add nothing, and the result is still true.
    if (const auto arc = ArcThrough(element)) target.Add(NewArcEntity(*arc, target.Shown(arc->centre())));
    return true;
}

bool c_RuMnPrElementArc::Save(RecordWriter& out) const {
    return SaveWithKindVersion(out);
}

bool c_RuMnPrElementArc::Load(RecordReader& in) {
    return LoadWithKindVersion(in);
}

/*
 * Provides the lines of a section that don't come from ordinary constructed points: vertices given
 * as they are, a line at a distance from another element, and a straight without ends. The offset
 * finds its base by type, in the context while it is calculated and in the owner profile when it
 * is drawn, so the base must be calculated first. The construction line is kept as a base point
 * and a direction; its path and its drawing are cut from that when asked for. In files from before
 * element kinds had their own records, all three read just the base part.
 */
#include "xsection/elements/LineElements.h"

#include "host/geometry/CurveUtilities.h"
#include "platform/database/entities/Curves.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/elements/RoundElements.h"
#include "xsection/profile/Profile.h"

#include <algorithm>

namespace {

// A parallel that is nearer than this is the line itself.
constexpr double SmallestOffset = 0.0001;

// The stretch of a construction line that is drawn and that points can meet.
constexpr double XlineAhead = 5000;
// Together with the stretch ahead this makes a path of 5500 units, measured from the base point.
constexpr double XlineBehind = 500;

// None when the base has no curve. Of a parallel that falls apart, the first piece.
std::optional<AcGePoint2dArray> ParallelOf(const c_RuMnPrElement& base, double distance) {
    // The curve is asked for before the distance is looked at, so a base without one yields none
    // even for a distance of 0.
    const auto curve = base.GetCurve2d();
    if (!curve) return std::nullopt;
    AcGePoint2dArray points;
    base.GetPoints2d(points);
    if (std::abs(distance) < SmallestOffset) return points;

    // No parallel at all gives an empty array rather than none. MakePoints tells them apart: the
    // element counts as calculated without points in the first case, and as partly calculated in
    // the second.
    const auto parallels = OffsetCurve(*curve, distance);
    if (parallels.empty()) return AcGePoint2dArray();
    const AcGeCurve2d& parallel = *parallels.front();
    if (base.GetKind() != ElementKind::Arc) return VerticesOf(*NewAcDbPolylineFromCurve2d(parallel));
    // An arc's curve is its whole circle, and the offset needs three points on it.
    for (AcGePoint2d& point : points) point = parallel.closestPoint(point).point;
    return points;
}

// Narrows the stretch of start + t * step to where it lies between low and high.
void Clip(AcGeInterval& stretch, double start, double step, double low, double high) {
    // A line that runs along this axis lies between the limits as a whole or not at all. The empty
    // stretch {0, 0} can't grow again in a later call, since clipping only raises the lower end
    // and lowers the upper one.
    if (step == 0) {
        if (start < low || start > high) stretch = {0, 0};
        return;
    }
    // With a negative step the low limit is met last, hence the min and max. From start 2 with
    // step -0.5 and limits 0 and 10, a is 4 and b is -16, which leaves -16 to 4.
    const double a = (low - start) / step, b = (high - start) / step;
    stretch = {std::max(stretch.lower, std::min(a, b)), std::min(stretch.upper, std::max(a, b))};
}

}  // namespace

// --- Fixed polyline

c_RuMnPrElementFixPoly::c_RuMnPrElementFixPoly(const c_RuMnPrElemTipId& type, AcGePoint2dArray vertices)
    : c_RuMnPrElement(ElementKind::FixedPolyline, type), m_vertices(std::move(vertices)) {
    SetCalcState(CalcState::Calculated);
}

c_RuMnPrElementFixPoly::c_RuMnPrElementFixPoly(const c_RuMnPrElemTipId& type, const AcDbPolyline& polyline)
    : c_RuMnPrElementFixPoly(type, VerticesOf(polyline)) {}

std::unique_ptr<c_RuMnPrElement> c_RuMnPrElementFixPoly::Clone() const {
    return std::make_unique<c_RuMnPrElementFixPoly>(*this);
}

// Appends to what the caller has collected already, and returns the number of vertices added.
int c_RuMnPrElementFixPoly::GetPoints2d(AcGePoint2dArray& points) const {
    points.insert(points.end(), m_vertices.begin(), m_vertices.end());
    return static_cast<int>(m_vertices.size());
}

// Mirrors about x = 0 and keeps the order of the vertices, so a line that ran to the right now
// runs to the left. False when there was nothing to mirror.
bool c_RuMnPrElementFixPoly::MirrorX() {
    for (AcGePoint2d& vertex : m_vertices) vertex.x = -vertex.x;
    return !m_vertices.empty();
}

bool c_RuMnPrElementFixPoly::Save(RecordWriter& out) const {
    return SaveWithKindVersion(out);
}

bool c_RuMnPrElementFixPoly::Load(RecordReader& in) {
    return LoadingHas(FileVersion::RecordsOfElementKinds) ? LoadWithKindVersion(in)
                                                          : c_RuMnPrElement::Load(in);
}

// --- Offset

c_RuMnPrElementOffset::c_RuMnPrElementOffset(const c_RuMnPrElemTipId& type, const c_RuMnPrElemTipId& baseType,
                                             double distance, OffsetMode mode)
    : c_RuMnPrElement(ElementKind::Offset, type), m_baseType(baseType), m_distance(distance), m_mode(mode) {}

std::unique_ptr<c_RuMnPrElement> c_RuMnPrElementOffset::Clone() const {
    return std::make_unique<c_RuMnPrElementOffset>(*this);
}

int c_RuMnPrElementOffset::Calculate(const c_RuMnPrElementArray* context, bool force) {
    if (IsCalculated() && !force) return 0;
    const c_RuMnPrElement* base = context ? context->FindElement(m_baseType) : nullptr;
    if (!base || !base->IsCalculated()) {
        // A base without any calculation state leaves this element not calculated. A missing base,
        // or one that has a state but isn't calculated, makes it partly calculated.
        SetCalcState(base && !base->HasCalcState() ? CalcState::NotCalculated : CalcState::PartlyCalculated);
        return 0;
    }
    // The fixed points of MakePoints count as given ones from the next calculation on, so a base
    // that has moved since doesn't take them along.
    return GetPointCount() > 0 ? CalculateGivenPoints(context) : MakePoints(*base);
}

int c_RuMnPrElementOffset::CalculateGivenPoints(const c_RuMnPrElementArray* context) {
    // The element counts as calculated even if some of its points fail. The result is the number
    // of points that became calculated in this call.
    SetCalcState(CalcState::Calculated);
    const PointContext pointContext{nullptr, this, context};
    int calculated = 0;
    for (const auto& point : GetActivePointArray())
        if (!point->IsCalculated() && point->Calculate(pointContext) == PointStatus::Calculated) ++calculated;
    return calculated;
}

int c_RuMnPrElementOffset::MakePoints(const c_RuMnPrElement& base) {
    std::optional<AcGePoint2dArray> places;
    if (m_mode == OffsetMode::Parallel) {
        places = ParallelOf(base, m_distance);
    } else if (m_mode == OffsetMode::Vertical || m_mode == OffsetMode::Horizontal) {
        // A base that reports no points leaves an empty list, not none, so the offset is
        // calculated but has no points. With a distance of -0.5, a vertical offset turns (3, 10)
        // into (3, 9.5).
        if (base.GetPoints2d(places.emplace()) == 0) places->clear();
        for (AcGePoint2d& place : *places) (m_mode == OffsetMode::Vertical ? place.y : place.x) += m_distance;
    }
    if (places) AddFixedPoints(*places);
    // No places are left when a parallel's base has no curve or when the mode is none of the
    // three, as a number read from a file may be.
    SetCalcState(places ? CalcState::Calculated : CalcState::PartlyCalculated);
    return GetPointCount();
}

// Calculate searches its context instead. Here there is none, so an element without an owner
// profile has no base, isn't a polyline and isn't drawn.
const c_RuMnPrElement* c_RuMnPrElementOffset::FindBaseInProfile() const {
    const c_RuMnPrProfil* profile = GetOwnerProfile();
    return profile ? profile->GetElements().FindElement(m_baseType) : nullptr;
}

bool c_RuMnPrElementOffset::IsPolyline() const {
    const c_RuMnPrElement* base = FindBaseInProfile();
    return base && base->GetKind() != ElementKind::Arc;
}

std::unique_ptr<AcDbEntity> c_RuMnPrElementOffset::GetPolyline() const {
    const c_RuMnPrElement* base = FindBaseInProfile();
    if (!base) return nullptr;
    return base->GetKind() == ElementKind::Arc ? c_RuMnPrElementArc::NewArcThrough(*this)
                                               : c_RuMnPrElement::GetPolyline();
}

bool c_RuMnPrElementOffset::CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const {
    const c_RuMnPrElement* base = FindBaseInProfile();
    if (!base) return false;
    return base->GetKind() == ElementKind::Arc ? c_RuMnPrElementArc::DrawArcThrough(*this, drawing, view)
                                               : c_RuMnPrElement::CreateDbEntity(drawing, view);
}

bool c_RuMnPrElementOffset::Save(RecordWriter& out) const {
    if (!SaveWithKindVersion(out)) return false;
    m_baseType.Write(out);
    out.Real(m_distance);
    out.Int32(static_cast<std::int32_t>(m_mode));
    return true;
}

bool c_RuMnPrElementOffset::Load(RecordReader& in) {
    if (!LoadingHas(FileVersion::RecordsOfElementKinds)) return c_RuMnPrElement::Load(in);
    LoadWithKindVersion(in);
    m_baseType.Read(in);
    m_distance = in.Real();
    m_mode = OffsetMode(in.Int32());
    return in.Ok();
}

// --- Construction line

c_RuMnPrElementXline::c_RuMnPrElementXline(const c_RuMnPrElemTipId& type, const AcGePoint3d& base,
                                           const AcGeVector3d& direction)
    : c_RuMnPrElement(ElementKind::ConstructionLine, type), m_base(base), m_direction(direction) {}

std::unique_ptr<c_RuMnPrElement> c_RuMnPrElementXline::Clone() const {
    return std::make_unique<c_RuMnPrElementXline>(*this);
}

// The height is dropped before the length is made 1, so distances along the line are measured in
// the plane of the section.
AcGeVector2d c_RuMnPrElementXline::UnitDirection() const {
    return AcGeVector2d{m_direction.x, m_direction.y}.normal();
}

// Runs from the far end ahead back to the one behind: base (10, 2) with direction (1, 0) gives
// (5010, 2), (10, 2) and (-490, 2). The result refers to the caller's buffer and holds only while
// that stays unchanged.
std::span<const AcGePoint2d> c_RuMnPrElementXline::GetPath(AcGePoint2dArray& buffer) const {
    const AcGePoint2d base = m_base.plan();
    const AcGeVector2d along = UnitDirection();
    buffer = {base + along * XlineAhead, base, base - along * XlineBehind};
    return buffer;
}

std::unique_ptr<AcDbEntity> c_RuMnPrElementXline::GetPolyline() const {
    const AcGeVector2d along = UnitDirection();
    return std::make_unique<AcDbXline>(m_base, AcGeVector3d{along.x, along.y, 0});
}

bool c_RuMnPrElementXline::GetBoundBlock(AcGeBoundBlock2d& bounds) const {
    bounds = {m_base.plan(), m_base.plan()};
    return true;
}

// Tests the endless line, not the stretch of GetPath, so a place 6000 ahead of the base still lies
// on it.
bool c_RuMnPrElementXline::IsPointOn(const AcGePoint2d& position) const {
    return AcGeLine2d(m_base.plan(), m_base.plan() + UnitDirection()).parameterOf(position).has_value();
}

// The direction must turn along with the base point, or a line that rises to the right would go on
// doing so in the mirrored section.
bool c_RuMnPrElementXline::MirrorX() {
    m_base.x = -m_base.x;
    m_direction.x = -m_direction.x;
    return true;
}

bool c_RuMnPrElementXline::CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const {
    const ElementDrawing target(*this, drawing, view);
    if (!target) return false;
    const c_RuMnPrProfil* profile = GetOwnerProfile();
    AcGeBoundBlock2d bounds;
    const AcGeVector2d along = UnitDirection();
    // Nothing to show isn't a failure: without a profile, bounds or a direction the result is true
    // and nothing is added.
    if (!profile || !profile->GetBoundBlock(bounds) || along == AcGeVector2d()) return true;

    // A tenth of the profile's size goes on each side, so bounds 20 wide and 5 high grow by 2 to
    // the left and right and by 0.5 above and below.
    const AcGeVector2d margin = (bounds.maxPoint() - bounds.minPoint()) * 0.1;
    AcGePoint2d low = bounds.minPoint() - margin, high = bounds.maxPoint() + margin;
    // The table begins at the horizon.
    if (const double horizon = profile->GetHorizonUnder(bounds); horizon > 0)
        low.y = std::max(low.y, horizon);
    const AcGePoint2d base = m_base.plan();
    // Holds distances from the base along the unit direction. For base (0, 100), direction (1, 0)
    // and a box of x -12 to 12 and y 98 to 103, the first clip leaves -12 to 12 and the second
    // changes nothing.
    AcGeInterval shown{-XlineBehind, XlineAhead};
    Clip(shown, base.x, along.x, low.x, high.x);
    Clip(shown, base.y, along.y, low.y, high.y);
    // Clipping leaves equal or crossed ends when the line misses the box.
    if (!(shown.lower < shown.upper)) return true;

    AcGePoint2dArray points{base + along * shown.upper, base + along * shown.lower};
    // The base becomes a vertex of its own where it lies strictly within the stretch. The points
    // run in the order of GetPath, from ahead to behind.
    if (shown.lower < 0 && shown.upper > 0) points.insert(points.begin() + 1, base);
    target.AddLine(std::move(points));
    return true;
}

bool c_RuMnPrElementXline::Save(RecordWriter& out) const {
    if (!SaveWithKindVersion(out)) return false;
    for (const double value : {m_base.x, m_base.y, m_base.z, m_direction.x, m_direction.y, m_direction.z})
        out.Real(value);
    return true;
}

bool c_RuMnPrElementXline::Load(RecordReader& in) {
    if (!LoadingHas(FileVersion::RecordsOfElementKinds)) return c_RuMnPrElement::Load(in);
    LoadWithKindVersion(in);
    // Braces make the reads run from left to right, in the order that Save wrote them.
    m_base = {in.Real(), in.Real(), in.Real()};
    m_direction = {in.Real(), in.Real(), in.Real()};
    return in.Ok();
}

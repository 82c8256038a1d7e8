/*
 * Keeps the numbered points of an element in their order, has them calculated, and turns their
 * places into paths, curves, boxes and drawn lines. Points are referred to by number and not by
 * index, so inserting or replacing one leaves references to the others valid. Both put the state
 * back to not calculated, and Calculate then finds the places. GetPoints2d yields a count only
 * when each point has its place, and the paths, curves and drawings here are built on it. Save and
 * Load go through the same values in the same order.
 */
#include "xsection/elements/Element.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Extents2d.h"
#include "platform/database/entities/Polylines.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"

#include <algorithm>

namespace {

// From there on the version also tells where the element was put: each PlacePut has its own, and a second one
// for what was put in the ground.
enum ElementVersion : std::int32_t { WithCommands = 2, NumberedEndOfSlope = 3 };
// Rests on InGutter being the last place. A place added behind it must be named here instead, and
// one more place shifts the versions that stand for the ground.
constexpr std::int32_t PlacesPut = static_cast<std::int32_t>(PlacePut::InGutter) + 1;

// A place that comes back from the drawing, where coordinates run into millions, has lost its last digits.
constexpr AcGeTol PickTolerance{1e-6};

// The first of the calculated points that no later one beats.
template <typename Beats>
c_RuMnPrElemPoint* BestCalculated(const c_RuMnPrElement& element, c_RuMnPrPointReference* reference,
                                  Beats beats) {
    // Points without a place are passed over, so the result is null when none has been calculated.
    c_RuMnPrElemPoint* best = nullptr;
    for (const auto& point : element.GetActivePointArray())
        if (point->IsCalculated() && (!best || beats(point->GetPositionRef(), best->GetPositionRef())))
            best = point.get();
    // Also filled when nothing was found, then with NoPoint, so the caller doesn't go on with an
    // old reference.
    if (reference)
        *reference = element.GetPointReference(best ? best->GetId() : c_RuMnPrPointReference::NoPoint);
    return best;
}

// Sorts pointers and leaves the line's own order alone. New points get numbers above those
// present, so one inserted in the middle is visited after the points that were there before it.
template <typename Visit>
void VisitInIdOrder(const c_RuMnPrPointArray& points, Visit visit) {
    std::vector<c_RuMnPrElemPoint*> sorted;
    sorted.reserve(points.size());
    for (const auto& point : points) sorted.push_back(point.get());
    std::ranges::sort(sorted, {}, &c_RuMnPrElemPoint::GetId);
    for (c_RuMnPrElemPoint* point : sorted) visit(*point);
}

}  // namespace

c_RuMnPrElement::c_RuMnPrElement(ElementKind kind, const c_RuMnPrElemTipId& type)
    : c_RuMnBaseObject(ObjectType::ProfileElement), m_kind(kind), m_type(type) {}

// Everything is copied first, then the kind alone is changed.
c_RuMnPrElement::c_RuMnPrElement(ElementKind kind, const c_RuMnPrElement& other) : c_RuMnPrElement(other) {
    m_kind = kind;
}

// A derived class must override this, or its copy is cut down to the base and loses its own
// members and behaviour.
std::unique_ptr<c_RuMnPrElement> c_RuMnPrElement::Clone() const {
    return std::make_unique<c_RuMnPrElement>(*this);
}

std::unique_ptr<c_RuMnPrElement> c_RuMnPrElement::CreateCopy(const c_RuMnPrElement& element,
                                                             const c_RuMnBaseObject* owner) {
    // Through the virtual Clone, so the copy is of the same class as the element.
    auto copy = element.Clone();
    copy->SetOwnerProfile(owner);
    return copy;
}

c_RuMnPrElemTip* c_RuMnPrElement::GetElemTip() const {
    const auto* designObject = m_type.designObject.GetObjectPtr<SectionedRoute>();
    // Looked up on each call. Null when the design object isn't found or has no such type, so
    // callers must check.
    return designObject ? designObject->GetPrElemTipMap().FindById(m_type) : nullptr;
}

c_RuMnPrProfil* c_RuMnPrElement::GetOwnerProfile() const {
    return m_owner.GetObjectPtr<c_RuMnPrProfil>();
}

// --- Points

c_RuMnPrPointReference c_RuMnPrElement::AddPoint(std::unique_ptr<c_RuMnPrElemPoint> point) {
    return InsertPointAt(GetPointCount(), std::move(point));
}

c_RuMnPrPointReference c_RuMnPrElement::InsertPointAtStart(std::unique_ptr<c_RuMnPrElemPoint> point) {
    return InsertPointAt(0, std::move(point));
}

c_RuMnPrPointReference c_RuMnPrElement::InsertPointAt(int index, std::unique_ptr<c_RuMnPrElemPoint> point) {
    c_RuMnPrPointArray& points = ActivePoints();
    // Taken before the point goes in, from the numbers already there; whatever number the point
    // brought along is overwritten.
    const std::int32_t id = NextPointId();
    point->SetId(id);
    // An index below 0 means the start, one beyond the count the end.
    points.emplace(points.begin() + std::clamp(index, 0, GetPointCount()), std::move(point));
    // Otherwise Calculate would return at once and the new point would stay without a place. The
    // others keep theirs unless the calculation is forced.
    m_state = CalcState::NotCalculated;
    return GetPointReference(id);
}

void c_RuMnPrElement::AddFixedPoints(std::span<const AcGePoint2d> places) {
    c_RuMnPrPointArray& points = ActivePoints();
    // Searched for once and then counted up: with 4 as the highest, three places get 5, 6 and 7.
    std::int32_t id = NextPointId();
    for (const AcGePoint2d& place : places)
        points.emplace_back(std::make_unique<c_RuMnPrElemPointFix>(place.x, place.y))->SetId(id++);
    m_state = CalcState::NotCalculated;
}

// One above the highest, 1 for an empty element. Gaps aren't filled: 1, 2, 5 give 6.
std::int32_t c_RuMnPrElement::NextPointId() const {
    std::int32_t highest = 0;
    for (const auto& point : GetActivePointArray()) highest = std::max(highest, point->GetId());
    return highest + 1;
}

c_RuMnPrPointReference c_RuMnPrElement::InsertPointBefore(const c_RuMnPrPointReference& place,
                                                          std::unique_ptr<c_RuMnPrElemPoint> point) {
    const int index = IndexOfId(place.pointId);
    // Where the place isn't found, the point is dropped and the reference returned is an empty
    // one.
    return index < 0 ? c_RuMnPrPointReference() : InsertPointAt(index, std::move(point));
}

c_RuMnPrPointReference c_RuMnPrElement::ReplacePoint(const c_RuMnPrPointReference& old,
                                                     std::unique_ptr<c_RuMnPrElemPoint> point) {
    const std::int32_t id = old.pointId;  // `old` may be a member of the point that goes
    const int index = IndexOfId(id);
    if (index < 0) return {};
    // The new point takes over number and index, so references to the old one now lead to it.
    point->SetId(id);
    ActivePoints()[index] = std::move(point);
    m_state = CalcState::NotCalculated;
    return GetPointReference(id);
}

// The others keep their numbers, but those behind it move down one index.
bool c_RuMnPrElement::RemovePoint(const c_RuMnPrPointReference& reference) {
    const int index = IndexOfId(reference.pointId);
    if (index >= 0) ActivePoints().erase(ActivePoints().begin() + index);
    return index >= 0;
}

c_RuMnPrElemPoint* c_RuMnPrElement::GetPointAt(int index) const {
    return index >= 0 && index < GetPointCount() ? GetActivePointArray()[index].get() : nullptr;
}

int c_RuMnPrElement::IndexOfId(std::int32_t id) const {
    const c_RuMnPrPointArray& points = GetActivePointArray();
    const int count = static_cast<int>(points.size());
    // Most points stand where they were appended.
    if (id >= 1 && id <= count && points[id - 1]->GetId() == id) return id - 1;
    // The rest were inserted elsewhere or moved by a removal. With numbers 1, 2, 4, 3 the guess
    // for 3 meets 4 at index 2, and the search finds it at index 3.
    for (int i = 0; i < count; ++i)
        if (points[i]->GetId() == id) return i;
    return -1;
}

c_RuMnPrPointReference c_RuMnPrElement::GetPointReferenceAt(int index) const {
    const c_RuMnPrElemPoint* point = GetPointAt(index);
    return GetPointReference(point ? point->GetId() : c_RuMnPrPointReference::NoPoint);
}

// Of several equally far right the last wins: x of 0, 5, 5 gives the third point.
c_RuMnPrElemPoint* c_RuMnPrElement::GetRightmostPoint(c_RuMnPrPointReference* reference) const {
    return BestCalculated(*this, reference,
                          [](const AcGePoint2d& a, const AcGePoint2d& b) { return a.x >= b.x; });
}

// Here the first of equals wins: x of 0, 0, 5 gives the first point.
c_RuMnPrElemPoint* c_RuMnPrElement::GetLeftmostPoint(c_RuMnPrPointReference* reference) const {
    return BestCalculated(*this, reference,
                          [](const AcGePoint2d& a, const AcGePoint2d& b) { return a.x < b.x; });
}

// Of points equally near the first is taken; null when none is calculated.
c_RuMnPrElemPoint* c_RuMnPrElement::FindNearestPoint(const AcGePoint2d& position) const {
    return BestCalculated(*this, nullptr, [&](const AcGePoint2d& a, const AcGePoint2d& b) {
        return a.distanceTo(position) < b.distanceTo(position);
    });
}

// Until a lane or a widening begins, its inner border lies on the road's edge. What is built there belongs to
// the edge: the point nearest to an end of the line.
bool c_RuMnPrElement::FindPointAt(const AcGePoint2d& position, c_RuMnPrPointReference& reference) const {
    const c_RuMnPrPointArray& points = GetActivePointArray();
    const auto isThere = [&](const auto& point) {
        return point->IsCalculated() && point->GetPositionRef().isEqualTo(position, PickTolerance);
    };
    const auto first = std::find_if(points.begin(), points.end(), isThere);
    if (first == points.end()) return false;
    const auto last = std::find_if(points.rbegin(), points.rend(), isThere);
    // Steps from the start against steps from the end. Of seven points, hits at index 1 and 4 are
    // 1 and 2 steps away, so the first is taken; hits at 3 and 5 are 3 and 1 away, so the last. A
    // tie goes to the start.
    const bool isNearStart = first - points.begin() <= last - points.rbegin();
    reference = GetPointReference((isNearStart ? *first : *last)->GetId());
    return true;
}

bool c_RuMnPrElement::HasSelectivePoints() const {
    return std::ranges::any_of(GetActivePointArray(), [](const auto& point) { return point->IsSelective(); });
}

bool c_RuMnPrElement::AddCommand(c_RuMnPrElementCommand command) {
    m_commands.push_back(std::move(command));
    return true;
}

bool c_RuMnPrElement::RemoveCommand(int index) {
    if (index < 0 || index >= std::ssize(m_commands)) return false;
    m_commands.erase(m_commands.begin() + index);
    return true;
}

// --- Evaluation

int c_RuMnPrElement::Calculate(const c_RuMnPrElementArray* context, bool force) {
    // Returns how many points got a place or moved by more than the tolerance. Points that failed
    // aren't counted; the state tells of them. Given elements are never calculated, not even by
    // force.
    if (IsGiven() || (IsCalculated() && !force)) return 0;

    const PointContext pointContext{nullptr, this, context};
    int changed = 0;
    bool hasFailed = false;
    const auto calculate = [&](c_RuMnPrElemPoint& point) {
        AcGePoint2d before;
        // Asked before the calculation, which overwrites the place that is compared below.
        const bool wasCalculated = point.GetPosition(before) == PointStatus::Calculated;
        // Without force a further call takes up just the points that still lack a place.
        if (wasCalculated && !force) return;
        point.SetFullCalculation(force);
        if (point.Calculate(pointContext) != PointStatus::Calculated)
            hasFailed = true;
        else if (!wasCalculated || !AreWithin(point.GetPositionRef(), before, PointTolerance))
            ++changed;
    };
    // The order matters where a point is laid out from another of this element, which must have
    // its place first.
    if (m_inIdOrder)
        VisitInIdOrder(GetActivePointArray(), calculate);
    else
        for (const auto& point : GetActivePointArray()) calculate(*point);

    m_state = hasFailed ? CalcState::PartlyCalculated : CalcState::Calculated;
    return changed;
}

void c_RuMnPrElement::ResetCalculated() {
    // Calculate passes over given elements, so their places would not come back.
    if (IsGiven()) return;
    for (const auto& point : m_points) point->ResetCalculated();
    for (const auto& point : m_evaluationPoints) point->ResetCalculated();
    m_state = CalcState::NotCalculated;
}

// --- Geometry

int c_RuMnPrElement::GetPoints2d(AcGePoint2dArray& points) const {
    // Adds to what the array holds. At a point without a place it returns 0 but leaves the earlier
    // ones in: if the third of three is missing, two places stay. So go by the count, not by the
    // array.
    if (!IsCalculated()) return 0;
    // Reserving exactly for each of many lines gathered in one array could make it move every
    // time; a filled one grows by itself.
    if (points.empty()) points.reserve(GetPointCount());
    for (const auto& point : GetActivePointArray()) {
        if (!point->IsCalculated()) return 0;
        points.push_back(point->GetPositionRef());
    }
    return GetPointCount();
}

std::span<const AcGePoint2d> c_RuMnPrElement::GetPath(AcGePoint2dArray& buffer) const {
    buffer.clear();
    const std::size_t count = GetPoints2d(buffer);
    // Looks into the buffer, so it holds until that is changed or goes. The count makes it empty
    // also when the buffer was partly filled.
    return {buffer.data(), count};
}

std::unique_ptr<AcDbEntity> c_RuMnPrElement::GetPolyline() const {
    AcGePoint2dArray points;
    return GetPoints2d(points) > 0 ? NewPolylineThrough(points) : nullptr;
}

bool c_RuMnPrElement::IsPolyline() const {
    using enum ElementKind;
    return m_kind != ConstructionLine && m_kind != Block && m_kind != Circle && m_kind != Arc;
}

std::unique_ptr<AcGeCurve2d> c_RuMnPrElement::GetCurve2d() const {
    AcGePoint2dArray points;
    return GetPoints2d(points) > 0 ? std::make_unique<AcGePolyline2d>(std::move(points)) : nullptr;
}

bool c_RuMnPrElement::GetBoundBlock(AcGeBoundBlock2d& bounds) const {
    // A curve can bulge beyond the points that define it, so its own box is taken.
    if (m_kind == ElementKind::Circle || m_kind == ElementKind::Arc) {
        const auto circle = GetCurve2d();
        if (circle) bounds = circle->boundBlock();
        return circle != nullptr;
    }
    const auto path = GetPath(PathBuffer());
    if (path.empty()) return false;
    // Emptied first, so that what the caller passed in doesn't widen the box. Without a path it
    // stays untouched.
    bounds = {};
    for (const AcGePoint2d& point : path) bounds.extend(point);
    return true;
}

bool c_RuMnPrElement::IsPointOn(const AcGePoint2d& position) const {
    const auto curve = GetCurve2d();
    return curve && curve->parameterOf(position, PickTolerance);
}

bool c_RuMnPrElement::GetGeomExtents(c_Extents2d& extents) const {
    const auto entity = GetPolyline();
    const auto box = entity ? entity->geometricExtents() : std::nullopt;
    // The height of the box is dropped, and without a box the caller's extents stay as they were.
    if (box) extents = {box->min.x, box->min.y, box->max.x, box->max.y};
    return box.has_value();
}

bool c_RuMnPrElement::MirrorX() {
    // The points keep their order, so a line from x 1 to 4 then runs from -1 to -4.
    for (const auto& point : GetActivePointArray())
        point->SetPosition(-point->GetPositionRef().x, point->GetPositionRef().y);
    return false;
}

// --- Drawing

bool c_RuMnPrElement::CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const {
    const ElementDrawing target(*this, drawing, view);
    // From here on the result is true, even if a point lacks its place and no line is added.
    if (!target || !IsCalculated()) return false;
    if (AcGePoint2dArray points; GetPoints2d(points) > 0) target.AddLine(std::move(points));
    return true;
}

bool c_RuMnPrElement::Draw(c_ObjectArxGraphInt& drawing, const AcGePoint2d& base,
                           const AcGeVector2d& direction) const {
    const c_RuMnPrElemTip* type = GetElemTip();
    if (!type) return false;
    // Comes before the points are counted, so the layer is there even when no line follows.
    drawing.EnsureLayer(type->layer, type->colour);
    AcGePoint2dArray points;
    if (GetPoints2d(points) < 2) return false;

    // Made one long, or the widths would be stretched by the direction's length. The section's x
    // goes along it and its y becomes the height: from base (100, 200) with direction (0, 3), the
    // point (2, 5) stands at (100, 202, 5).
    const AcGeVector2d across = direction.normal();
    AcGePoint3dArray standing;
    for (const AcGePoint2d& point : points)
        standing.push_back({base.x + across.x * point.x, base.y + across.y * point.x, point.y});
    AcDbObjectId id;
    return drawing.Add3dPolyline(id, standing, type->layer, ColourByLayer, 0, {});
}

// --- Records

bool c_RuMnPrElement::Save(RecordWriter& out) const {
    // Place and ground in one number: the places come first, then the same places once more for
    // the ground.
    const std::int32_t put = static_cast<std::int32_t>(m_placePut) + (m_isPutInGround ? PlacesPut : 0);
    // Load tells from a version below NumberedEndOfSlope that slopes are named in order. So such
    // an element is written with the former version, which has no room for the place.
    out.Int32(m_namesSlopesInOrder ? WithCommands : NumberedEndOfSlope + put);
    c_RuMnBaseObject::Save(out);
    out.Int32(static_cast<std::int32_t>(m_kind));
    m_type.Write(out);
    out.Int32(static_cast<std::int32_t>(m_state));
    m_owner.Save(out);
    m_template.Save(out);
    // These are the element's own points; the evaluation points don't go into the record.
    return m_points.Save(out) && m_commands.Save(out);
}

bool c_RuMnPrElement::Load(RecordReader& in) {
    const std::int32_t version = in.Int32();
    if (!c_RuMnBaseObject::Load(in)) return false;
    in.Int32();  // the kind, by which the reader has chosen this class
    m_type.Read(in);
    m_state = CalcState(in.Int32());
    m_owner.Load(in);
    m_template.Load(in);
    m_points.Load(in);
    // Not in the record, so those from before the reading would belong to another state of the
    // element.
    m_evaluationPoints.clear();
    m_commands.clear();
    // A record from before commands existed goes on differently here; its element is left with
    // none.
    if (version >= WithCommands) m_commands.Load(in);
    m_namesSlopesInOrder = version < NumberedEndOfSlope;
    constexpr std::int32_t Latest = NumberedEndOfSlope + 2 * PlacesPut - 1;
    // Former versions end up at 0, the first place and not in the ground; ones beyond the last at
    // the last. If there were four places, version 8 would give 5, which is place 1 in the ground.
    const std::int32_t put =
        std::clamp<std::int32_t>(version, NumberedEndOfSlope, Latest) - NumberedEndOfSlope;
    m_placePut = PlacePut(put % PlacesPut);
    m_isPutInGround = put >= PlacesPut;
    // Failures of the single parts aren't looked at above; the reader's state answers for them
    // together.
    return in.Ok();
}

bool c_RuMnPrElement::SaveWithKindVersion(RecordWriter& out) const {
    constexpr std::int32_t KindVersion = 1;
    out.Int32(KindVersion);
    // Named with its class to bypass the virtual call: an overriding Save that comes through here
    // would otherwise call itself without end.
    return c_RuMnPrElement::Save(out);
}

bool c_RuMnPrElement::LoadWithKindVersion(RecordReader& in) {
    // The kind's version, which must be taken off before the common record begins.
    in.Int32();
    return c_RuMnPrElement::Load(in);
}

AcGePoint2dArray PlacesOf(const c_RuMnPrElement& element) {
    AcGePoint2dArray places;
    // GetPoints2d may have left the places before the missing one, which would pass for a shorter
    // line.
    if (element.GetPoints2d(places) == 0) places.clear();
    return places;
}

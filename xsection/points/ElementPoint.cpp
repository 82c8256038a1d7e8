/*
 * Holds what the kinds of points share: finding the points and elements that a definition names,
 * passing on statuses, and the records in files. A point's Locate asks PointContext for its inputs
 * and takes its status from theirs when they can't be used, so inputs have to be calculated first.
 * On loading, the kind in front of a record chooses the class, Load reads the common head, and
 * LoadDefinition reads what belongs to the class. Saving writes the same fields in the same order.
 */
#include "xsection/points/ElementPoint.h"

#include "platform/os/System.h"
#include "xsection/elements/ElementArray.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/GlobalPoints.h"
#include "xsection/points/SectionPaths.h"

namespace {

// Records below version 2 hold no position; Load leaves it at (0, 0) for them.
enum PointVersion : std::int32_t { WithPosition = 2 };
constexpr std::size_t SmallestPointRecord = 24;

// A higher one in a file is damage, and would leave no room for the ids of new points.
constexpr std::int32_t HighestPointId = 1'000'000'000;

// Null for a number without a kind, such as 10, which LoadPoint turns into a failed record.
std::unique_ptr<c_RuMnPrElemPoint> NewPointOfKind(PointKind kind) {
    switch (kind) {
        case PointKind::Fixed:
            return std::make_unique<c_RuMnPrElemPointFix>();
        case PointKind::GlobalIntersection:
            return std::make_unique<c_RuMnPrElemPointGlIntersect>();
        case PointKind::Global:
            return std::make_unique<c_RuMnPrElemPointGlobal>();
        case PointKind::Intersection:
            return std::make_unique<c_RuMnPrElemPointIntersect>();
        case PointKind::Middle:
            return std::make_unique<c_RuMnPrElemPointMiddle>();
        case PointKind::SeparateXY:
            return std::make_unique<c_RuMnPrElemPointSeparateXY>();
        case PointKind::Vector:
            return std::make_unique<c_RuMnPrElemPointVector>();
        case PointKind::ElementIntersection:
            return std::make_unique<c_RuMnPrElemPointIntersectElements>();
        case PointKind::RayIntersection:
            return std::make_unique<c_RuMnPrElemPointIntersect_Vector>();
        case PointKind::Conditional:
            return std::make_unique<c_RuMnPrElemPointIf>();
    }
    return nullptr;
}

}  // namespace

const c_RuMnPrProfil* PointContext::GetProfile() const {
    // A profile that was given goes before the element's own. Null when there is neither a profile
    // nor an element.
    return profile || !element ? profile : element->GetOwnerProfile();
}

const c_RuMnPrElement* PointContext::FindElement(const c_RuMnPrElemTipId& type) const {
    return elements ? elements->FindFor(element, type) : nullptr;
}

const c_RuMnPrElemPoint* PointContext::FindPoint(const c_RuMnPrPointReference& reference) const {
    const c_RuMnPrElement* const holder = FindElement(reference.elementType);
    return holder ? holder->FindPointById(reference.pointId) : nullptr;
}

const c_RuMnPrElemPoint* PointContext::FindPointOrOwn(const c_RuMnPrPointReference& reference) const {
    // The listed elements go first. The point's own element is asked when the list has no such
    // element, or has one without this id.
    if (const c_RuMnPrElemPoint* point = FindPoint(reference)) return point;
    const bool isOwn = element && element->GetElemTipId() == reference.elementType;
    return isOwn ? element->FindPointById(reference.pointId) : nullptr;
}

PointState c_RuMnPrElemPoint::GetState() const {
    const DirectedPoint* const directed = DirectedPoint::Cast(this);
    return {m_position, directed ? directed->direction.vector : AcGeVector2d(), m_status};
}

void c_RuMnPrElemPoint::SetState(const PointState& state) {
    m_position = state.position;
    m_status = state.status;
    if (m_kind != PointKind::Vector && m_kind != PointKind::Intersection) return;
    c_RuMnPrPointDirection& direction = static_cast<DirectedPoint*>(this)->direction;
    // In Vector mode the vector is the definition itself, so a restored state must not overwrite
    // it. In the other modes it is a result, like the position.
    if (direction.mode != c_RuMnPrPointDirection::Mode::Vector) direction.vector = state.way;
}

PointStatus c_RuMnPrElemPoint::StatusOfInput(const c_RuMnPrElemPoint* input) {
    // Waiting is passed on as waiting. A missing input, or one with any other status, makes the
    // point fail.
    if (input && (input->IsCalculated() || input->m_status == PointStatus::NotCalculated))
        return input->m_status;
    return PointStatus::Failed;
}

PointStatus c_RuMnPrElemPoint::StatusOfInputs(const c_RuMnPrElemPoint* first,
                                              const c_RuMnPrElemPoint* second) {
    // A missing point fails at once, even when the other is only waiting. Otherwise the first that
    // isn't calculated decides: NotCalculated and Failed give NotCalculated, Calculated and Failed
    // give Failed.
    if (!first || !second) return PointStatus::Failed;
    return StatusOfInput(first->IsCalculated() ? second : first);
}

bool c_RuMnPrElemPoint::IsSamePosition(const c_RuMnPrElemPoint& a, const c_RuMnPrElemPoint& b,
                                       double tolerance) {
    return AreWithin(a.m_position, b.m_position, tolerance);
}

bool c_RuMnPrElemPoint::GetSourcePointReference(const c_RuMnPrElemPoint& point,
                                                c_RuMnPrPointReference& source) {
    const c_RuMnPrElemPoint* chosen = &point;
    // An alternative may be conditional again, so this goes down to a point of another kind or to
    // null, which Cast accepts.
    while (chosen && chosen->m_kind == PointKind::Conditional)
        chosen = static_cast<const c_RuMnPrElemPointIf*>(chosen)->GetValidAlternativePoint();
    const DirectedPoint* directed = DirectedPoint::Cast(chosen);
    // Without a base only the point id is cleared; the element type in the reference stays as the
    // caller had it.
    if (directed)
        source = directed->basePoint;
    else
        source.pointId = c_RuMnPrPointReference::NoPoint;
    return directed != nullptr;
}

bool c_RuMnPrElemPoint::Save(RecordWriter& out) const {
    out.Int32(GetClassVersion());
    out.Int32(PointVersion::WithPosition);
    out.Int32(static_cast<std::int32_t>(m_kind));
    out.Int32(static_cast<std::int32_t>(m_status));
    out.Int32(m_id);
    out.Real(m_position.x);
    out.Real(m_position.y);
    SaveDefinition(out);
    return true;
}

bool c_RuMnPrElemPoint::Load(RecordReader& in) {
    const std::int32_t classVersion = in.Int32();
    const std::int32_t version = in.Int32();
    in.Int32();  // the kind, by which the reader has chosen this class
    m_status = PointStatus(in.Int32());
    m_id = in.Int32();
    if (m_id > HighestPointId) in.Fail();
    // Braces make the two reads run from left to right, x before y; as arguments in round brackets
    // their order would be open.
    m_position = version >= PointVersion::WithPosition ? AcGePoint2d{in.Real(), in.Real()} : AcGePoint2d();
    LoadDefinition(in, classVersion);
    return in.Ok();
}

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointFix::Clone() const {
    return std::make_unique<c_RuMnPrElemPointFix>(*this);
}

void WriteVector(RecordWriter& out, const AcGeVector2d& vector) {
    out.Real(vector.x);
    out.Real(vector.y);
}

AcGeVector2d ReadVector(RecordReader& in) {
    return {in.Real(), in.Real()};
}

bool c_RuMnPrPointArray::Save(RecordWriter& out) const {
    out.List(*this, [&](const auto& point) { SavePoint(out, *point); });
    return true;
}

bool c_RuMnPrPointArray::Load(RecordReader& in) {
    // The smallest record is six Int32 numbers of four bytes, 24 in all: the kind in front, two
    // versions, the kind again, status and id. An array that can't be read whole is left empty.
    if (!in.List(*this, SmallestPointRecord, [&] { return LoadPoint(in); })) clear();
    return in.Ok();
}

void c_RuMnPrPointArray::SavePoint(RecordWriter& out, const c_RuMnPrElemPoint& point) {
    out.Int32(static_cast<std::int32_t>(point.GetKind()));
    point.Save(out);
}

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrPointArray::LoadPoint(RecordReader& in) {
    const RecordNesting nesting(in);
    auto point = NewPointOfKind(PointKind(in.Int32()));
    // A reader that had failed before gets no message, since the kind it gave means nothing.
    if (!point && in.Ok()) {
        WriteDebugText("c_RuMnPrPointArray: unknown version or kind\n");
        in.Fail();
    }
    // A point that was read only in part is destroyed here and doesn't reach the array.
    return point && point->Load(in) ? std::move(point) : nullptr;
}

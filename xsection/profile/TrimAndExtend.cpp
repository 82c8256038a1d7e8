#include "xsection/profile/TrimAndExtend.h"

#include "host/geometry/Point2d.h"
#include "platform/database/entities/Polylines.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"

#include <algorithm>
#include <optional>

namespace {

using End = c_RuMnPrElementCommand::End;
using Kind = c_RuMnPrElementCommand::Kind;

// An element's ends against one boundary.
class EndsEditor {
public:
    EndsEditor(c_RuMnPrElement& element, const c_RuMnPrElemTipId& boundaryType, const c_RuMnPrProfil& profile)
        : m_element(element),
          m_boundaryType(boundaryType),
          m_context{&profile, &element, &profile.GetElements()} {}

    bool Trim(End end, const AcDbPolyline& line, const AcDbEntity& boundary);
    bool Extend(End end, const AcDbPolyline& line);

private:
    bool Lengthen(End end, const AcGeVector2d& direction);
    std::unique_ptr<c_RuMnPrElemPoint> HitFrom(int index, const AcGeVector2d& direction) const;
    bool WaitsBoundaryForLine() const;
    void LetFeetStay(int first, int count, int kept) const;
    void RemovePoints(int first, int count);
    bool PutAt(End end, std::unique_ptr<c_RuMnPrElemPoint> point);
    bool IsBuiltOn(const c_RuMnPrPointReference& point) const;
    void LetAreasGoOn(const c_RuMnPrPointReference& from, const c_RuMnPrPointReference& to) const;

    c_RuMnPrElement& m_element;
    const c_RuMnPrElemTipId& m_boundaryType;
    PointContext m_context;
};

// Where a line is cut, in the piece between the vertices `piece` and `piece` + 1.
struct Cut {
    int piece;
    AcGePoint2d place;
};

// Where the line first crosses the boundary, seen from that end. A piece that merely stands on the boundary,
// with the end that it keeps, doesn't cross it there.
std::optional<Cut> FindCut(End end, const AcDbPolyline& line, const AcDbEntity& boundary) {
    constexpr double Apart = 0.001;
    const int pieces = line.numVerts() - 1;
    for (int i = 0; i < pieces; ++i) {
        const int piece = end == End::Last ? pieces - 1 - i : i;
        const AcGePoint2d from = line.pointAt(piece), to = line.pointAt(piece + 1);
        const auto wayFromKept = [&](const AcGePoint2d& place) {
            return place.distanceTo(end == End::Last ? from : to);
        };
        AcGePoint2dArray crossings = IntersectEntities(AcDbPolyline({{from}, {to}}), boundary, Extend::None);
        std::erase_if(crossings, [&](const AcGePoint2d& place) { return wayFromKept(place) < Apart; });
        if (!crossings.empty()) return Cut{piece, *std::ranges::max_element(crossings, {}, wayFromKept)};
    }
    return std::nullopt;
}

bool EndsEditor::Trim(End end, const AcDbPolyline& line, const AcDbEntity& boundary) {
    if (end != End::First && end != End::Last) return false;
    const std::optional<Cut> cut = FindCut(end, line, boundary);
    if (!cut) return false;

    const int kept = end == End::First ? cut->piece + 1 : cut->piece;
    const int lost = end == End::First ? cut->piece : cut->piece + 1;
    auto point = HitFrom(kept, line.pointAt(lost) - line.pointAt(kept));
    // From a vertex on the boundary the way ends at once, and on another way it may meet the boundary
    // earlier.
    if (!point || !AreWithin(point->GetPositionRef(), cut->place, PointTolerance) || WaitsBoundaryForLine())
        point = std::make_unique<c_RuMnPrElemPointFix>(cut->place.x, cut->place.y);
    const c_RuMnPrPointReference vertex = m_element.GetPointReferenceAt(lost);
    const int first = end == End::First ? 0 : lost;
    const int count = end == End::First ? kept : line.numVerts() - lost;
    LetFeetStay(first, count, kept);
    RemovePoints(first, count);
    if (!PutAt(end, std::move(point))) return false;
    // An area on the vertex goes with it to the cut, unless one was made on the cut itself.
    const int index = end == End::First ? 0 : m_element.GetPointCount() - 1;
    if (IsBuiltOn(vertex) && !IsBuiltOn(m_element.GetPointReferenceAt(index)))
        m_element.GetPointAt(index)->SetId(vertex.pointId);
    return true;
}

bool EndsEditor::Extend(End end, const AcDbPolyline& line) {
    const int last = line.numVerts() - 1;
    bool done = false;
    if (end == End::Last || end == End::Both)
        done = Lengthen(End::Last, line.pointAt(last) - line.pointAt(last - 1));
    if (end == End::First || end == End::Both) done = Lengthen(End::First, line.pointAt(0) - line.pointAt(1));
    return done;
}

bool EndsEditor::Lengthen(End end, const AcGeVector2d& direction) {
    const int index = end == End::First ? 0 : m_element.GetPointCount() - 1;
    auto hit = HitFrom(index, direction);
    // An element that was stored as it was extended would get one more point at each edit.
    if (hit && c_RuMnPrElemPoint::IsSamePosition(*hit, *m_element.GetPointAt(index), PointTolerance))
        return true;
    const c_RuMnPrPointReference corner = m_element.GetPointReferenceAt(index);
    if (!hit || !PutAt(end, std::move(hit))) return false;
    LetAreasGoOn(corner,
                 m_element.GetPointReferenceAt(end == End::First ? 0 : m_element.GetPointCount() - 1));
    return true;
}

// An area that has the corner where the line ended reaches to its new end. Both lie on one straight, so the
// area needs only that.
void EndsEditor::LetAreasGoOn(const c_RuMnPrPointReference& from, const c_RuMnPrPointReference& to) const {
    for (c_RuMnPrElement& area : m_context.elements->Items())
        for (int i = 0; area.GetKind() == ElementKind::Area && i < area.GetPointCount(); ++i)
            if (area.GetPointAt(i)->IsBasedOn(from))
                area.ReplacePoint(area.GetPointReferenceAt(i), std::make_unique<c_RuMnPrElemPointVector>(to));
}

// Null when the way from that point doesn't meet the boundary.
std::unique_ptr<c_RuMnPrElemPoint> EndsEditor::HitFrom(int index, const AcGeVector2d& direction) const {
    auto hit = std::make_unique<c_RuMnPrElemPointIntersect>(m_element.GetPointReferenceAt(index), direction.x,
                                                            direction.y, m_boundaryType);
    if (hit->Calculate(m_context) != PointStatus::Calculated) return nullptr;
    return hit;
}

// As a wall does that stands on it: neither would ever be calculated if the line ended at the wall by itself.
bool EndsEditor::WaitsBoundaryForLine() const {
    const c_RuMnPrElement& boundary = *m_context.elements->FindElement(m_boundaryType);
    return std::ranges::any_of(boundary.GetActivePointArray(), [&](const auto& point) {
        const auto* const foot = dynamic_cast<const c_RuMnPrElemPointIntersect*>(point.get());
        return foot && foot->elementTypes.Contains(m_element.GetElemTipId());
    });
}

// What stands on the line beside a corner that is cut off stays there, as the wall itself at which a sidewalk
// is trimmed: from now on it keeps its distance from the corner that is left.
void EndsEditor::LetFeetStay(int first, int count, int kept) const {
    const AcGePoint2d& base = m_element.GetPointAt(kept)->GetPositionRef();
    const auto isCutOff = [&](const c_RuMnPrPointReference& corner) {
        const int index = m_element.FindPointIndex(m_element.FindPointById(corner.pointId));
        return corner.elementType == m_element.GetElemTipId() && index >= first && index < first + count;
    };
    for (c_RuMnPrElement& other : m_context.elements->Items())
        for (int i = 0; &other != &m_element && i < other.GetPointCount(); ++i) {
            const auto* const foot = dynamic_cast<const c_RuMnPrElemPointIntersect*>(other.GetPointAt(i));
            if (!foot || (foot->reach != HitReach::Top && foot->reach != HitReach::Layer) ||
                !foot->IsCalculated() || foot->direction.vector.x == 0 || !isCutOff(foot->basePoint))
                continue;
            auto stays = std::make_unique<c_RuMnPrElemPointIntersect>(*foot);
            stays->basePoint = m_element.GetPointReferenceAt(kept);
            stays->SetDirection(foot->GetPositionRef() - base);
            other.ReplacePoint(other.GetPointReferenceAt(i), std::move(stays));
        }
}

// A point that was defined by one of those removed is fixed where it is: it would fail at the next
// evaluation, and take the whole element with it.
void EndsEditor::RemovePoints(int first, int count) {
    while (count-- > 0) m_element.RemovePoint(m_element.GetPointReferenceAt(first));
    for (int i = 0; i < m_element.GetPointCount(); ++i) {
        const c_RuMnPrElemPoint& point = *m_element.GetPointAt(i);
        if (point.Clone()->Calculate(m_context) == PointStatus::Calculated) continue;
        const AcGePoint2d position = point.GetPositionRef();
        m_element.ReplacePoint(m_element.GetPointReferenceAt(i),
                               std::make_unique<c_RuMnPrElemPointFix>(position.x, position.y));
    }
}

bool EndsEditor::PutAt(End end, std::unique_ptr<c_RuMnPrElemPoint> point) {
    m_element.InsertPointAt(end == End::First ? 0 : m_element.GetPointCount(), std::move(point));
    m_element.Calculate(m_context.elements, false);
    return m_element.IsCalculated();
}

// Whether another element is.
bool EndsEditor::IsBuiltOn(const c_RuMnPrPointReference& point) const {
    return std::ranges::any_of(m_context.elements->Items(), [&](const c_RuMnPrElement& other) {
        return &other != &m_element && std::ranges::any_of(other.GetActivePointArray(), [&](const auto& one) {
            return one->IsBasedOn(point);
        });
    });
}

}  // namespace

void CarryOut(const c_RuMnPrElementCommand& command, c_RuMnPrElement& element,
              const c_RuMnPrProfil& profile) {
    const std::unique_ptr<AcDbEntity> entity = element.GetPolyline();
    const auto* line = dynamic_cast<const AcDbPolyline*>(entity.get());
    if (!line || line->numVerts() < 2 || line->numVerts() != element.GetPointCount()) return;

    for (const c_RuMnPrElemTipId& type : command.boundaryTypes) {
        const c_RuMnPrElement* boundaryElement = profile.FindElement(type);
        const std::unique_ptr<AcDbEntity> boundary =
            boundaryElement ? boundaryElement->GetPolyline() : nullptr;
        if (!boundary) continue;
        EndsEditor ends(element, type, profile);
        if (command.kind == Kind::Trim && ends.Trim(command.end, *line, *boundary)) return;
        if (command.kind == Kind::Extend && ends.Extend(command.end, *line)) return;
        if (!element.IsCalculated()) return;
    }
}

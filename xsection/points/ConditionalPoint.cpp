#include "xsection/points/ConditionalPoint.h"

#include "model/records/RecordList.h"

#include <algorithm>
#include <optional>
#include <span>

namespace {

enum AlternativeVersion : std::int32_t { WithPostConditions = 2 };
enum ConditionalVersion : std::int32_t { WithReferencePoint = 2 };

}  // namespace

// --- Alternatives

c_RuMnPrElemPointIf_Alternative::c_RuMnPrElemPointIf_Alternative(
    std::unique_ptr<c_RuMnPrElemPoint> point, c_RuMnPrElemPointIf_ConditionArray preConditions,
    c_RuMnPrElemPointIf_ConditionArray postConditions)
    : point(std::move(point)),
      preConditions(std::move(preConditions)),
      postConditions(std::move(postConditions)) {}

bool c_RuMnPrElemPointIf_Alternative::Save(RecordWriter& out) const {
    out.Int32(AlternativeVersion::WithPostConditions);
    c_RuMnPrPointArray::SavePoint(out, *point);
    return preConditions.Save(out) && postConditions.Save(out);
}

bool c_RuMnPrElemPointIf_Alternative::Load(RecordReader& in) {
    const std::int32_t version = in.Int32();
    point = c_RuMnPrPointArray::LoadPoint(in);
    preConditions.Load(in);
    if (version >= AlternativeVersion::WithPostConditions) postConditions.Load(in);
    return in.Ok();
}

bool c_RuMnPrElemPointIf_AlternativeArray::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuMnPrElemPointIf_AlternativeArray::Load(RecordReader& in) {
    return LoadRecords(in, *this);
}

// --- The point

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointIf::Clone() const {
    auto copy = std::make_unique<c_RuMnPrElemPointIf>(*this);
    copy->m_isFullCalculation = true;
    return copy;
}

void c_RuMnPrElemPointIf::SetAlternatives(c_RuMnPrElemPointIf_AlternativeArray alternatives) {
    m_alternatives = std::move(alternatives);
    m_isFullCalculation = true;
    ResetCalculated();
}

c_RuMnPrElemPoint* c_RuMnPrElemPointIf::GetValidAlternativePoint() const {
    for (const c_RuMnPrElemPointIf_Alternative& alternative : m_alternatives)
        if (alternative.point->IsCalculated()) return alternative.point.get();
    return nullptr;
}

bool c_RuMnPrElemPointIf::IsBasedOn(const c_RuMnPrPointReference& reference) const {
    if (const c_RuMnPrElemPoint* valid = GetValidAlternativePoint()) return valid->IsBasedOn(reference);
    return std::ranges::any_of(
        m_alternatives, [&](const auto& alternative) { return alternative.point->IsBasedOn(reference); });
}

PointStatus c_RuMnPrElemPointIf::Locate(const PointContext& context) {
    ResetCalculated();
    for (const c_RuMnPrElemPointIf_Alternative& alternative : m_alternatives)
        alternative.point->ResetCalculated();
    std::span tried(m_alternatives);
    if (!m_isFullCalculation && !tried.empty()) tried = tried.last(1);

    const c_RuMnPrElemPoint* reference =
        m_referencePoint.IsEmpty() ? nullptr : context.FindPoint(m_referencePoint);
    std::optional<double> nearest;
    for (c_RuMnPrElemPointIf_Alternative& alternative : tried) {
        if (!Try(alternative, context)) continue;
        const AcGePoint2d& place = alternative.point->GetPositionRef();
        if (!reference) return PlaceAt(place);
        const double distance = place.distanceTo(reference->GetPositionRef());
        if (nearest && !(distance < *nearest)) continue;
        nearest = distance;
        SetPosition(place);
    }
    return nearest ? PointStatus::Calculated : GetStatus();
}

// The status follows each step at once: a post-condition that names this very point must find it calculated.
bool c_RuMnPrElemPointIf::Try(c_RuMnPrElemPointIf_Alternative& alternative, const PointContext& context) {
    const bool mayBeTried = alternative.preConditions.AllHold(context.profile);
    SetStatus(mayBeTried ? alternative.point->Calculate(context) : PointStatus::NotCalculated);
    if (IsCalculated() && !alternative.postConditions.AllHold(context.profile)) ResetCalculated();
    return IsCalculated();
}

std::int32_t c_RuMnPrElemPointIf::GetClassVersion() const {
    return ConditionalVersion::WithReferencePoint;
}

void c_RuMnPrElemPointIf::SaveDefinition(RecordWriter& out) const {
    m_alternatives.Save(out);
    m_referencePoint.Save(out);
}

void c_RuMnPrElemPointIf::LoadDefinition(RecordReader& in, std::int32_t version) {
    m_alternatives.Load(in);
    if (version >= ConditionalVersion::WithReferencePoint) m_referencePoint.Load(in);
}

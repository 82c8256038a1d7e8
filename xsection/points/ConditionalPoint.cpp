/*
 * Places a point by trying alternative definitions in list order, and saves and loads them. The
 * list is constant and shared between copies where possible, while each copy keeps the results by
 * index in m_tried. Locate runs Try for one alternative after another, and Try has
 * CalculateAlternative lend the shared point this copy's state for the calculation. A changed list
 * is therefore a new list, and it goes through Hold, which also decides whether copies may share
 * it.
 */
#include "xsection/points/ConditionalPoint.h"

#include "model/records/RecordList.h"

#include <algorithm>
#include <optional>

namespace {

enum AlternativeVersion : std::int32_t { WithPostConditions = 2 };
enum ConditionalVersion : std::int32_t { WithReferencePoint = 2 };

using SharedAlternatives = c_RuMnPrElemPointIf::SharedAlternatives;

SharedAlternatives Shared(c_RuMnPrElemPointIf_AlternativeArray alternatives) {
    return std::make_shared<const c_RuMnPrElemPointIf_AlternativeArray>(std::move(alternatives));
}

// Such a point keeps more of its last calculation than its state.
bool HoldsOtherPoints(const c_RuMnPrElemPointIf_Alternative& alternative) {
    // CalculateAlternative swaps only a PointState in and out. The points nested in these two
    // kinds have results beyond that, which copies sharing them would overwrite for each other.
    const PointKind kind = alternative.point->GetKind();
    return kind == PointKind::Conditional || kind == PointKind::SeparateXY;
}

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
    // A version 1 record has no post-conditions, and reading them would consume the data that
    // follows.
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

c_RuMnPrElemPointIf::c_RuMnPrElemPointIf(c_RuMnPrElemPointIf_AlternativeArray alternatives)
    : c_RuMnPrElemPoint(PointKind::Conditional) {
    Hold(Shared(std::move(alternatives)));
}

c_RuMnPrElemPointIf::c_RuMnPrElemPointIf(const SharedAlternatives& alternatives)
    : c_RuMnPrElemPoint(PointKind::Conditional) {
    Hold(alternatives);
}

// Where the list may not be shared, the copy gets a list of its own. The results come along, but
// m_isFullCalculation starts at its default, true.
c_RuMnPrElemPointIf::c_RuMnPrElemPointIf(const c_RuMnPrElemPointIf& other)
    : c_RuMnPrElemPoint(other),
      m_alternatives(other.m_mayShare ? other.m_alternatives : Shared(*other.m_alternatives)),
      m_tried(other.m_tried),
      m_referencePoint(other.m_referencePoint),
      m_isEvaluated(other.m_isEvaluated),
      m_mayShare(other.m_mayShare) {}

void c_RuMnPrElemPointIf::Hold(SharedAlternatives alternatives) {
    m_alternatives = std::move(alternatives);
    // Reads the member, since the parameter is empty after the move.
    m_mayShare = MayShare(*m_alternatives);
}

bool c_RuMnPrElemPointIf::MayShare(const c_RuMnPrElemPointIf_AlternativeArray& alternatives) {
    return std::ranges::none_of(alternatives, HoldsOtherPoints);
}

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointIf::Clone() const {
    return std::make_unique<c_RuMnPrElemPointIf>(*this);
}

void c_RuMnPrElemPointIf::SetAlternatives(c_RuMnPrElemPointIf_AlternativeArray alternatives) {
    Hold(Shared(std::move(alternatives)));
    // The kept states go by index and would be taken for those of the new alternatives. With
    // m_isEvaluated off as well, StateOf goes by the new points' own states.
    m_tried.clear();
    m_isEvaluated = false;
    m_isFullCalculation = true;
    ResetCalculated();
}

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointIf::CopyAlternativePoint(int index) const {
    auto point = (*m_alternatives)[index].point->Clone();
    point->SetState(StateOf(index));
    return point;
}

void c_RuMnPrElemPointIf::ReplaceAlternativePoint(int index, std::unique_ptr<c_RuMnPrElemPoint> point) {
    // Comes before the move, which empties `point`. An older entry in m_tried would otherwise
    // outrank the new point's state in StateOf.
    KeepState(index, point->GetState());
    // Other copies may hold the same list, so the change is made in a new one.
    c_RuMnPrElemPointIf_AlternativeArray alternatives = *m_alternatives;
    alternatives[index].point = std::move(point);
    Hold(Shared(std::move(alternatives)));
}

// Goes by list order, so with a reference point the position may come from a later alternative
// than this one.
int c_RuMnPrElemPointIf::FindValidAlternative() const {
    for (int i = 0; i < std::ssize(*m_alternatives); ++i)
        if (StateOf(i).status == PointStatus::Calculated) return i;
    return -1;
}

// The point belongs to the shared list and has its defined state; CopyAlternativePoint gives the
// one with the last result.
const c_RuMnPrElemPoint* c_RuMnPrElemPointIf::GetValidAlternativePoint() const {
    const int valid = FindValidAlternative();
    return valid < 0 ? nullptr : (*m_alternatives)[valid].point.get();
}

bool c_RuMnPrElemPointIf::IsBasedOn(const c_RuMnPrPointReference& reference) const {
    if (const c_RuMnPrElemPoint* valid = GetValidAlternativePoint()) return valid->IsBasedOn(reference);
    return std::ranges::any_of(
        *m_alternatives, [&](const auto& alternative) { return alternative.point->IsBasedOn(reference); });
}

PointStatus c_RuMnPrElemPointIf::Locate(const PointContext& context) {
    ResetCalculated();
    // Alternatives behind the first valid one aren't tried again, and mustn't still count as
    // calculated from an earlier run. Their positions stay.
    for (Tried& tried : m_tried) tried.state.status = PointStatus::NotCalculated;
    m_isEvaluated = true;

    const c_RuMnPrElemPoint* reference =
        m_referencePoint.IsEmpty() ? nullptr : context.FindPoint(m_referencePoint);
    std::optional<double> nearest;
    const int count = static_cast<int>(m_alternatives->size());
    // Of four alternatives, a calculation that isn't full tries only index 3. The max keeps the
    // start at 0 for an empty list, where the loop doesn't run.
    for (int i = m_isFullCalculation ? 0 : std::max(count - 1, 0); i < count; ++i) {
        if (!Try(i, context)) continue;
        const AcGePoint2d place = StateOf(i).position;
        if (!reference) return PlaceAt(place);
        const double distance = place.distanceTo(reference->GetPositionRef());
        // On a tie the earlier one stays: of the distances 5, 3 and 3 the second wins.
        if (nearest && !(distance < *nearest)) continue;
        nearest = distance;
        SetPosition(place);
    }
    // The last try may have failed after an earlier one was valid, so its status counts only if
    // none was.
    return nearest ? PointStatus::Calculated : GetStatus();
}

// The status follows each step at once: a post-condition that names this very point must find it calculated.
bool c_RuMnPrElemPointIf::Try(int index, const PointContext& context) {
    const c_RuMnPrElemPointIf_Alternative& alternative = (*m_alternatives)[index];
    const bool mayBeTried = alternative.preConditions.AllHold(context);
    SetStatus(mayBeTried ? CalculateAlternative(index, context) : PointStatus::NotCalculated);
    if (IsCalculated() && !alternative.postConditions.AllHold(context)) ResetCalculated();
    return IsCalculated();
}

// The shared point works for a moment with what this copy knows of it.
PointStatus c_RuMnPrElemPointIf::CalculateAlternative(int index, const PointContext& context) {
    c_RuMnPrElemPoint& point = *(*m_alternatives)[index].point;
    // The definition's own state is put back at the end, because copies without an entry in
    // m_tried read it through StateOf. Copies that share a list mustn't calculate on two threads
    // at once, as both would write to this point.
    const PointState defined = point.GetState();
    point.SetState(StateOf(index));
    const PointStatus status = point.Calculate(context);
    KeepState(index, point.GetState());
    point.SetState(defined);
    return status;
}

PointState c_RuMnPrElemPointIf::StateOf(int index) const {
    const auto found = std::ranges::find(m_tried, index, &Tried::alternative);
    if (found != m_tried.end()) return found->state;
    PointState state = (*m_alternatives)[index].point->GetState();
    // Once evaluated, an alternative without an entry hasn't been tried, whatever status its
    // definition came with.
    if (m_isEvaluated) state.status = PointStatus::NotCalculated;
    return state;
}

void c_RuMnPrElemPointIf::KeepState(int index, const PointState& state) {
    const auto found = std::ranges::find(m_tried, index, &Tried::alternative);
    if (found != m_tried.end())
        found->state = state;
    else
        m_tried.push_back({index, state});
}

std::int32_t c_RuMnPrElemPointIf::GetClassVersion() const {
    return ConditionalVersion::WithReferencePoint;
}

void c_RuMnPrElemPointIf::SaveDefinition(RecordWriter& out) const {
    c_RuMnPrElemPointIf_AlternativeArray alternatives = *m_alternatives;
    // Puts this copy's results into the points to be written, and leaves the shared ones
    // untouched.
    for (int i = 0; i < std::ssize(alternatives); ++i) alternatives[i].point = CopyAlternativePoint(i);
    alternatives.Save(out);
    m_referencePoint.Save(out);
}

// Doesn't clear m_tried as SetAlternatives does, so it expects a newly made point.
void c_RuMnPrElemPointIf::LoadDefinition(RecordReader& in, std::int32_t version) {
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    alternatives.Load(in);
    Hold(Shared(std::move(alternatives)));
    if (version >= ConditionalVersion::WithReferencePoint) m_referencePoint.Load(in);
}

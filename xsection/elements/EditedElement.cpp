#include "xsection/elements/EditedElement.h"

#include "xsection/elements/SameDefinition.h"
#include "xsection/points/StepHeading.h"

#include <algorithm>

namespace {

using Step = c_RuMnPrElemPointVector;

constexpr double Rounding = 1e-6;

bool AreSameWays(const Step& a, const Step& b) {
    if (a.direction.mode != b.direction.mode) return false;
    if (a.direction.mode != c_RuMnPrPointDirection::Mode::Vector)
        return a.direction.first == b.direction.first && a.direction.second == b.direction.second;
    return (a.direction.vector.normal() - b.direction.vector.normal()).length() < Rounding;
}

bool AreAsFar(const Step& a, const Step& b) {
    return a.distanceMode == b.distanceMode && std::abs(a.value - b.value) < Rounding && a.target == b.target;
}

void TakeDistance(Step& step, const Step& other) {
    step.distanceMode = other.distanceMode;
    step.value = other.value;
    step.target = other.target;
}

bool HaveSameNumbers(const c_RuMnPrPointArray& a, const c_RuMnPrPointArray& b) {
    const auto numberOf = [](const auto& point) { return point->GetId(); };
    return std::ranges::equal(a, b, {}, numberOf, numberOf);
}

bool AreSameLines(const c_RuMnPrPointArray& a, const c_RuMnPrPointArray& b) {
    return std::ranges::equal(
        a, b, [](const auto& one, const auto& other) { return HaveSameDefinition(*one, *other); });
}

Step* FindStep(const c_RuMnPrPointArray& points, std::int32_t id) {
    const auto found = std::ranges::find(points, id, [](const auto& point) { return point->GetId(); });
    return found == points.end() ? nullptr : dynamic_cast<Step*>(found->get());
}

// These two make the laid line differ from a measure that the user has given, which tells that it's his. This
// one leads as far to the right, but much steeper than anyone builds.
void LayAnotherWay(Step& laid) {
    const AcGeVector2d& way = laid.direction.vector;
    laid.SetDirection(way.x == 0 ? -way : AcGeVector2d(way.x, way.y + std::abs(way.x)));
}

// To the same place, since further corners count from there.
void MeasureOtherwise(Step& laid) {
    const auto run = RunOf(laid);
    const double share = laid.direction.vector.normal().x;
    if (laid.distanceMode == Step::DistanceMode::Length)
        laid.SetDeltaX(share < 0 ? -*run : *run);
    else if (run && share != 0)
        laid.SetLength(*run / share);
    else
        laid.distanceMode = Step::DistanceMode::None;
}

// What the user has left as it was laid becomes as it is laid now, in both. A corner that he has placed stays
// there when the one from which it counts goes to the other side, as a formation's break does with the cant.
void FollowStep(Step& own, Step& laid, const Step& now, const EditedElement::Given& given) {
    if (own.basePoint == laid.basePoint) own.basePoint = laid.basePoint = now.basePoint;
    if (given.way)
        own.direction = *given.way;
    else
        own.direction = laid.direction = now.direction;
    if (given.distance && given.baseMoved == 0) return;
    if (!given.distance)
        TakeDistance(own, now);
    else
        EndWhereItDid(own, given.baseMoved);
    TakeDistance(laid, now);
}

}  // namespace

// The straight piece of the laid line in which a corner was inserted.
struct EditedElement::Piece {
    std::int32_t from = 0, to = 0;  // its ends
    double run = 0;                 // to the right; 0 where it isn't known
    double fall = 0;                // rise over run
};

EditedElement::EditedElement(const c_RuMnPrElement& edited, const c_RuMnPrElement& laid)
    : c_RuMnPrElement(edited), m_laid(laid.GetActivePointArray()) {}

std::unique_ptr<c_RuMnPrElement> EditedElement::Clone() const {
    return std::make_unique<EditedElement>(*this);
}

void EditedElement::Follow(const c_RuMnPrElement& laid) {
    // A section's calculation may hold the line as it is drawn there.
    const auto* const drawn = dynamic_cast<const EditedElement*>(&laid);
    const c_RuMnPrPointArray& now = drawn ? drawn->m_laid : laid.GetActivePointArray();
    if (!HaveSameNumbers(m_laid, now)) return;

    m_edit = FindEdit();
    FollowFromEdit(now);
    ResetCalculated();
}

// Where it isn't as it last followed, the user has edited it again. A corner that had the way of the one on
// which it lies, and that he has left so, still follows that.
EditedElement::Edit EditedElement::FindEdit() const {
    Edit edit{GetActivePointArray(), m_laid};
    if (!HaveSameNumbers(edit.own, m_edit.own)) return edit;
    EditedElement followed(*this);
    followed.FollowFromEdit(m_laid);
    const c_RuMnPrPointArray& before = followed.GetActivePointArray();
    if (AreSameLines(edit.own, before)) return m_edit;
    const auto hadWayOfUnder = [&](const Step& laid) {
        const Step* const under = FindUnder(laid);
        const Step* const former = FindStep(before, laid.GetId());
        const Step* const formerUnder = under ? FindStep(before, under->GetId()) : nullptr;
        return former && formerUnder && AreSameWays(*former, *formerUnder);
    };
    for (const auto& point : edit.own) {
        auto* const own = dynamic_cast<Step*>(point.get());
        const Step* const laid = FindStep(m_laid, point->GetId());
        const Step* const former = FindStep(before, point->GetId());
        if (own && laid && former && AreSameWays(*own, *former) && hadWayOfUnder(*laid))
            own->direction = laid->direction;
    }
    return edit;
}

bool EditedElement::Edit::GivesWay(std::int32_t pointId) const {
    const Step *const step = FindStep(own, pointId), *const asLaid = FindStep(laid, pointId);
    return step && asLaid && !AreSameWays(*step, *asLaid);
}

void EditedElement::FollowFromEdit(const c_RuMnPrPointArray& now) {
    for (const auto& point : m_edit.own) ReplacePoint(GetPointReference(point->GetId()), point->Clone());
    m_laid = m_edit.laid;
    const auto piecesBefore = PiecesAtInserted();
    std::vector<Given> given(now.size());
    const auto stepsAt = [&](std::size_t i) {
        return std::tuple(dynamic_cast<Step*>(FindPointById(now[i]->GetId())),
                          dynamic_cast<Step*>(m_laid[i].get()), dynamic_cast<const Step*>(now[i].get()));
    };
    for (std::size_t i = 0; i < now.size(); ++i)
        if (const auto [own, former, next] = stepsAt(i); own && former && next)
            given[i] = FindGiven(*own, *former, *next, now);
    for (std::size_t i = 0; i < now.size(); ++i) {
        c_RuMnPrElemPoint* const own = FindPointById(now[i]->GetId());
        if (const auto [step, former, next] = stepsAt(i); step && former && next) {
            FollowStep(*step, *former, *next, given[i]);
        } else if (own && HaveSameDefinition(*own, *m_laid[i])) {
            ReplacePoint(GetPointReference(own->GetId()), now[i]->Clone());
            m_laid[i] = now[i];
        }
    }
    MoveInserted(piecesBefore);
}

// Several corners may lie in one place, as the edges of lane and widening do. They are one to the user: what
// he gives the first holds for those that lie on it, unless he has given them a way too.
EditedElement::Given EditedElement::FindGiven(const Step& own, const Step& laid, const Step& now,
                                              const c_RuMnPrPointArray& line) const {
    Given given;
    given.distance = !AreAsFar(own, laid);
    if (!AreSameWays(own, laid)) given.way = own.direction;
    std::size_t left = m_laid.size();  // in a damaged file they may lie on each other in a circle
    for (const Step* under = FindUnder(laid); under && left > 0; under = FindUnder(*under), --left) {
        const auto* const ownUnder = dynamic_cast<const Step*>(FindPointById(under->GetId()));
        const Step* const laidUnder = FindStep(line, under->GetId());
        if (!ownUnder || !laidUnder) break;
        given.distance = given.distance || !AreAsFar(*ownUnder, *under);
        if (!given.way && !AreSameWays(*ownUnder, *under) && AreSameWays(*laidUnder, now))
            given.way = ownUnder->direction;
    }

    const Step *const base = FindBase(m_laid, laid), *const baseNow = FindBase(line, laid);
    const double from = base ? RunOf(*base).value_or(0) : 0, to = baseNow ? RunOf(*baseNow).value_or(0) : 0;
    if (from * to < 0) given.baseMoved = to - from;
    return given;
}

// The corner on which that one was laid; null where it has a place of its own.
const Step* EditedElement::FindUnder(const Step& laid) const {
    return std::abs(RunOf(laid).value_or(1)) < Rounding ? FindBase(m_laid, laid) : nullptr;
}

const Step* EditedElement::FindBase(const c_RuMnPrPointArray& line, const Step& step) const {
    return step.basePoint.elementType == GetElemTipId() ? FindStep(line, step.basePoint.pointId) : nullptr;
}

bool EditedElement::IsInserted(int index) const {
    return std::ranges::none_of(
        m_laid, [id = GetPointAt(index)->GetId()](const auto& point) { return point->GetId() == id; });
}

// One for each corner; none for those that were laid or lie beyond the line's ends.
std::vector<std::optional<EditedElement::Piece>> EditedElement::PiecesAtInserted() const {
    std::vector<std::optional<Piece>> pieces(GetPointCount());
    for (int i = 0; i < GetPointCount(); ++i) {
        if (!IsInserted(i)) continue;
        int before = i, after = i;
        while (before >= 0 && IsInserted(before)) --before;
        while (after < GetPointCount() && IsInserted(after)) ++after;
        if (before >= 0 && after < GetPointCount()) pieces[i] = FindPiece(before, after);
    }
    return pieces;
}

// Of the two corners one must be a step from the other.
std::optional<EditedElement::Piece> EditedElement::FindPiece(int from, int to) const {
    const std::int32_t first = GetPointAt(from)->GetId(), last = GetPointAt(to)->GetId();
    for (const auto& [start, end, sign] : {std::tuple(first, to, 1), {last, from, -1}}) {
        const auto* const step = dynamic_cast<const Step*>(GetPointAt(end));
        if (!step || step->basePoint.pointId != start ||
            step->direction.mode != c_RuMnPrPointDirection::Mode::Vector || step->direction.vector.x == 0)
            continue;
        return Piece{first, last, sign * RunOf(*step).value_or(0),
                     step->direction.vector.y / step->direction.vector.x};
    }
    return std::nullopt;
}

// They stay as high over or under the line, and as far from its nearer corner.
void EditedElement::MoveInserted(const std::vector<std::optional<Piece>>& piecesBefore) {
    const auto pieces = PiecesAtInserted();
    for (int i = 0; i < GetPointCount(); ++i) {
        auto* const step = dynamic_cast<Step*>(GetPointAt(i));
        if (!step || !pieces[i] || !piecesBefore[i] || step->basePoint.elementType != GetElemTipId())
            continue;
        const Piece &before = *piecesBefore[i], &now = *pieces[i];
        const bool isLength = step->distanceMode == Step::DistanceMode::Length;
        AcGeVector2d way = isLength ? step->direction.vector.normal() * step->value : step->direction.vector;
        way.y += (now.fall - before.fall) * way.x;
        const std::int32_t base = step->basePoint.pointId;
        if (isLength && before.run * now.run > 0 && (base == now.from || base == now.to)) {
            const double sign = base == now.from ? 1 : -1;
            const bool isNearerToOther = std::abs(way.x) > std::abs(before.run) / 2;
            const double wanted = way.x + (isNearerToOther ? sign * (now.run - before.run) : 0);
            const auto [low, high] = std::minmax({0.0, sign * now.run});
            way = way + AcGeVector2d(1, now.fall) * (std::clamp(wanted, low, high) - way.x);
        }
        step->SetDirection(way);
        if (isLength) step->SetLength(way.length());
    }
}

void EditedElement::GiveWay(std::int32_t pointId, const c_RuMnPrPointDirection& way) {
    for (const auto& point : m_edit.own)
        if (auto* const step = dynamic_cast<Step*>(point.get()); step && step->GetId() == pointId)
            step->direction = way;

    // As it was laid, it would count as not given, and so would what lies on it.
    Step given;
    given.direction = way;
    for (c_RuMnPrPointArray* const line : {&m_laid, &m_edit.laid})
        for (const auto& point : *line) {
            auto* const step = dynamic_cast<Step*>(point.get());
            const Step* const under = step ? FindUnder(*step) : nullptr;
            const bool isThere = step && (step->GetId() == pointId || (under && under->GetId() == pointId));
            if (isThere && AreSameWays(*step, given)) step->SetDirection(-way.vector);
        }
}

void EditedElement::HoldWay(std::int32_t pointId) {
    const auto take = [](Step& step, const Step& own) { step.direction = own.direction; };
    Hold(pointId, AreSameWays, take, LayAnotherWay);
}

void EditedElement::HoldDistance(std::int32_t pointId) {
    Hold(pointId, AreAsFar, TakeDistance, MeasureOtherwise);
}

void EditedElement::Hold(std::int32_t pointId, auto areSame, auto take, auto layOtherwise) {
    const auto* const own = dynamic_cast<const Step*>(FindPointById(pointId));
    if (!own) return;
    m_edit = FindEdit();
    if (Step* const edited = FindStep(m_edit.own, pointId)) take(*edited, *own);
    for (const c_RuMnPrPointArray* const line : {&m_laid, &m_edit.laid})
        if (Step* const laid = FindStep(*line, pointId); laid && areSame(*laid, *own)) layOtherwise(*laid);
}

bool EditedElement::HasOwnMeasures() const {
    return !std::ranges::equal(GetActivePointArray(), m_laid, [](const auto& own, const auto& laid) {
        return own->GetId() == laid->GetId() && HaveSameDefinition(*own, *laid);
    });
}

bool EditedElement::HasOwnFall(std::int32_t pointId) const {
    return FindEdit().GivesWay(pointId);
}

bool EditedElement::HasOwnDistance(std::int32_t pointId) const {
    const auto* const own = dynamic_cast<const Step*>(FindPointById(pointId));
    const Step* const laid = FindStep(m_laid, pointId);
    return own && laid && !AreAsFar(*own, *laid);
}

bool EditedElement::Save(RecordWriter& out) const {
    return c_RuMnPrElement::Save(out) && m_laid.Save(out) && m_edit.own.Save(out) && m_edit.laid.Save(out);
}

bool EditedElement::Load(RecordReader& in) {
    if (!c_RuMnPrElement::Load(in) || !m_laid.Load(in)) return false;
    if (m_record == Record::WithEdit && !(m_edit.own.Load(in) && m_edit.laid.Load(in))) return false;
    if (!HaveSameNumbers(m_edit.laid, m_laid)) m_edit = {};
    return true;
}

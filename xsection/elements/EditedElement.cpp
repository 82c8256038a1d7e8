#include "xsection/elements/EditedElement.h"

#include "xsection/elements/SameDefinition.h"
#include "xsection/points/DirectedPoints.h"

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

// What the user has left as it was laid becomes as it is laid now, in both.
void FollowStep(Step& own, Step& laid, const Step& now) {
    if (own.basePoint == laid.basePoint) own.basePoint = laid.basePoint = now.basePoint;
    if (AreSameWays(own, laid)) own.direction = laid.direction = now.direction;
    if (AreAsFar(own, laid)) {
        TakeDistance(own, now);
        TakeDistance(laid, now);
    }
}

bool HaveSameNumbers(const c_RuMnPrPointArray& a, const c_RuMnPrPointArray& b) {
    const auto numberOf = [](const auto& point) { return point->GetId(); };
    return std::ranges::equal(a, b, {}, numberOf, numberOf);
}

const c_RuMnPrElemPoint* FindPoint(const c_RuMnPrPointArray& points, std::int32_t id) {
    const auto found = std::ranges::find(points, id, [](const auto& point) { return point->GetId(); });
    return found == points.end() ? nullptr : found->get();
}

// Rise over run of the piece between two corners, of which one is a step from the other.
std::optional<double> FallBetween(const c_RuMnPrElement& line, int from, int to) {
    for (const auto& [start, end] : {std::pair(from, to), {to, from}})
        if (const auto* const step = dynamic_cast<const Step*>(line.GetPointAt(end));
            step && step->basePoint.pointId == line.GetPointAt(start)->GetId() &&
            step->direction.mode == c_RuMnPrPointDirection::Mode::Vector && step->direction.vector.x != 0)
            return step->direction.vector.y / step->direction.vector.x;
    return std::nullopt;
}

}  // namespace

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

    const auto fallsBefore = FallsAtInserted();
    for (std::size_t i = 0; i < now.size(); ++i) {
        c_RuMnPrElemPoint* const own = FindPointById(now[i]->GetId());
        auto *const step = dynamic_cast<Step*>(own), *const former = dynamic_cast<Step*>(m_laid[i].get());
        const auto* const next = dynamic_cast<const Step*>(now[i].get());
        if (step && former && next) {
            FollowStep(*step, *former, *next);
        } else if (own && HaveSameDefinition(*own, *m_laid[i])) {
            ReplacePoint(GetPointReference(own->GetId()), now[i]->Clone());
            m_laid[i] = now[i];
        }
    }
    TurnInserted(fallsBefore);
    ResetCalculated();
}

bool EditedElement::IsInserted(int index) const {
    return !FindPoint(m_laid, GetPointAt(index)->GetId());
}

// Of the laid line around each inserted corner; none beyond its ends.
std::vector<std::optional<double>> EditedElement::FallsAtInserted() const {
    std::vector<std::optional<double>> falls(GetPointCount());
    for (int i = 0; i < GetPointCount(); ++i) {
        if (!IsInserted(i)) continue;
        int before = i, after = i;
        while (before >= 0 && IsInserted(before)) --before;
        while (after < GetPointCount() && IsInserted(after)) ++after;
        if (before >= 0 && after < GetPointCount()) falls[i] = FallBetween(*this, before, after);
    }
    return falls;
}

void EditedElement::TurnInserted(const std::vector<std::optional<double>>& fallsBefore) {
    const auto falls = FallsAtInserted();
    for (int i = 0; i < GetPointCount(); ++i) {
        auto* const step = dynamic_cast<Step*>(GetPointAt(i));
        if (!step || !falls[i] || !fallsBefore[i] || *falls[i] == *fallsBefore[i] ||
            step->basePoint.elementType != GetElemTipId())
            continue;
        const bool isLength = step->distanceMode == Step::DistanceMode::Length;
        AcGeVector2d way = isLength ? step->direction.vector.normal() * step->value : step->direction.vector;
        way.y += (*falls[i] - *fallsBefore[i]) * way.x;
        step->SetDirection(way);
        if (isLength) step->SetLength(way.length());
    }
}

bool EditedElement::HasOwnMeasures() const {
    return !std::ranges::equal(GetActivePointArray(), m_laid, [](const auto& own, const auto& laid) {
        return own->GetId() == laid->GetId() && HaveSameDefinition(*own, *laid);
    });
}

bool EditedElement::HasOwnFall(std::int32_t pointId) const {
    const auto* const own = dynamic_cast<const Step*>(FindPointById(pointId));
    const auto* const laid = dynamic_cast<const Step*>(FindPoint(m_laid, pointId));
    return own && laid && !AreSameWays(*own, *laid);
}

bool EditedElement::Save(RecordWriter& out) const {
    return c_RuMnPrElement::Save(out) && m_laid.Save(out);
}

bool EditedElement::Load(RecordReader& in) {
    return c_RuMnPrElement::Load(in) && m_laid.Load(in);
}

#include "xsedit/points/BoxCorners.h"

#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/TiedPoints.h"

#include <algorithm>
#include <ranges>

namespace {

bool IsWholeDecimetres(double length) {
    constexpr double Decimetre = 0.1;
    return std::abs(std::remainder(length, Decimetre)) <= SamePlace;
}

// Null for a corner that doesn't meet one line, or stand on it, because it was put there.
const c_RuMnPrElemPointIntersect* AsPutOnLine(const c_RuMnPrElemPoint* corner) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(corner);
    return met && met->elementTypes.size() == 1 && met->search == HitSearch::FirstListed ? met : nullptr;
}

// None where a corner has no place in this section.
std::optional<AcGePoint2dArray> OutlineOf(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    AcGePoint2dArray outline;
    for (const auto& corner : element.GetActivePointArray()) {
        if (!corner->IsCalculated()) corner->Calculate(&profile, &element, &profile.GetElements());
        if (!corner->IsCalculated()) return std::nullopt;
        outline.push_back(corner->GetPositionRef());
    }
    return outline;
}

// On which the corner is built or, where it stands on a line by itself, the one before.
int FindBaseIndex(const c_RuMnPrElement& element, int index, const c_RuMnPrPointReference& base) {
    return base.elementType == element.GetElemTipId()
               ? element.FindPointIndex(element.FindPointById(base.pointId))
               : index - 1;
}

bool IsCornerOfBox(const AcGeVector2d& there, const AcGeVector2d& on) {
    const auto [shorter, longer] = std::minmax({there.length(), on.length()});
    return shorter > SamePlace && IsWholeDecimetres(shorter) && IsWholeDecimetres(longer) &&
           std::abs(there.dot(on)) <= SamePlace * longer;
}

// The corners of an outline, and which of them lie on a line.
class Touching {
public:
    Touching(std::span<const AcGePoint2d> outline, const c_RuMnPrElement& line) : m_corners(outline) {
        if (AreWithin(outline.front(), outline.back(), SamePlace))
            m_corners = outline.first(outline.size() - 1);
        AcGePoint2dArray buffer;
        const SectionPath path = line.GetPath(buffer);
        for (const AcGePoint2d& corner : m_corners) m_areOn.push_back(IsOnPath(path, corner));
    }

    bool IsByChance() const {
        const auto count = std::ranges::count(m_areOn, true);
        return count > 0 && (count == 1 || IsMereBox()) && AnyIndex([&](std::size_t i) {
                   return m_areOn[i] && !m_areOn[Before(i)] && !m_areOn[After(i)] && IsOfBox(i);
               });
    }

private:
    bool IsMereBox() const {
        return m_corners.size() == 4 && !AnyIndex([&](std::size_t i) { return !IsOfBox(i); });
    }
    bool IsOfBox(std::size_t i) const {
        return IsCornerOfBox(m_corners[i] - m_corners[Before(i)], m_corners[After(i)] - m_corners[i]);
    }
    bool AnyIndex(const auto& holds) const {
        return std::ranges::any_of(std::views::iota(std::size_t{0}, m_corners.size()), holds);
    }
    std::size_t Before(std::size_t i) const { return (i + m_corners.size() - 1) % m_corners.size(); }
    std::size_t After(std::size_t i) const { return (i + 1) % m_corners.size(); }

    std::span<const AcGePoint2d> m_corners;
    std::vector<bool> m_areOn;
};

// Whether all corners are steps that go back to a free one, but for that which touches a line.
bool HangsOnNothingElse(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile, int touching) {
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(element.GetPointAt(i));
        const bool isOwn = step && step->basePoint.elementType == element.GetElemTipId();
        if (i != touching && !isOwn && !(i == 0 && step && IsFreeCorner(profile, *step))) return false;
    }
    return true;
}

// With that corner, on which those before it are built from then on. False where the line has no top there.
bool StandOnLine(c_RuMnPrElement& element, const c_RuMnPrProfil& profile, const AcGePoint2dArray& outline,
                 int index) {
    auto foot = MakeCornerOnLine(profile, outline[index], &element);
    if (!foot) return false;
    element.ReplacePoint(element.GetPointReferenceAt(index), std::move(foot));
    for (int i = index - 1; i >= 0; --i) {
        const BasePoint next{element.GetPointReferenceAt(i + 1), outline[i + 1]};
        element.ReplacePoint(element.GetPointReferenceAt(i), next.StepTo(outline[i]));
    }
    return true;
}

bool IsPutOnPointOfOther(const c_RuMnPrElement& element, int index) {
    const c_RuMnPrPointReference below = FindPointBelow(*element.GetPointAt(index));
    return !below.IsEmpty() && below.elementType != element.GetElemTipId();
}

// The last side of a lining may be left out. A ditch ends far from where it begins.
bool EnclosesBody(const AcGePoint2dArray& outline) {
    return outline.size() > 2 && outline.back().distanceTo(outline.front()) <
                                     outline.back().distanceTo(outline[outline.size() - 2]);
}

// Null for a corner that wasn't put at a place. A step whose length the user has typed keeps its base: its
// direction is that of a slope, and not as long.
const c_RuMnPrElemPointVector* AsPutFreely(const c_RuMnPrElemPoint* corner) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(corner);
    return step && step->distanceMode == c_RuMnPrElemPointVector::DistanceMode::Length &&
                   std::abs(step->direction.vector.length() - step->value) < PointTolerance
               ? step
               : nullptr;
}

// With which a free corner goes, over others between them: one of the element, or itself where it is built on
// what lies outside.
int FindCarrier(const c_RuMnPrElement& element, int index) {
    for (int steps = 0; steps < element.GetPointCount(); ++steps) {
        const auto* const step = AsPutFreely(element.GetPointAt(index));
        if (!step || step->basePoint.elementType != element.GetElemTipId()) break;
        index = element.FindPointIndex(element.FindPointById(step->basePoint.pointId));
    }
    return index;
}

}  // namespace

bool TouchesWithBox(std::span<const AcGePoint2d> outline, const c_RuMnPrProfil& profile,
                    const c_RuMnPrElemTipId& line) {
    const c_RuMnPrElement* const touched = profile.FindElement(line);
    return touched && touched != profile.FindElementByName("ZEMIN") && !outline.empty() &&
           Touching(outline, *touched).IsByChance();
}

void LetBoxesKeepTheirShape(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto outline = OutlineOf(element, profile);
    for (int i = 0; outline && i < element.GetPointCount(); ++i) {
        const auto* const corner = AsPutOnLine(element.GetPointAt(i));
        const int base = corner ? FindBaseIndex(element, i, corner->basePoint) : -1;
        if (base < 0 || !TouchesWithBox(*outline, profile, corner->elementTypes.front())) continue;
        if (HangsOnNothingElse(element, profile, i) && StandOnLine(element, profile, *outline, i)) continue;
        const BasePoint from{element.GetPointReferenceAt(base), (*outline)[base]};
        element.ReplacePoint(element.GetPointReferenceAt(i), from.StepTo((*outline)[i]));
    }
}

void HangOnNearestCorners(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto outline = OutlineOf(element, profile);
    if (!outline || !EnclosesBody(*outline)) return;
    std::vector<BasePoint> tied;
    for (int i = 0; i < element.GetPointCount(); ++i)
        if (IsPutOnPointOfOther(element, i)) tied.push_back({element.GetPointReferenceAt(i), (*outline)[i]});
    if (tied.size() < 2) return;

    for (int i = 0; i < element.GetPointCount(); ++i) {
        const int carrier = FindCarrier(element, i);
        const bool isFree =
            AsPutFreely(element.GetPointAt(i)) &&
            (IsPutOnPointOfOther(element, carrier) || IsFreeCorner(profile, *element.GetPointAt(carrier)));
        const AcGePoint2d& place = (*outline)[i];
        const BasePoint& nearest = std::ranges::min(
            tied, {}, [&](const BasePoint& corner) { return place.distanceTo(corner.position); });
        if (isFree && element.GetPointReferenceAt(carrier) != nearest.reference)
            element.ReplacePoint(element.GetPointReferenceAt(i), nearest.StepTo(place));
    }
}

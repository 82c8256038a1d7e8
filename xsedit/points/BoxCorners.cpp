#include "xsedit/points/BoxCorners.h"

#include "xsection/points/SectionPaths.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/Profile.h"
#include "xsedit/points/TiedPoints.h"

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

}  // namespace

bool TouchesWithBox(std::span<const AcGePoint2d> outline, const c_RuMnPrProfil& profile,
                    const c_RuMnPrElemTipId& line) {
    const c_RuMnPrElement* const touched = profile.FindElement(line);
    if (!touched || touched == profile.FindElementByName("ZEMIN") || outline.empty()) return false;
    const bool isClosed = AreWithin(outline.front(), outline.back(), SamePlace);
    const std::size_t count = outline.size() - isClosed;
    AcGePoint2dArray buffer;
    const SectionPath path = touched->GetPath(buffer);
    for (std::size_t i = 0; i < count; ++i) {
        const AcGePoint2d &corner = outline[i], &before = outline[(i + count - 1) % count],
                          &after = outline[(i + 1) % count];
        if (IsCornerOfBox(corner - before, after - corner) && IsOnPath(path, corner) &&
            !IsOnPath(path, before) && !IsOnPath(path, after))
            return true;
    }
    return false;
}

void LetBoxesKeepTheirShape(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto outline = OutlineOf(element, profile);
    for (int i = 0; outline && i < element.GetPointCount(); ++i) {
        const auto* const corner = AsPutOnLine(element.GetPointAt(i));
        const int base = corner ? FindBaseIndex(element, i, corner->basePoint) : -1;
        if (base < 0 || !TouchesWithBox(*outline, profile, corner->elementTypes.front())) continue;
        const BasePoint from{element.GetPointReferenceAt(base), (*outline)[base]};
        const auto kept = element.ReplacePoint(element.GetPointReferenceAt(i), from.StepTo((*outline)[i]));
        element.FindPointById(kept.pointId)->Calculate(&profile, &element, &profile.GetElements());
    }
}

#include "platform/database/Entity.h"
#include "platform/geometry/CurveOperations.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr double TwoPi = 2 * std::numbers::pi;
constexpr AcGeTol Tolerance{1e-6, 1e-6};

// The piece with which a curve begins or ends.
const AcGeCurve2d* EndPiece(const AcGeCurve2d& curve, bool atStart) {
    if (curve.kind() != AcGeCurve2d::Kind::Composite) return &curve;
    const auto& pieces = static_cast<const AcGeCompositeCurve2d&>(curve).pieces();
    const auto hasLength = [](const auto& piece) { return piece->length() > 0; };
    if (atStart) {
        const auto found = std::find_if(pieces.begin(), pieces.end(), hasLength);
        return found == pieces.end() ? nullptr : EndPiece(**found, atStart);
    }
    const auto found = std::find_if(pieces.rbegin(), pieces.rend(), hasLength);
    return found == pieces.rend() ? nullptr : EndPiece(**found, atStart);
}

// How the curve goes on beyond one of its ends, away from it; null when it has no such end.
std::unique_ptr<AcGeCurve2d> Continuation(const AcGeCurve2d& curve, bool atStart) {
    const auto start = curve.startPoint(), end = curve.endPoint();
    if (!(atStart ? start : end) || (start && end && start->isEqualTo(*end, Tolerance))) return nullptr;
    const AcGeCurve2d* const piece = EndPiece(curve, atStart);
    if (!piece) return nullptr;
    if (piece->kind() == AcGeCurve2d::Kind::Arc) {
        const auto& arc = static_cast<const AcGeCircArc2d&>(*piece);
        const double rest = std::copysign(TwoPi, arc.sweep()) - arc.sweep();
        return atStart ? std::make_unique<AcGeCircArc2d>(arc.centre(), arc.radius(), arc.startAngle(), -rest)
                       : std::make_unique<AcGeCircArc2d>(arc.centre(), arc.radius(), arc.endAngle(), rest);
    }
    const AcGeInterval interval = piece->interval();
    const AcGeVector2d travel = piece->derivativeAt(atStart ? interval.lower : interval.upper);
    const AcGePoint2d from = atStart ? *start : *end;
    return std::make_unique<AcGeRay2d>(from, atStart ? from - travel : from + travel);
}

// A curve with what goes on before and after it, in the order of travel. Only the middle one is always there.
struct Stretch {
    std::unique_ptr<AcGeCurve2d> before, curve, after;

    Stretch(std::unique_ptr<AcGeCurve2d> middle, bool extend) : curve(std::move(middle)) {
        if (!extend) return;
        after = Continuation(*curve, false);
        // A lone arc meets itself again: the rest of its circle is there once.
        if (curve->kind() != AcGeCurve2d::Kind::Arc) before = Continuation(*curve, true);
    }
};

// Adds the places where one part of the first curve meets the second, in order along that part.
void AddCrossings(const AcGeCurve2d* part, const Stretch& second, bool isBackwards,
                  AcGePoint2dArray& places) {
    if (!part) return;
    std::vector<CurveCrossing2d> crossings;
    for (const auto* other : {second.before.get(), second.curve.get(), second.after.get()}) {
        if (!other) continue;
        const auto found = Intersect(*part, *other, Tolerance);
        crossings.insert(crossings.end(), found.begin(), found.end());
    }
    std::sort(crossings.begin(), crossings.end(),
              [](const auto& a, const auto& b) { return a.first < b.first; });
    if (isBackwards) std::reverse(crossings.begin(), crossings.end());
    for (const CurveCrossing2d& crossing : crossings) {
        const auto isSame = [&](const AcGePoint2d& place) {
            return place.isEqualTo(crossing.point, Tolerance);
        };
        if (std::none_of(places.begin(), places.end(), isSame)) places.push_back(crossing.point);
    }
}

}  // namespace

AcGePoint2dArray IntersectEntities(const AcDbEntity& first, const AcDbEntity& second, Extend extend) {
    auto firstCurve = first.planCurve(), secondCurve = second.planCurve();
    if (!firstCurve || !secondCurve) return {};
    const Stretch along(std::move(firstCurve), extend == Extend::First || extend == Extend::Both);
    const Stretch across(std::move(secondCurve), extend == Extend::Second || extend == Extend::Both);
    AcGePoint2dArray places;
    AddCrossings(along.before.get(), across, true, places);
    AddCrossings(along.curve.get(), across, false, places);
    AddCrossings(along.after.get(), across, false, places);
    return places;
}

#include "platform/geometry/PieceContacts.h"

#include <algorithm>

std::optional<AcGeLineSeg2d> CommonTangent(const AcGeCircArc2d& first, const AcGeCircArc2d& second) {
    // How far to the left of the way along an arc its centre lies.
    const auto toCentre = [](const AcGeCircArc2d& arc) {
        return arc.isClockWise() ? -arc.radius() : arc.radius();
    };
    const AcGeVector2d way = second.centre() - first.centre();
    const double distance = way.length();
    const double aside = toCentre(second) - toCentre(first);
    if (distance <= CoordinateNoise || std::abs(aside) > distance + CoordinateNoise) return {};

    // Circles that touch up to rounding have a tangent without length.
    const double room = distance - std::abs(aside);
    const double length = room > CoordinateNoise ? std::sqrt(room * (distance + std::abs(aside))) : 0;
    const AcGeVector2d ahead = way.normal();
    const AcGeVector2d direction = (ahead * length + ahead.right() * aside).normal();
    const AcGeVector2d left = -direction.right();
    return AcGeLineSeg2d(first.centre() - left * toCentre(first), second.centre() - left * toCentre(second));
}

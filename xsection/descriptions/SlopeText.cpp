#include "xsection/descriptions/SlopeText.h"

#include "platform/os/Format.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"

#include <optional>

namespace {

// The direction in which the base of `to` was laid out from that of `from`, if it was.
std::optional<AcGeVector2d> GivenDirection(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& from,
                                           const c_RuMnPrElemPoint& to) {
    if (from.GetKind() != PointKind::Vector || to.GetKind() != PointKind::Vector) return std::nullopt;
    const DirectedPoint* laidOut =
        DirectedPoint::Cast(profile.FindPoint(DirectedPoint::Cast(&to)->basePoint));
    if (!laidOut || laidOut->basePoint != DirectedPoint::Cast(&from)->basePoint) return std::nullopt;
    return laidOut->direction.vector;
}

// With the decimals that it needs, up to three: a bank of 1:1.5 is none of 1:2.
std::string TermText(double term) {
    std::string text = FormatText("%.3lf", std::abs(term));
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

}  // namespace

std::string PercentText(const AcGeVector2d& line) {
    constexpr double VerticalSlope = 2.0;
    return FormatText("%.1lf%%", 100 * (line.x == 0 ? VerticalSlope : std::abs(line.y / line.x)));
}

std::string RatioText(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& first,
                      const c_RuMnPrElemPoint& second) {
    std::optional<AcGeVector2d> given = GivenDirection(profile, first, second);
    if (!given) given = GivenDirection(profile, second, first);
    if (given) return TermText(given->y) + ":" + TermText(given->x);

    const AcGeVector2d line = second.GetPositionRef() - first.GetPositionRef();
    return line.y == 0 ? "0:1" : FormatText("1:%.2lf", std::abs(line.x / line.y));
}

#include "alignment/curves/ClothoidMath.h"

#include "host/geometry/Arc2d.h"
#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/System.h"

#include <numbers>

using Math = c_RuMnKlotoidaMath;

namespace {

constexpr int NoPartialTransition = 50576;  // a text

// More than any search or series here needs; they end sooner unless they are given nonsense.
constexpr int MostSteps = 200;

// The point at `length` along a spiral that starts along the x axis with the given curvature, which grows by
// `growth` a metre. That is the integral of exp(i * direction), summed as a power series until its terms
// vanish; each term follows from the two before it.
AcGeVector2d SpiralPoint(double length, double curvature, double growth) {
    const double first = curvature * length, second = growth * length * length;
    AcGeVector2d before, term{1, 0}, sum = term;
    for (int n = 1; n < MostSteps; ++n) {
        const AcGeVector2d next = -(term * first + before * second).right() * (1.0 / n);
        sum = sum + next * (1.0 / (n + 1));
        before = term;
        term = next;
        if (term.dot(term) + before.dot(before) < 1e-36) break;
    }
    return sum * length;
}

// The centre of the circle of radius R that goes on from a point in the given direction.
AcGeVector2d CentreBehind(const AcGeVector2d& end, double direction, double R) {
    return end + AcGeVector2d{0, R}.rotatedBy(direction);
}

// How far that centre stands beyond the radius from the x axis.
double ShiftBehind(double endY, double direction, double R) {
    const double halfSine = std::sin(direction / 2);
    return endY - 2 * R * halfSine * halfSine;
}

double PartialTurn(double L, double R1, double R2) {
    return L / (2 * R1) + L / (2 * R2);
}

// From the first circle's centre to the second's, in the local coordinates of the partial clothoid.
AcGeVector2d BetweenCentres(double L, double R1, double R2) {
    AcGeVector2d end;
    Math::KlotoidaXY_Delna(L, L, 100 / R1, 100 / R2, end.x, end.y);
    return CentreBehind(end, PartialTurn(L, R1, R2), R2) - AcGeVector2d{0, R1};
}

struct PartialSearch {
    bool isFound;
    double gap;  // between the circles
    double length = 0;
    double miss = 0;  // by which the shift of that length exceeds the gap
    int steps = 0;
};

PartialSearch SearchPartial(const c_Arc2d& larger, const c_Arc2d& smaller) {
    constexpr double touching = 1e-6, nearEnough = 1e-7, narrowest = 1e-9;

    const double gap = std::abs(smaller.radius - larger.radius) - larger.centre.GetDistanceTo(smaller.centre);
    if (gap < 0 || !std::isfinite(gap)) return {false, gap};
    if (gap < touching) return {true, gap};

    // The shift grows with the length.
    double low = 0, high = 4 * std::numbers::pi * smaller.radius;
    for (int step = 1; step <= MostSteps && high - low >= narrowest; ++step) {
        const double middle = (low + high) / 2;
        if (middle == low || middle == high) break;
        const double miss = Math::KlotoidaPremik_Delna(middle, larger.radius, smaller.radius) - gap;
        if (std::abs(miss) < nearEnough) return {true, gap, middle, miss, step};
        (miss > 0 ? high : low) = middle;
    }
    return {false, gap, low};
}

}  // namespace

AcGeVector2d Math::KlotoidaXY(double l, double A2) {
    return A2 == 0 ? AcGeVector2d{} : SpiralPoint(l, 0, 1 / A2);
}

double Math::KlotoidaY(double L, double R) {
    return KlotoidaYodL(L, R * L);
}

double Math::KlotoidaPremik(double L, double R) {
    return L * R == 0 ? 0 : ShiftBehind(KlotoidaY(L, R), L / (2 * R), R);
}

double Math::KlotoidaXm(double L, double R) {
    return L * R == 0 ? 0 : CentreBehind(KlotoidaXY(L, R * L), L / (2 * R), R).x;
}

double Math::KlotoidaYodX(double x, double L, double R) {
    return KlotoidaYodL(KlotoidaLodX(x, L, R * L), R * L);
}

double Math::KlotoidaLodX(double x, double lmax, double A2) {
    constexpr double nearEnough = 1e-6;
    if (x > lmax) return lmax;
    // The way along the curve is never shorter than the abscissa.
    double low = x, high = lmax;
    for (int step = 0; step < MostSteps && high - low > nearEnough; ++step) {
        const double middle = (low + high) / 2;
        (KlotoidaX(middle, A2) < x ? low : high) = middle;
    }
    return (low + high) / 2;
}

double Math::ParabolaX(double L, double A2) {
    if (A2 == 0) return 0;
    const double turn = L * L / (2 * A2);
    return L * (1 - turn * turn / 10);
}

double Math::ParabolaYodX(double x, double L, double R) {
    const double endX = ParabolaX(L, R * L);
    if (endX == 0) return 0;
    // The factor brings the curvature at the end close to that of the arc.
    const double slope = endX / (2 * R);
    return std::pow(1 + slope * slope, 1.5) / (6 * R * endX) * x * x * x;
}

double Math::ParabolaY(double L, double R) {
    return ParabolaYodX(ParabolaX(L, R * L), L, R);
}

double Math::ParabolaKot(double L, double R) {
    const double endX = ParabolaX(L, R * L);
    return endX == 0 ? 0 : std::atan(3 * ParabolaY(L, R) / endX);
}

double Math::ParabolaPremik(double L, double R) {
    return ShiftBehind(ParabolaY(L, R), ParabolaKot(L, R), R);
}

double Math::ParabolaXm(double L, double R) {
    return ParabolaX(L, R * L) - R * std::sin(ParabolaKot(L, R));
}

double Math::ParabolaXodL(double l, double L, double A2) {
    return L == 0 ? 0 : l * ParabolaX(L, A2) / L;
}

double Math::ParabolaYodL(double l, double L, double A2) {
    return L == 0 ? 0 : ParabolaYodX(ParabolaXodL(l, L, A2), L, A2 / L);
}

double Math::ParabolaLodX(double x, double L, double A2) {
    const double endX = ParabolaX(L, A2);
    return endX == 0 ? 0 : x * L / endX;
}

bool Math::KlotoidaXY_Delna(double l, double L, double k1, double k2, double& x, double& y) {
    const AcGeVector2d point = SpiralPoint(l, k1 / 100, L == 0 ? 0 : (k2 - k1) / 100 / L);
    x = point.x;
    y = point.y;
    return true;
}

double Math::KlotoidaPremik_Delna(double L, double R1, double R2) {
    if (L * R1 * R2 == 0 || R1 == R2) return 0;
    return std::abs(R1 - R2) - BetweenCentres(L, R1, R2).length();
}

void Math::KlotoidaKota_Delna(double L, double R1, double R2, double& a1, double& a2) {
    a1 = a2 = 0;
    if (L * R1 * R2 == 0) return;
    const AcGeVector2d between = BetweenCentres(L, R1, R2) * (R1 > R2 ? 1 : -1);
    a1 = R1 == R2 ? L / (2 * R1) : std::atan2(between.x, -between.y);
    a2 = PartialTurn(L, R1, R2) - a1;
}

bool Math::KlotoidaTocke_Delna(double L, double R1, double R2, const AcGePoint2d& C1, const AcGePoint2d& C2,
                               int turn, AcGePoint2dArray& points) {
    constexpr int pieces = 10;
    double a1, a2;
    KlotoidaKota_Delna(L, R1, R2, a1, a2);
    const double sign = turn == c_Arc2d::Clockwise ? -1 : 1;
    const AcGeVector2d toNearest = (C2 - C1).normal();
    const AcGeVector2d outwards = toNearest.rotatedBy(-sign * a1);
    const AcGeVector2d ahead = outwards.right() * -sign;

    const AcGePoint2d start = C1 + outwards * R1;
    for (int i = 0; i < pieces; ++i) {
        double x, y;
        KlotoidaXY_Delna(i * L / pieces, L, 100 / R1, 100 / R2, x, y);
        points.push_back(start + (ahead * x - outwards * y));
    }
    points.push_back(C2 + toNearest.rotatedBy(sign * a2) * R2);
    return true;
}

bool Math::KlotoidaIteriraj_Delna(const c_Arc2d& larger, const c_Arc2d& smaller, double& L, double& a1,
                                  double& a2) {
    const PartialSearch search = SearchPartial(larger, smaller);
    WriteDebugText(
        FormatText("Partial clothoid: %d steps, length %.6lf, gap %.6lf, error of the shift %.6lf\n",
                   search.steps, search.length, search.gap, search.miss));
    if (!search.isFound) {
        acedPrompt(LoadRuviString(NoPartialTransition));
        return false;
    }
    L = search.length;
    KlotoidaKota_Delna(L, larger.radius, smaller.radius, a1, a2);
    return true;
}

std::optional<double> Math::KlotoidaDolzina_Delna(const c_Arc2d& larger, const c_Arc2d& smaller) {
    const PartialSearch search = SearchPartial(larger, smaller);
    return search.isFound ? std::optional(search.length) : std::nullopt;
}

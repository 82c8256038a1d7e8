#pragma once

#include "platform/geometry/Points.h"

#include <optional>

struct c_Arc2d;

// The numbers of transition curves, in metres and radians.
//
// A transition of length L leads from a straight into an arc of radius R; A2 is R * L, the square of the
// clothoid's parameter. Positions l count along the curve from its straight end. Local coordinates have
// their origin there: x runs along the straight, y towards the side of the arc's centre. To make room for
// the transition the circle stands off the straight by the shift; Xm is the abscissa of its centre.
//
// Clothoids are exact to the last digits, however far they turn. A length or radius of 0 gives 0.
class c_RuMnKlotoidaMath {
public:
    c_RuMnKlotoidaMath() = delete;

    // The clothoid, whose curvature grows evenly with its length.
    static double KlotoidaPremik(double L, double R);
    static double KlotoidaXm(double L, double R);
    static double KlotoidaY(double L, double R);  // of the end at the arc
    static AcGeVector2d KlotoidaXY(double l, double A2);
    static double KlotoidaX(double l, double A2) { return KlotoidaXY(l, A2).x; }
    static double KlotoidaYodL(double l, double A2) { return KlotoidaXY(l, A2).y; }
    // By abscissa, for as long as that grows: up to a quarter turn. The position is at most lmax.
    static double KlotoidaYodX(double x, double L, double R);
    static double KlotoidaLodX(double x, double lmax, double A2);

    // The cubic parabola of railways. By convention positions along it are in proportion to the abscissa.
    static double ParabolaPremik(double L, double R);
    static double ParabolaXm(double L, double R);
    static double ParabolaX(double L, double A2);   // of the end at the arc
    static double ParabolaY(double L, double R);    // likewise
    static double ParabolaKot(double L, double R);  // how far it has turned there
    static double ParabolaYodX(double x, double L, double R);
    static double ParabolaXodL(double l, double L, double A2);
    static double ParabolaYodL(double l, double L, double A2);
    static double ParabolaLodX(double x, double L, double A2);

    // The partial clothoid, which leads from a circle of radius R1 into a smaller one of radius R2 inside it.
    // Its shift is the gap between the two where they come nearest. Seen from their centres, it leaves the
    // first circle a1 before that place and reaches the second a2 behind it.
    static double KlotoidaPremik_Delna(double L, double R1, double R2);
    static void KlotoidaKota_Delna(double L, double R1, double R2, double& a1, double& a2);
    // Local coordinates from its start; k1 and k2 are the curvatures per 100 m, 100 / R1 and 100 / R2.
    static bool KlotoidaXY_Delna(double l, double L, double k1, double k2, double& x, double& y);
    // Appends 11 points, evenly spaced from the circle around C1 to that around C2. The turn is a direction
    // of c_Arc2d.
    static bool KlotoidaTocke_Delna(double L, double R1, double R2, const AcGePoint2d& C1,
                                    const AcGePoint2d& C2, int turn, AcGePoint2dArray& points);
    // Finds the partial clothoid between the circles of two arcs, and tells on the command line how the
    // search went. Circles that touch give a length of 0. False, with the results untouched, when none fits.
    static bool KlotoidaIteriraj_Delna(const c_Arc2d& larger, const c_Arc2d& smaller, double& L, double& a1,
                                       double& a2);
    // The same length, without a word.
    static std::optional<double> KlotoidaDolzina_Delna(const c_Arc2d& larger, const c_Arc2d& smaller);
};

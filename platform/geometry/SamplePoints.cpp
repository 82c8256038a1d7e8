#include "platform/geometry/PathPiece.h"

#include <algorithm>

std::vector<AcGePointOnCurve2d> SamplePoints(const AcGeCurve2d& curve, double from, double to,
                                             double deviation) {
    if (from > to) {
        std::vector<AcGePointOnCurve2d> samples = SamplePoints(curve, to, from, deviation);
        std::reverse(samples.begin(), samples.end());
        return samples;
    }
    const AcGeInterval all = curve.interval();
    from = std::clamp(from, all.lower, all.upper);
    to = std::clamp(to, all.lower, all.upper);
    // Nobody sees a micrometre, but it would make a wide arc endless.
    const double bow = std::max(deviation, 1e-6);
    std::vector<AcGePointOnCurve2d> samples{{curve.pointAt(from), from}};
    for (const CurvePiece& each : PiecesOf(curve)) {
        const double begin = std::max(each.alongAt(from), each.piece.reach.lower);
        const double end = std::min(each.alongAt(to), each.piece.reach.upper);
        if (begin >= end) continue;
        // A chord over an angle a is 1 - cos(a / 2) radii away from its arc. No circle needs more than some
        // ten thousand, however large it is.
        const double curvature = std::abs(each.piece.curvature);
        const double share = std::clamp(bow * curvature, 1e-9, 2.0);
        const double widest = 4 * std::asin(std::sqrt(share / 2));
        const int steps = std::max(1, static_cast<int>(std::ceil((end - begin) * curvature / widest)));
        for (int step = 1; step <= steps; ++step) {
            const double along = step == steps ? end : begin + (end - begin) * step / steps;
            samples.push_back({each.piece.pointAt(along), each.parameterAt(along)});
        }
    }
    if (to > from) samples.back() = {curve.pointAt(to), to};
    return samples;
}

/*
 * Puts a surface through random insertions, break lines and removals, and has a fresh MeshChecker
 * examine it after each step. The kinds of ground supply the coordinates, mostly ones that are
 * hard on a triangulation: repeated, in line, on a circle or almost equal. The test keeps its own
 * list of accepted break lines and looks for them in the mesh each time. Seeds are fixed, so a
 * reported seed and step can be run again.
 */
#include "tests/terrain_cdt/MeshChecker.h"

#include <gtest/gtest.h>

#include <functional>
#include <numbers>
#include <random>

using namespace cdt;

namespace {

// Where the points of a survey lie. `random` gives numbers from 0 to 1.
struct Ground {
    const char* name;
    std::function<c_Point2d(const std::function<double()>& random)> point;
};
// GoogleTest finds this by argument lookup and shows the name in its messages instead of the bytes
// of the struct.
void PrintTo(const Ground& ground, std::ostream* out) {
    *out << ground.name;
}

const Ground grounds[] = {
    {"Scattered", [](auto& random) { return c_Point2d(500000 + 300 * random(), 100000 + 300 * random()); }},
    {"Grid", [](auto& random) { return c_Point2d(std::floor(9 * random()), std::floor(9 * random())); }},
    {"GridOfTenths",
     [](auto& random) { return c_Point2d(std::floor(12 * random()) / 10, std::floor(12 * random()) / 10); }},
    {"GridTakenTwice",
     [](auto& random) {
         // Up to 1.5e-5 to either side of a whole number, so two takes of one grid point differ by
         // at most 3e-5 in x and in y.
         const auto aside = [&] { return std::floor(6 * random()) + 1.5e-5 * (2 * random() - 1); };
         const double x = aside(), y = aside();
         return c_Point2d(500000 + x, 100000 + y);
     }},
    {"OneLine", [](auto& random) { return c_Point2d(std::floor(60 * random()), 7); }},
    {"SlantedLines",
     [](auto& random) {
         const double along = 100 * random();
         return c_Point2d(500000 + along, 100000 + along / 3 + std::floor(3 * random()));
     }},
    {"Circle",
     [](auto& random) {
         const double angle = 2 * std::numbers::pi * random();
         return c_Point2d(500000 + 50 * std::cos(angle), 100000 + 50 * std::sin(angle));
     }},
    {"WithinTheTolerance", [](auto& random) { return c_Point2d(1 + 1e-4 * random(), 1 + 1e-4 * random()); }},
    {"HeapsFarApart",
     [](auto& random) {
         const double place = std::floor(4 * random()) * 1e6, x = random(), y = random();
         return c_Point2d(place + 3e-5 * x, place / 7 + 3e-5 * y);
     }},
};

class AnyGround : public testing::TestWithParam<Ground> {};

}  // namespace

// Points come, go and lie on top of each other, break lines cross, overlap and touch, the frame widens: the
// triangulation stays one, and no break line gets lost.
TEST_P(AnyGround, StaysWhole) {
    for (unsigned seed = 1; seed <= 4; ++seed) {
        // Seeds 2 and 4 remove points; 1 and 3 insert in place of removing, so their break lines
        // pile up over all 150 steps.
        const bool removes = seed % 2 == 0;
        std::mt19937 engine(seed);
        // The engine gives whole numbers of 32 bits, so the quotient is at least 0 and stays below
        // 1.
        const std::function<double()> random = [&] { return engine() / 4294967296.0; };
        std::vector<std::pair<c_Point2d, c_Point2d>> lines;

        const c_Point2d first = GetParam().point(random);
        // Reaches just 1 to each side of the first point, so that on wide grounds later points
        // fall outside and the frame has to grow.
        auto surface = CreateSampleSurface(first.x - 1, first.x + 1, first.y - 1, first.y + 1);
        for (int step = 0; step < 150; ++step) {
            const c_Point2d a = GetParam().point(random), b = GetParam().point(random);
            const double what = random();
            if (what < 0.3) {
                // A refused line is not expected in the mesh later.
                if (surface->InsertConstraint(c_Point25d(a, 1), c_Point25d(b, 2))) lines.push_back({a, b});
            } else if (what < 0.8 || !removes) {
                surface->InsertPoint(a.x, a.y, 100 * random());
            } else if (surface->RemovePoint(a.x, a.y)) {
                // Nothing is asked of earlier lines once a point has gone; the list starts again
                // from here.
                lines.clear();
            }
            // The checks that follow at this step show whether the break lines came through the
            // rebuild.
            if (step == 100) surface->Rebuild();

            const MeshChecker checker(*surface);
            ASSERT_EQ(checker.FindFault(), "") << "seed " << seed << ", step " << step;
            for (const auto& [from, to] : lines) {
                ASSERT_TRUE(checker.HasConstraint(from, to)) << "seed " << seed << ", step " << step;
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Mesh, AnyGround, testing::ValuesIn(grounds),
                         [](const auto& info) { return std::string(info.param.name); });

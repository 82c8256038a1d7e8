// Makes the sample survey: a valley with a river, its banks, a road on a bank above the meadows and a
// terrace, as a terrain project. The ground is a formula, so that the same file comes out every time.
//
//     make-sample dolina.terrain

#include "terrain/ZeminApp.h"

#include <cmath>
#include <cstdio>
#include <random>

namespace {

// The corner of the survey in the national grid, and its size in metres.
constexpr AcGePoint2d kCorner{462300, 101200};
constexpr double kLength = 640;
constexpr double kWidth = 400;
constexpr double kPointDistance = 3.65;

// Half widths of the river's bed and of its channel between the tops of the banks.
constexpr double kBed = 5;
constexpr double kChannel = 9;
constexpr double kDepth = 2.4;

// How far from the river the road's edges lie, and the foot and the top of the terrace on the other side.
constexpr double kRoad[] = {52, 58.5};
constexpr double kTerrace[] = {-74, -80};

double RiverAt(double x) {
    return 190 + 38 * std::sin(x / 105) + 12 * std::sin(x / 41 + 1);
}

double Smooth(double from, double to, double value) {
    const double t = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

// Gentle hills with wave lengths from 90 metres down to 15.
double Hills(double x, double y) {
    return 2.1 * std::sin(x / 27 + 0.6 * std::sin(y / 31)) * std::cos(y / 23) +
           0.8 * std::sin(x / 9 + y / 13) + 0.3 * std::cos(x / 5 - y / 4);
}

double HeightAt(double x, double y) {
    const double side = y - RiverAt(x);
    const double distance = std::abs(side);
    double height = 318 - 0.0065 * x + 0.008 * distance;
    height -= kDepth * (1 - Smooth(kBed, kChannel, distance));
    if (side > 0)
        height += 1.4 * Smooth(kRoad[0] - 3, kRoad[0], side) * (1 - Smooth(kRoad[1], kRoad[1] + 3, side));
    if (side < 0) height += 3.2 * Smooth(-kTerrace[0], -kTerrace[1], distance);
    const double slope = Smooth(85, 150, distance);
    return height + slope * (0.42 * (distance - 85) + Hills(x, y));
}

AcGePoint3d GroundPoint(double x, double y) {
    const auto rounded = [](double value) { return std::round(value * 1000) / 1000; };
    return {rounded(kCorner.x + x), rounded(kCorner.y + y), rounded(HeightAt(x, y))};
}

// Points as a surveyor takes them: about evenly, never in rows, and none on the break lines, which have their
// own.
void AddPoints(c_RuTrDatabase& database, c_RuTrPovrsina& ground) {
    const c_RuTrSkupTockId group = ground.EnsureSkupTock(SkupTockType::FromFiles)->id;
    std::mt19937 random(7);
    const auto jitter = [&] { return (random() / 4294967296.0 - 0.5) * 0.8 * kPointDistance; };
    int number = 0;
    for (double y = 0; y <= kWidth; y += kPointDistance)
        for (double x = 0; x <= kLength; x += kPointDistance) {
            const double px = std::clamp(x + jitter(), 0.0, kLength);
            const double py = std::clamp(y + jitter(), 0.0, kWidth);
            database.AddTocka(group, c_RuTrTocka(GroundPoint(px, py), true, std::to_string(++number)));
        }
}

void AddBreakLine(c_RuTrDatabase& database, const c_RuTrSkupNizovId& group, const char* name, double offset) {
    c_RuTrNiz line(name);
    line.constraint = true;
    const c_RuTrNizId id = database.AddNiz(group, std::move(line));
    for (double x = 0; x <= kLength; x += 8)
        database.AddTockaToNiz(id, c_RuTrTocka(GroundPoint(x, RiverAt(x) + offset), true));
}

void AddBreakLines(c_RuTrDatabase& database, c_RuTrPovrsina& ground) {
    const c_RuTrSkupNizovId group = ground.EnsureSkupNizov(SkupNizovType::Constraints)->id;
    AddBreakLine(database, group, "Dno levo", kBed);
    AddBreakLine(database, group, "Dno desno", -kBed);
    AddBreakLine(database, group, "Breg levo", kChannel);
    AddBreakLine(database, group, "Breg desno", -kChannel);
    AddBreakLine(database, group, "Cesta, rob proti reki", kRoad[0]);
    AddBreakLine(database, group, "Cesta, rob proti pobocju", kRoad[1]);
    AddBreakLine(database, group, "Terasa, vznozje", kTerrace[0]);
    AddBreakLine(database, group, "Terasa, rob", kTerrace[1]);
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 2) {
        std::fprintf(stderr, "use: make-sample FILE.terrain\n");
        return 2;
    }
    c_ZeminApp* const terrain = GetZeminApp();
    c_RuTrDatabase& database = terrain->GetDatabase();
    const c_RuTrPovrsinaId id = database.AddPovrsina(std::make_unique<c_RuTrPovrsina>("Dolina"));
    c_RuTrPovrsina& ground = *database.FindPovrsina(id);
    ground.InitNewSurfaceSettings();
    AddBreakLines(database, ground);
    AddPoints(database, ground);
    return terrain->WriteProjectFile(argv[1]) ? 0 : 1;
}

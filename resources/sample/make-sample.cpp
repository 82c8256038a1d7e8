// Makes the sample: a valley with a river, its banks, a road above the meadows and a terrace. The survey is
// a terrain project and a point file, the map under it a drawing. The ground is a formula, so that the same
// files come out every time.
//
//     make-sample dolina.terrain dolina.txt dolina.dxf

#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Polylines.h"
#include "resources/sample/Contours.h"
#include "terrain/application/TerrainApplication.h"

#include <cmath>
#include <cstdio>
#include <random>

namespace {

// The corner of the survey in the national grid, and its size in metres.
constexpr AcGePoint2d Corner{462300, 101200};
constexpr double Length = 1000;
constexpr double Width = 620;

// Along river and road the ground is measured closely, on the slopes beyond the corridor every few steps.
constexpr double Corridor = 92;
constexpr double PointDistance = 4.9;
constexpr double SlopePointDistance = 6.1;

// Half widths of the river's bed and of its channel between the tops of the banks.
constexpr double Bed = 9;
constexpr double Channel = 14;
constexpr double Depth = 2.4;

// How far from the river the road's edges lie, and the foot and the top of the terrace on the other side.
constexpr double Road[] = {54, 62};
constexpr double Terrace[] = {-74, -80};

constexpr int WaterColour = 150;
constexpr int RoadColour = 252;
constexpr int MeshColour = 251;
constexpr int ContourColour = 42;
constexpr int MainContourColour = 40;

double RiverAt(double x) {
    return 290 + 58 * std::sin(x / 165) + 14 * std::sin(x / 60 + 1);
}

double Smooth(double from, double to, double value) {
    const double t = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

// Spurs and hollows, with smaller ones on them.
double Hills(double x, double y) {
    return 9 * std::sin(x / 95 + 0.8 * std::sin(y / 90)) * std::cos(y / 80) +
           1.5 * std::sin(x / 31 + y / 40) + 0.2 * std::cos(x / 9 - y / 7);
}

double HeightAt(double x, double y) {
    const double side = y - RiverAt(x);
    const double distance = std::abs(side);
    double height = 318 - 0.0065 * x + 0.008 * distance;
    height -= Depth * (1 - Smooth(Bed, Channel, distance));
    if (side > 0)
        height += 1.4 * Smooth(Road[0] - 3, Road[0], side) * (1 - Smooth(Road[1], Road[1] + 3, side));
    if (side < 0) height += 3.2 * Smooth(-Terrace[0], -Terrace[1], distance);
    const double slope = Smooth(85, 150, distance);
    return height + slope * (0.36 * (distance - 85) + Hills(x, y));
}

AcGePoint3d GroundPoint(double x, double y) {
    const auto rounded = [](double value) { return std::round(value * 1000) / 1000; };
    return {rounded(Corner.x + x), rounded(Corner.y + y), rounded(HeightAt(x, y))};
}

// Points as a surveyor takes them: about evenly, never in rows.
void AddPoints(c_RuTrDatabase& database, const c_RuTrSkupTockId& group, double distance, bool inCorridor) {
    std::mt19937 random(7);
    const auto jitter = [&] { return (random() / 4294967296.0 - 0.5) * 0.8 * distance; };
    for (double y = 0; y <= Width; y += distance)
        for (double x = 0; x <= Length; x += distance) {
            const double px = std::clamp(x + jitter(), 0.0, Length);
            const double py = std::clamp(y + jitter(), 0.0, Width);
            if ((std::abs(py - RiverAt(px)) < Corridor) == inCorridor)
                database.AddTocka(group, c_RuTrTocka(GroundPoint(px, py), true));
        }
}

void AddBreakLine(c_RuTrDatabase& database, const c_RuTrSkupNizovId& group, const char* name, double offset) {
    c_RuTrNiz line(name);
    line.constraint = true;
    const c_RuTrNizId id = database.AddNiz(group, std::move(line));
    for (double x = 0; x <= Length; x += 8)
        database.AddTockaToNiz(id, c_RuTrTocka(GroundPoint(x, RiverAt(x) + offset), true));
}

void AddBreakLines(c_RuTrDatabase& database, c_RuTrPovrsina& ground) {
    const c_RuTrSkupNizovId group = ground.EnsureSkupNizov(SkupNizovType::Constraints)->id;
    AddBreakLine(database, group, "Dno levo", Bed);
    AddBreakLine(database, group, "Dno desno", -Bed);
    AddBreakLine(database, group, "Breg levo", Channel);
    AddBreakLine(database, group, "Breg desno", -Channel);
    AddBreakLine(database, group, "Cesta, rob proti reki", Road[0]);
    AddBreakLine(database, group, "Cesta, rob proti pobocju", Road[1]);
    AddBreakLine(database, group, "Terasa, vznozje", Terrace[0]);
    AddBreakLine(database, group, "Terasa, rob", Terrace[1]);
}

void Add(AcDbDatabase& drawing, std::unique_ptr<AcDbEntity> entity, const char* layer, int colour) {
    entity->setLayer(layer);
    entity->setColour(colour);
    Opened<AcDbBlockTableRecord> modelSpace(drawing.modelSpace(), OpenMode::Write);
    modelSpace->appendEntity(entity);
}

// The ground between two lines beside the river, filled with a colour.
void AddStrip(AcDbDatabase& drawing, const char* layer, int colour, double from, double to) {
    BulgePath outline;
    const auto add = [&](double x, double offset) {
        outline.push_back({GroundPoint(x, RiverAt(x) + offset).plan()});
    };
    for (double x = 0; x <= Length; x += 8) add(x, from);
    for (double x = Length; x >= 0; x -= 8) add(x, to);
    auto strip = std::make_unique<AcDbHatch>();
    strip->appendLoop(std::move(outline));
    Add(drawing, std::move(strip), layer, colour);
}

// A contour every five metres, every fifth of them a main one.
void AddContours(AcDbDatabase& drawing) {
    for (int level = 300; level < 460; level += 5)
        for (BulgePath& line : ContoursOf(HeightAt, level, Length, Width, 5)) {
            for (BulgeVertex& vertex : line) vertex.point = vertex.point + (Corner - AcGePoint2d());
            auto contour = std::make_unique<AcDbPolyline>(std::move(line));
            contour->setElevation(level);
            const bool isMain = level % 25 == 0;
            Add(drawing, std::move(contour), isMain ? "PLASTNICE_GLAVNE" : "PLASTNICE",
                isMain ? MainContourColour : ContourColour);
        }
}

bool WriteMap(const char* path) {
    AcDbDatabase drawing;
    SetCurrentDatabase(&drawing);
    AddStrip(drawing, "REKA", WaterColour, -Bed, Bed);
    AddStrip(drawing, "CESTA", RoadColour, Road[0], Road[1]);
    AddContours(drawing);
    drawing.updateExtents();
    std::string error;
    const bool written = WriteDrawing(drawing, path, error);
    if (!written) std::fprintf(stderr, "%s\n", error.c_str());
    SetCurrentDatabase(nullptr);
    return written;
}

bool WriteSurvey(const char* path, const char* pointsPath) {
    c_ZeminApp* const terrain = GetZeminApp();
    c_RuTrDatabase& database = terrain->GetDatabase();
    c_RuTrPovrsina& ground =
        *database.FindPovrsina(database.AddPovrsina(std::make_unique<c_RuTrPovrsina>("Dolina")));
    ground.InitNewSurfaceSettings();
    ground.GetSettings().colour = MeshColour;
    AddBreakLines(database, ground);
    const c_RuTrSkupTockId group = ground.EnsureSkupTock(SkupTockType::FromFiles)->id;
    AddPoints(database, group, PointDistance, true);
    AddPoints(database, group, SlopePointDistance, false);
    return terrain->WriteProjectFile(path) && terrain->ExportPointsFile(ground.GetId(), pointsPath);
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 4) {
        std::fprintf(stderr, "use: make-sample FILE.terrain FILE.txt FILE.dxf\n");
        return 2;
    }
    return WriteSurvey(argv[1], argv[2]) && WriteMap(argv[3]) ? 0 : 1;
}

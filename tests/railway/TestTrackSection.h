#pragma once

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Transform2d.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Polylines.h"
#include "railway/calc/RailwayCalculation.h"
#include "tests/SameLine.h"
#include "tests/TestRailway.h"
#include "xsection/elements/Quantities.h"

// One section of a straight track whose lower rail is at 100, over a ground that is given in offsets and
// heights.
class TestTrackSection : public TestRailway {
public:
    struct GroundPoint {
        double x, y;
        std::string name{};
    };

    TestTrackSection() {
        Axis({{0, 0}, {200, 0}});
        GradeLine({{0, 100}, {200, 100}});
    }

    double cant = 0;
    double offset = 0;
    std::vector<GroundPoint> ground{{-60, 96}, {60, 96}};
    std::unique_ptr<c_RuRlPrecniCalculation2> calculation;

    // Wherever the railway's tree has that parameter.
    static void Set(c_RuRlRailwayObject& railway, const c_RuMnDataVal& value) {
        Set(*railway.ChangeParameters(), value);
    }
    void Set(const c_RuMnDataVal& value) const { Set(Railway(), value); }

    void Generate() {
        constexpr double Stac = 100;
        const auto axes = Railway().CreatePrProfilDef(0, "P5", nullptr);
        axes->AttachToAlignment(&Railway().GetOs());
        axes->SetStac(Stac);
        Railway().BuildPrecniXlines(*axes, 50, 50);

        calculation = std::make_unique<c_RuRlPrecniCalculation2>(Railway(), nullptr);
        Profile().AddReferencedProfil(Railway().GetPrProfil());
        Railway().PrepareRlCalculation(*calculation, Stac);
        calculation->SetCant(cant);
        calculation->SetDefinitionOffset(offset);
        ct_TerrainPointsArray points;
        for (const GroundPoint& point : ground) points.AddPoint(point.x, point.y, 0, point.name, {});
        calculation->PrepareTerrainPoints(points);
        calculation->SetTerrainPoints(points);
        calculation->Generate(Stac, false, true, true, true);
        Profile().Calculate(true);
    }

    // In the section's own coordinates.
    void Draw() {
        Generate();
        Profile().CreateDbEntities(GetGraphicalInterface(), c_Transform2d{0, 0, 1, 1});
    }

    c_RuMnPrProfil& Profile() const { return calculation->GetProfil(); }

    // Empty for an element that is missing or not calculated.
    AcGePoint2dArray Line(std::string_view type) const {
        AcGePoint2dArray points;
        if (const c_RuMnPrElement* element = Profile().FindElementByName(type)) element->GetPoints2d(points);
        return points;
    }

    // An area or a length, by its name without the prefix; 0 when there is none.
    double Quantity(std::string_view name) const {
        const auto* quantity = dynamic_cast<const c_RuMnPrKolicina*>(
            Profile().FindElementByName(std::string("AUTO_KOLICINA_").append(name)));
        double value = 0;
        if (quantity && quantity->GetKind() == ElementKind::Area) quantity->CalcArea(value);
        if (quantity && quantity->GetKind() == ElementKind::Length) quantity->CalcLength(value);
        return value;
    }

private:
    static void Set(c_RuMnDataValFolder& folder, const c_RuMnDataVal& value) {
        for (c_RuMnDataVal& held : folder.GetValues().GetDefaults())
            if (held.GetId() == value.GetId()) held = value;
        for (c_RuMnDataValFolder& child : folder.GetFolders()) Set(child, value);
    }
};

// To a tenth of a millimetre. A point that repeats the one before it doesn't count.
inline testing::AssertionResult RunsThrough(AcGePoint2dArray line, const AcGePoint2dArray& expected) {
    constexpr double Tolerance = 1e-4;
    const auto isSame = [](const AcGePoint2d& a, const AcGePoint2d& b) {
        return a.distanceTo(b) < Tolerance;
    };
    line.erase(std::unique(line.begin(), line.end(), isSame), line.end());
    return SameLine(line, expected, Tolerance);
}

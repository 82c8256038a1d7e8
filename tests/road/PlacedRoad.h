#pragma once

#include "tests/TestRoad.h"
#include "tests/alignment/TestAlignments.h"

// Degrees. The exact ones, and one in each half of the circle.
inline constexpr double Headings[] = {0, 90, 180, 270, 37, 233};

// A level road without ground, said in coordinates of its own, and laid at a heading far out in the grid.
class PlacedRoad : public TestRoad {
public:
    PlacedRoad(double heading, std::vector<c_Point2d> apexes, double radius = 0, double transition = 0)
        : m_placement(AcGeMatrix2d::placement({5400000, 5100000}, heading * std::numbers::pi / 180, 1, 1)) {
        for (c_Point2d& apex : apexes) apex = At(apex.x, apex.y);
        Axis(apexes, radius, transition);
        GradeLine({{0, 100}, {Road().GetOsEndStac(), 100}});
        Sections(20);
    }

    c_Point2d At(double x, double y) const { return m_placement * AcGePoint2d{x, y}; }

    // Offset and height of a point of the asphalt, in a section that is calculated for the purpose.
    AcGePoint2d Asphalt(double stac, int pointId) const {
        const c_RuMnAlgnPosDefinition position(&Road().GetOs(), stac, false);
        const auto section = Road().CreatePrProfilDef(0, "", &position);
        EXPECT_TRUE(Road().CalcPrecniSurface(*section));
        const c_RuMnPrElemPoint* point =
            section->GetProfil().FindElementByName("ASFALT")->FindPointById(pointId);
        return point->IsCalculated() ? point->GetPositionRef() : AcGePoint2d{NAN, NAN};
    }

private:
    AcGeMatrix2d m_placement;
};

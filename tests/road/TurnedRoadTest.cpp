/*
 * Builds the same road at several places and headings and expects the same cross sections each
 * time. Placement turns the road's own coordinates into those of the site, SectionsOfRoadAt builds
 * and calculates a whole road there, and the test compares each result with that of a road heading
 * east from the origin. All input points must go through the placement, or the roads would differ
 * in shape.
 */
#include "road/sections/SectionProblems.h"
#include "tests/TestRoad.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

namespace {

// Here x runs along the first leg and y to its left. The direction must have length 1, or the road
// would be scaled as well as turned. Heading north from the origin, (20, 5) becomes (-5, 20).
struct Placement {
    c_Point2d origin;
    double east, north;  // the direction in which the road begins

    c_Point2d operator()(double x, double y) const {
        return {origin.x + x * east - y * north, origin.y + x * north + y * east};
    }
};

// What each section of one road comes to: the points of its elements by type, and its areas.
std::map<std::string, AcGePoint2dArray> SectionsOfRoadAt(const Placement& place) {
    TestRoad site;
    c_RuRdRoadObject& road = site.Road();
    // A plane, which any triangulation gives back. The road goes from cut into fill.
    for (const double x : {-60, 360})
        for (const double y : {-60, 260})
            SurveyPoint({place(x, y).x, place(x, y).y, 103 - 0.013 * x + 0.021 * y});
    site.Axis({place(0, 0), place(150, 0), place(300, 90)}, 200, 40);
    // The last grade point needs the length of the axis, so the axis has to be laid first.
    site.GradeLine({{0, 100.1}, {150, 103}, {road.GetOsEndStac(), 104}}, 2000);
    road.GetPrProfilDefSeznam().SetAtCurveMainPoints(true);
    site.Sections(50);

    // Of two axes 5 m beside the road, only the left one lies within the corridor.
    using enum ParameterFolder;
    // The right corridor is narrower than the 5 m offset of "Desno", so that axis must have no
    // effect.
    site.SetConstant({Road, Right, Corridor}, Parameter::CorridorWidth, 4.0);
    const c_RuMnPrElemTipId asphalt = road.GetPrElemTipMap().FindByName("ASFALT")->id;
    for (const auto& [name, y, point] : {std::tuple("Levo", 5, 2), std::tuple("Desno", -5, 3)}) {
        LayAxis(*road.AddDodatnaOs(name), {place(20, y), place(60, y)});
        AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), name, AdditionalLine::Axis,
                                 {asphalt, point}, 1);
    }
    // Has to follow the additional axes, so that the sections take them into account.
    road.RecalcPrecniAll();
    EXPECT_TRUE(FindSectionProblems(road).empty());
    // Section x grows to the right, against y above: the left edge has been drawn out to the axis
    // at -5, while the right one stays at 3.5.
    EXPECT_NEAR(site.Points(50, "ASFALT").front().x, -5, 1e-6);
    EXPECT_NEAR(site.Points(50, "ASFALT").back().x, 3.5, 1e-6);

    std::map<std::string, AcGePoint2dArray> found;
    for (c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        EXPECT_TRUE(road.EnsurePrecni(section, SectionDetail::Quantities));
        for (const c_RuMnPrElement& element : section.GetProfil().GetElements().Items())
            if (element.GetKind() == ElementKind::Plain)
                element.GetPoints2d(found[section.GetName() + " " + element.GetElemTip()->name]);
        c_RuMnDataVal cut, fill;
        EXPECT_TRUE(section.GetDataVal(DataType::CutArea, cut) &&
                    section.GetDataVal(DataType::FillArea, fill));
        // Cut and fill are packed as the x and y of one point, so the caller compares areas just
        // like outlines.
        found[section.GetName() + " areas"] = {{cut.GetDouble(), fill.GetDouble()}};
    }
    return found;
}

TEST(TurnedRoad, HasTheSameSectionsAtAnyHeadingAndInLargeCoordinates) {
    const auto expected = SectionsOfRoadAt({{0, 0}, 1, 0});
    // Makes sure that there is real cut at one end and real fill at the other; otherwise equal but
    // empty results would pass.
    EXPECT_GT(expected.at("P1 areas")[0].x, 20);
    EXPECT_GT(expected.at("P9 areas")[0].y, 10);
    // At this size neighbouring doubles are about 1e-9 apart, which leaves room below the
    // tolerance of 1e-5 unless the calculation loses digits.
    const c_Point2d far{5'462'310.25, 5'101'877.5};
    for (const Placement& place : {Placement{{0, 0}, 0, 1},
                                   {{0, 0}, -1, 0},
                                   {{0, 0}, 0, -1},
                                   {far, 1, 0},
                                   {far, -0.6, -0.8},
                                   {far, 0.28, -0.96}}) {
        SCOPED_TRACE(testing::Message()
                     << place.origin.x << " heading " << place.east << ", " << place.north);
        auto found = SectionsOfRoadAt(place);
        // Compared before the loop, because found[name] adds an empty entry for a missing name.
        // Such an entry then fails the comparison by its length.
        EXPECT_EQ(found.size(), expected.size());
        const auto near = [](const AcGePoint2d& a, const AcGePoint2d& b) { return a.distanceTo(b) < 1e-5; };
        for (const auto& [name, points] : expected)
            EXPECT_TRUE(std::ranges::equal(found[name], points, near)) << name;
    }
}

}  // namespace

/*
 * Checks that parts drawn beside a track in one cross section land where they should when copied
 * into another whose formation is canted, wider and broken elsewhere. The fixture builds a short
 * railway and recalculates its sections; each test then draws elements on the straight, where new
 * corners get tied to what is there already, and copies them into the bend. The tests compare
 * corner by corner how far the copies moved with how far the formation moved. New has to come
 * before Add, since it records the type that the copying needs.
 */
#include "railway/RailwayDefinition.h"
#include "tests/SameLine.h"
#include "tests/TestRailway.h"
#include "xsection/elements/ElementTypes.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/points/TiedPoints.h"

namespace {

// Stations of the two sections compared: drawing happens at the first, and the second only
// receives copies.
constexpr double Straight = 40, InBend = 300;
constexpr int Break = 1;  // of the formation's corners

// A level track that turns right with a cant of 100 mm, on a fill. On the straight its formation breaks 2.5 m
// right of the track, and in the bend as far left of it. There it is 15 cm wider on the left. The track ends
// in a cut.
class BesideTracks : public testing::Test, public TestRailway {
protected:
    BesideTracks() {
        Ground(
            {-100, -500}, {700, 100}, [](double, double) { return 97; }, 100);
        Axis({{0, 0}, {300, 0}, {600, -300}}, 300, 40);
        // The axis must exist by now, as both the curve and the end station of the grade line come
        // from it. The cant of 0.1 m has to be set before the sections are recalculated.
        Railway().SetNadvisanje(Curve(1), 0.1);
        GradeLine({{0, 100}, {Railway().GetOsEndStac(), 100}});
        Sections(20);
        Railway().RecalcPrecniAll();
    }

    const c_RuMnPrProfil& Drawn() const { return SectionAt(Straight).GetProfil(); }
    // Of the formation on the straight.
    BasePoint Corner(int id) const {
        const c_RuMnPrElement& formation = *Drawn().FindElementByName("PLANUM");
        return {formation.GetPointReference(id), formation.FindPointById(id)->GetPositionRef()};
    }
    // Interpolates within the first segment that runs left to right over x. Vertical and backward
    // segments are skipped, which also keeps the divisor above zero. From (0, 100) to (4, 99), x =
    // 1 gives 99.75. An x beyond the line gives 0.
    static double HeightAt(const AcGePoint2dArray& line, double x) {
        for (std::size_t i = 1; i < line.size(); ++i)
            if (line[i - 1].x <= x && x <= line[i].x && line[i - 1].x < line[i].x)
                return std::lerp(line[i - 1].y, line[i].y, (x - line[i - 1].x) / (line[i].x - line[i - 1].x));
        return 0;
    }
    double FormationAt(double stac, double x) const { return HeightAt(Points(stac, "PLANUM"), x); }

    // Draws it on the straight, and copies it into the bend together with what is drawn already.
    std::unique_ptr<c_RuMnPrElement> New(std::string_view name) {
        const auto type = Road().GetPrElemTipMap().GetOrAddType(name, name, 1);
        m_drawn.push_back(type);
        auto element = std::make_unique<c_RuMnPrElement>(type);
        element->SetOwnerProfile(&Drawn());
        return element;
    }
    // The copying names every type drawn so far, so that an element arrives together with the
    // earlier ones its points may hang on.
    void Add(std::unique_ptr<c_RuMnPrElement> element) {
        AddNewElement(Drawn(), {std::move(element), {}});
        CopyToSections(Drawn(), m_drawn, {&SectionAt(InBend)}, {});
    }
    void Draw(std::string_view name, const AcGePoint2dArray& places) {
        auto element = New(name);
        AddTiedPoints(Drawn(), *element, places);
        Add(std::move(element));
    }
    // Corner by corner, each seen from the one before.
    void Click(std::string_view name, const AcGePoint2dArray& places) {
        auto element = New(name);
        std::optional<BasePoint> last;
        for (const AcGePoint2d& place : places) {
            // The first corner has no predecessor, so last is still empty. Each corner is
            // calculated as soon as it is added, because the next may be tied to it and then needs
            // its position.
            const auto corner = element->AddPoint(MakeTiedPoint(Drawn(), place, last, element.get()));
            element->FindPointById(corner.pointId)
                ->Calculate(&Drawn(), element.get(), &Drawn().GetElements());
            last = BasePoint{corner, place};
        }
        Add(std::move(element));
    }
    AcGePoint2d OnFormation(double x) const { return {x, FormationAt(Straight, x)}; }
    // Compares heights at the same distance from the track, so the sideways shift of the break or
    // the edge doesn't enter.
    AcGeVector2d FormationMovedAt(double x) const {
        return {0, FormationAt(InBend, x) - FormationAt(Straight, x)};
    }
    // By how much the corners lie elsewhere in the bend.
    AcGePoint2dArray Moved(std::string_view name) const {
        // Corners are paired by index, so both lines need the same number in the same order; a
        // longer line in the bend makes at() throw.
        AcGePoint2dArray there = Points(InBend, name);
        const AcGePoint2dArray here = Points(Straight, name);
        for (std::size_t i = 0; i < there.size(); ++i)
            there[i] = {there[i].x - here.at(i).x, there[i].y - here.at(i).y};
        return there;
    }

private:
    c_RuMnPrElemTipIdArray m_drawn;
};

AcGePoint2dArray Box(double left, double low, double right, double high) {
    return {{left, low}, {right, low}, {right, high}, {left, high}, {left, low}};
}

// Five ways, one for each corner of a closed Box, whose first corner is repeated, or of the
// five-cornered stem.
AcGePoint2dArray AllBy(const AcGeVector2d& way) {
    return AcGePoint2dArray(5, {way.x, way.y});
}

}  // namespace

TEST_F(BesideTracks, WhatStandsOnTheFormationKeepsItsDistanceFromTheTrack) {
    const AcGePoint2d corner = Corner(Break).position;
    ASSERT_NEAR(corner.x, 2.5, 1e-6);
    // The first place is the break itself, which lies 5 m further left in the bend. What stands
    // there must still move only up or down.
    for (const double x : {corner.x, 3.0, -2.8}) {
        const std::string mast = "MAST " + std::to_string(x), base = "BASE " + std::to_string(x);
        const double top = FormationAt(Straight, x);
        Draw(mast, Box(x, top, x + 0.2, 106));
        Draw(base, Box(x - 0.1, top - 1.5, x + 0.3, top));
        const AcGeVector2d up{0, FormationAt(InBend, x) - top};
        // Without a clear change in height the comparisons below would also pass for elements that
        // never moved.
        EXPECT_GT(std::abs(up.y), 0.05);
        EXPECT_TRUE(SameLine(Moved(mast), AllBy(up), 1e-4)) << mast;
        EXPECT_TRUE(SameLine(Moved(base), AllBy(up), 1e-4)) << base;
    }
}

// Only its feet follow the formation.
TEST_F(BesideTracks, WhatReachesUpToTheTrainsKeepsItsHeightOverTheRails) {
    constexpr double Edge = 100.35, Beam = 106;
    const auto platform = [&](double a, double b) {
        return AcGePoint2dArray{OnFormation(a), OnFormation(b), {b, Edge}, {a, Edge}, OnFormation(a)};
    };
    const AcGePoint2dArray gantry{OnFormation(-3),  {-3, Beam},        {3, Beam},
                                  OnFormation(3),   OnFormation(2.8),  {2.8, Beam - 1},
                                  {-2.8, Beam - 1}, OnFormation(-2.8), OnFormation(-3)};
    const std::pair<std::string_view, AcGePoint2dArray> bodies[] = {
        {"PLATFORM", platform(1.75, 2)}, {"OPPOSITE PLATFORM", platform(-2, -1.75)}, {"GANTRY", gantry}};
    for (const auto& [name, outline] : bodies) {
        Click(name, outline);
        AcGePoint2dArray moved;
        for (const AcGePoint2d& corner : outline) {
            // Corners under the grade line's height of 100 are feet on the formation and move with
            // it; the higher ones must not move at all.
            const AcGeVector2d way = corner.y < 100 ? FormationMovedAt(corner.x) : AcGeVector2d(0, 0);
            moved.push_back({way.x, way.y});
        }
        EXPECT_TRUE(SameLine(Moved(name), moved, 1e-4)) << name;
    }
    // Those are as high as the lower one.
    EXPECT_TRUE(HasPrinted(": OPPOSITE PLATFORM isn't always as high over the road or the rail beside it"));
    // The right turn raises the left rail by the cant: an edge at 100.35 is 0.35 m above it on the
    // straight, but 0.25 m above 100.1 in the bend.
    EXPECT_TRUE(HasPrinted("+0.25 m in places, +0.35 m elsewhere"));
    EXPECT_FALSE(HasPrinted(": PLATFORM isn't always") || HasPrinted(": GANTRY isn't always"));
}

TEST_F(BesideTracks, WhatIsBuiltOnTheFormationsBreakDoesntJumpOverTheTrack) {
    auto mast = New("MAST");
    const BasePoint corner = Corner(Break);
    // Tied to the break by hand. Following it from 2.5 to -2.5 would carry the mast from 2.8 to
    // -2.2, across the track. The second point hangs on the first, so both must rise alike.
    mast->AddPoint(corner.StepTo({2.8, corner.position.y + 0.1}));
    mast->AddPoint(
        BasePoint{mast->GetFirstPointReference(), {2.8, corner.position.y + 0.1}}.StepTo({2.8, 106}));
    Add(std::move(mast));
    const double up = FormationAt(InBend, 3.3) - FormationAt(Straight, 3.3);
    EXPECT_TRUE(SameLine(Moved("MAST"), {{0, up}, {0, up}}, 1e-4));
}

TEST_F(BesideTracks, AWallAtTheFormationsEdgeGoesWithThatAndTakesItsPartsAlong) {
    // The formation runs from left to right, so its front is the left edge, the one that moves out
    // by 15 cm in the bend.
    const AcGePoint2d edge = Points(Straight, "PLANUM").front();
    const AcGePoint2d inBend = Points(InBend, "PLANUM").front();
    EXPECT_NEAR(inBend.x - edge.x, -0.15, 1e-6);
    const double inner = edge.x + 0.4, foot = edge.y - 2;
    Draw("STEM", {{inner, FormationAt(Straight, inner)}, edge, {edge.x, foot}, {inner, foot}, {inner, 99}});
    // Footing and drain touch only the stem, which therefore has to be drawn before them. All
    // three must shift as one body, sideways as well as in height.
    Draw("FOOTING", Box(edge.x - 0.8, foot - 0.5, inner + 0.5, foot));
    Draw("DRAIN", Box(inner, foot + 0.1, inner + 0.3, foot + 0.4));
    for (const char* const part : {"STEM", "FOOTING", "DRAIN"})
        EXPECT_TRUE(SameLine(Moved(part), AllBy(inBend - edge), 1e-4)) << part;
}

TEST_F(BesideTracks, ALayerAlongTheFormationBreaksWhereThatDoes) {
    const AcGePoint2dArray formation = Points(Straight, "PLANUM"), there = Points(InBend, "PLANUM");
    const AcGePoint2d corner = Corner(Break).position;
    Draw("GEOTEXTILE", {formation.front(), corner, formation.back()});
    // Unlike a mast, a layer lying along the formation must take its middle corner over to the
    // other side, from 2.5 to -2.5.
    EXPECT_TRUE(SameLine(Points(InBend, "GEOTEXTILE"),
                         {there.front(), {-2.5, FormationAt(InBend, -2.5)}, there.back()}));

    constexpr double Thickness = 0.08;
    const auto outline = [](AcGePoint2dArray line) {
        // Walks back over the three lower corners while their raised copies are appended behind
        // them, then closes the outline: seven corners in all. A corner at height 99 gets its copy
        // at 99.08.
        for (int i = 2; i >= 0; --i) line.push_back({line[i].x, line[i].y + Thickness});
        line.push_back(line.front());
        return line;
    };
    const auto inBend = [&](double x) { return AcGePoint2d(x, FormationAt(InBend, x)); };
    Click("MAT", outline({OnFormation(-3), corner, OnFormation(3)}));
    // The ends keep their distance of 3 m from the track while the middle goes to the new break,
    // and the thickness stays the same throughout.
    EXPECT_TRUE(SameLine(Points(InBend, "MAT"), outline({inBend(-3), inBend(-2.5), inBend(3)}), 1e-4));
}

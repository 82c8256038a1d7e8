/*
 * Checks how a road's drains and ditches show up in its cross-sections, its list of section
 * problems, its drawn profile and a saved record. A test gives a drain its vertices, each a
 * station with the height before and after it, then has the sections calculated or the profile
 * drawn, and reads back points, problem ranges or drawing entities. The order matters: sections
 * are laid and recalculated after the drains are added, and before the problems are asked for.
 * Expected problem ranges run from section to section, so they can end short of the drain itself.
 */
#include "host/geometry/Transform2d.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/sections/SectionProblems.h"
#include "tests/TestDrains.h"
#include "tests/road/TestProfile.h"

namespace {

struct Drainage : TestProfile, testing::Test {
    // googletest builds the fixture anew for each test, so drains and changed constants don't
    // carry over from one to the next.
    Drainage() { LayStraightRoad(); }

    // Returns 0 when the section has no points of this type. The heights in these tests lie near
    // 100, so 0 can stand for "nothing built here".
    double LowestPoint(double stac, std::string_view type) {
        EXPECT_TRUE(Road().EnsurePrecni(SectionAt(stac), SectionDetail::Quantities));
        const AcGePoint2dArray points = Points(stac, type);
        return points.empty() ? 0 : std::ranges::min(points, {}, &AcGePoint2d::y).y;
    }

    // In a cut, where the constants ask for a ditch on the right: a new road has a sidewalk on either side.
    void LayInACutWithADitch(double startHeight, double endHeight) {
        // Vertices 0 and 1 are the two ends of the grade line. Heights below the ground at 100 put
        // the road in a cut.
        for (const auto& [end, height] : {std::pair(0, startHeight), {1, endHeight}})
            EditCurve<c_RuMnKrivVertLom>(Road().GetNiveleta(), end,
                                         [&](auto& lom) { lom.SetVisina(height, false); });
        for (const auto& [id, value] : {std::pair(Parameter::HasSidewalk, 0),
                                        {Parameter::CutDrainageKind, static_cast<int>(CutDrainage::Ditch)}})
            SetConstant({ParameterFolder::Road, ParameterFolder::Right, ParameterFolder::DrainageMode}, id,
                        value);
    }
};

TEST_F(Drainage, TheLastDrainThatReachesAStationCounts) {
    // From station 0 to 50 this ditch and the drain below overlap; from there to 150 the ditch
    // goes on alone.
    AddDrain(Road(), Side::Right, DrainageKind::Ditch, {{0, 100.5, 100.5}, {150, 100.5, 100.5}});
    AddDrain(Road(), Side::Right, DrainageKind::Drain, {{0, 100.2, 100.2}, {50, 100.2, 100.2}});
    AddDrain(Road(), Side::Right, DrainageKind::Sewer, {{0, 97, 97}, {150, 96, 96}});  // isn't built
    c_RuRdPrecniOdvodnja result;
    // Height 0 marks a station where nothing may be found. 160 is past all three, 100 is past the
    // drain's end at 50 and so gets the ditch, and 20 gets the drain, which was added after the
    // ditch. The sewer reaches 100 and 20 too, but is passed over.
    for (const auto& [stac, height, kind] : {std::tuple(160, 0.0, DrainageKind::None),
                                             {100, 100.5, DrainageKind::Ditch},
                                             {20, 100.2, DrainageKind::Drain}}) {
        Road().FindFolder2ObjectAtStac(stac, result);
        EXPECT_EQ(std::tuple(result.found, result.height, result.kind), std::tuple(height != 0, height, kind))
            << stac;
    }
    // The result still holds the drain found at 20, so this also shows that a search without a hit
    // clears the flag.
    Road().FindFolder1ObjectAtStac(20, result);
    EXPECT_FALSE(result.found);

    Sections(20);
    const auto problems = FindSectionProblems(Road());
    // With sections 20 apart, 40 is the last one before the drain's end at 50.
    const SectionProblemRange replaced{SectionProblem::DrainReplaced, 0, 40, "Odvod"};
    EXPECT_NE(std::ranges::find(problems, replaced), problems.end());
}

TEST_F(Drainage, SectionsFollowADitchAsItIsLaidChangedAndRemoved) {
    EXPECT_EQ(LowestPoint(40, "JAREK_LEVO"), 0);
    auto& ditch = AddDrain(Road(), Side::Left, DrainageKind::Ditch, {{0, 99.6, 99.6}, {100, 99.1, 99.1}});
    // The ditch falls 0.5 over 100, so at 40 it is at 99.6 - 0.2 = 99.4. The other side, and
    // station 120 past its end, must stay without one.
    EXPECT_NEAR(LowestPoint(40, "JAREK_LEVO"), 99.4, 1e-6);
    EXPECT_EQ(LowestPoint(40, "JAREK_DESNO"), 0);
    EXPECT_EQ(LowestPoint(120, "JAREK_LEVO"), 0);

    // Lowering the end to 98.6 makes the fall 1.0 over 100, which gives 99.6 - 0.4 = 99.2 at 40.
    EditCurve<c_RuMnKrivVertKaskada>(ditch.GetNiveleta(), 1,
                                     [](auto& end) { end.SetVisini(98.6, 98.6, false); });
    EXPECT_NEAR(LowestPoint(40, "JAREK_LEVO"), 99.2, 1e-6);
    ditch.GetParentFolder()->RemoveObject(&ditch);
    EXPECT_EQ(LowestPoint(40, "JAREK_LEVO"), 0);
}

TEST_F(Drainage, ASectionStaysAtTheEndOfADitchWhenTheRoadGetsLongerBeforeIt) {
    AddDrain(Road(), Side::Left, DrainageKind::Ditch, {{0, 99.6, 99.6}, {100, 99.1, 99.1}});
    Sections(20);
    // Moving the start back by 0.1 adds 0.1 to the stations behind it, so the ditch now ends at
    // 100.1.
    EditCurve(Road().GetOs(), 0, [](auto& start) { start.SetTeme({-0.1, 0}, false); });
    const auto hasSection = [&](double stac) {
        int next = -1;
        return Road().GetPrProfilDefSeznam().FindByStac(stac, next, 1e-6) >= 0;
    };
    // The section at the ditch's end goes with it to 100.1, while 80 and 120 keep their round
    // stations. The tolerance of 1e-6 keeps 100 and 100.1 apart.
    EXPECT_TRUE(hasSection(80) && hasSection(100.1) && hasSection(120));
    EXPECT_FALSE(hasSection(100));
}

TEST_F(Drainage, ADitchThatWouldLieOverTheShoulderIsNamed) {
    // The ditch stays at 103 up to 50 and is down to 101 at 60, so 40 is the last section with the
    // full height.
    AddDrain(Road(), Side::Left, DrainageKind::Ditch,
             {{0, 103, 103}, {50, 103, 103}, {70, 99, 99}, {100, 99, 99}});
    Sections(20);
    Road().RecalcPrecniAll();
    const auto problems = FindSectionProblems(Road());
    const SectionProblemRange unbuilt{SectionProblem::DitchWithoutPlace, 0, 40, "Odvod"};
    EXPECT_NE(std::ranges::find(problems, unbuilt), problems.end());
}

// Over level ground at 100, with a brook at 98 between the sections at 100 and 105.
TEST_F(Drainage, ADitchOverTheGroundIsNamedUnlessItsWaterComesOutThere) {
    // 100 and 105 lie 2.5 from the middle of the brook, 95 and 110 lie 7.5 from it, so of the
    // sections 5 apart just those two are over the low ground.
    Ground(
        {-50, -50}, {250, 50}, [](double x, double) { return std::abs(x - 102.5) < 5 ? 98 : 100; }, 5);
    using Stretches = std::vector<std::pair<double, double>>;
    // The first ditch is above ground up to its step at 50, where the height before the step
    // counts. The second crosses the brook at about 99.3 and runs on falling, so it is named
    // there. The third has its low point at 100 and the fourth ends there, so their water comes
    // out at the brook and nothing is named.
    const std::pair<std::vector<DrainVertex>, Stretches> cases[] = {
        {{{0, 100.5, 100.5}, {50, 100.5, 99.5}, {90, 99.4, 99.4}}, {{0, 50}}},
        {{{0, 99.6, 99.6}, {200, 99, 99}}, {{100, 105}}},
        {{{0, 99.6, 99.6}, {100, 99.2, 99.2}, {200, 99.6, 99.6}}, {}},
        {{{0, 99.6, 99.6}, {100, 99.2, 99.2}}, {}}};
    for (const auto& [heights, stretches] : cases) {
        auto& ditch = AddDrain(Road(), Side::Left, DrainageKind::Ditch, heights);
        Sections(5);
        Road().RecalcPrecniAll();
        Stretches named;
        for (const SectionProblemRange& range : FindSectionProblems(Road()))
            if (range.problem == SectionProblem::DitchOverGround) named.emplace_back(range.from, range.to);
        EXPECT_EQ(named, stretches) << "from " << heights[0].from << " to " << heights.back().to;
        // A ditch left in place would still be there for the next case and add its own ranges.
        ditch.GetParentFolder()->RemoveObject(&ditch);
    }
}

TEST_F(Drainage, TheDitchOfTheConstantsIsNamedWhereADrainTakesItsPlace) {
    LayInACutWithADitch(98, 98);
    for (const Side side : BothSides)
        AddDrain(Road(), side, DrainageKind::Drain, {{50, 96.5, 96.5}, {150, 96.5, 96.5}});
    Road().RecalcPrecniAll();
    // The whole list is compared: the drain on the left replaces no ditch and must not be named.
    // 60 and 140 are the outermost sections between 50 and 150.
    EXPECT_EQ(FindSectionProblems(Road()),
              (std::vector<SectionProblemRange>{{SectionProblem::DrainReplaced, 60, 140, "Ditch right"}}));
}

// The formation turns over with the cross-fall and lifts the ditch by some 30 cm; the road falls by 1 %.
TEST_F(Drainage, TheDitchOfTheConstantsIsNamedWhereItRisesAgainstTheWater) {
    LayInACutWithADitch(98.5, 96.5);
    c_RuRdPrSkloniOdsek turning;
    for (const auto& [stac, fall] : {std::pair(85, -4), {105, 4}})
        turning.AddTocka({{nullptr, RelativeKind::Station, double(stac)}, double(fall)});
    Road().ChangePrSkloniOdseki()->AddOdsek(turning);
    // Between 80 and 100 the cross-fall goes from -4 to 2, three quarters of the turn, which lifts
    // the ditch by roughly 22 cm while the road falls 20 cm. The remaining quarter is less than
    // the fall up to 120, so the range ends at 100.
    const std::vector<SectionProblemRange> rises{{SectionProblem::DitchRises, 80, 100, "Ditch right"}};
    Road().RecalcPrecniAll();
    EXPECT_EQ(FindSectionProblems(Road()), rises);

    const auto setDitch = [&](double depth, double width) {
        for (const auto& [id, value] :
             {std::pair(Parameter::DitchDepth, depth), {Parameter::DitchBottomWidth, width}})
            SetConstant({ParameterFolder::Road, ParameterFolder::Right, ParameterFolder::Ditch}, id, value);
        Road().RecalcPrecniAll();
    };
    setDitch(0, 0);
    EXPECT_TRUE(FindSectionProblems(Road()).empty()) << "there is none";
    // Bringing the ditch back brings the finding back, so the empty list before came from the
    // missing ditch.
    setDitch(0.4, 0.5);
    EXPECT_EQ(FindSectionProblems(Road()), rises);

    // Its grade line falls evenly by 2 over 200, whatever the cross-fall does. A ditch in place of
    // the constants' ditch isn't named as replaced, as a drain would be.
    AddDrain(Road(), Side::Right, DrainageKind::Ditch, {{0, 97.3, 97.3}, {200, 95.3, 95.3}});
    Road().RecalcPrecniAll();
    EXPECT_TRUE(FindSectionProblems(Road()).empty()) << "with a grade line of its own";
}

TEST_F(Drainage, ADrainIsNamedWhereTheRoadWasLoweredUnderIt) {
    AddDrain(Road(), Side::Right, DrainageKind::Drain,
             {{0, 101.9, 101.9}, {50, 101.9, 101.9}, {70, 98, 98}, {100, 98, 98}});
    Sections(20);
    Road().RecalcPrecniAll();
    const auto problems = FindSectionProblems(Road());
    const SectionProblemRange high{SectionProblem::DrainOverFormation, 0, 40, "Odvod"};
    EXPECT_NE(std::ranges::find(problems, high), problems.end());
}

TEST_F(Drainage, IsDrawnInTheRoadsProfileWithItsStepsAndLabels) {
    auto& drain = AddDrain(Road(), Side::Left, DrainageKind::Drain,
                           {{20, 101, 101}, {70, 100.5, 100.1}, {170, 99.6, 99.6}});
    EXPECT_EQ(On<AcDbLine>("Od1").size(), 3u);
    // The profile draws heights tenfold and 10000 up: 101 becomes 11010. The step at 70 is a
    // vertical line of its own between two sloping ones.
    EXPECT_TRUE(HasLine({20, 11010}, {70, 11005}, "Od1"));
    EXPECT_TRUE(HasLine({70, 11005}, {70, 11001}, "Od1"));
    EXPECT_TRUE(HasLine({70, 11001}, {170, 10996}, "Od1"));
    const auto labels = On<AcDbBlockReference>("Od1");
    ASSERT_EQ(labels.size(), 3u);
    EXPECT_LT(labels[1]->position().plan().distanceTo({70, 11013}), 1e-6);
    EXPECT_EQ(Attribute(*labels[1], "VISINA"), "100.5 / 100.1");
    // PN is the slope in percent before the vertex, -0.5 over 50, and SN the one after it, -0.5
    // over 100. The first vertex has nothing before it, so its PN stays empty.
    EXPECT_NEAR(std::stod(Attribute(*labels[1], "PN")), -1, 1e-9);
    EXPECT_NEAR(std::stod(Attribute(*labels[1], "SN")), -0.5, 1e-9);
    EXPECT_EQ(Attribute(*labels[0], "PN"), "");

    drain.EraseVp();
    EXPECT_TRUE(On<AcDbEntity>("Od1").empty());
}

// As those on both sides of a road mostly do.
TEST_F(Drainage, LeavesRoomForTheLabelsOfOneThatBreaksAtTheSameStations) {
    // The two lines are 0.3 to 0.4 apart in height, just 3 to 4 units in the drawing, so labels
    // placed without regard to each other would collide.
    auto& left = AddDrain(Road(), Side::Left, DrainageKind::Drain,
                          {{20, 99.4, 99.4}, {70, 99.2, 99.2}, {170, 99, 99}});
    AddDrain(Road(), Side::Right, DrainageKind::Ditch, {{20, 99, 99}, {70, 98.9, 98.9}, {170, 98.7, 98.7}});
    const auto labels = [&] {
        AcGePoint2dArray places;
        std::vector<const AcDbText*> texts;
        for (const AcDbBlockReference* label : On<AcDbBlockReference>("Od1")) {
            places.push_back(label->position().plan());
            for (const auto& text : label->attributes())
                if (!text->textString().empty()) texts.push_back(text.get());
        }
        // Three vertices on each of two drains. After the left one is redrawn the count must still
        // be six, so its old labels have to go first.
        EXPECT_EQ(places.size(), 6u);
        ExpectNoneOnAnother(texts);
        std::ranges::sort(places, {}, [](const AcGePoint2d& place) { return std::pair(place.x, place.y); });
        return places;
    };
    // They stand the same whichever was drawn last.
    const AcGePoint2dArray drawnTogether = (Road().DrawVp(), labels());
    left.DrawVp();
    EXPECT_EQ(labels(), drawnTogether);
}

TEST_F(Drainage, MovesWithTheRoadsAxisAndProfileAndIsErasedWithThem) {
    auto& drain = AddDrain(Road(), Side::Right, DrainageKind::Drain, {{20, 101, 101}, {120, 100, 100}});
    // The road gets 30 longer at its start, so the drain's stations 20 and 120 become 50 and 150
    // while its heights stay.
    MoveApex(0, {-30, 0});
    EXPECT_TRUE(HasLine({50, 11010}, {150, 11000}, "Od1"));
    EXPECT_NEAR(drain.GetNiveleta().GetExtents().xmax, 150, 1e-6);

    // The offset is added to the drawn stations, 50 becoming 350, and the drain takes it from its
    // road.
    Road().SetStacOffset(300);
    Road().DrawVp();
    EXPECT_EQ(drain.AddStacOffset(0), 300);
    EXPECT_TRUE(HasLine({350, 11010}, {450, 11000}, "Od1"));
    Road().EraseDrawing();
    EXPECT_TRUE(On<AcDbEntity>("Od1").empty());
}

TEST_F(Drainage, ThatAFileMakesFollowItselfStandsAlone) {
    auto& drain = AddDrain(Road(), Side::Left, DrainageKind::Ditch, {});
    RecordWriter out;
    // The qualified call writes just the base class's part, so that the rest can be put together
    // by hand, with the drain itself as the object it refers to.
    drain.c_RuMnDesignObject::Save(out);
    out.Int32(2);
    c_RuMnObjectRef(&drain).Save(out);
    drain.GetParentFolder()->RemoveObject(&drain);

    RecordReader in(out.Data());
    const auto read = ReadDesignObject(DesignObjectKind::Drainage, nullptr, in);
    ASSERT_TRUE(read);
    // With no road to lean on, the axis and units must be its own, and the profile view leaves
    // heights as they are: 5 stays 5.
    EXPECT_EQ(read->GetOs().GetOwner(), read.get());
    EXPECT_NE(&read->GetUnits(), &Road().GetUnits());
    EXPECT_EQ(ToOdvodnjaObject(read.get())->GetRoadObject(), nullptr);
    c_Transform2d view{};
    read->GetVpTransform(view);
    EXPECT_EQ(view.GetY(5), 5);
    EXPECT_FALSE(read->ZoomVp());

    // A record one byte short must give no object at all, not a half-read one.
    RecordReader cutShort(std::string_view(out.Data()).substr(0, out.Data().size() - 1));
    EXPECT_FALSE(ReadDesignObject(DesignObjectKind::Drainage, nullptr, cutShort));
}

}  // namespace

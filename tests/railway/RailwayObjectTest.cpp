/*
 * Tests the railway from its alignment to its reports: the cant along the axis, tracks found among
 * surveyed points, neighbours, imported lists of cant and offset, saving and pasting. A test lays
 * an axis and a grade line, changes curves, sections or points, and reads the result from
 * GetNadvisanjeAtStac, from GetTrackInSection or as the text of a value. Texts about the existing
 * track come from a section's calculation, so Calculate goes before ValueAt there. Many tests
 * import several lists into one railway, since what a later list replaces depends on the earlier
 * ones. Lists give the cant in millimetres, the code in metres, and offsets are positive to the
 * right.
 */
#include "alignment/undo/UndoManager.h"
#include "design/objects/DesignClipboard.h"
#include "design/objects/DrawingGroups.h"
#include "host/geometry/Transform2d.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "platform/database/entities/Annotations.h"
#include "platform/os/Format.h"
#include "railway/Cant.h"
#include "railway/calc/RailwayCalculation.h"
#include "road/import/TextImport.h"
#include "road/reports/QuantityReports.h"
#include "road/reports/StationReports.h"
#include "road/sections/SectionProblems.h"
#include "tests/CompoundBend.h"
#include "tests/TestRailway.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/stations/ListedMeasures.h"
#include "xsection/stations/SectionsToRedraw.h"

#include <fstream>

namespace {

struct RailwayObject : TestRailway, testing::Test {
    static double CantAt(const c_RuRlRailwayObject& railway, double stac) {
        // Starting from 1 tells a lookup that leaves the value alone from one that writes 0.
        double cant = 1;
        railway.GetNadvisanjeAtStac(stac, cant);
        return cant;
    }

    std::string ValueAt(double stac, DataType type) const {
        std::string text;
        SectionAt(stac).GetDataValText(type, text, Railway().GetUnits());
        return text;
    }

    // Calculates the whole section if need be, before its calculation is used. The cast is to a
    // reference, so a calculation of another type throws instead of giving null.
    const c_RuRlPrecniCalculation2& Calculate(double stac) const {
        EXPECT_TRUE(Railway().EnsurePrecni(SectionAt(stac), SectionDetail::Whole));
        return dynamic_cast<const c_RuRlPrecniCalculation2&>(*SectionAt(stac).GetCalculation());
    }

    void ImportList(const std::string& lines) {
        const TemporaryFolder folder;
        // The stream is a temporary and closes at the end of this statement, so the list is in the
        // file before the import reads it.
        std::ofstream(folder / "list.txt") << lines;
        ImportPrecniSeznam(Railway(), folder / "list.txt");
    }

    // Gives the value itself, not a copy, so that tests can change it. The railway must have the
    // folder and the parameter, as neither search is checked.
    static c_RuMnDataVal& BallastWidth(c_RuRlRailwayObject& railway) {
        return *railway.ChangeParameters()
                    ->FindFolder(ParameterFolder::Track)
                    ->GetValues()
                    .GetDefaults()
                    .FindById(Parameter::BallastWidth);
    }

    std::string Record() const {
        RecordWriter out;
        EXPECT_TRUE(Railway().Save(out));
        return out.Take();
    }
};

TEST_F(RailwayObject, ComesBackAsItWasAlsoWhenNoSectionWasEverCalculated) {
    const std::string saved = Record();
    RecordReader in(saved);
    ASSERT_TRUE(Railway().Load(in));
    // Compared within EXPECT_TRUE, a difference doesn't print two binary records.
    EXPECT_TRUE(Record() == saved);
}

TEST_F(RailwayObject, NamesWhereTheFormationIsTooNarrowForTheBallast) {
    LayCurvedTrack();
    Railway().RecalcPrecniAll();
    EXPECT_TRUE(FindSectionProblems(Railway()).empty());
    BallastWidth(Railway()).SetDouble(5.2);
    Railway().RecalcPrecniAll();
    // Adjoining sections with the same problem make one range, here from the first section to the
    // last.
    EXPECT_EQ(FindSectionProblems(Railway()),
              (std::vector<SectionProblemRange>{{SectionProblem::FormationTooNarrow, 0, 1020}}));
    EXPECT_NE(ListTotalVolumes(Railway()).rows.front().back(), "") << "its earth counts all the same";
}

TEST_F(RailwayObject, CantRisesAlongTheTransitionsAndRaisesTheOuterRail) {
    LayCurvedTrack();
    EditCurve(Railway().GetOs(), 1, [](c_RuMnKrivLokPreh& curve) { curve.SetDolzinaPrehodnice2(40, false); });
    const double start = Curve(1).GetStac(), end = Curve(1).GetEndStac();
    // The ramps follow the transitions, 80 m at the entry and now 40 m at the exit. So 20 m after
    // the start there is 0.1 * 20 / 80 = 0.025, and 10 m before the end 0.1 * 10 / 40 = 0.025 too.
    for (const auto& [stac, cant] : {std::pair(start - 1, 0.0),
                                     {start, 0},
                                     {start + 20, 0.025},
                                     {start + 80, 0.1},
                                     {end - 41, 0.1},
                                     {end - 10, 0.025},
                                     {end, 0},
                                     {end + 1, 0}})
        EXPECT_NEAR(CantAt(Railway(), stac), cant, 1e-12) << stac - start;

    // The curve now turns right, which makes the same cant negative. Without an entry transition
    // there is nothing to rise along, so 1 mm into the curve the cant is already full.
    MoveApex(2, {600, -600});
    EditCurve(Railway().GetOs(), 1, [](c_RuMnKrivLokPreh& curve) { curve.SetDolzinaPrehodnice1(0, false); });
    EXPECT_EQ(CantAt(Railway(), Curve(1).GetStac() + 0.001), -0.1);
    EXPECT_NEAR(CantAt(Railway(), Curve(1).GetEndStac() - 10), -0.025, 1e-12);
}

TEST_F(RailwayObject, CantLeadsFromArcToArcWhereNoStraightLiesBetween) {
    Axis({{-200, 0}, {378.277, 372.616}});
    InsertCompoundBend(*this, {0, 0});
    Railway().SetNadvisanje(Curve(1), 0.08);
    Railway().SetNadvisanje(Curve(2), 0.12);
    const double joint = Curve(1).GetEndStac(), length = Curve(2).GetDolzinaPrehodnice1();
    // The second curve's entry transition carries the whole change, from 0.08 at the joint to 0.12
    // at its end, so 0.1 in the middle. The cant doesn't go down to 0 at the joint.
    for (const auto& [stac, cant] : {std::pair(joint - 1, 0.08),
                                     {joint, 0.08},
                                     {joint + length / 2, 0.1},
                                     {joint + length, 0.12},
                                     {Curve(2).GetEndStac() + 1, 0}})
        EXPECT_NEAR(CantAt(Railway(), stac), cant, 1e-9) << stac - joint;
}

TEST_F(RailwayObject, CantIsThatOfTheArcWhereTheAxisBeginsOrEndsWithinOne) {
    // The points lie on a quarter of a circle of radius 200 around (0, 200). As there is neither a
    // straight nor a transition, the cant is full from station 0 to the end.
    Railway().GetOs().InsertKrivinaLokPreh(
        nullptr, {{0, 0}, {100 * std::sqrt(2), 200 - 100 * std::sqrt(2)}, {200, 200}},
        TransitionType::Clothoid, 0, 0);
    Axis({{200, 200}});  // as a polyline ends
    Railway().SetNadvisanje(Curve(0), 0.1);
    for (const double stac : {0.0, 50.0, Railway().GetOsEndStac()})
        EXPECT_EQ(CantAt(Railway(), stac), 0.1) << stac;
}

// Its ends are typed to the millimetre.
TEST_F(RailwayObject, CantIsThatOfTheArcWhereThatBeginsAndEndsAHairWithinTheAxis) {
    // At a right angle the tangents are as long as the radius, 100 m, and both legs measure 100.01
    // m. A straight of 1 cm is left at either end, and station 0 lies in it, but must have the
    // cant of the arc.
    Axis({{99.99, 0}, {200, 0}, {200, 100.01}}, 100);
    Railway().SetNadvisanje(Curve(1), 0.1);
    for (const double stac : {0.0, 50.0, Railway().GetOsEndStac()})
        EXPECT_EQ(CantAt(Railway(), stac), 0.1) << stac;
}

TEST_F(RailwayObject, AnExistingTrackRunsOnBetweenSurveyedSectionsAndAPoleDoesnt) {
    LayStraightRoad();
    Sections(20);
    const auto survey = [&](const char* name, const AcGePoint3d& point) {
        c_ZeminApp& terrain = *GetZeminApp();
        SectionAt(point.x).AddTerrainPoint(
            terrain.AddImportedTocka(terrain.EnsureFirstPovrsina(), point, name, {}));
    };
    // The middle of the track is 0.2 m to the right of the axis at 100 and 1.2 m at 140. Halfway
    // between them, at 120, that makes 0.7 m and a rail level of 101.8, though nothing was
    // surveyed there. A pole stands at one place, so it isn't carried over.
    for (const auto& [stac, toRight, height] : {std::tuple(100, 0.2, 101.9), {140, 1.2, 101.7}}) {
        survey("GRT1", {double(stac), -toRight + 0.75, height});
        survey("GRT1", {double(stac), -toRight - 0.75, height});
        survey("D", {double(stac), -3.1, 102.5});
    }
    Calculate(120);
    EXPECT_EQ(ValueAt(120, DataType::TrackShift), "-0.7");
    EXPECT_EQ(ValueAt(120, DataType::ExistingRailHeight), "101.8");
    EXPECT_EQ(ValueAt(120, DataType::PoleDistance), "");
    // 80 has a surveyed section on one side only, so the track isn't extended to it.
    Calculate(80);
    EXPECT_EQ(ValueAt(80, DataType::TrackShift), "") << "beside the surveyed ones";
}

TEST_F(RailwayObject, ExistingTracksRunAlongTheirRailsWhicheverSectionsThereAre) {
    LayStraightRoad();
    // The rails are lowest at 95, which is one of the surveyed stations, -10 + 7 * 15. Straight
    // lines between the points therefore give the exact height at any section, although the
    // sections, 20 m apart, mostly lie between the points.
    const auto heightAt = [](double stac) { return 101.5 + std::abs(stac - 95) / 100; };
    for (int x = -10; x < 220; x += 15)
        for (const double y : {0.85, -0.65, -3.15, -4.65})
            GetZeminApp()->AddImportedTocka(GetZeminApp()->EnsureFirstPovrsina(), {double(x), y, heightAt(x)},
                                            "GRT", {});
    for (int stac = 0; stac <= 200; stac += 20) {
        SectionAt(stac).SetTerrainFromNearPoints(true);
        Calculate(stac);
        EXPECT_EQ(ValueAt(stac, DataType::TrackShift), "0.1") << stac;
        EXPECT_EQ(std::stod(ValueAt(stac, DataType::ExistingRailHeight)), heightAt(stac)) << stac;
        // The second track has its rails at -3.15 and -4.65, so its middle is 3.9 m to the right.
        // The ground has to stay at 100, which shows that no rail was taken for terrain.
        EXPECT_NEAR(SectionAt(stac).GetProfil().GetXlinePosition("OS_GRT_2"), 3.9, 1e-9) << stac;
        for (const AcGePoint2d& point : Points(stac, "ZEMIN")) EXPECT_EQ(point.y, 100) << stac;
    }
}

// Over a bridge: their heights there are those of a straight, and so is the lift in the drawn section.
TEST_F(RailwayObject, NamesWhereTheExistingRailsWerentMeasured) {
    LayStraightRoad();
    Sections(20);
    for (int x = 0; x <= 200; x += 10)
        for (const double y : {0.75, -0.75})
            if (x <= 90 || x >= 150)
                GetZeminApp()->AddImportedTocka(GetZeminApp()->EnsureFirstPovrsina(), {double(x), y, 101.5},
                                                "GRT", {});
    Railway().RecalcPrecniAll();
    // The rails were measured up to 90 and again from 150. Of the sections, every 20 m, those at
    // 100, 120 and 140 lie in the gap.
    EXPECT_EQ(FindSectionProblems(Railway()),
              (std::vector<SectionProblemRange>{{SectionProblem::RailsUnmeasured, 100, 140}}));
    // With the rails at 101.5 and the design level at 102, the lift is 0.5 at both sections. At
    // 120 the level is only assumed from both sides of the gap, and the tilde marks that.
    for (const auto& [stac, lift] : {std::pair(80, "0.500"), {120, "~0.500"}}) {
        // Clears the section drawn before, so that its text can't be taken for that of this one.
        EraseDrawingGroup(Railway(), DrawingGroup::Sections);
        ASSERT_TRUE(Railway().DrawPrecniAt(SectionAt(stac), {0, 103, 1, 1}, false));
        EXPECT_TRUE(std::ranges::any_of(OnLayer<AcDbText>("PROPIS"), [&](const AcDbText* text) {
            return text->textString() == lift;
        })) << stac;
    }
}

TEST_F(RailwayObject, ACurveWhoseRemovalIsUndoneStillHasItsCant) {
    LayCurvedTrack();
    Railway().GetOs().RemoveKrivinaAt(1);
    double cant = 1;
    // Without a curve there is no cant here: the lookup returns false and also sets the value to
    // 0. CantAt, which ignores the result, depends on that.
    EXPECT_FALSE(Railway().GetNadvisanjeAtStac(500, cant));
    EXPECT_EQ(cant, 0);
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_EQ(CantAt(Railway(), 500), 0.1);
}

TEST_F(RailwayObject, ShowsCantInMillimetresAndAnglesInGon) {
    LayCurvedTrack();
    std::string cant, none, deflection;
    Railway().GetKrivinaDataVal(Curve(1), DataType::RailCant, cant);
    Railway().GetKrivinaDataVal(Curve(0), DataType::RailCant, none);
    Railway().GetKrivinaDataVal(Curve(1), DataType::Deflection, deflection);
    EXPECT_EQ(std::stod(cant), 100);
    EXPECT_EQ(none, "");
    // A right angle has 100 gon.
    EXPECT_EQ(std::stod(deflection), 100);
    EXPECT_EQ(Railway().GetKrivinaNagibText(Curve(0)), "h=0 mm");
    EXPECT_EQ(ValueAt(200, DataType::SectionCant), "h=51 mm");
    EXPECT_EQ(std::stod(ValueAt(200, DataType::ApexHeight)), 103);
}

TEST_F(RailwayObject, ASectionsOwnCantAndOffsetCountOnlyWhileTheyAreSet) {
    LayCurvedTrack();
    // Both values are stored but switched off, so the curve's cant of 0.1 counts and raises the
    // right rail, the outer one, to 103.1. Tilted by 0.1 over 1.5 m, its 0.75 m from the axis
    // become 0.748.
    SectionAt(500).SetNadvisanje(false, 0.03);
    SectionAt(500).SetOdmik(false, 2);
    EXPECT_NEAR(Calculate(500).GetRightRailTop().y, 103.1, 1e-9);
    EXPECT_NEAR(Calculate(500).GetRightRailTop().x, 0.748, 1e-3);

    // An imported cant of 0 is a value like any other, not a missing one. It overrides the
    // curve's, so the rail is at 103 again, and 2 + 0.75 = 2.75 m from the axis.
    SectionAt(500).SetImportedTrack(0, 2);
    EXPECT_NEAR(Calculate(500).GetRightRailTop().y, 103, 1e-9);
    EXPECT_NEAR(Calculate(500).GetRightRailTop().x, 2.75, 1e-9);
    EXPECT_EQ(ValueAt(500, DataType::SectionCant), "h=0 mm");
}

TEST_F(RailwayObject, CalculatesNeitherARoadsSectionNorOneOutsideTheGradeLine) {
    Axis({{0, 0}, {200, 0}});
    GradeLine({{0, 102}, {100, 102}});
    Sections(20);
    EXPECT_TRUE(Railway().CalcPrecni(SectionAt(80), true, true));
    // The axis goes on to 200, but the grade line ends at 100, and without a height there is
    // nothing to calculate.
    EXPECT_FALSE(Railway().CalcPrecni(SectionAt(120), true, true));
    c_RuRdPrProfilDef ofRoad(&Railway().GetPrProfilDefSeznam(), 0, "P", &SectionAt(80).GetPosition());
    EXPECT_FALSE(Railway().CalcPrecni(ofRoad, true, true));
}

TEST_F(RailwayObject, EachNeighbourGivesItsOwnStation) {
    LayStraightRoad();
    AddNeighbour({{-10, 4}, {200, 4}}, 102);
    AddNeighbour({{0, 101}, {200, 101}}, 102);
    AddNeighbour({{200, -5}, {0, -5}}, 102);
    const std::vector<NeighbouringTrack> tracks = Railway().FindNeighbouringTracks(40);
    // The neighbour 101 m away is too far off to count. That on the left has a negative offset,
    // that on the right a positive one, whichever way it runs.
    ASSERT_EQ(tracks.size(), 2u);
    EXPECT_NEAR(tracks[0].offset, -4, 1e-9);
    EXPECT_NEAR(tracks[1].offset, 5, 1e-9);
    const c_RuMnUnits& units = Railway().GetUnits();
    // The first neighbour begins 10 m earlier, so it has 50 here, and the third runs the other way
    // from 200, so it has 160. The second is out of reach and leaves its column empty: the columns
    // go by the order of the neighbours, not by the tracks found.
    EXPECT_EQ(ValueAt(40, DataType::Track1Station), units.FormatStac(50.0));
    EXPECT_EQ(ValueAt(40, DataType::Track2Station), "");
    EXPECT_EQ(ValueAt(40, DataType::Track3Station), units.FormatStac(160.0));
}

TEST_F(RailwayObject, AGradeBreakKeepsItsPlaceInThePlanAlsoFromAnOlderFile) {
    Axis({{0, 0}, {600, 0}, {600, 600}}, 400, 80);
    c_RuMnAlignment& gradeLine = Railway().GetNiveleta();
    for (const double stac : {0.0, 100.0, 1000.0}) Railway().CreateVertLom(nullptr, stac, 100, 10000);
    EXPECT_EQ(gradeLine.GetKrivinaAt(1)->GetType(), CurveKind::RailGradeBreak);
    // As breaks once were: bound to their share of the straight.
    c_RuMnKrivRelativePos share;
    Railway().GetOs().GetRelativePosAtStac(share, 50);
    gradeLine.InsertKrivina(gradeLine.GetKrivinaAt(1),
                            std::make_unique<c_RuMnKrivRailVertLom>(
                                &gradeLine, c_RuMnAlgnPosDefinition(&Railway().GetOs(), share), 100, 10000),
                            true, false);
    const TemporaryFolder folder;
    // The name is given once for saving and again for opening.
    AnswerFile(folder / "proga.ruw");
    ASSERT_TRUE(Workspace().SaveAs());
    AnswerFile(folder / "proga.ruw");
    ASSERT_TRUE(OpenWorkspace());

    MoveApex(0, {-10, 0});
    MoveApex(2, {600, 900});
    // The straight now begins 10 m earlier. A break that keeps its place in the plan moves from 50
    // to 60. Bound to its share of a straight of about 159 m, it would come to about 53 instead.
    for (const auto& [index, stac] : {std::pair(1, 60.0), {2, 110.0}}) {
        c_Point2d apex;
        ASSERT_TRUE(Railway().GetNiveleta().GetKrivinaAt(index)->GetTeme(apex));
        EXPECT_NEAR(apex.x, stac, 1e-6);
    }
}

TEST_F(RailwayObject, SurveyedRailsAndPolesAreNoGround) {
    const auto survey = [](const char* name, const AcGePoint3d& point) {
        return GetZeminApp()->AddImportedTocka(GetZeminApp()->EnsureFirstPovrsina(), point, name, {});
    };
    const auto heightAt = [](double x, double y) {
        double z = 0;
        EXPECT_TRUE(GetZeminApp()->GetDefaultPovrsina()->GetZ(x, y, z));
        return z;
    };
    LayStraightRoad();
    SectionAt(100).SetTerrainFromNearPoints(true);
    // The rails every metre, and beside the section the top of a dyke.
    for (const double x : {99.1, 100.1, 100.9})
        for (const double y : {8.5, 7.0}) survey("GRT1", {x, y, 100.6 + (x - 100.1) / 100});
    const c_RuTrTockaId hook = survey("D", {104, 10, 105.6});
    survey("77", {100.8, -20, 102});
    EXPECT_EQ(heightAt(104, 10), 100);
    EXPECT_EQ(heightAt(100.1, 7), 100);

    Calculate(100);
    EXPECT_EQ(ValueAt(100, DataType::TrackShift), "7.75");
    EXPECT_EQ(ValueAt(100, DataType::ExistingRailHeight), "100.599");
    for (const AcGePoint2d& point : Points(100, "ZEMIN")) EXPECT_LT(point.y, 102) << point.x;

    // A point's name or its description can make it a pole, and the surface must follow each
    // change at once, in both directions.
    GetZeminApp()->SetTockaName(hook, "12");
    EXPECT_EQ(heightAt(104, 10), 105.6);
    GetZeminApp()->SetTockaName(hook, "D");
    EXPECT_EQ(heightAt(104, 10), 100);
    GetZeminApp()->SetTockaName(hook, "13");
    GetZeminApp()->SetTockaOpis(hook, "D");
    EXPECT_EQ(heightAt(104, 10), 100);

    // The same name below the ground around it doesn't mean a pole, so this point does shape the
    // terrain.
    survey("D", {140, 10, 98.5});
    EXPECT_EQ(heightAt(140, 10), 98.5) << "the bottom of a ditch";
    // The slope rises from 100 at y = 11 to 106 at y = 14. The pole in front of it is just as high
    // as its top, so comparing it with the highest ground nearby wouldn't be enough to recognise
    // it.
    for (const double x : {170, 180, 190})
        for (const auto& [y, z] : {std::pair(11, 100), {14, 106}}) survey("T", {x, double(y), double(z)});
    survey("D", {185, 10.5, 106});
    EXPECT_EQ(heightAt(185, 10.5), 100) << "in front of a cutting as high";
    RootFolder().RemoveObject(&Railway());
    EXPECT_LE(heightAt(104, 10), 100) << "for a road either";
}

TEST_F(RailwayObject, RailsAndPolesOfASectionSurveyedByItselfAreMarkedByTheirDescription) {
    LayStraightRoad();
    const TemporaryFolder folder;
    std::ofstream(folder / "section.txt") << "S 100 12 100 T\nS 100 5.5 105.6 D\nS 100 0.95 100.6 GRT1\n"
                                             "S 100 -0.55 100.6 GRT1\nS 100 -12 100 T\n";
    using enum DataType;
    // The columns are named in the order of the file. The rails at 0.95 and -0.55 have their
    // middle at 0.2, and the pole's distance is its 5.5 from the axis.
    ImportPrecniXYZ(Railway(), folder / "section.txt", {Name, X, Y, Z, Description});
    Calculate(100);
    EXPECT_EQ(ValueAt(100, TrackShift), "0.2");
    EXPECT_EQ(ValueAt(100, PoleDistance), "5.5");
    const AcGePoint2dArray measured = Points(100, "ZEMIN");
    for (const AcGePoint2d& point : measured) EXPECT_LT(point.y, 100.5) << point.x;

    // From here on the section takes its ground from the surface instead of from its own points,
    // and the ground reaches beyond the 12 m that were surveyed.
    SectionAt(100).SetFlags(PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromSurface);
    Railway().MarkChanged();
    Calculate(100);
    AcGePoint2dArray ground = Points(100, "ZEMIN");
    EXPECT_GT(ground.size(), measured.size()) << "the terrain goes on beside it";
    // Cuts the ground back to the surveyed width. The extra millimetre keeps the end points, which
    // lie at 12 m, in spite of rounding.
    std::erase_if(ground, [](const AcGePoint2d& point) { return std::abs(point.x) > 12.001; });
    EXPECT_EQ(ground, measured) << "with the sleeper in its place";
}

TEST_F(RailwayObject, TellsWhereACantOfAListStaysWhenTheCurveGetsAnother) {
    LayCurvedTrack();
    // The curve gets 0.12. The section at 420 agrees with it, but those at 400 and 440 don't, so
    // one range covers all three. The largest difference is 0.12 - 0.08 = 40 mm. The section at 0
    // lies in the straight before the curve and isn't named.
    for (const auto& [stac, cant] : {std::pair(0, 0.05), {400, 0.08}, {420, 0.12}, {440, 0.1}})
        SectionAt(stac).SetImportedTrack(cant, 0);
    Railway().SetNadvisanje(Curve(1), 0.12);
    Railway().GetOs().UpdateExtents(Railway().GetOs().GetKrivinaAt(1));
    EXPECT_TRUE(HasPrinted("Between stations 0+400.000 and 0+440.000, cross sections keep")) << Output();
    EXPECT_TRUE(HasPrinted("by up to 40 mm"));
}

TEST_F(RailwayObject, ANewSectionHasTheTrackAsThoseAroundItHaveIt) {
    LayStraightRoad();
    Sections(40);
    SectionAt(40).SetImportedTrack(0.06, 0.5);
    SectionAt(80).SetImportedTrack(0.1, 0.7);
    SectionAt(120).SetNadvisanje(true, 0.1);
    const auto expectTrack = [&](double stac, double cant, double offset) {
        const c_RuRlPrecniCalculation2& calculation = Calculate(stac);
        EXPECT_NEAR(calculation.GetCant(), cant, 1e-9) << stac;
        EXPECT_NEAR(calculation.GetTrack().centre.x, offset, 1e-9) << stac;
    };
    // The new sections lie halfway between the old ones. 60 gets the mean of 40 and 80, 0.08 and
    // 0.6. 100 gets the cant that both its neighbours have, but no offset, as the section at 120
    // has none of its own. 20 gets nothing from 0.
    Sections(20);
    expectTrack(20, 0, 0);
    expectTrack(60, 0.08, 0.6);
    expectTrack(100, 0.1, 0);
    // With the wider spacing the sections made in between go again, while those with a track of
    // their own keep it.
    Sections(40);
    EXPECT_THROW(SectionAt(60), std::out_of_range) << "nobody has worked on that";
    expectTrack(80, 0.1, 0.7);

    // Another track that runs the other way sees it so, too.
    const TrackInSection between = Railway().GetTrackInSection(50);
    EXPECT_NEAR(between.cant, 0.07, 1e-9);
    EXPECT_NEAR(between.offset, 0.55, 1e-9);
}

TEST_F(RailwayObject, AListsTrackStaysInItsPlaceWhenTheAxisIsLaidAgainFromItsOtherEnd) {
    LayStraightRoad();
    Sections(40);
    SectionAt(80).SetImportedTrack(0.06, 0.5);
    c_RuMnAlignment& axis = Railway().GetOs();
    while (!axis.IsEmpty()) axis.RemoveKrivinaAt(0);
    for (const c_Point2d& apex : {c_Point2d(200, 0), c_Point2d(0, 0)})
        axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 0, 0, 0), true, true);
    // Seen from the other end, station 80 is 200 - 80 = 120, and right has become left, so cant
    // and offset change their signs while the track stays where it is.
    const TrackInSection track = Railway().GetTrackInSection(120);
    EXPECT_NEAR(track.cant, -0.06, 1e-9);
    EXPECT_NEAR(track.offset, -0.5, 1e-9);
}

TEST_F(RailwayObject, AListsTrackRunsThroughTheSectionsThatItPassesOver) {
    LayCurvedTrack();
    Sections(20);
    const auto expectTrack = [&](double stac, double cant, double offset) {
        const TrackInSection track = Railway().GetTrackInSection(stac);
        EXPECT_NEAR(track.cant, cant, 1e-9) << stac;
        EXPECT_NEAR(track.offset, offset, 1e-9) << stac;
    };
    // An earlier list sets the section at 60, between A and B of the next one. It keeps its own
    // values there, and the import says so.
    ImportList("Bridge (s=60,h=20,e=0.4)\n");
    ImportList("A (s=20,h=50,e=0.2)\nB (s=80,h=80,e=0.5)\nC (s=1000,h=0,e=0.4)\n");
    // Before A there is nothing to run on from. At 40, a third of the way from A to B, the cant is
    // 50 + 30 / 3 = 60 mm and the offset 0.2 + 0.3 / 3 = 0.3.
    expectTrack(0, 0, 0);
    expectTrack(40, 0.06, 0.3);
    expectTrack(60, 0.02, 0.4);
    expectTrack(500, CantAt(Railway(), 500), 0.5 - 0.1 * 420 / 920);  // the curve has a cant, and no offset
    EXPECT_TRUE(HasPrinted("of their own: 1, from \"Bridge\"")) << Output();

    // Corrected, it takes along what ran on, and leaves what another list gave.
    ImportList("A (s=20,h=60,e=0)\nB (s=80,h=80,e=0.5)\n");
    // Halfway between A, with 60 mm and 0, and Bridge, with 20 mm and 0.4, that is 40 mm and 0.2.
    expectTrack(40, 0.04, 0.2);
    expectTrack(60, 0.02, 0.4);

    // Both ends come again elsewhere. One of them is a section with another name.
    SectionAt(100).SetName("Pole");
    SectionAt(100).SetFlags(SectionAt(100).GetFlags() | PrProfilDefFlag::NamedByUser);
    ImportList("A (s=10,h=40,e=0.1)\nBridge (s=60,h=20,e=0.4)\nB (s=100,h=80,e=0.1)\n");
    // 20 is a fifth of the way from A at 10 to Bridge at 60: 40 - 4 = 36 mm and 0.1 + 0.06 = 0.16.
    // 80, where B stood before, is now halfway between Bridge and the new B at 100. The section
    // there takes B's values but keeps the name that the user gave it.
    expectTrack(20, 0.036, 0.16);
    expectTrack(80, 0.05, 0.25);
    expectTrack(100, 0.08, 0.1);
    EXPECT_EQ(SectionAt(100).GetName(), "Pole");
    EXPECT_NE(SectionAt(80).GetName(), "B");

    // And once more: the section with another name has nothing any more of the list that it never stood in.
    ImportList("A (s=10,h=40,e=0.1)\nBridge (s=60,h=20,e=0.4)\nB (s=110,h=80,e=0.1)\n");
    // B now stands at 110, so 100 is four fifths of the way from Bridge: 20 + 48 = 68 mm and 0.4 -
    // 0.24 = 0.16.
    expectTrack(100, 0.068, 0.16);
    EXPECT_EQ(SectionAt(100).GetName(), "Pole");

    // In the curve's ramp and beyond, with its own cant at both ends.
    ImportList("F (s=200,h=51,e=0)\nG (s=400,h=100,e=0.2)\n");
    // Where both ends have the curve's own cant, the sections between follow the curve and not a
    // straight line, which would give about 66 mm at 260. The offset does run straight: 0.2 * 60 /
    // 200 = 0.06.
    expectTrack(260, CantAt(Railway(), 260), 0.06);
    expectTrack(380, 0.1, 0.18);

    // The ramp ends between them, at 298, and the list has one cant.
    ImportList("H (s=280,h=120,e=0)\nI (s=320,h=120,e=0)\n");
    expectTrack(300, 0.12, 0);
    expectTrack(360, 0.11, 0.1);
}

// It begins 20 m before the curve's own, which is 80 m long, and ends with that, or 20 m behind it.
TEST_F(RailwayObject, AListHasARampOfItsOwnAroundThatOfTheCurve) {
    LayCurvedTrack();
    const double start = Railway().GetOs().GetKrivinaAt(1)->GetStac();
    const auto line = [](const char* name, double stac, int cant) {
        return FormatText("%s (s=%.3lf,h=%d,e=0)\n", name, stac, cant);
    };
    ImportList(line("R1", start - 20, 0) + line("R2", start + 80, 100));
    // Here, 20 m into the list's ramp of 100 m, the cant is 20 mm, while the curve's own ramp only
    // begins.
    EXPECT_NEAR(Railway().GetTrackInSection(start).cant, 0.02, 1e-5);
    ImportList(line("R1", start - 20, 0) + line("R2", start + 100, 100));
    EXPECT_NEAR(Railway().GetTrackInSection(start).cant, 0.02 * 100 / 120, 1e-5);
    EXPECT_NEAR(Railway().GetTrackInSection(start + 80).cant, 0.1 * 100 / 120, 1e-5);

    // On both sides it is shorter: between its ends all has the full cant.
    const double end = Railway().GetOs().GetKrivinaAt(1)->GetEndStac();
    ImportList(line("R1", start, 0) + line("R2", start + 60, 100) + line("R3", end - 60, 100) +
               line("R4", end, 0));
    // The list is at full cant after 60 m, but the curve's own ramp needs 80. At start + 61 the
    // curve alone would give 0.1 * 61 / 80 = 0.076, so the list must win there.
    for (const double stac : {start + 61, start + 79, end - 79, end - 61})
        EXPECT_NEAR(Railway().GetTrackInSection(stac).cant, 0.1, 1e-5) << stac;
}

// The arc begins between two of its sections.
TEST_F(RailwayObject, AListGivesAnArcWithoutATransitionItsRamp) {
    Axis({{0, 0}, {300, 0}, {600, 200}}, 450, 0);
    GradeLine({{0, 103}, {Railway().GetOsEndStac(), 103}});
    Sections(20);
    Railway().SetNadvisanje(Curve(1), 0.1);
    const double start = Railway().GetOs().GetKrivinaAt(1)->GetStac();
    std::string list;
    for (int i = 0; i < 5; ++i)
        list += FormatText("R%d (s=%.3lf,h=%d,e=0)\n", i, start - 50 + 25 * i, 25 * i);
    ImportList(list);
    // The list rises by 1 mm per metre and reaches 50 mm where the arc begins. By itself the curve
    // would jump from 0 to 100 mm there.
    for (const double way : {-20, 0, 20})
        EXPECT_NEAR(Railway().GetTrackInSection(start + way).cant, 0.05 + way / 1000, 1e-4) << way;
}

TEST_F(RailwayObject, AListOfTheArcsOfAnSCurveLeavesTheRampsBetween) {
    Axis({{0, 0}, {300, 0}, {600, 150}, {1000, 150}}, 450, 60);
    GradeLine({{0, 103}, {Railway().GetOsEndStac(), 103}});
    Sections(20);
    Railway().SetNadvisanje(Curve(1), 0.1);
    Railway().SetNadvisanje(Curve(2), 0.08);
    const double end = Railway().GetOs().GetKrivinaAt(1)->GetEndStac() - 60,
                 next = Railway().GetOs().GetKrivinaAt(2)->GetStac();
    // The pairs of places are: both ends of the ramps, 6 m farther into either arc, and last the
    // start of the second curve. The cants written for them are the curves' own, with opposite
    // signs in the two arcs, so the list agrees with the axis at both its ends.
    const std::pair<double, double> lists[] = {{end, next + 60}, {end - 6, next + 66}, {end, next}};
    for (const auto& [first, last] : lists) {
        ImportList(FormatText("A (s=%.3lf,h=%.1lf,e=0)\nB (s=%.3lf,h=%.1lf,e=0)\n", first,
                              1000 * CantAt(Railway(), first), last, 1000 * CantAt(Railway(), last)));
        // From the first section at or after the end of the arc, each must have the curves' cant.
        // A straight line from A to B would miss the shape of the two ramps.
        for (double stac = 20 * std::ceil(end / 20); stac < next + 60; stac += 20)
            EXPECT_NEAR(Railway().GetTrackInSection(stac).cant, CantAt(Railway(), stac), 1e-4)
                << first << " " << stac;
    }
}

TEST_F(RailwayObject, ATrackThatAListMovedAsideComesBackWhereTheListEnds) {
    LayStraightRoad();
    Sections(20);
    const auto expectOffsets = [&](const std::map<double, double>& offsets) {
        for (const auto& [stac, offset] : offsets)
            EXPECT_NEAR(Railway().GetTrackInSection(stac).offset, offset, 1e-9) << stac;
    };
    ImportList("A (s=20,h=0,e=0)\nB (s=40,h=0,e=0.4)\nC (s=120,h=0,e=0.4)\nD (s=140,h=0,e=0)\n");
    expectOffsets({{80, 0.4}, {130, 0.2}});
    // The shorter list ends at 80. The sections from 100 on, which had their offset from the first
    // list, must let go of it, or the track would stay aside for good.
    ImportList("A (s=20,h=0,e=0)\nB (s=40,h=0,e=0.4)\nC (s=60,h=0,e=0.4)\nD (s=80,h=0,e=0)\n");
    expectOffsets({{50, 0.4}, {70, 0.2}, {100, 0}, {120, 0}, {140, 0}});

    c_RuMnPrProfilDefSeznam& sections = Railway().GetPrProfilDefSeznam();
    RemoveMeasured(sections, SectionAt(40));
    // With B gone the track runs from A at 20 straight to C at 60: 0.4 * 10 / 40 = 0.1 at 30.
    expectOffsets({{30, 0.1}, {60, 0.4}});
    RemoveMeasured(sections, SectionAt(60));
    RemoveMeasured(sections, SectionAt(80));
    expectOffsets({{30, 0}, {70, 0}});
}

// Every list calls the main points of a curve ZP, ZK, KK and KP.
TEST_F(RailwayObject, AListThatComesAgainTakesThePlaceOfItsOwnCurveAlone) {
    const auto curve = [](int start, int end, int cant = 60) {
        return FormatText("ZP (s=%d,h=0,e=0)\nZK (s=%d,h=%d,e=0)\nKK (s=%d,h=%d,e=0)\nKP (s=%d,h=0,e=0)\n",
                          start, start + 20, cant, end - 20, cant, end);
    };
    const std::string first = curve(10, 80), second = curve(90, 160);
    // As the names repeat, they can't tell which curve a list belongs to. Moved from 10 to 65, a
    // curve of the same length and cant replaces the former one, although they share only 15 m.
    // One of the same length but with the opposite cant, or a longer one, that shares 5 m with it
    // is another curve, and both stay.
    const std::tuple<const char*, std::vector<std::string>, std::string> cases[] = {
        {"the second with a shorter ramp",
         {first, second, curve(90, 150)},
         "ZP10 ZK30 KK60 KP80 ZP90 ZK110 KK130 KP150 "},
        {"both in one list",
         {first + second, curve(12, 82) + curve(95, 165)},
         "ZP12 ZK32 KK62 KP82 ZP95 ZK115 KK145 KP165 "},
        {"both moved, so that the first ends where the second began",
         {first, second, curve(27, 97), curve(107, 177)},
         "ZP27 ZK47 KK77 KP97 ZP107 ZK127 KK157 KP177 "},
        {"both moved, onto main points of other names",
         {first + second, curve(30, 100) + curve(110, 180)},
         "ZP30 ZK50 KK80 KP100 ZP110 ZK130 KK160 KP180 "},
        {"a second one that begins before the first ends",
         {first, curve(75, 160)},
         "ZP10 ZK30 KK60 ZP75 KP80 ZK95 KK140 KP160 "},
        {"the opposite curve, as long, that begins before the first ends",
         {first, curve(75, 145, -60)},
         "ZP10 ZK30 KK60 ZP75 KP80 ZK95 KK125 KP145 "},
        {"moved by most of its length", {first, curve(65, 135)}, "ZP65 ZK85 KK115 KP135 "},
    };
    for (const auto& [what, lists, expected] : cases) {
        LayStraightRoad();
        for (const std::string& list : lists) ImportList(list);
        std::string named;
        // Writes the places as name and whole station, so one string shows what was replaced, what
        // stayed and in which order.
        for (const ListedPlace& place : FindListedPlaces(Railway().GetPrProfilDefSeznam()))
            named += place.name + FormatText("%.0lf ", place.stac);
        EXPECT_EQ(named, expected) << what;
        // The sections go before the next case, or its lists would meet those of this one.
        Railway().GetPrProfilDefSeznam().RemoveAll();
    }
}

// The curve begins at about 160. A list of it was made from a starting station that was far too low.
TEST_F(RailwayObject, AListThatStoodInAStraightComesAgainInItsCurve) {
    const auto curve = [](int start, int cant) {
        return FormatText("ZP (s=%d,h=0,e=0)\nZK (s=%d,h=%d,e=0)\nKK (s=%d,h=%d,e=0)\nKP (s=%d,h=0,e=0)\n",
                          start, start + 20, cant, start + 50, cant, start + 70);
    };
    struct Case {
        const char* what;
        std::string former, list;
        std::size_t places;
        bool isInDoubt;
    };
    // The first former list stands in the straight before the curve. The same list at 300 takes
    // its place, leaving four places. With another cant it might be another curve, so all eight
    // stay and a message asks for attention. In the last case the former list stands within the
    // curve already, so both stay without a message.
    for (const Case& one :
         std::vector<Case>{{"the same", curve(20, 60), curve(300, 60), 4, false},
                           {"with another cant", curve(20, 60), curve(300, 70), 8, true},
                           {"of another curve", curve(200, 60), curve(300, 60), 8, false}}) {
        LayCurvedTrack();
        // The output of the earlier cases is still there, so the search starts behind it.
        const std::size_t printed = Output().size();
        ImportList(one.former);
        ImportList(one.list);
        EXPECT_EQ(FindListedPlaces(Railway().GetPrProfilDefSeznam()).size(), one.places) << one.what;
        EXPECT_EQ(Output().find("Sections of a former list", printed) != std::string::npos, one.isInDoubt)
            << one.what;
        Railway().GetPrProfilDefSeznam().RemoveAll();
    }
}

TEST_F(RailwayObject, ADrawnSectionOfAListIsShownWhereTheCorrectedListHasIt) {
    LayStraightRoad();
    ImportList("A (s=11,h=0,e=0.1)\nB (s=45,h=0,e=0.1)\nC (s=71,h=0,e=0.1)\n");
    // These entries point to the sections themselves. When a corrected list puts its sections 3 m
    // farther on, the entries must go over to the new ones.
    c_RuMnPrecniToRedrawList& drawn = Railway().GetPrecniToRedrawList();
    for (const double stac : {11, 45})
        drawn.emplace_back(&SectionAt(stac), c_Transform2d{10 * stac, 0, 1, 1});
    ImportList("A (s=14,h=0,e=0.1)\nB (s=48,h=0,e=0.1)\nC (s=74,h=0,e=0.1)\n");
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_EQ(drawn[0].GetProfilDef(), &SectionAt(14));
    EXPECT_EQ(drawn[1].GetProfilDef(), &SectionAt(48));
    // The drawing stays where it was placed, at 10 * 45, even though the section is now at 48.
    EXPECT_EQ(drawn[1].placement.originX, 450);
}

// Two equal curves with equal lists, which are read before the first apex has its radius.
TEST_F(RailwayObject, AListKeepsItsPlaceWhereTheCurveComesLater) {
    Ground(
        {-100, -300}, {1300, 300}, [](double, double) { return 100; }, 100);
    Axis({{0, 0}, {300, 0}, {700, 160}, {1100, 160}}, 300);
    // Without a radius the first apex is a mere corner, so the first list stands where the axis
    // has no curve yet. The second, equal list must not be taken for a correction of it: four
    // places each make eight.
    EditCurve(Railway().GetOs(), 1, [](c_RuMnKrivLokPreh& curve) { curve.SetRadij(0, false); });
    const double first = 265, second = Curve(2).GetStac();
    for (const double start : {first, second})
        ImportList(
            FormatText("ZP (s=%.3lf,h=0,e=0)\nZK (s=%.3lf,h=80,e=0)\nKK (s=%.3lf,h=80,e=0)\n"
                       "KP (s=%.3lf,h=0,e=0)\n",
                       start, start + 20, start + 90, start + 110));
    EXPECT_EQ(FindListedPlaces(Railway().GetPrProfilDefSeznam()).size(), 8U);
}

TEST_F(RailwayObject, WhereAListHadASectionBeforeTheTrackRunsOn) {
    LayStraightRoad();
    Sections(20);
    ImportList("A (s=20,h=0,e=0)\nB (s=60,h=60,e=0.4)\nC (s=100,h=60,e=0.4)\n");
    ImportList("B (s=70,h=60,e=0.5)\nC (s=100,h=60,e=0.4)\n");
    // B has moved from 60 to 70, but the section at 60 is still there. It now lies four fifths of
    // the way from A at 20 to B: 0.8 * 0.5 = 0.4 and 0.8 * 60 = 48 mm.
    EXPECT_NEAR(Railway().GetTrackInSection(60).offset, 0.4, 1e-9);
    EXPECT_NEAR(Railway().GetTrackInSection(60).cant, 0.048, 1e-9);
}

TEST_F(RailwayObject, TheStakeOutListHasTheOffsetOfAMovedTrack) {
    LayStraightRoad();
    Sections(40);
    const std::size_t columns = ListStakeOut(Railway()).titles.size();
    ImportList("A (s=40,h=0,e=-0.25)\n");
    const Report report = ListStakeOut(Railway());
    // The column for the offset appears only once a track has been moved. It is the last one, and
    // shows 0 for the section that stays on the axis.
    ASSERT_EQ(report.titles.size(), columns + 1);
    EXPECT_EQ(report.rows[0].back(), "0.000");
    EXPECT_EQ(report.rows[1].back(), "-0.250");
}

TEST_F(RailwayObject, APlatformGoesAsideWithTheTrack) {
    LayStraightRoad();
    Sections(40);
    Railway().RecalcPrecniAll();
    const c_RuMnPrProfil& section = SectionAt(40).GetProfil();
    c_RuMnPrElemTipMap& types = Railway().GetPrElemTipMap();
    const double height = FindAxisPoint(section)->position.y;
    // The vector from the axis point has the direction and the length that lead to the same place
    // as the other two corners. All three edges thus start alike and differ only in what holds
    // them.
    auto heldAtAxis = std::make_unique<c_RuMnPrElemPointVector>(
        c_RuMnPrPointReference(types.FindByName("OS1")->id, 1));  // as in older files
    heldAtAxis->SetDirectionXY(1.65, 0.55);
    heldAtAxis->SetLength(std::hypot(1.65, 0.55));
    std::pair<const char*, std::unique_ptr<c_RuMnPrElemPoint>> edges[] = {
        {"drawn", MakeFreeCorner(section, {1.65, height + 0.55})},
        {"fixed", std::make_unique<c_RuMnPrElemPointFix>(1.65, height + 0.55)},
        {"held at the axis", std::move(heldAtAxis)}};
    // The corners are moved out of the table here. Further on only its names are used.
    for (auto& [name, corner] : edges) {
        auto platform = std::make_unique<c_RuMnPrElement>(types.GetOrAddType(name, name, 1));
        platform->AddPoint(std::move(corner));
        SectionAt(40).GetProfil().AddElement(std::move(platform));
    }
    // The second offset replaces the first: the edge has to be at 1.65 - 0.1 = 1.55. Shifts that
    // added up would put it at 1.85.
    for (const double offset : {0.3, -0.1}) {
        ImportList("A (s=40,h=0,e=" + std::to_string(offset) + ")\n");
        Railway().RecalcPrecniAll();
        for (const auto& edge : edges) {
            ASSERT_EQ(Points(40, edge.first).size(), 1u) << edge.first;
            EXPECT_NEAR(Points(40, edge.first)[0].x, 1.65 + offset, 1e-9) << edge.first;
            EXPECT_NEAR(Points(40, edge.first)[0].y, height + 0.55, 1e-9) << edge.first;
        }
    }
}

TEST_F(RailwayObject, SavedOpenedAndPastedItHasItsCantTrackAndNeighbour) {
    LayCurvedTrack();
    AddNeighbour({{0, 4}, {100, 4}}, 103);
    SectionAt(100).SetImportedTrack(-0.02, 0.5);
    BallastWidth(Railway()).SetDouble(3.6);
    const auto expectTheSame = [](c_RuRlRailwayObject& railway) {
        EXPECT_EQ(CantAt(railway, 500), 0.1);
        EXPECT_EQ(BallastWidth(railway).GetDouble(), 3.6);
        EXPECT_EQ(railway.GetVpTabela().size(), 6u);
        EXPECT_TRUE(railway.GetNastavitve().IsOn(Setting::UseNeighbouringTracks));
        EXPECT_EQ(railway.FindNeighbouringTracks(40).size(), 1u);
        int next = 0;
        const c_RuMnPrProfilDefSeznam& sections = railway.GetPrProfilDefSeznam();
        // The cast to a reference throws if the section came back as one of a road. The cant of
        // -0.02 and the offset are the section's own, while the curve keeps its 0.1.
        const auto& section =
            dynamic_cast<c_RuRlPrProfilDef&>(*sections.GetAt(sections.FindByStac(100, next, 0.001)));
        EXPECT_EQ(section.GetCantInForce(), -0.02);
        EXPECT_TRUE(section.HasOdmik());
        EXPECT_EQ(section.GetOdmik(), 0.5);
    };

    const TemporaryFolder folder;
    AnswerFile(folder / "proga.ruw");
    ASSERT_TRUE(Workspace().SaveAs());
    AnswerFile(folder / "proga.ruw");
    ASSERT_TRUE(OpenWorkspace());
    expectTheSame(Railway());

    ASSERT_TRUE(Railway().CopyToClipboard());
    c_RuRlRailwayObject* const copy = ToRailwayObject(PasteDesignObject(RootFolder()));
    ASSERT_TRUE(copy);
    // The original goes before the copy is checked, so the copy can't lean on anything that
    // belongs to it.
    RootFolder().RemoveObject(&Railway());
    expectTheSame(*copy);
}

TEST_F(RailwayObject, ARecordThatEndsEarlyOrHasADamagedCountOfCantsIsRefused) {
    LayCurvedTrack();
    RecordWriter ofRoad;
    // Saves only the road's part, whose length is the place in the full record where the cants
    // begin.
    Railway().c_RuRdRoadObject::Save(ofRoad);
    const std::size_t cants = ofRoad.Size();
    const std::string whole = Record();
    const auto loads = [&](const std::string& bytes) {
        const ObjectIdRemap remap;
        RecordReader in(bytes);
        return c_RuRlRailwayObject(&RootFolder()).Load(in);
    };
    // The undamaged record must load, or the refusals below would prove nothing.
    EXPECT_TRUE(loads(whole));
    // The record ends within the count, within the first cant, just behind that entry, and one
    // byte before its proper end.
    for (const std::size_t size : {cants + 2, cants + 10, cants + 20, whole.size() - 1})
        EXPECT_FALSE(loads(whole.substr(0, size))) << size - cants;
    EXPECT_FALSE(loads(std::string(whole).replace(cants, 4, "\xff\xff\xff\x7f")));
    // The count stays intact, but the eight bytes of the cant become a double that isn't a number,
    // which must be refused as well.
    EXPECT_FALSE(loads(std::string(whole).replace(cants + 8, 8, 8, '\xff')));
}

}  // namespace

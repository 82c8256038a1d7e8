#include "alignment/undo/UndoManager.h"
#include "design/objects/DesignClipboard.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "railway/Cant.h"
#include "railway/calc/RailwayCalculation.h"
#include "road/reports/QuantityReports.h"
#include "road/sections/SectionProblems.h"
#include "tests/CompoundBend.h"
#include "tests/TestRailway.h"

namespace {

struct RailwayObject : TestRailway, testing::Test {
    static double CantAt(const c_RuRlRailwayObject& railway, double stac) {
        double cant = 1;
        railway.GetNadvisanjeAtStac(stac, cant);
        return cant;
    }

    std::string ValueAt(double stac, DataType type) const {
        std::string text;
        SectionAt(stac).GetDataValText(type, text, Railway().GetUnits());
        return text;
    }

    const c_RuRlPrecniCalculation2& Calculate(double stac) const {
        EXPECT_TRUE(Railway().EnsurePrecni(SectionAt(stac), SectionDetail::Whole));
        return dynamic_cast<const c_RuRlPrecniCalculation2&>(*SectionAt(stac).GetCalculation());
    }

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

TEST_F(RailwayObject, NamesWhereTheFormationIsTooNarrowForTheBallast) {
    LayCurvedTrack();
    Railway().RecalcPrecniAll();
    EXPECT_TRUE(FindSectionProblems(Railway()).empty());
    BallastWidth(Railway()).SetDouble(5.2);
    Railway().RecalcPrecniAll();
    EXPECT_EQ(FindSectionProblems(Railway()),
              (std::vector<SectionProblemRange>{{SectionProblem::FormationTooNarrow, 0, 1020}}));
    EXPECT_NE(ListTotalVolumes(Railway()).rows.front().back(), "") << "its earth counts all the same";
}

TEST_F(RailwayObject, CantRisesAlongTheTransitionsAndRaisesTheOuterRail) {
    LayCurvedTrack();
    EditCurve(Railway().GetOs(), 1, [](c_RuMnKrivLokPreh& curve) { curve.SetDolzinaPrehodnice2(40, false); });
    const double start = Curve(1).GetStac(), end = Curve(1).GetEndStac();
    for (const auto& [stac, cant] : {std::pair(start - 1, 0.0),
                                     {start, 0},
                                     {start + 20, 0.025},
                                     {start + 80, 0.1},
                                     {end - 41, 0.1},
                                     {end - 10, 0.025},
                                     {end, 0},
                                     {end + 1, 0}})
        EXPECT_NEAR(CantAt(Railway(), stac), cant, 1e-12) << stac - start;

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
    for (const auto& [stac, cant] : {std::pair(joint - 1, 0.08),
                                     {joint, 0.08},
                                     {joint + length / 2, 0.1},
                                     {joint + length, 0.12},
                                     {Curve(2).GetEndStac() + 1, 0}})
        EXPECT_NEAR(CantAt(Railway(), stac), cant, 1e-9) << stac - joint;
}

TEST_F(RailwayObject, CantIsThatOfTheArcWhereTheAxisBeginsOrEndsWithinOne) {
    Railway().GetOs().InsertKrivinaLokPreh(
        nullptr, {{0, 0}, {100 * std::sqrt(2), 200 - 100 * std::sqrt(2)}, {200, 200}},
        TransitionType::Clothoid, 0, 0);
    Axis({{200, 200}});  // as a polyline ends
    Railway().SetNadvisanje(Curve(0), 0.1);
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
    for (const auto& [stac, toRight, height] : {std::tuple(100, 0.2, 101.9), {140, 1.2, 101.7}}) {
        survey("GRT1", {double(stac), -toRight + 0.75, height});
        survey("GRT1", {double(stac), -toRight - 0.75, height});
        survey("D", {double(stac), -3.1, 102.5});
    }
    Calculate(120);
    EXPECT_EQ(ValueAt(120, DataType::TrackShift), "-0.7");
    EXPECT_EQ(ValueAt(120, DataType::ExistingRailHeight), "101.8");
    EXPECT_EQ(ValueAt(120, DataType::PoleDistance), "");
    Calculate(80);
    EXPECT_EQ(ValueAt(80, DataType::TrackShift), "") << "beside the surveyed ones";
}

TEST_F(RailwayObject, ACurveWhoseRemovalIsUndoneStillHasItsCant) {
    LayCurvedTrack();
    Railway().GetOs().RemoveKrivinaAt(1);
    double cant = 1;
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
    EXPECT_EQ(std::stod(deflection), 100);
    EXPECT_EQ(Railway().GetKrivinaNagibText(Curve(0)), "h=0 mm");
    EXPECT_EQ(ValueAt(200, DataType::SectionCant), "h=51 mm");
    EXPECT_EQ(std::stod(ValueAt(200, DataType::ApexHeight)), 103);
}

TEST_F(RailwayObject, ASectionsOwnCantAndOffsetCountOnlyWhileTheyAreSet) {
    LayCurvedTrack();
    SectionAt(500).SetNadvisanje(false, 0.03);
    SectionAt(500).SetOdmik(false, 2);
    EXPECT_NEAR(Calculate(500).GetRightRailTop().y, 103.1, 1e-9);
    EXPECT_NEAR(Calculate(500).GetRightRailTop().x, 0.748, 1e-3);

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
    ASSERT_EQ(tracks.size(), 2u);
    EXPECT_NEAR(tracks[0].offset, -4, 1e-9);
    EXPECT_NEAR(tracks[1].offset, 5, 1e-9);
    const c_RuMnUnits& units = Railway().GetUnits();
    EXPECT_EQ(ValueAt(40, DataType::Track1Station), units.FormatStac(50.0));
    EXPECT_EQ(ValueAt(40, DataType::Track2Station), "");
    EXPECT_EQ(ValueAt(40, DataType::Track3Station), units.FormatStac(160.0));
}

TEST_F(RailwayObject, AGradeBreakKeepsItsPlaceBetweenTheCurvesOfTheAxis) {
    Axis({{0, 0}, {600, 0}, {600, 600}}, 400, 80);
    const auto middleOfCurve = [&] { return Curve(1).GetStac() + Curve(1).GetLength() / 2; };
    for (const double stac : {1000.0, 0.0, middleOfCurve()})
        ASSERT_TRUE(Railway().CreateVertLom(nullptr, stac, 100, 10000));
    const c_RuMnKrivina& middle = *Railway().GetNiveleta().GetKrivinaAt(1);
    EXPECT_EQ(middle.GetType(), CurveKind::RailGradeBreak);

    MoveApex(2, {900, 600});
    c_Point2d apex;
    ASSERT_TRUE(middle.GetTeme(apex));
    EXPECT_NEAR(apex.x, middleOfCurve(), 1e-6);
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
    RootFolder().RemoveObject(&Railway());
    expectTheSame(*copy);
}

TEST_F(RailwayObject, ARecordThatEndsEarlyOrHasADamagedCountOfCantsIsRefused) {
    LayCurvedTrack();
    RecordWriter ofRoad;
    Railway().c_RuRdRoadObject::Save(ofRoad);
    const std::size_t cants = ofRoad.Size();
    const std::string whole = Record();
    const auto loads = [&](const std::string& bytes) {
        const ObjectIdRemap remap;
        RecordReader in(bytes);
        return c_RuRlRailwayObject(&RootFolder()).Load(in);
    };
    EXPECT_TRUE(loads(whole));
    for (const std::size_t size : {cants + 2, cants + 10, cants + 20, whole.size() - 1})
        EXPECT_FALSE(loads(whole.substr(0, size))) << size - cants;
    EXPECT_FALSE(loads(std::string(whole).replace(cants, 4, "\xff\xff\xff\x7f")));
    EXPECT_FALSE(loads(std::string(whole).replace(cants + 8, 8, 8, '\xff')));
}

}  // namespace

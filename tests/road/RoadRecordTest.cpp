/*
 * Checks that a road survives being stored: saved and opened again, pasted from the clipboard, cut
 * short, or read from older layouts. The fixture fills a road with things of many kinds, and
 * Outcome recalculates it and puts the result into a text without ids, so that two roads can be
 * compared as strings. The tests take that text before a road is stored or copied and compare it
 * afterwards. Old files are written for a given version number, and what is expected of them
 * depends on that number.
 */
#include "alignment/route/DistancePoints.h"
#include "design/objects/DesignClipboard.h"
#include "model/settings/ProfileTableRows.h"
#include "platform/os/Format.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/lanes/AdditionalLane.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/widening/Widening.h"
#include "tests/TestDrains.h"
#include "tests/TestRoad.h"
#include "tests/design/FilledDesign.h"
#include "tests/road/OldRoad.h"

namespace {

struct RoadRecord : TestRoad, testing::Test {
    void Fill() {
        c_RuRdRoadObject& road = Road();
        FillEveryMember(road);
        c_RuMnAlignment& axis = road.GetOs();
        c_RuMnDataValByOdseki& shoulder =
            road.ChangeParameters()
                ->FindFolder({ParameterFolder::Road, ParameterFolder::Left, ParameterFolder::Shoulder})
                ->GetValues();
        shoulder.AddOdsek({&axis, 20, true}, {&axis, 90, true})
            ->values.FindById(Parameter::ShoulderWidth)
            ->SetDouble(1.75);
        road.ChangeDistancePointsSeznam()->AddPoint({40, -12}, "Vogal");
        road.SetRegulacijaOption(true);
        // The post is given its sign before it moves into the road, since the pointer is empty
        // after std::move.
        auto post = std::make_unique<c_RuRdPrometnaOznakaSteber>(road, c_Point2d(30, 0), c_Point2d(30, -5));
        post->InsertOznaka(std::make_unique<c_RuRdPrometnaOznaka>(0, "Stop.dwg"), 0);
        road.ChangePrometneOznake()->AddSteber(std::move(post));
        AddDrain(road, Side::Right, DrainageKind::Ditch,
                 {{10, 99.5, 99.5}, {60, 99.2, 99}, {100, 98.8, 98.8}});
        FillCarriageway();
        road.RecalcPrecniAll();
    }

    // Needs an axis with a curve at index 1, which both the typed cross fall and the widening are
    // tied to.
    void FillCarriageway() {
        c_RuRdRoadObject& road = Road();
        road.SetPrecniSklonKrivine(&Curve(1), TypedCrossFall(4.2));
        c_RuRdPrSkloniOdsek drawn;
        for (const double stac : {20, 35}) {
            c_RuMnKrivRelativePos place;
            road.GetOs().GetRelativePosAtStac(place, stac);
            drawn.AddTocka({place, -stac / 10});
        }
        road.ChangePrSkloniOdseki()->AddOdsek(drawn);
        road.SetRazsiritev(Curve(1), {.inner = 0.8, .outer = 0.3});
        Sections(40);
        for (const auto& [side, start] : {std::pair(Side::Left, 105.0), std::pair(Side::Right, 25.0)})
            road.AddDodatniPas(side).SetParameters({&road.GetOs(), start, true}, {.width = 3,
                                                                                  .entryTaper = 10,
                                                                                  .fullWidthLength = 15,
                                                                                  .exitTaper = 10,
                                                                                  .hasCrossFall = true,
                                                                                  .crossFall = -1});
    }

    // What follows from a road's members, whatever ids they have.
    static std::string Outcome(c_RuRdRoadObject& road) {
        // Sections read from a file have no detail yet, so they must be calculated before their
        // points are compared.
        road.RecalcPrecniAll();
        std::string text = FormatText("%d %.3lf", int(road.GetRegulacijaOption()),
                                      road.GetDistancePointsSeznam().GetPoints().at(0)->distance);
        const c_RuRdPrometnaOznakaSteber& post = *road.GetPrometneOznake().GetStebri().at(0);
        // Checks that the post refers to this road's own axis; a copy that still pointed to the
        // original's could give the same text.
        EXPECT_EQ(post.GetPosition().GetAlignment(), &road.GetOs());
        EXPECT_EQ(FindObject(post.GetId()), &post);
        text += FormatText(" %.3lf %s", post.GetPosition().GetStac(), post.GetOznake().at(0)->GetPath());
        const c_RuRdOdvodnjaObject& ditch = *ToOdvodnjaObject(GetDrainsOf(road).at(0));
        EXPECT_EQ(ditch.GetRoadObject(), &road);
        c_RuRdPrecniOdvodnja passing;
        road.FindFolder2ObjectAtStac(80, passing);
        text += FormatText(" %d %.3lf", int(passing.kind), passing.height);
        for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
            text += FormatText("\n%s from %d profiles:", section.GetName(),
                               section.GetProfil().GetReferencedProfilCount());
            AcGePoint2dArray points;
            for (const c_RuMnPrElement& element : section.GetProfil().GetElements().Items())
                element.GetPoints2d(points);
            // Element order is no part of the outcome, so the points are sorted by x and then y.
            std::ranges::sort(points, {},
                              [](const AcGePoint2d& point) { return std::pair(point.x, point.y); });
            for (const AcGePoint2d& point : points) text += FormatText(" %.5lf,%.5lf", point.x, point.y);
        }
        return text;
    }

    // Writes a file in the layout of the given version to path and opens it; false means that it
    // was refused.
    bool OpenOld(int version, const std::string& spareTitle = "Vi\x9Aina",
                 const std::vector<c_Point2d>& apexes = {}) {
        return OpenWorkspaceFrom(path, OldWorkspaceOf(version, DesignObjectKind::Road, apexes,
                                                      [&](OldFile& out) { WriteOldRoad(out, spareTitle); }));
    }

    // The axis is that of LayCurvedRoad, the rest what OldFile says.
    static void ExpectOldLines(const c_RuMnDesignObject& road, int v) {
        // Two tangents of 300 m less 115.364 each, two transitions, and what they leave of a quarter circle.
        constexpr double Length = 2 * (300 - 115.364) + 2 * 30 + (157.080 - 30);
        // The length comes to 369.272 + 60 + 127.08 = 556.352, and its middle lies on the bisector
        // of the corner, where x + y = 300.
        EXPECT_NEAR(road.GetOsEndStac(), Length, 0.005);
        c_Point2d middle;
        ASSERT_TRUE(road.GetOs().GetPointAtStac(Length / 2, middle));
        EXPECT_LT(middle.GetDistanceTo({270.336, 29.664}), 0.005);

        double height = 0;
        EXPECT_TRUE(road.GetVisinaNivelete(Length / 2, height));
        EXPECT_NEAR(height, 102, 1e-4);
        if (v < 29 || v >= 59) return;
        EXPECT_TRUE(road.GetVisinaZemina(40, height));
        EXPECT_NEAR(height, 102, 1e-9);
    }

    static void ExpectOldSections(const c_RuMnDesignObject& road) {
        const c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
        ASSERT_EQ(sections.GetCount(), 2);
        EXPECT_EQ(sections.GetAt(1)->GetName(), "Drugi");
        for (const int index : {0, 1}) {
            const c_RuMnPrProfilDef& section = *sections.GetAt(index);
            EXPECT_EQ(FindObject(section.GetId()), &section);
            const c_RuTrTockeOnCurve& ground = section.GetTerrainPoints();
            ASSERT_EQ(ground.GetCount(), 2);
            EXPECT_NEAR(ground.GetParams()[0], -5, 1e-9);
            AcGePoint3d right;
            EXPECT_TRUE(ground.GetTockaPoint3d(1, right));
            // The sections stand at 20 and 30 on the first straight, which runs along x, so a
            // point 6 m to the right has y = -6.
            EXPECT_LT(right.plan().distanceTo({20.0 + 10 * index, -6}), 1e-9);
            EXPECT_EQ(right.z, 101);
        }
    }

    TemporaryFolder folder;
    const std::string path = folder / "cesta.ruw";
};

TEST_F(RoadRecord, WithEveryMemberFilledComesBackFromItsFile) {
    Fill();
    const std::string outcome = Outcome(Road());
    EXPECT_EQ(Road().GetDodatnaOsCount(), 5) << "the user's, a widening's two, and two lanes";
    ASSERT_TRUE(Workspace().SaveToFile(path));
    const std::string saved = ContentOf(path);
    // From here on Road() is the road read from the file, hence the text and bytes were taken
    // before.
    ASSERT_TRUE(OpenWorkspace(path));
    EXPECT_FALSE(Workspace().HasUnsavedChanges());
    ASSERT_TRUE(Workspace().Save());
    // EXPECT_TRUE rather than EXPECT_EQ keeps a failure from printing two whole files. The save
    // follows at once on opening, so reading alone must not alter anything stored.
    EXPECT_TRUE(ContentOf(path) == saved);
    EXPECT_EQ(SectionAt(30).GetDetail(), SectionDetail::None);
    EXPECT_EQ(Outcome(Road()), outcome);
    ASSERT_TRUE(Workspace().Save());
    // Outcome has just calculated the sections; were their points stored, this file would be
    // larger than the first.
    EXPECT_NEAR(ContentOf(path).size(), saved.size(), 500) << "no result of a calculation is stored";
}

TEST_F(RoadRecord, KeepsTheLanesEdgesMarkedWhereTheUserWantsThem) {
    const auto isMarked = [&](int point) {
        const std::uint32_t asphalt = Road().GetAsfaltTypes().at(0).number;
        return Road().GetFlagList(MarkedPoints::InPlan).HasFlag(asphalt, point);
    };
    // Points 4 and 5 on with 6 and 7 off are also the marks of an older road. Saved in the present
    // layout they are the user's choice, and opening must not convert them.
    for (const int point : {4, 5, 6, 7})
        Road()
            .ChangeFlagList(MarkedPoints::InPlan)
            ->SetFlag(Road().GetAsfaltTypes().at(0).number, point, point < 6);
    ASSERT_TRUE(Workspace().SaveToFile(path) && OpenWorkspace(path));
    for (const int point : {4, 5, 6, 7}) EXPECT_EQ(isMarked(point), point < 6) << point;
}

TEST_F(RoadRecord, PastedFromTheClipboardOwesNothingToItsOriginal) {
    Fill();
    const std::string outcome = Outcome(Road());
    ASSERT_TRUE(Road().CopyToClipboard());
    c_RuRdRoadObject* copy = ToRoadObject(PasteDesignObject(RootFolder()));
    ASSERT_TRUE(copy);
    EXPECT_EQ(Outcome(*copy), outcome);
    EXPECT_EQ(Outcome(Road()), outcome);

    EXPECT_EQ(copy->GetDodatnaOsCount(), 5);

    // Edits the original and then removes it; a reference the copy still held to its axis or
    // curves would show in the copy's text.
    MoveApex(1, {100, 20});
    EXPECT_EQ(Outcome(*copy), outcome);
    RootFolder().RemoveObject(&Road());
    EXPECT_EQ(Outcome(*copy), outcome);
}

TEST_F(RoadRecord, ThatIsCutShortIsRefused) {
    const std::string whole = RecordOf(Road());
    RecordWriter common;
    // Calls the base class's Save, whose size marks where the road's own part begins in the whole
    // record. The cuts then fall at 40 bytes, one byte before the end of the common part, 20 bytes
    // into the road's part, and 60 and 1 bytes before the end.
    Road().c_RuMnDesignObject::Save(common);
    for (const std::size_t size : {std::size_t(40), common.Data().size() - 1, common.Data().size() + 20,
                                   whole.size() - 60, whole.size() - 1}) {
        c_RuRdRoadObject road(nullptr);
        RecordReader in(std::string_view(whole).substr(0, size));
        EXPECT_FALSE(road.Load(in)) << size;
    }
}

TEST_F(RoadRecord, OfEachOldLayoutIsRead) {
    // Many of these are neighbours, such as 45, 46 and 47, so that the change from one layout to
    // the next is seen from both sides.
    for (const int v :
         {17, 26, 27, 28, 32, 33, 45, 46, 47, 53, 54, 55, 56, 59, 60, 69, 70, 71, 79, 80, 88, 89, 95}) {
        SCOPED_TRACE(v);
        ASSERT_TRUE(OpenOld(v));
        EXPECT_EQ(Workspace().GetAllObjects().size(), 2u);
        EXPECT_EQ(Road().GetDistancePointsSeznam().distanceLimit, 7.5);
        EXPECT_EQ(Road().GetVpTabela().size(), v < 60 ? 1u : 0u);
        // The interval does not simply grow with the version: 54 gives 15, 55 again 12, 56 again
        // 15, and 59 and later give 20.
        EXPECT_EQ(Road().GetPrProfilDefSeznam().GetInterval(), v <= 53 || v == 55 ? 12 : v < 58 ? 15 : 20);
        EXPECT_EQ(Road().GetRegulacijaOption(), v >= 71);
        const c_RuRdOdvodnjaObject& drain = *ToOdvodnjaObject(GetDrainsOf(Road()).at(0));
        EXPECT_EQ(std::pair(drain.GetVrsta(), drain.GetRoadObject()),
                  std::pair(DrainageKind::Sewer, &Road()));
        EXPECT_EQ(drain.GetVpTabela().size(), v < 60 ? 1u : 0u);
        const c_RuRdPrometneOznake& traffic = Road().GetPrometneOznake();
        // In 46 there is already a post, but the file's layer name counts from 47 on; until then
        // it is "RuRdPrehodi".
        EXPECT_EQ(traffic.GetNastavitve().crossingLayer, v >= 47 ? "Zebre" : "RuRdPrehodi");
        EXPECT_EQ(traffic.GetStebri().size(), v >= 46 ? 1u : 0u);
        for (const auto& post : traffic.GetStebri()) {
            EXPECT_NEAR(post->GetTotalHeight(), 4, 1e-12);
            EXPECT_EQ(FindObject(post->GetId()), post.get());
        }
        // Its tables and marks must still name the types that the sections are built of.
        if (v < 58) {
            EXPECT_TRUE(
                Road().GetFlagList(MarkedPoints::InPlan).HasFlag(Road().GetAsfaltTypes().at(0).number, 6));
        }
    }
    // A title of 501 characters must make the whole file be refused, not be cut.
    EXPECT_FALSE(OpenOld(79, std::string(501, 'x')));
}

TEST_F(RoadRecord, OfAnOldFileKeepsItsCurvesSectionsAndGroundWhenSavedAsANewOne) {
    for (const int v : {17, 19, 20, 21, 28, 29, 40, 41, 42, 43, 48, 49, 50, 52, 53, 54, 55, 57, 58, 63, 64}) {
        ASSERT_TRUE(OpenOld(v, "", {{0, 0}, {300, 0}, {300, 300}})) << v;
        // The first round checks the old file as read, the second what was saved from it in the
        // present layout. Expectations still go by v, the version the content came from.
        for (const char* state : {"as read", "saved and read again"}) {
            SCOPED_TRACE(FormatText("version %d, %s", v, state));
            EXPECT_FALSE(Workspace().HasUnsavedChanges());
            for (const c_RuMnDesignObject* road : Workspace().GetAllObjects()) {
                ExpectOldLines(*road, v);
                if (v < 58) ExpectOldSections(*road);
            }
            ASSERT_TRUE(Workspace().Save() && OpenWorkspace(path));
        }
    }
}

}  // namespace

/*
 * Draws the long profile of small test roads and reads lines, texts, positions and links back from
 * the drawing. The expected coordinates follow from one rule: x is the station plus the offsets,
 * and y is 10000 for each place in the workspace plus the height times 1000 over the height scale.
 * At a scale of 100, a height of 102 in the first place thus lies at 10000 + 1020 = 11020. The
 * axis is laid before the grade line, whose breaks are given by their stations along it. Several
 * tests draw twice or edit in between, to see that a profile replaces its own entities and leaves
 * others alone.
 */
#include "alignment/route/BlockObject.h"
#include "alignment/undo/UndoManager.h"
#include "design/objects/DesignClipboard.h"
#include "host/drawing/CurrentView.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/values/FlagList.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/profile/ProfilePen.h"
#include "tests/road/TestProfile.h"
#include "xsection/links/EntityLinks.h"

#include <set>

namespace {

// Up by 2 % to a crest at 100, whose curve begins 40 m before it, and down again.
void LayCrest(TestProfile& site) {
    // Level ground at 100 lies at y = 11000 in the profile. The grades of +2 % and -2 % with a
    // radius of 2000 give a tangent of 2000 * 0.04 / 2 = 40 m, and 40 * 40 / (2 * 2000) = 0.4 m
    // between the break and its curve. The cards are expected to show both.
    site.Ground({-50, -50}, {250, 50}, [](double, double) { return 100; });
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 102}, {100, 104}, {200, 102}}, 2000);
}

// Reads the extents anew at each call, so a test has to call it after the zoom that it judges.
AcGeBoundBlock2d View() {
    AcGeBoundBlock2d view;
    GetCurrentViewExtents(view);
    return view;
}

}  // namespace

// The second road has place 2, hence 20000. Its own origin adds 7 and 3, and a scale of 200 makes
// 1000 / 200 = 5 units of a metre of height. So x = 2350 + 7 + 10 = 2367 and y = 20000 + 3 + 5 *
// 100 = 20503.
TEST(LongProfile, StandsWhereItsSettingsAndItsPlaceInTheWorkspaceSay) {
    TestProfile site;
    auto& second = *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "B"));
    second.SetStacOffset(2350);
    second.ChangeNastavitve()->SetDouble(Setting::ProfileOriginX, 7);
    second.ChangeNastavitve()->SetDouble(Setting::ProfileOriginY, 3);
    second.ChangeNastavitve()->SetDouble(Setting::ProfileHeightScale, 200);
    c_Transform2d view{};
    second.GetVpTransform(view);
    EXPECT_EQ(std::tuple(view.GetX(10), view.GetY(100)), std::tuple(2367, 20503));
}

TEST(LongProfile, KeepsItsPlaceAndSharesItWithNoOther) {
    TestProfile site;
    // Reads the place back from the view's origin, at 10000 units to a place. This gives whole
    // numbers as long as the object's own vertical origin is zero.
    const auto placeOf = [](const c_RuMnDesignObject& object) {
        c_Transform2d view{};
        object.GetVpTransform(view);
        return view.originY / 10000;
    };
    const auto add = [&](c_RuMnFolderOfObjects& folder) -> c_RuMnDesignObject& {
        return *folder.AddObject(std::make_unique<c_RuRdRoadObject>(&folder));
    };
    c_RuMnFolderOfObjects& folder = *site.Project().AddFolder("Variants");
    c_RuMnDesignObject &second = add(folder), &third = add(site.RootFolder());
    ASSERT_TRUE(site.Project().MoveObjectToFolder(&site.Road(), &folder));
    // The first road now comes last in the other folder and still has place 1: a place goes with
    // its object and not with the order in the folders.
    EXPECT_EQ((std::vector{placeOf(*folder.GetObjects().GetTail()), placeOf(second), placeOf(third)}),
              (std::vector{1.0, 2.0, 3.0}));

    folder.RemoveObject(&second);
    // The new object gets 4 and not the place 2 that the removed one had.
    EXPECT_EQ(placeOf(add(folder)), 4);
    ASSERT_TRUE(third.CopyToClipboard());
    // The copy can't have place 3, which its original still holds.
    EXPECT_EQ(placeOf(*PasteDesignObject(site.RootFolder())), 2) << "which is free again";

    const TemporaryFolder files;
    ASSERT_TRUE(site.Workspace().SaveToFile(files / "site.ruw") && OpenWorkspace(files / "site.ruw"));
    std::vector<double> places;
    for (const c_RuMnDesignObject* object : site.Workspace().GetAllObjects())
        places.push_back(placeOf(*object));
    // The root folder comes first, with the third object (3) and its copy (2), then the other
    // folder, with the moved road (1) and the new one (4).
    EXPECT_EQ(places, (std::vector{3.0, 2.0, 1.0, 4.0}));
}

// Places are only 10000 units apart, so a road at great height can reach the level of the next. At
// 1000 m and 10 units to the metre the second road lies at 20000 + 10000 = 30000.
TEST(LongProfile, MovesWhereItWouldMeetAnotherAndLeavesThatInItsPlace) {
    TestProfile site;
    auto& second = *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "B"));
    LayAxis(second.GetOs(), {{0, 50}, {200, 50}});
    site.Axis({{0, 0}, {200, 0}});
    for (c_RuRdRoadObject* road : {&site.Road(), &second})
        LayGradeLine(road->GetNiveleta(), {{0, 1000}, {200, 1000}});
    const auto levelOf = [](const c_RuRdRoadObject& road) {
        c_Transform2d view{};
        road.GetVpTransform(view);
        return view.GetY(1000);
    };
    second.DrawVp();
    ASSERT_EQ(levelOf(second), 30000);
    // 20 times as high as long, where the second is 10 times as high but stands a place further up.
    site.Road().ChangeNastavitve()->SetDouble(Setting::ProfileHeightScale, 50);
    // From place 1 at 20 units to the metre this is 10000 + 20000, exactly the level of the second
    // road.
    ASSERT_EQ(levelOf(site.Road()), 30000);
    // The first road goes on to place 3, at 30000 + 20000 = 50000. The second round has to change
    // nothing, or the two would push each other away at every drawing.
    for (int i = 0; i < 2; ++i) {
        site.Road().DrawVp();
        second.DrawVp();
        EXPECT_EQ(levelOf(site.Road()), 50000);
        EXPECT_EQ(levelOf(second), 30000);
    }
}

TEST(LongProfile, ShowsTheGradeLineWithItsCurvesAndReplacesItself) {
    TestProfile site;
    LayCrest(site);
    site.Road().DrawVp();
    const std::size_t drawn = site.All().size();
    site.Road().DrawVp();
    EXPECT_EQ(site.All().size(), drawn);

    // The tangent of 40 m is measured along the grade, so its length in stations is a little
    // shorter, about 39.99. Over that length the grade of 2 % falls by reach * 0.02 m, which at 10
    // units to the metre is reach / 5.
    const double reach = 40 * std::cos(std::atan(0.02));
    EXPECT_TRUE(site.HasLine({0, 11020}, {100, 11040}, "VP_TANGENTE"));
    EXPECT_TRUE(site.HasLine({0, 11020}, {100 - reach, 11040 - reach / 5}, "VP_NIVELETA"));
    // Heights are stretched ten times against lengths, which turns the circular curve into an
    // ellipse.
    EXPECT_EQ(site.On<AcDbEllipse>("VP_NIVELETA").size(), 1u);
    // One line each at the start, at the curve's beginning, at the break, at the curve's end and
    // at the end of the road. They go down to 10950, which is the height 95.
    EXPECT_EQ(site.On<AcDbLine>("VP_TEMEVERTIKALA").size(), 5u);
    EXPECT_TRUE(site.HasLine({100 + reach, 11040 - reach / 5}, {100 + reach, 10950}, "VP_TEMEVERTIKALA"));

    c_RuMnBaseObject* linked = nullptr;
    // The link stored with the entity has to lead back to the very grade line it was drawn from.
    EXPECT_TRUE(GetXDataObjectLink(site.On<AcDbLine>("VP_NIVELETA")[0]->objectId(), linked));
    EXPECT_EQ(linked, &site.Road().GetNiveleta());
    SectionedRoute* owner = nullptr;
    EXPECT_TRUE(GetXDataDesignObjectLink(site.On<AcDbPolyline>("VP_ZEMIN").at(0)->objectId(), owner));

    const auto cards = site.On<AcDbBlockReference>("VP_TEMEBLOK");
    EXPECT_EQ(cards.at(1)->position(), AcGePoint3d(100, 11050, 0));
    const auto textsOf = [&](const AcDbBlockReference& card) {
        Texts texts;
        for (const char* tag : {"VISINA", "R", "T", "Y"}) texts.push_back(site.Attribute(card, tag));
        return texts;
    };
    EXPECT_EQ(textsOf(*cards[1]), (Texts{"104.0", "2000", "40.0", "0.4"}));
    EXPECT_EQ(textsOf(*cards[0]), (Texts{"102.0", "", "", ""})) << "the curves' radius, where there is none";

    // An additional grade line is drawn on the same layer as the main one but gets no verticals,
    // so their number stays at 5.
    LayGradeLine(*site.Road().AddDodatnaNiveleta("Ditch"), {{20, 101}, {80, 100.5}});
    site.Road().DrawVp();
    EXPECT_TRUE(site.HasLine({20, 11010}, {80, 11005}, "VP_NIVELETA"));
    EXPECT_EQ(site.On<AcDbLine>("VP_TEMEVERTIKALA").size(), 5u);
}

TEST(LongProfile, BeginsAndEndsWithAShortenedAxis) {
    TestProfile site;
    LayCrest(site);
    c_RuMnAlignment& axis = site.Road().GetOs();
    // Replaces the last apex of the axis by one at x. Removal and addition are bracketed as one
    // update, and the grade line itself isn't touched.
    const auto moveEndTo = [&](double x) {
        axis.BeginUpdate();
        axis.RemoveKrivinaAt(1);
        site.Axis({{x, 0}});
        axis.EndUpdate();
        site.Road().DrawVp();
    };
    moveEndTo(150);
    const double reach = 40 * std::cos(std::atan(0.02));
    // Halfway down the second grade the height is 104 - 0.02 * 50 = 103, so the profile is cut at
    // 11030. The break at 200 gets no card meanwhile.
    EXPECT_TRUE(site.HasLine({100 + reach, 11040 - reach / 5}, {150, 11030}, "VP_NIVELETA"));
    EXPECT_TRUE(site.HasLine({100, 11040}, {150, 11030}, "VP_TANGENTE"));
    EXPECT_EQ(site.On<AcDbBlockReference>("VP_TEMEBLOK").size(), 2u);
    moveEndTo(200);
    // The break at 200 has stayed in the grade line, so that a longer axis shows it again.
    EXPECT_TRUE(site.HasLine({100, 11040}, {200, 11020}, "VP_TANGENTE"));
    EXPECT_EQ(site.On<AcDbBlockReference>("VP_TEMEBLOK").size(), 3u);

    site.Road().GetNiveleta().DeleteAll();
    LayGradeLine(site.Road().GetNiveleta(), {{0, 102}, {100, 104}, {200, 102}}, 2000, true);
    // Now the start of the axis moves, and the breaks keep their places in the plan: the one at
    // 100 gets station 50. At the new start the height is 102 + 0.02 * 50 = 103, hence 11030.
    site.MoveApex(0, {50, 0});
    site.Road().DrawVp();
    EXPECT_TRUE(site.HasLine({0, 11030}, {50, 11040}, "VP_TANGENTE"));
    EXPECT_EQ(site.On<AcDbBlockReference>("VP_TEMEBLOK").size(), 2u);
}

// The start is led 33 m aside. The first stretch, of 12 m, becomes 4.4 m long, and its vertical curve begins
// before the road does.
TEST(LongProfile, NamesAVerticalCurveThatNoLongerFitsAfterAnEditOfTheAxis) {
    TestProfile site;
    site.Axis({{0, 0}, {200, 60}, {400, 0}}, 60);
    // The grades at the second break are +6.67 % and -0.75 %, so its tangent is 150 * 0.0742 / 2 =
    // 5.6 m. That fits into the first stretch of 12 m but not into one of 4.4 m.
    LayGradeLine(site.Road().GetNiveleta(), {{0, 102.5}, {12, 103.3}, {52, 103}, {400, 103}}, 150, true);
    const auto isNamedAfterMoveTo = [&](const c_Point2d& start) {
        site.Ask([&] { site.MoveApex(0, start); });
        return site.HasPrinted("The curve T2 reaches beyond T1.");
    };
    EXPECT_TRUE(isNamedAfterMoveTo({3, 33}));
    EXPECT_FALSE(isNamedAfterMoveTo({3, 33.01})) << "it has just been named";
    // With the start back in its old place the curve has room again, and nothing is left to name.
    EXPECT_FALSE(isNamedAfterMoveTo({0, 0}));
}

TEST(LongProfile, TurnsABreakThatWasAddedWhileTheAxisIsDeletedRoundWithTheOthers) {
    TestRoad site;
    site.Axis({{0, 0}, {1000, 0}, {1000, 500}});
    for (const auto& [stac, height] : {std::pair(0, 100), {400, 104}, {1500, 110}})
        site.Road().CreateVertLom(nullptr, stac, height, 0);
    c_RuMnAlignment& axis = site.Road().GetOs();
    while (!axis.IsEmpty()) axis.RemoveKrivinaAt(0);
    // There is no axis at this moment, so the station of 300 counts along the deleted one, like
    // those of the other breaks.
    site.Road().CreateVertLom(nullptr, 300, 108, 0);
    site.Axis({{1000, 500}, {1000, 0}, {0, 0}});
    // The heights differ from break to break and survive the turn, so they tell which station
    // belongs to which break.
    std::map<double, double> stations;  // by height
    for (const c_RuMnKrivina& one : site.Road().GetNiveleta().Items())
        if (c_Point2d apex; one.GetTeme(apex)) stations[apex.y] = apex.x;
    // The axis is 1500 m long in both directions, so 400 becomes 1500 - 400 = 1100 and 300 becomes
    // 1200.
    EXPECT_NEAR(stations[104], 1100, 0.001);
    EXPECT_NEAR(stations[108], 1200, 0.001);
}

TEST(LongProfile, LeavesTheProfileOfAnotherWorkspaceAlone) {
    TestProfile site;
    LayCrest(site);
    site.Road().DrawVp();
    // With another identity the project no longer recognises the entities drawn before as its own.
    site.Project().NewGuid();  // now the drawing knows it no more
    for (int i = 0; i < 2; ++i) {
        // The new profile avoids the foreign one by going up a place, from 11020 to 21020. The
        // second round replaces the new profile alone, which leaves two tangents in each of the
        // two.
        site.Road().DrawVp();
        EXPECT_TRUE(site.HasLine({0, 11020}, {100, 11040}, "VP_TANGENTE"));
        EXPECT_TRUE(site.HasLine({0, 21020}, {100, 21040}, "VP_TANGENTE"));
    }
    EXPECT_EQ(site.On<AcDbLine>("VP_TANGENTE").size(), 4u);
}

TEST(LongProfile, HasAScaleFromTheDatumToAboveItsHighestPoint) {
    TestProfile site;
    site.LayStraightRoad();
    site.Road().DrawVp();
    // The heights are padded with blanks to ten characters, and the comparison includes the
    // blanks.
    EXPECT_EQ(site.TextsOn("VP_SKALA"),
              (Texts{"     95.00", "     97.00", "     99.00", "    101.00", "    103.00", "    105.00"}));
    // The fourth text is 101.00, so it stands at 10000 + 10 * 101 = 11010.
    EXPECT_EQ(site.On<AcDbText>("VP_SKALA")[3]->alignmentPoint(), AcGePoint3d(-15, 11010, 0));
    EXPECT_TRUE(site.HasLine({-10, 11010}, {200, 11010}, "VP_SKALA2"));
}

TEST(LongProfile, WritesAsManyHeightsAtItsScaleAsHaveRoom) {
    // Ten metres of height take 100 units at a scale of 100, but 20 at 500 and 10 at 1000, so
    // fewer texts fit one above the other.
    const std::pair<double, std::size_t> cases[] = {{100, 6}, {500, 3}, {1000, 2}};
    for (const auto& [heightScale, count] : cases) {
        TestProfile site;
        site.LayStraightRoad();
        site.Settings().SetDouble(Setting::ProfileHeightScale, heightScale);
        site.Road().DrawVp();
        const auto heights = site.On<AcDbText>("VP_SKALA");
        EXPECT_EQ(heights.size(), count) << heightScale;
        site.ExpectNoneOnAnother(heights);
    }
}

TEST(LongProfile, DrawsTheMarkedLinesOfTheBodyInTheirSidesColours) {
    TestProfile site;
    site.LayStraightRoad();
    c_FlagList& marked = *site.Road().ChangeFlagList(MarkedPoints::InProfile);
    marked.clear();
    for (const int point : {1, 4, 5}) marked.SetFlag(site.Road().GetAsfaltTypes()[0].number, point, true);
    site.Road().RecalcPrecniAll(true);
    site.Road().DrawVp();

    // A multiset, so that a line drawn twice in the same colour fails the test too.
    std::multiset<int> colours;
    for (const AcDbPolyline* line : site.All<AcDbPolyline>()) {
        SectionedRoute* owner = nullptr;
        c_RuMnPrElemTipId type;
        int point = 0;
        // Both conditions count: the polyline has to be linked to a line of the body, and that
        // link has to say that it belongs to the profile.
        if (bool inProfile = false;
            GetXDataTrupLineLink(line->objectId(), owner, type, point, inProfile) && inProfile)
            colours.insert(line->colour());
    }
    EXPECT_EQ(colours, (std::multiset{1, 5, ColourByLayer}));
}

TEST(LongProfile, HasCardsThatSayNothingOfACurveWhereThereIsNone) {
    TestProfile site;
    LayCrest(site);
    site.Road().DrawVp();
    for (const char* caption : {"NAPIS_R", "NAPIS_T", "NAPIS_Y"}) {
        // The first and the last break have no curve, so their captions must be empty along with
        // the values. The card in the middle keeps its caption.
        const Texts shown = site.Values("VP_TEMEBLOK", caption);
        ASSERT_EQ(shown.size(), 3u);
        EXPECT_EQ(std::tuple(shown[0], shown[1].empty(), shown[2]), std::tuple("", false, ""));
    }
}

// The apexes rise by a quarter of the scale's spacing, so that one line or another meets each row of a card.
TEST(LongProfile, DrawsNoLineOfTheHeightScaleThroughACard) {
    TestProfile site;
    site.Axis({{0, 0}, {400, 0}});
    // Each apex lies 0.5 m above the last, while the lines of the scale are 2 m apart. The cards
    // therefore meet the lines at different heights.
    site.GradeLine({{0, 100}, {100, 100.5}, {200, 101}, {300, 101.5}, {400, 102}});
    site.Road().DrawVp();

    std::vector<AcGeBoundBlock2d> texts;
    for (const AcDbBlockReference* card : site.On("VP_TEMEBLOK"))
        for (const auto& text : card->attributes())
            if (!text->textString().empty()) texts.push_back(text->geometricExtents().value().plan());
    const auto lines = site.On<AcDbLine>("VP_SKALA2");
    ASSERT_FALSE(texts.empty());
    ASSERT_FALSE(lines.empty());
    for (const AcDbLine* line : lines) {
        // The line is level, so its two end points span a box without height, which can be tested
        // against the texts.
        const AcGeBoundBlock2d room(line->startPoint().plan(), line->endPoint().plan());
        EXPECT_TRUE(std::ranges::all_of(texts, [&](const auto& text) { return text.isDisjoint(room); }));
    }
}

TEST(LongProfile, PutsALabelOnTheGradeLineOrElseOnTheGround) {
    TestProfile site;
    site.Ground({-50, -50}, {250, 50}, [](double, double) { return 100; });
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 102}, {100, 102}});
    c_RuMnBlockObjectsList labels;
    // The grade line ends at 100. The label at 50 therefore stands on it at 102 (11020) and the
    // one at 150 on the ground at 100 (11000).
    for (const double stac : {50, 150, 170, 180})
        labels.emplace_back(&site.Road().GetOs(), stac, "Culvert", "Pipe").GetBlockVp().layer = "Labels";
    labels[2].drawnInProfile = false;
    // A label whose block can't be found is left out, without keeping the others from being drawn.
    labels[3].GetBlockVp().blockName = labels[3].GetBlockVp().fileName = "missing";
    site.Road().SetBlockObjects(labels);
    site.Road().DrawVp();

    const auto blocks = site.On<AcDbBlockReference>("Labels");
    ASSERT_EQ(blocks.size(), 2u);
    EXPECT_EQ(blocks[0]->position(), AcGePoint3d(50, 11020, 0));
    EXPECT_EQ(blocks[1]->position(), AcGePoint3d(150, 11000, 0));
}

TEST(LongProfile, KeepsTheTextsOfCloseLabelsApart) {
    TestProfile site;
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 102}, {200, 102}});
    c_RuMnBlockObjectsList labels;
    for (const double stac : {55, 60})
        labels.emplace_back(&site.Road().GetOs(), stac, "Water pipe", "").GetBlockVp().layer = "Labels";
    site.Road().SetBlockObjects(labels);
    site.Road().DrawVp();

    std::vector<const AcDbText*> texts;
    for (const AcDbBlockReference* label : site.On<AcDbBlockReference>("Labels"))
        for (const auto& text : label->attributes()) texts.push_back(text.get());
    // Two texts for each label. The count makes sure that the comparison below has something to
    // compare.
    EXPECT_EQ(texts.size(), 4u);
    site.ExpectNoneOnAnother(texts);
}

TEST(LongProfile, ShowsItsGroundInThePlanUntilThatIsErased) {
    TestProfile site;
    site.LayStraightRoad();
    site.Road().DrawVpZemin(false);
    EXPECT_EQ(site.Only<AcDb3dPolyline>().layer(), "RURDOS_OS_VP_ZEMIN");
    // The argument tells it to erase instead of draw.
    site.Road().DrawVpZemin(true);
    EXPECT_TRUE(site.On<AcDbEntity>("RURDOS_OS_VP_ZEMIN").empty());
}

TEST(LongProfile, KeepsAllTextsClearOfEachOtherWhereSectionsAndBreaksCrowd) {
    TestProfile site;
    site.Ground({-50, -100}, {550, 300},
                [](double x, double y) { return 300 + 5 * std::sin(x / 70) + y / 50; });
    site.Axis({{0, 0}, {160, -30}, {280, 130}, {430, 160}, {520, 260}}, 110, 35);
    c_RuRdRoadObject& road = site.Road();
    // The breaks at 330 and 355 are only 25 m apart, which crowds their cards and texts.
    site.GradeLine({{0, 303}, {130, 306.5}, {330, 298}, {355, 298}, {road.GetOsEndStac(), 309}}, 500);
    site.Sections(20);
    for (const int curve : {1, 2, 3}) {
        road.SetPrecniSklonKrivine(&site.Curve(curve), {});
        // Adds sections at the main points of the curves to those every 20 m, so that some
        // stations nearly coincide.
        road.GetPrProfilDefSeznam().AddAtCurveMainPointsRelative(&site.Curve(curve));
    }
    for (const ProfileBand band : {ProfileBand::SectionStation, ProfileBand::SectionSpacing})
        road.ChangeVpTabela()->emplace_back(band, "More", "More", 1, 4, 2);  // too low
    // With the plan gone, the texts collected from the whole drawing are those of the profile
    // alone.
    site.OpenNewDrawing();                                               // without the plan
    road.DrawVp();

    const std::vector<const AcDbText*> texts = site.WrittenFrom(-INFINITY);
    site.ExpectNoneOnAnother(texts);
    for (const AcDbLine* line : site.On<AcDbLine>("VpTabela")) {
        const AcGeBoundBlock2d frame(line->startPoint().plan(), line->endPoint().plan());
        for (const AcDbText* text : texts)
            EXPECT_TRUE(frame.isDisjoint(text->geometricExtents().value().plan())) << text->textString();
    }
    // Guards the comparisons above, which would pass if hardly any text were drawn.
    EXPECT_GT(texts.size(), 400u);
}

TEST(GradesInPlan, StandOverTheirLineWhicheverWayTheRoadRuns) {
    for (const double end : {300.0, -300.0}) {
        DrawnRoad site;
        site.Axis({{0, 0}, {end, 0}});
        site.GradeLine({{0, 102}, {100, 104}, {300, 102}});
        site.Road().DrawOs(false);
        int labels = 0;
        for (const AcDbBlockReference* block : site.All<AcDbBlockReference>()) {
            const AcDbAttribute *grade = nullptr, *length = nullptr;
            for (const auto& text : block->attributes()) {
                if (text->tag() == "NAKL" || text->tag() == "NAKD") grade = text.get();
                if (text->tag() == "L") length = text.get();
            }
            // Blocks without both a grade and a length are other labels and don't count.
            if (!grade || !length) continue;
            ++labels;
            // A positive cosine means that the text reads from left to right, also when the road
            // runs west.
            EXPECT_GT(std::cos(grade->rotation()), 0);
            EXPECT_GT(grade->alignmentPoint().y, length->alignmentPoint().y) << end;
        }
        EXPECT_EQ(labels, 4);
    }
}

TEST(LongProfile, MovesCrowdedLabelsAsLittleAsItCan) {
    const auto spread = [](std::vector<double> places, double farthest) {
        std::vector<LabelRoom> labels;
        for (const double place : places) labels.push_back({place, 4});
        // Each label is 4 wide about its middle, and none may be moved further than the second
        // argument.
        SpreadApart(labels, farthest);
        std::ranges::transform(labels, places.begin(), &LabelRoom::middle);
        return places;
    };
    // 20 and 21 part evenly about their mean: 20.5 - 2 and 20.5 + 2. Their neighbours are far
    // enough away to stay.
    EXPECT_EQ(spread({0, 20, 21, 40}, 10), (std::vector{0., 18.5, 22.5, 40.}));
    // 21 and 22 alone would go to 19.5 and 23.5, only 2.5 from 17. All three are then spread about
    // their mean of 20.
    EXPECT_EQ(spread({17, 21, 22}, 10), (std::vector{16., 20., 24.}));  // the pair pushes its neighbour
    // Spread about 1.5 they would run from -4.5 to 7.5, so the outer ones would move by 4.5. That
    // is more than 4, and all stay where they are.
    EXPECT_EQ(spread({0, 1, 2, 3}, 4), (std::vector{0., 1., 2., 3.}));
}

TEST(LongProfile, ZoomsToWhatThereIs) {
    TestProfile site;
    // Without an axis or a profile there is nothing to zoom to, which the result says.
    EXPECT_FALSE(site.Road().ZoomOs(true));
    EXPECT_FALSE(site.Road().ZoomVp());

    site.LayStraightRoad();
    EXPECT_TRUE(site.Road().ZoomVp());
    EXPECT_TRUE(View().contains({-5, 11001}) && View().contains({205, 11019}) && !View().contains({100, 0}));
    EXPECT_TRUE(site.Road().ZoomOs(false));
    EXPECT_TRUE(View().contains({199, 0}));

    // Shows just the first 10 m of the axis. With false, ZoomOs keeps a view that has part of the
    // axis in it; with true it shows the whole.
    GetGraphicalInterface().ZoomWindow({0, -5}, {10, 5});
    site.Road().ZoomOs(false);
    EXPECT_FALSE(View().contains({199, 0}));
    site.Road().ZoomOs(true);
    EXPECT_TRUE(View().contains({199, 0}));
}

TEST(LongProfile, PutsANewBreakInItsOrder) {
    TestProfile site;
    site.Axis({{0, 0}, {300, 0}});
    site.GradeLine({{20, 102}, {100, 104}, {200, 102}}, 2000);
    const auto stations = [&] {
        std::vector<long> found;
        for (const c_RuMnKrivina& curve : site.Road().GetNiveleta().Items())
            if (c_Point2d apex; curve.GetTeme(apex)) found.push_back(std::lround(apex.x));
        return found;
    };
    // 90 lies within the curve of the break at 100.
    for (const double stac : {90, 5, 250}) EXPECT_TRUE(site.Road().CreateVertLom(nullptr, stac, 103, 0));
    EXPECT_EQ(stations(), (std::vector<long>{5, 20, 90, 100, 200, 250}));
    // Nothing has called DrawVp: adding a break draws the profile by itself.
    EXPECT_EQ(site.On<AcDbBlockReference>("VP_TEMEBLOK").size(), 6u);
    // Each break is a step of its own, so one undo takes back only the one at 250.
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_EQ(stations(), (std::vector<long>{5, 20, 90, 100, 200}));
}

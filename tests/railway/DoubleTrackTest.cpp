/*
 * Draws cross sections of a railway with a second track beside it, and compares the blocks,
 * polylines and texts on their layers with expected coordinates. The fixture lays two curved
 * tracks and draws one section at a time, where x is the offset from the main track, positive to
 * the right, and y the height. What a layer holds is sorted from left to right, so that the main
 * track comes first and the neighbour on its right follows. The later tests build sites of their
 * own, for neighbours that run backwards, end, lie on a bridge or move away.
 */
#include "design/objects/DrawingGroups.h"
#include "model/values/Units.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/SeenShapes.h"
#include "road/plan/RoomForTexts.h"
#include "tests/TestDrains.h"
#include "tests/railway/TestTrackSection.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"

namespace {

// From left to right.
template <typename Entity>
std::vector<const Entity*> InOrder(const TestHost& host, std::string_view layer) {
    // Sorts by the left edge of the extents, not by the insertion point. The extents are read
    // unchecked, so the layer must hold nothing without them.
    std::vector<const Entity*> found = host.OnLayer<Entity>(layer);
    std::ranges::sort(found, {}, [](const Entity* one) { return one->geometricExtents()->min.x; });
    return found;
}

// Takes the vertices alone, so that RunsThrough can compare a drawn line with expected points;
// bulges are left out.
AcGePoint2dArray CornersOf(const AcDbPolyline& line) {
    AcGePoint2dArray corners;
    for (int i = 0; i < line.numVerts(); ++i) corners.push_back(line.pointAt(i));
    return corners;
}

// A left-hand curve with 100 mm of cant, and 4.2 m outside it a track with 120 mm that lies 5 cm higher.
struct DoubleTrack : TestRailway {
    // The outer arc has its centre at 604.2 - 404.2 = 200 and -4.2 + 404.2 = 400, before the
    // transitions move it a little. Curve 1 belongs to the middle one of the three points, where
    // the track turns.
    DoubleTrack() {
        LayCurvedTrack();
        outer = &AddNeighbour({{0, -4.2}, {604.2, -4.2}, {604.2, 600}}, 103.05, 404.2, 80);
        outer->SetNadvisanje(*outer->GetOs().GetKrivinaAt(1), 0.12);
    }

    // In offsets and heights.
    void Draw(double stac) {
        // Without this, entities of a station drawn earlier would be counted too. A failed ASSERT
        // ends this helper alone, and the test that called it goes on.
        EraseDrawingGroup(Railway(), DrawingGroup::Sections);
        ASSERT_TRUE(Railway().DrawPrecniAt(SectionAt(stac), {0, 103, 1, 1}, false));
    }

    // Not owned by the fixture. The tests that pass it to RemoveObject don't use it afterwards.
    c_RuRlRailwayObject* outer;
};

// The transition of 80 m begins near 604.2 - 404.2 - 80² / (24 * 404.2) - 40 = 159.35. At station
// 200 it has run 40.65 m, and 40.65 / 80 = 0.508 of the cant is reached.
TEST(DoubleTrack, ShowsBothTracksWithTheirOwnCantThroughACurve) {
    DoubleTrack site;
    // On the straight, half way along the transition, and in the arc.
    for (const auto& [stac, share] : {std::pair(100, 0.0), std::pair(200, 0.508), std::pair(500, 1.0)}) {
        SCOPED_TRACE(stac);
        site.Draw(stac);
        const auto tracks = InOrder<AcDbBlockReference>(site, "RURL_BLOCK_TIRI");
        ASSERT_EQ(tracks.size(), 2u);
        const double cants[] = {0.1 * share, 0.12 * share};
        for (int i = 0; i < 2; ++i) {
            EXPECT_NEAR(tracks[i]->position().x, 4.2 * i, 0.01);
            // The cant lifts the outer rail, so the middle between the rails, where the block
            // stands, rises by half of it: in the arc to 103.05 for the main track, and to 103.05
            // + 0.06 = 103.11 for the other.
            EXPECT_NEAR(tracks[i]->position().y, 103 + 0.05 * i + cants[i] / 2, 0.001);
            // The cant is the rise over the 1.5 m between the rails, which gives the rotation.
            EXPECT_NEAR(1.5 * std::tan(tracks[i]->rotation()), cants[i], 0.001);
        }
        for (const char* layer : {"GREDA", "GREDA_BREG_LEVO", "PLANUM", "TAMPON", "BREZINA_NASIP_DESNO"})
            EXPECT_EQ(site.OnLayer<AcDbPolyline>(layer).size(), 2u) << layer;
        // Both tracks lie over one ground, so its line must not come a second time with the
        // neighbour.
        EXPECT_EQ(site.OnLayer<AcDbPolyline>("ZEMIN").size(), 1u);
    }
    // The section's own lines and areas are the main track's.
    c_RuMnDataVal subBallast;
    ASSERT_TRUE(site.SectionAt(500).GetDataVal(DataType::BaseCourseArea, subBallast));
    // The width of 6.75 is that of the main track's formation below, from -3.3 to 3.45. An area
    // that took in the neighbour would be far more than these 3.93.
    EXPECT_NEAR(subBallast.GetDouble(), 6.75 * 0.5 + 1.1111 * 0.5, 1e-4);
    EXPECT_TRUE(
        RunsThrough(site.Points(500, "PLANUM"), {{-3.3, 102.18099}, {2.5, 102.47099}, {3.45, 102.42349}}));
}

TEST(DoubleTrack, ShowsTheTrackBesideItAsItIsWhateverChangesIt) {
    DoubleTrack site;
    site.Draw(100);
    // Does what follows a command: first finds out what has changed, then draws the sections that
    // wait for it. The result tells whether there was anything to draw.
    const auto afterCommand = [&] {
        site.Railway().GetDrawnSections().FollowChanges();
        return site.Railway().DrawWhatWaits();
    };
    // The first call works off what building the site has left waiting. The second one proves that
    // nothing is drawn without a change, which the checks below rely on.
    afterCommand();
    EXPECT_FALSE(afterCommand());

    // Both ends are set, so the grade line is level at 103.4 and the height at station 100 needs
    // no interpolation. There is no cant there either.
    for (const int end : {0, 1})
        EditCurve<c_RuMnKrivVertLom>(site.outer->GetNiveleta(), end,
                                     [](auto& gradeBreak) { gradeBreak.SetVisina(103.4, true); });
    EXPECT_TRUE(afterCommand());
    const auto tracks = InOrder<AcDbBlockReference>(site, "RURL_BLOCK_TIRI");
    ASSERT_EQ(tracks.size(), 2u);
    EXPECT_NEAR(tracks[0]->position().y, 103, 0.001);
    EXPECT_NEAR(tracks[1]->position().y, 103.4, 0.001);

    TestTrackSection::Set(*site.outer, {Parameter::TrackPlanumWidthLeft, 4.0});
    EXPECT_TRUE(afterCommand());
    // Looked up again, because drawing has replaced the entities. The neighbour's line is the last
    // one, as it begins at 4.2 - 4 = 0.2 and the main track's farther left.
    const AcDbPolyline& formation = *InOrder<AcDbPolyline>(site, "PLANUM").back();
    EXPECT_NEAR(formation.geometricExtents()->min.x, 4.2 - 4, 0.001);
    EXPECT_FALSE(afterCommand());

    // Taking the neighbour away counts as a change of the main track's sections, though nothing of
    // the main track itself was edited.
    site.RootFolder().RemoveObject(site.outer);
    EXPECT_TRUE(afterCommand());
    EXPECT_EQ(InOrder<AcDbBlockReference>(site, "RURL_BLOCK_TIRI").size(), 1u);
}

// Each is drawn again for the other's sake.
TEST(DoubleTrack, SettlesAfterAnEditOfEitherTrack) {
    DoubleTrack site;
    site.outer->GetPrProfilDefSeznam().SetInterval(100);
    c_RuRlRailwayObject* const tracks[] = {&site.Railway(), site.outer};
    // Goes through both tracks, as an edit of one can give the other something to draw, and adds
    // up what was done.
    const auto afterCommand = [&] {
        int drawn = 0;
        for (c_RuRlRailwayObject* const track : tracks) {
            drawn += track->GetDrawnSections().FollowChanges();
            drawn += track->GetDrawnSections().DrawWhatWaits();
        }
        return drawn;
    };
    for (c_RuRlRailwayObject* const track : tracks) {
        track->RecalcPrecniAll();
        track->DrawOs(true);
        track->DrawVp();
    }
    // Works off the first drawing, so that the counts below come from the edits alone.
    afterCommand();
    for (c_RuRlRailwayObject* const track : tracks) {
        EditCurve<c_RuMnKrivVertLom>(track->GetNiveleta(), 0,
                                     [](auto& gradeBreak) { gradeBreak.SetVisina(103.4, true); });
        EXPECT_GT(afterCommand(), 0);
        // If the two kept causing each other to be drawn, the second round would find work again.
        EXPECT_EQ(afterCommand(), 0);
    }
}

TEST(DoubleTrack, HasTextsThatKeepTheirSizeOnPaperAndLeaveEachOtherRoom) {
    for (const double scale : {50, 100, 200, 250}) {
        SCOPED_TRACE(scale);
        DoubleTrack site;
        // Set before drawing, since the texts get their size in metres from the scale.
        site.Railway().ChangeNastavitve()->SetDouble(Setting::SectionScale, scale);
        site.Draw(500);

        std::vector<TextCorners> texts;
        for (const AcDbEntity* entity : site.All<AcDbEntity>()) {
            SeenShapes shown;
            entity->draw(shown);
            std::ranges::copy(shown.texts, std::back_inserter(texts));
        }
        // Makes sure that the comparison below has something to compare; with no texts it would
        // pass unnoticed.
        EXPECT_GT(texts.size(), 40u);
        // Takes each pair once, and no text with itself.
        for (std::size_t i = 0; i < texts.size(); ++i)
            for (std::size_t j = 0; j < i; ++j) EXPECT_FALSE(Overlap(texts[i], texts[j]));

        // Two millimetres.
        SeenShapes dimension;
        site.All<AcDbDimension>().at(0)->draw(dimension);
        // The side from corner 0 to corner 3 is the height of the text: 0.002 * 50 = 0.1 m at
        // 1:50, and 0.5 m at 1:250.
        EXPECT_NEAR(dimension.texts.at(0)[0].distanceTo(dimension.texts[0][3]), 0.002 * scale, 1e-9);
    }
}

TEST(DoubleTrack, NamesTheSectionWithTheStationOfTheTrackThatIsShown) {
    DoubleTrack site;
    // Expects one name block at the offset and returns its two attributes, the section's name and
    // the station.
    const auto nameAt = [&](double offset) {
        const auto blocks = site.OnLayer<AcDbBlockReference>("PpIme");
        EXPECT_EQ(blocks.size(), 1u);
        EXPECT_NEAR(blocks.at(0)->position().x, offset, 0.01);
        return std::pair(blocks[0]->attributes()[0]->textString(), blocks[0]->attributes()[1]->textString());
    };
    const c_RuMnUnits& units = site.Railway().GetUnits();
    site.Draw(1000);
    // A quarter of a circle of 4.2 m longer.
    c_RuMnDataVal station;
    site.SectionAt(1000).GetCalculation()->GetQuantity(DataType::Track1Station, station);
    // Both tracks begin at x = 0 and run side by side, so their stations differ by the curve
    // alone: 4.2 * π / 2 = 6.6. The transitions account for the tolerance.
    EXPECT_NEAR(station.GetDouble(), 1006.6, 0.02);
    EXPECT_EQ(nameAt(4.2), std::pair(site.SectionAt(1000).GetName(), units.FormatStac(station)));

    // Without neighbouring tracks the name goes back to the main track, with the station of its
    // own, and the second sleeper line is gone.
    site.Railway().ChangeNastavitve()->SetInt(Setting::UseNeighbouringTracks, 0);
    site.Draw(1000);
    EXPECT_EQ(nameAt(0), std::pair(site.SectionAt(1000).GetName(), units.FormatStacValue(1000)));
    EXPECT_EQ(site.OnLayer<AcDbPolyline>("GREDA").size(), 1u);
}

TEST(DoubleTrack, ASectionWithoutANeighbourHasItsOwnName) {
    TestRailway site;
    site.LayCurvedTrack();
    // Begins at x = 300, so it doesn't reach the section at 100 that is drawn below.
    site.AddNeighbour({{300, -5}, {600, -5}}, 103);
    ASSERT_TRUE(site.Railway().DrawPrecniAt(site.SectionAt(100), {0, 103, 1, 1}, false));
    const auto names = site.OnLayer<AcDbBlockReference>("PpIme");
    ASSERT_EQ(names.size(), 1u);
    EXPECT_EQ(names[0]->attributes()[1]->textString(), site.Railway().GetUnits().FormatStacValue(100));
}

TEST(DoubleTrack, ShowsBothTracksAgainAfterItsFileIsOpened) {
    DoubleTrack site;
    const TemporaryFolder folder;
    site.Draw(500);
    // Opening is tried only if saving has succeeded. After it the test uses the site's accessors
    // and leaves the fixture's pointer to the neighbour alone.
    ASSERT_TRUE(site.Workspace().SaveToFile(folder / "proga.ruw") && OpenWorkspace(folder / "proga.ruw"));
    site.OpenNewDrawing();
    site.Draw(500);
    EXPECT_EQ(site.OnLayer<AcDbBlockReference>("RURL_BLOCK_TIRI").size(), 2u);
}

TEST(DoubleTrack, TurnsRoundANeighbourWhoseStationsRunTheOtherWay) {
    TestRailway site;
    site.LayCurvedTrack();
    // Lies 10 m outside the main track, around the same centre: 610 - 410 = 200 and -10 + 410 =
    // 400. It curves to the right in its own direction, to the left as the section sees it.
    c_RuRlRailwayObject& back = site.AddNeighbour({{610, 600}, {610, -10}, {0, -10}}, 103, 410, 80);
    back.SetNadvisanje(*back.GetOs().GetKrivinaAt(1), 0.1);
    TestTrackSection::Set(back, {Parameter::TrackPlanumWidthLeft, 4.0});
    ASSERT_TRUE(site.Railway().DrawPrecniAt(site.SectionAt(500), {0, 103, 1, 1}, false));

    const auto tracks = InOrder<AcDbBlockReference>(site, "RURL_BLOCK_TIRI");
    ASSERT_EQ(tracks.size(), 2u);
    // Equal cants have to lean the same way in the section, though the two tracks run in opposite
    // directions.
    EXPECT_NEAR(tracks[1]->rotation(), tracks[0]->rotation(), 1e-9);
    const double axis = tracks[1]->position().x;
    // The width of 4.0 was given for its left and shows on the right, at 4.15 instead of the main
    // track's 3.45. The heights are those of a track that runs forward with the same height and
    // cant.
    EXPECT_TRUE(RunsThrough(CornersOf(*InOrder<AcDbPolyline>(site, "PLANUM").at(1)),
                            {{axis - 3.3, 102.18099}, {axis + 2.5, 102.47099}, {axis + 4.15, 102.38849}}));
}

// On the straight its formation falls by its own parameters, not with the cant.
TEST(DoubleTrack, ShowsWhatLiesLeftOfATrackThatRunsTheOtherWayOnTheRight) {
    TestRailway site;
    site.LayCurvedTrack();
    // Runs from x = 400 down to -50, 12 m to the right of the main track. Its left is therefore
    // the far side in the section.
    c_RuRlRailwayObject& back = site.AddNeighbour({{400, -12}, {-50, -12}}, 103);
    // Width, fill slope and ditch are given for the left side alone, so a mix-up of sides shows in
    // each of the three lines below.
    TestTrackSection::Set(back, {Parameter::TrackPlanumWidthLeft, 4.0});
    using enum ParameterFolder;
    *back.ChangeParameters()
         ->FindFolder({Road, Left, Slopes})
         ->GetValues()
         .GetDefaults()
         .FindById(Parameter::FillSlope) = {Parameter::FillSlope, SlopeRatio{1, 3}};
    AddDrain(back, Side::Left, DrainageKind::Ditch, {{0, 99.38, 99.38}, {450, 99.38, 99.38}});
    ASSERT_TRUE(site.Railway().DrawPrecniAt(site.SectionAt(100), {0, 103, 1, 1}, false));

    // 0.7295 under the rails in the middle, and highest 2.5 m to the left of it.
    EXPECT_TRUE(RunsThrough(CornersOf(*InOrder<AcDbPolyline>(site, "PLANUM").at(1)),
                            {{8.7, 102.3555}, {9.5, 102.3955}, {16, 102.0705}}));
    // Falls from the edge at 12 + 4 = 16 by 2.0705 to the ground at 100, which at 1:3 takes 3 *
    // 2.0705 = 6.2115 m.
    EXPECT_TRUE(RunsThrough(CornersOf(*InOrder<AcDbPolyline>(site, "BREZINA_NASIP_DESNO").at(1)),
                            {{16, 102.0705}, {22.2115, 100}}));
    EXPECT_TRUE(RunsThrough(CornersOf(*InOrder<AcDbPolyline>(site, "JAREK_DESNO").back()),
                            {{22.7115, 99.98}, {23.6115, 99.38}, {23.7865, 99.38}, {23.9615, 99.38}}));
}

TEST(DoubleTrack, LeavesOutTracksThatDontPassGoOnAsAnotherOrHaveNoHeightThere) {
    TestTrackSection section;
    section.AddNeighbour({{0, -8}, {50, -8}}, 100);
    section.AddNeighbour({{101, 8}, {150, 8}}, 100);
    section.AddNeighbour({{0, -4}, {200, -4}}, 100).GetNiveleta().DeleteAll();
    // A positive y lies to the left, so this one has the offset -4.
    section.AddNeighbour({{0, 4}, {200, 4}}, 100);
    section.AddNeighbour({{100.3, 4}, {200, 4}}, 100);
    section.AddNeighbour({{0, 12}, {100, 12}}, 100);
    section.AddNeighbour({{100, 12}, {200, 12}}, 100);
    section.Generate();
    std::vector<std::pair<int, double>> tracks;
    for (const c_RuRlPrecniCalculation2* track : section.calculation->GetTracksByOffset())
        tracks.emplace_back(track->GetTrackIndex(), std::round(track->GetNeighbourOffset()));
    // The main track has index 1, the others 2 to 8 as they were added. 2 ends before the section
    // and 3 begins behind it, 4 has lost its grade line, 6 begins at 100.3 on the line of 5, and 8
    // goes on where 7 ends.
    EXPECT_EQ(tracks, (std::vector<std::pair<int, double>>{{7, -12}, {5, -4}, {1, 0}}));
}

// In a cutting, where a track alone has a ditch on either side.
TEST(DoubleTrack, HasNoDitchUnderEitherTrack) {
    const struct {
        const char* neighbour;
        std::vector<c_Point2d> axis;
        double height;
        bool hasDitchesBetween;
    } cases[] = {
        {"close by", {{0, -4}, {200, -4}}, 100.1, false},
        {"close by, and runs the other way", {{200, -4}, {0, -4}}, 100.1, false},
        {"with room for ditches", {{0, -14}, {200, -14}}, 100.1, true},
        {"on a bridge", {{0, -4}, {200, -4}}, 107, true},
    };
    for (const auto& [neighbour, axis, height, hasDitchesBetween] : cases) {
        SCOPED_TRACE(neighbour);
        TestTrackSection section;
        section.ground = {{-60, 110}, {60, 110}};
        section.AddNeighbour(axis, height);
        section.Generate();
        const auto& tracks = section.calculation->GetTracksByOffset();
        ASSERT_EQ(tracks.size(), 2u);
        // An element that is there but wasn't calculated counts as no ditch, just like a missing
        // one.
        const auto hasDitch = [&](int track, const char* type) {
            const c_RuMnPrElement* const ditch = tracks[track]->GetProfil().FindElementByName(type);
            return ditch && ditch->IsCalculated();
        };
        EXPECT_TRUE(hasDitch(0, "JAREK_LEVO"));
        // Left and right are those of the main track's section also for the neighbour that runs
        // the other way, so the ditches between the tracks are the right one of track 0 and the
        // left one of track 1.
        EXPECT_EQ(hasDitch(0, "JAREK_DESNO"), hasDitchesBetween);
        EXPECT_EQ(hasDitch(1, "JAREK_LEVO"), hasDitchesBetween);
        EXPECT_TRUE(hasDitch(1, "JAREK_DESNO"));
    }
}

// The sections at both ends turn, and pass up to 40 cm beside the ends of the other track.
TEST(DoubleTrack, StaysOneUpToItsEndsWhenTheApexesAreMoved) {
    for (const double aside : {-20.0, -0.7, 0.7, 20.0}) {
        SCOPED_TRACE(aside);
        TestRailway site;
        // With the apex 20 m aside the ends turn by 20 / 250 = 0.08, which moves a section by
        // about 0.32 m over the 4 m to the other track.
        site.Axis({{0, 0}, {250, aside}, {500, 0}});
        // The bent axis is longer than 500 m, so the grade line has to run up to its real end.
        site.GradeLine({{0, 100}, {site.Railway().GetOsEndStac(), 100}});
        c_RuRlRailwayObject& right = site.AddNeighbour({{0, -4}, {250, aside - 4}, {500, -4}}, 100);
        for (const c_RuRlRailwayObject* const track : {&site.Railway(), &right})
            for (const double stac : {0.0, track->GetOsEndStac()})
                EXPECT_EQ(track->FindTracksBeside(stac, {}).size(), 1u) << stac;
    }
}

TEST(DoubleTrack, HasItsDitchBackWhenTheTrackThatListsItMovesAway) {
    TestRailway site;
    site.Ground({-50, -50}, {250, 50}, [](double, double) { return 103; });
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 100}, {200, 100}});
    c_RuRlRailwayObject& right = site.AddNeighbour({{0, -4}, {200, -4}}, 100);
    right.GetPrProfilDefSeznam().SetInterval(100);
    c_RuMnPrProfilDef& section = *right.GetPrProfilDefSeznam().GetAt(1);
    const auto ditchOnTheLeft = [&] {
        // Asked for anew on each call, so that the section can take in what has happened to the
        // other track since.
        right.EnsurePrecni(section, SectionDetail::Quantities);
        const c_RuMnPrElement* const ditch = section.GetProfil().FindElementByName("JAREK_LEVO");
        return ditch && ditch->IsCalculated();
    };
    EXPECT_FALSE(ditchOnTheLeft());
    // Moves both ends of the main track, which leaves 24 m between the two. The section under test
    // belongs to the other track, which isn't touched.
    site.MoveApex(0, {0, 20});
    site.MoveApex(1, {200, 20});
    EXPECT_TRUE(ditchOnTheLeft());
}

TEST(DoubleTrack, LetsNoPickReachTheNeighboursProfileAndOutlivesTheNeighbour) {
    DoubleTrack site;
    site.Draw(500);
    c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view;
    ASSERT_TRUE(GetXDataPrElementLink(InOrder<AcDbPolyline>(site, "GREDA").at(1)->objectId(), profile,
                                      element, view));
    // A link from the neighbour's line leads to the main track's profile, to the element that
    // stands for the whole neighbour there.
    EXPECT_EQ(profile, &site.SectionAt(500).GetProfil());
    EXPECT_EQ(element->GetElemTip()->name, "SOSEDNJI_TIR_1");

    site.RootFolder().RemoveObject(site.outer);
    profile->Calculate(true);
    EXPECT_TRUE(profile->CreateDbEntities(GetGraphicalInterface(), view));
    // The two lines of the first drawing are still there. The rest comes from CreateDbEntities,
    // and the next Draw doesn't erase it but replaces those two by one.
    const std::size_t leftOver = site.OnLayer<AcDbPolyline>("GREDA").size() - 2;
    site.Draw(500);
    EXPECT_EQ(site.OnLayer<AcDbPolyline>("GREDA").size(), leftOver + 1);
}

}  // namespace

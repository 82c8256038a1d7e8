/*
 * Drives the palette of section constants through typed input and checks what the road then uses.
 * The shoulder tests give stretches of the road their own width and follow them while the axis is
 * moved, extended, undone, copied or laid anew. Others check that an edited slope reaches the
 * sections, that a warning names elements which an edit affects, and that the palette lets go of a
 * deleted road. The fixture's road is 400 m long with a default shoulder of 1 m, so 1 means that
 * no stretch with another value applies.
 */
#include "road/ui/constants/ConstantsPalette.h"

#include "alignment/undo/UndoManager.h"
#include "design/objects/DesignClipboard.h"
#include "model/settings/DesignSettings.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/constants/ConstantsTree.h"
#include "road/ui/constants/SlopeBreaksDialog.h"
#include "tests/DesignLanguage.h"
#include "tests/TestDialogs.h"
#include "tests/TestRoad.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"

namespace {

struct Constants : testing::Test {
    Constants() {
        site.Axis({{0, 0}, {400, 0}});
        ShowPrecniKonstantePalette(&site.Road(), true, false);
    }
    // The palette was shown for this road, so it is destroyed here, before the members go.
    ~Constants() override { DestroyPrecniKonstantePalette(); }

    // The parameters give the values of the station selected last, so the selection has to come
    // before the reading.
    double ShoulderAt(double stac) const {
        using enum ParameterFolder;
        site.Road().ChangeParameters()->SelectAtStac(stac);
        return site.Road().GetParameters()[Road][Left][Shoulder].GetDouble(Parameter::ShoulderWidth);
    }

    const std::string shoulder = "@select constants Konstante Cesta Levo Bankina";
    TestRoad site;
    DesignLanguage language;
    c_Ruvi_ResourceOverride resources;
};

TEST_F(Constants, AStretchHasValuesOfItsOwnUntilItIsDeleted) {
    const std::string stretch = shoulder + " \"100.0 - 200.0\"";
    // A stretch can't end before it begins nor beyond the road's 400 m. The width takes neither a
    // decimal comma nor a negative number.
    site.Type(shoulder, "@menu 32900", "@set from 100", "@set to 50", "@refused ok", HasFocus("to"),
              "@set to 500", "@refused ok", "@set to 200", "@ok", stretch + " Sirina",
              "@refused cell constants 2 1,5", "@refused cell constants 2 -1", "@cell constants 2 2.5");
    EXPECT_EQ(ShoulderAt(150), 2.5);
    EXPECT_EQ(ShoulderAt(250), 1);

    // Stretches may not overlap: 150 lies within the first one, 250 doesn't.
    site.Type(shoulder, "@menu 32900", "@set from 150", "@set to 300", "@refused ok", "@set from 250", "@ok");
    // The same holds when limits are changed. 260 would run into the stretch from 250, while 240
    // is taken and the width of 2.5 goes along.
    site.Type(stretch, "@menu 32901", "@set to 260", "@refused ok", "@set to 240", "@ok");
    EXPECT_EQ(ShoulderAt(230), 2.5);

    // Deleting asks first, by key as by menu, so an answer is put ready before each.
    site.Answer(MessageAnswer::Ok);
    site.Type(shoulder + " \"100.0 - 240.0\"", "@key constants Delete");
    EXPECT_EQ(ShoulderAt(150), 1);
    site.Answer(MessageAnswer::Ok);
    site.Type(shoulder + " \"250.0 - 300.0\"", "@menu 32902");
    EXPECT_EQ(ShoulderAt(270), 1);
}

TEST_F(Constants, AStretchStaysWhereItIsWhenTheAxisBeginsElsewhere) {
    site.Type(shoulder, "@menu 32900", "@set from 100", "@set to 200", "@ok",
              shoulder + " \"100.0 - 200.0\" Sirina", "@cell constants 2 2.5");
    // The axis now begins 60 m earlier and all stations grow by 60. The stretch stays in its place
    // on the ground, which is now called 160 to 260.
    site.MoveApex(0, {-60, 0});
    EXPECT_EQ(ShoulderAt(150), 1);
    EXPECT_EQ(ShoulderAt(250), 2.5);
    RefreshPrecniKonstantePalette();
    // Confirming the sheet unchanged must not tie the stretch to the new stations: once the axis
    // is back, it lies at 100 to 200 again.
    site.Type(shoulder + " \"160.0 - 260.0\"", "@menu 32901", "@ok");
    site.MoveApex(0, {0, 0});
    EXPECT_EQ(ShoulderAt(150), 2.5);
    EXPECT_EQ(ShoulderAt(205), 1);
}

// As the sheet proposes it.
TEST_F(Constants, AStretchUpToTheRoadsEndGoesOnToIt) {
    // The end isn't typed, so the proposed 400 is taken, and that stands for the road's end rather
    // than for a station.
    site.Type(shoulder, "@menu 32900", "@set from 100", "@ok", shoulder + " \"100.0 - 400.0\" Sirina",
              "@cell constants 2 2.5");
    for (const double end : {420, 250, 400}) {
        site.MoveApex(1, {end, 0});
        EXPECT_EQ(ShoulderAt(end - 1), 2.5) << end;
        EXPECT_EQ(ShoulderAt(99), 1) << end;
    }
    // Wholly beyond the road's end it has no effect, until the road is long enough again.
    site.MoveApex(1, {80, 0});
    EXPECT_EQ(ShoulderAt(80), 1);
    // Nor do others hide it that were made meanwhile, and get longer with the road.
    site.Type(shoulder, "@menu 32900", "@set from 60", "@ok");
    // Both stretches now reach the end at 400. The older one, from 100 on, still gives its 2.5
    // there, although the newer one from 60 was made while it had no effect.
    site.MoveApex(1, {400, 0});
    EXPECT_EQ(ShoulderAt(399), 2.5);
    // Deleted from its beginning on, and laid anew elsewhere.
    while (!site.Road().GetOs().IsEmpty()) site.Road().GetOs().RemoveKrivinaAt(0);
    // The new axis is as long as the old one but lies elsewhere, so the stretch can't hang on an
    // apex that is gone.
    for (const double x : {1000, 1400}) site.Axis({{x, 50}});
    EXPECT_EQ(ShoulderAt(399), 2.5);
    EXPECT_EQ(ShoulderAt(99), 1);
}

// Whatever leads the road on or cuts it off, the first 50 m and the last 50 m are the user's.
TEST_F(Constants, StretchesFromTheStartAndUpToTheEndGoWithThose) {
    site.Type(shoulder, "@menu 32900", "@set to 50", "@ok", shoulder + " \"0.0 - 50.0\" Sirina",
              "@cell constants 2 2", shoulder, "@menu 32900", "@set from 350", "@ok",
              shoulder + " \"350.0 - 400.0\" Sirina", "@cell constants 2 3");
    // The lambdas below take road and side by reference, so they follow when these are turned to
    // the pasted copy and to the other side.
    c_RuRdRoadObject* road = &site.Road();
    ParameterFolder side = ParameterFolder::Left;
    const auto valuesAt = [&](std::initializer_list<double> stations) {
        std::vector<double> values;
        for (const double stac : stations) {
            road->ChangeParameters()->SelectAtStac(stac);
            values.push_back(
                road->GetParameters()[ParameterFolder::Road][side][ParameterFolder::Shoulder].GetDouble(
                    Parameter::ShoulderWidth));
        }
        return values;
    };
    // Without an apex to insert before, the new one is appended at the end.
    const auto lay = [&](const c_RuMnKrivina* before, double x) {
        c_RuMnAlignment& axis = road->GetOs();
        axis.InsertKrivina(before, std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(x, 0), 0.0, 0.0, 0.0),
                           true, true);
    };
    // ASSERT_TRUE returns without a value on failure, so it needs a function that returns nothing.
    const auto undo = [] { ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo()); };
    const std::vector<double> changes = {2, 2, 1, 1, 3, 3};  // just beside where it changes

    lay(nullptr, 600);
    EXPECT_EQ(valuesAt({0, 49, 51, 349, 351, 600}), changes);
    lay(road->GetOs().GetFirstKrivina(), -100);
    // With 100 m more in front, the first stretch reaches from the new start to 150, and the last
    // one from 450 to the new end.
    EXPECT_EQ(valuesAt({0, 149, 151, 449, 451, 700}), changes);
    undo();
    undo();
    EXPECT_EQ(valuesAt({0, 49, 51, 349, 351, 400}), changes);
    lay(nullptr, 600);
    // The apex at 600 goes again, which makes the one at 400 the last, and that is then moved to
    // 500.
    road->GetOs().RemoveKrivinaAt(2);
    site.MoveApex(1, {500, 0});
    EXPECT_EQ(valuesAt({0, 49, 51, 349, 351, 500}), changes);

    // Copied, as a few builds stored it.
    c_RuMnKrivRelativePos onLastApex;
    // Ties the end of the last stretch to the position of the last apex instead of the road's end.
    // If the copy kept it so, the stretch would stop at 500 once the road goes on to 600.
    road->GetOs().GetRelativePosAtStac(onLastApex, 500);
    road->ChangeParameters()
        ->FindFolder({ParameterFolder::Road, side, ParameterFolder::Shoulder})
        ->GetValues()
        .GetOdseki()
        .back()
        .to.SetRelativePos(onLastApex);
    ASSERT_TRUE(road->CopyToClipboard());
    road = ToRoadObject(PasteDesignObject(site.RootFolder()));
    ASSERT_TRUE(road);
    lay(nullptr, 600);
    EXPECT_EQ(valuesAt({0, 49, 51, 349, 351, 600}), changes);

    // Laid anew from its end.
    while (!road->GetOs().IsEmpty()) road->GetOs().RemoveKrivinaAt(0);
    for (const double x : {600, 0, -100}) lay(nullptr, x);
    // The axis now runs from 600 back to -100, so what was left lies on the right. The stretch
    // that began at x = 350 comes first and ends at station 600 - 350 = 250; the one up to x = 50
    // begins at 550.
    side = ParameterFolder::Right;
    EXPECT_EQ(valuesAt({0, 249, 251, 549, 551, 700}), std::vector<double>({3, 3, 1, 1, 2, 2}));
}

TEST_F(Constants, AnEditReachesTheSections) {
    site.Ground({-50, -50}, {450, 50}, [](double, double) { return 100; });
    site.GradeLine({{0, 102}, {400, 102}});
    site.Sections(100);
    site.Road().RecalcPrecniAll();
    site.Type("@select constants Konstante Cesta Levo Brezine \"Naklon Nasipa\"", "@cell constants 2 1 : 1");
    // Brings the section up to date before its points are read.
    ASSERT_TRUE(site.Road().EnsurePrecni(site.SectionAt(100), SectionDetail::Whole));
    EXPECT_NEAR(site.Points(100, "BREZINA_NASIP_LEVO").back().x, -8.0181, 1e-4);

    // A metre down at 1:2, and on at 1:1. A minus says that it leads down, as it does without one.
    site.Type("@select constants Konstante Cesta Levo Brezine #5", "@cell constants 2", "@select breaks #1",
              "@cell breaks 2 -1", "@cell breaks 3 -1:2", "@cell breaks 4 0", "@cell breaks 5 0 %", "@ok");
    ASSERT_TRUE(site.Road().EnsurePrecni(site.SectionAt(100), SectionDetail::Whole));
    // The first metre down now takes 2 m sideways instead of 1, so the foot lies exactly 1 m
    // farther out.
    EXPECT_NEAR(site.Points(100, "BREZINA_NASIP_LEVO").back().x, -9.0181, 1e-4);
}

// A fence stands on the upper of two berms, 6 m over the slope's foot, and a third berm comes in.
TEST_F(Constants, WhatStandsOnABermIsNamedWhereThatGetsAnotherNumber) {
    site.Ground({-50, -50}, {450, 50}, [](double, double) { return 110; });
    site.GradeLine({{0, 100}, {400, 100}});
    site.Sections(100);
    constexpr int OuterEdgeOfUpperBerm = 6;
    auto fence =
        std::make_unique<c_RuMnPrElement>(site.Road().GetPrElemTipMap().GetOrAddType("FENCE", "FENCE", 1));
    fence->AddPoint(std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference(
        site.Road().GetPrElemTipMap().FindByName("BREZINA_VKOP_DESNO")->id, OuterEdgeOfUpperBerm)));
    site.SectionAt(100).GetProfil().AddElement(std::move(fence));

    // Berms at 3 m and 6 m above the foot; the fence refers to the upper one by its point number.
    const c_RuRdLomiBrezineList twoBerms(2, {.height = 3, .slopeDy = 1, .bermWidth = 3, .bermDx = 1});
    // Starts from the two berms again at each call, so the calls don't build on one another, and
    // then types two new heights and a third row.
    const auto isNamedWith = [&](const std::string& first, const std::string& second) {
        site.Road()
            .ChangeParameters()
            ->FindFolder({ParameterFolder::Road, ParameterFolder::Right, ParameterFolder::Slopes})
            ->GetValues()
            .GetDefaults()
            .FindById(Parameter::CutSlopeBreaks)
            ->SetLomiBrezine(&twoBerms);
        site.Road().RecalcPrecniAll();
        site.Type("@select constants Konstante Cesta Desno Brezine #4", "@cell constants 2",
                  "@select breaks #1", "@cell breaks 2 " + first, "@select breaks #2",
                  "@cell breaks 2 " + second, "@select breaks #3", "@cell breaks 2 3", "@cell breaks 3 1:1",
                  "@cell breaks 4 3", "@cell breaks 5 0", "@ok");
        return site.HasPrinted("FENCE stands on another berm at station 0+100.000");
    };
    // The berms come to lie at 1.5, 3 and 6 m. The one at 6 m is now the third, while the fence's
    // number leads to the one at 3 m.
    EXPECT_TRUE(isNamedWith("1.5", "1.5")) << site.Output();
    // Berms at 3, 6 and 9 m leave the fence's berm its number.
    EXPECT_FALSE(isNamedWith("3", "3")) << "on top";
    // Berms at 2.5, 5 and 8 m: none lies at 6 m any more, so there is no other number to point to.
    EXPECT_FALSE(isNamedWith("2.5", "2.5")) << "all have moved";
}

TEST_F(Constants, ShowsTheFoldersOfTheRoadsKindAndLetsGoOfADeletedRoad) {
    c_PrecniKonstantePalette palette;
    const c_TreeConsts& tree = *palette.optionalControl<c_TreeConsts>("constants");
    site.Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    EXPECT_TRUE(palette.SetDesignObject(&site.Road(), false));
    // Setting the same road again, with nothing changed, reports that there was nothing to do.
    EXPECT_FALSE(palette.SetDesignObject(&site.Road(), false));
    ASSERT_EQ(tree.GetRoot(0)->childCount(), 1);
    EXPECT_EQ(tree.GetRoot(0)->child(0)->text(0), "Motorway");

    site.RootFolder().RemoveObject(&site.Road());
    EXPECT_EQ(tree.topLevelItemCount(), 0);
    EXPECT_FALSE(tree.isEnabled());
}

TEST_F(Constants, AWiderMedianNamesTheEdgesThatStayAtTheirLines) {
    site.Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    ShowPrecniKonstantePalette(&site.Road(), false, true);
    LayAxis(*site.Road().AddDodatnaOs("Exit"), {{100, 12}, {200, 12}});
    // The left lane edge is bound to the axis Exit, so it can't move outwards with a wider median.
    const c_RuMnPrElemTipId left = site.Road().GetPrElemTipMap().FindByName("AC_LEVO_ASFALT")->id;
    AddDodatnaOsElementPoint(*site.Road().ChangeDodatnaOsElementPoints(), "Exit", AdditionalLine::Axis,
                             {left, PointId::LaneEdge.left}, ElementPointMode::User);
    const auto isNamedAfter = [&](const std::string& half) {
        site.Type("@select constants Konstante Avtocesta \"Locilni Pas\" \"" + half + "\" #1",
                  "@cell constants 2 2");
        return site.HasPrinted("\"Exit\", which stays in its place");
    };
    // Nothing is bound on the right. That half comes first, so that the message for the left one
    // can't be taken for its own.
    EXPECT_FALSE(isNamedAfter("Locilni pas Desno"));
    EXPECT_TRUE(isNamedAfter("Locilni pas Levo"));
}

TEST_F(Constants, OnlyCompleteRowsAreSlopeBreaks) {
    c_RuRdLomiBrezineList breaks{{3, 2.5, 1, 1, 0, 4}, {5, 2, 1, 1, 0, 4}};
    site.Ask([&] { ShowDlgRdLomiBrezin(nullptr, breaks); }, "@select breaks #1", "@refused cell breaks 3 1/2",
             "@cell breaks 3 2:3", "@cell breaks 5 5 %", "@select breaks #2", "@cell breaks 2", "@ok");
    // 2:3 is stored as 3 across and 2 down, and 5 % as 5 on 100. The second row has lost its
    // height and is dropped with OK.
    EXPECT_EQ(breaks, (c_RuRdLomiBrezineList{{3, 3, 2, 1, 100, 5}}));
}

}  // namespace

/*
 * Drives the road profile editors with scripted input and checks the grade lines, cross-fall
 * stretches, printed messages and view that result. Each test starts from the fixture's straight
 * road, adds the lines or sections it needs, then runs an edit command with a queue of points,
 * keywords and typed values. The queue's order matters, because a keyword decides how the points
 * after it are read and Esc ends the current step or command. Results are read back from the road
 * itself, so state left by one run is the starting point of the next within the same test.
 */
#include "host/drawing/CurrentView.h"
#include "platform/editor/view/View.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/editors/CrossFallEditor.h"
#include "road/ui/editors/ProfileEditor.h"
#include "tests/TestDesign.h"
#include "tests/TestDrains.h"
#include "tests/road_ui/TestEditing.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/SectionsToRedraw.h"

namespace {

class ProfileEditor : public Editing {
protected:
    // The axis runs 600 along x from the origin, so a station equals its x coordinate. The ground
    // is flat at 100 and reaches 50 past the axis on every side.
    ProfileEditor() {
        site.Ground({-50, -50}, {650, 50}, [](double, double) { return 100; });
        site.Axis({{0, 0}, {600, 0}});
        // The crest height in the first test is worked out from this radius.
        Road().ChangeNastavitve()->SetDouble(Setting::NewVerticalRadius, 2000);
    }

    c_RuMnAlignment& GradeLine() const { return Road().GetNiveleta(); }
    void Edit(std::deque<UserInput> inputs) { Run(EditProfileCommand, std::move(inputs)); }
};

TEST_F(ProfileEditor, LaysAGradeLineInOrderOfStation) {
    // The ends come first and the middle last, so the order by station can't come from the order
    // of input. The second point at 300 is refused because that station already has an apex.
    Edit({InProfile(600, 100), InProfile(0, 100), InProfile(300, 106), InProfile(300, 90), Esc});
    EXPECT_TRUE(Printed("outside the axis or not allowed"));
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {300, 106}, {600, 100}}));
    // The crest lies R * 0.04^2 / 8 under its apex.
    double height = 0;
    EXPECT_TRUE(Road().GetVisinaNivelete(300, height));
    EXPECT_NEAR(height, 105.6, 0.001);
}

TEST_F(ProfileEditor, MovesABreakAsOneStepButNotPastItsNeighbours) {
    site.GradeLine({{0, 100}, {200, 104}, {400, 102}, {600, 100}});
    // Points go in pairs, one to pick a break and one to place it. The second pair picks the break
    // now at 250 and aims at 450, past the neighbour at 400, so it stays where it was.
    Edit({InProfile(190, 103), InProfile(250, 105), InProfile(240, 105), InProfile(450, 105), Esc});
    EXPECT_TRUE(Printed("must stay between"));
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {250, 105}, {400, 102}, {600, 100}}));
    // A single Undo brings back 200, so the refused move has left no step of its own.
    Edit({"Undo", Esc});
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {200, 104}, {400, 102}, {600, 100}}));
}

TEST_F(ProfileEditor, GoesOnAddingAfterADeletionAndAfterShowingSections) {
    site.GradeLine({{0, 100}, {200, 104}, {600, 100}});
    site.Sections(20);
    // The first Esc ends only the showing of sections. The point at 300 follows the deletion
    // without a keyword, which shows that the editor has gone back to adding.
    Edit({"seCtion", InProfile(50, 100), "0,-100", Esc, "Delete", InProfile(190, 103), InProfile(300, 101),
          Esc});
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {300, 101}, {600, 100}}));
    EXPECT_EQ(Road().GetPrecniToRedrawList().at(0).GetProfilDef(), &site.SectionAt(60));
}

TEST_F(ProfileEditor, EditsAnAdditionalGradeLinePickedInTheProfile) {
    Run(EditAdditionalGradeLineCommand, {"New", "Jarek", InProfile(0, 98), InProfile(100, 97), Esc});
    Run(EditAdditionalGradeLineCommand, {"New", "Zid", InProfile(0, 108), InProfile(100, 107), Esc});
    // At station 50 Jarek runs at 97.5 and Zid at 107.5, so the click at 99 chooses Jarek.
    Run(EditAdditionalGradeLineCommand,
        {"Existing", InProfile(50, 99), InProfile(100, 97), "Numeric", "@set height 96.5", "@ok", Esc});
    EXPECT_TRUE(HasApexes(*Road().FindDodatnaNiveleta("Jarek"), {{0, 98}, {100, 96.5}}));
    EXPECT_TRUE(GradeLine().IsEmpty());
}

TEST_F(ProfileEditor, GivesNoAdditionalLineTheNameOfOneOfTheOtherKind) {
    Run(EditAdditionalGradeLineCommand, {"New", "Jarek", InProfile(0, 98), InProfile(100, 97), Esc});
    // The name is already held by a grade line, so the axis must not be created although it is of
    // another kind.
    Run(EditAdditionalAxisCommand, {"New", "Jarek"});
    EXPECT_EQ(Road().FindDodatnaOs("Jarek"), nullptr);
}

TEST_F(ProfileEditor, GivesNoAdditionalLineTheNameOfAnElementOfTheSections) {
    site.GradeLine({{0, 100}, {600, 100}});
    site.Sections(20);
    site.SectionAt(60).GetProfil().AddElement(
        std::make_unique<c_RuMnPrElement>(Road().GetPrElemTipMap().GetOrAddType("ZID", "ZID", 1)));
    Road().RecalcPrecniAll();
    for (const char* const name : {"ZID", "ASFALT"}) {
        Run(EditAdditionalAxisCommand, {"New", name});
        Run(EditAdditionalGradeLineCommand, {"New", name});
        EXPECT_FALSE(Road().FindDodatnaOs(name) || Road().FindDodatnaNiveleta(name)) << name;
    }
}

TEST_F(ProfileEditor, ShowsTheProfileOfEachGradeLineAndTakesTheApexThatIsClicked) {
    site.GradeLine({{0, 100}, {600, 100}});
    c_RuRdOdvodnjaObject& drain =
        AddDrain(Road(), Side::Left, DrainageKind::Ditch, {{0, 98, 98}, {90, 98, 98}});
    const auto editDrain = [&](c_RuRdRoadObject&) { EditVpOdvodnja(drain, drain.GetNiveleta()); };
    const AcGePoint3d from = InProfile(90, 98), to = InProfile(120, 97);

    const auto showsProfileFor = [&](const auto& edit, std::deque<UserInput> inputs) {
        // The view is 500 high and centred 10000 away, so it can't contain the point unless the
        // command moves it. It is reset before each run so that one command can't pass on the view
        // left by another.
        SetView({.center = {from.x, from.y + 10000}, .height = 500});  // where another road's profile stands
        Run(edit, std::move(inputs));
        AcGeBoundBlock2d view;
        GetCurrentViewExtents(view);
        return view.contains(from.plan());
    };
    EXPECT_TRUE(showsProfileFor(EditProfileCommand, {Esc}));
    EXPECT_TRUE(showsProfileFor(EditAdditionalGradeLineCommand, {Esc}));
    EXPECT_TRUE(showsProfileFor(editDrain, {from, to, Esc}));
    EXPECT_TRUE(HasApexes(drain.GetNiveleta(), {{0, 98}, {120, 97}}));
}

TEST_F(ProfileEditor, MovesACascadeByItsFootOrItsCrownAndKeepsItsStep) {
    AddCascade(GradeLine(), 0, 100, 99, 98);
    const auto edit = [](c_RuRdRoadObject& river) {
        EditVpRegulacija(river, river.GetNiveleta(), ProfileEditing::Add);
    };
    const auto heights = [&] {
        // The points laid at 0 and 300 stand on either side of the cascade, which makes it index
        // 1. The cast to a reference throws if another kind of curve is there.
        const auto& cascade = dynamic_cast<c_RuMnKrivVertKaskada&>(*GradeLine().GetKrivinaAt(1));
        return std::pair(cascade.GetVisina1(), cascade.GetVisina2());
    };
    // The click at 99 takes the crown, and moving it to 98.5 brings the foot down to 97.5. The
    // apex is reported midway, at 98.
    Run(edit, {InProfile(300, 97), InProfile(0, 100), "Edit", InProfile(100, 99), InProfile(120, 98.5), Esc});
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {120, 98}, {300, 97}}));
    EXPECT_EQ(heights(), std::pair(98.5, 97.5));
    // This time 97.6 is nearer the foot at 97.5 than the crown at 98.5. Raising the foot to 98
    // lifts the crown to 99, so the step of 1 is kept.
    Run(edit, {"Edit", InProfile(120, 97.6), InProfile(120, 98), Esc});
    EXPECT_EQ(heights(), std::pair(99.0, 98.0));
}

TEST_F(ProfileEditor, OpensNothingForAKindWithoutDialogOrSections) {
    TestDesignObject sewer(&site.RootFolder());
    sewer.kind = DesignObjectKind::Sewer;
    LayAxis(sewer.GetOs(), {{0, 0}, {100, 0}});
    // Run hands over the road, but the edit ignores it and works on the sewer.
    const auto edit = [&](c_RuRdRoadObject&) { EditVpOdvodnja(sewer, sewer.GetNiveleta()); };
    // It follows no road, so there are no sections to show.
    Run(edit, {"seCtion", "10,98", "Edit", "10,98", "Numeric", Esc});
    EXPECT_EQ(sewer.GetNiveleta().GetCount(), 1);
}

TEST_F(ProfileEditor, AddsAndDeletesStretchesOfCrossFallByShownStations) {
    // Typed stations are the shown ones, 1000 above those the road stores, so 900 would fall
    // before the start of the axis.
    Road().SetStacOffset(1000);
    Run(EditPrecniSklon, {"Add", "900",  "1400", "-3",   "1300", "5",   "End",  // in any order
                          "Add", "1100", "4",    "1150", "4",    "End",         //
                          "Add", "1200", "1",    "1350", "1",    "End",         // reaches into the first
                          "Add", "End",  "Add",  "1500", "2",    Esc,   Esc});
    EXPECT_TRUE(Printed("has no such station"));
    EXPECT_TRUE(Printed("reaches into the next"));
    EXPECT_TRUE(Printed("without points"));
    EXPECT_TRUE(Printed("was cancelled"));
    ASSERT_EQ(Road().GetPrSkloniOdseki().size(), 2u);
    double left = 0, right = 0;
    // Stored station 325 is shown as 1325, a quarter of the way from 5 at 1300 to -3 at 1400: 5 -
    // 8 / 4 = 3.
    Road().GetPrecniSkloniAtStac(325, &left, &right);
    EXPECT_NEAR(left, 3, 1e-9);

    // The answer has to be set before the run, since the question comes up while the command is
    // working.
    site.Answer(MessageAnswer::Cancel);
    // The click uses the stored station: 280 lies outside both stretches, but is 20 from the one
    // at 300 and 130 from the end of the other at 150.
    Run(EditPrecniSklon, {"Delete", InProfile(280, 90), Esc});
    ASSERT_FALSE(site.Messages().empty());
    EXPECT_EQ(site.Messages().back(), "Delete the stretch 1300.000 - 1400.000? This can't be undone.");
    ASSERT_EQ(Road().GetPrSkloniOdseki().size(), 2u);
    site.Answer(MessageAnswer::Ok);
    Run(EditPrecniSklon, {"Delete", InProfile(280, 90), Esc});
    ASSERT_EQ(Road().GetPrSkloniOdseki().size(), 1u);
    // The stretch that is left was typed as 1100 and is stored without the offset, as 100.
    EXPECT_NEAR(Road().GetPrSkloniOdseki()[0].GetZacetnaStac(), 100, 1e-9);
}

}  // namespace

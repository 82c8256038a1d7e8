/*
 * Tests of characteristic profiles: sets of elements which a cross section refers to without
 * holding them as its own. A profile is made in the road or loaded from a file, added to a section
 * through EditCharacteristicsCommand, and what the section shows afterwards is compared with
 * expected places. Its elements may hang on points of lines which the receiving section supplies,
 * so one profile comes out differently in each. Deleting, restoring and copying such elements and
 * meeting a second profile with the same one are tried too. Answers for file and message questions
 * are queued before the command that asks.
 */
#include "road/reports/QuantityReports.h"
#include "tests/xsedit/WalledSection.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/labels/BlockLabels.h"
#include "xsedit/library/CharacteristicCommands.h"

namespace {

// "BETON", inside the points of a line with these numbers.
void AddConcrete(WalledSection& site, const char* line, std::initializer_list<int> points) {
    auto area = std::make_unique<c_RuMnPrPovrsina>(
        site.Road().GetPrElemTipMap().GetOrAddAreaType("BETON", "BETON", 3));
    // Each corner refers to a point of the line and holds no place itself, so the area goes
    // wherever the line goes. The numbers count from 1: {1, 2, 3} gives the triangle between the
    // first three points.
    for (const int point : points) area->AddPoint(At({site.TypeId(line), point}));
    site.Profile(40).AddElement(std::move(area));
}

// A wall with a height mark, an area, and a rail that stands on a post which isn't saved.
void SaveWall(const std::string& path) {
    WalledSection site;
    site.AddLine(40, "STEBER", {{20, 101}, {20, 104}});
    auto rail = std::make_unique<c_RuMnPrElement>(site.TypeId("OGRAJA"));
    // The inner call puts the first point on point 2 of STEBER, at 20, 104, and returns its
    // reference, on which the outer one builds the second, 2 m to the right. So the rail has a
    // place only where a section has a STEBER.
    rail->AddPoint(Across(rail->AddPoint(At({site.TypeId("STEBER"), 2})), {1, 0}, 2));
    site.Profile(40).AddElement(std::move(rail));
    AddConcrete(site, "ZID", {1, 2, 3});
    site.Road().SetRisiPovrsine(true);
    site.Redraw();
    site.Ask(AddHeightMarksCommand, site.Pick(40, "ZID"), "Add", site.Pick(40, "ZID"), site.Wall(2), "",
             "Rightabove", "", "eXit");

    const AcDbObjectId mark = site.OnLayer<AcDbBlockReference>("RUVI_KOTA_VISINSKA").at(0)->objectId();
    site.AnswerFile(path);
    // STEBER isn't picked, so the file holds a rail whose support must come from the receiving
    // section. The first ok is expected to be refused, as no name has been set by then.
    site.Ask(SaveElementsCommand, site.Pick(40, "ZID"), site.Pick(40, "BETON"), site.Pick(40, "OGRAJA"), mark,
             "", "@refused ok", "@set name Podporni zid", "@ok");
    EXPECT_TRUE(site.Road().GetPrProfilArray().empty());
}

TEST(Characteristics, WallComesIntoAnotherRoadAndFollowsItsGradeLine) {
    TemporaryFolder folder;
    SaveWall(folder / "zid.prp");

    // Here the numbers of the types are others, and a label has the name of the saved one.
    WalledSection site;
    // Once the section's own ZID is gone, the three points found below can come only from the
    // loaded profile.
    site.Profile(40).RemoveElement(site.TypeId("ZID"));
    for (const char* name : {"A", "B"}) site.TypeId(name);
    site.AddLine(40, "TEMELJ", {{30, 101}, {30, 102}, {31, 102}, {31, 101}});
    AddConcrete(site, "TEMELJ", {1, 2, 3, 4});
    site.AddLine(40, "STEBER", {{22, 101}, {22, 105}});
    site.Ask(AddHeightMarksCommand, site.Pick(40, "STEBER"), "Add", site.Pick(40, "STEBER"),
             site.At(40, 22, 101), "", "Leftabove", "", "eXit");
    site.RaiseGradeLine(104);

    site.AnswerFile(folder / "zid.prp");
    // The dialogue is left with cancel, and yet the checks below expect the profile in the
    // section: adding takes effect when the button is pressed.
    site.Ask(EditCharacteristicsCommand, site.Pick(40, "STEBER"), "@press load", "@select available Podporni",
             "@press add", "@cancel");
    ASSERT_EQ(site.Points(40, "ZID").size(), 3u);
    // The top was at 103 under a grade line at 102, and goes up by the same 2 m as that. The rail
    // instead lies at 105 because it is calculated from point 2 of the STEBER that this section
    // has, at 22, 105.
    EXPECT_NEAR(site.Points(40, "ZID")[1].y, 105, 1e-9);
    EXPECT_EQ(site.Points(40, "OGRAJA"), (AcGePoint2dArray{{22, 105}, {24, 105}}));
    EXPECT_EQ(site.BlocksAt(14, 105), "RUVI_KotaDZ 105.0");
    EXPECT_EQ(site.BlocksAt(22, 101), "RUVI_KotaLZ 101.0");
    EXPECT_TRUE(site.Points(60, "ZID").empty());

    // A triangle 4 m high and 2 m wide, and the foundation that was there, in the third section.
    const Report areas = ListSectionAreas(site.Road());
    const auto column = std::ranges::find(areas.titles, "BETON");
    ASSERT_NE(column, areas.titles.end());
    // The triangle gives 4 * 2 / 2 = 4 m2 and the foundation 1 * 1 = 1 m2. Both have the name
    // BETON, so they are added up in one column.
    EXPECT_NEAR(std::stod(areas.rows.at(2).at(column - areas.titles.begin())), 5, 1e-9);
}

TEST(Characteristics, OneThatIsAddedAgainIsWholeAndSaysWhatHasNoPlace) {
    WalledSection site;
    c_RuMnPrProfil& rails = *site.Road().AddPrProfil(std::make_unique<c_RuMnPrProfil>(&site.Road()));
    rails.SetName("Ograja");
    // OGRAJA hangs on ZID, which the section has, but MREZA on a STEBER that it lacks. Adding the
    // profile must therefore draw the one and report the other, without refusing the whole.
    for (const auto& [type, post] : {std::pair("OGRAJA", "ZID"), {"MREZA", "STEBER"}}) {
        auto rail = std::make_unique<c_RuMnPrElement>(site.TypeId(type));
        rail->AddPoint(Across(rail->AddPoint(At({site.TypeId(post), 2})), {1, 0}, 2));
        rails.AddElement(std::move(rail));
    }
    site.Ask(EditCharacteristicsCommand, site.Wall(), "@select available Ograja", "@press add", "@ok");
    EXPECT_TRUE(site.HasPrinted("MREZA can't be calculated"));
    site.Profile(40).RemoveElement(site.TypeId("OGRAJA"));
    site.Redraw();
    EXPECT_TRUE(site.Points(40, "OGRAJA").empty());

    // OGRAJA was deleted in this section above. Taking the profile out and adding it again has to
    // forget that deletion, or the rail from 14, 103 would stay away.
    site.Ask(EditCharacteristicsCommand, site.Wall(), "@select referenced Ograja", "@press remove", "@ok");
    site.Ask(EditCharacteristicsCommand, site.Wall(), "@select available Ograja", "@press add", "@ok");
    EXPECT_EQ(site.Points(40, "OGRAJA"), (AcGePoint2dArray{{14, 103}, {16, 103}}));
}

TEST(Characteristics, AWallThatIsDeletedInOneSectionTakesItsConcreteAlongUntilItIsRestored) {
    TemporaryFolder folder;
    SaveWall(folder / "zid.prp");
    WalledSection site;
    site.Profile(40).RemoveElement(site.TypeId("ZID"));
    site.AddLine(40, "STEBER", {{22, 101}, {22, 105}});
    site.AnswerFile(folder / "zid.prp");
    site.Ask(EditCharacteristicsCommand, site.Pick(40, "STEBER"), "@press load", "@select available Podporni",
             "@press add", "@ok");
    const auto isConcrete = [](const c_RuMnPrElement& element) {
        return CountedName(*element.GetElemTip()) == "BETON";
    };
    // Draws the section again first, then tells whether the wall has points and whether an element
    // counted as BETON is there. The two must change together, since all corners of that area lie
    // on the wall.
    const auto drawn = [&] {
        site.Redraw();
        return std::pair(!site.Points(40, "ZID").empty(),
                         std::ranges::any_of(site.Profile(40).GetElements().Items(), isConcrete));
    };
    EXPECT_EQ(drawn(), std::pair(true, true));
    site.Profile(40).RemoveElement(site.TypeId("ZID"));
    EXPECT_EQ(drawn(), std::pair(false, false));
    site.Profile(40).RestoreDeletedType(site.TypeId("ZID"));
    EXPECT_EQ(drawn(), std::pair(true, true));
}

TEST(Characteristics, AnAreaStaysWhenALineOfAllSectionsIsDeletedThatItOnlyTouches) {
    WalledSection site;
    c_RuMnPrProfil& common = site.Road().GetPrProfil();
    auto bank = std::make_unique<c_RuMnPrElement>(site.TypeId("BREG"));
    bank->AddFixedPoints(AcGePoint2dArray{{25, 101}, {26, 102}});
    common.AddElement(std::move(bank));
    site.Profile(40).AddReferencedProfil(common);
    auto area = std::make_unique<c_RuMnPrPovrsina>(
        site.Road().GetPrElemTipMap().GetOrAddAreaType("BETON", "BETON", 3));
    // Two corners lie on ZID and one on BREG. When BREG is deleted at 40, the area is still found
    // there, unlike one whose corners all lie on the deleted line.
    for (const auto& [line, point] : {std::pair("ZID", 1), {"ZID", 2}, {"BREG", 1}})
        area->AddPoint(At({site.TypeId(line), point}));
    const c_RuMnPrElemTipId type = area->GetElemTipId();
    site.Profile(40).AddElement(std::move(area));
    site.Profile(40).RemoveElement(site.TypeId("BREG"));
    site.Redraw();
    EXPECT_TRUE(site.Points(40, "BREG").empty());
    EXPECT_TRUE(site.Profile(40).FindElement(type));
}

TEST(Characteristics, OneIsCarriedAlongTheRoadByAnyOfItsElementsWhichCanBeTakenOutOfAStretch) {
    WalledSection site;
    c_RuMnPrProfil& fence = *site.Road().AddPrProfil(std::make_unique<c_RuMnPrProfil>(&site.Road()));
    fence.SetName("Ograja");
    // From the axis at height 102 the first point goes 1 m up and by the offset to the right, the
    // second 2 m further: MREZA runs from 20, 103 to 22, 103.
    for (const auto& [type, offset] : {std::pair("STEBER", 18.0), {"MREZA", 20.0}}) {
        auto post = std::make_unique<c_RuMnPrElement>(site.TypeId(type));
        post->AddPoint(
            Across(post->AddPoint(Across({site.TypeId("OS1"), 1}, {offset, 1}, offset)), {1, 0}, 2));
        fence.AddElement(std::move(post));
    }
    site.Ask(EditCharacteristicsCommand, site.Wall(), "@select available Ograja", "@press add", "@ok");
    site.Ask(CopyElementsCommand, site.Pick(40, "STEBER"), site.Pick(40, "ZID"), "", "All");
    EXPECT_TRUE(site.HasPrinted("STEBER belongs to the characteristic profile Ograja"));
    for (const double stac : {40, 60}) {
        EXPECT_TRUE(site.Profile(stac).RefersTo(fence));
        EXPECT_FALSE(site.Profile(stac).FindTmplElement(site.TypeId("STEBER")));
        EXPECT_EQ(site.Points(stac, "MREZA"), (AcGePoint2dArray{{20, 103}, {22, 103}})) << stac;
    }
    const auto deleteFromStretch = [&] {
        site.Answer(MessageAnswer::Ok);
        site.Ask(ElementMenuCommand, "Several", site.Pick(40, "MREZA"), "Range", "P3", "P4");
        EXPECT_TRUE(site.HasPrinted("is deleted."));
        site.Redraw();
    };
    // Of one's own in its place only that goes; of the characteristic profile's, all.
    site.AddLine(40, "MREZA", {{20, 103}, {22, 104}});
    deleteFromStretch();
    for (const double stac : {40, 60})
        EXPECT_EQ(site.Points(stac, "MREZA"), (AcGePoint2dArray{{20, 103}, {22, 103}})) << stac;
    // This own MREZA is at 60, while the pick at 40 now hits that of the characteristic profile.
    // So the stretch from P3 to P4 loses both kinds, and 20, outside it, keeps its own view of the
    // profile.
    site.AddLine(60, "MREZA", {{20, 103}, {22, 104}});
    deleteFromStretch();
    for (const double stac : {20, 40, 60}) EXPECT_EQ(site.Points(stac, "MREZA").empty(), stac > 20) << stac;
    EXPECT_FALSE(site.Points(40, "STEBER").empty());
}

TEST(Characteristics, OfTwoWithTheSameWallTheLastOneHoldsAndIsCopied) {
    WalledSection site;
    const auto add = [&](const char* name, double height) -> c_RuMnPrProfil& {
        c_RuMnPrProfil& profile = *site.Road().AddPrProfil(std::make_unique<c_RuMnPrProfil>(&site.Road()));
        profile.SetName(name);
        auto wall = std::make_unique<c_RuMnPrElement>(site.TypeId("OPORA"));
        wall->AddFixedPoints(AcGePoint2dArray{{20, 100}, {20, 100 + height}, {21, 100 + height}});
        profile.AddElement(std::move(wall));
        return profile;
    };
    c_RuMnPrProfil &low = add("Nizka", 2), &high = add("Visoka", 4);
    auto fence = std::make_unique<c_RuMnPrElement>(site.TypeId("OGRAJA"));
    fence->AddFixedPoints(AcGePoint2dArray{{25, 100}, {25, 102}});
    low.AddElement(std::move(fence));
    for (const double stac : {20, 40, 60}) site.Profile(stac).AddReferencedProfil(low);
    site.Profile(40).AddReferencedProfil(high);
    site.Profile(60).RemoveElement(site.TypeId("OPORA"));
    site.AddLine(20, "OPORA", {{20, 100}, {20, 101}, {21, 101}});
    // At 40 the high profile was added last, so its wall with the top at 104 is the one that is
    // copied. It also returns at 60, where the wall had been deleted, but doesn't replace the one
    // drawn at 20.
    site.Ask(CopyElementsCommand, site.Pick(40, "OPORA"), "", "Range", "P2", "P4");
    EXPECT_EQ(site.Points(60, "OPORA").at(1).y, 104);
    EXPECT_EQ(site.Points(20, "OPORA").at(1).y, 101);
    EXPECT_TRUE(site.HasPrinted("OPORA was drawn in these sections, and stays there as it is: P2"));

    // The fence alone leaves it so, also where it had been deleted.
    site.Profile(60).RemoveElement(site.TypeId("OGRAJA"));
    site.Ask(CopyElementsCommand, site.Pick(40, "OGRAJA"), "", "Range", "P2", "P4");
    EXPECT_EQ(site.Points(60, "OGRAJA").size(), 2u);
    EXPECT_EQ(site.Points(60, "OPORA").at(1).y, 104);

    // A new section where the heights change has that of the nearer one.
    site.Profile(60).RemoveReferencedProfil(high.GetId());
    c_RuRdPrProfilDef added(&site.Road().GetPrProfilDefSeznam());
    TakeFromNeighbours(added, site.SectionAt(40), site.SectionAt(60));
    const c_RuMnPrElement* const wall = added.GetProfil().FindTmplElement(site.TypeId("OPORA"));
    ASSERT_TRUE(wall);
    EXPECT_EQ(wall->GetPointAt(1)->GetPositionRef().y, 104);

    // A fence from a section in which its wall was deleted leaves the others theirs.
    for (const auto& [stac, shown] : {std::pair(40, &low), {60, &high}}) {
        site.Profile(stac).RemoveReferencedProfil(low.GetId());
        site.Profile(stac).AddReferencedProfil(*shown);
    }
    site.Profile(40).RemoveElement(site.TypeId("OPORA"));
    site.Redraw();
    site.Ask(CopyElementsCommand, site.Pick(40, "OGRAJA"), "", "Range", "P3", "P4");
    EXPECT_EQ(site.Points(60, "OGRAJA").size(), 2u);
    EXPECT_EQ(site.Points(60, "OPORA").at(1).y, 104);
}

TEST(Characteristics, OneThatWasCorrectedIsToldApartFromTheFormerOneOfItsName) {
    WalledSection site;
    TemporaryFolder folder;
    for (const auto& [file, height] : {std::pair("former.prp", 2.0), {"corrected.prp", 3.0}}) {
        c_RuMnPrProfil wall(&site.Road());
        wall.SetName("Opora");
        auto line = std::make_unique<c_RuMnPrElement>(site.TypeId("OPORA"));
        line->AddFixedPoints(AcGePoint2dArray{{20, 100}, {20, 100 + height}});
        wall.AddElement(std::move(line));
        ASSERT_TRUE(wall.SavePrp(folder / file));
    }
    // The answers are used in this order. The second load brings what the road has already and
    // adds no row; the third has the same name but a wall of 3 m, and gets the name Opora (2).
    for (const char* file : {"former.prp", "former.prp", "corrected.prp"}) site.AnswerFile(folder / file);
    site.Ask(EditCharacteristicsCommand, site.Wall(), "@press load", "@press load",
             Shows("available", "Name\nOpora"), "@press load", Shows("available", "Name\nOpora\nOpora (2)"),
             "@select available \"Opora (2)\"", "@press add", "@ok");
    EXPECT_EQ(site.Points(40, "OPORA").at(1).y, 103);
    EXPECT_TRUE(site.HasPrinted("The one from the file is called Opora (2)"));
}

TEST(Characteristics, ButtonsActAtOnce) {
    WalledSection site;
    for (const char* name : {"A", "B", "C"})
        site.Road().AddPrProfil(std::make_unique<c_RuMnPrProfil>(&site.Road()))->SetName(name);
    const std::string own = "Name\n(automatic calculation)";
    TemporaryFolder folder;
    site.AnswerFile(folder / "missing.prp");
    site.AnswerFile(folder / "whole.prp");
    // Pressing add a second time adds no further rows, and the row of the automatic calculation
    // can't be removed. The first queued file doesn't exist, so load leaves the list as it is; the
    // second one is for save.
    site.Ask(EditCharacteristicsCommand, site.Wall(), "@select available A", "@also available B",
             "@also available C", "@press add", "@press add", Shows("referenced", own + "\nA\nB\nC"),  //
             "@select referenced A", "@also referenced C", "@press remove", Shows("referenced", own + "\nB"),
             "@select referenced (automatic", "@press remove", Shows("referenced", own + "\nB"),
             "@press load", Shows("available", "Name\nA\nB\nC"),  //
             "@press save", "@set name Cel", "@ok", "@cancel");
    EXPECT_EQ(site.Profile(40).GetName(), "Cel");
    EXPECT_TRUE(c_RuMnPrProfil(&site.Road()).LoadPrp(folder / "whole.prp"));
    site.Ask(
        EditCharacteristicsCommand, site.Wall(),
        [] { EXPECT_TRUE(ShownBy("available").starts_with("Name\nA\nC")); }, "@ok");
}

TEST(Characteristics, GivingUpLeavesNoTrace) {
    WalledSection site;
    site.ExpectNoTraceOfGivingUp(EditCharacteristicsCommand, {site.Wall()});
    site.Ask(SaveElementsCommand, "");
    site.Ask(SaveElementsCommand, site.Wall(), TestHost::Esc);
    site.Ask(SaveElementsCommand, site.Wall(), "", "@cancel");  // a question for a file would fail the test
}

}  // namespace

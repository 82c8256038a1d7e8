/*
 * Tests a design object as a whole: the additional axes and grade lines it keeps by name, the
 * stations it carries from one line to another, the extents of its profile, its cross sections,
 * its settings and its way through the clipboard. The fixture makes a fresh design with one object
 * that has no axis yet, so a test that works with stations lays the axis first. Ground, element
 * lines and fully filled objects come from helpers shared with other tests. The expected numbers
 * follow from simple geometry, mostly a 100 m axis along x and ground that rises with x.
 */
#include "alignment/Alignment.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/route/BlockObject.h"
#include "design/objects/DesignClipboard.h"
#include "model/settings/DesignSettings.h"
#include "platform/os/Clipboard.h"
#include "tests/design/FilledDesign.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <gtest/gtest.h>

namespace {

class DesignObject : public testing::Test {
protected:
    // The axis starts at the origin and runs along x, so a station equals the x coordinate in the
    // tests below.
    void LayStraight() { LayAxis(road.GetOs(), {{0, 0}, {100, 0}}); }

    // Rounded to millimetres.
    std::vector<double> SectionStations() const {
        // Rounding lets the tests compare whole lists with ==, also for computed stations such as
        // 49.99.
        std::vector<double> stations;
        for (const c_RuMnPrProfilDef& section : sections.Items())
            stations.push_back(std::round(section.GetPosition().GetStac() * 1000) / 1000);
        return stations;
    }

    // Must stay declared before the two references, which are bound to its object and to that
    // object's section list.
    TestDesign design;
    TestDesignObject& road = design.Object();
    c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
};

TEST_F(DesignObject, FindsItsAlignmentsByNameInAnyCaseAndByIndex) {
    c_RuMnAlignment* left = road.AddDodatnaOs("Levi rob");
    c_RuMnAlignment* right = road.AddDodatnaOs("Desni rob");
    // Axes and grade lines have separate names, so this one may share its name with an axis. A
    // second axis whose name differs in case alone is refused with null.
    c_RuMnAlignment* ditch = road.AddDodatnaNiveleta("Levi rob");
    EXPECT_FALSE(road.AddDodatnaOs("LEVI ROB"));
    EXPECT_EQ(left->GetOwner(), &road);
    EXPECT_EQ(road.FindDodatnaNiveleta("levi ROB"), ditch);

    // A value that no lookup here gives, so a result that wasn't written would show.
    int index = 7;
    EXPECT_FALSE(road.FindOsIndex("nivxline1", index));
    EXPECT_TRUE(road.FindOsIndex("osxline1", index));
    EXPECT_EQ(road.GetOsAt(index), &road.GetOs());
    EXPECT_TRUE(road.FindNiveletaIndex("nivxline1", index));
    EXPECT_EQ(road.GetNiveletaAt(index), &road.GetNiveleta());
    // The two additional axes have the indices 0 and 1, so 2 is the first one past the end.
    for (const int outside : {-2, 2}) EXPECT_FALSE(road.GetOsAt(outside));
    for (const int outside : {-1, 2}) EXPECT_FALSE(road.RemoveDodatnaOsAt(outside));

    EXPECT_TRUE(road.RemoveDodatnaOs("levi rob"));
    EXPECT_FALSE(road.RemoveDodatnaOs("levi rob"));
    // Removal closes the gap: the right edge moves from index 1 to 0. The grade line that shares
    // the removed name stays.
    EXPECT_TRUE(road.FindOsIndex("desni rob", index));
    EXPECT_EQ(index, 0);
    EXPECT_EQ(road.GetOsAt(0), right);
    EXPECT_EQ(road.GetDodatnaNiveletaCount(), 1);
}

TEST_F(DesignObject, TheNearestAdditionalAxisIsTheFirstOfEqualOnesAndNoEmptyOne) {
    EXPECT_FALSE(road.FindNearestDodatnaOs({0, 0}));
    // Stands first in the list but has no geometry, so the search has to pass over it instead of
    // measuring a distance to it.
    road.AddDodatnaOs("Prazna");
    LayAxis(*road.AddDodatnaOs("Leva"), {{0, 4}, {100, 4}});
    LayAxis(*road.AddDodatnaOs("Desna"), {{0, -4}, {100, -4}});
    // Both axes are 4 m away from (1, 0), and the one added first wins. From (1, -0.1) the
    // distances are 4.1 and 3.9, so the second wins.
    EXPECT_EQ(road.FindNearestDodatnaOs({1, 0})->GetName(), "Leva");
    EXPECT_EQ(road.FindNearestDodatnaOs({1, -0.1})->GetName(), "Desna");
}

TEST_F(DesignObject, CarriesAStationOverToAnAdditionalAxis) {
    LayStraight();
    // It climbs 3 in 4, and comes back over the axis further out.
    LayAxis(*road.AddDodatnaOs("Krak"), {{0, 0}, {80, 60}, {0, 60}});
    double stac = 0;
    // Goes square to the main axis: at x = 40 the line is 30 high, which is 50 m along it. The way
    // back crosses x = 40 too, at (40, 60), but the nearer crossing counts.
    EXPECT_TRUE(road.GetDodatnaStacAtStac(true, 40, 0, stac));
    EXPECT_NEAR(stac, 50, 1e-9);
    // Drops a perpendicular from the axis point (40, 0) onto the other line instead. Its direction
    // is (0.8, 0.6), so the foot lies 40 * 0.8 = 32 m along.
    EXPECT_TRUE(road.GetDodatnaStacByProjection(true, 40, 0, stac));
    EXPECT_NEAR(stac, 32, 1e-9);

    // The additional axis reaches no further than x = 80, so nothing lies square to station 90.
    EXPECT_FALSE(road.GetDodatnaStacAtStac(true, 90, 0, stac));
    // Station 120 is past the end of the main axis, and index 1 is past the single additional one.
    for (const auto& [station, index] : {std::pair(120, 0), std::pair(40, 1)}) {
        EXPECT_FALSE(road.GetDodatnaStacAtStac(true, station, index, stac));
        EXPECT_FALSE(road.GetDodatnaStacByProjection(true, station, index, stac));
    }
}

TEST_F(DesignObject, CarriesAStationOverToAnAdditionalGradeLine) {
    LayStraight();
    LayGradeLine(road.GetNiveleta(), {{0, 100}, {80, 100}});
    LayGradeLine(*road.AddDodatnaNiveleta("Jarek"), {{0, 100}, {80, 160}});
    double stac = 0;
    // With false the index counts grade lines. These share the stations of the main axis, so 40
    // stays 40.
    EXPECT_TRUE(road.GetDodatnaStacAtStac(false, 40, 0, stac));
    EXPECT_EQ(stac, 40);
    // The perpendicular starts at (40, 100) on the main grade line. Its foot is 40 * 0.8 = 32 m
    // along the slope, which is 32 * 0.8 = 25.6 m in station.
    EXPECT_TRUE(road.GetDodatnaStacByProjection(false, 40, 0, stac));
    EXPECT_NEAR(stac, 25.6, 1e-9);
    // Both grade lines end at station 80.
    EXPECT_FALSE(road.GetDodatnaStacAtStac(false, 90, 0, stac));
    EXPECT_FALSE(road.GetDodatnaStacByProjection(false, 90, 0, stac));
}

TEST_F(DesignObject, LabelsAndGroundFollowTheAxis) {
    LayGround();
    LayStraight();
    c_RuMnBlockObjectsList labels;
    labels.emplace_back(&road.GetOs(), 30, "Prepust", "");
    road.SetBlockObjects(labels);
    double stac = 0, height = 0;
    ASSERT_TRUE(road.GetBlockObjects()[0].GetStac(stac));
    ASSERT_TRUE(road.GetVisinaZemina(30, height));
    EXPECT_NEAR(height, 100.6, 1e-9);

    // Moves the start of the axis back by 50 m. The label stays at its place in plan, x = 30, so
    // its station grows from 30 to 80. Station 30 now lies at x = -20, where the ground is 100 -
    // 0.4 = 99.6 high.
    EditCurve(road.GetOs(), 0, [](auto& start) { start.SetTeme({-50, 0}, false); });
    ASSERT_TRUE(road.GetBlockObjects()[0].GetStac(stac));
    EXPECT_NEAR(stac, 80, 1e-9);
    ASSERT_TRUE(road.GetVisinaZemina(30, height));
    EXPECT_NEAR(height, 99.6, 1e-9);
}

TEST_F(DesignObject, TheProfileReachesOverGroundAndGradeLine) {
    const auto reach = [&](bool exists) {
        // All start at 1, so a value that a call leaves alone can be told from one it sets.
        double low = 1, high = 1, datum = 1, first = 1, last = 1;
        EXPECT_EQ(road.GetVpVisinaRange(low, high), exists);
        EXPECT_EQ(road.GetVpExtents(datum, first, last), exists);
        // Compared as float, so that rounding in the last digits of a double doesn't matter.
        return std::vector<float>({float(low), float(high), float(datum), float(first), float(last)});
    };
    LayStraight();
    // Without ground and grade line both calls return false. Still the heights become -5 to 0 and
    // the stations those of the axis, while the datum keeps its 1.
    EXPECT_EQ(reach(false), (std::vector<float>{-5, 0, 1, 0, 100}));
    LayGradeLine(road.GetNiveleta(), {{20, 101.2}, {80, 104.5}});
    // The low end is a whole number at least 5 below the lowest height: 101.2 gives 96. The high
    // end is the highest point itself.
    EXPECT_EQ(reach(true), (std::vector<float>{96, 104.5, 96, 20, 80}));
    LayGround();
    // Adds a corner to the existing axis, which is then 120 m long. The ground covers all of it
    // and is lowest at its start, so 100 - 5 = 95 takes over, while the grade line still gives the
    // top.
    LayAxis(road.GetOs(), {{100, 20}});
    EXPECT_EQ(reach(true), (std::vector<float>{95, 104.5, 95, 0, 120}));

    // Offsets 1000 and 50, scales 1 and 10. Height 95 is drawn at 50 + 950 = 1000 and 104.5 at
    // 1095. The box adds 12 on either side, 14.5 below and 64.5 above.
    road.vpTransform = {1000, 50, 1, 10};
    AcGeBoundBlock2d box;
    ASSERT_TRUE(road.GetVpBoundBlock(box));
    EXPECT_NEAR(box.minPoint().distanceTo({988, 985.5}), 0, 1e-9);
    EXPECT_NEAR(box.maxPoint().distanceTo({1132, 1159.5}), 0, 1e-9);
}

TEST_F(DesignObject, AutomaticSectionsGetWhatBothNeighboursHave) {
    LayStraight();
    const auto type = [&](const char* name) { return road.GetPrElemTipMap().GetOrAddType(name, "0", 1); };
    c_RuMnPrProfil& before = sections.GetAt(sections.AddNamedAtStac("A", 25))->GetProfil();
    c_RuMnPrProfil& after = sections.GetAt(sections.AddNamedAtStac("B", 50))->GetProfil();
    // The section before has a "Zid" that the one after lacks, and the heights 1 and 2 tell which
    // of the two an element was copied from.
    for (const char* name : {"Asfalt", "Tampon", "Zid"}) AddLine(before, type(name), 1);
    for (const char* name : {"Asfalt", "Tampon"}) AddLine(after, type(name), 2);
    const auto elementsAt = [&](int index) {
        return sections.GetAt(index)->GetProfil().GetFirstTmpl().GetElements().GetCount();
    };

    const c_RuMnPrElemTipIdArray asphalt{type("Asfalt")};
    // New sections come at 0, 40 and 80. Those at 0 and 80 have a neighbour on one side only and
    // stay empty. The one at 40 gets the asphalt, the one type in the list, at height 1 from the
    // section before.
    EXPECT_EQ(road.AddPrecniByInterval(40, false, &asphalt), 3);
    ASSERT_EQ(SectionStations(), (std::vector<double>{0, 25, 40, 50, 80}));
    EXPECT_EQ((std::vector{elementsAt(0), elementsAt(2), elementsAt(4)}), (std::vector{0, 1, 0}));
    c_RuMnPrProfil& between = sections.GetAt(2)->GetProfil();
    EXPECT_EQ(between.FindTmplElement(type("Asfalt"))->GetFirstPoint()->GetPositionRef().y, 1);
    // A copied element must belong to its new profile, not to the one it came from.
    EXPECT_EQ(between.FindTmplElement(type("Asfalt"))->GetOwnerProfile(), &between);

    LayGround();
    // No station is new, yet the section at 40 is filled up. Without a list of types it has both
    // shared elements, and still no "Zid".
    EXPECT_EQ(road.AddPrecniByInterval(40, true), 0);
    EXPECT_EQ(elementsAt(2), 2);
}

TEST_F(DesignObject, OnlyLinesThatAPointFollowsBringSectionsAtTheirEndsAndCorners) {
    LayGround();
    LayStraight();
    LayAxis(*road.AddDodatnaOs("Pas"), {{10, 3},
                                        {15, 4},
                                        {20, 3},
                                        {25, 4},
                                        {30, 4.01},
                                        {40, 4},
                                        {50, 4},
                                        {50, 6},
                                        {60, 6},
                                        {70, 4},
                                        {75, 4},
                                        {80, 3},
                                        {85, 4},
                                        {90, 3}});
    LayGradeLine(*road.AddDodatnaNiveleta("Jarek"), {{33, 99}, {66, 98}});
    // Names an axis "Jarek", but just a grade line has that name, so this point brings no
    // sections. "Pas" has no point that follows it yet.
    AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "Jarek", AdditionalLine::Axis, {}, 0);
    road.AddPrecniAtMainPoints(false, 0, 0, false);
    std::vector<double> expected = SectionStations();
    EXPECT_TRUE(std::ranges::all_of(expected, [](double stac) { return stac < 0.01 || stac > 99.99; }));
    EXPECT_EQ(std::ranges::count(expected, 0.001), 1);

    AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "pas", AdditionalLine::Axis, {}, 0);
    AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "Jarek", AdditionalLine::GradeLine, {}, 0);
    // The range from 12 to 100 leaves out the start of "Pas" at 10. The grade line brings its
    // ends, 33 and 66.
    EXPECT_EQ(road.AddPrecniAtMainPoints(true, 12, 100, true), 14);
    // A section on either side of the step at 50. Nobody sees the line turn at 30 and 40.
    expected.insert(expected.end(), {15, 20, 25, 33, 49.99, 50, 50.01, 60, 66, 70, 75, 80, 85, 90});
    std::ranges::sort(expected);
    EXPECT_EQ(SectionStations(), expected);
    EXPECT_GT(sections.GetAt(4)->GetTerrainPoints().GetCount(), 0);
}

TEST_F(DesignObject, APastedOneIsAsItWasCopiedAndRefersToItsOwnParts) {
    FillEveryMember(road);
    ASSERT_TRUE(road.CopyToClipboard());
    // The clipboard holds the state at the time of copying, so the copy still gets its name from
    // "Cesta".
    road.SetName("Preimenovana");
    c_RuMnFolderOfObjects& folder = *design.Project().AddFolder("Variante");
    const c_RuMnDesignObject* copy = PasteDesignObject(folder);
    ASSERT_TRUE(copy);
    // Pasting gives new ids: the old id still leads to the original axis.
    EXPECT_EQ(FindObject(road.GetOs().GetId()), &road.GetOs());
    // The original goes before the checks, so nothing below may use `road`.
    design.RootFolder().RemoveObject(&road);

    EXPECT_EQ(copy->GetName(), "Copy of Cesta");
    EXPECT_EQ(folder.GetObjects().GetHead(), copy);
    EXPECT_EQ(copy->GetBlockObjects().at(0).GetPosition().GetAlignment(), &copy->GetOs());
    EXPECT_EQ(copy->GetPrElemTipMap().FindByName("Osnova")->id.designObject.GetObjectPtr(), copy);
    EXPECT_EQ(copy->GetDodatnaOsElementPoints().at(0).point.elementType.designObject.GetObjectPtr(), copy);
    for (const c_RuMnPrProfilDef& section : copy->GetPrProfilDefSeznam().Items()) {
        EXPECT_EQ(section.GetPosition().GetAlignment(), &copy->GetOs());
        EXPECT_EQ(section.GetProfil().GetDesignObject(), copy);
        EXPECT_EQ(section.GetProfil().GetProfilDef(), &section);
        EXPECT_TRUE(!section.GetPosition().GetRelativePos() ||
                    section.GetRelativeKrivina() == copy->GetOs().GetKrivinaAt(1));
    }
    // The link between the two profiles has to lead to the copy's own typical profile.
    EXPECT_EQ(copy->GetPrProfilDefSeznam().FindByName("Prepust")->GetProfil().GetReferencedProfil(0),
              copy->GetPrProfilArray().at(0).get());
}

TEST_F(DesignObject, SettingsTakenFromAnotherReplaceItsOwnAndAreAChange) {
    TestDesignObject other(nullptr);
    other.ChangeNastavitve()->Clear();
    other.ChangeNastavitve()->SetString(Setting::PlanLayerPrefix, "VAR2_");
    road.ChangeNastavitve()->SetDouble(Setting::NewRadius, 75);
    // Reset after the setup, so that the change seen below comes from taking the settings over.
    road.SetModified(false);
    road.CopyNastavitve(other);
    // Emptying the source shows that the object holds values of its own.
    other.ChangeNastavitve()->Clear();

    EXPECT_EQ(road.GetNastavitve().GetString(Setting::PlanLayerPrefix), "VAR2_");
    EXPECT_FALSE(road.GetNastavitve().HasKey(Setting::NewRadius));
    EXPECT_TRUE(road.IsModified());
}

TEST_F(DesignObject, ADrainIsNotCopiedAndHalfARecordIsNotPasted) {
    GetClipboard().SetText("before");
    road.kind = DesignObjectKind::Drainage;
    EXPECT_FALSE(road.CopyToClipboard());
    // A refused copy leaves the earlier contents of the clipboard in place.
    EXPECT_EQ(GetClipboard().Text(), "before");
    EXPECT_FALSE(ClipboardHoldsDesignObject());

    road.kind = DesignObjectKind::Road;
    ASSERT_TRUE(road.CopyToClipboard());
    const std::string record = GetClipboard().Data("RUVI_CESTAOBJECT_CLIPBOARD").value();
    // One byte short. The check for a design object goes by the format being there, so it still
    // says yes. Reading the record then fails, and the folder keeps its single object.
    GetClipboard().SetData("RUVI_CESTAOBJECT_CLIPBOARD", record.substr(0, record.size() - 1));
    EXPECT_TRUE(ClipboardHoldsDesignObject());
    EXPECT_FALSE(PasteDesignObject(design.RootFolder()));
    EXPECT_EQ(design.RootFolder().GetObjects().GetCount(), 1u);
}

}  // namespace

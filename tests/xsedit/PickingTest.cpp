/*
 * Checks the questions with which commands let the user pick a section, an element, element types,
 * points or objects to copy. A test gives a queue of clicks, keywords and small checks, which are
 * used in order as the question is repeated, and then looks at the results written through
 * references. Most results go to fields of the fixture, so a second pick starts with what the
 * first one left. The sections at 20 and 40 hold the same wall and fence, which lets a test tell a
 * pick in the wrong section from a good one. No question may leave its point markers in the
 * drawing.
 */
#include "model/values/FlagList.h"
#include "platform/database/entities/Curves.h"
#include "platform/editor/view/Picking.h"
#include "tests/xsedit/DrawnSections.h"
#include "xsection/descriptions/Description.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/DirectedPoints.h"
#include "xsedit/picking/PointPicks.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

// A wall and a fence beside the road, in two sections, and a line of the user's.
class Picking : public testing::Test, protected DrawnSite {
protected:
    Picking() : DrawnSite({20, 40}) {
        for (const double stac : {20, 40}) {
            AddLine(stac, "ZID", {{12, 101}, {12, 104}, {13, 104}});
            AddLine(stac, "OGRAJA", {{16, 101}, {16, 103}});
        }
        // Belongs to no element. A click on it must be turned down and the question asked again.
        foreign = Add(AcDbLine({0, 500, 0}, {10, 500, 0}));
    }
    // Runs after each test, so it also covers questions that ended with a cancel or without a
    // point.
    ~Picking() override { EXPECT_TRUE(Markers().empty()); }

    // Points count from 1: the wall has 1 to 3, the fence 1 and 2. A reference with id 0 means the
    // element without a point.
    c_RuMnPrPointReference Wall(int id) const { return {TypeId("ZID"), id}; }
    c_RuMnPrPointReference Fence(int id) const { return {TypeId("OGRAJA"), id}; }
    UserInput HasMarkers(std::size_t count) const {
        // The count is captured by value, because the check runs later in the script, after this
        // method has returned.
        return [this, count] { EXPECT_EQ(Markers().size(), count); };
    }
    // Results stay in the fields until the next pick, so a test can see whether a pick overwrites
    // or clears what an earlier one found.
    void PickPoint(std::deque<UserInput> answers, PointPurpose purpose = PointPurpose::ToBuildOn) {
        Ask([&] { PickPrElemPoint(reference, profile, element, point, view, purpose, &start); },
            std::move(answers));
    }

    AcDbObjectId foreign;
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_RuMnPrElemPoint* point = nullptr;
    c_Transform2d view = IdentityView;
    c_RuMnPrPointReference reference;
    c_RuMnPrPointReferenceArray points;
    OwnStart start;
};

}  // namespace

TEST_F(Picking, AsksAgainForASectionAfterAForeignEntity) {
    Ask([&] { EXPECT_TRUE(PickPrProfil(profile, view)); }, foreign, Click(40, "ZID"));
    EXPECT_TRUE(HasPrinted("no element of a cross section"));
    EXPECT_EQ(profile, &Profile(40));
    // The fixture starts with the identity view, so this value shows that the pick also handed
    // over the view of the section.
    EXPECT_EQ(view.GetY(102), 1200);
}

TEST_F(Picking, FindsAnElementOfASectionThatWasSinceCalculatedInLessDetail) {
    // The place to click is worked out before the section is calculated anew, so it still aims at
    // the slope as it was drawn.
    const UserInput slope = Pick(40, "BREZINA_NASIP_DESNO");
    Road().CalcPrecniSurface(SectionAt(40));
    Ask([&] { PickPrElement(profile, element, view); }, slope);
    ASSERT_TRUE(element);
    EXPECT_TRUE(element->IsCalculated());

    // What a command has picked stays good through its later picks.
    Ask(
        [&] {
            PickPrElement(profile, element, view);
            const c_RuMnBaseObjectId first = element->GetId();
            // The road is marked as changed between the two picks; the second pick must find the
            // element under the same id, not a new one in its place.
            Road().MarkChanged();
            PickPrElement(profile, element, view);
            EXPECT_EQ(element->GetId(), first);
        },
        slope, slope);
}

TEST_F(Picking, AnElementHasItsDefinitionAlsoWhereTheCommandHasRedrawnItsSection) {
    Ask(
        [&] {
            // The second round picks in a section that was redrawn after the first.
            for (int pick = 0; pick < 2; ++pick) {
                PickPrElement(profile, element, view);
                ASSERT_TRUE(element);
                EXPECT_TRUE(DefinitionOf(*element));
                Redraw();
            }
        },
        Click(40, "BREZINA_NASIP_DESNO"), Click(40, "BREZINA_NASIP_DESNO"));
}

TEST_F(Picking, CollectsEachTypeOnceAndFromOneSection) {
    AddLine(20, "100%s", {{18, 101}, {18, 104}});
    c_RuMnPrElemTipIdArray types;
    // The first good click fixes the section at 20, so the wall at 40 is refused, and the second
    // click on the same element adds nothing. The name holds a "%s", so the message printed below
    // comes out right only if the name isn't read as a format.
    Ask([&] { EXPECT_TRUE(PickPrElemTipIds(profile, types)); }, Nowhere(), Click(20, "100%s"), foreign,
        Nowhere(), Click(40, "ZID"), Click(20, "100%s"),
        [&] { EXPECT_EQ(GetMarkedEntities().front(), EntityOf(20, "100%s")); }, "");
    EXPECT_TRUE(GetMarkedEntities().empty());
    EXPECT_EQ(types, c_RuMnPrElemTipIdArray{TypeId("100%s")});
    EXPECT_TRUE(HasPrinted("Element 100%s picked."));

    Ask([&] { EXPECT_FALSE(PickPrElemTipIds(profile, types)); }, Esc);
    // The list gives a fresh result: ZEMIN alone, without the type from the first question.
    Ask([&] { EXPECT_TRUE(PickPrElemTipIds(profile, types)); }, "List", "@select elements ZEMIN", "@ok");
    EXPECT_EQ(types, c_RuMnPrElemTipIdArray{TypeId("ZEMIN")});
}

TEST_F(Picking, KeepsAreasApartFromOtherElements) {
    auto area =
        std::make_unique<c_RuMnPrPovrsina>(Road().GetPrElemTipMap().GetOrAddAreaType("BETON", "BETON", 3));
    area->AddFixedPoints(AcGePoint2dArray{{20, 101}, {22, 101}, {22, 103}});
    Profile(40).AddElement(std::move(area));
    Road().SetRisiPovrsine(true);
    Redraw();
    c_RuMnPrElemTipIdArray elements, areas;
    std::vector<c_RuMnBaseObjectId> objects;
    Ask([&] { EXPECT_TRUE(PickObjectsToCopy(profile, elements, areas, objects)); }, foreign,
        At(40, 22, 101.5), "List", Click(20, "OGRAJA"), Click(40, "ZID"), "");
    EXPECT_EQ(elements, c_RuMnPrElemTipIdArray{TypeId("ZID")});
    EXPECT_EQ(areas, c_RuMnPrElemTipIdArray{TypeId("BETON")});

    // Nothing can stand on an area, so a click on it doesn't end the question.
    PickPoint({Pick(40, "BETON"), Click(40, "ZID"), Marker(40, "ZID", 1)});
    EXPECT_EQ(reference, Wall(1));
}

TEST_F(Picking, TakesALabelOfAnOldDrawingOnceUnderTheNameOfItsHolder) {
    const auto label = c_RuMnPrOpis::Create(DescriptionKind::Text);
    label->SetElemTipId(TypeId("ZID"));
    ResultBuffer link = BuildXDataPrProfilDefLink(SectionAt(40));
    // Keeps the first entry of the link and writes the rest by hand in the older form, as 16-bit
    // (1070) and 32-bit (1071) integers that end with the ids of the section and the label.
    link.resize(1);
    link.add(1070, 10).add(1070, 1).add(1071, 0);
    link.add(1071, int(Profile(40).GetId().GetId())).add(1071, int(label->GetId().GetId()));
    const AcDbObjectId drawn = Add(AcDbPoint(At(40, 30, 110)));
    Opened<AcDbEntity>(drawn, OpenMode::Write)->setXData(link);

    c_RuMnPrElemTipIdArray elements, areas;
    std::vector<c_RuMnBaseObjectId> objects;
    // The same entity is picked twice but its label is listed once. The message names ZID, the
    // type the label was given above.
    Ask([&] { PickObjectsToCopy(profile, elements, areas, objects); }, drawn, drawn, "");
    EXPECT_EQ(objects, std::vector{label->GetId()});
    EXPECT_TRUE(HasPrinted("ZID")) << Output();
}

TEST_F(Picking, MarkerWinsOverWhatEndsOrStandsAtItsPoint) {
    // The edge of the carriageway, where several layers end. The user's point there wins over his later line.
    const c_RuMnPrPointReference end = Element(40, "ASFALT")->GetLastPointReference();
    const AcGePoint3d edge = Marker(40, "ASFALT", end.pointId);
    const AcDbObjectId own = Add(AcDbPoint(edge));
    Add(AcDbLine(edge, At(40, 9, 108)));
    // Makes sure of the setup: a plain search at this place finds the user's point, so the pick
    // below has something to win against.
    ASSERT_EQ(FindEntityAt(edge.plan(), 0.01), own);
    PickPoint({Pick(40, "ASFALT"), foreign, edge});
    EXPECT_TRUE(HasPrinted("no point of an element"));
    EXPECT_EQ(reference, end);
    EXPECT_EQ(point, Profile(40).FindPoint(reference));

    // Beside its middle too, on the line that runs through it.
    PickPoint({Click(40, "ZID"), HasMarkers(3), At(40, 12, 103.96)});
    EXPECT_EQ(reference, Wall(2));
}

TEST_F(Picking, GivesAnElementWithoutAPoint) {
    // The empty answer after the element means "no point": the element is kept and the reference
    // is empty.
    PickPoint({Click(40, "ZID"), ""});
    EXPECT_EQ(element, Element(40, "ZID"));
    EXPECT_TRUE(reference.IsEmpty());

    PickPoint({"Axis"}, PointPurpose::StartOfElement);
    EXPECT_EQ(reference, c_RuMnPrPointReference(TypeId("OS1"), 1));
    EXPECT_FALSE(start.isWanted);

    // The element found by the earlier picks is still in the field, so the last check proves that
    // "New" clears it.
    PickPoint({"New"}, PointPurpose::StartOfElement);
    EXPECT_TRUE(start.isWanted);
    EXPECT_FALSE(element);
}

TEST_F(Picking, TakesAPointOrItsElementFromTheList) {
    // "List" first asks for a section by a click. Choosing a point there ends the question, while
    // choosing just the element, as in the second script, leads on to the question for its point.
    PickPoint({"List", Click(20, "ZID"), "@select elements OGRAJA 2", "@ok"});
    EXPECT_EQ(reference, Fence(2));
    PickPoint({"List", Click(40, "ZID"), "@select elements OGRAJA", "@ok", Marker(40, "OGRAJA", 1)});
    EXPECT_EQ(reference, Fence(1));
    EXPECT_EQ(profile, &Profile(40));
}

TEST_F(Picking, TakesASlopeOnWhichTheUndersideOfNoTopsoilLies) {
    const AcGePoint2dArray slope = Points(40, "BREZINA_NASIP_DESNO");
    // The second line has the same points as the slope and lies right on it. The click at 0.3 of
    // the way keeps clear of both ends, and the slope has to win.
    AddLine(40, "BREZINA_NASIP_HUMUS_DESNO", slope);
    const AcGePoint2d at = slope[0] + (slope[1] - slope[0]) * 0.3;
    PickPoint({At(40, at.x, at.y), ""});
    EXPECT_EQ(element, Element(40, "BREZINA_NASIP_DESNO"));
}

TEST_F(Picking, BuildsOnTheOutermostOfPointsAtOnePlaceAndChangesTheInnermost) {
    // Points 1 and 2 share offset 10, and 4 and 5 share offset 14. To build on, the one nearer the
    // end of the line counts, 1 or 5; to change, the one nearer its middle, 2 or 4.
    AddLine(40, "PAS", {{10, 105}, {10, 105}, {12, 105}, {14, 105}, {14, 105}});
    const auto pick = [&](double offset, PointPurpose purpose) {
        // The click at 12.5 falls between points, so it chooses the line; the second click chooses
        // the place.
        PickPoint({At(40, 12.5, 105), At(40, offset, 105)}, purpose);
        return reference.pointId;
    };
    EXPECT_EQ(pick(10, PointPurpose::ToBuildOn), 1);
    EXPECT_EQ(pick(14, PointPurpose::ToBuildOn), 5);
    EXPECT_EQ(pick(10, PointPurpose::ToChange), 2);
    EXPECT_EQ(pick(14, PointPurpose::ToChange), 4);
}

TEST_F(Picking, FollowsToOtherElementsOfTheSameSectionOnly) {
    // The number of markers tells which element is being asked about: it stays at 3 after the
    // refused click in section 20 and drops to 2 once the fence of section 40 is taken.
    Ask([&] { EXPECT_NE(PickPoints(profile, element, points, view), 0); }, Click(40, "ZID"),
        Marker(40, "ZID", 3), Click(20, "OGRAJA"), HasMarkers(3), Nowhere(), foreign, "Element",
        Click(40, "OGRAJA"), HasMarkers(2), Marker(40, "OGRAJA", 1), "Finish");
    EXPECT_EQ(points, (c_RuMnPrPointReferenceArray{Wall(3), Fence(1)}));

    points.clear();
    // The question ends by itself at the second point, without "Finish", and a click on another
    // element of the section leads over to it without the word "Element".
    Ask([&] { EXPECT_EQ(PickNPoints(profile, element, points, View(40), 2), 2); }, Marker(40, "OGRAJA", 2),
        Click(40, "ZID"), Marker(40, "ZID", 1));
    EXPECT_EQ(points, (c_RuMnPrPointReferenceArray{Fence(2), Wall(1)}));
    Ask([&] { EXPECT_EQ(PickPoints(profile, element, points, View(40)), 0); }, "Cancel");
}

TEST_F(Picking, HasNoElementAfterItWasDeletedInTheList) {
    // The question starts with an element that is then deleted in its own list. The pointer must
    // come back null, as the object it pointed to is gone, even though the list is closed with
    // "@cancel".
    element = Element(40, "ZID");
    Answer(MessageAnswer::No);
    Ask(
        [&] {
            EXPECT_EQ(PickPointOfElement("Seznam", "?", Profile(40), element, View(40), point, reference),
                      RTNORM);
        },
        "Seznam", "@select elements ZID", "@press delete", "@cancel");
    EXPECT_FALSE(element);
    EXPECT_FALSE(point);
}

TEST_F(Picking, HighlightsFlaggedPointsAndMarksARepeatedPointOnce) {
    auto cap = std::make_unique<c_RuMnPrElement>(TypeId("KAPA"));
    // Point 1 of the cap refers to point 2 of the wall, so at 12, 104 there's one point used twice
    // and one marker. The fixed point at 13, 104 merely lies on point 3 of the wall, so two
    // markers stand there.
    cap->AddPoint(std::make_unique<c_RuMnPrElemPointVector>(Wall(2)));
    cap->AddFixedPoints(AcGePoint2dArray{{13, 104}});
    Profile(40).AddElement(std::move(cap));
    Redraw();
    const auto blocksAt = [&](double offset, double height) {
        std::vector<std::string> names;
        for (const AcDbBlockReference* marker : Markers())
            if (marker->position() == At(40, offset, height))
                names.push_back(Opened<AcDbBlockTableRecord>(marker->blockTableRecord())->name());
        return names;
    };
    c_FlagList flags;
    // Flags go by type and point number; this one turns the marker at 12, 104 into the full block.
    flags.SetFlag(TypeId("ZID").number, 2, true);
    profile = &Profile(40);
    view = View(40);
    MarkerScope scope = MarkerScope::OfProfile;
    const auto pick = [&] { return PickPointsOfProfile(profile, element, points, view, 2, flags, scope); };
    Ask([&] { EXPECT_EQ(pick(), 2); },
        [&] {
            EXPECT_EQ(blocksAt(12, 104), std::vector<std::string>{"RUVI_PPELEM_POINT_FULL"});
            EXPECT_EQ(blocksAt(13, 104), std::vector<std::string>(2, "RUVI_PPELEM_POINT"));
        },
        Marker(40, "ZID", 2), Click(20, "OGRAJA"));
    // The click on the fence itself gives id 0, and because it's in section 20 the view changes to
    // that section too.
    EXPECT_EQ(points, (c_RuMnPrPointReferenceArray{Wall(2), Fence(0)}));
    EXPECT_EQ(view.originY, View(20).originY);

    // "Element" ends this call with a result other than 0 and leaves the narrower scope in the
    // variable. The next call therefore shows just the two points of the fence picked last.
    Ask([&] { EXPECT_NE(pick(), 0); }, "Element");
    Ask([&] { EXPECT_EQ(pick(), 0); }, HasMarkers(2), "Finish");
}

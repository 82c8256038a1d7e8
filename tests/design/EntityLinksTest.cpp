/*
 * Tests the links that tie drawn entities to the model, stored with each entity as extended data.
 * One group of functions builds a link as a list of items, and readers take it from an entity and
 * look up the object by project number and id. The tests compare built links item by item, put
 * links on polylines and read them back, and make some by hand to cover other projects, kinds and
 * lengths. Project numbers are shared state that the fixture sets up in a fixed order, which the
 * numbers in the expected items depend on.
 */
#include "xsection/links/EntityLinks.h"

#include "host/commands/LibraryEntry.h"
#include "platform/database/entities/Polylines.h"
#include "tests/DesignLanguage.h"
#include "tests/design/FilledDesign.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"

#include <gtest/gtest.h>

namespace {

// Narrows the id to the 32 bits that a 1071 item holds.
int IdOf(const c_RuMnBaseObject& object) {
    return static_cast<int>(object.GetId().GetId());
}

// Puts the application name, which opens extended data, before the items. In these group codes
// 1070 is a 16-bit integer, 1071 a 32-bit integer and 1040 a real number.
ResultBuffer Link(std::initializer_list<ResultItem> items) {
    ResultBuffer link{{1001, "RuviRegApp"}};
    link.insert(link.end(), items);
    return link;
}

class EntityLinks : public testing::Test {
protected:
    EntityLinks() {
        PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
        // The first project registered gets number 1 and the design's own gets 2. Swapping these
        // two lines would break the expected links below.
        SetXDataProjectNumber("another project");
        SetXDataProjectNumber(design.Project().GetGuid());
        AddLine(profile, lineType, 100);
        profile.AddElement(std::make_unique<c_RuMnPrPovrsina>(areaType));
        profile.Calculate(true);
        BuildXDataObjectLink(road);  // lets the drawing hold the links that tests make by hand
    }

    // Pairs with the initialisation in the constructor, so that each test loads and unloads the
    // library's state.
    ~EntityLinks() override { PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr); }

    AcDbObjectId Drawn(const ResultBuffer& link) {
        const AcDbObjectId id = design.Add(AcDbPolyline());
        Opened<AcDbEntity>(id, OpenMode::Write)->setXData(link);
        return id;
    }

    TestDesign design;
    TestDesignObject& road = design.Object();
    c_RuMnPrProfil& profile = road.GetPrProfil();
    // Members are set before the constructor's body runs, which already uses both types.
    const c_RuMnPrElemTipId lineType = road.GetPrElemTipMap().GetOrAddType("Crta", "0", 1);
    const c_RuMnPrElemTipId areaType = road.GetPrElemTipMap().GetOrAddAreaType("Ploskev", "0", 1);

    // What readers give.
    c_RuMnBaseObject* object = nullptr;
    SectionedRoute* designObject = nullptr;
    c_RuMnPrProfil* foundProfile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view{};
    // Not 0, because 0 is what an element link without a point has to give.
    int number = -1;
};

TEST_F(EntityLinks, HaveTheItemsThatDrawingsHold) {
    const c_RuMnPrElement& line = *profile.FindElement(lineType);
    // A section without an owner will do, as its link holds no more than its own id and the
    // project's number.
    const c_RuMnPrProfilDef section(nullptr);
    const int id = IdOf(road), point = line.GetLastPoint()->GetId();
    // Readers go by position, so the order of the items counts. Here it is kind 0, then 1, the
    // project number 2 and the id.
    EXPECT_EQ(BuildXDataObjectLink(road), Link({{1070, 0}, {1070, 1}, {1071, 2}, {1071, id}}));
    EXPECT_EQ(BuildXDataPrElementLink(profile, line, {1, 2, 3, 4}, line.GetLastPoint()),
              Link({{1070, 1},
                    {1070, 2},
                    {1071, 2},
                    {1071, IdOf(profile)},
                    {1071, id},
                    {1071, lineType.number},
                    {1040, 1.0},
                    {1040, 2.0},
                    {1040, 3.0},
                    {1040, 4.0},
                    {1071, point}}));
    EXPECT_EQ(BuildXDataPrProfilDefLink(section),
              Link({{1070, 7}, {1070, 1}, {1071, 2}, {1071, IdOf(section)}}));
    // In this link and the next one the project number comes first and the kind second.
    EXPECT_EQ(BuildXDataDesignObjectLink(road), Link({{1071, 2}, {1070, 8}, {1070, 1}, {1071, id}}));
    EXPECT_EQ(BuildXDataPrPointLink(*line.GetLastPoint()),
              Link({{1071, 2}, {1070, 9}, {1070, 1}, {1071, point}}));
    EXPECT_EQ(BuildXDataSrafuraLink(road, profile),
              Link({{1070, 12}, {1070, 1}, {1071, 2}, {1071, id}, {1071, IdOf(profile)}}));
    // The closing 1 is the `true` passed in, stored as an integer.
    EXPECT_EQ(BuildXDataTrupLineLink(road, lineType, 5, true),
              Link({{1070, 13}, {1071, 2}, {1071, id}, {1071, lineType.number}, {1071, 5}, {1070, 1}}));
}

TEST_F(EntityLinks, LeadBackToWhatWasDrawnAlsoInANewDrawing) {
    // The fixture built its first link while the earlier drawing was open, so the calls below have
    // to work in one where no link has been built yet.
    design.OpenNewDrawing();
    const AcDbObjectId relinked = Drawn(BuildXDataDesignObjectLink(road));
    // Replaces the link that the entity already has, so reading it gives the profile and not the
    // road.
    SetXDataObjectLink(*Opened<AcDbEntity>(relinked, OpenMode::Write), profile);
    EXPECT_TRUE(GetXDataObjectLink(relinked, object));
    EXPECT_EQ(object, &profile);
    EXPECT_TRUE(GetXDataDesignObjectLink(Drawn(BuildXDataDesignObjectLink(road)), designObject));
    EXPECT_EQ(designObject, &road);
    EXPECT_TRUE(
        GetXDataSrafuraLink(Drawn(BuildXDataSrafuraLink(road, design.Project())), designObject, object));
    EXPECT_EQ(object, &design.Project());
    // The number comes back as it stands in the link. No point 77 has to exist.
    EXPECT_TRUE(GetXDataPrPointLink(Drawn(Link({{1071, 0}, {1070, 9}, {1070, 1}, {1071, 77}})), number));
    EXPECT_EQ(number, 77);

    c_RuMnPrElemTipId type;
    bool inProfile = false;
    EXPECT_TRUE(GetXDataTrupLineLink(Drawn(BuildXDataTrupLineLink(road, lineType, 5, true)), designObject,
                                     type, number, inProfile));
    EXPECT_EQ(std::tuple(type, number, inProfile), std::tuple(lineType, 5, true));

    auto section = std::make_unique<c_RuMnPrProfilDef>(nullptr);
    const AcDbObjectId mark = Drawn(BuildXDataPrProfilDefLink(*section));
    c_RuMnPrProfilDef* found = nullptr;
    EXPECT_TRUE(GetXDataPrProfilDefLink(mark, found));
    EXPECT_EQ(found, section.get());
    // The link holds an id and no pointer, so once the section is gone the reader fails instead of
    // returning a dangling address.
    section.reset();
    EXPECT_FALSE(GetXDataPrProfilDefLink(mark, found));
}

TEST_F(EntityLinks, OfAnotherWorkspacesProjectAreNotFollowed) {
    const DesignLanguage language;
    const int id = IdOf(road);
    const auto follow = [&](int project) {
        return GetXDataObjectLink(Drawn(Link({{1070, 0}, {1070, 1}, {1071, project}, {1071, id}})), object);
    };
    // 1 and 2 come from the fixture's constructor, and 3 has been given to no project. A link with
    // 0 names no project and is followed.
    const int noProject = 0, other = 1, own = 2, unknown = 3;
    EXPECT_TRUE(follow(noProject) && follow(own));
    // Run through the design, so that the message it prints can be checked afterwards.
    design.Ask([&] { EXPECT_FALSE(follow(other) || follow(unknown)); });
    EXPECT_TRUE(design.HasPrinted("isn't in this workspace"));
    EXPECT_FALSE(GetXDataDesignObjectLink(Drawn(Link({{1071, other}, {1070, 8}, {1070, 1}, {1071, id}})),
                                          designObject));

    // What is drawn now is of this workspace, whatever was drawn last.
    SetXDataProjectNumber("another project");
    EXPECT_TRUE(GetXDataObjectLink(Drawn(BuildXDataObjectLink(road)), object));
}

TEST_F(EntityLinks, FindElementsAndTellAreasFromLines) {
    const c_RuMnPrElement* line = profile.FindElement(lineType);
    const AcDbObjectId drawnLine = Drawn(BuildXDataPrElementLink(profile, *line, {1, 2, 3, 4}));
    // The area reader refuses a line, but has filled in the view by then: the 4 is the last number
    // of the link's transform.
    EXPECT_FALSE(GetXDataPrAreaLink(drawnLine, foundProfile, element, view));
    EXPECT_EQ(view.scaleY, 4);
    // The link was built without a point, so the point number is 0.
    EXPECT_TRUE(GetXDataPrElementLink(drawnLine, foundProfile, element, view, &number));
    EXPECT_EQ(std::tuple(foundProfile, element, number), std::tuple(&profile, line, 0));

    const auto oldLinkTo = [&](int type) {
        // Ends after the type number, with no object id, transform or point, and still leads to
        // the element.
        return Drawn(Link({{1070, 1}, {1070, 1}, {1071, 0}, {1071, IdOf(profile)}, {1071, type}}));
    };
    EXPECT_TRUE(GetXDataPrAreaLink(oldLinkTo(areaType.number), foundProfile, element, view));
    EXPECT_EQ(element, profile.FindElement(areaType));
    // Cleared to show that the failing call below sets it: the profile is found, though it has no
    // element of type 999.
    foundProfile = nullptr;
    EXPECT_FALSE(GetXDataPrElementLink(oldLinkTo(999), foundProfile, element, view));
    EXPECT_EQ(foundProfile, &profile);
}

TEST_F(EntityLinks, OfAnotherKindOrObjectOrCutShortLeadNowhere) {
    const ResultBuffer dimension =
        Link({{1070, 11}, {1070, 1}, {1071, 0}, {1071, IdOf(profile)}, {1071, IdOf(road)}});
    EXPECT_TRUE(GetXDataLink11(Drawn(dimension), foundProfile, object, view));
    // The items have the same layout, so the kind, 11 against 10, is what makes this reader
    // refuse.
    EXPECT_FALSE(GetXDataLink10(Drawn(dimension), foundProfile, object, view));
    // Takes one item off the end at a time, down to an empty list without even the application
    // name. None of the shorter links may be accepted.
    for (ResultBuffer cut = dimension; !cut.empty();) {
        cut.pop_back();
        EXPECT_FALSE(GetXDataLink11(Drawn(cut), foundProfile, object, view)) << cut.size();
    }
    // The project number of this one stands where others have their kind.
    EXPECT_FALSE(
        GetXDataObjectLink(Drawn(Link({{1071, 0}, {1070, 8}, {1070, 1}, {1071, IdOf(road)}})), object));
    // The kind is right, but the id is that of a profile, which isn't a design object.
    EXPECT_FALSE(GetXDataDesignObjectLink(
        Drawn(Link({{1071, 0}, {1070, 8}, {1070, 1}, {1071, IdOf(profile)}})), designObject));
    EXPECT_FALSE(GetXDataObjectLink(AcDbObjectId(), object));
}

}  // namespace

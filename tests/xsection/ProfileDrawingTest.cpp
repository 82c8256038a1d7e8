/*
 * Draws cross-section profiles into an in-memory drawing and compares the resulting entities with
 * positions, texts and block names worked out beforehand. Tests build elements in one shared
 * profile; Draw then passes it through a record, recalculates it and creates the entities in a new
 * drawing. Table tests instead calculate the profile themselves and hand their rows to DrawTable.
 * Labels go through Describe, which puts a description and its points into an element of type
 * "label". The view moves the origin to 100, 200, so the profile point 4, 1 is expected at 104,
 * 201.
 */
#include "host/drawing/HostGraphicalInterface.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "tests/DesignLanguage.h"
#include "tests/xsection/TestProfile.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/descriptions/DimensionDescription.h"
#include "xsection/descriptions/TextDescription.h"
#include "xsection/elements/LabelElements.h"
#include "xsection/elements/Quantities.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/profile/TableRows.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <numbers>

namespace {

using Row = c_RuMnPrTableVrstica;
using Texts = std::vector<std::string>;

class ProfileDrawing : public testing::Test {
protected:
    // In a new drawing, and from the profile's record: what is drawn must have been stored.
    void Draw() {
        RecordWriter out;
        profile.Save(out);
        // The record goes back into the same profile, so whatever Save leaves out is missing from
        // the drawing. A failed assertion leaves just Draw, and the calling test then goes on with
        // the earlier drawing.
        RecordReader in(out.Data());
        ASSERT_TRUE(profile.Load(in));
        design.OpenNewDrawing();
        profile.Calculate(true);
        profile.CreateDbEntities(GetGraphicalInterface(), view);
    }

    // The holder of a description, whose points are numbered from 1.
    c_RuMnPrElement& Describe(const c_RuMnPrOpis& description, const AcGePoint2dArray& points) {
        // The description is cloned, so a test can change its own and describe again. A new
        // element of type "label" takes the place of the former one.
        auto holder = std::make_unique<c_RuMnPrElementOpis>(profile.Type("label"), description.Clone());
        for (const AcGePoint2d& p : points)
            holder->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(p.x, p.y));
        // AddElement has taken the holder over, so it is looked up again for callers that add
        // further points to it.
        return *profile.FindTmplElement(profile.AddElement(std::move(holder)));
    }
    c_RuMnPrPointReference Point(int id) const { return profile.Point("label", id); }

    const AcDbBlockReference& Block() const { return design.Only<AcDbBlockReference>(); }
    std::string BlockName() const { return Opened<AcDbBlockTableRecord>(Block().blockTableRecord())->name(); }
    Texts Attributes() const {
        Texts texts;
        for (const auto& attribute : Block().attributes()) texts.push_back(attribute->textString());
        return texts;
    }
    Texts TextsOn(std::string_view layer) const {
        Texts texts;
        for (const AcDbText* text : design.All<AcDbText>())
            if (text->layer() == layer) texts.push_back(text->textString());
        return texts;
    }

    // The order of these members matters: profile is built on design.Object(), so the site must be
    // created first and destroyed last.
    SectionSite design;
    DesignLanguage language;
    TestProfile profile{design.Object()};
    c_Transform2d view{100, 200, 1, 1};
};

TEST_F(ProfileDrawing, DrawsAreasOnlyWhenTheyAreWanted) {
    profile.Add("road", {{0, 1}, {4, 1}});
    profile.Add<c_RuMnPrPovrsina>("fill", {{0, 0}, {4, 0}, {4, 1}});
    Draw();
    EXPECT_EQ(design.All().size(), 1u);
    EXPECT_EQ(design.Only<AcDbPolyline>().pointAt(1), (AcGePoint2d{104, 201}));
    design.Object().SetRisiPovrsine(true);
    Draw();
    EXPECT_EQ(design.All<AcDbHatch>().size(), 1u);
}

// The lowest ground point is at 5.3 and the horizon comes out at 3, drawn at 203 and written as
// 3.000. Its line runs from -16, which is 10 to the left of the ground's left end at -6, to the
// right end at 8.
TEST_F(ProfileDrawing, PutsTheHorizonUnderASectionWithAGradeLine) {
    profile.Add("ground", {{-6, 5.3}, {8, 7}});
    profile.AddHorizontal("NIVXLINE1", 6);
    Draw();
    EXPECT_EQ(design.Only<AcDbLine>().startPoint(), (AcGePoint3d{84, 203, 0}));
    EXPECT_EQ(design.Only<AcDbLine>().endPoint(), (AcGePoint3d{108, 203, 0}));
    EXPECT_EQ(BlockName(), "Primerjalni_horizont");
    EXPECT_EQ(Block().position(), (AcGePoint3d{90, 203, 0}));
    EXPECT_EQ(Attributes(), Texts{"3.000"});

    // This ground replaces the former one. With its lowest point at 2.5 no horizon line is drawn.
    profile.Add("ground", {{-6, 2.5}, {8, 7}});
    Draw();
    EXPECT_TRUE(design.All<AcDbLine>().empty());
}

// Kerb and road share the point 4, 13, whose height is written once. The height 13.12 belongs to x
// = 4 and x = 4.1, closer together than the texts are high, so the values must be spread.
TEST_F(ProfileDrawing, KeepsTheValuesOfNearPointsClearOfEachOther) {
    profile.Add("kerb", {{4, 13}, {4, 13.12}, {4.1, 13.12}});
    profile.Add("road", {{0, 13.1}, {4, 13}});
    profile.AddHorizontal("NIVXLINE1", 13);
    profile.Calculate(false);
    c_RuMnPrTableVrsticaList rows;
    rows.push_back({{profile.Type("kerb"), profile.Type("road")}, Row::Kind::Height, "Kota", "H", 2, 4, 2});
    ASSERT_TRUE(profile.DrawTable(rows, GetGraphicalInterface(), view));

    EXPECT_EQ(TextsOn("PR_H"), (Texts{"13.1", "13.0", "13.12", "13.12"}));
    const auto texts = design.All<AcDbText>();
    // Text 0 is the title and text 1 the first value, so comparing starts at the second value.
    // Values stand upright, and the room one takes along the table is therefore its text height.
    for (std::size_t i = 2; i < texts.size(); ++i)
        EXPECT_GT(texts[i]->alignmentPoint().x - texts[i - 1]->alignmentPoint().x, texts[i]->height());
}

// The swale runs from right to left and returns beneath itself: 13.3 and 13.2 are written in order
// of x, while 13.1 and 13.0 of its underside are left out. The gutter adds nothing to the road's
// 13.0 at x = 4. The wall ends at another x than it starts, and its four heights stay.
TEST_F(ProfileDrawing, GivesNoHeightsOfTheUndersideOfALayer) {
    profile.Add("road", {{0, 13.1}, {4, 13}});
    profile.Add("gutter", {{4, 13}, {4, 13}, {4, 12.95}, {4, 12.95}});  // has no width
    profile.Add("swale", {{5, 13.2}, {4.5, 13.3}, {4.5, 13.1}, {5, 13}});
    profile.Add("wall", {{6, 11}, {6, 14}, {7, 14}, {7, 11.5}});
    profile.AddHorizontal("NIVXLINE1", 13);
    profile.Calculate(false);
    c_RuMnPrTableVrsticaList rows;
    rows.push_back(
        {{profile.Type("road"), profile.Type("gutter"), profile.Type("swale"), profile.Type("wall")},
         Row::Kind::Height,
         "Kota",
         "H",
         2,
         4,
         2});
    ASSERT_TRUE(profile.DrawTable(rows, GetGraphicalInterface(), view));
    EXPECT_EQ(TextsOn("PR_H"), (Texts{"13.1", "13.0", "13.3", "13.2", "11.0", "14.0", "14.0", "11.5"}));
}

// The same ground is listed in three ways: by height, by distance from its leftmost point, where 8
// becomes 8 + 6 = 14.0, and by x itself, which stays 8.0. A type that the profile lacks is passed
// over, and so is the flag for point 7.
TEST_F(ProfileDrawing, HangsTheTableFromTheHorizon) {
    profile.Add("ground", {{-6, 12.25}, {8, 14}});
    profile.AddHorizontal("NIVXLINE1", 13);
    c_RuMnPrTableVrsticaList rows;
    rows.push_back(
        {{profile.Type("ground"), profile.Type("missing")}, Row::Kind::Height, "Teren", "H", 2, 4, 2});
    rows.push_back({{profile.Type("ground")}, Row::Kind::DistanceFromLeft, "Stac", "D", 1, 4, 2});
    rows.push_back({{profile.Type("ground")}, Row::Kind::Offset, "Odmik", "O", 1, 4, 2});
    rows[2].selection = Row::Selection::Points;
    for (const int id : {2, 7}) rows[2].points.SetFlag(profile.Type("ground").number, id, true);
    view.scaleY = 2;
    // Without a calculation there are no elements to fill the table from, so DrawTable refuses.
    EXPECT_FALSE(profile.DrawTable(rows, GetGraphicalInterface(), view));
    profile.Calculate(false);
    ASSERT_TRUE(profile.DrawTable(rows, GetGraphicalInterface(), view));

    EXPECT_EQ(TextsOn("VpTabela"), (Texts{"Teren", "Stac", "Odmik"}));
    EXPECT_EQ(TextsOn("PR_H"), (Texts{"12.25", "14.0"}));
    EXPECT_EQ(TextsOn("PR_D"), (Texts{"0.0", "14.0"}));
    EXPECT_EQ(TextsOn("PR_O"), Texts{"8.0"});

    // The horizon, at 10, is drawn at 220.
    const auto lines = design.All<AcDbLine>();
    // The rows are 2, 1 and 1 high, so the table reaches from 220 down to 216. The last line is an
    // upright one in the third row, between 217 and 216.
    ASSERT_EQ(lines.size(), 10u);
    EXPECT_EQ(lines[0]->startPoint(), (AcGePoint3d{84, 220, 0}));
    EXPECT_EQ(lines[9]->startPoint(), (AcGePoint3d{113, 216, 0}));
    EXPECT_EQ(lines[9]->endPoint(), (AcGePoint3d{113, 217, 0}));
    // Both texts sit at 219, the middle of the first row. The heights 4 and 2 in the row arrive as
    // 0.4 and 0.2, and the value stands at 100 - 6 = 94.
    const AcDbText &title = *design.All<AcDbText>()[0], &value = *design.All<AcDbText>()[1];
    EXPECT_EQ(title.alignmentPoint(), (AcGePoint3d{85, 219, 0}));
    EXPECT_DOUBLE_EQ(title.height(), 0.4);
    EXPECT_EQ(value.alignmentPoint(), (AcGePoint3d{94, 219, 0}));
    EXPECT_DOUBLE_EQ(value.height(), 0.2);
    EXPECT_DOUBLE_EQ(value.rotation(), std::numbers::pi / 2);
}

// Variants 0 to 3 bring their own block and override the given name; for 5 and -1 the described
// block is used. The attribute shows the y of the insert point in the profile, not in the drawing.
TEST_F(ProfileDrawing, MarksAHeightWithTheBlockOfItsVariant) {
    const std::pair<int, const char*> cases[] = {{0, "RUVI_KotaLZ"}, {1, "RUVI_KotaLS"}, {2, "RUVI_KotaDZ"},
                                                 {3, "RUVI_KotaDS"}, {5, "Own"},         {-1, "Own"}};
    for (const auto& [variant, name] : cases) {
        c_RuMnPrOpisBlockKota mark(1, c_RuMnPrOpisBlockKota::Variant(variant));
        mark.SetBlockDesc({.blockName = "Own", .fileName = "RUVI_PVP.dwg"});
        mark.SetInsertPoint(Point(1));
        Describe(mark, {{3, 312.345}});
        Draw();
        EXPECT_EQ(BlockName(), name);
        EXPECT_EQ(Attributes(), Texts{"312.345"});
    }
    EXPECT_DOUBLE_EQ(Block().scaleX(), 0.05);
    c_RuMnPrProfil* linkedProfile = nullptr;
    c_RuMnPrElement* linked = nullptr;
    EXPECT_TRUE(GetXDataPrElementLink(Block().objectId(), linkedProfile, linked, view));
    EXPECT_EQ(linked, profile.FindElementByName("label"));
}

// Without a section definition both attributes stay empty, and with one both show 250 as
// 0+250.000. Once the neighbour counts as a railway, the track's station includes its offset of
// 1000 and becomes 1+250.000.
TEST_F(ProfileDrawing, FillsABlockWithTheValuesOfItsSection) {
    struct TrackSection : c_RuMnPrProfilDef {
        using c_RuMnPrProfilDef::c_RuMnPrProfilDef;
        PrProfilDefKind GetKind() const override { return PrProfilDefKind::Railway; }
        // Answers 250 to whatever is asked. Assignment binds tighter than the comma, so the value
        // is set before true is returned.
        bool GetDataVal(DataType, c_RuMnDataVal& value) const override { return value = 250.0, true; }
    } section(&design.Object().GetPrProfilDefSeznam());
    TestSectionedRoute& neighbour = design.AddObject("Tir");
    neighbour.SetStacOffset(1000);
    c_RuMnObjectsRefList tracks;
    tracks.emplace_back(&neighbour);
    design.Object().ChangeNastavitve()->SetObjectsRefList(Setting::NeighbouringTracks, tracks);

    c_RuMnPrOpisBlock label;
    label.SetBlockDesc({.blockName = "Ime",
                        .fileName = "PpIme.dwg",
                        .attributes = {c_BlockAttributeDesc(DataType::Station, "Ime"),
                                       c_BlockAttributeDesc(DataType::Track1Station, "Stacionaza")}});
    label.SetInsertPoint(Point(1));
    Describe(label, {{0, 0}});
    Draw();
    EXPECT_EQ(Attributes(), (Texts{"", ""}));
    profile.SetProfilDef(&section);
    Draw();
    EXPECT_EQ(Attributes(), (Texts{"0+250.000", "0+250.000"}));
    neighbour.kind = DesignObjectKind::Railway;
    Draw();
    EXPECT_EQ(Attributes(), (Texts{"0+250.000", "1+250.000"}));
}

class SlopeLabel : public ProfileDrawing {
protected:
    using Format = c_RuMnPrOpisBlockNaklon::Format;

    c_RuMnPrElement& Label(Format format, const AcGePoint2dArray& points) {
        c_RuMnPrOpisBlockNaklon slope;
        slope.SetBlockDesc({.attributes = {c_BlockAttributeDesc(DataType::None, "NAKLON")}});
        slope.SetPoints(Point(1), Point(2), Point(1), format);
        return Describe(slope, points);
    }
};

// The block follows the direction of fall: the lines to 2, -1 and to -2, 1 both fall to the right
// and get NaklonP_LR. The slopes are 1 / 2 = 50.0% and 0.1 / 4 = 2.5%. An upright line has no
// finite slope and is written as 200.0%.
TEST_F(SlopeLabel, ShowsTheSlopeBetweenTwoPlaces) {
    const struct {
        Format format;
        AcGePoint2d to;
        const char* text;
        const char* block;
    } cases[] = {
        {Format::Percent, {2, -1}, "50.0%", "NaklonP_LR"},
        {Format::Percent, {-4, -0.1}, "2.5%", "NaklonP_RL"},
        {Format::Percent, {0, 1}, "200.0%", "NaklonP_LR"},
        {Format::Ratio, {3, 0}, "0:1", "NaklonP_RL"},
        {Format::Ratio, {-2, 1}, "1:2.00", "NaklonP_LR"},
    };
    for (const auto& one : cases) {
        Label(one.format, {{0, 0}, one.to});
        Draw();
        EXPECT_EQ(Attributes(), Texts{one.text});
        EXPECT_EQ(BlockName(), one.block) << one.text;
    }
    // The last case runs from 0, 0 to -2, 1, so the label lies at a slope of -0.5. The positive
    // cosine shows that it does not stand on its head.
    EXPECT_NEAR(std::tan(Block().rotation()), -0.5, 1e-12);
    EXPECT_GT(std::cos(Block().rotation()), 0);
}

// Both label points lie on points of bank, the second of which is a step from the first. The ratio
// is then written as the step has it, so 4:100 is not reduced, whichever point the label names
// first.
TEST_F(SlopeLabel, ShowsTheRatioThatABankWasGiven) {
    const std::pair<AcGeVector2d, const char*> cases[] = {
        {{2, -1}, "1:2"}, {{-3, 2}, "2:3"}, {{100, -4}, "4:100"}, {{1.5, -1}, "1:1.5"}};
    for (const auto& [direction, text] : cases) {
        for (const int first : {1, 2}) {
            profile.Add("bank", {{0, 0}})
                .AddPoint(StepFrom(profile.Point("bank", 1), direction.x, direction.y));
            c_RuMnPrElement& holder = Label(Format::Ratio, {});
            for (const int id : {first, 3 - first}) holder.AddPoint(StepFrom(profile.Point("bank", id)));
            Draw();
            EXPECT_EQ(Attributes(), Texts{text});
        }
    }
}

// The triangle measures 5 * 5 / 2 = 12.50. An area of two points is left out of the list, while a
// length without points is listed with 0.000.
TEST_F(ProfileDrawing, ListsAreasAndLengths) {
    profile.Add<c_RuMnPrPovrsina>("AUTO_KOLICINA_Vkop", {{0, 0}, {5, 0}, {5, 5}});
    profile.Add<c_RuMnPrPovrsina>("Nasip", {{0, 0}, {5, 0}});
    profile.Add<c_RuMnPrDolzina>("Brežina", {{0, 0}, {3, 0}});
    profile.Add<c_RuMnPrDolzina>("Planum");
    c_RuMnPrOpisBlockPovrsine list;
    list.SetBlockDesc({.blockName = "RuviPpPovrsine", .fileName = "PpPovrsine.dwg"});
    list.SetInsertPoint(Point(1));
    Describe(list, {{10, 5}});
    Draw();
    // In the letters of the drawing's font a column takes another number of blanks in each line.
    Texts lines = Attributes();
    // Shortens the run of blanks before the number to one. With blanks at 3 to 6 and the first
    // digit at 7, this erases 7 - 3 - 1 = 3 of them.
    for (std::string& line : lines)
        line.erase(line.find(' '), line.find_first_of("0123456789") - line.find(' ') - 1);
    ASSERT_EQ(lines, (Texts{"Cut 12.50 m2", "Brežina 3.000 m", "Formation 0.000 m"}));
    EXPECT_EQ(Block().attributes()[1]->position(), (AcGePoint3d{110, 204, 0}));
}

// Points 1 and 2 are 3 apart across and 4 in height, hence 3, 4 and 5. Point -1 does not exist: as
// first point it means measuring from the axis, 0 to 5. The dimension line passes the line point
// shifted by 1, 2, so 0, 10 gives 101, 212; without a line point, point 2 serves and gives 106,
// 207.
TEST_F(ProfileDrawing, MeasuresBetweenPointsOrFromTheAxis) {
    using enum c_RuMnPrOpisDimension::Direction;
    const struct {
        int first, linePoint;
        c_RuMnPrOpisDimension::Direction direction;
        double measured;
        AcGePoint2d line;
    } cases[] = {
        {1, 3, Horizontal, 3, {101, 212}}, {1, 3, Vertical, 4, {101, 212}},    {1, 3, Aligned, 5, {101, 212}},
        {-1, 3, Aligned, 5, {101, 212}},   {1, -1, Horizontal, 3, {106, 207}},
    };
    c_RuMnPrOpisDimension dimension;
    const AcGePoint2dArray points{{2, 1}, {5, 5}, {0, 10}, {5, 0}};
    for (const auto& one : cases) {
        dimension.SetPointsDimension(Point(one.first), Point(2), Point(one.linePoint), {1, 2, 0},
                                     one.direction);
        Describe(dimension, points);
        Draw();
        const AcDbDimension& drawn = design.Only<AcDbDimension>();
        EXPECT_NEAR(drawn.measurement(), one.measured, 1e-9) << &one - cases;
        EXPECT_EQ(drawn.dimLinePoint().plan(), one.line) << &one - cases;
        EXPECT_EQ(drawn.layer(), "L_label");
    }
    // From the last case, with its dimension line at 207. The extension line starts 0.15 below
    // that and not at the measured point, 201.
    EXPECT_DOUBLE_EQ(design.Only<AcDbDimension>().xLine1Point().y, 206.85);

    // Points 4 and 2 both have x = 5, so there is no horizontal distance and nothing to draw.
    dimension.SetPointsDimension(Point(4), Point(2), Point(3), {}, Horizontal);
    Describe(dimension, points);
    Draw();
    EXPECT_TRUE(design.All().empty());

    // The height of an upright face.
    dimension.SetPointsDimension(Point(4), Point(2), Point(3), {}, Vertical);
    Describe(dimension, points);
    Draw();
    EXPECT_NEAR(design.Only<AcDbDimension>().measurement(), 5, 1e-9);
}

// Draw is not used here, because the new drawing must be opened after the calculation. The style
// then has to come with the entities.
TEST_F(ProfileDrawing, BringsItsDimensionStyleIntoAnotherDrawing) {
    c_RuMnPrOpisDimension dimension;
    dimension.SetElementDimension(profile.Type("axis"), Point(1), Point(1), {0, 2, 0}, {});
    Describe(dimension, {{3, 0}});
    profile.Calculate(false);
    design.OpenNewDrawing();
    profile.CreateDbEntities(GetGraphicalInterface(), view);

    const AcDbObjectId style = design.Only<AcDbDimension>().dimensionStyle();
    ASSERT_EQ(style, design.Database().dimStyles().find("IXO_DIM_STYLE"));
    EXPECT_EQ(Opened<AcDbDimStyleTableRecord>(style)->secondArrow(), "_OBLIQUE");
}

// The text is tied to point 2 of its holder. While that is absent nothing is drawn, and point 1
// does not stand in for it.
TEST_F(ProfileDrawing, WritesATextOnlyWhereItsPointIs) {
    c_RuMnPrOpisText text;
    text.SetText(Point(2), "Oporni zid", "", 0.5, 0.3, 1, 1);
    Describe(text, {{0, 0}});
    Draw();
    EXPECT_TRUE(design.All().empty());

    Describe(text, {{0, 0}, {4, 2}});
    Draw();
    EXPECT_EQ(TextsOn("PROPIS"), Texts{"Oporni zid"});
    const AcDbText& drawn = design.Only<AcDbText>();
    EXPECT_EQ(drawn.alignmentPoint(), (AcGePoint3d{104, 202, 0}));
    EXPECT_EQ(std::pair(drawn.rotation(), drawn.height()), std::pair(0.5, 0.3));
}

}  // namespace

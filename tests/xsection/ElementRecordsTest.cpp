/*
 * Checks how elements, their points and their types are written to binary records and read back.
 * Records are either put together by hand from numbers, reals and raw bytes or taken from a
 * sketched section, and the loading helpers also demand that no byte is left over. The tests
 * compare a section before and after a round trip, cut and change its record, pin down the layout,
 * and read older versions that lack some fields. The last ones follow the numbers that types get,
 * also while a record is being read.
 */
#include "model/objects/IdRemap.h"
#include "tests/RecordOf.h"
#include "tests/xsection/SketchedSection.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/elements/LabelElements.h"
#include "xsection/elements/Quantities.h"
#include "xsection/elements/RoundElements.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/GlobalPoints.h"

#include <variant>

namespace {

// A record written field by field: 32-bit numbers, reals, and bytes as they are.
std::string Record(std::initializer_list<std::variant<int, double, std::string>> fields) {
    // A variant holds one alternative at a time, so just one of the three calls writes for each
    // field. Strings go in without a length, which lets a record built earlier be nested in
    // another as plain bytes.
    RecordWriter out;
    for (const auto& field : fields) {
        if (const int* number = std::get_if<int>(&field)) out.Int32(*number);
        if (const double* real = std::get_if<double>(&field)) out.Real(*real);
        if (const std::string* bytes = std::get_if<std::string>(&field)) out.Bytes(*bytes);
    }
    return out.Take();
}

std::string Byte(char value) {
    return std::string(1, value);
}

// Puts the length in front, since Record writes strings without one: "L" becomes the number 1 and
// a single byte.
std::string Text(const std::string& text) {
    return Record({int(text.size()), text});
}

// Bytes left over count as a failure too, so a loader that stops before the last field is caught
// even when it reports success.
template <typename Stored>
bool LoadWhole(Stored& stored, const std::string& record) {
    RecordReader in(record);
    return stored.Load(in) && in.Remaining() == 0;
}

// The cast throws std::bad_cast when the record yields another class of point. Where nothing was
// loaded, a default point is returned so that the test can go on to its other checks.
template <typename Point>
Point LoadedPoint(const std::string& record) {
    RecordReader in(record);
    const auto point = c_RuMnPrPointArray::LoadPoint(in);
    EXPECT_TRUE(point && in.Remaining() == 0);
    return point ? dynamic_cast<const Point&>(*point) : Point();
}

// The start of a point's record, up to its definition.
std::string PointStart(PointKind kind, int version) {
    // The 2 is the version of the part that points have in common. That part ends with the id 7
    // and the place (1.5, 2.5); in its version 1 it stops at the id.
    return Record({int(kind), version, 2, int(kind), 1, 7, 1.5, 2.5});
}

void SketchEveryKind(SketchedSection& section) {
    const auto origin = section.At(0, 3), aside = section.At(2, 4);
    // The ground is a V that is 18 wide and 1 deep. AREA spans it at height 0 and closes along it,
    // which gives 18 * 1 / 2 = 9 in the round trip test.
    const auto ground = section.Line("Zemin", {{-9, 0}, {0, -1}, {9, 0}}).GetElemTipId();
    const auto& axis = section.New<c_RuMnPrElementXline>("AXIS", AcGePoint3d{1, 2, 3}, AcGeVector3d{0, 1, 0});

    auto aimed = StepFrom(origin, 0, 0);
    aimed->direction.SetFromTwoPoints(origin, aside);
    aimed->SetTargetY(aside);
    auto separate = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    separate->SetXFromXline(std::make_unique<c_RuMnPrElementXline>(axis));
    separate->SetYFromPoint(StepFrom(aside, 1, 1));
    auto global = std::make_unique<c_RuMnPrElemPointGlobal>();
    global->globalPoint = 1;
    auto onGlobal = std::make_unique<c_RuMnPrElemPointGlIntersect>();
    onGlobal->basePoint = origin, onGlobal->direction = {1, 2}, onGlobal->globalLine = 1;
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    // This refers to an entry of the array, so its conditions are added before the second
    // alternative, whose emplace_back may move the entries.
    auto& guarded = alternatives.emplace_back(StepFrom(aside, 3, 0));
    guarded.preConditions.Add(c_RuMnPrElemPointIf_Condition_ElementExistance({ground}, true));
    guarded.preConditions.Add(c_RuMnPrElemPointIf_Condition_PointDistance({origin, aside}, false, 3));
    guarded.postConditions.Add(c_RuMnPrElemPointIf_Condition_RelHeight(origin, ground, true, 3.5));
    alternatives.emplace_back(FixedAt(8, 8));

    auto sunk = std::make_unique<c_RuMnPrElemPointIntersect>(origin, 1, -2, ground, HitSearch::FirstListed,
                                                             HitReach::Upright);
    sunk->over = -0.8;
    // Copied while sunk still owns its point, as the pointer is empty after the move into the line
    // below. The copy keeps the depth of -0.8 and differs in its reach.
    auto underLayer = std::make_unique<c_RuMnPrElemPointIntersect>(*sunk);
    underLayer->reach = HitReach::Layer;

    c_RuMnPrElement& line = section.New("LINE");
    line.AddPoint(std::move(aimed));
    line.AddPoint(std::move(separate));
    line.AddPoint(std::move(global));
    line.AddPoint(std::move(onGlobal));
    line.AddPoint(std::make_unique<c_RuMnPrElemPointIf>(alternatives));
    line.AddPoint(std::make_unique<c_RuMnPrElemPointMiddle>(origin, aside));
    line.AddPoint(std::make_unique<c_RuMnPrElemPointIntersect>(origin, 1, -2, ground, HitSearch::Nearest));
    line.AddPoint(std::move(sunk));
    line.AddPoint(std::move(underLayer));
    line.AddPoint(std::make_unique<c_RuMnPrElemPointIntersect_Vector>(origin, 1, 0, aside, 0, -1));
    line.AddPoint(std::make_unique<c_RuMnPrElemPointIntersectElements>(ground, axis.GetElemTipId()));
    line.SetPlacePut(PlacePut::InGutter);
    line.SetPutInGround(true);
    line.AddCommand({{ground}, c_RuMnPrElementCommand::Kind::Extend, c_RuMnPrElementCommand::End::Both});

    section.New<c_RuMnPrElementFixPoly>("GIVEN");
    section.New<c_RuMnPrElementOffset>("OFFSET", ground, -0.3, OffsetMode::Parallel);
    section.New<c_RuMnPrElementBlock>("BLOCK", c_BlockDesc{.blockName = "POST"});
    section.New<c_RuMnPrElementOpis>("LABEL", std::make_unique<c_RuMnPrOpisBlockNaklon>());
    section.New<c_RuMnPrElementCircle>("PIPE", 0.4).AddPoint(FixedAt(1, 1));
    section.Line<c_RuMnPrElementArc>("ARC", {{0, 0}, {1, 1}, {2, 0}});
    section.New<c_RuMnPrKolicina>("QUANTITY");
    section.Line<c_RuMnPrPovrsina>("AREA", {{-9, 0}, {9, 0}}).SetCloseWithTerrain(true);
    section.New<c_RuMnPrDolzina>("LENGTH").SetCloseWithHumus(true);
}

TEST(ElementRecords, EveryKindComesBackAndEvaluatesAsBefore) {
    SketchedSection section;
    SketchEveryKind(section);
    // Two records are kept: one of the definitions alone and one after evaluation. The first shows
    // that loading and saving agree. A field that both of them forgot would not show there, but
    // the second evaluation would then come out differently.
    const std::string before = RecordOf(section.Elements());
    section.Calculate(true);
    ASSERT_TRUE(section.Elements().AreAllCalculated());
    const std::string evaluated = RecordOf(section.Elements());

    // Emptied first, so that what is compared below can come from the record alone.
    section.Elements().DeleteAll();
    ASSERT_TRUE(LoadWhole(section.Elements(), before));
    EXPECT_EQ(RecordOf(section.Elements()), before);
    section.Calculate(true);
    EXPECT_EQ(RecordOf(section.Elements()), evaluated);
    double area = 0;
    dynamic_cast<c_RuMnPrPovrsina&>(*section.profile.FindElementByName("AREA")).CalcArea(area);
    EXPECT_DOUBLE_EQ(area, 9);
}

TEST(ElementRecords, CutRecordsFailAndChangedOnesCanBeEvaluated) {
    SketchedSection section;
    SketchEveryKind(section);
    const std::string record = RecordOf(section.Elements());
    // Every third byte meets each field, at changing places.
    for (std::size_t i = 0; i < record.size(); i += 3) {
        const ObjectIdRemap keepsTheIdsOfOthers;
        c_RuMnPrElementArray cut;
        // A record cut at any of these places must fail, down to the empty one at i = 0. An array
        // that loaded from a part would have lost elements without telling.
        ASSERT_FALSE(LoadWhole(cut, record.substr(0, i))) << i;

        std::string changed = record;
        // As the highest byte of a 32-bit number, 0x7f makes it huge and 0xff makes it negative,
        // so counts, kinds and ids are driven to both ends.
        changed[i] = i % 8 < 4 ? '\x7f' : '\xff';
        c_RuMnPrElementArray elements;
        // The result is left open, because a changed byte may still give a valid record, such as
        // one with another coordinate. What counts is that loading, evaluating and adding points
        // come to an end with whatever was read.
        LoadWhole(elements, changed);
        elements.Calculate(nullptr, false);
        for (c_RuMnPrElement& element : elements.Items()) element.AddPoint(FixedAt(0, 0));
    }
}

TEST(ElementRecords, HoldNeitherEvaluationPointsNorEmptyHolders) {
    SketchedSection section;
    c_RuMnPrElement& line = section.Line("LINE", {{0, 0}});
    const std::string before = RecordOf(section.Elements());
    // From here on AddPoint works on the copy made for evaluation. The line therefore counts 2
    // points while its record still has the one it was made with. The order matters: a point added
    // before this call would be stored.
    section.Elements().CopyPointsForEvaluation();
    line.AddPoint(FixedAt(1, 1));
    section.New<c_RuMnPrElementOpis>("LABEL");
    EXPECT_EQ(line.GetPointCount(), 2);
    EXPECT_EQ(RecordOf(section.Elements()), before);
}

TEST(ElementRecords, AreLaidOutAsFilesHaveThem) {
    SketchedSection section;
    // The point refers to number 9 of its own circle, which has no such point. That does no harm
    // here, as nothing is calculated and just the bytes are compared.
    auto& circle = section.New<c_RuMnPrElementCircle>("Drenaza", 0.25);
    circle.AddPoint(std::make_unique<c_RuMnPrElemPointIntersect>(
        circle.GetPointReference(9), 3, 4, section.Type("Zemin"), HitSearch::Nearest, HitReach::Segment));
    circle.AddCommand({{}, c_RuMnPrElementCommand::Kind::Extend, c_RuMnPrElementCommand::End::Both});
    // These ids are given out while the site is set up, so the expected record takes them from the
    // objects instead of naming numbers.
    const int owner = section.Object().GetId().GetId(), profile = section.profile.GetId().GetId();

    // Kind 4 in version 5, then the common part with id 1 at (0, 0). The reference follows as 1,
    // owner, 22, 9 and the list of types as 1, 1, owner, 1, where 22 is Drenaza and the last 1 is
    // Zemin. The final real is the greatest float, widened to a double.
    const std::string point = Record({4, 5, 2,   4,   0, 1, 0.0,   0.0, 1, owner, 22,
                                      9, 0, 3.0, 4.0, 1, 1, owner, 1,   1, 0,     3.4028234663852886e38});
    const std::string element = Record({3, 1101, int(circle.GetId().GetId()), Byte(0x10), 9, owner, 22, 0,
                                        profile, 0, 1, point, 1, 1, 1, 1, 2, 1, 0});
    // The array writes the count 1 and the kind 9 before the element. The circle then has a
    // version of its own, the common record and its radius of 0.25.
    EXPECT_EQ(RecordOf(section.Elements()), Record({Byte(1), Byte(0), 1, 9, 1, element, 0.25}));
}

TEST(ElementRecords, OlderPointsGetDefaultsForWhatTheyLack) {
    const std::string reference = Record({1, 50, 3, 2}), types = Record({1, 1, 50, 4});

    // The common part is in version 1 here and ends at the id, so the place must come out as (0,
    // 0).
    const auto fixed = LoadedPoint<c_RuMnPrElemPointFix>(Record({1, 1, 1, 1, 1, 7}));
    EXPECT_TRUE(LiesAt(fixed, {0, 0}));
    EXPECT_EQ(fixed.GetId(), 7);

    const auto vector = LoadedPoint<c_RuMnPrElemPointVector>(
        Record({PointStart(PointKind::Vector, 2), reference, 3.0, 4.0, 2, 0.5}));
    EXPECT_EQ(vector.direction.vector, (AcGeVector2d{3, 4}));
    EXPECT_EQ(vector.value, 0.5);

    // Version 1 ends after the types. The search then falls back to the first listed type, and the
    // limit to a value beyond any real section.
    const auto oldest = LoadedPoint<c_RuMnPrElemPointIntersect>(
        Record({PointStart(PointKind::Intersection, 1), reference, 3.0, 4.0, types}));
    EXPECT_EQ(oldest.search, HitSearch::FirstListed);
    EXPECT_GT(oldest.searchLimit, 1e38);
    // The 1 after the first reference says that the direction comes from a point, read from the
    // second reference. The 12 is the search limit. The reach isn't in version 4 and falls back to
    // a ray.
    const auto later = LoadedPoint<c_RuMnPrElemPointIntersect>(
        Record({PointStart(PointKind::Intersection, 4), reference, 1, reference, types, 1, 12.0}));
    EXPECT_EQ(later.direction.first.pointId, 2);
    EXPECT_EQ(later.reach, HitReach::Ray);
    EXPECT_EQ(later.searchLimit, 12);

    // The 9 marked with 1 isn't used and x comes out as 0, while the 6 marked with 0 becomes y.
    auto separate = LoadedPoint<c_RuMnPrElemPointSeparateXY>(
        Record({PointStart(PointKind::SeparateXY, 1), 1, 9.0, 0, 6.0}));
    separate.Calculate({});
    EXPECT_TRUE(LiesAt(separate, {0, 6}));

    auto conditional = LoadedPoint<c_RuMnPrElemPointIf>(
        Record({PointStart(PointKind::Conditional, 1), 1, 1, PointStart(PointKind::Fixed, 1), 0}));
    conditional.Calculate({});
    EXPECT_TRUE(LiesAt(conditional, {1.5, 2.5}));
}

TEST(ElementRecords, OlderElementsAreTheCommonRecordAlone) {
    const auto element = [](ElementKind kind, const std::string& type) {
        return Record({1, 1101, 0, Byte(0), int(kind), type, 0, 0, 0, 0});
    };
    for (const ElementKind kind : {ElementKind::FixedPolyline, ElementKind::Offset,
                                   ElementKind::ConstructionLine, ElementKind::Area, ElementKind::Block})
        for (const auto& [version, type] : {std::pair{66, Record({5})}, {68, Record({50, 5})}}) {
            // The file version decides how a type is read: in 66 it is the number 5 alone, in 68
            // an object id stands before it. Either way the element is found by the number 5.
            const LoadingScope loading(version);
            c_RuMnPrElementArray array;
            ASSERT_TRUE(LoadWhole(array, Record({Byte(1), Byte(0), 1, int(kind), element(kind, type)})));
            EXPECT_EQ(array.FindElement({nullptr, 5})->GetKind(), kind);
        }

    c_RuMnPrPovrsina area;
    EXPECT_TRUE(LoadWhole(area, Record({1, element(ElementKind::Area, Record({50, 5})), Byte(1)})));
    EXPECT_TRUE(area.IsClosedWithTerrain() && !area.IsClosedWithHumus());
}

TEST(ElementRecords, WhatIsUnknownFails) {
    // Enough bytes follow the unknown kinds 11 and 10 that a failure can't be put down to the end
    // of the record.
    const std::string more(64, '\0');
    c_RuMnPrElementArray elements;
    c_RuMnPrPointArray points;
    c_RuMnPrElemPointIf_ConditionArray conditions;
    c_RuMnPrElementCommandArray commands;
    EXPECT_FALSE(LoadWhole(elements, Record({Byte(1), Byte(0), 1, 11, more})));
    EXPECT_FALSE(LoadWhole(points, Record({1, 10, more})));
    EXPECT_FALSE(LoadWhole(conditions, Record({1, 0, more})));
    EXPECT_FALSE(LoadWhole(commands, Record({2, 0})));

    std::string nested = Record({1});
    // Each point is nested in the one before it. The record breaks off at the innermost, so it
    // fails in any case; what matters is that Load returns before its recursion uses up the stack.
    for (int i = 0; i < 100000; ++i) nested += Record({PointStart(PointKind::SeparateXY, 2), 1});
    EXPECT_FALSE(LoadWhole(points, nested));
}

TEST(ElementTypes, DefaultsHaveTheirNumbersAndNewOnesFollow) {
    c_RuMnPrElemTipMap types;
    types.InstallDefaultTypes(nullptr);
    const std::tuple<const char*, int, const char*, int> defaults[] = {
        {"Zemin", 1, "PR_Zemin", 3},
        {"TamponVmes", 7, "PR_TamponVmes", 4},
        {"Drenaza", 22, "PR_Drenaza", 3},
        {"__Opis_BlockOpis", 1001, "PR___Opis_BlockOpis", 0},
        {"__Opis_DimenzijaBrezinaDesno", 1028, "RUVI_KOTA_HOR", 0},
    };
    for (const auto& [name, number, layer, colour] : defaults) {
        // The names exist already, so the layer, the colour and the area type asked for here must
        // be ignored.
        const c_RuMnPrElemTip& type = *types.FindById(types.GetOrAddAreaType(name, "OTHER", 9));
        EXPECT_EQ(std::tuple(type.id.number, type.layer, type.colour), std::tuple(number, layer, colour));
        EXPECT_FALSE(type.IsAreaType());
    }
    EXPECT_FALSE(types.FindByName("zemin"));
    EXPECT_EQ(types.FindById(types.AddUserDescriptionType())->name, "__USER_OPIS_1029");
    // This type itself uses up the number 1030, and its name is the one that 1031 would give. The
    // next description therefore has to pass on to 1032.
    types.GetOrAddAreaType("__USER_OPIS_1031", "", 0);  // as from the file of another design object
    EXPECT_EQ(types.FindById(types.AddUserDescriptionType())->name, "__USER_OPIS_1032");

    // A name of 900 characters needs a length that doesn't fit in one byte.
    types.GetOrAddType(std::string(900, 'x'), "", 0);
    c_RuMnPrElemTipMap read;
    ASSERT_TRUE(LoadWhole(read, RecordOf(types)));
    EXPECT_EQ(RecordOf(read), RecordOf(types));
    EXPECT_TRUE(read.FindByName("__USER_OPIS_1031")->IsAreaType());
}

TEST(ElementTypes, OldMapKeepsTypesMadeWhileReadingAndGainsDescriptions) {
    c_RuMnPrElemTipMap types;
    types.InstallDefaultTypes(nullptr);
    // Types made while a file is read are numbered far above the stored ones, so that the two
    // can't collide. EARLY gets the first of these numbers plus one.
    types.SetLastNumber(c_RuMnPrElemTipMap::FirstNumberWhileReading);
    types.GetOrAddType("EARLY", "", 0);
    const auto type = [](int number, const char* name) {
        return Record({1, 50, number, Text(name), Text("L"), 2});
    };

    ASSERT_TRUE(
        LoadWhole(types, Record({5, 50, 2, Byte(0), type(3, "__Opis_GRT"), Byte(1), type(4, "Vkop"), 4})));
    EXPECT_EQ(types.FindByName("EARLY")->id.number, 0x7FFF0001);
    EXPECT_FALSE(types.FindByName("Zemin"));
    EXPECT_EQ(types.FindByName("__Opis_GRT")->id.number, 3);
    // The map's own numbers end at 4, yet the added descriptions start after 65535. Fifteen of
    // them take 65536 to 65550, which is then the last number; that of EARLY isn't counted.
    EXPECT_EQ(types.FindByName("__Opis_BlockOpis")->id.number, 65536);
    EXPECT_EQ(types.GetLastNumber(), 65535 + 15);

    c_RuMnPrPovrsinaTipMap_Obsolate obsolete;
    EXPECT_TRUE(LoadWhole(obsolete, Record({1, 1, type(1000, "Nasip"), 1001})));
}

TEST(ElementTypes, RemapGivesStoredNumbersToTheReceiver) {
    SectionSite design;
    const c_RuMnPrElemTipId received(&design.Object(), 1031),
        stranger(c_RuMnObjectRef(c_RuMnBaseObjectId(77)), 6);
    const std::string record = Record({1, 2, 77, 5, 77, 6});
    c_RuMnPrElemTipIdArray ids;
    {
        // The remap acts on what is loaded during its lifetime. The 5 becomes the received id,
        // while 6 has no entry and stays with object 77.
        const TypeNumberRemap remap({{5, received}});
        ASSERT_TRUE(LoadWhole(ids, record));
    }
    EXPECT_EQ(ids, (c_RuMnPrElemTipIdArray{received, stranger}));
    // Outside the block the same record gives the stored number again. It also replaces the
    // earlier contents instead of adding to them, since the first entry is now 5.
    ASSERT_TRUE(LoadWhole(ids, record));
    EXPECT_EQ(ids[0].number, 5);
}

}  // namespace

/*
 * Stores profiles, templates, descriptions and table rows and reads them back, as bare records and
 * as profile files. OldRecord writes earlier layouts field by field, and ReadsWhole demands that
 * loading them leaves no byte over. The file tests save three profiles that build on each other
 * and load them into a profile of another object, along with their types and references. Such a
 * file is also cut short and altered byte by byte: a load must then leave a message or give a
 * profile that can be calculated and drawn.
 */
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/WorkspaceTexts.h"
#include "model/records/RecordText.h"
#include "tests/DesignLanguage.h"
#include "tests/RecordOf.h"
#include "tests/xsection/TestProfile.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/descriptions/DimensionDescription.h"
#include "xsection/descriptions/TextDescription.h"
#include "xsection/elements/LabelElements.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/profile/TableRows.h"

#include <fstream>

namespace {

// Writes the records of earlier versions by hand.
struct OldRecord : RecordWriter {
    // The comma operator runs its operands from left to right, so the fields go out in the order
    // in which they stand here. The other helpers and the tests rely on this too.
    void Base(ObjectType type, std::uint32_t id) { UInt32(std::uint32_t(type)), UInt32(id), UInt8(0x10); }
    void EmptyList() { Int32(1), Int32(0); }
    void Elements(const std::vector<const c_RuMnPrElement*>& elements) {
        Int16(1);
        List(elements, [&](const c_RuMnPrElement* element) { Int32(0), element->Save(*this); });
    }
    // The leading flag says that a point follows. For an absent point a record holds the flag
    // false and nothing more.
    void StoredPoint(double x, double y) {
        Bool(true);
        c_RuMnPrPointArray::SavePoint(*this, c_RuMnPrElemPointFix(x, y));
    }
    void DescriptionBase(DescriptionKind kind) {
        Int32(1), Base(ObjectType::Description, 0), Int32(std::int32_t(kind));
    }
    // Up to the templates.
    void ProfileStart(int version, const SectionedRoute& object) {
        Int32(version), Base(ObjectType::Profile, 9012);
        if (version >= 2) object.GetId().Save(*this);
        Int32(0), UInt32(0);
    }
};

class ProfileRecord : public testing::Test {
protected:
    // A load can succeed and still stop early, so the reader must also have reached the end. This
    // shows up a field that was left unread.
    bool ReadsWhole(const OldRecord& record, c_RuMnBaseObject& object) {
        RecordReader in(record.Data());
        return object.Load(in) && in.Remaining() == 0;
    }

    SectionSite design;
    TestProfile source{design.Object()};
    // The triangle has the area 4 * 1 / 2 = 2, and the line below has the length 5, which tests
    // look for after reading. Both references point into source, which must keep these elements
    // while they are in use.
    const c_RuMnPrElement& area = source.Add("area", {{0, 0}, {4, 0}, {4, 1}});
    const c_RuMnPrElement& length = source.Add("length", {{0, 0}, {3, 4}});
};

TEST_F(ProfileRecord, KeepsOrTakesTheOwners) {
    source.SetName("Vkop č. 1");
    source.RemoveElement(source.Type("dropped"));
    source.Calculate(false);
    const std::string record = RecordOf(source);
    const SectionedRoute& other = design.AddObject("Druga");

    // The reading profile is made for another object than the one recorded. It stays there with
    // keepOwners and moves to the recorded one without. The owner's id is part of the record, so
    // just the second case writes the same bytes again.
    for (const bool keepOwners : {true, false}) {
        c_RuMnPrProfil read(&other);
        RecordReader in(record);
        ASSERT_TRUE(read.ReadRecord(in, keepOwners));
        EXPECT_EQ(read.GetDesignObject(), keepOwners ? &other : &design.Object());
        EXPECT_EQ(read.GetName(), "Vkop č. 1");
        EXPECT_EQ(RecordOf(read) == record, !keepOwners);
    }
}

TEST_F(ProfileRecord, RefusesANewerOneAndStaysAsItWas) {
    std::string record = RecordOf(source);
    // The record begins with its version, low byte first. Version 9 is still read in a test below;
    // 10 must be refused before anything in source is replaced.
    record[0] = 10;
    RecordReader in(record);
    EXPECT_FALSE(source.Load(in));
    EXPECT_EQ(source.GetFirstTmpl().GetElements().GetCount(), 2);
}

// Among these versions the object id and the name appear from 2 on, descriptions in 4 to 6, the
// closing list from 5 on, areas from 6 on and lengths in 8. The order of the writes is the layout,
// so moving one breaks the reading.
TEST_F(ProfileRecord, ReadsEveryOlderVersion) {
    for (int version = 1; version <= 8; ++version) {
        SCOPED_TRACE(version);
        const bool hasDescriptions = version >= 4 && version <= 6;
        OldRecord old;
        old.ProfileStart(version, design.Object());
        old.EmptyList(), old.Elements({});
        if (version >= 6) old.Elements({&area});
        if (version == 8) old.Elements({&length});
        if (version >= 2) WriteRecordText(old, "Stari");
        if (hasDescriptions) {
            old.Int32(1), old.Int32(1), old.Int32(6);
            old.Int32(1), old.DescriptionBase(DescriptionKind::Text), old.StoredPoint(2, 3);
            WriteRecordText(old, "Zid"), WriteRecordText(old, "");
            old.Real(0), old.Real(0.2), old.Int32(1), old.Int32(1);
        }
        if (version >= 5) old.EmptyList();

        c_RuMnPrProfil read;
        ASSERT_TRUE(ReadsWhole(old, read));
        // Version 1 stores no name, and the profile is then called after its id.
        EXPECT_EQ(read.GetName(), version == 1 ? "Pr 9012" : "Stari");
        read.Calculate(false);
        double value = 0;
        const auto* readArea = dynamic_cast<c_RuMnPrPovrsina*>(read.FindElement(area.GetElemTipId()));
        EXPECT_EQ(readArea && readArea->CalcArea(value) && value == 2, version >= 6);
        const auto* readLength = dynamic_cast<c_RuMnPrDolzina*>(read.FindElement(length.GetElemTipId()));
        EXPECT_EQ(readLength && readLength->CalcLength(value) && value == 5, version == 8);

        design.OpenNewDrawing();
        read.CreateDbEntities(GetGraphicalInterface(), {0, 0, 1, 1});
        ASSERT_EQ(design.All<AcDbText>().size(), hasDescriptions ? 1u : 0u);
        if (hasDescriptions) {
            EXPECT_EQ(design.Only<AcDbText>().alignmentPoint(), (AcGePoint3d{2, 3, 0}));
        }
    }
}

// Templates differ from profiles in what each version holds: areas have a list of their own in 2
// to 5, lengths in 4 and 5, descriptions in 3 and 4. Versions 1 and 6 are written alike here.
TEST_F(ProfileRecord, ReadsEveryOlderTemplate) {
    for (int version = 1; version <= 6; ++version) {
        SCOPED_TRACE(version);
        const bool hasAreas = version >= 2 && version <= 5, hasLengths = version == 4 || version == 5;
        OldRecord old;
        old.Int32(version), old.Base(ObjectType::Template, 9013), old.Elements({}), old.EmptyList();
        if (hasAreas) old.Elements({&area});
        if (hasLengths) old.Elements({&length});
        if (version == 3 || version == 4)
            old.Int32(1), old.Int32(1), old.Int32(6), c_RuMnPrOpisText().Save(old);

        c_RuMnPrProfilTmpl read;
        ASSERT_TRUE(ReadsWhole(old, read));
        EXPECT_EQ(dynamic_cast<c_RuMnPrPovrsina*>(read.FindElement(area.GetElemTipId())) != nullptr,
                  hasAreas);
        EXPECT_EQ(dynamic_cast<c_RuMnPrDolzina*>(read.FindElement(length.GetElemTipId())) != nullptr,
                  hasLengths);
    }
}

// The first template waits for the second. Its trimming shows that it was calculated in time.
TEST_F(ProfileRecord, SeveralTemplatesWaitForEachOther) {
    // An upright line at x = 2 from -1 to 4, standing on area, whose template comes later in the
    // record. The trim stops it at the bottom edge of area, which leaves 2, -1 to 2, 0.
    c_RuMnPrElement bank(source.Type("bank"));
    bank.AddPoint(StepFrom(source.Point("area", 1), 2, -1));
    bank.AddPoint(StepFrom(bank.GetLastPointReference(), 0, 5));
    bank.AddCommand(
        {{area.GetElemTipId()}, c_RuMnPrElementCommand::Kind::Trim, c_RuMnPrElementCommand::End::Last});
    c_RuMnPrElement orphan(source.Type("orphan"));
    // Its base is nowhere in the profile, so this template stays uncalculated, but it must not
    // hold up the other two.
    orphan.AddPoint(StepFrom(source.Point("missing", 1)));

    OldRecord record;
    record.ProfileStart(9, design.Object());
    record.Int32(1), record.Int32(3);
    for (const c_RuMnPrElement* element : std::vector<const c_RuMnPrElement*>{&bank, &area, &orphan})
        record.Int32(6), record.Base(ObjectType::Template, 0), record.Elements({element}), record.EmptyList();
    record.Elements({}), WriteRecordText(record, ""), record.EmptyList();
    c_RuMnPrProfil read;
    ASSERT_TRUE(ReadsWhole(record, read));

    read.Calculate(false);
    EXPECT_TRUE(RunsThrough(read, "bank", {{2, -1}, {2, 0}}));
    EXPECT_TRUE(read.GetTmpl(0)->IsCalculated());
    EXPECT_FALSE(read.GetTmpl(2)->IsCalculated());
}

// Old descriptions store their points themselves. LoadOld hands them to the holder in the order of
// reading: the elevation gives point 1, the slope 2 and 3, the dimension 4 and 5. The slope's
// second point is absent in the record and its reference stays empty.
TEST_F(ProfileRecord, OldDescriptionsHandTheirPointsToTheHolder) {
    const LoadingScope oldFile(67);
    OldRecord old;
    const auto block = [&](DescriptionKind kind) {
        old.Int32(1), old.DescriptionBase(kind), old.StoredPoint(1, 1), c_BlockDesc().Save(old);
    };
    block(DescriptionKind::Elevation);
    old.Int32(1), block(DescriptionKind::Slope), old.StoredPoint(2, 2), old.Bool(false), old.Int32(0);
    old.Int32(1), old.DescriptionBase(DescriptionKind::Dimension), old.Int32(0);
    old.StoredPoint(3, 0), old.StoredPoint(7, 0), old.Real(0), old.Real(2), old.Real(0);

    RecordReader in(old.Data());
    c_RuMnPrElement holder(source.Type("holder"));
    c_RuMnPrOpisBlockKota elevation;
    c_RuMnPrOpisBlockNaklon slope;
    // The three read on from the same reader, so their order must match the writes above. The &&
    // keeps that order and stops at the first failure.
    ASSERT_TRUE(elevation.LoadOld(in, holder) && slope.LoadOld(in, holder) &&
                c_RuMnPrOpisDimension().LoadOld(in, holder));
    EXPECT_EQ(in.Remaining(), 0u);
    EXPECT_EQ(holder.GetPointCount(), 5);
    EXPECT_EQ(elevation.GetVariant(), c_RuMnPrOpisBlockKota::Variant::RightAbove);
    EXPECT_EQ(slope.GetFirstPoint(), holder.GetPointReference(3));
    EXPECT_TRUE(slope.GetSecondPoint().IsEmpty());
}

TEST_F(ProfileRecord, TableRowsOfBothVersions) {
    OldRecord old;
    old.Int32(1), old.Int32(1);
    // The stored kind 2 is read as DistanceFromLeft. The three reals below are the heights of
    // value, title and row. An old row has no selection, and it is read as choosing by element
    // types.
    old.Int32(1), c_RuMnPrElemTipIdArray{source.Type("area")}.Save(old), old.Int32(2);
    WriteRecordText(old, "Teren"), old.Real(2.5), old.Real(3.5), old.Real(1.5);
    WriteRecordText(old, "SLOJ"), WriteRecordText(old, "ISO");
    c_RuMnPrTableVrsticaList rows, again;
    RecordReader in(old.Data());
    ASSERT_TRUE(rows.Load(in));
    // The copy keeps kind, heights and layer part, but gets a changed title and loses its text
    // style.
    rows.emplace_back().CopyFrom(c_RuMnPrTableVrstica(rows[0]));
    rows[1].selection = c_RuMnPrTableVrstica::Selection::Points;
    rows[1].points.SetFlag(5, 2, true);

    const std::string record = RecordOf(rows);
    RecordReader saved(record);
    ASSERT_TRUE(again.Load(saved));
    ASSERT_EQ(again.size(), 2u);
    for (const c_RuMnPrTableVrstica& row : again) {
        EXPECT_EQ(row.kind, c_RuMnPrTableVrstica::Kind::DistanceFromLeft);
        EXPECT_EQ(std::tie(row.valueHeight, row.titleHeight, row.rowHeight, row.layerPart),
                  std::tuple(2.5, 3.5, 1.5, "SLOJ"));
    }
    EXPECT_EQ(std::tie(again[0].title, again[0].textStyle), std::tuple("Teren", "ISO"));
    EXPECT_EQ(std::tie(again[1].title, again[1].textStyle), std::tuple("Copy of Teren", ""));
    EXPECT_EQ(again[0].selection, c_RuMnPrTableVrstica::Selection::ElementTypes);
    EXPECT_EQ(again[1].selection, c_RuMnPrTableVrstica::Selection::Points);
    EXPECT_TRUE(again[1].points.HasFlag(5, 2));
}

// Three profiles of one object build on each other: ditch at 6, 9 stands on bank at 5, 9, and that
// on edge at 3, 10. The receiver belongs to another object and has an element of its own, which
// shows whether a load replaced its content or left it alone.
class CharacteristicProfile : public testing::Test {
protected:
    // The saved profile refers to `middle`, and both to `base`.
    CharacteristicProfile() {
        base.Add("edge", {{3, 10}});
        middle.Add("bank").AddPoint(StepFrom(middle.Point("edge", 1), 2, -1));
        saved.Add("ditch").AddPoint(StepFrom(saved.Point("bank", 1), 1, 0));
        saved.SetName("Nasip");
        middle.AddReferencedProfil(base);
        saved.AddReferencedProfil(middle);
        saved.AddReferencedProfil(base);
        receiver.Add("before", {{1, 1}});
    }

    // The file stays at path afterwards, and some tests load it from there.
    std::string SavedBytes() {
        std::string bytes;
        EXPECT_TRUE(saved.SavePrp(path));
        ReadFile(path, bytes);
        return bytes;
    }
    // Overwrites whatever stands at path. The stream is a temporary and is closed at the end of
    // the statement, before LoadPrp opens the file.
    bool Load(c_RuMnPrProfil& into, std::string_view bytes) {
        std::ofstream(path, std::ios::binary) << bytes;
        return into.LoadPrp(path);
    }

    SectionSite design;
    DesignLanguage language;
    TemporaryFolder folder;
    const std::string path = folder / "nasip.prp";
    TestProfile base{design.Object()}, middle{design.Object()}, saved{design.Object()};
    SectionedRoute& other = design.AddObject("Druga");
    TestProfile receiver{other};
};

TEST_F(CharacteristicProfile, ComesIntoAnotherObjectWithItsTypesAndReferences) {
    saved.Calculate(true);
    // The receiving object already has a type of this name with its own layer. The arriving bank
    // must join it, and the layer OWN must stay.
    const c_RuMnPrElemTipId bank = other.GetPrElemTipMap().GetOrAddType("bank", "OWN", 1);
    other.GetPrElemTipMap().GetOrAddType("unrelated", "OWN", 1);
    const c_RuMnBaseObjectId id = receiver.GetId();
    const std::string bytes = SavedBytes();
    // The file starts with the length of its mark, octal 22 = 18, low byte first. The mark
    // follows, and the version stands behind it at 4 + 18 = 22.
    EXPECT_EQ(bytes.substr(0, 30), std::string("\22\0\0\0RUVI PRPROFIL File\1\0\0\0\3\0\0\0", 30));
    ASSERT_TRUE(receiver.LoadPrp(path));

    EXPECT_EQ(receiver.GetId(), id);
    EXPECT_EQ(receiver.GetName(), "Nasip");
    EXPECT_EQ(receiver.GetDesignObject(), &other);
    const c_RuMnPrProfilArray& arrived = other.GetPrProfilArray();
    // Copies of middle and base join the other object. base is referred to twice but arrives once,
    // and the copy of middle refers to the copy of base. The originals keep their ids.
    ASSERT_EQ(arrived.size(), 2u);
    EXPECT_EQ(receiver.GetReferencedProfil(0), arrived[0].get());
    EXPECT_EQ(arrived[0]->GetReferencedProfil(0), arrived[1].get());
    EXPECT_EQ(FindObject(middle.GetId()), &middle);

    receiver.Calculate(true);
    EXPECT_TRUE(RunsThrough(receiver, "ditch", {{6, 9}}));
    EXPECT_FALSE(receiver.FindElementByName("before"));
    EXPECT_EQ(receiver.FindElement(bank)->GetElemTip()->layer, "OWN");
    const c_RuMnPrElement* ditch = receiver.FindTmplElement(receiver.Type("ditch"));
    EXPECT_EQ(ditch->GetElemTip(), other.GetPrElemTipMap().FindByName("ditch"));
    EXPECT_EQ(ditch->GetOwnerProfile(), &receiver);
    EXPECT_TRUE(receiver.FindTmpl(ditch->GetTemplate().GetId()));
}

TEST_F(CharacteristicProfile, AReferenceThatWasDeadNamesNoStranger) {
    RecordWriter record;
    {
        TestProfile gone(design.Object());
        saved.AddReferencedProfil(gone);
        gone.Save(record);
    }
    SavedBytes();
    c_RuMnPrProfil stranger;  // takes the id that the file names
    RecordReader in(record.Data());
    // gone has been destroyed, and its record gives stranger the same id. That id is thus in use
    // again when the file is loaded, yet the reference must be dropped, which leaves middle and
    // base.
    ASSERT_TRUE(stranger.Load(in));

    ASSERT_TRUE(receiver.LoadPrp(path));
    EXPECT_EQ(receiver.GetReferencedProfilCount(), 2);
}

TEST_F(CharacteristicProfile, SaysWhyItFails) {
    std::string newer = SavedBytes();
    newer[22] = 2;
    EXPECT_FALSE(Load(receiver, newer));
    // Longer than the 22 bytes of length and mark, so it is refused for its content and not for
    // its size.
    EXPECT_FALSE(Load(receiver, "Something else, and long enough"));
    EXPECT_FALSE(receiver.LoadPrp("/nowhere/a.prp"));
    EXPECT_FALSE(saved.SavePrp("/nowhere/a.prp"));
    const std::vector<std::string> expected{LoadRuviString(WorkspaceText::NewerVersion), LoadRuviString(159),
                                            LoadRuviString(36) + "\n/nowhere/a.prp", LoadRuviString(36)};
    // Four failures leave five messages. The first four are compared in order, and of the fifth
    // just the presence is checked.
    ASSERT_EQ(design.Messages().size(), expected.size() + 1);
    EXPECT_TRUE(std::equal(expected.begin(), expected.end(), design.Messages().begin()));
    EXPECT_TRUE(receiver.FindTmplElement(receiver.Type("before")));
}

TEST_F(CharacteristicProfile, IsNotSavedOverAnotherKindOfFile) {
    const std::string workspace = "RUVI Workspace File";
    SaveFile(path, workspace);
    EXPECT_FALSE(saved.SavePrp(path));
    EXPECT_EQ(ContentOf(path), workspace);
}

TEST_F(CharacteristicProfile, CutAtAnyLengthChangesNothing) {
    const std::string bytes = SavedBytes();
    // The type map belongs to the comparison, because a load that fails late could already have
    // added types to the object.
    const std::string before = RecordOf(receiver) + RecordOf(other.GetPrElemTipMap());
    for (std::size_t size = 0; size < bytes.size(); ++size) {
        ASSERT_FALSE(Load(receiver, bytes.substr(0, size))) << size;
        // By now size + 1 loads have failed, so at least that many messages must be there.
        ASSERT_GT(design.Messages().size(), size);
    }
    EXPECT_EQ(RecordOf(receiver) + RecordOf(other.GetPrElemTipMap()), before);
    EXPECT_TRUE(other.GetPrProfilArray().empty());
}

// The time grows with the square of the file's length, so it holds each kind of record about once.
TEST_F(CharacteristicProfile, WithAnyByteChangedGivesAMessageOrASectionThatCanBeDrawn) {
    for (TestProfile* profile : {&base, &middle, &saved}) profile->Reset();
    middle.AddReferencedProfil(base);
    saved.AddReferencedProfil(middle);
    base.AddVertical("axis", 1);
    saved.Add<c_RuMnPrPovrsina>("fill", {{0, 0}, {4, 0}, {4, 1}});
    c_RuMnPrElement& cut = saved.Add("cut", {{4, 5}});
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    // From 4, 5 the direction -3.5, -5 leads to the bottom of fill at 0.5, 0. The trim at the axis
    // x = 1 then moves the start of cut to the height 5 - 5 * 3 / 3.5 = 5 / 7.
    alternatives.emplace_back(
        std::make_unique<c_RuMnPrElemPointIntersect>(saved.Point("cut", 1), -3.5, -5, saved.Type("fill")));
    cut.AddPoint(std::make_unique<c_RuMnPrElemPointIf>(alternatives));
    cut.AddCommand({{saved.Type("axis")}, c_RuMnPrElementCommand::Kind::Trim});
    auto dimension = std::make_unique<c_RuMnPrOpisDimension>();
    dimension->SetPointsDimension({}, saved.Point("width", 1), {}, {0, 1, 0}, {});
    auto height = std::make_unique<c_RuMnPrOpisBlockKota>();
    height->SetInsertPoint(saved.Point("height", 1));
    saved.AddElement(std::make_unique<c_RuMnPrElementOpis>(saved.Type("width"), std::move(dimension)));
    saved.AddElement(std::make_unique<c_RuMnPrElementOpis>(saved.Type("height"), std::move(height)));
    saved.FindTmplElement(saved.Type("width"))->AddPoint(StepFrom(saved.Point("fill", 2)));
    saved.FindTmplElement(saved.Type("height"))->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(3, 10));
    other.SetRisiPovrsine(true);

    const std::string bytes = SavedBytes();
    ASSERT_TRUE(receiver.LoadPrp(path));
    receiver.Calculate(true);
    ASSERT_TRUE(RunsThrough(receiver, "cut", {{1, 5.0 / 7}, {0.5, 0}}));

    // Only the header needs the way through a file.
    constexpr std::size_t HeaderSize = 22;
    for (std::size_t at = 0; at < bytes.size(); ++at) {
        // The first change flips all bits, which makes a small count huge. The second gives a
        // close neighbour, such as the next kind or version.
        for (const char changed : {char(bytes[at] ^ 0xFF), char(bytes[at] + 1)}) {
            std::string damaged = bytes;
            damaged[at] = changed;
            RecordReader body(std::string_view(damaged).substr(HeaderSize));
            const std::size_t messages = design.Messages().size();
            // A refusal must have left a new message. An accepted profile has no expected shape;
            // it is enough that calculating and drawing it come to an end.
            if (!(at < HeaderSize ? Load(receiver, damaged) : receiver.ReadPrpBody(body))) {
                ASSERT_GT(design.Messages().size(), messages) << at;
                continue;
            }
            receiver.Calculate(true);
            receiver.CreateDbEntities(GetGraphicalInterface(), {0, 0, 1, 1});
            // Profiles that arrived with an accepted file stay in the object, and without this
            // they would pile up over the turns.
            const_cast<c_RuMnPrProfilArray&>(other.GetPrProfilArray()).clear();
        }
    }
}

}  // namespace

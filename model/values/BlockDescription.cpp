/*
 * Puts label and symbol blocks into the current drawing, and reads and writes their descriptions.
 * Both insertions pass through one helper, which gets the block's definition first and then works
 * out layer, rotation and scale. A definition is sought by name and, for a user's own file, by a
 * mark in the extended data of the block record. When the search fails, the file is imported under
 * a free name and given that mark, which later searches compare. Loading follows the version of
 * the file being read; what an older file lacks keeps the value it had.
 */
#include "model/values/BlockDescription.h"

#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/DesignResources.h"
#include "model/records/FileVersion.h"
#include "model/records/RecordList.h"
#include "model/records/RecordText.h"
#include "platform/database/Database.h"
#include "platform/os/Files.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <numbers>

namespace {

constexpr int NoColourOfItsOwn = -1;
// The mark hangs on the block record under this name. With another name, blocks already marked in
// saved drawings would count as unmarked and be taken whatever they hold.
constexpr std::string_view BlockFile = "RuviBlockFile";
// Group codes of extended data: 1001 opens the part of one application, 1000 is a string.
enum GroupCode { ApplicationName = 1001, Text = 1000 };

// Of a file's content; none for a file that is gone. A label is drawn many times between two changes of its
// file.
std::optional<std::size_t> HashOfFile(const std::string& path) {
    struct Read {
        std::filesystem::file_time_type time;
        std::size_t hash = 0;
    };
    // Lives as long as the program, with one entry for each path. The file's time decides whether
    // its content is read again.
    static std::map<std::string, Read> known;
    std::error_code error;
    // With an error code the call doesn't throw, so a file that is gone becomes an empty result.
    const auto time = std::filesystem::last_write_time(path, error);
    if (error) return std::nullopt;
    if (const auto read = known.find(path); read != known.end() && read->second.time == time)
        return read->second.hash;
    std::string content;
    if (ReadFile(path, content) != FileCause::None) return std::nullopt;
    const std::size_t hash = std::hash<std::string>()(content);
    known[path] = {time, hash};
    return hash;
}

// How the user's own file, which has a whole path, is known again: by its name for the block and by what it
// holds. Empty for one of the program's own drawings, and for a file that is gone.
ResultBuffer MarkOf(const c_BlockDesc& desc) {
    if (!std::filesystem::path(desc.fileName).is_absolute()) return {};
    const std::optional<std::size_t> hash = HashOfFile(desc.fileName);
    if (!hash) return {};
    // The name here is the one wanted, not the one the block gets: a definition stored as
    // "Arrow-2" still carries "Arrow" in its mark.
    return ResultBuffer()
        .add(ApplicationName, BlockFile)
        .add(Text, desc.blockName)
        .add(Text, std::to_string(*hash));
}

// Empty both for a block without a mark and for a record that can't be opened.
ResultBuffer ReadMark(const AcDbObjectId& block) {
    const Opened<AcDbBlockTableRecord> record(block);
    return record ? record->xData(BlockFile) : ResultBuffer();
}

// Null where the drawing has none that was made of such a file. One without a mark is taken as it is.
AcDbObjectId FindBlock(const std::string& name, const ResultBuffer& mark) {
    AcDbObjectId block;
    // An empty mark means that the name alone decides. The numbered copies are looked at only
    // where the plain name is taken, since an import uses that name first.
    if (!GetGraphicalInterface().GetBlockId(name, block) || mark.empty()) return block;
    if (const ResultBuffer known = ReadMark(block); known.empty() || known == mark) return block;
    // The plain name belongs to other content here. The number a copy got can't be told from the
    // description, so all blocks are compared by their marks.
    const AcDbObjectIdArray blocks = GetCurrentDatabase()->blocks().ids();
    const auto same =
        std::ranges::find_if(blocks, [&](const AcDbObjectId& other) { return ReadMark(other) == mark; });
    return same == blocks.end() ? AcDbObjectId() : *same;
}

// With "Arrow" and "Arrow-2" in the drawing, "Arrow" gives "Arrow-3"; a name that is free comes
// back unchanged.
std::string FreeName(const std::string& wanted) {
    std::string name = wanted;
    for (int number = 2; GetGraphicalInterface().BlockExists(name); ++number)
        name = wanted + "-" + std::to_string(number);
    return name;
}

AcDbObjectId InsertOnLayer(const c_BlockDesc& desc, const std::string& layer, int layerColour,
                           const AcGePoint3d& position, double drawingScale, double direction,
                           const std::vector<std::string>& tags, const std::vector<std::string>& values,
                           const ResultBuffer& xdata) {
    // Comes before the layer, so that a block that can't be had leaves no empty layer behind.
    const AcDbObjectId block = desc.FindOrImportBlock();
    if (block.isNull()) return {};
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    drawing.EnsureLayer(layer, layerColour);
    AcDbObjectId id;
    drawing.InsertBlockRefWithAttributes(block, id, position, desc.GetRotation(direction),
                                         desc.GetScale(drawingScale), layer, tags, values, xdata,
                                         NoColourOfItsOwn);
    return id;
}

}  // namespace

c_BlockAttributeDesc::c_BlockAttributeDesc(DataType kind, std::string tag, std::string prompt,
                                           std::string value)
    : kind(kind), tag(std::move(tag)), prompt(std::move(prompt)), value(std::move(value)) {}

bool c_BlockAttributeDesc::Save(RecordWriter& out) const {
    out.UInt32(static_cast<std::uint32_t>(kind));
    WriteRecordText(out, tag);
    WriteRecordText(out, prompt);
    WriteRecordText(out, value);
    return true;
}

bool c_BlockAttributeDesc::Load(RecordReader& in) {
    // A number without an enumerator is kept as it is, and saved again unchanged.
    kind = static_cast<DataType>(in.UInt32());
    // Older files have one more number here. It is read and dropped, or the texts after it would
    // be read from the wrong place.
    if (!LoadingHas(FileVersion::BlockScales)) in.UInt32();
    tag = ReadRecordText(in);
    prompt = ReadRecordText(in);
    value = ReadRecordText(in);
    return in.Ok();
}

bool c_BlockAttributeDescList::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_BlockAttributeDescList::Load(RecordReader& in) {
    return LoadRecords(in, *this);
}

// With scale 0.5 and reference scale 1000, a drawing of 1 : 500 gives 500 * 0.5 / 1000 = 0.25 and
// one of 1 : 2000 gives 1. The test for 0 also keeps the division defined.
double c_BlockDesc::GetScale(double drawingScale) const {
    return drawingScale == 0 || referenceScale == 0 ? scale : drawingScale * scale / referenceScale;
}

// The angle is in degrees, the direction and the result in radians. An angle of 90 with a
// direction of pi / 2 gives pi in the mode FromDirection, and pi / 2 in the other.
double c_BlockDesc::GetRotation(double direction) const {
    return angle * std::numbers::pi / 180 + (angleMode == BlockAngleMode::FromDirection ? direction : 0);
}

void c_BlockDesc::GetAttributeTags(std::vector<std::string>& tags) const {
    for (const c_BlockAttributeDesc& attribute : attributes) tags.push_back(attribute.tag);
}

// Runs over the attributes in the same order as GetAttributeTags, so tag and value belong together
// by position. The default text of an attribute isn't used here.
std::vector<std::string> c_BlockDesc::GetAttributeValues(const AttributeTextSource& source) const {
    std::vector<std::string> values;
    for (const c_BlockAttributeDesc& attribute : attributes) values.push_back(source(attribute.kind));
    return values;
}

// Where the user has changed his file, or has several of one name, each gets a block of its own.
AcDbObjectId c_BlockDesc::FindOrImportBlock() const {
    // For a user's file that is gone the mark is empty, and a block of the right name is then
    // taken without comparing content.
    const ResultBuffer mark = MarkOf(*this);
    if (const AcDbObjectId known = FindBlock(blockName, mark)) return known;
    AcDbObjectId block;
    // The name may be taken by a block of other content, hence FreeName. If the import fails, the
    // empty mark makes the last search accept a block of the plain name, whatever its own mark.
    if (!GetGraphicalInterface().ImportBlockFromDwg(MakePathInModuleDir(fileName), FreeName(blockName), block,
                                                    false, nullptr))
        return FindBlock(blockName, {});
    // The program's own drawings stay unmarked, so they are found again by name alone.
    if (const Opened<AcDbBlockTableRecord> record{block, OpenMode::Write}; record && !mark.empty())
        record->setXData(mark);
    return block;
}

AcDbObjectId c_BlockDesc::Insert(const AcGePoint3d& position, double drawingScale, double direction,
                                 std::string_view layerPrefix, const std::vector<std::string>& tags,
                                 const std::vector<std::string>& values, const ResultBuffer& xdata) const {
    return InsertOnLayer(*this, std::string(layerPrefix) + layer, Colour::White, position, drawingScale,
                         direction, tags, values, xdata);
}

AcDbObjectId c_BlockDesc::InsertForObject(const AttributeTextSource& source, const AcGePoint3d& position,
                                          std::string_view layerPrefix, double drawingScale, double direction,
                                          const ResultBuffer& xdata) const {
    std::vector<std::string> tags;
    GetAttributeTags(tags);
    return InsertOnLayer(*this, std::string(layerPrefix) + layer, Colour::Yellow, position, drawingScale,
                         direction, tags, GetAttributeValues(source), xdata);
}

// The order of the fields is the file format. Load must read them in the same order, and a new
// field needs a version test there.
bool c_BlockDesc::Save(RecordWriter& out) const {
    WriteRecordText(out, blockName);
    WriteRecordText(out, fileName);
    out.Real(angle);
    out.UInt32(static_cast<std::uint32_t>(angleMode));
    out.Real(scale);
    out.Real(referenceScale);
    WriteRecordText(out, layer);
    return attributes.Save(out);
}

bool c_BlockDesc::Load(RecordReader& in) {
    blockName = ReadRecordText(in);
    if (LoadingHas(FileVersion::BlockFileNames)) fileName = ReadRecordText(in);
    angle = in.Real();
    // GetRotation treats a number other than FromDirection as a fixed angle.
    angleMode = static_cast<BlockAngleMode>(in.UInt32());
    // Without them a newly made description keeps 0.5 and 1000.
    if (LoadingHas(FileVersion::BlockScales)) {
        scale = in.Real();
        referenceScale = in.Real();
    }
    layer = ReadRecordText(in);
    return attributes.Load(in);
}

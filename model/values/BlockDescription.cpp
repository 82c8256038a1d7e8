#include "model/values/BlockDescription.h"

#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/DesignResources.h"
#include "model/records/FileVersion.h"
#include "model/records/RecordList.h"
#include "model/records/RecordText.h"

#include <numbers>

namespace {

constexpr int NoColourOfItsOwn = -1;

AcDbObjectId InsertOnLayer(const c_BlockDesc& desc, const std::string& layer, int layerColour,
                           const AcGePoint3d& position, double drawingScale, double direction,
                           const std::vector<std::string>& tags, const std::vector<std::string>& values,
                           const ResultBuffer& xdata) {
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
    kind = static_cast<DataType>(in.UInt32());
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

double c_BlockDesc::GetScale(double drawingScale) const {
    return drawingScale == 0 || referenceScale == 0 ? scale : drawingScale * scale / referenceScale;
}

double c_BlockDesc::GetRotation(double direction) const {
    return angle * std::numbers::pi / 180 + (angleMode == BlockAngleMode::FromDirection ? direction : 0);
}

void c_BlockDesc::GetAttributeTags(std::vector<std::string>& tags) const {
    for (const c_BlockAttributeDesc& attribute : attributes) tags.push_back(attribute.tag);
}

std::vector<std::string> c_BlockDesc::GetAttributeValues(const AttributeTextSource& source) const {
    std::vector<std::string> values;
    for (const c_BlockAttributeDesc& attribute : attributes) values.push_back(source(attribute.kind));
    return values;
}

AcDbObjectId c_BlockDesc::FindOrImportBlock() const {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    AcDbObjectId block;
    const bool found =
        drawing.GetBlockId(blockName, block) ||
        drawing.ImportBlockFromDwg(MakePathInModuleDir(fileName), blockName, block, false, nullptr);
    return found ? block : AcDbObjectId();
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
    angleMode = static_cast<BlockAngleMode>(in.UInt32());
    if (LoadingHas(FileVersion::BlockScales)) {
        scale = in.Real();
        referenceScale = in.Real();
    }
    layer = ReadRecordText(in);
    return attributes.Load(in);
}

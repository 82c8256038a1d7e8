/*
 * Builds, reads and writes labels for places along an axis, and supplies the values that their
 * blocks' attributes show. The station is asked of the position definition each time, so it
 * follows the alignment. Save writes one layout, while Load asks LoadingHas which fields the file
 * has; both must go through the fields in the same order.
 */
#include "alignment/route/BlockObject.h"

#include "model/records/ModelFile.h"
#include "model/records/RecordList.h"
#include "model/records/RecordText.h"
#include "model/values/Units.h"

namespace {

constexpr std::string_view Magic = "RUVI BlockObject File";

// One name serves for block, file and layer: "OpisOs" gives the block OpisOs from OpisOs.dwg on
// the layer OpisOs.
c_BlockDesc UsualBlock(const std::string& name, double angle, BlockAngleMode angleMode) {
    return {.blockName = name,
            .fileName = name + ".dwg",
            .angle = angle,
            .angleMode = angleMode,
            .layer = name,
            .attributes = {c_BlockAttributeDesc(DataType::Station, "STAC"),
                           c_BlockAttributeDesc(DataType::Name, "OPIS")},
            .scale = 1};
}

void ReadUnlessEmpty(RecordReader& in, std::string& text) {
    if (std::string read = ReadRecordText(in); !read.empty()) text = std::move(read);
}

bool ReadBlock(RecordReader& in, bool& isDrawn, c_BlockDesc& block) {
    // Files from before the switches hold no flag here, so none may be read, and the block counts
    // as drawn.
    isDrawn = !LoadingHas(FileVersion::BlockObjectSwitches) || in.Bool();
    block = {};
    return block.Load(in);
}

}  // namespace

c_RuMnBlockObject::c_RuMnBlockObject(const c_RuMnAlignment* alignment, double stac, std::string_view name,
                                     std::string_view opis)
    : m_position(alignment, stac, true),
      m_name(name),
      m_opis(opis),
      m_blockOs(UsualBlock("OpisOs", 0, BlockAngleMode::FromDirection)),
      m_blockVp(UsualBlock("OpisVp", 180, BlockAngleMode::Fixed)) {}

bool c_RuMnBlockObject::GetStac(double& stac) const {
    // A place beyond the alignment's ends still has a station, say 1250 on an axis that ends at
    // 1200, so HasStac alone isn't enough.
    if (!m_position.IsValid() || !m_position.HasStac()) return false;
    stac = m_position.GetStac();
    return true;
}

void c_RuMnBlockObject::GetAttributeTypes(c_DataDescArray& types) {
    types.insert(types.end(), {DataType::Name, DataType::Description, DataType::Station,
                               DataType::GradeLineHeight, DataType::TerrainHeight});
}

bool c_RuMnBlockObject::GetValue(DataType type, c_RuMnDataVal& value) const {
    switch (type) {
        case DataType::Name:
            value.SetString(m_name);
            return true;
        case DataType::Description:
            value.SetString(m_opis);
            return true;
        case DataType::Station:
            if (double stac = 0; GetStac(stac))
                value.SetDouble(stac);
            else
                value.Clear();
            return true;
        case DataType::GradeLineHeight:
        case DataType::TerrainHeight:
            return true;
        default:
            return false;
    }
}

void c_RuMnBlockObject::GetValueText(DataType type, std::string& text, const c_RuMnUnits& units) const {
    // For the heights a fresh value is formatted, since GetValue accepts these types without
    // setting it.
    if (c_RuMnDataVal value; GetValue(type, value)) text = units.FormatByDataType(type, value);
}

bool c_RuMnBlockObject::Save(RecordWriter& out) const {
    WriteRecordText(out, m_name);
    WriteRecordText(out, m_opis);
    if (!m_position.Save(out)) return false;
    out.Bool(drawnInPlan);
    if (!m_blockOs.Save(out)) return false;
    out.Bool(drawnInProfile);
    return m_blockVp.Save(out);
}

bool c_RuMnBlockObject::Load(RecordReader& in) {
    if (LoadingHas(FileVersion::BlockObjectTexts)) {
        ReadUnlessEmpty(in, m_name);
        ReadUnlessEmpty(in, m_opis);
    }
    // Stops at the first part that fails, with the earlier parts already replaced. LoadFromFile
    // reads into a copy for that reason.
    return m_position.Load(in) && ReadBlock(in, drawnInPlan, m_blockOs) &&
           ReadBlock(in, drawnInProfile, m_blockVp);
}

bool c_RuMnBlockObject::SaveToFile(std::string_view path) const {
    const auto save = [this](RecordWriter& out) { return Save(out); };
    return SaveModelFile(path, Magic, save) == FileCause::None;
}

bool c_RuMnBlockObject::LoadFromFile(std::string_view path) {
    std::string content;
    if (ReadFile(path, content) != FileCause::None) return false;
    RecordReader in(content);
    const std::optional<std::uint32_t> version = ReadModelFileHeader(in, Magic);
    if (!version || *version > GetCurrentFileVersion()) return false;

    // LoadingHas goes by this version, so the scope has to stand before Load and outlive it.
    const LoadingScope loading(*version);
    // A copy and not an empty label, because Load keeps the name and description it finds when the
    // file's are empty.
    c_RuMnBlockObject read = *this;
    if (!read.Load(in)) return false;
    // The id in the file is one of the workspace in which the file was written.
    if (const c_RuMnAlignment* alignment = m_position.GetAlignment()) {
        read.m_position.SetAlignment(alignment);
        // An evaluation on the file's alignment doesn't hold for this one, so the next question
        // evaluates again.
        read.m_position.SetUpToDate(false);
    }
    *this = std::move(read);
    return true;
}

bool c_RuMnBlockObjectsList::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

// Labels already in the list stay: the same record read twice gives each label twice.
bool c_RuMnBlockObjectsList::Load(RecordReader& in) {
    return AppendRecords(in, *this);
}

#pragma once

#include "model/values/DataType.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class AcDbObjectId;
class ResultBuffer;
struct AcGePoint3d;

// An attribute of a block, and which datum it shows.
struct c_BlockAttributeDesc {
    c_BlockAttributeDesc() = default;
    explicit c_BlockAttributeDesc(DataType kind, std::string tag = "SprAttr", std::string prompt = {},
                                  std::string value = {});

    bool operator==(const c_BlockAttributeDesc&) const = default;
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    DataType kind = DataType::None;
    std::string tag;
    std::string prompt;
    std::string value;  // the default text
};

class c_BlockAttributeDescList : public std::vector<c_BlockAttributeDesc> {
public:
    using vector::vector;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

enum class BlockAngleMode : std::uint32_t {
    Fixed = 0,
    FromDirection = 1,  // the angle is added to the direction that is given at insertion
};

// Gives the text that an attribute of that kind shows; empty when there is no such datum.
using AttributeTextSource = std::function<std::string(DataType kind)>;

// Says which block to insert for a label or symbol, and how. Drawing scales are the numbers after "1 :",
// directions radians.
struct c_BlockDesc {
    // What the block is inserted with; `scale` itself when the drawing scale or the reference scale is 0.
    double GetScale(double drawingScale) const;
    double GetRotation(double direction) const;
    // Appends them, in order.
    void GetAttributeTags(std::vector<std::string>& tags) const;
    // One for each tag.
    std::vector<std::string> GetAttributeValues(const AttributeTextSource& source) const;

    // The block's definition in the current drawing, which gets it from the file when it lacks it. Null when
    // that fails too.
    AcDbObjectId FindOrImportBlock() const;

    // Both insert a reference on the layer layerPrefix + layer, and give its id. Null, and nothing said, when
    // the block can't be had. Insert fills the attributes that `tags` names, InsertForObject those of this
    // description.
    AcDbObjectId Insert(const AcGePoint3d& position, double drawingScale, double direction,
                        std::string_view layerPrefix, const std::vector<std::string>& tags,
                        const std::vector<std::string>& values, const ResultBuffer& xdata) const;
    AcDbObjectId InsertForObject(const AttributeTextSource& source, const AcGePoint3d& position,
                                 std::string_view layerPrefix, double drawingScale, double direction,
                                 const ResultBuffer& xdata) const;

    bool operator==(const c_BlockDesc&) const = default;
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    std::string blockName{};
    std::string fileName{};  // without a folder: one of the program's own drawings
    double angle = 0;        // degrees
    BlockAngleMode angleMode = BlockAngleMode::Fixed;
    std::string layer = "0";
    c_BlockAttributeDescList attributes{};
    double scale = 0.5;  // in a drawing of the reference scale
    double referenceScale = 1000;
};

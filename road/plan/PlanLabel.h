#pragma once

#include "host/geometry/Point2d.h"
#include "model/values/BlockDescription.h"
#include "platform/database/objects/Object.h"
#include "road/drawing/LabelCaptions.h"
#include "road/plan/LabelPlaces.h"

#include <optional>

class AcDbBlockReference;
class c_RuMnDesignObject;
enum class Setting : std::uint32_t;

// However a label is turned, its texts are read from below or from the right: one that would stand on its
// head is turned over where it stands. A block with an attribute definition "PIVOT" is a card, whose texts
// turn together about that place. A block with fixed texts is left as it is drawn.
class ReadableTexts {
public:
    explicit ReadableTexts(const AcDbObjectId& block = {});

    void TurnIn(AcDbBlockReference& label) const;

private:
    bool m_hasFixedTexts = false;
    std::optional<AcGePoint2d> m_pivot;
};

// Turns a label about its point, counter-clockwise.
void TurnLabel(AcDbBlockReference& label, double by);

// A block that labels the plan, looked up once for all its insertions. Its texts are readable.
class PlanLabel {
public:
    using Texts = std::vector<std::string>;

    // Imports the block if the drawing lacks it, and makes the layer. The description, which may be null,
    // outlives the label.
    PlanLabel(const c_RuMnDesignObject& object, const c_BlockDesc* description, std::string layer,
              int layerColour);
    PlanLabel(const c_RuMnDesignObject& object, Setting block, std::string layer, int layerColour);

    // False without a description, and when the block can't be had.
    explicit operator bool() const { return bool(m_block); }
    bool HasFailed() const { return m_description && !m_block; }
    const c_BlockDesc& GetDescription() const { return *m_description; }

    // For the description's attributes, in order.
    Texts GetValues(const AttributeTextSource& source) const {
        return m_description->GetAttributeValues(source);
    }

    // The values belong to the tags. Null when it fails.
    AcDbObjectId Insert(const c_Point2d& point, double rotation, Texts values, ResultBuffer link = {}) const;

    // At first these are what the description and the plan's scale say, and the colour is the layer's.
    Texts tags;
    double scale = 1;
    std::optional<int> colour;
    LabelRank rank = LabelRank::None;  // its texts stay in their place

private:
    const c_BlockDesc* m_description;
    std::string m_layer;
    AcDbObjectId m_block;
    ReadableTexts m_readable;
    LabelCaptions m_captions;
};

/*
 * Places blocks with attributes as labels in the plan and keeps their texts legible at any
 * rotation. Constructing a PlanLabel finds the block, makes the layer and scans the block's
 * definition for a pivot and fixed texts. Insert reuses these results: it fills in the values,
 * places a reference and then turns its attributes where needed. TurnLabel rotates a label that is
 * already drawn and ends with the same readability step, after a new scan of its block.
 */
#include "road/plan/PlanLabel.h"

#include "design/objects/DesignObject.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Blocks.h"

#include <numbers>

namespace {

constexpr std::string_view PivotTag = "PIVOT";

// Straight up is read from the right, straight down isn't.
bool StandsOnItsHead(const AcDbText& text) {
    constexpr double Noise = 1e-9;
    // The small shift settles both vertical cases: at pi/2 the cosine is about +1e-9 and the text
    // stays, at 3pi/2 it is about -1e-9 and the text is turned over.
    return std::cos(text.rotation() - Noise) < 0;
}

void TurnOver(AcDbText& text, const AcGePoint2d& pivot) {
    // A half turn takes p to -p, so an offset of twice the pivot gives 2 * pivot - p: about (10,
    // 5), the point (12, 5) goes to (8, 5).
    text.transformBy(AcGeMatrix2d::placement({2 * pivot.x, 2 * pivot.y}, std::numbers::pi, 1, 1));
}

// The text covers the same place afterwards, and grows towards the same side when it is edited.
void TurnOverInPlace(AcDbText& text) {
    using enum TextHorizontal;
    const TextHorizontal horizontal = text.horizontalMode();
    const TextVertical vertical = text.verticalMode();
    if (horizontal != Left && horizontal != Centre && horizontal != Right) return;

    const bool hasAlignment = horizontal != Left || vertical != TextVertical::Baseline;
    const AcGePoint3d anchor = hasAlignment ? text.alignmentPoint() : text.position();
    // Turning reverses which way is up, so the anchor moves to the opposite edge. A baseline text
    // of height 2 at (0, 0), rotated by pi, covers y from -2 to 0; its new anchor is (0, -2), from
    // where it rises to 0 again.
    const double rise = text.height() * (vertical == TextVertical::Top      ? -1
                                         : vertical == TextVertical::Middle ? 0
                                                                            : 1);
    const AcGePoint3d turned =
        anchor + AcGeVector3d{-rise * std::sin(text.rotation()), rise * std::cos(text.rotation()), 0};
    text.setRotation(text.rotation() - std::numbers::pi);
    text.setAlignment(horizontal == Centre ? Centre : horizontal == Left ? Right : Left, vertical);
    text.setPosition(turned);
    // Both points are set because the swap can change which one rules: Left on the baseline goes
    // by the position, Right by the alignment point.
    text.setAlignmentPoint(turned);
}

}  // namespace

ReadableTexts::ReadableTexts(const AcDbObjectId& id) {
    const Opened<AcDbBlockTableRecord> block(id);
    if (!block) return;
    for (const AcDbObjectId& entity : block->entities()) {
        const Opened<AcDbAttributeDefinition> definition(entity);
        if (!definition || definition->isConstant()) {
            m_hasFixedTexts = m_hasFixedTexts || Opened<AcDbText>(entity) || Opened<AcDbMText>(entity);
        } else if (definition->tag() == PivotTag) {
            m_pivot = definition->position().plan();
        }
    }
}

void ReadableTexts::TurnIn(AcDbBlockReference& label) const {
    if (m_hasFixedTexts) return;
    for (const auto& attribute : label.attributes()) {
        if (!StandsOnItsHead(*attribute)) continue;
        if (m_pivot) {
            // The pivot was read in the block's coordinates and has to be brought to where this
            // reference stands.
            TurnOver(*attribute, label.blockTransform() * *m_pivot);
        } else {
            TurnOverInPlace(*attribute);
        }
    }
}

PlanLabel::PlanLabel(const c_RuMnDesignObject& object, const c_BlockDesc* description, std::string layer,
                     int layerColour)
    : m_description(description), m_layer(std::move(layer)) {
    if (description && !description->blockName.empty()) m_block = description->FindOrImportBlock();
    if (!m_block) return;
    GetGraphicalInterface().EnsureLayer(m_layer, layerColour);
    description->GetAttributeTags(tags);
    scale = description->GetScale(object.GetNastavitve().GetDouble(Setting::PlanScale));
    m_captions = LabelCaptions(m_block);
    m_readable = ReadableTexts(m_block);
}

PlanLabel::PlanLabel(const c_RuMnDesignObject& object, Setting block, std::string layer, int layerColour)
    : PlanLabel(object, object.GetNastavitve().GetBlockDesc(block), std::move(layer), layerColour) {}

AcDbObjectId PlanLabel::Insert(const c_Point2d& point, double rotation, Texts values,
                               ResultBuffer link) const {
    AddLabelRank(link, rank);
    Texts filled = tags;
    m_captions.AddTo(filled, values);
    AcDbObjectId inserted;
    if (GetGraphicalInterface().InsertBlockRefWithAttributes(m_block, inserted, c_Point25d(point), rotation,
                                                             scale, m_layer, filled, values, link,
                                                             colour.value_or(ColourByLayer)))
        if (const Opened<AcDbBlockReference> label{inserted, OpenMode::Write}) m_readable.TurnIn(*label);
    return inserted;
}

void TurnLabel(AcDbBlockReference& label, double by) {
    const AcGePoint2d point = label.position().plan();
    const AcGeMatrix2d turn =
        AcGeMatrix2d::placement(point - (point - AcGePoint2d()).rotatedBy(by), by, 1, 1);
    label.setRotation(label.rotation() + by);
    // Attributes keep their own place in the drawing and don't follow the reference's rotation.
    // The readability step comes last, as it needs the new rotations of both.
    for (const auto& attribute : label.attributes()) attribute->transformBy(turn);
    ReadableTexts(label.blockTableRecord()).TurnIn(label);
}

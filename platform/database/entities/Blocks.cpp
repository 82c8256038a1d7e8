/*
 * Draws, reads and writes block references, their attributes and the definitions of those. A
 * reference draws its block through a BlockPainter, which places what the entities draw and hands
 * it to the painter outside. References within the block get that painter in turn and make their
 * own from it, so that placement, depth and work add up along the nesting. Attributes belong to
 * their reference: they are moved, renamed, drawn and written with it, but their coordinates are
 * not those of the block.
 */
#include "platform/database/entities/Blocks.h"

#include "platform/database/Database.h"
#include "platform/database/entities/BlockBudget.h"
#include "platform/database/entities/EllipsePath.h"
#include "platform/database/entities/Polylines.h"

#include <algorithm>

namespace {

// A damaged drawing may nest its blocks so deeply that drawing them would use up the stack.
constexpr int DeepestNesting = 100;
// What each reference may draw whatever the budget, in entities and vertices.
constexpr std::int64_t OrdinarySymbol = 2000;
constexpr std::int64_t WorkOfArea = 50;  // to fill it, beside its vertices

// Draws what stands in a block at the place of a reference, and knows what the reference looks like.
class BlockPainter final : public PlanPainter {
public:
    // Within another BlockPainter, this one takes over its real painter and multiplies the
    // placements. Shapes thus go out in one step, not through each level. The initializers read
    // m_outer and m_placement, so these members must stay declared before those that depend on
    // them.
    BlockPainter(PlanPainter& painter, const BlockLook& look, const AcDbObjectId& block,
                 const AcGeMatrix2d& placement)
        : m_outer(dynamic_cast<const BlockPainter*>(&painter)),
          m_painter(m_outer ? m_outer->m_painter : painter),
          m_look(look),
          m_block(block),
          m_depth(m_outer ? m_outer->m_depth + 1 : 0),
          m_work(m_outer ? m_outer->m_work : m_ownWork),
          m_placement(m_outer ? m_outer->m_placement * placement : placement),
          m_keepsShapes(m_placement.keepsShapes()) {}

    void draw(const AcDbObjectIdArray& entities) {
        // Only a reference that stands in the drawing itself can become a frame; nested ones are
        // part of its symbol.
        const AcGeBoundBlock2d* const frame = m_outer ? nullptr : m_budget.frameFor(m_block);
        if (frame) return drawFrame(*frame, entities);
        for (const AcDbObjectId& id : entities) {
            // Checked before each entity, so a budget that runs out leaves the symbol incomplete.
            // The first 2000 units are drawn even when the budget was spent before.
            if (m_depth >= DeepestNesting || (m_work > OrdinarySymbol && m_budget.isSpent())) break;
            spend(1);
            if (const Opened<AcDbEntity> entity{id}) entity->draw(*this);
        }
        // By now m_work holds the work of all nested references too.
        if (!m_outer) m_budget.drewSymbol(m_block, m_work);
    }

    // For entities that stand in the reference's own coordinates.
    void leaveBlock() {
        // Back to the placement around this reference. With its own still applied, attributes
        // would be shifted and scaled a second time.
        m_placement = m_outer ? m_outer->m_placement : AcGeMatrix2d();
        m_keepsShapes = m_placement.keepsShapes();
    }

    // Whether this or a reference around it shows the block.
    bool isWithin(const AcDbObjectId& block) const {
        return m_block == block || (m_outer && m_outer->isWithin(block));
    }

    const BlockLook* block() const override { return &m_look; }

    void path(const BulgePath& vertices, bool closed) override {
        // Kept between calls to reuse its memory. That works because m_painter is never a
        // BlockPainter, so the call below can't come back here while the path is in use.
        static BulgePath placed;
        place(vertices, closed, placed);
        m_painter.path(placed, closed);
    }

    void fill(const std::vector<BulgePath>& rings) override {
        static std::vector<BulgePath> placed;
        // Goes to the budget alone: m_work grows only by the vertices, which place() counts.
        if (m_work > OrdinarySymbol) m_budget.spend(WorkOfArea);
        placed.resize(rings.size());
        for (std::size_t i = 0; i < rings.size(); ++i) place(rings[i], true, placed[i]);
        m_painter.fill(placed);
    }

    void unbounded(const AcGePoint2d& base, const AcGeVector2d& direction, bool bothWays) override {
        m_painter.unbounded(m_placement * base, m_placement * direction, bothWays);
    }

    void point(const AcGePoint2d& position) override { m_painter.point(m_placement * position); }

    bool beginText(const std::array<AcGePoint2d, 4>& corners) override {
        return m_painter.beginText({m_placement * corners[0], m_placement * corners[1],
                                    m_placement * corners[2], m_placement * corners[3]});
    }

    bool seesLook() const override { return m_painter.seesLook(); }
    void setColour(int colour) override { m_painter.setColour(colour); }
    void setLayer(const AcDbObjectId& layer) override { m_painter.setLayer(layer); }
    void setDashes(const std::vector<double>& dashes) override { m_painter.setDashes(dashes); }

private:
    void spend(std::int64_t work) {
        m_work += work;
        // The step that crosses the limit is charged whole: from 1990, a path of 20 vertices leads
        // to 2010 and costs the budget 20.
        if (m_work > OrdinarySymbol) m_budget.spend(work);
    }

    // It looks like one of the symbol's lines, so that from afar the two are alike.
    void drawFrame(const AcGeBoundBlock2d& box, const AcDbObjectIdArray& entities) {
        // The middle entity lends its layer and colour, the third of five for instance. An empty
        // block has none, and nothing is drawn.
        const Opened<AcDbEntity> line(entities.empty() ? AcDbObjectId() : entities[entities.size() / 2]);
        if (!line) return;
        const AcGePoint2d &min = box.minPoint(), &max = box.maxPoint();
        AcDbPolyline frame({{min}, {{max.x, min.y}}, {max}, {{min.x, max.y}}}, true);
        frame.setLayer(line->layerId());
        frame.setColour(line->colour());
        // Drawn through this painter, the box turns and scales with the reference.
        frame.draw(*this);
    }

    void place(const BulgePath& vertices, bool closed, BulgePath& placed) {
        placed.clear();
        // Mirroring reverses the way in which an arc runs, so a bulge of 1 becomes -1.
        const double side = m_placement.mirrors() ? -1 : 1;
        for (std::size_t i = 0; i < vertices.size(); ++i) {
            const auto& [point, bulge] = vertices[i];
            // A bulge belongs to the piece after its vertex. The last vertex of an open path has
            // no such piece, so its bulge is never made into an arc.
            if (m_keepsShapes || bulge == 0 || (i + 1 == vertices.size() && !closed))
                placed.push_back({m_placement * point, bulge * side});
            else
                placeStretchedArc(point, vertices[(i + 1) % vertices.size()].point, bulge, placed);
        }
        // Counts the vertices that came out, so a stretched arc costs as many as it was divided
        // into.
        spend(std::ssize(placed));
    }

    // An arc becomes a piece of an ellipse.
    void placeStretchedArc(const AcGePoint2d& start, const AcGePoint2d& end, double bulge,
                           BulgePath& placed) const {
        const auto arc = AcGeCircArc2d::ofBulge(start, end, bulge);
        if (!arc) return placed.push_back({m_placement * start, 0});
        // The ellipse is given by the images of two radii at right angles. For a radius of 2,
        // stretched threefold along X, they are (6, 0) and (0, 2).
        AppendEllipse(m_placement * arc->centre(), m_placement * AcGeVector2d{arc->radius(), 0},
                      m_placement * AcGeVector2d{0, arc->radius()}, arc->startAngle(), arc->endAngle(),
                      placed);
        placed.pop_back();  // the next piece begins there
    }

    // Null in the outermost reference. It points to a painter further up the stack, which outlives
    // this one.
    const BlockPainter* m_outer;
    PlanPainter& m_painter;
    BlockLook m_look;
    AcDbObjectId m_block;
    int m_depth;
    // Joins the budget that stands already, or is itself the standing one while this reference is
    // drawn.
    BlockBudget m_budget;
    std::int64_t m_ownWork = 0;
    std::int64_t& m_work;  // in the outermost reference and all within
    AcGeMatrix2d m_placement;
    bool m_keepsShapes;
};

}  // namespace

const AcRxClass* AcDbAttributeDefinition::desc() {
    // Made at the first call; the description of the base class is asked for on the way, so it
    // exists before this one.
    static const AcRxClass description =
        HostClass<AcDbAttributeDefinition>("AcDbAttributeDefinition", AcDbText::desc(), "ATTDEF");
    return &description;
}

void AcDbAttributeDefinition::setTag(std::string_view tag) {
    assertWriteEnabled();
    m_tag = tag;
}

void AcDbAttributeDefinition::setConstant(bool constant) {
    assertWriteEnabled();
    m_flags = constant ? m_flags | 2 : m_flags & ~2;
}

void AcDbAttributeDefinition::setInvisible(bool invisible) {
    assertWriteEnabled();
    m_flags = invisible ? m_flags | Invisible : m_flags & ~Invisible;
}

void AcDbAttributeDefinition::setFieldLength(int length) {
    assertWriteEnabled();
    m_fieldLength = length;
}

void AcDbAttributeDefinition::drawVisible(PlanPainter& painter) const {
    // In the drawing of the block itself the tag shows which attribute it is. Within a reference
    // only constant texts appear here, as the others come from the reference's own attributes.
    if (!painter.block())
        drawText(m_tag, painter);
    else if (isConstant() && !isInvisible())
        AcDbText::drawVisible(painter);
}

// The text comes first. Since release 2018 some of its codes mean something else in the attribute's own part.
ErrorStatus AcDbAttributeDefinition::dxfInFields(AcDbDxfFiler& filer) {
    AcDbText::dxfInFields(filer);
    bool isOwnPart = false;
    for (DxfItem item; filer.readItem(item);) {
        // What begins with group 101 is not read here: the item goes back to the filer for whoever
        // reads on.
        if (item.code == 101) {
            filer.pushBackItem();
            break;
        }
        // In the own part these would overwrite the text's alignment point, height and
        // justification, so they don't reach takeItem there.
        const bool isPoint = item.code == 11 || item.code == 21 || item.code == 31;
        const bool isOther = isPoint || item.code == 40 || item.code == 71 || item.code == 72;
        // Asking isA() lets attributes share this loop, though their part has another name. Once
        // begun, the own part lasts to the end.
        if (item.code == 100)
            isOwnPart |= item.text == isA()->name;
        else if (isOwnPart && isOther)
            m_repeatsPoint |= isPoint;
        else
            takeItem(item, filer);
    }
    return filer.filerStatus();
}

bool AcDbAttributeDefinition::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 2:
            m_tag = item.text;
            return true;
        case 3:
            m_prompt = item.text;
            return true;
        case 70:
            m_flags = item.integer();
            return true;
        case 73:
            m_fieldLength = item.integer();
            return true;
        case 74:
            // Limited before the cast, so that a file's 7 becomes 3 and not a value outside the
            // enumeration.
            m_vertical = static_cast<TextVertical>(std::clamp(item.integer(), 0, 3));
            return true;
    }
    return AcDbText::takeItem(item, filer);
}

// The groups that definitions and attributes share. The caller writes the subclass marker first,
// and a definition its prompt as well.
void AcDbAttributeDefinition::writeAttribute(AcDbDxfFiler& filer) const {
    filer.writeItem(2, m_tag);
    filer.writeItem(70, m_flags);
    if (m_fieldLength != 0) filer.writeItem(73, m_fieldLength);
    if (m_vertical != TextVertical::Baseline) filer.writeItem(74, static_cast<int>(m_vertical));
    if (m_repeatsPoint) filer.writePoint(11, alignmentPoint());
}

ErrorStatus AcDbAttributeDefinition::dxfOutFields(AcDbDxfFiler& filer) const {
    writeText(filer);
    filer.writeItem(100, "AcDbAttributeDefinition");
    filer.writeItem(3, m_prompt);
    writeAttribute(filer);
    return filer.filerStatus();
}

const AcRxClass* AcDbAttribute::desc() {
    // Only the code is shared: an attribute is no definition.
    static const AcRxClass description =
        HostClass<AcDbAttribute>("AcDbAttribute", AcDbText::desc(), "ATTRIB");
    return &description;
}

void AcDbAttribute::setPropertiesFrom(const AcDbAttributeDefinition& definition,
                                      const AcGeMatrix2d& blockTransform) {
    takeLookOf(definition);
    setTag(definition.tag());
    setFieldLength(definition.fieldLength());
    // Of the flags only invisibility passes on; a definition's constant bit would have no meaning
    // for the reference's own text.
    m_flags = definition.isInvisible() ? Invisible : 0;
    // Comes last, as it carries what was copied from the block's coordinates to those of the
    // reference.
    transformBy(blockTransform);
}

void AcDbAttribute::drawVisible(PlanPainter& painter) const {
    if (!isInvisible()) AcDbText::drawVisible(painter);
}

ErrorStatus AcDbAttribute::dxfOutFields(AcDbDxfFiler& filer) const {
    writeText(filer);
    filer.writeItem(100, "AcDbAttribute");
    writeAttribute(filer);
    return filer.filerStatus();
}

const AcRxClass* AcDbBlockReference::desc() {
    static const AcRxClass description =
        HostClass<AcDbBlockReference>("AcDbBlockReference", AcDbEntity::desc(), "INSERT");
    return &description;
}

void AcDbBlockReference::setBlockTableRecord(const AcDbObjectId& block) {
    assertWriteEnabled();
    m_block = block;
}

void AcDbBlockReference::setPosition(const AcGePoint3d& position) {
    assertWriteEnabled();
    m_position = position;
}

void AcDbBlockReference::setRotation(double rotation) {
    assertWriteEnabled();
    m_rotation = rotation;
}

void AcDbBlockReference::setScale(double uniform) {
    assertWriteEnabled();
    m_scaleX = m_scaleY = m_scaleZ = uniform;
}

// The right factor works first: it brings the block's origin to zero, then the left one scales,
// turns and moves. With origin (1, 0), scale 2, no rotation and position (10, 0), the point (3, 0)
// becomes (2, 0), then (4, 0), then (14, 0).
AcGeMatrix2d AcDbBlockReference::blockTransform() const {
    const Opened<AcDbBlockTableRecord> block(m_block);
    const AcGePoint2d origin = block ? block->origin() : AcGePoint2d();
    return AcGeMatrix2d::placement(m_position.plan(), m_rotation, m_scaleX, m_scaleY) *
           AcGeMatrix2d::placement({-origin.x, -origin.y}, 0, 1, 1);
}

void AcDbBlockReference::appendAttribute(std::unique_ptr<AcDbAttribute> attribute) {
    assertWriteEnabled();
    // A reference that is in no drawing yet leaves this to its own adoptNames, which passes the
    // drawing on to all attributes.
    if (database()) attribute->adoptNames(*database());
    m_attributes.push_back(std::move(attribute));
}

AcGeInterval AcDbBlockReference::heights() const {
    return {m_position.z, m_position.z};
}

void AcDbBlockReference::drawVisible(PlanPainter& painter) const {
    const Opened<AcDbBlockTableRecord> block(m_block);
    const auto* const outer = dynamic_cast<const BlockPainter*>(&painter);
    // A block that holds itself, directly or through others, would be drawn without end; the inner
    // reference to it is left out.
    if (!block || (outer && outer->isWithin(m_block))) return;

    BlockLook look = lookIn(painter.block());
    if (look.colour == ColourByLayer) {
        // Said by its number, since the entities that take it may lie on other layers.
        const Opened<AcDbLayerTableRecord> layer(look.layer);
        if (layer) look.colour = layer->colour();
    }
    BlockPainter inner(painter, look, m_block, blockTransform());
    inner.draw(block->entities());
    // Must stand between the two: the entities need the block's placement, the attributes that of
    // the reference's surroundings. Both use the same painter, so attributes coloured by block
    // still see this reference's look.
    inner.leaveBlock();
    for (const auto& attribute : m_attributes) attribute->draw(inner);
}

void AcDbBlockReference::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_position = m_position + by;
    // Attributes have their own positions beside the reference's and would otherwise stay behind.
    for (const auto& attribute : m_attributes) attribute->move(by);
}

void AcDbBlockReference::adoptNames(AcDbDatabase& drawing) {
    AcDbEntity::adoptNames(drawing);
    m_block = drawing.sameEntry(m_block);
    for (const auto& attribute : m_attributes) attribute->adoptNames(drawing);
}

bool AcDbBlockReference::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 2:
            m_block = filer.readObjectId(item);
            return true;
        case 41:
            m_scaleX = item.real();
            return true;
        case 42:
            m_scaleY = item.real();
            return true;
        case 43:
            m_scaleZ = item.real();
            return true;
        case 50:
            m_rotation = item.angle();
            return true;
        case 66:
            // Not stored, since readFollower recognizes attributes by their own records and
            // writing derives the group from m_attributes.
            return true;  // attributes follow
    }
    return item.isOfPoint(10, m_position) || takePlaneItem(item) || AcDbEntity::takeItem(item, filer);
}

void AcDbBlockReference::turnOver() {
    m_position = TurnedOver(m_position);
    // Mirroring after a turn by 30 degrees equals a turn by -30 degrees after mirroring. The
    // mirroring itself goes into the sign of the X scale.
    m_rotation = -m_rotation;
    m_scaleX = -m_scaleX;
    m_scaleZ = -m_scaleZ;
}

bool AcDbBlockReference::readFollower(std::string_view dxfName, AcDbDxfFiler& filer) {
    if (dxfName != "ATTRIB") return false;
    // The attribute is in the list before it is read, so the reference owns it whatever the
    // reading brings, and the file's order is kept.
    filer.readObject(*m_attributes.emplace_back(std::make_unique<AcDbAttribute>()));
    return true;
}

ErrorStatus AcDbBlockReference::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbBlockReference");
    // Announces the attribute records that writeFollowers puts after this one.
    if (!m_attributes.empty()) filer.writeItem(66, 1);
    filer.writeItem(2, m_block);
    filer.writePoint(10, m_position);
    // Scales of 1 and a rotation of 0 are what DXF assumes where the groups are missing.
    if (m_scaleX != 1) filer.writeItem(41, m_scaleX);
    if (m_scaleY != 1) filer.writeItem(42, m_scaleY);
    if (m_scaleZ != 1) filer.writeItem(43, m_scaleZ);
    if (m_rotation != 0) filer.writeAngle(50, m_rotation);
    writePlane(filer);
    return filer.filerStatus();
}

void AcDbBlockReference::writeFollowers(AcDbDxfFiler& filer) const {
    for (const auto& attribute : m_attributes) filer.writeFollower(*attribute);
}

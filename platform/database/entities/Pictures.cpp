/*
 * Manages the block that holds the picture of an entity such as a table. UpdatePictures walks the
 * entities of the drawing's blocks and has makePicture build that block from parts() where none
 * with content exists. drawVisible shows the block through a temporary reference, or the parts
 * themselves while it is missing or empty. Erasing the entity erases its anonymous block too, but
 * m_picture keeps the id so that both can come back.
 */
#include "platform/database/Database.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Text.h"

namespace {

// Puts the entities on layer "0" with linetype ByBlock, so that they take both from the reference
// that shows them; their colours stay as they came. The id is null if the new block can't be
// opened.
AcDbObjectId AddBlock(AcDbDatabase& drawing, std::string_view name,
                      std::vector<std::unique_ptr<AcDbEntity>> entities) {
    auto record = std::make_unique<AcDbBlockTableRecord>();
    record->setName(name);
    const AcDbObjectId id = drawing.blocks().add(std::move(record));
    const Opened<AcDbBlockTableRecord> block(id, OpenMode::Write);
    if (!block) return {};
    const AcDbObjectId layer = drawing.layers().find("0");
    const AcDbObjectId linetype = drawing.linetypes().find("ByBlock");
    for (std::unique_ptr<AcDbEntity>& entity : entities) {
        entity->setLayer(layer);
        entity->setLinetype(linetype);
        const Opened<AcDbEntity> added(block->appendEntity(entity));
    }
    return id;
}

// The arrow that stands for a stroke across the dimension line, one unit long.
void AddObliqueArrow(AcDbDatabase& drawing) {
    constexpr std::string_view Name = "_OBLIQUE";
    // One block serves all dimension styles, so the search ends with the first style that names
    // it.
    if (drawing.blocks().has(Name)) return;
    for (const AcDbObjectId& id : drawing.dimStyles().ids()) {
        const Opened<AcDbDimStyleTableRecord> style(id);
        if (!EqualsNoCase(style->firstArrow(), Name) && !EqualsNoCase(style->secondArrow(), Name)) continue;
        std::vector<std::unique_ptr<AcDbEntity>> stroke;
        stroke.push_back(std::make_unique<AcDbLine>(AcGePoint3d{-0.5, -0.5, 0}, AcGePoint3d{0.5, 0.5, 0}));
        stroke.back()->setColour(ColourByBlock);
        AddBlock(drawing, Name, std::move(stroke));
        return;
    }
}

}  // namespace

const AcRxClass* AcDbPicturedEntity::desc() {
    static const AcRxClass description =
        HostClass<AcDbPicturedEntity>("AcDbPicturedEntity", AcDbEntity::desc(), "");
    return &description;
}

bool AcDbPicturedEntity::hasPicture() const {
    const Opened<AcDbBlockTableRecord> picture(m_picture);
    return picture && !picture->entities().empty();
}

void AcDbPicturedEntity::makePicture(AcDbDatabase& drawing) const {
    // A picture with content is kept. Otherwise, with handle 42, *D42 is tried first, then *D43
    // and so on until a name is free; tables begin with *T.
    if (hasPicture()) return;
    const std::string start = isKindOf(AcDbTable::desc()) ? "*T" : "*D";
    AcDbHandle number = handle();  // mostly free
    while (drawing.blocks().has(start + std::to_string(number))) ++number;
    m_picture = AddBlock(drawing, start + std::to_string(number), parts());
}

void AcDbPicturedEntity::drawVisible(PlanPainter& painter) const {
    const auto drawAsThis = [&](AcDbEntity& part) {
        part.setLayer(layerId());
        part.setLinetype(linetypeId());
        part.setLinetypeScale(linetypeScale());
        if (part.colour() == ColourByBlock) part.setColour(colour());
        part.draw(painter);
    };
    const AcGePoint3d origin = pictureOrigin();
    if (hasPicture()) {
        AcDbBlockReference picture(origin, m_picture);
        // Lets drawAsThis give the reference this entity's colour, from which parts coloured by
        // block then take theirs.
        picture.setColour(ColourByBlock);
        drawAsThis(picture);
        return;
    }
    for (const std::unique_ptr<AcDbEntity>& part : parts()) {
        // Parts are laid out around zero. In a block the position of the reference shifts them;
        // here it has to be done one by one.
        part->move(origin - AcGePoint3d());
        drawAsThis(*part);
    }
}

void AcDbPicturedEntity::adoptNames(AcDbDatabase& drawing) {
    AcDbEntity::adoptNames(drawing);
    m_picture = drawing.sameEntry(m_picture);
}

// The picture comes back with it: another program's shows arrows and texts that ours doesn't.
void AcDbPicturedEntity::erased(bool erasing) {
    if (erasing) {
        const AcDbObjectId picture = m_picture;
        dropPicture();
        // dropPicture clears the id, but without it the erased block couldn't be found again.
        m_picture = picture;
        return;
    }
    AcDbDatabase* const drawing = database();
    auto* const block = dynamic_cast<AcDbBlockTableRecord*>(drawing ? drawing->objectOf(m_picture) : nullptr);
    // A block that dropPicture left alone isn't erased and needs no reviving.
    if (!block || !block->isErased()) return;
    block->erase(false);
    // A save in between may have given its name to another.
    if (drawing->blocks().find(block->name()) != m_picture) dropPicture();
}

void AcDbPicturedEntity::dropPicture() {
    // Only its own: a damaged drawing may name any block, even model space.
    const Opened<AcDbBlockTableRecord> block(m_picture, OpenMode::Write);
    if (block && block->isAnonymous()) block->erase();
    m_picture = {};
}

void UpdatePictures(AcDbDatabase& drawing) {
    AddObliqueArrow(drawing);
    for (const AcDbObjectId& blockId : drawing.blocks().ids()) {
        const Opened<AcDbBlockTableRecord> block(blockId);
        for (const AcDbObjectId& id : block->entities())
            if (const Opened<AcDbPicturedEntity> entity{id}) entity->makePicture(drawing);
    }
}

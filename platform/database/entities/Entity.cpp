/*
 * Keeps what drawn entities have in common: layer, linetype, its scale, colour and visibility.
 * Names are looked up in the entity's drawing, or in the current one for an entity outside any.
 * takeItem() and dxfOutFields() carry these properties from and to DXF groups. An entity that its
 * file shows from below is marked by takePlaneItem() and turned into the plan by finishReading(),
 * and InOwnPlane turns it back for as long as it stands.
 */
#include "platform/database/entities/Entity.h"

#include "platform/database/Database.h"
#include "platform/database/objects/ObjectCopier.h"

namespace {

// Null when the entity has no drawing and none is current, so callers have to test the result.
AcDbDatabase* DrawingOf(const AcDbEntity& entity) {
    AcDbDatabase* const drawing = entity.database();
    return drawing ? drawing : GetCurrentDatabase();
}

std::string NameOf(const AcDbObjectId& record) {
    const Opened<AcDbSymbolTableRecord> opened(record);
    // A record that can't be opened, as with a null id, gives an empty name.
    return opened ? opened->name() : std::string();
}

bool IsColour(int number) {
    return number >= ColourByBlock && number <= ColourByLayer;
}

}  // namespace

const AcRxClass* AcDbEntity::desc() {
    static const AcRxClass description = HostClass<AcDbEntity>("AcDbEntity", AcDbObject::desc(), "");
    return &description;
}

std::string AcDbEntity::layer() const {
    return NameOf(m_layer);
}

void AcDbEntity::setLayer(const AcDbObjectId& layer) {
    assertWriteEnabled();
    m_layer = layer;
}

bool AcDbEntity::setLayer(std::string_view name) {
    AcDbDatabase* const drawing = DrawingOf(*this);
    if (!drawing) return false;
    AcDbObjectId layer = drawing->layers().find(name);
    if (!layer) {
        auto added = std::make_unique<AcDbLayerTableRecord>();
        added->setName(name);
        // The table takes over the new record. A null id from it leaves the entity on its old
        // layer and makes the result false.
        layer = drawing->layers().add(std::move(added));
    }
    if (layer) setLayer(layer);
    return !layer.isNull();
}

void AcDbEntity::setLinetype(const AcDbObjectId& linetype) {
    assertWriteEnabled();
    m_linetype = linetype;
}

bool AcDbEntity::setLinetype(std::string_view name) {
    AcDbDatabase* const drawing = DrawingOf(*this);
    const AcDbObjectId linetype = drawing ? drawing->linetypes().find(name) : AcDbObjectId();
    if (linetype) setLinetype(linetype);
    return !linetype.isNull();
}

void AcDbEntity::setLinetypeScale(double scale) {
    assertWriteEnabled();
    m_linetypeScale = scale;
}

void AcDbEntity::setColour(int colour) {
    if (!IsColour(colour)) return;
    assertWriteEnabled();
    // The check above limits the number to 0 to 256, which the narrower type holds.
    m_colour = static_cast<std::int16_t>(colour);
}

bool AcDbEntity::isLocked() const {
    const Opened<AcDbLayerTableRecord> layer(m_layer);
    // A layer that can't be opened counts as not locked.
    return layer && layer->isLocked();
}

void AcDbEntity::setDatabaseDefaults(AcDbDatabase* database) {
    const AcDbDatabase* const drawing = database ? database : DrawingOf(*this);
    if (!drawing) return;
    setLayer(drawing->currentLayer());
    setLinetype(drawing->byLayerLinetype());
    setLinetypeScale(1);
    setColour(ColourByLayer);
}

void AcDbEntity::adoptNames(AcDbDatabase& drawing) {
    m_layer = m_layer ? drawing.sameEntry(m_layer) : drawing.currentLayer();
    // An entity without a linetype gets the one by layer, and so follows its layer's dashes.
    m_linetype = m_linetype ? drawing.sameEntry(m_linetype) : drawing.byLayerLinetype();
}

std::unique_ptr<AcDbEntity> AcDbEntity::clone() const {
    static AcDbDatabase none;  // for an entity that knows no drawing and so refers to nothing
    // An entity outside any drawing may still hold ids of one, so the layer's drawing is asked
    // first.
    AcDbDatabase* drawing = m_layer.database();
    if (!drawing) drawing = DrawingOf(*this);
    ObjectCopier copier(drawing ? *drawing : none, drawing ? *drawing : none);
    // copy() hands back the general object type. The copy of an entity is an entity, so the cast
    // holds, and release() leaves the new pointer as the sole owner.
    return std::unique_ptr<AcDbEntity>(static_cast<AcDbEntity*>(copier.copy(*this).release()));
}

bool AcDbEntity::takePlaneItem(const DxfItem& item) {
    constexpr double Noise = 1e-9;
    // The direction (0, 0, 1) is the plain one. Its x and y come as separate groups, so the flag
    // is gathered with |=; otherwise a y of 0 would wipe out the tilt that x has shown.
    if (item.code == 210 || item.code == 220) m_isTilted |= std::abs(item.real()) > Noise;
    if (item.code == 230) m_isSeenFromBelow = item.real() < 0;
    return item.code == 210 || item.code == 220 || item.code == 230;
}

void AcDbEntity::writePlane(AcDbDxfFiler& filer) const {
    if (m_isSeenFromBelow) filer.writePoint(210, AcGePoint3d{0, 0, -1});
}

void AcDbEntity::finishReading() {
    // A second call would turn the entity back. The mark stays set, because writePlane() and
    // InOwnPlane still need it.
    if (m_isSeenFromBelow) turnOver();
}

// The entity is back in its place before anybody looks.
InOwnPlane::InOwnPlane(const AcDbObject& object) {
    if (!object.isKindOf(AcDbEntity::desc())) return;
    // The object is const to the caller but is changed for a while, so nothing else may use the
    // entity in the meantime.
    auto& entity = const_cast<AcDbEntity&>(static_cast<const AcDbEntity&>(object));
    if (!entity.m_isSeenFromBelow) return;
    m_entity = &entity;
    m_entity->turnOver();
}

InOwnPlane::~InOwnPlane() {
    // This relies on turnOver() undoing itself, as TurnedOver() does: (1, 2, 3) becomes (-1, 2,
    // -3) and then (1, 2, 3) again.
    if (m_entity) m_entity->turnOver();
}

bool AcDbEntity::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 6:
            m_linetype = filer.readObjectId(item);
            return true;
        case 8:
            m_layer = filer.readObjectId(item);
            return true;
        case 48:
            m_linetypeScale = item.real();
            return true;
        case 60:
            m_isHidden = item.integer() == 1;
            return true;
        case 62:
            // A number out of range, such as 300, is dropped but still counts as taken, and the
            // colour stays as it was.
            if (IsColour(item.integer())) m_colour = static_cast<std::int16_t>(item.integer());
            return true;
        case 67:
            return true;  // says that the owner is a sheet
    }
    return AcDbObject::takeItem(item, filer);
}

ErrorStatus AcDbEntity::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbObject::dxfOutFields(filer);
    filer.writeItem(100, "AcDbEntity");
    const AcDbDatabase* const drawing = ownerId().database();
    // The owner need not be opened for model space, where the group for sheets is left out.
    if (drawing && ownerId() != drawing->modelSpace()) {
        const Opened<AcDbBlockTableRecord> owner(ownerId());
        if (owner && owner->isLayout()) filer.writeItem(67, 1);
    }
    filer.writeItem(8, m_layer);
    const AcDbDatabase* const own = m_linetype.database();
    // Linetype, colour, scale and visibility are written just where they differ from what a reader
    // assumes without them.
    if (own && m_linetype != own->byLayerLinetype()) filer.writeItem(6, m_linetype);
    if (m_colour != ColourByLayer) filer.writeItem(62, m_colour);
    if (m_linetypeScale != 1) filer.writeItem(48, m_linetypeScale);
    if (m_isHidden) filer.writeItem(60, 1);
    return filer.filerStatus();
}

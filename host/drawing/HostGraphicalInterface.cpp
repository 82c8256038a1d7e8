/*
 * Puts finished entities into the current drawing and looks after the shared origin, the document
 * lock, layers and the view. An entity goes from Draw, which gives it its look, through
 * AppendToModelSpace to AppendToBlock, where the drawing takes it over; Draw then records its id
 * in the current object group. Callers share one instance, so an origin or a lock that one leaves
 * behind holds for the next.
 */
#include "host/drawing/HostGraphicalInterface.h"

#include "host/drawing/DrawingUtilities.h"
#include "platform/editor/view/View.h"

#include <algorithm>

void c_GraphicalInterface::GetOrigin(double& x, double& y) const {
    x = m_originX;
    y = m_originY;
}

// Replaces the old origin and doesn't add to it: with (100, 50), WithOrigin turns (3, 4) into
// (103, 54). A nested picture has to add its shift to what GetOrigin gave.
void c_GraphicalInterface::SetOrigin(double x, double y) {
    m_originX = x;
    m_originY = y;
}

c_ObjectArxGraphInt& GetGraphicalInterface() {
    static c_ObjectArxGraphInt graphics;
    return graphics;
}

bool c_ObjectArxGraphInt::LockDocument() {
    const AcApDocument* const document = GetDocumentManager().curDocument();
    if (!document || document->lockMode() == DocumentLockMode::Write) return false;
    m_lock = std::make_unique<DocumentLock>();
    return true;
}

bool c_ObjectArxGraphInt::UnlockDocument() {
    m_lock.reset();
    return true;
}

bool c_ObjectArxGraphInt::UpdateDisplay() {
    GetDisplay().update();
    return true;
}

bool c_ObjectArxGraphInt::AppendToModelSpace(std::unique_ptr<AcDbEntity>& entity, AcDbObjectId& id) {
    const AcDbDatabase* const drawing = GetCurrentDatabase();
    id = drawing ? AppendToBlock(drawing->modelSpace(), entity) : AcDbObjectId();
    return bool(id);
}

AcDbObjectId c_ObjectArxGraphInt::AppendToBlock(const AcDbObjectId& block,
                                                std::unique_ptr<AcDbEntity>& entity) {
    const Opened<AcDbBlockTableRecord> record(block, OpenMode::Write);
    // Kept because the entity must still be closed once the drawing has taken it over; left open,
    // it couldn't be opened elsewhere.
    AcDbEntity* const added = entity.get();
    const AcDbObjectId id = record ? record->appendEntity(entity) : AcDbObjectId();
    if (id) acdbCloseObject(added);
    return id;
}

void c_ObjectArxGraphInt::SetLook(AcDbEntity& entity, std::string_view layer, int colour,
                                  const ResultBuffer& xdata) {
    // The text from MakeNameOfRecord lives until this statement ends; a string_view variable
    // holding it would dangle.
    if (!layer.empty()) entity.setLayer(IsNameOfRecord(layer) ? layer : MakeNameOfRecord(layer));
    entity.setColour(colour);
    if (!xdata.empty()) entity.setXData(xdata);
}

// The entity comes by reference and isn't moved out here, so after a failure the caller still has
// it.
AcDbObjectId c_ObjectArxGraphInt::Draw(std::unique_ptr<AcDbEntity>&& entity, std::string_view layer,
                                       int colour, const ResultBuffer& xdata) {
    if (!entity) return {};
    SetLook(*entity, layer, colour, xdata);
    AcDbObjectId id;
    if (AppendToModelSpace(entity, id)) AddToObjectGroup(id);
    return id;
}

bool c_ObjectArxGraphInt::AppendEntity(std::unique_ptr<AcDbEntity>& entity, std::string_view layer,
                                       int colour, const ResultBuffer& xdata) {
    return bool(Draw(std::move(entity), layer, colour, xdata));
}

bool c_ObjectArxGraphInt::AddEntity(std::unique_ptr<AcDbEntity>& entity, std::string_view layer, int colour) {
    return AppendEntity(entity, layer, colour, {});
}

bool c_ObjectArxGraphInt::EnsureLayer(std::string_view name, int colour) {
    AcDbObjectId id;
    EnsureLayerId(id, name, colour);
    // Tells only whether there is a drawing; a name that no layer can have gives true too.
    return GetCurrentDatabase() != nullptr;
}

AcDbObjectId c_ObjectArxGraphInt::EnsureLayerId(AcDbObjectId& id, std::string_view name, int colour) {
    CreateLayerIfMissing(nullptr, id, name, colour);
    return id;
}

bool c_ObjectArxGraphInt::DrawTempVector(const AcGePoint3d& from, const AcGePoint3d& to, int colour,
                                         bool highlight) {
    GetDisplay().drawTemporaryVector(WithOrigin(from), WithOrigin(to), colour, highlight);
    return true;
}

bool c_ObjectArxGraphInt::ZoomWindow(const c_Point2d& corner1, const c_Point2d& corner2) {
    AcDbDatabase* const drawing = GetCurrentDatabase();
    if (!drawing) return false;
    const AcGeBoundBlock2d window(corner1, corner2);
    const AcGeVector2d size = window.maxPoint() - window.minPoint();
    const AcGePoint2d centre = window.minPoint() + size * 0.5;

    // What is shown has to lie within the drawing's extents, which may be older than the last entities.
    const AcGeBoundBlock2d known = drawing->extents().plan();
    if (!known.contains(window.minPoint()) || !known.contains(window.maxPoint())) {
        drawing->updateExtents();
        AcDbExtents extents = drawing->extents();
        // After the update only the centre decides. If it still lies outside, the extents grow by
        // both corners, at a height they already have so that their z range stays; empty extents
        // have none, hence 0.
        if (!extents.plan().contains(centre)) {
            const double height = extents.isEmpty() ? 0 : extents.min.z;
            for (const AcGePoint2d& corner : {window.minPoint(), window.maxPoint()})
                extents.add(AcGePoint3d{corner.x, corner.y, height});
            drawing->setExtents(extents);
        }
    }
    ViewState view = GetView();
    view.center = centre;
    // The height must make room for the width too: a window 200 by 50 in a view of 1000 by 500
    // pixels needs 200 * 500 / 1000 = 100, not 50.
    view.height = std::max(size.y, size.x * view.pixelHeight / view.pixelWidth);
    return SetView(view);
}

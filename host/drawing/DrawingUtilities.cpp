#include "host/drawing/DrawingUtilities.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/entities/Polylines.h"
#include "platform/database/tables/SymbolTables.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Text.h"

#include <algorithm>

std::string MakeNameOfRecord(std::string_view name) {
    constexpr std::size_t LongestName = 255;  // bytes
    std::string made(CutText(name, LongestName));
    if (IsNameOfRecord(made)) return made;
    std::ranges::replace_if(
        made,
        [](char c) {
            return !IsNameOfRecord({&c, 1}) && c >= 0;
        },
        '_');
    return made;
}

bool CreateLayerIfMissing(AcDbDatabase* database, AcDbObjectId& id, std::string_view wantedName, int colour,
                          std::string_view linetype, int lineweight, double transparency,
                          std::string_view description, bool frozen, bool off, int, bool plottable,
                          bool hidden) {
    const std::string name = MakeNameOfRecord(wantedName);
    if (!database) database = GetCurrentDatabase();
    id = database ? database->layers().find(name) : AcDbObjectId();
    if (id || !database) return !id.isNull();

    auto layer = std::make_unique<AcDbLayerTableRecord>();
    layer->setName(name);
    layer->setDescription(description);
    layer->setColour(colour);
    layer->setLinetype(database->linetypes().find(linetype.empty() ? "CONTINUOUS" : linetype));
    layer->setLineweight(lineweight);
    if (transparency >= 0) layer->setAlpha(1 - transparency / 100);
    layer->setFrozen(frozen);
    layer->setOff(off);
    layer->setPlottable(plottable);
    layer->setHidden(hidden);
    id = database->layers().add(std::move(layer));
    return !id.isNull();
}

int AppendPolylineVertices(const AcDbPolyline& source, AcDbPolyline& target) {
    BulgePath vertices = target.vertices();
    vertices.insert(vertices.end(), source.vertices().begin(), source.vertices().end());
    const int count = source.numVerts();
    target.setVertices(std::move(vertices));
    return count;
}

void SelectAsPickFirst(const AcDbObjectIdArray& ids) {
    AcDbObjectIdArray present;
    std::copy_if(ids.begin(), ids.end(), std::back_inserter(present),
                 [](const AcDbObjectId& id) { return bool(Opened<AcDbEntity>(id)); });
    if (!present.empty()) SetPickFirst(std::move(present));
}

bool ZoomToEntities(const AcDbObjectIdArray& ids) {
    constexpr double SmallestView = 1;
    AcDbExtents extents;
    for (const AcDbObjectId& id : ids) {
        const Opened<AcDbEntity> entity(id);
        if (!entity) continue;
        const std::optional<AcDbExtents> place = entity->geometricExtents();
        if (!place) return false;
        extents.add(*place);
    }
    if (extents.isEmpty()) return false;

    const AcGeBoundBlock2d box = extents.plan();
    const AcGeVector2d size = box.maxPoint() - box.minPoint();
    const AcGePoint2d centre = box.minPoint() + size * 0.5;
    const AcGeVector2d toCorner{std::max(size.x, SmallestView) / 2, std::max(size.y, SmallestView) / 2};
    return GetGraphicalInterface().ZoomWindow(centre - toCorner, centre + toCorner);
}

#pragma once

#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyLine25d.h"
#include "host/geometry/PolyLine2d.h"
#include "platform/database/Database.h"

class c_TagGroup;

// Draws into the model space of one drawing, and records what it draws in a tag group, so that it can be
// found and erased before it is drawn again: see c_TagScope. It doesn't outlive its drawing.
//
// The operations give the new entity's id; a null one when there is no drawing or nothing to draw. A null
// layer or linetype is the drawing's current one.
class c_ModelSpaceWriter {
public:
    // Without a drawing it draws nothing until Open.
    explicit c_ModelSpaceWriter(AcDbDatabase* database = nullptr);
    // Null is the current drawing. False when there is none.
    bool Open(AcDbDatabase* database = nullptr);

    AcDbObjectId AddCircle(const c_Point2d& centre, double radius, const AcDbObjectId& layer = {},
                           int colour = ColourByLayer);
    AcDbObjectId AddLine(const AcGePoint3d& p1, const AcGePoint3d& p2, const AcDbObjectId& layer = {},
                         int colour = ColourByLayer, const AcDbObjectId& linetype = {},
                         double linetypeScale = 1);
    // Colour -1 is the one that the drawing gives to new entities.
    AcDbObjectId AddPoint(const c_Point25d& p, const AcDbObjectId& layer = {}, int colour = ColourByLayer);
    AcDbObjectId Add3dPolyline(const c_PolyLine25d& points, const AcDbObjectId& layer = {},
                               int colour = ColourByLayer);
    AcDbObjectId AddPolyArc(const c_PolyArc2d& points, bool closed, const AcDbObjectId& layer = {},
                            int colour = ColourByLayer);
    AcDbObjectId AddPolyline(const c_PolyLine2d& points, bool closed, const AcDbObjectId& layer = {},
                             int colour = ColourByLayer);

    // The layer of that name, made when it is missing; one that exists stays as it is.
    AcDbObjectId EnsureLayer(std::string_view name, int colour);

    // Recorded with every entity: the caller's own number, for example that of the triangle being drawn.
    std::uint64_t tagValue = 0;

private:
    friend class c_TagScope;

    AcDbObjectId Append(std::unique_ptr<AcDbEntity> entity, const AcDbObjectId& layer, int colour);

    AcDbDatabase* m_database = nullptr;
    Opened<AcDbBlockTableRecord> m_modelSpace;
    c_TagGroup* m_tagGroup = nullptr;
};

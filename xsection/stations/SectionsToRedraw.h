#pragma once

#include "host/geometry/Transform2d.h"
#include "model/objects/ObjectRef.h"
#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <memory>
#include <optional>

class c_RuMnPrProfilDef;

// A cross section that stands in the drawing, so that it can be drawn again at its place after an edit.
struct c_RuMnPrecniToRedraw {
    c_RuMnPrecniToRedraw(const c_RuMnPrProfilDef* definition, const c_Transform2d& placement);

    // Null for a temporary section, and when the definition is gone.
    c_RuMnPrProfilDef* GetProfilDef() const;

    // Of its point on the grade line, in the drawing.
    AcGePoint2d GetPlace() const { return {placement.originX, placement.originY}; }

    // Its picture has just been made of these.
    void NoteDrawn(AcDbObjectIdArray entities);
    // None when they aren't known.
    const AcDbObjectIdArray& GetEntities() const;
    // Whether the grade line has another height there now.
    bool HasOtherHeight() const;

    c_RuMnObjectRef definition;
    c_Point2d point;  // in the plan, through which a temporary section is shown
    c_Transform2d placement;
    double stac = 0;                      // at which it was drawn
    std::vector<std::string> missing;     // elements that have no place in it, as far as the user knows
    // Shared with the copies that a job keeps: a road may have hundreds of sections, of hundreds of entities.
    std::shared_ptr<const AcDbObjectIdArray> picture;
    std::optional<AcGeBoundBlock2d> box;  // around it, once somebody has measured it
    std::optional<double> height;         // of the grade line when it was drawn
    bool isOld = true;                    // the road has changed there since
};

// In the order in which they were drawn. Never saved.
class c_RuMnPrecniToRedrawList : public std::vector<c_RuMnPrecniToRedraw> {
public:
    // Every record of the definition; for null, those of the temporary sections.
    void RemoveById(const c_RuMnPrProfilDef* definition);
    // The records whose definition is gone, which would otherwise pass for temporary sections.
    void RemoveDeleted();
};

#pragma once

#include "host/geometry/Transform2d.h"
#include "platform/database/objects/Object.h"

class c_RuMnBaseObject;
class SectionedRoute;
class c_RuMnPrElement;
class c_RuMnPrElemPoint;
class c_RuMnPrElemTipId;
class c_RuMnPrProfil;
class c_RuMnPrProfilDef;

// An entity that shows a model object names it in its extended data, so that the object is found again when
// the user picks the entity. Building a link lets the current drawing hold such data.

// Links carry the number that the project has in the drawing. Call this with the project's GUID text before
// drawing one of its objects.
void SetXDataProjectNumber(std::string_view projectKey);

// Tells whether the current workspace has the project of that GUID text. The workspace sets it.
using ProjectQuery = bool (*)(std::string_view projectKey);
void SetProjectQuery(ProjectQuery isOpen);

ResultBuffer BuildXDataObjectLink(const c_RuMnBaseObject& object);
// `view` is the transform with which the section is drawn; with a point, the entity shows only that.
ResultBuffer BuildXDataPrElementLink(const c_RuMnPrProfil& profil, const c_RuMnPrElement& element,
                                     const c_Transform2d& view, const c_RuMnPrElemPoint* point = nullptr);
ResultBuffer BuildXDataPrProfilDefLink(const c_RuMnPrProfilDef& def);
ResultBuffer BuildXDataDesignObjectLink(const SectionedRoute& object);
ResultBuffer BuildXDataPrPointLink(const c_RuMnPrElemPoint& point);
ResultBuffer BuildXDataSrafuraLink(const SectionedRoute& object, const c_RuMnBaseObject& srafura);
// A line along the axis, drawn in the plan or in the longitudinal profile.
ResultBuffer BuildXDataTrupLineLink(const SectionedRoute& object, const c_RuMnPrElemTipId& tip, int line,
                                    bool inProfile);

void SetXDataObjectLink(AcDbObject& entity, const c_RuMnBaseObject& object);
void SetXDataPrElementLink(AcDbObject& entity, const c_RuMnPrProfil& profil, const c_RuMnPrElement& element,
                           const c_Transform2d& view, const c_RuMnPrElemPoint* point = nullptr);

// False for an entity without a link of that kind, and when what it names isn't in the current workspace. A
// link to a project of another workspace isn't followed, since its ids mean something else here; the user is
// told. The results are set as far as the reading got; objects that weren't found are null.
bool GetXDataObjectLink(const AcDbObjectId& entity, c_RuMnBaseObject*& object);
// The point number is 0 when the entity shows the whole element.
bool GetXDataPrElementLink(const AcDbObjectId& entity, c_RuMnPrProfil*& profil, c_RuMnPrElement*& element,
                           c_Transform2d& view, int* pointNumber = nullptr);
// The same, but true only for an area.
bool GetXDataPrAreaLink(const AcDbObjectId& entity, c_RuMnPrProfil*& profil, c_RuMnPrElement*& element,
                        c_Transform2d& view);
// Only the profile, or null. It is found also when it lacks the element by now: in a workspace that was just
// opened, or after a calculation for the plan.
c_RuMnPrProfil* FindLinkedProfil(const AcDbObjectId& entity, c_Transform2d* view = nullptr);
// A link to the profile alone that an entity shows, the same for all of its picture, whether or not the
// workspace has that profile. Empty for any other entity.
ResultBuffer BuildXDataProfilLink(const AcDbObjectId& entity);
bool GetXDataPrProfilDefLink(const AcDbObjectId& entity, c_RuMnPrProfilDef*& def);
bool GetXDataDesignObjectLink(const AcDbObjectId& entity, SectionedRoute*& object);
// The number isn't looked up.
bool GetXDataPrPointLink(const AcDbObjectId& entity, int& pointNumber);
// A description (10) and a dimension (11) of a profile, in drawings of earlier versions.
bool GetXDataLink10(const AcDbObjectId& entity, c_RuMnPrProfil*& profil, c_RuMnBaseObject*& object,
                    c_Transform2d& view);
bool GetXDataLink11(const AcDbObjectId& entity, c_RuMnPrProfil*& profil, c_RuMnBaseObject*& object,
                    c_Transform2d& view);
bool GetXDataSrafuraLink(const AcDbObjectId& entity, SectionedRoute*& object, c_RuMnBaseObject*& srafura);
// `tip` stays as it was when the object has no such element type.
bool GetXDataTrupLineLink(const AcDbObjectId& entity, SectionedRoute*& object, c_RuMnPrElemTipId& tip,
                          int& line, bool& inProfile);

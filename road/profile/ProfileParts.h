#pragma once

#include "platform/database/objects/Object.h"

#include <string>
#include <vector>

class ProfilePen;
class c_RuMnAlignment;
class c_RuMnDesignNastavitve;
class c_RuMnDesignObject;
class c_RuRdRoadObject;
struct c_BlockDesc;
struct c_Transform2d;

// Drawing units between the profiles of a workspace's objects.
constexpr double ProfileSpacing = 10000;

// Moves an object's profile, before it is drawn, to a place where it meets no other that the drawing shows,
// also of another workspace.
void TakeProfilePlace(c_RuMnDesignObject& object);
// The place and the scales that the settings give a profile.
c_Transform2d GetVpTransformOfSettings(const c_RuMnDesignNastavitve& settings);

// The parts of a longitudinal profile, for every kind of design object. They draw into the group that is
// open, through the profile's transform; those with a pen on its layer.

// The ground, linked to the object.
void DrawVpZeminLine(const c_RuMnDesignObject& object, const ProfilePen& pen);
// The same on its own layer, and its points if the settings ask for them.
void DrawVpZeminOznake(const c_RuMnDesignObject& object, const c_Transform2d& view);
// The scale of heights, with a line across the profile every two metres, which leaves out the labels.
void DrawVpMerilo(const c_RuMnDesignObject& object, const c_Transform2d& view,
                  const std::vector<AcDbObjectId>& labels);

// A grade line with its vertical curves, linked to it.
void DrawNiveleta(const c_RuMnAlignment& gradeLine, const ProfilePen& pen);
// From apex to apex of the main one.
void DrawVpTangente(const c_RuMnDesignObject& object, const ProfilePen& pen);
// The block on a staff over each of its apexes, higher where it would cover its neighbour. Nothing when the
// block can't be had. Gives the labels.
std::vector<AcDbObjectId> DrawVpTemeBloki(const c_RuMnDesignObject& object, const c_BlockDesc& block,
                                          const ProfilePen& pen);

// The labels along the axis, each on its own layer. Their texts make room for each other and for the others.
void DrawVpBloki(const c_RuMnDesignObject& object, const c_Transform2d& view,
                 const std::vector<AcDbObjectId>& others = {});
// The table under the datum, with a band for each of its rows.
void DrawVpTabela(c_RuRdRoadObject& road, const c_Transform2d& view);

// What DrawVpZemin, ZoomOs and ZoomVp of a design object do.
void DrawVpZeminInPlan(const c_RuMnDesignObject& object, bool eraseOnly);
// Whether the settings ask for it there, or it is in the drawing already.
bool ShowsGroundInPlan(const c_RuMnDesignObject& object);
bool ZoomToAxis(const c_RuMnAlignment& axis, bool always);
bool ZoomToVp(const c_RuMnDesignObject& object);

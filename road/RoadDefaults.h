#pragma once

#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypeId.h"

#include <string_view>

class c_RuMnDesignObject;
class c_RuMnVpTableVrsticaList;

// What a new road shows in its tables, and which of its points have lines along the axis.

// The titles of the bands under the longitudinal profile.
enum class ProfileRowText {
    SectionName = 51105,
    Station = 10,
    Terrain = 11,
    Directions = 17,
    Grades = 18,
    Twist = 19,
    CrossFalls = 20,
    GradeLine = 23,
    LeftAsphaltEdge4 = 4199,
    RightAsphaltEdge5 = 4202,
};

// Appends the bands under the longitudinal profile.
void InitVpTabelaKljuci(c_RuMnVpTableVrsticaList& rows);
// Appends the bands under a cross section: height and offset of the points of those types, then of the
// ground.
void AddSectionTableRows(c_RuMnDesignObject& object, const c_RuMnPrElemTipIdArray& types,
                         std::string_view groundType = Type::Ground.left);
// The same for the surfaces of a road.
void InitPrecniSloji(c_RuMnDesignObject& object);
// Marks the points.
void InitPrikazImena(c_RuMnDesignObject& object);

// Those of the names that the object has a type for, in their order.
c_RuMnPrElemTipIdArray FindElementTypes(const c_RuMnDesignObject& object,
                                        const std::vector<std::string_view>& names);

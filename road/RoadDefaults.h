#pragma once

#include "model/application/DesignResources.h"
#include "model/settings/ProfileTableRows.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypeId.h"

#include <string_view>

class c_RuMnDesignObject;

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
    LeftAsphaltEdge = 4199,
    RightAsphaltEdge = 4202,
};

// Of the texts in both tables, in millimetres on paper.
inline constexpr double BandTitleHeight = 4;
inline constexpr double BandValueHeight = 2;

void AddProfileBand(c_RuMnVpTableVrsticaList& rows, ProfileBand band, TextNumber auto title,
                    const char* layer, double height) {
    rows.emplace_back(band, LoadRuviString(title), layer, height, BandTitleHeight, BandValueHeight);
}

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
// Older roads show the edges of the lanes, beside which the asphalt may go on: gives these its outer edges,
// unless the user has chosen others.
void ShowOuterEdges(c_RuMnDesignObject& object);
// Where a road has two carriageways: gives them the marks of a single one, unless they have some of their own.
void MarkBothCarriageways(c_RuMnDesignObject& object);

// Those of the names that the object has a type for, in their order.
c_RuMnPrElemTipIdArray FindElementTypes(const c_RuMnDesignObject& object,
                                        const std::vector<std::string_view>& names);

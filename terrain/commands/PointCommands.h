#pragma once

#include <functional>

class c_RuTrPovrsina;
class c_RuTrTockaIdArray;

// What the user does with the points and strings of the terrain database, asking on the command line. Drawn
// points and strings are picked in the drawing; those of other terrain projects don't count.

// Adds points to the surface and draws them, until the user ends it: where the user says, or on the line
// between two points. Gives their number.
int NewTerrainPoint(c_RuTrPovrsina& povrsina);

// The next two work on one surface, or without one on all.
//
// Changes height, name and description of one drawn point.
void UpdateTerrainPoint(const c_RuTrPovrsina* only = nullptr);

// Deletes the points and strings whose pictures the user selects. Gives their number.
int DeleteTerrainPoints(const c_RuTrPovrsina* only = nullptr);
// Hears of the points before they go. One listener at most; none, with an empty function.
void SetTockeLeavingListener(std::function<void(const c_RuTrTockaIdArray&)> leaving);

// Tells the height of the current surface at one place.
void InfoTerrainHeight();

// Makes the selected strings break lines, or no break lines.
void MarkNiziConstraint();

// Deletes all points and strings. The surfaces stay, empty.
void EmptyTerrainDatabase();

// Before a survey is read over the ground, another project takes its place, or the user deletes some. What
// this gives is to be called afterwards: who knows the designs says then which of them keep their own ground.
using AfterGroundChange = std::function<void()>;
AfterGroundChange TellGroundWillChange();
void SetGroundListener(std::function<AfterGroundChange()> willChange);

// For design objects: appends the points whose pictures the user selects.
void SelectTockeInDwg(c_RuTrTockaIdArray& ids);

#pragma once

#include "xsedit/elements/PointEditing.h"

// The areas of a drawn cross section. Their points refer to those of other elements, which they so follow.

// "RuViPpEditPovrsina": asks whether to make, edit, delete or list.
void AreaMenuCommand();

void CreatePrArea();
void EditAreaPoints();
void DeletePickedArea();
void ShowAreaList();

// As PickPrElementWithPoint, among the areas.
ElementPick PickPrArea(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& area, c_RuMnPrElemPoint*& point,
                       c_Transform2d& view);

// The user picks points of the section. True when the area got some.
bool AppendAreaPoints(const c_RuMnPrProfil& profile, c_RuMnPrElement& area, const c_Transform2d& view);
bool InsertAreaPoints(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& before,
                      c_RuMnPrElement& area, const c_Transform2d& view);

#pragma once

class c_RuRdRoadObject;

// The drawing keeps how a road's cross sections were laid out on their sheets, so that these can be drawn
// anew another day without typing their sizes again.

// With the sheets of the current picture.
void KeepSheetLayout(const c_RuRdRoadObject& road);
// Takes over what the drawing has kept, unless the road has a layout of its own since it was opened.
void TakeKeptSheetLayout(const c_RuRdRoadObject& road);

#pragma once

class c_RuRdRoadObject;

// Where sections were drawn isn't saved. This lists those that stand in the drawing since an earlier session,
// so that drawing the sections again doesn't merely erase them.
void ListDrawnSections(c_RuRdRoadObject& road);

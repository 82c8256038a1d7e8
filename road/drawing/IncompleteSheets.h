#pragma once

class c_RuRdRoadObject;

// Sheets that lack sections which the road has got since they were drawn say so, and so do those whose
// sections have outgrown their room. Sections that were left out when the first sheets were drawn don't
// count: the drawing keeps with the sheets which section was the newest then.

// For the sheets of the current picture, which are about to be begun.
void NoteNewestSection(const c_RuRdRoadObject& road);
// Over each of the road's sheets, in place of what was written there before.
void MarkIncompleteSheets(c_RuRdRoadObject& road);

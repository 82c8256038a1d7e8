#pragma once

// Commands that put blocks into a cross section. A block stands by points of the section and follows them; it
// is deleted as an element.

// "RuViPpBlock": any block, on a point.
void AddBlocksCommand();
// "RuViPpBlockKota": the height of a point, or of the place where two elements meet.
void AddHeightMarksCommand();
// "RuViPpBlockNaklon": the slope between two points, in percent or as a ratio.
void AddSlopeLabelsCommand();
// "RuViPpBlockPovrsine": the list of the section's areas and lengths.
void AddAreaListCommand();

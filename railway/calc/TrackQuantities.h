#pragma once

class TrackSide;

// Adds the areas and lengths to a railway's section that is built and calculated: the road's, with outlines
// of its own for the layers of the sub-ballast. A section with a side that is neither fill nor cut gets none.
void BuildQuantities(const TrackSide& section);

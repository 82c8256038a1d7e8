#pragma once

class SectionedRoute;

// Cross sections are drawn true to size, but their texts and the distances between these have the same size
// on paper at each scale. So they are so many times as large as in a drawing at 1 : 100; 1 without an object.
double GetPaperFactor(const SectionedRoute* object);

#pragma once

// "RuViPpDimenzije": puts dimensions into a cross section, between two of its points or from the axis to one.
// They are measured again whenever the section is calculated, and are deleted as elements.
void AddDimensionsCommand();

#pragma once

// Hatches in the plan, between the lines that two points of the cross sections make along the road.

// "RuViPpSrafure": asks for one of the following.
void EditHatchesCommand();
void CreateSrafura();
// False when the user picks none.
bool DeleteSrafura();

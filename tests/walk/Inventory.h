#pragma once

#include "tests/TestPicture.h"

// What the engineer has made of each design object: by its number and name and the part's, as far as it is
// stored and nothing makes it anew.
using Inventory = std::map<std::string, std::string>;
Inventory TakeInventory();

// The parts that aren't what they were, each on a line.
std::string FindChanges(const Inventory& before, const Inventory& after);

// The sections that hold what only the engineer can make again.
int CountSectionsWithWork();

// What is drawn of all design objects, but for their cross sections, which the user places.
Picture TakePictureOfDesigns();

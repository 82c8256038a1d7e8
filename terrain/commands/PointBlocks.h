#pragma once

#include "terrain/commands/GroundInDrawing.h"
#include "terrain/model/PointSettings.h"

// Terrain points that a drawing has as block references: the place is that of the reference, height, name and
// description are texts of its attributes.
struct PointBlocks {
    AcDbObjectIdArray selection;
    std::string block;  // by its name; "*" or nothing for every block
    std::string heightTag;
    std::string nameTag;  // empty when nobody wants the name; the same for the description
    std::string opisTag;
    HeightWindow heights;
};

// Asks for all of it; the settings have the tags that Enter stands for. None when the user gives up.
std::optional<PointBlocks> AskPointBlocks(const c_RuTrTockaNastavitve& settings, bool withNames);

// Hands over each point that has a height. Tells what came of it, and gives the number of points; if there
// are any, the project is modified.
int ReadPointBlocks(const PointBlocks& blocks, GroundReceiver& receiver);

#pragma once

#include "host/drawing/Colours.h"
#include "platform/database/objects/ObjectId.h"
#include "platform/os/Record.h"

// How the terrain points of a surface are drawn: as blocks with attributes for height, name and description.
struct c_RuTrTockaNastavitve {
    std::string blockName = "STTOCKA";
    std::string blockFile = "STTOCKA.dwg";  // in the terrain's drawing folder, or a full path
    std::string layer = "RUTR_TERRAIN";
    int colour = Colour::Yellow;  // of the layer: 1 to 255, 0 by block, 256 by layer
    std::string heightTag = "VISINA";
    std::string nameTag = "OZNAKA";
    std::string opisTag = "OPIS";

    // Finds the block in the current drawing or brings it in from its file. False when neither has it.
    bool EnsureTockaBlock(AcDbObjectId& block) const;

    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

    bool operator==(const c_RuTrTockaNastavitve&) const = default;
};

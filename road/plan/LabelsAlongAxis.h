#pragma once

#include "platform/database/objects/Object.h"

#include <vector>

struct PlacedSection;

// Keeps the texts of like labels clear of each other where their sections lie close together, as a curve's
// main point and a regular section often do. The blocks stay where they are: only their attributes move.
class LabelsAlongAxis {
public:
    // A label of the next section, or another one of the same section, which then moves with the first. The
    // section outlives this.
    void Add(const PlacedSection& section, const AcDbObjectId& label);

    // Moves texts along the axis as little as it can.
    void Spread() const { Move(false); }
    // For texts on both sides of a line that runs to the left: one that would come to lie on it also moves
    // out beyond its end.
    void SpreadAlongLines() const { Move(true); }

private:
    struct Section {
        const PlacedSection* placed;
        std::vector<AcDbObjectId> labels;
    };

    void Move(bool clearsLine) const;

    std::vector<Section> m_sections;
};

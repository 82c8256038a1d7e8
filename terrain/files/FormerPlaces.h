#pragma once

#include "terrain/model/TerrainDatabase.h"

// For points that come again without their former names: a survey whose file has none, or that was numbered
// anew. They are known by their places, some centimetres beside the former ones.
struct PointAgain {
    c_RuTrTockaId former;
    c_RuTrTockaId now;
};

struct PointsAgain {
    // Each point once. Empty unless most of the new points have a single former one beside them: another
    // survey of the same ground, or a cloud of points, meets it only here and there.
    std::vector<PointAgain> points;
    // Whether they have all moved alike, as a survey does that was adjusted anew. Else they may be meant to
    // stand side by side, as the foot and the top of a kerb do.
    bool haveMovedAlike = false;
};

PointsAgain FindByPlace(const c_RuTrDatabase& database, const c_RuTrTockaIdArray& formers,
                        const c_RuTrTockaIdArray& added);

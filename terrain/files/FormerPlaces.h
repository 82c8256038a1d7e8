#pragma once

#include "terrain/model/TerrainDatabase.h"

// For points that may come again without their former names: a survey whose file has none, or that was
// numbered anew. How many have a single former one some centimetres beside them, at another height. None
// unless most are beside one: another survey of the same ground, or a cloud of points, meets it only here and
// there. They may also be meant to stand side by side, as the foot and the top of a kerb do.
std::int64_t CountPointsBeside(const c_RuTrDatabase& database, const c_RuTrTockaIdArray& formers,
                               const c_RuTrTockaIdArray& added);

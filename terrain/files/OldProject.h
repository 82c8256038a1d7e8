#pragma once

#include "terrain/model/TerrainDatabase.h"

// Terrain before there was a database: points in a row, and break lines behind them where the file has any.
// They become a surface of the new database, with a group of points and one of strings.
void ReadOldProject(RecordReader& in, bool withBreakLines, c_RuTrDatabase& database);

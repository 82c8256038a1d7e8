#pragma once

#include "model/values/DataType.h"

class ReportList;
class c_RuMnAlignment;
class c_RuMnUnits;

// A list with a row for each element of an alignment, and a column for each of some of their values. A value
// that an element doesn't have leaves its cell empty. Of the breaks that wait beyond the axis's end only the
// first has a row, which says so.
void SetCurveColumns(ReportList& list, const c_DataDescArray& columns);
void AddCurveRows(ReportList& list, const c_DataDescArray& columns, const c_RuMnAlignment& alignment,
                  const c_RuMnUnits& units);

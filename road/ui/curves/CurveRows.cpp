#include "road/ui/curves/CurveRows.h"

#include "alignment/Alignment.h"
#include "model/values/ValueId.h"
#include "platform/window/controls/ReportList.h"

void SetCurveColumns(ReportList& list, const c_DataDescArray& columns) {
    constexpr int ColumnWidth = 70;
    std::vector<ListColumn> titles;
    for (DataType type : columns)
        titles.push_back({c_DataDesc::GetTypeName(type), ColumnWidth, Qt::AlignRight});
    list.setColumns(titles);
}

void AddCurveRows(ReportList& list, const c_DataDescArray& columns, const c_RuMnAlignment& alignment,
                  const c_RuMnUnits& units) {
    for (const c_RuMnKrivina& element : alignment.Items()) {
        std::vector<std::string> cells;
        for (DataType type : columns) element.GetDataValText(type, cells.emplace_back(), units);
        list.addRow(cells);
    }
}

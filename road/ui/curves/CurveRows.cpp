#include "road/ui/curves/CurveRows.h"

#include "alignment/Alignment.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "alignment/route/Route.h"
#include "model/application/DesignResources.h"
#include "model/values/ValueId.h"
#include "platform/window/controls/ReportList.h"

namespace {

enum class CurveRowText { BeyondAxis = 50593 };

bool IsOfNextBreak(DataType type) {
    return type == DataType::DistanceToNextApex || type == DataType::GradeAfter;
}

}  // namespace

void SetCurveColumns(ReportList& list, const c_DataDescArray& columns) {
    constexpr int ColumnWidth = 70;
    std::vector<ListColumn> titles;
    for (DataType type : columns)
        titles.push_back({c_DataDesc::GetTypeName(type), ColumnWidth, Qt::AlignRight});
    list.setColumns(titles);
}

void AddCurveRows(ReportList& list, const c_DataDescArray& columns, const c_RuMnAlignment& alignment,
                  const c_RuMnUnits& units) {
    const bool isAxis = alignment.GetOwner() && &alignment == &alignment.GetOwner()->GetOs();
    std::size_t left = isAxis ? alignment.GetCount() : GetBreaksOnAxis(alignment).size();
    for (const c_RuMnKrivina& element : alignment.Items()) {
        std::vector<std::string> cells;
        for (DataType type : columns) {
            std::string& cell = cells.emplace_back();
            if (left > 0 || !IsOfNextBreak(type)) element.GetDataValText(type, cell, units);
        }
        if (left == 0) cells.back() = LoadRuviString(CurveRowText::BeyondAxis);
        list.addRow(cells);
        if (left-- == 0) break;
    }
}

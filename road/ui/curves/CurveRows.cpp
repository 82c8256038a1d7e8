#include "road/ui/curves/CurveRows.h"

#include "alignment/Alignment.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "alignment/route/Route.h"
#include "model/application/DesignResources.h"
#include "model/values/ValueId.h"
#include "platform/window/controls/ReportList.h"
#include "road/drawing/CurveLabels.h"

namespace {

enum class CurveRowText { BeyondAxis = 50593 };

bool IsOfNextBreak(DataType type) {
    return type == DataType::DistanceToNextApex || type == DataType::GradeAfter;
}

bool IsOfPreviousBreak(DataType type) {
    return type == DataType::DistanceFromPreviousApex || type == DataType::GradeBefore;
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
    const GradeLineSpan span = isAxis ? GradeLineSpan() : GetSpanOnAxis(alignment);
    const auto counts = [&](const c_RuMnKrivina* one) { return one && (isAxis || span.Holds(*one)); };
    for (const c_RuMnKrivina& element : alignment.Items()) {
        const bool isBeyond = !counts(&element);
        const bool hasNext = !isBeyond || counts(element.GetNext());
        const bool hasPrevious = !isBeyond || counts(element.GetPrev());
        if (!hasNext && !hasPrevious) continue;
        std::vector<std::string> cells;
        for (DataType type : columns) {
            std::string& cell = cells.emplace_back();
            if (HasValue(element, type) && (hasNext || !IsOfNextBreak(type)) &&
                (hasPrevious || !IsOfPreviousBreak(type)))
                element.GetDataValText(type, cell, units);
        }
        if (isBeyond) cells.back() = LoadRuviString(CurveRowText::BeyondAxis);
        list.addRow(cells);
    }
}

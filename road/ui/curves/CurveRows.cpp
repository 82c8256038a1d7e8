/*
 * Fills a list with one row per element of an alignment and one cell per requested value. For a
 * grade line it also weighs each element against the span of the axis: an element beyond it keeps
 * a row only if a straight beside it reaches the axis, and then shows only the values that count.
 */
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

// These describe the stretch up to the next break, so they are left out where that stretch doesn't
// reach the axis.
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
    // Compared by address: only the owner's own axis object counts as the axis, and all its
    // elements get a row.
    const bool isAxis = alignment.GetOwner() && &alignment == &alignment.GetOwner()->GetOs();
    const GradeLineSpan span = isAxis ? GradeLineSpan() : GetSpanOnAxis(alignment);
    // Tells whether the stretch between two neighbours overlaps the span. With a span of 0 to 500,
    // breaks at 480 and 520 do, so 520 keeps its row; 520 and 560 don't, so 560 is dropped. A
    // missing neighbour gives false, an unknown apex true.
    const auto reachesAxis = [&](const c_RuMnKrivina* first, const c_RuMnKrivina* second) {
        c_Point2d from, to;
        if (!first || !second) return false;
        return !first->GetTeme(from) || !second->GetTeme(to) || (from.x <= span.to && to.x >= span.from);
    };
    int index = -1;
    for (const c_RuMnKrivina& element : alignment.Items()) {
        // Counted for skipped elements too, because the row's data must be the element's index in
        // the alignment.
        ++index;
        const bool isBeyond = !isAxis && !span.Holds(element);
        const bool hasNext = !isBeyond || reachesAxis(&element, element.GetNext());
        const bool hasPrevious = !isBeyond || reachesAxis(element.GetPrev(), &element);
        if (!hasNext && !hasPrevious) continue;
        std::vector<std::string> cells;
        for (DataType type : columns) {
            std::string& cell = cells.emplace_back();
            if (HasValue(element, type) && (hasNext || !IsOfNextBreak(type)) &&
                (hasPrevious || !IsOfPreviousBreak(type)))
                element.GetDataValText(type, cell, units);
        }
        // In place of a value that counts for nothing there.
        if (isBeyond) (hasNext ? cells.front() : cells.back()) = LoadRuviString(CurveRowText::BeyondAxis);
        list.addRow(cells, index);
    }
}

/*
 * Writes a road's sheet layout into the extended data of the current group and reads it back.
 * ToKeep and LayoutOf share the order given by SizesOf: the application name, the number of rows,
 * then eight sizes, all numbers as reals. What was kept is taken over only while the road's layout
 * still equals the default one.
 */
#include "road/drawing/KeptSheetLayout.h"

#include "design/objects/DrawingGroups.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/Database.h"
#include "road/RoadObject.h"
#include "road/sections/SheetLayout.h"

namespace {

constexpr std::string_view Application = "RuviSheetLayout";
enum GroupCode { ApplicationName = 1001, Real = 1040 };

// What the user types in the dialogs. The drawing keeps the sizes in this order, behind the number of rows.
std::array<double*, 8> SizesOf(c_RuRdProfiliListDesc& layout) {
    // The pointers lead into the layout passed in, which must outlive them. Another order here
    // would misread drawings that are already saved.
    return {&layout.columnWidth, &layout.widthFactor, &layout.sheetWidth, &layout.sheetHeight,
            &layout.leftMargin,  &layout.rightMargin, &layout.topMargin,  &layout.bottomMargin};
}

ResultBuffer ToKeep(c_RuRdProfiliListDesc layout) {
    ResultBuffer kept;
    kept.add(ApplicationName, Application).add(Real, double(layout.rows));
    for (const double* const size : SizesOf(layout)) kept.add(Real, *size);
    return kept;
}

// None where another program has changed it.
std::optional<c_RuRdProfiliListDesc> LayoutOf(const ResultBuffer& kept) {
    constexpr double Largest = 10'000;
    c_RuRdProfiliListDesc layout;
    const std::array<double*, 8> sizes = SizesOf(layout);
    if (kept.size() != sizes.size() + 2) return std::nullopt;
    const auto isSize = [](const ResultItem& item) { return item.real() >= 0 && item.real() <= Largest; };
    // This has to precede the cast of the rows below, since converting a negative or far too large
    // real to an unsigned integer is undefined. A NaN fails the test too.
    if (!std::all_of(kept.begin() + 1, kept.end(), isSize)) return std::nullopt;
    // 2.7 rows become 2, and 0 becomes 1.
    layout.rows = std::max<std::uint32_t>(1, std::uint32_t(kept[1].real()));
    for (std::size_t i = 0; i < sizes.size(); ++i) *sizes[i] = kept[i + 2].real();
    const bool hasRoom =
        layout.columnWidth > 0 && layout.widthFactor > 0 && layout.sheetWidth > 0 && layout.sheetHeight > 0;
    return hasRoom ? std::optional(layout) : std::nullopt;
}

}  // namespace

void KeepSheetLayout(const c_RuRdRoadObject& road) {
    GetCurrentDatabase()->registerApplication(Application);
    GetGraphicalInterface().SetObjectGroupXData(ToKeep(road.GetProfiliListDesc()));
}

void TakeKeptSheetLayout(const c_RuRdRoadObject& road) {
    if (ToKeep(road.GetProfiliListDesc()) != ToKeep({})) return;
    for (const long place : FindDrawingGroupItems(road, DrawingGroup::SheetFrames)) {
        const DrawingGroupScope sheets(road, DrawingGroup::SheetFrames, place);
        // With several groups of sheets the last readable layout wins.
        if (const auto kept = LayoutOf(GetGraphicalInterface().GetObjectGroupXData(Application)))
            road.GetProfiliListDesc() = *kept;
    }
}

/*
 * Reads and rewrites the seen part of the plan in a viewport record, which stays a list of raw
 * group texts. Reading looks up single groups and turns them into a SavedView, or into none where
 * the view can't be shown as a plain plan. Writing goes through the same texts and exchanges the
 * values of the groups that describe the view, so that the rest of the record keeps its order and
 * its text.
 */
#include "platform/database/dxf/SavedView.h"

#include "platform/database/dxf/DxfText.h"
#include "platform/database/objects/ObjectExtras.h"
#include "platform/os/Text.h"

#include <cmath>
#include <map>

namespace {

enum ViewportGroup {
    Name = 2,
    CenterX = 12,  // the centre counts from the target
    CenterY = 22,
    DirectionX = 16,
    DirectionY = 26,
    DirectionZ = 36,
    TargetX = 17,
    TargetY = 27,
    Height = 40,
    Shape = 41,
    Twist = 51,
};

// The first group with the code counts, across all kept parts of the record.
std::optional<DxfItem> FindGroup(const ViewportRecord& viewport, ViewportGroup code) {
    for (const KeptGroups& kept : viewport) {
        DxfScanner scanner(kept.groups);
        for (DxfItem item; scanner.next(item);)
            if (item.code == code) return item;
    }
    return std::nullopt;
}

}  // namespace

bool IsActive(const ViewportRecord& viewport) {
    const std::optional<DxfItem> name = FindGroup(viewport, Name);
    return name && EqualsNoCase(name->text, "*Active");
}

std::optional<SavedView> GetViewOf(const ViewportRecord& viewport) {
    const auto real = [&](ViewportGroup code, double usual = 0) {
        const std::optional<DxfItem> item = FindGroup(viewport, code);
        return item ? item->real() : usual;
    };
    // Only the sign of the direction's Z matters, so (0, 0, 5) is a plan too. A missing direction
    // counts as straight down.
    const bool isPlan =
        real(DirectionX) == 0 && real(DirectionY) == 0 && real(DirectionZ, 1) > 0 && real(Twist) == 0;
    // With the target at (100, 50) and the centre at (5, -2), the view's centre is (105, 48).
    const SavedView view{{real(TargetX) + real(CenterX), real(TargetY) + real(CenterY)},
                         real(Height),
                         real(Shape, SavedView().shape)};
    // One sum tests all four numbers: an infinite or undefined one makes the whole sum so.
    const bool isFinite = std::isfinite(view.center.x + view.center.y + view.height * view.shape);
    return isPlan && isFinite && view.height > 0 && view.shape > 0 ? std::optional(view) : std::nullopt;
}

void SetViewOf(ViewportRecord& viewport, const SavedView& view) {
    // The target becomes zero, since GetViewOf adds it to the centre, and view.center already has
    // both.
    const std::map<int, double> values{{CenterX, view.center.x},
                                       {CenterY, view.center.y},
                                       {DirectionX, 0},
                                       {DirectionY, 0},
                                       {DirectionZ, 1},
                                       {TargetX, 0},
                                       {TargetY, 0},
                                       {Height, view.height},
                                       {Shape, view.shape},
                                       {Twist, 0}};
    for (KeptGroups& kept : viewport) {
        std::string groups;
        DxfScanner scanner(kept.groups);
        for (DxfItem item; scanner.next(item);) {
            // Groups are replaced where they stand; one that the record lacks is not added.
            if (const auto value = values.find(item.code); value != values.end())
                AppendGroup(groups, item.code, value->second);
            else
                AppendGroup(groups, item.code, item.text);
        }
        kept.groups = std::move(groups);
    }
}

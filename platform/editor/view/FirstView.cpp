#include "platform/editor/view/FirstView.h"

#include "platform/database/Database.h"
#include "platform/editor/view/View.h"

#include <cmath>

namespace {

std::optional<SavedView> savedView;
ViewState firstView;

// A window that changes its size keeps centre and scale.
bool IsSamePlaceAndScale(const ViewState& a, const ViewState& b) {
    constexpr double Rounding = 1e-9;
    const double ratio = (a.height / a.pixelHeight) / (b.height / b.pixelHeight);
    return a.center == b.center && std::abs(ratio - 1) < Rounding;
}

// Programs that write drawings without showing them leave a view at the origin.
bool Misses(const SavedView& view, const AcGeBoundBlock2d& drawn) {
    const AcGeVector2d half{view.height * view.shape / 2, view.height / 2};
    return !drawn.isEmpty() && drawn.isDisjoint({view.center - half, view.center + half});
}

}  // namespace

void SetFirstView(const std::optional<SavedView>& saved) {
    savedView = saved;
}

void ShowFirstView() {
    const AcGeBoundBlock2d drawn = GetCurrentDatabase()->extents().plan();
    if (savedView && !Misses(*savedView, drawn))
        SetView({savedView->center, savedView->height, GetView().pixelWidth, GetView().pixelHeight});
    else
        ZoomToBox(drawn);
    firstView = GetView();
}

std::optional<SavedView> GetViewToSave() {
    const ViewState& view = GetView();
    if (IsSamePlaceAndScale(view, firstView)) return savedView;
    return SavedView{view.center, view.height, view.width() / view.height};
}

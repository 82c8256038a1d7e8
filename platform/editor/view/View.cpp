/*
 * Keeps the view of the plan, the display that shows it, the count of waiting cursors and the
 * variables that modules read and set. ZoomToBox changes the view through SetView, which checks
 * it, ends an oblique view and tells the display. The variables for the view and the extents are
 * worked out at each reading, while the others lie in a map.
 */
#include "platform/editor/view/View.h"

#include "platform/database/Database.h"
#include "platform/editor/Documents.h"
#include "platform/editor/view/ObliqueView.h"
#include "platform/os/Text.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

namespace {

ViewState view;
DrawingDisplay emptyDisplay;
// Never null, so callers of GetDisplay() needn't test. A display has to be taken out with
// SetDisplay before it is destroyed.
DrawingDisplay* display = &emptyDisplay;
int waitCursors = 0;

// Codes of the values are those of extended data.
ResultItem Point(const AcGePoint3d& point) {
    return {1010, point};
}
ResultItem Real(double value) {
    return {1040, value};
}

// A drawing without entities has a box turned inside out.
ResultItem Corner(const AcGePoint3d& corner, double nowhere) {
    return std::isfinite(corner.x) ? Point(corner) : Point({nowhere, nowhere, nowhere});
}

// The variables that can be read but not set.
std::optional<ResultItem> HostVariable(std::string_view name) {
    const auto is = [&](std::string_view other) { return EqualsNoCase(name, other); };
    if (is("VIEWCTR")) return Point({view.center.x, view.center.y, 0});
    if (is("VIEWSIZE")) return Real(view.height);
    if (is("SCREENSIZE")) return Point({double(view.pixelWidth), double(view.pixelHeight), 0});

    const AcApDocument* document = GetDocumentManager().curDocument();
    if (!document) return std::nullopt;
    const AcDbDatabase& database = document->database();
    if (is("EXTMIN")) return Corner(database.extents().min, 1e20);
    if (is("EXTMAX")) return Corner(database.extents().max, -1e20);
    return std::nullopt;
}

std::map<std::string, ResultItem, LessNoCase>& OtherVariables() {
    static std::map<std::string, ResultItem, LessNoCase> variables{{"ERRNO", {1071, 0}}};
    return variables;
}

}  // namespace

DrawingDisplay& GetDisplay() {
    return *display;
}
void SetDisplay(DrawingDisplay* newDisplay) {
    display = newDisplay ? newDisplay : &emptyDisplay;
}

const ViewState& GetView() {
    return view;
}

bool SetView(const ViewState& newView) {
    const bool isPlace = std::isfinite(newView.center.x) && std::isfinite(newView.center.y);
    const bool hasSize = std::isfinite(newView.height) && newView.height > 0 && newView.pixelWidth > 0 &&
                         newView.pixelHeight > 0;
    if (!isPlace || !hasSize) return false;
    view = newView;
    // Done before the display is told, so that it already finds the plan if it asks for the shown
    // view.
    SetObliqueView({});
    display->viewChanged(view);
    return true;
}

void ZoomToBox(const AcGeBoundBlock2d& box) {
    constexpr double Room = 1.05;
    // Starts as a copy to keep the pixel size, also for an empty box.
    ViewState next = view;
    if (box.isEmpty()) {
        next.center = ViewState().center;
        next.height = ViewState().height;
    } else {
        const AcGeVector2d size = box.maxPoint() - box.minPoint();
        next.center = box.minPoint() + size * 0.5;
        // In 1280 by 800 pixels a box 1600 wide and 500 high needs 1600 * 800 / 1280 = 1000, with
        // the room 1050.
        const double height = std::max(size.y, size.x * view.pixelHeight / view.pixelWidth) * Room;
        if (height > 0) next.height = height;  // a single point is shown at the present scale
    }
    SetView(next);
}

bool acedGetVar(std::string_view name, ResultItem& value) {
    // The host's own values come first. For an unknown name `value` stays untouched.
    if (const auto host = HostVariable(name)) {
        value = *host;
        return true;
    }
    const auto found = OtherVariables().find(name);
    if (found == OtherVariables().end()) return false;
    value = found->second;
    return true;
}

bool acedSetVar(std::string_view name, const ResultItem& value) {
    // What the host works out itself can't be overwritten.
    if (name.empty() || HostVariable(name)) return false;
    OtherVariables().insert_or_assign(std::string(name), value);
    return true;
}

WaitCursor::WaitCursor() {
    // Waiting cursors may be nested: the first one switches it on, and the last one to go switches
    // it off.
    if (waitCursors++ == 0) display->setWaitCursor(true);
}
WaitCursor::~WaitCursor() {
    if (--waitCursors == 0) display->setWaitCursor(false);
}

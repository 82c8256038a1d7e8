/*
 * Puts a palette set where it last stood and writes its place back when it is destroyed.
 * ApplySavedState notes the path and key, without which the destructor saves nothing, then starts
 * from the caller's defaults, lays the file's numbers over them and brings the result into usable
 * bounds.
 */
#include "host/ui/RememberedPaletteSet.h"

#include <QMainWindow>

#include <algorithm>

namespace {

c_PaletteSetState::Place PlaceOf(const QRect& rectangle) {
    return {rectangle.x(), rectangle.y(), rectangle.width(), rectangle.height()};
}

// A file may hold any numbers.
QPoint CornerOf(const c_PaletteSetState::Place& place) {
    // QRect adds corner and size as int, which numbers near the limits of int would overflow.
    constexpr int FarAway = 100000;
    return {std::clamp(place.left, -FarAway, FarAway), std::clamp(place.top, -FarAway, FarAway)};
}

// So that it covers neither the command line nor a docked palette.
QRect OverDrawing(const QRect& wanted, const QMainWindow& window) {
    if (!window.isVisible()) return wanted;
    const QWidget& drawing = *window.centralWidget();
    return FitInto({drawing.mapToGlobal(QPoint()), drawing.size()}, wanted);
}

}  // namespace

c_vxoPaletteSet::c_vxoPaletteSet(const QString& title) : PaletteSet(title) {
    setMinimumSize(100, 100);
    setMaximumSize(4000, 4000);
}

c_vxoPaletteSet::~c_vxoPaletteSet() {
    // What a script did without a screen says nothing about where the user wants it.
    if (HasScreen() && !m_statePath.empty() && !m_stateKey.empty()) SaveState(m_statePath, m_stateKey);
}

QSize c_vxoPaletteSet::FitSize(const c_PaletteSetState::Place& place) const {
    // Bounded last, so 4000 wins over a larger minimum. A saved size of 0 by 0 gives the smallest
    // one, 100 by 100 unless the caller has set another.
    return QSize(place.width, place.height)
        .expandedTo(minimumSize().expandedTo({80, 80}))
        .boundedTo(maximumSize().boundedTo({4000, 4000}));
}

bool c_vxoPaletteSet::ApplySavedState(std::string_view xmlPath, std::string_view key, int defaultDockBar,
                                      const QRect& defaultRect) {
    m_statePath = xmlPath;
    m_stateKey = key;
    const QMainWindow* const window = GetMainWindow();
    if (!window) return false;

    c_PaletteSetState state;
    state.dockBar = defaultDockBar;
    if (defaultRect.isValid()) {
        // With the host's window at (100, 50), a default corner of (10, 20) becomes (110, 70) on
        // the screen.
        const QRect wanted = defaultRect.translated(window->geometry().topLeft());
        state.docked = PlaceOf(wanted);
        state.floating = PlaceOf(OverDrawing(wanted, *window));
    }
    // After the defaults, since it replaces only the numbers that the file holds.
    ReadPaletteSetState(xmlPath, key, state);

    // Docked, it still knows where it floats.
    floatAt({CornerOf(state.floating), FitSize(state.floating)});
    dockAt(state.dockBar, FitSize(state.docked));
    if (state.activePalette != 0) setActivePalette(state.activePalette);
    show();
    return true;
}

void c_vxoPaletteSet::CaptureState(c_PaletteSetState& state) const {
    state.dockBar = dockBar();
    state.floating = PlaceOf(floatingRectangle());
    state.docked = PlaceOf({mapToGlobal(QPoint()), size()});
    state.activePalette = activePalette();
    // isVisible() would also be false when only a parent is hidden.
    state.visible = !isHidden();
}

void c_vxoPaletteSet::SaveState(std::string_view xmlPath, std::string_view key) const {
    c_PaletteSetState state;
    CaptureState(state);
    WritePaletteSetState(xmlPath, key, state);
}

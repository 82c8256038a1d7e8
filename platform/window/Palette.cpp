/*
 * Docks and floats a window of tabs, and translates between Qt's dock areas and the stored
 * numbers. dockBar reads the present place as a number, and dockAt and floatAt bring a window back
 * to a stored one. The floating rectangle follows the move and resize events while the window
 * floats, and rests while it is docked.
 */
#include "platform/window/Palette.h"

#include <QGuiApplication>
#include <QMainWindow>
#include <QScreen>

#include <algorithm>
#include <utility>

namespace {

// Searched in both directions: dockBar goes from area to number, dockAt from number to area.
constexpr std::pair<int, Qt::DockWidgetArea> DockBars[] = {{59419, Qt::TopDockWidgetArea},
                                                           {59420, Qt::LeftDockWidgetArea},
                                                           {59421, Qt::RightDockWidgetArea},
                                                           {59422, Qt::BottomDockWidgetArea}};
constexpr int FloatingBar = 59423;

}  // namespace

QRect FitInto(const QRect& area, const QRect& rectangle) {
    const QSize size = rectangle.size().boundedTo(area.size());
    // The bottom right of a QRect is its last pixel inside, hence the 1. With an area of 1920 x
    // 1080 at 0,0, a rectangle of 300 x 400 at 1800,100 has its lowest corner at 1620,680 and
    // moves to 1620,100. The size is bounded first, so this corner never lies before the area's
    // own, as std::clamp requires.
    const QPoint lowest = area.bottomRight() - QPoint(size.width() - 1, size.height() - 1);
    return {QPoint(std::clamp(rectangle.left(), area.left(), lowest.x()),
                   std::clamp(rectangle.top(), area.top(), lowest.y())),
            size};
}

PaletteSet::PaletteSet(const QString& title)
    : QDockWidget(title, GetMainWindow()), m_tabs(new QTabWidget(this)) {
    // QMainWindow tells dock windows apart by this name when it saves and restores its state.
    setObjectName(title);
    m_tabs->setDocumentMode(true);
    m_tabs->setTabBarAutoHide(true);
    // Else the Tab key would get stuck at a tab bar that is hidden.
    m_tabs->setFocusProxy(nullptr);
    m_tabs->setFocusPolicy(Qt::NoFocus);
    setWidget(m_tabs);
    // An explicit hide stays in force when the main window lays it out, so the set doesn't appear
    // before it is shown.
    hide();
    if (QMainWindow* window = GetMainWindow()) window->addDockWidget(Qt::LeftDockWidgetArea, this);
}

void PaletteSet::addPalette(const QString& name, QWidget* palette) {
    m_tabs->addTab(palette, name);
}

int PaletteSet::activePalette() const {
    return m_tabs->currentIndex();
}

void PaletteSet::setActivePalette(int index) {
    m_tabs->setCurrentIndex(index);
}

int PaletteSet::dockBar() const {
    const QMainWindow* window = GetMainWindow();
    if (isFloating() || !window) return FloatingBar;
    const Qt::DockWidgetArea area = window->dockWidgetArea(const_cast<PaletteSet*>(this));
    const auto* bar = std::ranges::find(DockBars, area, &std::pair<int, Qt::DockWidgetArea>::second);
    // An area outside the table, such as none at all, counts as floating.
    return bar == std::end(DockBars) ? FloatingBar : bar->first;
}

void PaletteSet::dockAt(int dockBar, const QSize& size) {
    QMainWindow* window = GetMainWindow();
    const auto* bar = std::ranges::find(DockBars, dockBar, &std::pair<int, Qt::DockWidgetArea>::first);
    // The number for floating isn't in the table either, so it changes nothing here; floatAt is
    // for that.
    if (!window || bar == std::end(DockBars)) return;
    setFloating(false);
    window->addDockWidget(bar->second, this);
    // At a side only the width can be chosen, at the top or bottom only the height. A size of 300
    // x 600 gives a width of 300 at 59420 and a height of 600 at 59419.
    const bool isBesides = bar->second & (Qt::LeftDockWidgetArea | Qt::RightDockWidgetArea);
    window->resizeDocks({this}, {isBesides ? size.width() : size.height()},
                        isBesides ? Qt::Horizontal : Qt::Vertical);
}

void PaletteSet::floatAt(const QRect& rectangle) {
    // The screen on which it stood may be smaller now, or gone.
    const QScreen* screen = QGuiApplication::screenAt({rectangle.center().x(), rectangle.top()});
    const QRect area = (screen ? screen : QGuiApplication::primaryScreen())->availableGeometry();
    // Worked out before the window floats, since setFloating can send events that change
    // m_floating.
    const QRect place = FitInto(area, rectangle);
    setFloating(true);
    setGeometry(place);
    // A hidden window gets its events only when it is shown, so the place is noted here as well.
    m_floating = place;
}

void PaletteSet::focusFirst() {
    activateWindow();
    // The focus starts at the set itself, so that the next child is the first control that takes
    // the keyboard.
    setFocus();
    focusNextChild();
}

QRect PaletteSet::floatingRectangle() const {
    return m_floating;
}

void PaletteSet::moveEvent(QMoveEvent* event) {
    QDockWidget::moveEvent(event);
    // While docked, the geometry is a place within the main window and would overwrite the one to
    // float at.
    if (isFloating()) m_floating = geometry();
}

void PaletteSet::resizeEvent(QResizeEvent* event) {
    QDockWidget::resizeEvent(event);
    if (isFloating()) m_floating = geometry();
}

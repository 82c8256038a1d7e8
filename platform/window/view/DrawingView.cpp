/*
 * Turns mouse events into answers to the waiting question and paints the drawing with grips,
 * rubber band and cursor on top. setQuestion decides what a click means; press, move and release
 * then lead through pick, takeGrip or finishWindow to the signal answered. The mouse position is
 * kept in Qt's logical pixels, and toDrawing and toPixel convert between these and drawing units.
 * The handlers change this state and ask for a repaint. paintEvent creates the display list and
 * its picture for the current database, so both are null before the first painting.
 */
#include "platform/window/view/DrawingView.h"

#include "platform/editor/commands/DrawCommands.h"
#include "platform/editor/input/PointMonitor.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/Picking.h"
#include "platform/os/Language.h"
#include "platform/window/ModuleMenu.h"
#include "platform/window/view/Colours.h"
#include "platform/window/view/Grips.h"
#include "platform/window/view/Legend.h"
#include "platform/window/view/Preview.h"

#include <QMouseEvent>
#include <QPainter>

#include <algorithm>
#include <cmath>

namespace {

constexpr double PickReach = 5;   // pixels around the cursor in which an entity is found
constexpr double SnapReach = 9;   // and a point of one
constexpr double CursorArm = 48;  // length of the crosshair's arms
constexpr double GripSize = 7;
constexpr int MostGrips = 1000;    // beyond, a selection is told by its colour alone
constexpr double ZoomStep = 1.25;  // for each notch of the wheel
// A drag of 300 pixels turns by 90 degrees.
constexpr double TurnStep = 0.3;   // degrees for each pixel

constexpr QColor CursorColour(235, 238, 242);
constexpr QColor GripColour(70, 150, 255);
constexpr QColor SnapColour(90, 220, 120);
constexpr QColor InsideColour(70, 150, 255);
constexpr QColor CrossingColour(90, 220, 120);

InputAnswer AnswerOf(InputAnswer::Kind kind) {
    InputAnswer answer;
    answer.kind = kind;
    return answer;
}

// Lines of one pixel lie sharp on the middle of it.
QPointF Sharp(const QPointF& p) {
    return {std::floor(p.x()) + 0.5, std::floor(p.y()) + 0.5};
}

}  // namespace

DrawingView::DrawingView(QWidget* parent) : QWidget(parent) {
    // Without tracking, Qt reports moves only while a button is held, and neither snapping nor the
    // painted crosshair could follow the mouse.
    setMouseTracking(true);
    setCursor(Qt::BlankCursor);
    // Qt then doesn't clear the widget before painting, so paintEvent has to cover all of it, with
    // the picture or with the plain background.
    setAttribute(Qt::WA_OpaquePaintEvent);
    setFocusPolicy(Qt::ClickFocus);
    // Also keeps the height above 0, by which resizeEvent, entityAt and the painting divide.
    setMinimumSize(200, 150);
}

// Members go in reverse order of declaration, so m_picture goes before the m_drawing it was built
// on.
DrawingView::~DrawingView() = default;

void DrawingView::setQuestion(const std::optional<InputRequest>& question) {
    using Kind = InputRequest::Kind;
    // Stored first, because asksForPlace and snapToPoint below read the new question from here.
    m_question = question;
    const bool asksForEntities =
        question && (question->kind == Kind::Entity || question->kind == Kind::Selection);
    // A question for a command leaves an oblique view as it is. The plan must be back before
    // snapToPoint runs, since that converts pixels by the view.
    if (asksForPlace() || asksForEntities) SetObliqueView({});
    // A window begun under the previous question must not be finished as an answer to this one.
    m_windowFrom.reset();
    m_underCursor = {};
    snapToPoint();
    update();
}

void DrawingView::addTemporaryVector(const AcGePoint2d& from, const AcGePoint2d& to, int colour,
                                     bool highlight) {
    // The colour index is resolved here, once. The vectors are painted in plan only, as paintEvent
    // leaves before them in an oblique view.
    m_temporary.push_back({from, to, LineColourOfIndex(colour), highlight});
    update();
}

void DrawingView::refresh() {
    m_temporary.clear();
    followCursor();
}

bool DrawingView::asksForPlace() const {
    using Kind = InputRequest::Kind;
    if (!m_question) return false;
    const Kind kind = m_question->kind;
    // True implies that there is a question, so callers may read m_question after it without
    // another check.
    return kind == Kind::Point || kind == Kind::Corner || kind == Kind::Distance || kind == Kind::Angle;
}

AcGePoint3d DrawingView::toDrawing(const QPointF& pixel) const {
    const ViewState view = GetShownView();
    const double unit = view.height / view.pixelHeight;
    // The view counts device pixels while Qt's events count logical ones: at a ratio of 2, the
    // position 100 is device pixel 200.
    const QPointF device = pixel * devicePixelRatioF();
    // Pixels count downwards and the drawing upwards, hence the minus for y. With 1000 by 800
    // pixels, a height of 400 and the centre at 0,0, a pixel is 0.5 units, and device pixel
    // 600,300 becomes 50,50.
    return {view.center.x + (device.x() - view.pixelWidth / 2.0) * unit,
            view.center.y - (device.y() - view.pixelHeight / 2.0) * unit, 0};
}

QPointF DrawingView::toPixel(const AcGePoint2d& point) const {
    // Goes by GetView where toDrawing goes by GetShownView, so the two undo each other only while
    // these agree.
    const ViewState& view = GetView();
    const double scale = view.pixelHeight / view.height;
    return QPointF(view.pixelWidth / 2.0 + (point.x - view.center.x) * scale,
                   view.pixelHeight / 2.0 - (point.y - view.center.y) * scale) /
           devicePixelRatioF();
}

void DrawingView::snapToPoint() {
    // Cleared before the checks, so that no old point is held when the question asks for no place
    // or the cursor is gone.
    m_snapped.reset();
    if (!asksForPlace() || !m_hasCursor || !m_drawing) return;
    double nearest = SnapReach;
    const QPointF reach(SnapReach, SnapReach);
    // The list narrows the search to items whose box touches this square; the distance in pixels
    // below then decides, which makes the reach a circle.
    const AcGeBoundBlock2d around(toDrawing(m_cursor - reach).plan(), toDrawing(m_cursor + reach).plan());
    for (const std::uint32_t number : m_drawing->find(around, 0, m_drawing->items().size())) {
        const Opened<AcDbEntity> entity(m_drawing->items()[number].id);
        if (!entity) continue;
        for (const AcGePoint3d& point : GripPoints(*entity)) {
            const QPointF away = toPixel(point.plan()) - m_cursor;
            const double distance = std::hypot(away.x(), away.y());
            // A point exactly 9 pixels away isn't caught, and of two equally near points the first
            // one found stays. Distance is measured in plan, but the point is kept with its
            // height.
            if (distance >= nearest) continue;
            nearest = distance;
            m_snapped = point;
        }
    }
}

void DrawingView::resizeEvent(QResizeEvent*) {
    ViewState view = GetView();
    const QSize size = (QSizeF(this->size()) * devicePixelRatioF()).toSize();
    // Keeps the scale and the centre: when 800 pixels showing 100 units shrink to 400, the height
    // becomes 50 and a pixel is still 0.125 units.
    view.height *= double(size.height()) / view.pixelHeight;
    view.pixelWidth = size.width();
    view.pixelHeight = size.height();
    // Read before SetView and set again after it, so that resizing keeps the oblique view whatever
    // SetView does to it.
    const std::optional<ObliqueView> oblique = GetObliqueView();
    SetView(view);
    SetObliqueView(oblique);
}

void DrawingView::mousePressEvent(QMouseEvent* event) {
    m_cursor = event->position();
    // The press may come at another place than the last move, so the snapped point is found anew
    // before pick uses it.
    snapToPoint();
    switch (event->button()) {
        case Qt::LeftButton:
            if (GetObliqueView())
                m_turned = m_cursor;
            else
                pick();
            break;
        case Qt::MiddleButton:
            m_grabbed = m_cursor;
            break;
        case Qt::RightButton:
            // As Enter, but it doesn't start a command.
            if (m_question && m_question->kind != InputRequest::Kind::Command)
                emit answered(AnswerOf(InputAnswer::Kind::Typed));
            break;
        default:
            break;
    }
}

void DrawingView::pick() {
    using Kind = InputRequest::Kind;
    // While a command is awaited, a grip under the cursor goes before picking. Once a window is
    // begun, the click belongs to the window, even on a grip.
    if (!m_question || (m_question->kind == Kind::Command && !m_windowFrom && takeGrip())) return;
    InputAnswer answer;
    answer.point = cursorPosition();
    if (asksForPlace()) {
        answer.kind = InputAnswer::Kind::Point;
        // Set before the answer goes out, so that whoever receives it finds the aim that belongs
        // to this point. A snapped point is exact and gets 0.
        SetAim(m_snapped ? 0 : PickReach * GetView().height / GetView().pixelHeight);
        emit answered(answer);
    } else if (m_windowFrom) {
        // The second click of a window drawn with two clicks.
        finishWindow();
    } else if (m_question->kind == Kind::Entity || m_question->kind == Kind::Selection ||
               m_question->kind == Kind::Command) {
        answer.kind = InputAnswer::Kind::Entity;
        answer.entity = entityAt(answer.point.plan());
        // Where nothing lies begins a window.
        if (!answer.entity && m_question->kind != Kind::Entity)
            m_windowFrom = answer.point;
        else
            emit answered(answer);
    }
}

bool DrawingView::takeGrip() {
    for (const AcDbObjectId& id : GetPickFirst()) {
        const Opened<AcDbEntity> entity(id);
        for (const AcGePoint3d& vertex : entity ? MovableVertices(*entity) : AcGePoint3dArray()) {
            const QPointF away = toPixel(vertex.plan()) - m_cursor;
            // Written as a negated comparison so that a distance that is not a number is skipped
            // as well.
            if (!(std::hypot(away.x(), away.y()) <= PickReach)) continue;
            const AcGePoint3d at = toDrawing(m_cursor);  // the command takes the vertex that is nearest
            SendMenuCommand(FormatText("movevertex %.6f,%.6f", at.x, at.y).c_str());
            // Remembered for mouseReleaseEvent, which tells by the distance whether the vertex was
            // dragged or only clicked.
            m_gripTaken = m_cursor;
            return true;
        }
    }
    return false;
}

void DrawingView::finishWindow() {
    InputAnswer answer = AnswerOf(InputAnswer::Kind::Window);
    // The window is ended before the signal goes out, so a slot that sets the next question finds
    // none open.
    answer.point = *std::exchange(m_windowFrom, std::nullopt);
    answer.corner = toDrawing(m_cursor);
    // Drawn from right to left, the window is a crossing one: from x 50 to x 20 it is, from 20 to
    // 50 it isn't. paintRubberBand shows the same rule.
    answer.crossing = answer.corner.x < answer.point.x;
    emit answered(answer);
}

void DrawingView::mouseMoveEvent(QMouseEvent* event) {
    m_cursor = event->position();
    m_hasCursor = true;
    // Each move passes on only the step since the last one, as the held position is replaced by
    // the new one at once.
    if (m_grabbed)
        moveView(m_cursor - *std::exchange(m_grabbed, m_cursor));
    else if (m_turned)
        turnView(m_cursor - *std::exchange(m_turned, m_cursor));
    else
        followCursor();
}

void DrawingView::followCursor() {
    // Comes first because the monitors and the receivers of cursorMoved get the position from
    // cursorPosition, which prefers the snapped point.
    snapToPoint();
    monitorCursor();
    emit cursorMoved();
    update();
}

void DrawingView::monitorCursor() {
    // Emptied before the checks, so that an entity doesn't stay marked once picking is no longer
    // forced or the cursor has left.
    m_underCursor = {};
    if (!m_question || !m_hasCursor || !m_drawing || GetObliqueView()) return;
    const AcEdInputPointManager& monitors = GetInputPointManager();
    if (monitors.isPickForced()) m_underCursor = entityAt(toDrawing(m_cursor).plan());
    monitors.tellMonitors(cursorPosition(), m_underCursor);
}

AcDbObjectId DrawingView::entityAt(const AcGePoint2d& place) const {
    if (!m_drawing) return {};
    // Five pixels in drawing units: with 200 units over 800 pixels, the reach is 1.25.
    const double reach = PickReach * GetView().height / height();
    AcGeBoundBlock2d around(place, place);
    around.grow(reach);
    AcDbObjectIdArray near;
    for (const std::uint32_t number : m_drawing->find(around, 0, m_drawing->items().size()))
        near.push_back(m_drawing->items()[number].id);
    // The boxes only give candidates; the exact test and the entity filter are applied here.
    return FindEntityAt(place, reach, near, GetEntityFilter());
}

void DrawingView::mouseReleaseEvent(QMouseEvent* event) {
    if (event->button() == Qt::MiddleButton) m_grabbed.reset();
    if (event->button() != Qt::LeftButton) return;
    m_turned.reset();
    // A vertex can be dragged, or put down with a second click.
    const std::optional<QPointF> grip = std::exchange(m_gripTaken, std::nullopt);
    // Horizontal and vertical way are added: 6 and 5 pixels make 11 and count as a drag, 5 and 5
    // don't. The command must already be asking for the new place; otherwise the vertex waits for
    // a second click.
    if (grip && asksForPlace() && (*grip - event->position()).manhattanLength() > 2 * PickReach)
        return pick();
    // A window can be drawn with the button held or with two clicks.
    const bool isDragged =
        m_windowFrom && (toPixel(m_windowFrom->plan()) - event->position()).manhattanLength() > 2 * PickReach;
    if (isDragged) finishWindow();
}

void DrawingView::mouseDoubleClickEvent(QMouseEvent* event) {
    // Qt sends this event in place of the second press, so a quick second click has to be handled
    // as a press or it would be lost.
    if (event->button() != Qt::MiddleButton || !m_drawing) return mousePressEvent(event);
    if (!GetObliqueView()) return ZoomToBox(m_drawing->extents());
    SetObliqueView(FitObliqueView(GetObliqueView()->viewpoint));
    update();
}

// By whole pixels of the screen, so that the picture can be moved as it is.
void DrawingView::moveView(const QPointF& pixels) {
    ViewState view = GetShownView();
    const double unit = view.height / view.pixelHeight;
    const double ratio = devicePixelRatioF();
    view.center = view.center +
                  AcGeVector2d{-std::round(pixels.x() * ratio) * unit, std::round(pixels.y() * ratio) * unit};
    SetShownView(view);
    update();
}

// The side of the drawing that is nearest to the eye follows the hand.
void DrawingView::turnView(const QPointF& pixels) {
    std::optional<ObliqueView> view = GetObliqueView();
    // The view may have gone back to plan while the button was still held.
    if (!view) return;
    view->viewpoint.bearing += pixels.x() * TurnStep;
    // Stays between the horizon and straight above. The bearing may run past 360; paintOblique
    // brings it back into range for display.
    view->viewpoint.elevation = std::clamp(view->viewpoint.elevation + pixels.y() * TurnStep, 0.0, 90.0);
    SetObliqueView(view);
    update();
}

void DrawingView::wheelEvent(QWheelEvent* event) {
    m_cursor = event->position();
    // Qt reports 120 for one notch, so a notch forward gives 0.8 and one back 1.25.
    const double factor = std::pow(ZoomStep, -event->angleDelta().y() / 120.0);
    const AcGePoint2d fixed = toDrawing(m_cursor).plan();
    ViewState view = GetShownView();
    view.height = std::clamp(view.height * factor, 1e-4, 1e10);
    // Keeps the place under the cursor fixed. With it at x 10, the centre at 20 and the height
    // going from 100 to 80, the centre moves to 18. The ratio uses the limited height, so nothing
    // shifts at the end of the range.
    view.center = fixed + (view.center - fixed) * (view.height / GetShownView().height);
    SetShownView(view);
    update();
    event->accept();
}

void DrawingView::leaveEvent(QEvent*) {
    m_hasCursor = false;
    update();
}

void DrawingView::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    AcDbDatabase* database = GetCurrentDatabase();
    if (!m_drawing || m_drawing->database() != database) {
        // The picture is built on the list and must go before the list is replaced.
        m_picture.reset();
        m_drawing = database ? std::make_unique<DisplayList>(*database) : nullptr;
        if (m_drawing) m_picture = std::make_unique<Picture>(*m_drawing);
    }
    if (!m_picture) return painter.fillRect(rect(), BackgroundColour);

    // A copy, since the marked entities and the one under the cursor are added for painting only
    // and must not join the selection.
    AcDbObjectIdArray marked = selected();
    const AcDbObjectIdArray& picked = GetMarkedEntities();
    marked.insert(marked.end(), picked.begin(), picked.end());
    if (m_underCursor) marked.push_back(m_underCursor);
    m_drawing->select(marked);
    const std::optional<ObliqueView>& oblique = GetObliqueView();
    m_drawing->lookFrom(oblique ? std::optional(oblique->viewpoint) : std::nullopt);
    QImage image = m_picture->show(GetShownView());
    image.setDevicePixelRatio(devicePixelRatioF());
    painter.drawImage(QPointF(), image);
    // What follows is placed by toPixel, which knows only the plan.
    if (oblique) return paintOblique(painter);

    painter.setRenderHint(QPainter::Antialiasing);
    for (const TemporaryVector& vector : m_temporary) {
        painter.setPen(QPen(QColor(vector.colour), 1, vector.highlight ? Qt::DashLine : Qt::SolidLine));
        painter.drawLine(toPixel(vector.from), toPixel(vector.to));
    }
    painter.setRenderHint(QPainter::Antialiasing, false);
    paintGrips(painter);
    PaintLegend(painter, height(), GetView().height / height());
    if (!m_hasCursor || m_grabbed) return;
    paintRubberBand(painter);
    paintCursor(painter);
}

void DrawingView::paintOblique(QPainter& painter) const {
    constexpr int Margin = 12;
    const Viewpoint& from = GetObliqueView()->viewpoint;
    const std::string hint = FormatText(
        HostText("From bearing %.0f°, %.0f° above the horizon. Drag to turn; \"view top\" shows the plan."),
        std::remainder(from.bearing - 180, 360) + 180, from.elevation);
    painter.setPen(CursorColour);
    painter.drawText(Margin, height() - Margin, QString::fromStdString(hint));
    if (m_hasCursor) paintCursor(painter);
}

const AcDbObjectIdArray& DrawingView::selected() const {
    const bool isSelecting = m_question && m_question->kind == InputRequest::Kind::Selection;
    // May refer into m_question, so it holds only until the next question is set.
    return isSelecting ? m_question->selected : GetPickFirst();
}

void DrawingView::paintGrips(QPainter& painter) const {
    painter.setPen(QColor(BackgroundColour));
    painter.setBrush(GripColour);
    int count = 0;
    for (const AcDbObjectId& id : selected()) {
        const Opened<AcDbEntity> entity(id);
        if (!entity) continue;
        for (const AcGePoint3d& point : GripPoints(*entity)) {
            // Counts over all entities together: of 1200 points, the first 1000 get a square.
            if (++count > MostGrips) return;
            // An odd size around the middle of a pixel puts the corner on a whole one: 100.2
            // becomes 100.5, and the square starts at 97.
            const QPointF corner = Sharp(toPixel(point.plan())) - QPointF(GripSize / 2, GripSize / 2);
            painter.drawRect(QRectF(corner, QSizeF(GripSize, GripSize)));
        }
    }
}

void DrawingView::paintRubberBand(QPainter& painter) const {
    const QPointF cursor = toPixel(cursorPosition().plan());
    const bool isCorner = m_question && m_question->kind == InputRequest::Kind::Corner;
    // A window or corner goes before a preview, and a preview before the plain line from the base
    // point.
    if (m_windowFrom || (isCorner && m_question->base)) {
        const QPointF from = toPixel((m_windowFrom ? *m_windowFrom : *m_question->base).plan());
        const bool isCrossing = cursor.x() < from.x();
        QColor colour = isCrossing ? CrossingColour : InsideColour;
        painter.setPen(QPen(colour, 1, isCrossing ? Qt::DashLine : Qt::SolidLine));
        colour.setAlpha(40);
        painter.setBrush(colour);
        painter.drawRect(QRectF(Sharp(from), Sharp(cursor)).normalized());
    } else if (const AcDbEntity* dragged =
                   m_question && m_question->preview ? m_question->preview(cursorPosition()) : nullptr) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(CursorColour);
        PaintPreview(painter, *dragged, GetView().height / height(),
                     [this](const AcGePoint2d& p) { return toPixel(p); });
        painter.setRenderHint(QPainter::Antialiasing, false);
    } else if (asksForPlace() && m_question->base) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(CursorColour, 1, Qt::DashLine));
        painter.drawLine(toPixel(m_question->base->plan()), cursor);
        painter.setRenderHint(QPainter::Antialiasing, false);
    }
}

void DrawingView::paintCursor(QPainter& painter) const {
    using Kind = InputRequest::Kind;
    // Without a question the cursor is a bare crosshair, as for text. Entities get the pick box
    // alone, a command both.
    const Kind kind = m_question ? m_question->kind : Kind::Text;
    const bool picksEntities = kind == Kind::Entity || kind == Kind::Selection;
    const QPointF middle = Sharp(m_cursor);
    painter.setPen(CursorColour);
    // Grips and windows leave their brush set, which would fill the boxes drawn here.
    painter.setBrush(Qt::NoBrush);
    if (picksEntities || kind == Kind::Command)
        painter.drawRect(QRectF(middle, middle).adjusted(-PickReach, -PickReach, PickReach, PickReach));
    if (!picksEntities) {
        painter.drawLine(middle - QPointF(CursorArm, 0), middle + QPointF(CursorArm, 0));
        painter.drawLine(middle - QPointF(0, CursorArm), middle + QPointF(0, CursorArm));
    }
    if (!m_snapped) return;
    const QPointF held = Sharp(toPixel(m_snapped->plan()));
    painter.setPen(QPen(SnapColour, 2));
    painter.drawRect(QRectF(held, held).adjusted(-6, -6, 6, 6));
}

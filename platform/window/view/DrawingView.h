#pragma once

#include "platform/editor/input/InputSource.h"
#include "platform/window/view/Picture.h"

#include <QWidget>

#include <memory>
#include <optional>

// Shows the current drawing and lets the user answer in it. The wheel zooms at the cursor, the middle button
// moves the view and, pressed twice, shows everything. In an oblique view the left button turns the drawing,
// and a question for a place or an entity brings the plan back.
class DrawingView : public QWidget {
    Q_OBJECT

public:
    explicit DrawingView(QWidget* parent);
    ~DrawingView() override;

    // What the cursor shows and what a click means from now on; none while no question waits.
    void setQuestion(const std::optional<InputRequest>& question);
    // Stays until the view or the drawing changes.
    void addTemporaryVector(const AcGePoint2d& from, const AcGePoint2d& to, int colour, bool highlight);
    // The view or the drawing has changed.
    void refresh();

    // Where the cursor stands, heights included when it stands on a point of an entity.
    AcGePoint3d cursorPosition() const { return m_snapped ? *m_snapped : toDrawing(m_cursor); }

signals:
    void answered(const InputAnswer& answer);
    void cursorMoved();

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void leaveEvent(QEvent* event) override;

private:
    struct TemporaryVector {
        AcGePoint2d from;
        AcGePoint2d to;
        QRgb colour;
        bool highlight;
    };

    void pick();
    // Starts moving the vertex of a selected entity whose grip lies under the cursor; false when none does.
    bool takeGrip();
    void finishWindow();
    void paintCursor(QPainter& painter) const;
    void paintRubberBand(QPainter& painter) const;
    void paintGrips(QPainter& painter) const;
    // Another place of the drawing lies under the cursor.
    void followCursor();
    void snapToPoint();
    // Tells the point monitors, and finds the entity under the cursor where picking is forced.
    void monitorCursor();
    // The entity that a click there would pick.
    AcDbObjectId entityAt(const AcGePoint2d& place) const;
    void moveView(const QPointF& pixels);
    void turnView(const QPointF& pixels);
    void paintOblique(QPainter& painter) const;
    bool asksForPlace() const;
    // What the command that asks has chosen so far, else what is selected for the next one.
    const AcDbObjectIdArray& selected() const;

    AcGePoint3d toDrawing(const QPointF& pixel) const;
    QPointF toPixel(const AcGePoint2d& point) const;

    std::unique_ptr<DisplayList> m_drawing;
    std::unique_ptr<Picture> m_picture;
    std::optional<InputRequest> m_question;
    std::vector<TemporaryVector> m_temporary;
    QPointF m_cursor;
    bool m_hasCursor = false;                 // it is over the view
    std::optional<AcGePoint3d> m_snapped;     // the entity's point that the cursor holds on to
    AcDbObjectId m_underCursor;               // marked while picking is forced
    std::optional<AcGePoint3d> m_windowFrom;  // first corner of a selection window
    std::optional<QPointF> m_grabbed;         // where the middle button holds the drawing
    std::optional<QPointF> m_turned;          // and the left one in an oblique view
    std::optional<QPointF> m_gripTaken;       // where the left button, still down, took a grip
};

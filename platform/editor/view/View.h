#pragma once

#include "platform/database/objects/ResultBuffer.h"

#include <string>
#include <string_view>

// The part of the drawing that is seen. Without a window it is kept all the same, so that a script can zoom
// and take a picture.
struct ViewState {
    AcGePoint2d center;
    double height = 1000;  // in drawing units
    int pixelWidth = 1280;
    int pixelHeight = 800;

    double width() const { return height * pixelWidth / pixelHeight; }
};

// Shows the drawing. The window registers here; without one there is a display that shows nothing.
class DrawingDisplay {
public:
    virtual ~DrawingDisplay() = default;
    virtual void viewChanged(const ViewState&) {}
    // Shows what was drawn so far, also while a command is busy.
    virtual void update() {}
    // A line on the screen alone, gone with the next repaint.
    virtual void drawTemporaryVector(const AcGePoint3d& /*from*/, const AcGePoint3d& /*to*/, int /*colour*/,
                                     bool /*highlight*/) {}
    virtual void showProgress(const std::string& /*label*/, int /*percent*/) {}
    virtual void hideProgress() {}
    virtual void setWaitCursor(bool) {}
    virtual void focusCommandLine() {}
    virtual void focusDrawing() {}
};
DrawingDisplay& GetDisplay();
// Null puts the empty display back. The display stays its owner's.
void SetDisplay(DrawingDisplay* display);

const ViewState& GetView();
// False for a view without a place or a size; the view then stays.
bool SetView(const ViewState& view);
// The smallest view with a little room around the box. An empty box gives the view of a new drawing.
void ZoomToBox(const AcGeBoundBlock2d& box);

// The host's variables: "VIEWCTR", "VIEWSIZE", "SCREENSIZE", "ERRNO", "EXTMIN", "EXTMAX" and those
// that a module sets. False for an unknown name, in any letter case.
bool acedGetVar(std::string_view name, ResultItem& value);
bool acedSetVar(std::string_view name, const ResultItem& value);

// The waiting cursor, for as long as it stands.
class WaitCursor {
public:
    WaitCursor();
    ~WaitCursor();
    WaitCursor(const WaitCursor&) = delete;
    WaitCursor& operator=(const WaitCursor&) = delete;
};

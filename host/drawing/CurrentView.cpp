/*
 * Works out the visible rectangle from the view's centre and half its width and height.
 */
#include "host/drawing/CurrentView.h"

#include "platform/editor/view/View.h"

void GetCurrentViewExtents(AcGeBoundBlock2d& box) {
    const ViewState& view = GetView();
    const AcGeVector2d toCorner{view.width() / 2, view.height / 2};
    box = {view.center - toCorner, view.center + toCorner};
}

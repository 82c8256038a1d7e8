#pragma once

#include "platform/editor/view/View.h"

#include <optional>

class AcDbEntity;
class PlanPainter;

// From where the drawing is seen, in parallel projection.
struct Viewpoint {
    double bearing = 225;   // of the eye, in degrees clockwise from the north, which is the y axis
    double elevation = 30;  // degrees above the horizon
    AcGePoint3d target = {};

    // To the right and upwards in the picture, from the target, in drawing units.
    AcGePoint2d project(const AcGePoint3d& point) const;
    bool operator==(const Viewpoint&) const = default;
};

// Gives the painter what the entity looks like from there. Nothing hides what lies behind it. Entities that
// are flat, and all that a block holds, lie at the entity's own height.
void DrawFrom(const Viewpoint& viewpoint, const AcDbEntity& entity, PlanPainter& painter);

// An oblique view is for looking alone. The view of the plan, by which commands and modules go, waits
// meanwhile, and comes back as soon as somebody sets it.
struct ObliqueView {
    Viewpoint viewpoint;
    AcGePoint2d center = {};  // as the viewpoint projects
    double height = 1000;
};

// None while the plan is shown.
const std::optional<ObliqueView>& GetObliqueView();
void SetObliqueView(const std::optional<ObliqueView>& view);

// The view that shows what lies in a part of the plan, or all where nothing lies there. When some of it has
// heights, it is fitted to that: sheets and labels at height 0 lie far below the ground.
ObliqueView FitObliqueView(const Viewpoint& direction, const AcGeBoundBlock2d& part = {});

// The part of the picture that is seen, be it the plan or an oblique view.
ViewState GetShownView();
void SetShownView(const ViewState& view);

// "view": asks from where to look at the part of the plan that is seen.
void ViewCommand();

/*
 * Shows the drawing from a slanting direction in parallel projection. An entity draws itself flat
 * into a SpacePainter, which gives the vertices their heights back. ProjectingPainter passes the
 * projected result on to another painter, while FittingPainter just measures it, to find a view
 * into which the drawing fits. ViewCommand asks for a direction, has FitObliqueView measure the
 * drawing, and stores the result in the one oblique view that is kept here. While that is set,
 * GetShownView and SetShownView work on it and leave the view of the plan alone.
 */
#include "platform/editor/view/ObliqueView.h"

#include "platform/database/entities/BlockBudget.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/Picking.h"
#include "platform/geometry/PathPiece.h"
#include "platform/os/Language.h"

#include <algorithm>
#include <map>
#include <numbers>

namespace {

constexpr double Degree = std::numbers::pi / 180;

std::optional<ObliqueView> oblique;

// The heights of the vertices in the order in which the entity draws them; one for a flat entity.
std::vector<double> HeightsOf(const AcDbEntity& entity) {
    if (const auto* line = dynamic_cast<const AcDbLine*>(&entity))
        return {line->startPoint().z, line->endPoint().z};
    if (const auto* face = dynamic_cast<const AcDbFace*>(&entity))
        return {face->corner(0).z, face->corner(1).z, face->corner(2).z, face->corner(3).z};
    // The last two corners change places: a solid stores its corners in zigzag, while its outline
    // runs 0, 1, 3, 2.
    if (const auto* solid = dynamic_cast<const AcDbSolid*>(&entity))
        return {solid->corner(0).z, solid->corner(1).z, solid->corner(3).z, solid->corner(2).z};
    if (const auto* ray = dynamic_cast<const AcDbRay*>(&entity)) return {ray->basePoint().z};

    std::vector<double> heights;
    // Control points of a spline are left out, or the heights after them would go to the wrong
    // vertices.
    if (const auto* polyline = dynamic_cast<const AcDb3dPolyline*>(&entity))
        for (const PolylineVertex& vertex : polyline->vertices())
            if (vertex.kind != VertexKind::SplineControl) heights.push_back(vertex.position.z);
    // The list must never be empty, because lift() takes one off its size. A polyline that gave no
    // heights ends up here too.
    if (heights.empty()) heights.push_back(entity.heights().lower);
    return heights;
}

// Lifts what an entity draws in the plan to its heights.
class SpacePainter : public PlanPainter {
public:
    // The heights come first: the entity calls back into path(), point() and the others while it
    // draws, and these look them up.
    void draw(const AcDbEntity& entity) {
        m_heights = HeightsOf(entity);
        entity.draw(*this);
    }

protected:
    // Vertices past the end of the list take the last height, so the single height of a flat
    // entity serves them all.
    AcGePoint3d lift(const AcGePoint2d& point, std::size_t vertex = 0) const {
        return {point.x, point.y, m_heights[std::min(vertex, m_heights.size() - 1)]};
    }

    // Arcs become chords, since they don't stay circles.
    AcGePoint3dArray lift(const BulgePath& path, bool closed) const {
        AcGePoint3dArray points;
        for (std::size_t i = 0; i < path.size(); ++i) {
            points.push_back(lift(path[i].point, i));
            // A bulge belongs to the piece that starts at its vertex. The last vertex of an open
            // path starts none; that of a closed one leads back to the first, hence the remainder
            // below.
            if (path[i].bulge == 0 || (!closed && i + 1 == path.size())) continue;
            const PathPiece arc =
                PathPiece::between(path[i].point, path[(i + 1) % path.size()].point, path[i].bulge);
            const int chords = ChordsOf(arc);
            // Just the points between the ends: the start was added above, and the end is a vertex
            // of its own. They keep the height of the start.
            for (int k = 1; k < chords; ++k)
                points.push_back(lift(arc.pointAt(arc.length() * k / chords), i));
        }
        return points;
    }

private:
    // A chord of length c strays by c * c * curvature / 8 from its arc, which gives the first rate
    // of chords per unit of length; the second keeps a chord from turning by more than 15 degrees.
    // The larger rate wins. A half circle of radius 10 is 31.4 long and has the curvature 0.1: the
    // rates are 1.58 and 0.38, which makes 50 chords.
    static int ChordsOf(const PathPiece& arc) {
        constexpr double Deviation = 0.005;  // drawing units
        constexpr double WidestTurn = 15 * Degree;
        constexpr double Most = 200;
        const double curvature = std::abs(arc.curvature);
        const double chords =
            arc.length() * std::max(std::sqrt(curvature / (8 * Deviation)), curvature / WidestTurn);
        // The limit is applied before the cast, since a double too large for an int has no defined
        // conversion. What isn't finite becomes one straight chord.
        return std::isfinite(chords) ? int(std::ceil(std::min(chords, Most))) : 1;
    }

    std::vector<double> m_heights;
};

// Keeps references to the viewpoint and the painter, so it must not outlive them; DrawFrom makes
// one for a single entity.
class ProjectingPainter final : public SpacePainter {
public:
    ProjectingPainter(const Viewpoint& viewpoint, PlanPainter& painter)
        : m_viewpoint(viewpoint), m_painter(painter) {}

    void path(const BulgePath& vertices, bool closed) override {
        m_painter.path(project(vertices, closed), closed);
    }
    void fill(const std::vector<BulgePath>& rings) override {
        std::vector<BulgePath> projected;
        for (const BulgePath& ring : rings) projected.push_back(project(ring, true));
        m_painter.fill(projected);
    }
    // A direction has no place, so it is projected as the difference of two points, in which the
    // target cancels out. Both are lifted to the same height.
    void unbounded(const AcGePoint2d& base, const AcGeVector2d& direction, bool bothWays) override {
        m_painter.unbounded(project(base), project(base + direction) - project(base), bothWays);
    }
    void point(const AcGePoint2d& position) override { m_painter.point(project(position)); }
    bool beginText(const std::array<AcGePoint2d, 4>& corners) override {
        return m_painter.beginText(
            {project(corners[0]), project(corners[1]), project(corners[2]), project(corners[3])});
    }
    void setColour(int colour) override { m_painter.setColour(colour); }
    void setLayer(const AcDbObjectId& layer) override { m_painter.setLayer(layer); }
    void setDashes(const std::vector<double>& dashes) override { m_painter.setDashes(dashes); }

private:
    AcGePoint2d project(const AcGePoint2d& point) const { return m_viewpoint.project(lift(point)); }
    BulgePath project(const BulgePath& path, bool closed) const {
        BulgePath projected;
        for (const AcGePoint3d& point : lift(path, closed)) projected.push_back({m_viewpoint.project(point)});
        return projected;
    }

    const Viewpoint& m_viewpoint;
    PlanPainter& m_painter;
};

// Measures the vertices that can be seen in a part of the plan.
class FittingPainter final : public SpacePainter {
public:
    // The same points twice: in space, for the middle around which the view turns, and in the
    // picture, for its size.
    struct Measure {
        AcDbExtents space;
        AcGeBoundBlock2d picture;
    };

    FittingPainter(const Viewpoint& viewpoint, const AcGeBoundBlock2d& part)
        : m_viewpoint(viewpoint), m_part(part) {}

    // One raised vertex that was taken is enough to set the flat entities aside.
    const Measure& measure() const { return m_raised.space.isEmpty() ? m_flat : m_raised; }

    void path(const BulgePath& vertices, bool closed) override {
        for (const AcGePoint3d& point : lift(vertices, closed)) take(point);
    }
    void fill(const std::vector<BulgePath>& rings) override {
        for (const BulgePath& ring : rings) path(ring, true);
    }
    // A line without end has no extent that a view could fit.
    void unbounded(const AcGePoint2d&, const AcGeVector2d&, bool) override {}
    void point(const AcGePoint2d& position) override { take(lift(position)); }
    bool beginText(const std::array<AcGePoint2d, 4>& corners) override {
        for (const AcGePoint2d& corner : corners) point(corner);
        return false;
    }
    void setColour(int) override {}
    void setLayer(const AcDbObjectId& id) override {
        const Opened<AcDbLayerTableRecord> layer(id);
        // A layer that can't be opened counts as shown.
        m_isVisible = !layer || layer->isShown();
    }
    void setDashes(const std::vector<double>&) override {}
    // To be called before draw(), since take() chooses the measure by it for each vertex.
    void setRaised(bool raised) { m_isRaised = raised; }

private:
    void take(const AcGePoint3d& point) {
        // The part is compared with the place in the plan, not in the picture. An empty part sets
        // no limit.
        if (!m_isVisible || !(m_part.isEmpty() || m_part.contains(point.plan()))) return;
        Measure& measure = m_isRaised ? m_raised : m_flat;
        measure.space.add(point);
        measure.picture.extend(m_viewpoint.project(point));
    }

    Viewpoint m_viewpoint;
    AcGeBoundBlock2d m_part;
    Measure m_raised;
    Measure m_flat;
    bool m_isVisible = true;
    bool m_isRaised = false;
};

FittingPainter::Measure MeasureDrawing(const Viewpoint& viewpoint, const AcGeBoundBlock2d& part) {
    const BlockBudget budget(GetCurrentDatabase());
    FittingPainter painter(viewpoint, part);
    for (const AcDbObjectId& id : EntitiesInDrawingOrder()) {
        const Opened<AcDbEntity> entity(id);
        if (!entity) continue;
        const auto [low, high] = entity->heights();
        // One height other than 0 makes the whole entity raised, including its vertices at 0.
        painter.setRaised(low != 0 || high != 0);
        painter.draw(*entity);
    }
    // Returned as a copy, because measure() refers into the painter, which ends here.
    return painter.measure();
}

// None when the user gives up.
std::optional<double> AskElevation() {
    for (;;) {
        // Set anew in each round, so that a refused answer doesn't become the default of the next
        // prompt.
        double elevation = Viewpoint().elevation;
        const std::string prompt = FormatText(HostText("\nDegrees above the horizon <%.0f>: "), elevation);
        if (acedGetReal(prompt, elevation) == RTCAN) return std::nullopt;
        if (elevation >= 0 && elevation <= 90) return elevation;
        ReportFailure(HostText("An angle from 0 to 90 is needed."));
    }
}

}  // namespace

// `ahead` is the direction of sight, laid level. At an elevation of 90 degrees distances ahead
// keep their length and heights vanish; at 0 it is the other way round. With the default bearing
// of 225 and elevation of 30, a point 10 above the target lands at (0, 8.66), and one that is (10,
// 10, 0) away from it at (0, 7.07).
AcGePoint2d Viewpoint::project(const AcGePoint3d& point) const {
    const AcGeVector2d ahead{-std::sin(bearing * Degree), -std::cos(bearing * Degree)};
    const AcGeVector2d away = point.plan() - target.plan();
    return {away.dot(ahead.right()), away.dot(ahead) * std::sin(elevation * Degree) +
                                         (point.z - target.z) * std::cos(elevation * Degree)};
}

void DrawFrom(const Viewpoint& viewpoint, const AcDbEntity& entity, PlanPainter& painter) {
    ProjectingPainter(viewpoint, painter).draw(entity);
}

const std::optional<ObliqueView>& GetObliqueView() {
    return oblique;
}

void SetObliqueView(const std::optional<ObliqueView>& view) {
    oblique = view;
}

ObliqueView FitObliqueView(const Viewpoint& direction, const AcGeBoundBlock2d& part) {
    constexpr double Room = 1.1;
    ObliqueView view{direction, {}, GetView().height};
    auto measure = MeasureDrawing(direction, part);
    if (measure.space.isEmpty() && !part.isEmpty()) measure = MeasureDrawing(direction, {});
    const AcGeVector2d size = measure.picture.maxPoint() - measure.picture.minPoint();
    // The width is turned into the height that a window of this shape needs for it: a picture 1600
    // wide and 500 high in 1280 by 800 pixels needs 1600 * 800 / 1280 = 1000, with the room 1100.
    const double height = std::max(size.y, size.x * GetView().pixelHeight / GetView().pixelWidth) * Room;
    // Without a finite size the view keeps the target it was given and the height of the plan.
    if (!std::isfinite(height)) return view;

    // The view turns around the middle of what it shows.
    const auto& [low, high] = measure.space;
    view.viewpoint.target = {(low.x + high.x) / 2, (low.y + high.y) / 2, (low.z + high.z) / 2};
    // The picture was measured around the old target. A new target shifts every projected point by
    // its own projection, so the center shifts along: a middle at (5, 7) and a new target seen at
    // (5, 6) give (0, 1).
    view.center =
        AcGePoint2d() + (measure.picture.minPoint() + size * 0.5 - direction.project(view.viewpoint.target));
    // A single point has no size and is shown at the scale of the plan.
    if (height > 0) view.height = height;
    return view;
}

ViewState GetShownView() {
    const ViewState& plan = GetView();
    return oblique ? ViewState{oblique->center, oblique->height, plan.pixelWidth, plan.pixelHeight} : plan;
}

// An oblique view is replaced here directly and keeps its viewpoint, since SetView would end it.
// The pixel size in `view` then goes unused.
void SetShownView(const ViewState& view) {
    if (oblique)
        oblique = ObliqueView{oblique->viewpoint, view.center, view.height};
    else
        SetView(view);
}

void ViewCommand() {
    static const std::map<std::string, double> bearings{{"NE", 45}, {"SE", 135}, {"SW", 225}, {"NW", 315}};
    Viewpoint direction;
    // The words hold for the next request. Each one but Top needs an entry in `bearings`, or at()
    // throws.
    acedInitGet(0, "Top SW SE NE NW");
    const int status = acedGetReal(HostText("\nLook from a bearing in degrees or [Top/SW/SE/NE/NW] <SW>: "),
                                   direction.bearing);
    if (status == RTCAN) return;
    if (status == RTKWORD) {
        std::string word;
        acedGetInput(word);
        // Clearing the oblique view is enough, as the view of the plan was left as it was.
        if (word == "Top") return SetObliqueView({});
        direction.bearing = bearings.at(word);
    } else if (status == RTNORM) {
        // Only a bearing typed as a number leads to the second question; a word keeps the default
        // elevation.
        const std::optional<double> elevation = AskElevation();
        if (!elevation) return;
        direction.elevation = *elevation;
    }
    const ViewState& plan = GetView();
    // The part is what the plan shows, even while an oblique view is on: a height of 1000 in 1280
    // by 800 pixels reaches 800 to either side of the center and 500 up and down.
    const AcGeVector2d half{plan.width() / 2, plan.height / 2};
    SetObliqueView(FitObliqueView(direction, {plan.center - half, plan.center + half}));
}

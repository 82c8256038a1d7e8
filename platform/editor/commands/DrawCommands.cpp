/*
 * Draws lines and polylines from the user's answers and moves their vertices. Lines and polylines
 * enter the drawing while the questions still go on, so ending a command keeps what is drawn so
 * far. PolylineDialogue holds the path with its bulges and writes it into one entity again after
 * an answer. Moving a vertex looks for a grip near the pick, then applies the same change to a
 * clone for the preview and, once the new place is given, to the entities themselves.
 */
#include "platform/editor/commands/DrawCommands.h"

#include "platform/database/Database.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/commands/CommandContext.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/input/Selection.h"
#include "platform/editor/view/Picking.h"
#include "platform/editor/view/View.h"
#include "platform/geometry/PathPiece.h"
#include "platform/os/Language.h"

#include <numbers>

namespace {

// Needs a current drawing, which AskFirstPoint has checked for both drawing commands.
AcDbObjectId AddToDrawing(std::unique_ptr<AcDbEntity> entity) {
    const Opened<AcDbBlockTableRecord> space(GetCurrentDatabase()->modelSpace(), OpenMode::Write);
    const AcDbObjectId id = space->appendEntity(entity);
    acdbCloseObject(acdbOpenObject(id, OpenMode::Read));
    return id;
}

// An id that doesn't open, such as that of a polyline not yet drawn, is passed over.
void Erase(const AcDbObjectId& id) {
    if (const Opened<AcDbEntity> entity{id, OpenMode::Write}) entity->erase();
}

// Belongs straight after a question that returned RTKWORD.
std::string Keyword() {
    std::string word;
    acedGetInput(word);
    return word;
}

bool AskFirstPoint(AcGePoint3d& point) {
    if (!GetCurrentDatabase()) return false;
    const Opened<AcDbLayerTableRecord> layer(GetCurrentDatabase()->currentLayer());
    if (layer && !layer->isShown())
        acutPrintf(HostText("\nWhat you draw won't be seen: the current layer \"%s\" is hidden."),
                   layer->name());
    return acedGetPoint(nullptr, HostText("\nFirst point: "), point) == RTNORM;
}

// The bulge of an arc in which the way from `before` to `after` is half of the whole turn. None for a turn
// straight back, which no circle makes.
std::optional<double> BulgeOfHalfTurn(const AcGeVector2d& before, const AcGeVector2d& after) {
    constexpr double Noise = 1e-9;  // radians
    // The signed turn from one direction to the other, positive to the left. It is half of the
    // arc's sweep, and a bulge is the tangent of a quarter of the sweep, hence tan(half / 2). From
    // (0,0) through (1,1) to (2,0) the directions are (1,1) and (1,-1): cross -2, dot 0, half
    // -pi/2, bulge -1, a clockwise semicircle.
    const double half = std::atan2(before.cross(after), before.dot(after));
    if (std::abs(half) > std::numbers::pi - Noise) return std::nullopt;
    return std::abs(half) < Noise ? 0 : std::tan(half / 2);
}

// The polyline is in the drawing from its second vertex on, so that it is seen, and Esc loses nothing.
class PolylineDialogue {
public:
    explicit PolylineDialogue(const AcGePoint3d& start) : m_path{{start.plan()}}, m_elevation(start.z) {}

    // The round that finishes needs no show() here, since close() calls it itself and the other
    // ways to finish leave the path unchanged.
    void run() {
        while (askNext()) show();
    }

private:
    // False when the polyline is finished.
    bool askNext() {
        const AcGePoint2d& end = m_path.back().point;
        // Set in each round, because Undo moves the end back without a new point being given.
        SetLastPoint({end.x, end.y, m_elevation});
        // The first arc has no direction to go on in.
        if (m_drawsArcs && m_path.size() == 1) return askArcThroughPoint();

        acedInitGet(0, m_drawsArcs ? "Through Line Close Undo" : "Arc Close Undo");
        AcGePoint3d point;
        const int status =
            askEnd(m_drawsArcs ? HostText("\nEnd of the tangent arc or [Through/Line/Close/Undo]: ")
                               : HostText("\nNext point or [Arc/Close/Undo]: "),
                   {}, point);
        // A point to which no arc leads is reported by append, and the question then comes again.
        if (status == RTNORM) append(point.plan(), {});
        return status == RTKWORD ? choose(Keyword()) : status == RTNORM;
    }

    // False ends the dialogue: after a Close that worked, or when Through leads to a question
    // without an answer. A refused Close goes on asking.
    bool choose(const std::string& word) {
        if (word == "Through") return askArcThroughPoint();
        if (word == "Close") return !close();
        if (word != "Undo") {
            m_drawsArcs = word == "Arc";
        } else if (m_path.size() > 1) {
            // The vertex before becomes the end again, so the bulge of the segment that left it
            // has to go too. The first vertex stays, whatever is undone.
            m_path.pop_back();
            m_path.back().bulge = 0;
        }
        return true;
    }

    bool askArcThroughPoint() {
        const AcGePoint3d start{m_path.back().point.x, m_path.back().point.y, m_elevation};
        AcGePoint3d through, end;
        acedInitGet(0, "Line");
        const int status = acedGetPoint(&start, HostText("\nA point on the arc or [Line]: "), through);
        if (status == RTKWORD) return choose(Keyword());
        // No answer to either question finishes the polyline without this arc.
        if (status != RTNORM || askEnd(HostText("\nEnd of the arc: "), through.plan(), end) != RTNORM)
            return false;
        append(end.plan(), through.plan());
        return true;
    }

    int askEnd(const std::string& prompt, const std::optional<AcGePoint2d>& through, AcGePoint3d& end) {
        // Lives outside the lambda, which hands out its address for one cursor position after
        // another.
        AcDbPolyline piece;
        const auto preview = [&](const AcGePoint3d& cursor) -> const AcDbEntity* {
            // Where no arc leads to the cursor, the preview shows a straight.
            piece.setVertices(
                {{m_path.back().point, bulgeTo(cursor.plan(), through).value_or(0)}, {cursor.plan()}});
            return &piece;
        };
        return GetPointWithPreview(prompt, preview, end);
    }

    std::optional<double> bulgeTo(const AcGePoint2d& end, const std::optional<AcGePoint2d>& through) const {
        const AcGePoint2d& start = m_path.back().point;
        if (through) return BulgeOfHalfTurn(*through - start, end - *through);
        if (!m_drawsArcs) return 0;
        // Needs two vertices. They are there, since askNext asks for a point on the arc while the
        // path has one, and close() refuses such a path.
        const BulgeVertex& before = m_path[m_path.size() - 2];
        const PathPiece last = PathPiece::between(before.point, start, before.bulge);
        // The angle between the tangent and the chord is half of the sweep. After a straight from
        // (0,0) to (1,0), an end at (1,1) gives the directions (1,0) and (0,1): half is pi/2 and
        // the bulge 1, a semicircle to the left.
        return BulgeOfHalfTurn(last.directionAt(last.length()), end - start);
    }

    // False when no arc leads there. An end on the last vertex adds nothing but counts as done,
    // which keeps segments without length out of the path.
    bool append(const AcGePoint2d& end, const std::optional<AcGePoint2d>& through) {
        if (end.isEqualTo(m_path.back().point)) return true;
        const std::optional<double> bulge = bulgeTo(end, through);
        if (!bulge) {
            ReportFailure(HostText("No arc leads there."));
            return false;
        }
        m_path.back().bulge = *bulge;
        m_path.push_back({end});
        return true;
    }

    bool close() {
        if (m_path.size() < 2) {
            ReportFailure(HostText("There is nothing to close yet."));
            return false;
        }
        // Going to the first vertex once more puts the bulge of the closing segment on the last
        // one. If the path ends there already, nothing is appended and the pop below takes that
        // doubled vertex, with the same result.
        if (!append(AcGePoint2d(m_path.front().point), {})) return false;
        m_path.pop_back();  // the first vertex once more
        show();
        Opened<AcDbPolyline>(m_drawn, OpenMode::Write)->setClosed(true);
        return true;
    }

    // Undo back to the start erases the entity and forgets its id, so the next point begins a new
    // one. An entity that still opens takes the whole path anew.
    void show() {
        if (m_path.size() < 2) {
            Erase(std::exchange(m_drawn, {}));
        } else if (const Opened<AcDbPolyline> drawn{m_drawn, OpenMode::Write}) {
            drawn->setVertices(m_path);
        } else {
            auto polyline = std::make_unique<AcDbPolyline>(m_path);
            polyline->setElevation(m_elevation);
            m_drawn = AddToDrawing(std::move(polyline));
        }
    }

    // A vertex holds the bulge of the segment that leaves it, so append fills in the last one's
    // when the next vertex comes.
    BulgePath m_path;
    double m_elevation;
    AcDbObjectId m_drawn;
    bool m_drawsArcs = false;
};

// A flat polyline keeps its height, and its arcs their bulges.
void SetVertex(AcDbEntity& entity, std::size_t index, const AcGePoint3d& to) {
    if (auto* line = dynamic_cast<AcDbLine*>(&entity)) {
        index == 0 ? line->setStartPoint(to) : line->setEndPoint(to);
    } else if (auto* polyline = dynamic_cast<AcDbPolyline*>(&entity)) {
        polyline->setPointAt(int(index), to.plan());
    } else if (auto* older = dynamic_cast<AcDb2dPolyline*>(&entity)) {
        std::vector<PolylineVertex> vertices = older->vertices();
        // The exact class decides whether a vertex takes the new height or keeps its own z.
        const bool isInSpace = older->isA() == AcDb3dPolyline::desc();
        vertices[index].position = {to.x, to.y, isInSpace ? to.z : vertices[index].position.z};
        older->setVertices(std::move(vertices));
    }
}

// A place that was given without a height leaves each vertex at its own.
void MoveVertices(AcDbEntity& entity, const AcGePoint2d& from, const AcGePoint3d& to) {
    // Read before anything moves, so the comparison sees the old places. Several vertices in one
    // place move together, such as the two ends of a path drawn back to its start. A height of 0
    // counts as none: with z 5, a target z of 0 leaves 5, and a target z of 3 moves the end of a
    // line to 3.
    const AcGePoint3dArray vertices = MovableVertices(entity);
    for (std::size_t i = 0; i < vertices.size(); ++i)
        if (vertices[i].plan().isEqualTo(from))
            SetVertex(entity, i, {to.x, to.y, to.z == 0 ? vertices[i].z : to.z});
}

// The entity is the one that the preview shows; the point is the place that vertices of the other
// entities are compared with.
struct Grip {
    AcDbObjectId entity;
    AcGePoint3d point;
};

std::optional<Grip> FindGrip(const AcDbObjectIdArray& entities, const AcGePoint2d& near, double reach) {
    double nearest = reach;
    std::optional<Grip> found;
    for (const AcDbObjectId& id : entities) {
        const Opened<AcDbEntity> entity(id);
        for (const AcGePoint3d& vertex : entity ? MovableVertices(*entity) : AcGePoint3dArray()) {
            // Strictly nearer, so a vertex exactly at `reach` isn't taken and the first of two
            // equally near ones stays.
            if (!(vertex.plan().distanceTo(near) < nearest)) continue;
            nearest = vertex.plan().distanceTo(near);
            found = Grip{id, vertex};
        }
    }
    return found;
}

}  // namespace

// `points` holds one entry more than `lines`, so Undo drops one of each and the next line starts
// from the point before.
void LineCommand() {
    AcGePoint3dArray points(1);
    if (!AskFirstPoint(points[0])) return;
    AcDbObjectIdArray lines;
    const auto drawTo = [&](AcGePoint3d next) {
        if (next == points.back()) return;
        lines.push_back(AddToDrawing(std::make_unique<AcDbLine>(points.back(), next)));
        points.push_back(next);
    };
    for (;;) {
        AcGePoint3d next;
        // Needed in each round, since a question uses up the keywords set for it.
        acedInitGet(0, "Close Undo");
        const int status = acedGetPoint(&points.back(), HostText("\nNext point or [Close/Undo]: "), next);
        if (status == RTNORM) {
            drawTo(next);
        } else if (status != RTKWORD) {
            return;
        } else if (Keyword() == "Close") {
            // Before the first line, front and back are the same point, so Close draws nothing and
            // just ends the command.
            return drawTo(points.front());
        } else if (!lines.empty()) {
            Erase(lines.back());
            lines.pop_back();
            points.pop_back();
        }
    }
}

void PolylineCommand() {
    AcGePoint3d start;
    if (AskFirstPoint(start)) PolylineDialogue(start).run();
}

// The order is the one that SetVertex counts by: for a line, 0 is the start and 1 the end. Other
// kinds of entity give an empty list.
AcGePoint3dArray MovableVertices(const AcDbEntity& entity) {
    if (const auto* line = dynamic_cast<const AcDbLine*>(&entity))
        return {line->startPoint(), line->endPoint()};
    AcGePoint3dArray points;
    if (const auto* polyline = dynamic_cast<const AcDbPolyline*>(&entity)) {
        for (const BulgeVertex& vertex : polyline->vertices())
            points.push_back({vertex.point.x, vertex.point.y, polyline->elevation()});
    } else if (const auto* older = dynamic_cast<const AcDb2dPolyline*>(&entity)) {
        const bool isInSpace = older->isA() == AcDb3dPolyline::desc();
        for (const PolylineVertex& vertex : older->vertices()) {
            const auto& [x, y, z] = vertex.position;
            points.push_back({x, y, isInSpace ? z : older->elevation()});
        }
    }
    return points;
}

void MoveVertexCommand() {
    // Taken out of the context and kept, to be selected again after the move.
    const AcDbObjectIdArray selected = std::exchange(GetCommandContext().selectedBefore, {});
    AcGePoint3d pick;
    if (acedGetPoint(nullptr, HostText("\nVertex to move: "), pick) != RTNORM) return;
    const bool isTyped = !GetCommandContext().input.empty();
    const double reach = isTyped && selected.empty() ? TypedReach() : PickReach();
    AcDbObjectIdArray entities =
        selected.empty() ? AcDbObjectIdArray{FindEntityAt(pick.plan(), reach)} : selected;
    LeaveOutLocked(entities);
    if (entities.empty()) return;
    // Twice the reach of the entity search, so a pick that meets a line a little way from its end
    // still finds the vertex.
    const std::optional<Grip> grip = FindGrip(entities, pick.plan(), 2 * reach);
    if (!grip) return ReportFailure(HostText("No vertex of a line or polyline lies there."));

    // Owned out here because the preview returns a bare pointer that must outlive the lambda's
    // call. A fresh clone for each cursor position keeps the moves from adding up.
    std::unique_ptr<AcDbEntity> moved;
    const auto preview = [&](const AcGePoint3d& cursor) -> const AcDbEntity* {
        const Opened<AcDbEntity> entity(grip->entity);
        moved = entity ? entity->clone() : nullptr;
        if (moved) MoveVertices(*moved, grip->point.plan(), cursor);
        return moved.get();
    };
    // Without a height, so that "@" too leaves each vertex at its own.
    SetLastPoint({grip->point.x, grip->point.y, 0});
    AcGePoint3d to;
    // Up to here only clones have changed, so no answer leaves the entities as they were.
    if (GetPointWithPreview(HostText("\nNew place: "), preview, to) != RTNORM) return;
    // Selected entities that meet in the vertex stay together.
    for (const AcDbObjectId& id : entities)
        if (const Opened<AcDbEntity> entity{id, OpenMode::Write})
            MoveVertices(*entity, grip->point.plan(), to);
    SetPickFirst(selected);
}

/*
 * Turns entities picked in a drawing into points and lines of a surface. SelectGroundInDrawing
 * gets the selection, takes out what the program has drawn itself and puts the rest in drawing
 * order. ReadGround then makes a Shape of each entity, tests it against the height window and
 * hands it to the GroundReceiver, which decides what it takes. Finish comes once, after the last
 * entity, and may take back some of the counts, so the totals are told only after it.
 */
#include "terrain/commands/GroundInDrawing.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/PictureData.h"
#include "host/geometry/CurveUtilities.h"
#include "host/geometry/PolyArc3d.h"
#include "host/prompts/EditorInterface.h"
#include "host/prompts/ResourceGuard.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/editor/view/Picking.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/HeightsFound.h"
#include "terrain/application/TerrainApplication.h"

#include <unordered_set>
#include <utility>

namespace {

// Empty until SetDesignPictures is called. Calling an empty std::function throws, so
// FindProgramPictures tests it first.
std::function<AcDbObjectIdArray()> findDesignPictures;

// What an entity is for the ground.
struct Shape {
    enum Kind { None, Point, Block, Face, Line };

    Kind kind = None;
    AcGePoint3dArray points;
    AcGePoint3dArray chords{};  // of a line with arcs
};

// Such a line lies in one height, as a contour does. Chords would cut off the spurs.
void TraceArcs(const c_PolyArc3d& vertices, std::size_t most, Shape& line) {
    constexpr double Deviation = 0.01;  // metres
    BulgePath path;
    for (const c_PolyArcPoint3d& vertex : vertices) path.push_back({vertex, vertex.bulge});
    line.chords = std::exchange(line.points, {});
    // The traced points have only x and y, so all of them get the height of the first vertex.
    // ShapeOf calls this only when some bulge isn't 0, so there is a first vertex.
    for (const AcGePoint2d& point : ShapeOf(AcDbPolyline(std::move(path)), Deviation, most))
        line.points.push_back({point.x, point.y, vertices.front().z});
}

Shape ShapeOf(const AcDbObjectId& id, std::size_t mostAlongArcs) {
    c_PolyArc3d vertices;
    bool fromThreeD = false;
    // Only after a negative result are the single types below tried, one after the other.
    if (GetGraphicalInterface().GetEntityPolyArc3d(id, vertices, fromThreeD) >= 0) {
        Shape line{vertices.empty() ? Shape::None : Shape::Line, {vertices.begin(), vertices.end()}};
        if (std::ranges::any_of(vertices, &c_PolyArcPoint3d::bulge)) TraceArcs(vertices, mostAlongArcs, line);
        return line;
    }
    if (const Opened<AcDbPoint> point{id}) return {Shape::Point, {point->position()}};
    if (const Opened<AcDbFace> face{id})
        return {Shape::Face, {face->corner(0), face->corner(1), face->corner(2), face->corner(3)}};
    if (const Opened<AcDbLine> line{id}) return {Shape::Line, {line->startPoint(), line->endPoint()}};
    if (const Opened<AcDbBlockReference> block{id}) return {Shape::Block, {block->position()}};
    return {};
}

bool IsInside(const Shape& shape, const HeightWindow& window) {
    // Of blocks, the upper bound itself is left out.
    if (shape.kind == Shape::Block && shape.points[0].z == window.highest) return false;
    // One point outside is enough to leave out the whole entity. With a window from 200 to 1000, a
    // line from 990 to 1001 goes and a point at 1000 stays, but a block at 1000 doesn't.
    return std::all_of(shape.points.begin(), shape.points.end(),
                       [&](const AcGePoint3d& point) { return window.Contains(point.z); });
}

// A block counts as a point here. None mustn't come this far, since points[0] would then be read
// from an empty array.
int AddTo(GroundReceiver& receiver, const Shape& shape) {
    if (shape.kind == Shape::Line) return receiver.AddLine({shape.points, shape.chords});
    if (shape.kind == Shape::Face) return receiver.AddFace(shape.points);
    return receiver.AddPoint(c_RuTrTocka(shape.points[0], true));
}

// Of points at one place, and of lines that cross, the ground has the first one's height. Which one that is
// mustn't depend on the order of picking.
void PutInDrawingOrder(AcDbObjectIdArray& selection) {
    AcDbObjectIdArray all = EntitiesInDrawingOrder();
    auto next = all.begin();
    // The search goes on from the last match and never back, so one pass over the drawing is
    // enough. With A, B, C in the drawing, a selection of A, C passes and stays as it is; with C,
    // A the search for A begins at C and fails, and the selection is rebuilt.
    const auto comesNext = [&](const AcDbObjectId& id) {
        next = std::find(next, all.end(), id);
        return next != all.end();
    };
    if (std::ranges::all_of(selection, comesNext)) return;
    const std::unordered_set<AcDbObjectId> selected(selection.begin(), selection.end());
    std::erase_if(all, [&](const AcDbObjectId& id) { return !selected.contains(id); });
    selection = std::move(all);
}

}  // namespace

bool SelectInDrawing(ZeminText prompt, AcDbObjectIdArray& selection) {
    const SelectionPrompts prompts{ZeminPrompt(prompt), ZeminPrompt(prompt)};
    selection.clear();
    ResGuardInitGet(0);
    return ResGuardSSGet(":$", &prompts, selection) == RTNORM && !selection.empty();
}

bool SelectGroundInDrawing(ZeminText prompt, AcDbObjectIdArray& selection) {
    if (!SelectInDrawing(prompt, selection)) return false;
    const std::unordered_set<AcDbObjectId> drawn = FindProgramPictures();
    const auto leftOut = std::erase_if(selection, [&](const AcDbObjectId& id) { return drawn.contains(id); });
    if (leftOut > 0) PrintZeminText(ZeminText::DesignsLeftOut, leftOut);
    PutInDrawingOrder(selection);
    return !selection.empty();
}

std::unordered_set<AcDbObjectId> FindProgramPictures() {
    std::unordered_set<AcDbObjectId> pictures;
    for (const auto& [owner, entities] : GetPicturesByOwner(GetZeminApp()->GetDatabase().GetName()))
        pictures.insert(entities.begin(), entities.end());
    if (!findDesignPictures) return pictures;
    const AcDbObjectIdArray ofDesigns = findDesignPictures();
    pictures.insert(ofDesigns.begin(), ofDesigns.end());
    return pictures;
}

void SetDesignPictures(std::function<AcDbObjectIdArray()> find) {
    findDesignPictures = std::move(find);
}

std::optional<HeightWindow> AskHeightWindow() {
    constexpr double UsualRange = 800;
    c_AcadEditorInt& editor = GetEditorInterface();
    HeightWindow window{};
    editor.InitGet(InitGetNoEmpty);
    if (editor.GetReal(ZeminPrompt(ZeminText::LowestHeightPrompt), window.lowest) != RTNORM) return {};

    // Set before the question, as the prompt offers it and Enter, which gives RTNONE, keeps it:
    // 250 for the lowest gives 1050.
    window.highest = window.lowest + UsualRange;
    editor.InitGet(0);
    const int answer =
        editor.GetReal(ZeminPrompt(ZeminText::HighestHeightPrompt, window.highest), window.highest);
    if (answer != RTNORM && answer != RTNONE) return {};
    return window;
}

void VisitSelection(const AcDbObjectIdArray& selection,
                    const std::function<void(const AcDbObjectId&)>& visit) {
    JobMeter meter(LoadZeminString(ZeminText::ProgressLabel), selection.size());
    for (const AcDbObjectId& id : selection) meter.next(), visit(id);
}

void PrintLeftOut(const GroundLeftOut& leftOut) {
    for (const auto& [reason, count, first] : leftOut)
        PrintZeminText(reason, count, first.point.x, first.point.y, first.text);
}

int ReadGround(const AcDbObjectIdArray& selection, const HeightWindow& window, GroundReceiver& receiver) {
    std::size_t mostAlongArcs = 3'000'000;  // only a damaged drawing has more
    int used = 0, outside = 0, points = 0, lines = 0;
    HeightsFound heights;
    VisitSelection(selection, [&](const AcDbObjectId& id) {
        const Shape shape = ShapeOf(id, mostAlongArcs);
        if (shape.kind == Shape::None) return;
        // The limit is for the whole selection. A line with arcs uses up the points that tracing
        // has added: 4 vertices that became 60 points take 56 off. The limit is unsigned, and min
        // keeps it from wrapping below 0. Lines outside the window count too, since they are
        // traced before that test.
        if (!shape.chords.empty())
            mostAlongArcs -= std::min(mostAlongArcs, shape.points.size() - shape.chords.size());
        ++used;
        if (!IsInside(shape, window)) {
            ++outside;
            return;
        }
        const int added = AddTo(receiver, shape);
        (shape.kind == Shape::Line ? lines : points) += added;
        if (added == 0) return;
        for (const AcGePoint3d& point : shape.points) heights.Add(point.z);
    });
    // Points or lines that were counted above may still be refused here, so this has to come
    // before the totals and the test for SetModified.
    const GroundReceiver::Refused refused = receiver.Finish();
    points -= refused.points, lines -= refused.lines;

    PrintZeminText(ZeminText::EntitiesUsed, used, selection.size());
    // Those outside the window are in used as well, so the difference is only the entities that
    // have no shape for the ground.
    if (const long passedOver = std::ssize(selection) - used)
        PrintZeminText(ZeminText::EntitiesPassedOver, passedOver);
    if (outside > 0) PrintZeminText(ZeminText::EntitiesOutOfRange, outside, window.lowest, window.highest);
    PrintLeftOut(receiver.leftOut);
    PrintZeminText(ZeminText::TerrainAdded, points, lines);
    heights.Print();
    if (points + lines > 0) GetZeminApp()->SetModified(true);
    return points + lines;
}

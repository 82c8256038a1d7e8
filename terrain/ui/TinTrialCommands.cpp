/*
 * Three commands share one sample surface, kept in a function-local static. The first two fill it,
 * while the edge command stops if there is none. The editing command is a loop over a table: the
 * current task supplies the prompt, the keywords and the function that receives a picked point,
 * and a typed keyword selects the next task. Edits go through ShowChange, which redraws the
 * surface or prints why nothing changed.
 */
#include "terrain/ui/TinTrialCommands.h"

#include "host/drawing/ModelSpaceWriter.h"
#include "host/prompts/ResourceGuard.h"
#include "platform/database/entities/Curves.h"
#include "terrain/cdt/Surface.h"
#include "terrain/drawing/TinDrawing.h"

#include <charconv>
#include <optional>

namespace {

// Null until a command fills it. The helpers dereference it unchecked, so a command must create
// the surface or test for it before calling them.
std::unique_ptr<cdt::c_cdtSurface>& Sample() {
    static std::unique_ptr<cdt::c_cdtSurface> sample;
    return sample;
}

void MakeSample(double size) {
    Sample() = cdt::CreateSampleSurface(1, size, 1, size);
    cdt::DrawTest(*Sample());
    acedPrompt("\nvexo.cdt: new surface created!");
}

// The edit has already run when this is entered, as its result is the argument, so the drawing
// shows the surface after the change.
void ShowChange(bool done, const char* failure) {
    if (done)
        cdt::DrawTest(*Sample());
    else
        acedPrompt(failure);
}

void AddPoint(const AcGePoint3d& point) {
    // The height of the picked point is dropped: points and constraints go in at 0.
    ShowChange(Sample()->InsertPoint(point.x, point.y, 0), "\nvexo.cdt: Unable to add point!");
}

void AddLine(const AcGePoint3d& first) {
    AcGePoint3d second;
    ResGuardInitGet(InitGetNoEmpty);
    if (ResGuardGetPoint(&first, "\nvexo.cdt second point of new constraint:", second) != RTNORM) return;
    ShowChange(Sample()->InsertConstraint({first.x, first.y, 0}, {second.x, second.y, 0}),
               "\nvexo.cdt: Unable to add constraint!");
}

void RemovePoint(const AcGePoint3d& point) {
    ShowChange(Sample()->RemovePoint(point.x, point.y), "\nvexo.cdt: Unable to remove point!");
}

void Intersect(const AcGePoint3d& first) {
    c_PolyArc2d path;
    path.AddVertex(first.x, first.y, 0);
    // `last` moves on only with an accepted point, so after an unusable answer the question is
    // repeated from the same place.
    for (AcGePoint3d last = first, next;;) {
        ResGuardInitGet(0);
        const int answer = ResGuardGetPoint(&last, "\nvexo.cdt next point of intersect polyline:", next);
        // Enter ends the polyline and Esc abandons it. Enter at the first question still leaves
        // the one vertex added above.
        if (answer == RTNONE) break;
        if (answer == RTCAN) return;
        if (answer != RTNORM) continue;
        path.AddVertex(next.x, next.y, 0);
        last = next;
    }
    // Made after the last question, so a cancelled polyline never gets as far as a writer.
    c_ModelSpaceWriter writer(GetCurrentDatabase());
    cdt::DrawIntersections(*Sample(), writer, path);
}

// What the user is doing, by the keyword that leads there.
struct Task {
    // Follow compares it exactly, case included, so it must be spelled as in the keyword lists.
    std::string_view keyword;
    const char* prompt;
    // Local names, then "_" and the global names in the same order. A task leaves out its own
    // keyword, being current already.
    const char* keywords;
    void (*work)(const AcGePoint3d&);
};

// The first entry is special: CdtCommand starts with it and "New" returns to it.
constexpr Task Tasks[] = {
    {"Point", "\nvexo.cdt new point [New surface/Draw surface/add Line/Remove point/Intersect]:",
     "New Draw Line Remove Intersect _ New Draw Line Remove Intersect", AddPoint},
    {"Line",
     "\nvexo.cdt new constraint first point [New surface/Draw surface/add Point/Remove point/Intersect]:",
     "New Draw Point Remove Intersect _ New Draw Point Remove Intersect", AddLine},
    {"Remove", "\nvexo.cdt remove point [New surface/Draw surface/add Line/Point/Intersect]:",
     "New Draw Line Point Intersect _ New Draw Line Point Intersect", RemovePoint},
    {"Intersect",
     "\nvexo.cdt intersect with line first point [New surface/Draw surface/add Line/add Point/Remove point]:",
     "New Draw Line Point Remove _ New Draw Line Point Remove", Intersect},
};

// The task after a keyword.
const Task* Follow(const std::string& keyword, const Task* task) {
    // No task is called "Draw", so after drawing the search below finds nothing and the current
    // task stays.
    if (keyword == "Draw") cdt::DrawTest(*Sample());
    if (keyword == "New") {
        // Far larger than the 200 with which CdtCommand starts when there is no surface.
        MakeSample(2e7);
        return &Tasks[0];
    }
    for (const Task& other : Tasks)
        if (other.keyword == keyword) return &other;
    return task;
}

// Rotation is 0 without a suffix, 1 to 3 for a known one and -1 for an unknown one.
struct EdgeName {
    std::uint32_t number = 0;
    std::int32_t rotation = 0;
};

// "12", "E12", "E12.sym"; none for other texts.
std::optional<EdgeName> ReadEdgeName(std::string_view text) {
    if (text.starts_with('E') || text.starts_with('e')) text.remove_prefix(1);
    EdgeName edge;
    // Reads unsigned digits only, so a sign or a leading blank is an error, as is a number beyond
    // 32 bits. "E12.sym" gives 12 here and leaves ".sym", which becomes rotation 2.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), edge.number);
    text.remove_prefix(end - text.data());
    // Whatever follows the number must begin with a dot: "12x" is refused.
    if (error != std::errc() || !(text.empty() || text[0] == '.')) return {};
    if (text.empty()) return edge;

    constexpr std::pair<const char*, int> Rotations[] = {
        {".rot", 1}, {".sym", 2}, {".invrot", 3}, {".irot", 3}};
    // An unknown suffix doesn't make the name invalid: "12.abc" is passed on as edge 12 with
    // rotation -1.
    edge.rotation = -1;
    for (const auto& [name, rotation] : Rotations)
        if (EqualsNoCase(text, name)) edge.rotation = rotation;
    return edge;
}

void ShowNamedEdge() {
    std::string name;
    if (ResGuardGetString(false, "\nedge id:", name) != RTNORM) return;
    if (const std::optional<EdgeName> edge = ReadEdgeName(name))
        cdt::ShowEdge(*Sample(), edge->number, edge->rotation);
    else
        acedPrompt("\nvexo.cdt: entered invalid edge name!");
}

void ShowPickedEdge(const AcDbObjectId& picked) {
    const Opened<AcDbLine> line(picked);
    // A picked entity that can't be opened as a line is passed over, and the command asks again.
    if (!line) return;
    const AcGePoint3d &start = line->startPoint(), &end = line->endPoint();
    // The drawn line has no link to its edge, so the edge is looked up by the plan position of the
    // line's ends.
    cdt::ShowEdgesOnSegment(*Sample(), start.x, start.y, end.x, end.y);
}

}  // namespace

void CdtSampleCommand() {
    Sample() = cdt::CreateSampleSurface(1, 200, 1, 200);
    // The third line crosses the other three, near (75, 71), (108, 111) and (96, 97).
    const struct {
        c_Point25d start, end;
    } lines[] = {{{46, 88, 0}, {110, 50, 0}},
                 {{80, 134, 0}, {141, 84, 0}},
                 {{58, 51, 0}, {123, 128, 0}},
                 {{142, 26, 0}, {62, 150, 0}}};
    for (const auto& line : lines) Sample()->InsertConstraint(line.start, line.end);
    for (const c_Point2d& point : {c_Point2d(18, 52), c_Point2d(162, 153), c_Point2d(67, 110)})
        Sample()->InsertPoint(point.x, point.y, 0);
    cdt::DrawTest(*Sample());
    acedPrompt("\nvexo.cdt: new sample surface created!");
}

void CdtCommand() {
    // A surface from an earlier command is kept with its edits.
    if (!Sample()) MakeSample(200);
    const Task* task = &Tasks[0];
    for (;;) {
        AcGePoint3d point;
        std::string keyword;
        // Set anew on each pass, since the keywords change with the task.
        ResGuardInitGet(InitGetNoEmpty, task->keywords);
        const int answer = ResGuardGetPoint(nullptr, task->prompt, point);
        if (answer == RTNORM)
            task->work(point);
        else if (answer == RTKWORD && ResGuardGetInput(keyword, 128) == RTNORM)
            task = Follow(keyword, task);
        else
            return;
    }
}

void CdtEdgeCommand() {
    if (!Sample()) return acedPrompt("\nvexo.cdt: no surface !");
    for (;;) {
        AcDbObjectId picked;
        AcGePoint3d place;
        // "e" is the keyword that leads to typing an edge name instead of picking a line.
        ResGuardInitGet(InitGetAnyText, "e _ e");
        const int answer = ResGuardEntSel("\nselect edge [Edge id]: ", picked, place);
        if (answer == RTKWORD)
            ShowNamedEdge();
        else if (answer == RTNORM)
            ShowPickedEdge(picked);
        else
            return;
    }
}

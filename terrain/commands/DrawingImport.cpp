#include "terrain/commands/DrawingImport.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Arc2d.h"
#include "host/prompts/EditorInterface.h"
#include "platform/database/entities/Curves.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/commands/PointBlocks.h"

namespace {

// Empty for an entity that can't be a break line.
c_PolyArc3d BreakLineOf(const AcDbObjectId& id) {
    c_PolyArc3d vertices;
    bool fromThreeD = false;
    if (GetGraphicalInterface().GetEntityPolyArc3d(id, vertices, fromThreeD) >= 0) return vertices;
    if (const Opened<AcDbLine> line{id}) {
        for (const AcGePoint3d& end : {line->startPoint(), line->endPoint()})
            vertices.AddVertex(end.x, end.y, end.z, 0);
    } else if (const Opened<AcDbArc> entity{id}) {
        c_Arc2d arc;
        c_Point2d start, end;
        arc.Set(entity->center().plan(), entity->radius(), entity->startAngle(), entity->endAngle(),
                c_Arc2d::CounterClockwise);
        if (!arc.GetStartPoint(start) || !arc.GetEndPoint(end)) return {};
        vertices.AddVertex(start.x, start.y, entity->center().z, arc.GetBulge());
        vertices.AddVertex(end.x, end.y, entity->center().z, 0);
    }
    return vertices;
}

int Read3dBreakLines(const AcDbObjectIdArray& selection) {
    std::vector<c_RuTrNamed3dBreakLine>& lines = GetZeminApp()->GetBreakLines();
    const std::size_t before = lines.size();
    VisitSelection(selection, [&](const AcDbObjectId& id) {
        c_RuTrNamed3dBreakLine line("test");
        line.vertices = BreakLineOf(id);
        if (line.vertices.empty()) return;
        line.UpdateExtents();
        lines.push_back(std::move(line));
    });
    return static_cast<int>(lines.size() - before);
}

// Only a typed answer other than yes drops them.
bool KeepsOldBreakLines() {
    std::string answer;
    c_AcadEditorInt& editor = GetEditorInterface();
    editor.InitGet(0, LoadZeminString(ZeminText::YesNoKeywords));
    return editor.GetKword(ZeminPrompt(ZeminText::KeepOldBreakLinesPrompt), answer) != RTNORM ||
           EqualsNoCase(answer, "Da");
}

}  // namespace

int DatabaseReceiver::AddPoint(c_RuTrTocka tocka) {
    const AcGePoint3d point = tocka.point;
    if (GetZeminApp()->GetDatabase().AddTocka(m_points, std::move(tocka))) return 1;
    leftOut.Add(cdt::IsUsablePoint(point) ? ZeminText::PointsAtTakenPlaces : ZeminText::PointsTooFarOut,
                {point.plan()});
    return 0;
}

int DatabaseReceiver::AddFace(const AcGePoint3dArray& corners) {
    int added = 0;
    for (const AcGePoint3d& corner : corners) added += AddPoint(c_RuTrTocka(corner, true));
    return added;
}

int DatabaseReceiver::AddLine(const AcGePoint3dArray& vertices) {
    c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    c_RuTrNiz record;
    record.constraint = true;
    const c_RuTrNizId niz = database.AddNiz(m_strings, std::move(record));
    for (const AcGePoint3d& vertex : vertices) {
        if (database.AddTockaToNiz(niz, c_RuTrTocka(vertex, true))) continue;
        leftOut.Add(ZeminText::BreakLinesAtTakenPlaces, {vertex.plan()});
        database.RemoveNiz(niz);
        return 0;
    }
    return 1;
}

int ImportTockeFromDwgEntities(c_RuTrPovrsina& povrsina) {
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectTerrainEntities, selection)) return 0;
    const std::optional<HeightWindow> heights = AskHeightWindow();
    const c_RuTrSkupTock* points = heights ? povrsina.EnsureSkupTock(SkupTockType::FromEntities) : nullptr;
    const c_RuTrSkupNizov* strings = points ? povrsina.EnsureSkupNizov(SkupNizovType::Constraints) : nullptr;
    if (!strings) return 0;

    DatabaseReceiver receiver(points->id, strings->id);
    return ReadGround(selection, *heights, receiver);
}

int ImportTockeFromDwgBlocks(const c_RuTrTockaNastavitve& settings, const c_RuTrSkupTock& group) {
    const std::optional<PointBlocks> blocks = AskPointBlocks(settings, true);
    if (!blocks) return 0;
    DatabaseReceiver receiver(group.id);
    return ReadPointBlocks(*blocks, receiver);
}

int Import3dBreakLines() {
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectBreakLines, selection)) return 0;
    const bool drops = !GetZeminApp()->GetBreakLines().empty() && !KeepsOldBreakLines();
    if (drops) GetZeminApp()->ClearBreakLines();
    const int added = Read3dBreakLines(selection);
    if (drops || added > 0) {
        NoteGroundChanged();
        GetZeminApp()->SetModified(true);
    }
    acutPrintf("\n%s %ld.", LoadZeminString(ZeminText::BreakLinesAdded), added);
    return added;
}

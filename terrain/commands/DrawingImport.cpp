#include "terrain/commands/DrawingImport.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Arc2d.h"
#include "host/prompts/EditorInterface.h"
#include "platform/database/entities/Curves.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/commands/PointBlocks.h"

namespace {

// Takes points into one group and break lines into another.
class DatabaseReceiver final : public GroundReceiver {
public:
    DatabaseReceiver(const c_RuTrSkupTockId& points, const c_RuTrSkupNizovId& strings)
        : m_points(points), m_strings(strings) {}

    int AddPoint(const AcGePoint3d& point) override {
        return m_database.AddTocka(m_points, c_RuTrTocka(point, true)) ? 1 : 0;
    }
    int AddFace(const AcGePoint3dArray& corners) override {
        int added = 0;
        for (const AcGePoint3d& corner : corners) added += AddPoint(corner);
        return added;
    }
    // A line that meets an existing point at another height is left out as a whole.
    int AddLine(const AcGePoint3dArray& vertices) override {
        c_RuTrNiz record;
        record.constraint = true;
        const c_RuTrNizId niz = m_database.AddNiz(m_strings, std::move(record));
        for (const AcGePoint3d& vertex : vertices) {
            if (m_database.AddTockaToNiz(niz, c_RuTrTocka(vertex, true))) continue;
            m_database.RemoveNiz(niz);
            return 0;
        }
        return 1;
    }

private:
    c_RuTrDatabase& m_database = GetZeminApp()->GetDatabase();
    c_RuTrSkupTockId m_points;
    c_RuTrSkupNizovId m_strings;
};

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

int ImportTockeFromDwgEntities(c_RuTrPovrsina& povrsina) {
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectTerrainEntities, selection)) return 0;
    acutPrintf("\n%ld\n", selection.size());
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
    return ReadPointBlocks(*blocks, [&](c_RuTrTocka tocka) {
        return bool(GetZeminApp()->GetDatabase().AddTocka(group.id, std::move(tocka)));
    });
}

int Import3dBreakLines() {
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectBreakLines, selection)) return 0;
    acutPrintf("\n%ld\n", selection.size());
    const bool drops = !GetZeminApp()->GetBreakLines().empty() && !KeepsOldBreakLines();
    if (drops) GetZeminApp()->ClearBreakLines();
    const int added = Read3dBreakLines(selection);
    if (drops || added > 0) GetZeminApp()->SetModified(true);
    acutPrintf("\n%s %ld.", LoadZeminString(ZeminText::BreakLinesAdded), added);
    return added;
}

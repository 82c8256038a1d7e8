/*
 * Brings points, triangles and break lines from a drawing into the terrain database, and 3D break
 * lines into a list that the application keeps. The import functions ask their questions first and
 * then read inside RunJob. DatabaseReceiver only collects what its Add methods are given; Finish
 * stores it, points before lines, because the report on the lines depends on what was found for
 * the points. What is refused goes to leftOut together with its place. Import3dBreakLines uses no
 * receiver: it reads into a list of its own and hands that over at the end.
 */
#include "terrain/commands/DrawingImport.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Arc2d.h"
#include "host/prompts/EditorInterface.h"
#include "platform/database/entities/Curves.h"
#include "platform/editor/Jobs.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/commands/PointBlocks.h"
#include "terrain/drawing/DrawnGroups.h"
#include "terrain/files/LinesAlongMarks.h"
#include "terrain/files/RenewedLines.h"
#include "terrain/files/SurveyRead.h"
#include "terrain/model/AddedByJob.h"

namespace {

// Empty for an entity that can't be a break line.
c_PolyArc3d BreakLineOf(const AcDbObjectId& id) {
    c_PolyArc3d vertices;
    bool fromThreeD = false;
    // A negative result means that this call gave no polyline; lines and arcs are then converted
    // here.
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
        // The bulge belongs to the vertex where the curved piece starts, so the end has 0. Both
        // ends get the height of the centre.
        vertices.AddVertex(start.x, start.y, entity->center().z, arc.GetBulge());
        vertices.AddVertex(end.x, end.y, entity->center().z, 0);
    }
    return vertices;
}

std::vector<c_RuTrNamed3dBreakLine> Read3dBreakLines(const AcDbObjectIdArray& selection) {
    std::vector<c_RuTrNamed3dBreakLine> lines;
    VisitSelection(selection, [&](const AcDbObjectId& id) {
        c_RuTrNamed3dBreakLine line("test");
        line.vertices = BreakLineOf(id);
        // Entities without vertices drop out, so the size of the result is the number of lines
        // read.
        if (line.vertices.empty()) return;
        line.UpdateExtents();
        lines.push_back(std::move(line));
    });
    return lines;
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

GroundReceiver::Refused DatabaseReceiver::Finish() {
    // Has to be read before any point is stored: with 120 here, points from 121 on count as the
    // new survey in FindVerticesAmongFormer.
    m_lastBefore = GetZeminApp()->GetDatabase().GetLastTockaId();
    // An initializer in braces is evaluated from left to right, so the points are done before the
    // lines begin.
    return {FinishPoints(), FinishLines()};
}

int DatabaseReceiver::FinishPoints() {
    // AddSurvey takes m_points over, yet names the refused points by their index in that list.
    // Their places are therefore copied beforehand.
    AcGePoint2dArray places;
    for (const c_RuTrTocka& tocka : m_points) places.push_back(tocka.point.plan());
    c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    const SurveyRead read = AddSurvey(database, *database.FindSkupTock(m_group), std::move(m_points));
    if (m_faces > 0) PrintZeminText(ZeminText::TrianglesRead, m_faces);
    read.Print();
    m_isAmongFormerTold = read.among.GetCount() > 0;
    for (const std::size_t i : read.refused) leftOut.Add(ZeminText::PointsAtTakenPlaces, {places[i]});
    return static_cast<int>(read.refused.size());
}

int DatabaseReceiver::FinishLines() {
    // A receiver made for points alone has no group of lines; returning here keeps m_strings from
    // being looked up.
    if (m_lines.empty()) return 0;
    c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    LinesAlongMarks alongMarks(database, *database.FindPovrsina(database.FindSkupNizov(m_strings)->povrsina));
    RenewedLines renewed(database, m_strings);
    const auto add = [&](const AcGePoint3dArray& vertices) { return AddNiz(vertices); };
    // The lines are handed over one by one, but go into the database together in Finish, by way of
    // AddNiz.
    for (const auto& [vertices, chords] : m_lines) renewed.Take(vertices, chords);
    const RenewedLines::Result result = renewed.Finish(add);
    alongMarks.TakeOutOfGround().Print();
    m_hasRenewedLines = result.renewed > 0;
    if (m_hasRenewedLines) PrintZeminText(ZeminText::BreakLinesRenewed, result.renewed);
    // At most one of these two reports appears, and the second is left out when FinishPoints has
    // already told of points among former ones.
    if (result.beside > 0)
        PrintZeminText(ZeminText::BreakLinesBeside, result.beside, result.firstBeside.x,
                       result.firstBeside.y);
    else if (!m_isAmongFormerTold)
        FindVerticesAmongFormer().Print();
    return result.refused;
}

AmongFormer DatabaseReceiver::FindVerticesAmongFormer() const {
    const c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    const c_RuTrPovrsina& surface = *database.FindPovrsina(database.FindSkupNizov(m_strings)->povrsina);
    return FindAmongFormer(database, surface, [&](const c_RuTrTocka& tocka) {
        return tocka.id > m_lastBefore ? PointOf::NewSurvey : PointOf::FormerGround;
    });
}

int DatabaseReceiver::AddPoint(c_RuTrTocka tocka) {
    if (cdt::IsUsablePoint(tocka.point)) {
        m_points.push_back(std::move(tocka));
        // Means noted, not stored: Finish can still refuse the point when its place is taken.
        return 1;
    }
    leftOut.Add(ZeminText::PointsTooFarOut, {tocka.point.plan()});
    return 0;
}

int DatabaseReceiver::AddFace(const AcGePoint3dArray& corners) {
    ++m_faces;
    int added = 0;
    // Corners are counted for each triangle, so two triangles with a common side give 6 although
    // they have only 4 places.
    for (const AcGePoint3d& corner : corners) added += AddPoint(c_RuTrTocka(corner, true));
    return added;
}

int DatabaseReceiver::AddLine(GroundLine line) {
    m_lines.push_back(std::move(line));
    return 1;
}

c_RuTrNizId DatabaseReceiver::AddNiz(const AcGePoint3dArray& vertices) {
    c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    c_RuTrNiz record;
    record.constraint = true;
    // The record comes first because vertices are attached by its id. It is all or nothing: the
    // first vertex refused is noted, the whole line is removed again, and the empty id tells the
    // caller.
    const c_RuTrNizId niz = database.AddNiz(m_strings, std::move(record));
    for (const AcGePoint3d& vertex : vertices) {
        if (database.AddTockaToNiz(niz, c_RuTrTocka(vertex, true))) continue;
        leftOut.Add(ZeminText::BreakLinesAtTakenPlaces, {vertex.plan()});
        database.RemoveNiz(niz);
        return {};
    }
    return niz;
}

int ImportTockeFromDwgEntities(c_RuTrPovrsina& povrsina) {
    AcDbObjectIdArray selection;
    if (!SelectGroundInDrawing(ZeminText::SelectTerrainEntities, selection)) return 0;
    const std::optional<HeightWindow> heights = AskHeightWindow();
    if (!heights) return 0;

    // The groups are made only after both prompts were answered, so that cancelling leaves no new
    // ones behind.
    const c_RuTrSkupTock* points = povrsina.EnsureSkupTock(SkupTockType::FromEntities);
    const c_RuTrSkupNizov* strings = points ? povrsina.EnsureSkupNizov(SkupNizovType::Constraints) : nullptr;
    if (!strings) return 0;

    int count = 0;
    // Lives outside the job because it is asked about renewed lines afterwards.
    DatabaseReceiver receiver(points->id, strings->id);
    const bool isDone = RunJob([&] {
        const AddedByJob added(GetZeminApp()->GetDatabase(), points->id, strings->id);
        count = ReadGround(selection, *heights, receiver);
    });
    // Only a group that is already in the drawing is drawn again; one that isn't stays undrawn.
    if (isDone && receiver.HasRenewedLines() && IsDrawn(*strings)) strings->Draw();
    return count;
}

int ImportTockeFromDwgBlocks(const c_RuTrTockaNastavitve& settings, const c_RuTrSkupTock& group) {
    const std::optional<PointBlocks> blocks = AskPointBlocks(settings, true);
    if (!blocks) return 0;
    int count = 0;
    RunJob([&] {
        const AddedByJob added(GetZeminApp()->GetDatabase(), group.id);
        // No group of lines is given, so the blocks must bring points only.
        DatabaseReceiver receiver(group.id);
        count = ReadPointBlocks(*blocks, receiver);
    });
    return count;
}

int Import3dBreakLines() {
    AcDbObjectIdArray selection;
    if (!SelectGroundInDrawing(ZeminText::SelectBreakLines, selection)) return 0;
    // The question comes up only when there are old lines to lose.
    const bool drops = !GetZeminApp()->GetBreakLines().empty() && !KeepsOldBreakLines();
    std::vector<c_RuTrNamed3dBreakLine> read;
    // Until the reading is complete the old lines are untouched, so a job that is broken off
    // changes nothing.
    if (!RunJob([&] { read = Read3dBreakLines(selection); })) return 0;
    const int added = static_cast<int>(read.size());
    if (drops) GetZeminApp()->ClearBreakLines();
    std::ranges::move(read, std::back_inserter(GetZeminApp()->GetBreakLines()));
    // Dropping the old lines changes the ground too, even when the selection gave no new ones.
    if (drops || added > 0) {
        NoteGroundChanged();
        GetZeminApp()->SetModified(true);
    }
    acutPrintf("\n%s %ld.", LoadZeminString(ZeminText::BreakLinesAdded), added);
    return added;
}

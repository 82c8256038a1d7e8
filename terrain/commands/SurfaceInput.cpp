/*
 * Fills a surface that holds its own heights from the drawing or from places the user gives. The
 * two imports first ask all their questions, then hand a TinReceiver to a job that reads the
 * selection; the receiver passes points and segments to the loader, notes what was left out, and
 * builds the TIN in Finish. Adding single points and telling heights go straight to the surface
 * through small callbacks.
 */
#include "terrain/commands/SurfaceInput.h"

#include "host/prompts/EditorInterface.h"
#include "platform/editor/Jobs.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/commands/PlacePoints.h"
#include "terrain/commands/PointBlocks.h"
#include "terrain/surfaces/TinSurface.h"

namespace {

// Collects a selection for a TIN, where lines count by their segments.
class TinReceiver final : public GroundReceiver {
public:
    explicit TinReceiver(c_trPovrsinaCdt& surface) : m_loader(surface) {}

    int AddPoint(c_RuTrTocka tocka) override {
        const auto& [x, y, z] = tocka.point;
        if (m_loader.AddPoint(x, y, z)) return 1;
        leftOut.Add(ZeminText::PointsTooFarOut, {tocka.point.plan()});
        return 0;
    }
    // Three of the edges are enough to make the two triangles of the face.
    int AddFace(const AcGePoint3dArray& corners) override {
        // A face with corners 1, 2, 3, 4 gives the edges 1-2, 2-3 and 3-4; the closing edge 4-1
        // isn't added. The number given is 3, whatever the loader took of them.
        AddLine({corners});
        return 3;
    }
    int AddLine(GroundLine line) override {
        const AcGePoint3dArray& vertices = line.vertices;
        int added = 0;
        // Each vertex is joined to the one before it, so 5 vertices give up to 4 segments and a
        // single vertex gives none. A refused segment is reported only if its ends differ; a
        // repeated vertex is passed over in silence.
        for (std::size_t i = 1; i < vertices.size(); ++i) {
            const AcGePoint3d &from = vertices[i - 1], &to = vertices[i];
            if (m_loader.AddSegment(from, to))
                ++added;
            else if (from != to)
                leftOut.Add(ZeminText::UprightPieces, {from.plan()});
        }
        return added;
    }
    Refused Finish() override {
        // The lists of refused points and moved vertices are read after the building. Moved
        // vertices are reported, but don't count among the refused points.
        m_loader.Build();
        for (const c_Point25d& p : m_loader.GetRefusedPoints())
            leftOut.Add(ZeminText::PointsAtTakenPlaces, {p});
        for (const c_Point25d& p : m_loader.GetMovedVertices()) leftOut.Add(ZeminText::VerticesMoved, {p});
        return {.points = static_cast<int>(m_loader.GetRefusedPoints().size())};
    }

private:
    c_trCdtLoader m_loader;
};

}  // namespace

int ReadTinFromDrawing(c_trPovrsina& surface) {
    // This test also makes the cast to c_trPovrsinaCdt below valid.
    if (surface.GetType() != c_trPovrsina::Tin) return 0;
    AcDbObjectIdArray selection;
    if (!SelectGroundInDrawing(ZeminText::SelectTerrainEntities, selection)) return 0;
    const std::optional<HeightWindow> heights = AskHeightWindow();
    if (!heights) return 0;

    TinReceiver receiver(static_cast<c_trPovrsinaCdt&>(surface));
    // Stays 0 if the job ends before the reading has given its number.
    int count = 0;
    RunJob([&] { count = ReadGround(selection, *heights, receiver); });
    return count;
}

int ReadPointsFromBlocksInteractive(c_trPovrsina& surface) {
    if (surface.GetType() != c_trPovrsina::Tin) return 0;
    const std::optional<PointBlocks> blocks = AskPointBlocks(surface.settings, false);
    if (!blocks) return 0;

    TinReceiver receiver(static_cast<c_trPovrsinaCdt&>(surface));
    int count = 0;
    RunJob([&] { count = ReadPointBlocks(*blocks, receiver); });
    return count;
}

int AddPointsInteractive(c_trPovrsina& surface) {
    const int added = PlacePoints([&](const AcGePoint3d& p) { return surface.AddPoint(p.x, p.y, p.z); });
    // Giving up without a point leaves the project's modified flag as it was.
    if (added > 0) GetZeminApp()->SetModified(true);
    return added;
}

void ShowHeightsInteractive(c_trPovrsina& surface) {
    while (TellHeight([&](double x, double y, double& z) { return surface.GetZ(x, y, z); })) {
    }
}

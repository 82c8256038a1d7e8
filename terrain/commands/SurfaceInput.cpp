#include "terrain/commands/SurfaceInput.h"

#include "host/prompts/EditorInterface.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/commands/PlacePoints.h"
#include "terrain/commands/PointBlocks.h"
#include "terrain/surfaces/TinSurface.h"

namespace {

// Collects a selection for a TIN, where lines count by their segments.
class TinReceiver final : public GroundReceiver {
public:
    explicit TinReceiver(c_trPovrsinaCdt& surface) : m_loader(surface) {}

    int AddPoint(const AcGePoint3d& point) override { return m_loader.AddPoint(point.x, point.y, point.z); }
    // Three of the edges are enough to make the two triangles of the face.
    int AddFace(const AcGePoint3dArray& corners) override {
        AddLine(corners);
        return 3;
    }
    int AddLine(const AcGePoint3dArray& vertices) override {
        for (std::size_t i = 1; i < vertices.size(); ++i) m_loader.AddSegment(vertices[i - 1], vertices[i]);
        return static_cast<int>(vertices.size()) - 1;
    }
    void Build() { m_loader.Build(); }

private:
    c_trCdtLoader m_loader;
};

}  // namespace

int ReadTinFromDrawing(c_trPovrsina& surface) {
    if (surface.GetType() != c_trPovrsina::Tin) return 0;
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectTerrainEntities, selection)) return 0;
    acutPrintf("\n%ld\n", selection.size());
    const std::optional<HeightWindow> heights = AskHeightWindow();
    if (!heights) return 0;

    TinReceiver receiver(static_cast<c_trPovrsinaCdt&>(surface));
    const int added = ReadGround(selection, *heights, receiver);
    receiver.Build();
    return added;
}

int ReadPointsFromBlocksInteractive(c_trPovrsina& surface) {
    if (surface.GetType() != c_trPovrsina::Tin) return 0;
    const std::optional<PointBlocks> blocks = AskPointBlocks(surface.settings, false);
    if (!blocks) return 0;

    TinReceiver receiver(static_cast<c_trPovrsinaCdt&>(surface));
    const int added = ReadPointBlocks(
        *blocks, [&](const c_RuTrTocka& tocka) { return receiver.AddPoint(tocka.point) > 0; });
    receiver.Build();
    return added;
}

int AddPointsInteractive(c_trPovrsina& surface) {
    const int added = PlacePoints([&](const AcGePoint3d& p) { return surface.AddPoint(p.x, p.y, p.z); });
    if (added > 0) GetZeminApp()->SetModified(true);
    return added;
}

void ShowHeightsInteractive(c_trPovrsina& surface) {
    while (TellHeight([&](double x, double y, double& z) { return surface.GetZ(x, y, z); })) {
    }
}

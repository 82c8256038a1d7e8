/*
 * Puts a triangulation behind the surface interface: single edits and height queries go straight
 * to it, text imports go through c_trCdtLoader, and drawing goes into tagged pictures. A picture
 * is found again by the surface's key and its kind, so one kind can be replaced without touching
 * the others. A new triangulation isn't valid until it gets its first point or is loaded, which is
 * why the overview and the crossings check IsValid first.
 */
#include "terrain/surfaces/TinSurface.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/ObjectGroup.h"
#include "host/drawing/TagScope.h"
#include "host/geometry/BoundBox3d.h"
#include "host/text/Words.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/drawing/TinDrawing.h"
#include "terrain/files/Coordinate.h"
#include "terrain/files/PointLines.h"

namespace {

// The hint refers to an edge of the triangulation, so a position must not be used after the
// surface changes.
struct c_cdtPos final : c_trPovrsinaPos {
    using c_trPovrsinaPos::c_trPovrsinaPos;
    bool IsValid() const override { return found; }

    bool found = false;
    cdt::c_cdtEdge* hint = nullptr;  // where the next search starts
};

// What a surface shows in the drawing. Each is replaced or erased on its own.
enum PictureKind : std::uint16_t { Overview = 1, Points = 2, Triangles = 3, Crossings = 4 };

// Draws into one of a surface's pictures, as long as it stands. False when there is no drawing.
class Picture {
public:
    // m_isOpen is declared last and so is set when writer and scope already exist. The scope is
    // entered only if the writer could open; with eraseOld this also clears what the picture held.
    Picture(const std::string& surfaceKey, PictureKind kind, bool eraseOld)
        : m_isOpen(writer.Open() && m_scope.Enter("vexo_trapp", surfaceKey, kind, 0, eraseOld)) {}
    Picture(const c_trPovrsina& surface, PictureKind kind, bool eraseOld)
        : Picture(surface.GetKey(), kind, eraseOld) {}
    explicit operator bool() const { return m_isOpen; }

    c_ModelSpaceWriter writer;

private:
    // Must stand after writer, which it is built on; it is then also destroyed first.
    c_TagScope m_scope{writer};
    bool m_isOpen;
};

// Takes the first three words as x, y and z and ignores the rest. When it gives false, p may be
// partly filled.
bool ParsePoint(std::string_view line, c_Point25d& p) {
    std::string word;
    int n = 0;
    for (double* value : {&p.x, &p.y, &p.z}) {
        if (!GetNthWord(line, ++n, word) || !ReadCoordinate(word, *value)) return false;
    }
    return true;
}

}  // namespace

c_trPovrsinaCdt::c_trPovrsinaCdt(std::uint32_t id, std::string_view name)
    : c_trPovrsina(id, name), m_triangulation(std::make_unique<cdt::c_cdtSurface>()) {}

bool c_trPovrsinaCdt::AddPoint(double x, double y, double z) {
    constexpr double Room = 1000;
    if (!cdt::IsUsablePoint({x, y, z})) return false;
    // The first point sets the bounds: one at (5000, 2000) gives x from 4000 to 6000 and y from
    // 1000 to 3000. The check above must come first, or an unusable coordinate would end up in
    // them.
    if (!m_triangulation->IsValid()) m_triangulation->Init(x - Room, x + Room, y - Room, y + Room);
    return m_triangulation->InsertPoint(x, y, z);
}

bool c_trPovrsinaCdt::RemovePoint(double x, double y) {
    return m_triangulation->RemovePoint(x, y);
}

std::int64_t c_trPovrsinaCdt::RemovePointsInPolygons(const std::vector<c_PolyLine2d*>& polygons,
                                                     bool removeInside) {
    JobMeter meter(LoadZeminString(ZeminText::TriangulationProgress), 1);
    meter.next();
    return m_triangulation->RemovePointsInPolygons(polygons, removeInside);
}

std::int64_t c_trPovrsinaCdt::ImportText(std::string_view path) {
    c_trCdtLoader loader(*this);
    // Gives nullopt for a line that was taken, otherwise the message for lines that don't hold a
    // usable point.
    const auto take = [&](std::string_view line, long) {
        c_Point25d p;
        const bool isTaken = ParsePoint(line, p) && loader.AddPoint(p.x, p.y, p.z);
        return isTaken ? std::nullopt : std::optional(ZeminText::LinesWithoutXyz);
    };
    const std::int64_t count = ReadPointLines(path, take);
    loader.Build();
    // Asked for after Build. These points were counted when their lines were taken, so they are
    // subtracted at the end: 100 lines with 3 refused give 97.
    const std::vector<c_Point25d>& refused = loader.GetRefusedPoints();
    if (!refused.empty())
        PrintZeminText(ZeminText::PointsAtTakenPlaces, refused.size(), refused[0].x, refused[0].y);
    return count - std::ssize(refused);
}

std::int64_t c_trPovrsinaCdt::ExportText(std::string_view path) const {
    FileSaver file(path);
    JobMeter meter = MeterOfFile(path, 1);
    meter.next();
    std::int64_t count = 0;
    m_triangulation->ForEachPointBlock([&](const c_Point25d* first, std::size_t points) {
        for (const c_Point25d* p = first; p != first + points; ++p)
            file.Write(FormatText("%.4lf %.4lf %.4lf\n", p->x, p->y, p->z));
        count += static_cast<std::int64_t>(points);
    });
    // The count is worth something only once the file is really saved.
    return file.Commit() == FileCause::None ? count : -1;
}

bool c_trPovrsinaCdt::GetZ(double x, double y, double& z) {
    // A lone query has no earlier edge to start from; for places close together, a position from
    // CreatePos keeps one.
    cdt::c_cdtEdge* hint = nullptr;
    return m_triangulation->GetZ(x, y, z, hint);
}

std::unique_ptr<c_trPovrsinaPos> c_trPovrsinaCdt::CreatePos(double x, double y) {
    auto pos = std::make_unique<c_cdtPos>(c_Point2d(x, y));
    // A move by nothing looks up the height and the first hint. If there is no height, the
    // position is still given out, with found false.
    MovePos(*pos, 0, 0);
    return pos;
}

bool c_trPovrsinaCdt::MovePos(c_trPovrsinaPos& pos, double dx, double dy) {
    // The cast isn't checked: pos must come from a TIN's CreatePos. Its coordinates change even
    // when no height is found at the new place.
    auto& moved = static_cast<c_cdtPos&>(pos);
    moved.x += dx;
    moved.y += dy;
    moved.found = m_triangulation->GetZ(moved.x, moved.y, moved.z, moved.hint);
    return moved.found;
}

int c_trPovrsinaCdt::IntersectPolyArc(const c_PolyArc2d& path, ct_trStacPoints& out, double startStac) {
    if (!m_triangulation->IsValid()) return 0;
    m_triangulation->IntersectPolyArc(path, out, startStac);
    return static_cast<int>(out.size());
}

void c_trPovrsinaCdt::DrawOverview(bool withOutline) {
    // Stands before the validity check, so a picture that an older drawing keeps in the object
    // group goes even when there is nothing new to draw.
    OpenObjectGroup().EraseGroup();
    if (!m_triangulation->IsValid()) return;
    Picture picture(*this, Overview, true);
    if (!picture) return;
    const AcDbObjectId layer = picture.writer.EnsureLayer("vexo_cdt", 255);
    if (withOutline) {
        cdt::DrawHullOutline(*m_triangulation, picture.writer);
        cdt::DrawBoundary(*m_triangulation, picture.writer);
    }
    c_PolyLine25d frame;
    const auto& corners = m_triangulation->GetMesh()->corners;
    for (const c_Point2d& corner : corners) frame.AddXYZ(corner.x, corner.y, 0);
    frame.AddPoint(frame.front());
    picture.writer.Add3dPolyline(frame, layer);
    GetGraphicalInterface().ZoomWindow(corners[cdt::c_cdtMesh::LL], corners[cdt::c_cdtMesh::UR]);
}

std::int64_t c_trPovrsinaCdt::DrawPoints(const AcGeBoundBlock2d* area,
                                         const std::vector<c_PolyLine2d*>* polygons) {
    // Without erasing, so that points from several calls gather in one picture.
    Picture picture(*this, Points, false);
    const c_BoundBox3d window = area ? c_BoundBox3d(*area) : c_BoundBox3d();
    JobMeter meter(LoadZeminString(ZeminText::DrawingProgress), 1);
    meter.next();
    return picture ? cdt::DrawPoints(*m_triangulation, picture.writer, &window, polygons) : 0;
}

void c_trPovrsinaCdt::DrawTriangles(const AcGeBoundBlock2d* area) {
    Picture picture(*this, Triangles, false);
    if (!picture) return;
    const c_BoundBox3d window = area ? c_BoundBox3d(*area) : c_BoundBox3d();
    cdt::DrawTriangles(*m_triangulation, picture.writer, &window, false);
    cdt::DrawConstraints(*m_triangulation, picture.writer, &window);
}

void c_trPovrsinaCdt::DrawIntersections(const c_PolyArc2d& path) {
    if (!m_triangulation->IsValid()) return;
    Picture picture(*this, Crossings, true);
    if (picture) cdt::DrawIntersections(*m_triangulation, picture.writer, path);
}

void c_trPovrsinaCdt::EraseDrawing() {
    // Opening with eraseOld does the whole work: each picture is a temporary that clears its kind
    // and ends at once, with nothing drawn into it.
    for (const PictureKind kind : {Overview, Points, Triangles}) Picture(*this, kind, true);
}

std::int64_t c_trCdtLoader::Build() {
    // Must come before the build, as it holds the state that is put back when the job is stopped.
    const PutBackByJob kept(m_surface.Keep());
    JobMeter meter(LoadZeminString(ZeminText::TriangulationProgress), 1);
    meter.next();
    return m_builder.Build();
}

void EraseTinPictures(const std::string& key) {
    for (const PictureKind kind : {Overview, Points, Triangles, Crossings}) Picture(key, kind, true);
}

bool c_trPovrsinaCdt::Write(RecordWriter& out) const {
    out.Int32(1);  // the version
    WriteBase(out);
    out.Int32(1);  // a triangulation follows
    return m_triangulation->Write(out);
}

bool c_trPovrsinaCdt::Read(RecordReader& in) {
    if (in.Int32() != 1 || !ReadBase(in)) return false;
    const bool hasTriangulation = in.Int32() != 0;
    // Without the flag the empty triangulation from the constructor stays, so the pointer is never
    // null.
    if (!hasTriangulation) return in.Ok();
    m_triangulation = std::make_unique<cdt::c_cdtSurface>();
    return m_triangulation->Read(in);
}

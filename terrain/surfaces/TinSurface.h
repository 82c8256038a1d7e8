#pragma once

#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Surface.h"
#include "terrain/surfaces/Surface.h"

// A surface of triangles between points and along break lines.
class c_trPovrsinaCdt final : public c_trPovrsina {
public:
    explicit c_trPovrsinaCdt(std::uint32_t id = 0, std::string_view name = {});

    Type GetType() const override { return Tin; }
    bool IsEmpty() const override { return m_triangulation->IsEmpty(); }
    std::int64_t GetCount() const override { return m_triangulation->GetPointCount(); }

    bool AddPoint(double x, double y, double z) override;
    bool RemovePoint(double x, double y) override;
    std::int64_t RemovePointsInPolygons(const std::vector<c_PolyLine2d*>& polygons,
                                        bool removeInside) override;
    std::int64_t ImportText(std::string_view path) override;
    std::int64_t ExportText(std::string_view path) const override;

    bool GetZ(double x, double y, double& z) override;
    std::unique_ptr<c_trPovrsinaPos> CreatePos(double x, double y) override;
    bool MovePos(c_trPovrsinaPos& pos, double dx, double dy) override;
    int IntersectPolyArc(const c_PolyArc2d& path, ct_trStacPoints& out, double startStac) override;

    void DrawOutline() override { DrawOverview(false); }
    void Draw() override { DrawOverview(true); }
    std::int64_t DrawPoints(const AcGeBoundBlock2d* area,
                            const std::vector<c_PolyLine2d*>* polygons) override;
    void DrawTriangles(const AcGeBoundBlock2d* area) override;
    void DrawIntersections(const c_PolyArc2d& path) override;
    void EraseDrawing() override;

    bool Write(RecordWriter& out) const override;
    bool Read(RecordReader& in) override;

    cdt::c_cdtSurface& GetTriangulation() { return *m_triangulation; }
    void TakeTriangulation(c_trPovrsinaCdt&& from) { m_triangulation.swap(from.m_triangulation); }

private:
    void DrawOverview(bool withOutline);

    std::unique_ptr<cdt::c_cdtSurface> m_triangulation;  // never null
};

// Erases all that a TIN of this key has drawn, its crossings included.
void EraseTinPictures(const std::string& key);

// Loads many points and break lines at once, which is far quicker than one by one.
class c_trCdtLoader {
public:
    explicit c_trCdtLoader(c_trPovrsinaCdt& surface)
        : m_surface(surface.GetTriangulation()), m_builder(m_surface) {}

    bool AddPoint(double x, double y, double z) { return m_builder.AddPoint(x, y, z); }
    // A break line; false when both ends are the same place in the plan.
    bool AddSegment(const c_Point25d& a, const c_Point25d& b) {
        return m_builder.AddSegment(a.x, a.y, a.z, b.x, b.y, b.z);
    }
    // Brings all that was added into the surface, and gives the number of points and segments that went in.
    // Until then the surface stays as it was, and also when this is stopped.
    std::int64_t Build();
    // See c_cdtBuilder.
    const std::vector<c_Point25d>& GetRefusedPoints() const { return m_builder.GetRefusedPoints(); }
    const std::vector<c_Point25d>& GetMovedVertices() const { return m_builder.GetMovedVertices(); }

private:
    cdt::c_cdtSurface& m_surface;
    cdt::c_cdtBuilder m_builder;
};

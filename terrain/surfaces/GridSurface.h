#pragma once

#include "terrain/surfaces/Surface.h"

// A part of a grid: heights at the nodes of a regular net, and the parts around it. Node (i, j) lies at
// (x0 + i * dx, y0 + j * dy).
struct c_trGridBlock {
    // The places that belong to the block, with its border.
    double xmin = 0;
    double ymin = 0;
    double xmax = 0;
    double ymax = 0;

    double x0 = 0;
    double y0 = 0;
    double dx = 1;
    double dy = 1;
    int nx = 0;
    int ny = 0;
    // Columns along y, the first at x0. There may be fewer columns or heights than nodes, which then share
    // them, but at least one of each.
    std::vector<std::vector<double>> heights;

    // Null at the border of the grid.
    c_trGridBlock* left = nullptr;
    c_trGridBlock* right = nullptr;
    c_trGridBlock* below = nullptr;
    c_trGridBlock* above = nullptr;

    double GetNodeZ(int i, int j) const;
    // Between the four nodes around a place of the block. Those beyond its own are the neighbours': false,
    // with z untouched, when one is missing.
    bool GetZ(const c_Point2d& p, double& z) const;
};

struct c_trGridColumn {
    double x0 = 0;  // its left edge
    std::vector<std::unique_ptr<c_trGridBlock>> blocks;
};

// A surface of heights at regular distances. Files hold a grid's measures but no heights: a grid that was
// read is empty.
class c_trPovrsinaGrid final : public c_trPovrsina {
public:
    explicit c_trPovrsinaGrid(std::uint32_t id = 0, std::string_view name = {}) : c_trPovrsina(id, name) {}

    Type GetType() const override { return Grid; }
    bool IsEmpty() const override { return columns.empty(); }
    std::int64_t GetCount() const override;

    bool AddPoint(double, double, double) override { return false; }
    bool RemovePoint(double, double) override { return false; }
    std::int64_t RemovePointsInPolygons(const std::vector<c_PolyLine2d*>&, bool) override { return 0; }
    std::int64_t ImportText(std::string_view) override { return 0; }
    std::int64_t ExportText(std::string_view) const override { return 0; }

    bool GetZ(double x, double y, double& z) override;
    std::unique_ptr<c_trPovrsinaPos> CreatePos(double x, double y) override;
    bool MovePos(c_trPovrsinaPos& pos, double dx, double dy) override;
    int IntersectPolyArc(const c_PolyArc2d& path, ct_trStacPoints& out, double startStac) override;

    void DrawOutline() override;
    void Draw() override { DrawOutline(); }
    std::int64_t DrawPoints(const AcGeBoundBlock2d* area,
                            const std::vector<c_PolyLine2d*>* polygons) override;
    void DrawTriangles(const AcGeBoundBlock2d*) override {}
    void DrawIntersections(const c_PolyArc2d&) override {}
    void EraseDrawing() override;

    bool Write(RecordWriter& out) const override;
    bool Read(RecordReader& in) override;

    // All columns are that wide, and all blocks that high.
    double blockWidth = 0;
    double blockHeight = 0;
    std::vector<c_trGridColumn> columns;

private:
    const c_trGridBlock* Locate(const c_Point2d& p) const;

    // Kept for the file alone.
    std::int32_t m_value1 = 0;
    std::int32_t m_value2 = 0;
    double m_value3 = 0;
    double m_value4 = 0;
};

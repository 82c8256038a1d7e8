/*
 * Gives heights on a surface made of rectangular blocks of grid nodes, and draws the blocks'
 * outlines or the nodes. A height is found in two steps: first the block that has the place, by a
 * search through the columns or by walking the links between neighbours, then an interpolation
 * between four nodes, some of which may belong to neighbours. A position object remembers its
 * block, so a series of short moves avoids the search. Read and Write handle the settings that
 * follow the base part, not the blocks.
 */
#include "terrain/surfaces/GridSurface.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/ModelSpaceWriter.h"
#include "host/drawing/ObjectGroup.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/cdt/PolygonTest.h"

#include <cmath>
#include <optional>

namespace {

constexpr std::string_view LayerName = "vexo_grid";
constexpr int LayerColour = 255;

struct c_GridPos final : c_trPovrsinaPos {
    using c_trPovrsinaPos::c_trPovrsinaPos;
    // Tells only that a block was found. Its height can still be missing, which MovePos reports by
    // false.
    bool IsValid() const override { return block; }

    // Borrowed from the surface's columns, so a position mustn't be used after its block is gone.
    const c_trGridBlock* block = nullptr;
};

// The block that has the place, seen from one nearby; null beyond the last.
const c_trGridBlock* FindFrom(const c_trGridBlock* block, const c_Point2d& p) {
    while (block && p.x < block->xmin) block = block->left;
    while (block && p.x > block->xmax) block = block->right;
    while (block && p.y < block->ymin) block = block->below;
    while (block && p.y > block->ymax) block = block->above;
    // The walk settles x first and then y, and ends with null at the first missing link, even if a
    // block further on has the place.
    return block;
}

// Which of `stored` values in a row belongs to one of `count` nodes.
std::size_t IndexOfNode(int node, int count, std::size_t stored) {
    // A row may store fewer values than it has nodes, which then share them: with 4 nodes and 2
    // values, nodes 0 and 1 take value 0, nodes 2 and 3 take value 1. At least one value must be
    // there.
    if (stored == static_cast<std::size_t>(count)) return node;
    return std::min(static_cast<std::size_t>(static_cast<double>(node) / count * stored), stored - 1);
}

// The height of a node that may lie one step beyond the block, in a neighbour; nothing when that is missing.
std::optional<double> GetZBeyond(const c_trGridBlock& from, int i, int j) {
    // Goes sideways first and then up or down from the block reached, so a corner needs the side
    // neighbour and that one's own link. For i = -1 and j = -1 the result is the last node of the
    // block below the left one.
    const c_trGridBlock* block = i < 0 ? from.left : i < from.nx ? &from : from.right;
    if (block && j < 0) {
        block = block->below;
    } else if (block && j >= from.ny) {
        block = block->above;
    }
    if (!block) return std::nullopt;
    // Stepping out to the left or below lands on the neighbour's last node, to the right or above
    // on its first. An index that stayed inside is used unchanged in the neighbour.
    return block->GetNodeZ(i < 0         ? block->nx - 1
                           : i < from.nx ? i
                                         : 0,
                           j < 0         ? block->ny - 1
                           : j < from.ny ? j
                                         : 0);
}

}  // namespace

double c_trGridBlock::GetNodeZ(int i, int j) const {
    // The outer index runs along x, the inner along y. Each column is scaled by its own size, so
    // columns may store different numbers of values.
    const std::vector<double>& column = heights[IndexOfNode(i, nx, heights.size())];
    return column[IndexOfNode(j, ny, column.size())];
}

bool c_trGridBlock::GetZ(const c_Point2d& p, double& z) const {
    // The node to the lower left, -1 for a neighbour's last one.
    const int i = p.x < x0 ? -1 : std::min(static_cast<int>((p.x - x0) / dx), nx - 1);
    // With y0 = 0.5, dy = 1 and ny = 10, a y of 3.7 gives 3, 0.2 gives -1 and 9.8 gives 9, whose
    // upper partner, 10, is the first node of the block above. The limit keeps places beyond that
    // in the last row.
    const int j = p.y < y0 ? -1 : std::min(static_cast<int>((p.y - y0) / dy), ny - 1);
    const auto southWest = GetZBeyond(*this, i, j), southEast = GetZBeyond(*this, i + 1, j);
    const auto northWest = GetZBeyond(*this, i, j + 1), northEast = GetZBeyond(*this, i + 1, j + 1);
    // Between the outermost nodes and the edge of the whole grid a partner is missing, so there is
    // no height although a block has the place.
    if (!southWest || !southEast || !northWest || !northEast) return false;

    // `left` and `below` can be followed here without a test: an index of -1 got its heights
    // through them, or the method would have returned.
    const double nodeX = i < 0 ? left->x0 + (left->nx - 1) * left->dx : x0 + i * dx;
    const double nodeY = j < 0 ? below->y0 + (below->ny - 1) * below->dy : y0 + j * dy;
    const double u = (p.x - nodeX) / dx, v = (p.y - nodeY) / dy;
    // Along x on both rows, then along y between them. Heights 10 and 12 in the south, 14 and 16
    // in the north, with u = 0.5 and v = 0.25, give 11 and 15 and then 12.
    z = std::lerp(std::lerp(*southWest, *southEast, u), std::lerp(*northWest, *northEast, u), v);
    return true;
}

std::int64_t c_trPovrsinaGrid::GetCount() const {
    std::size_t count = 0;
    for (const c_trGridColumn& column : columns) {
        for (const auto& block : column.blocks) {
            // Counts stored values, not nodes, so it can differ from the number that DrawPoints
            // gives.
            for (const std::vector<double>& heights : block->heights) count += heights.size();
        }
    }
    return static_cast<std::int64_t>(count);
}

const c_trGridBlock* c_trPovrsinaGrid::Locate(const c_Point2d& p) const {
    const auto column = std::find_if(columns.begin(), columns.end(), [&](const c_trGridColumn& one) {
        // Both borders belong to the column, so a place on a shared one goes to whichever column
        // is listed first. The same holds for blocks below.
        return one.x0 <= p.x && p.x <= one.x0 + blockWidth;
    });
    if (column == columns.end()) return nullptr;
    const auto block = std::find_if(column->blocks.begin(), column->blocks.end(), [&](const auto& one) {
        return one->ymin <= p.y && p.y <= one->ymin + blockHeight;
    });
    return block == column->blocks.end() ? nullptr : block->get();
}

bool c_trPovrsinaGrid::GetZ(double x, double y, double& z) {
    const c_trGridBlock* block = Locate({x, y});
    return block && block->GetZ({x, y}, z);
}

std::unique_ptr<c_trPovrsinaPos> c_trPovrsinaGrid::CreatePos(double x, double y) {
    auto pos = std::make_unique<c_GridPos>(c_Point2d(x, y));
    // A move by nothing finds the block and the height. The result is ignored on purpose: a
    // position outside the grid is returned too, and a later move can bring it in.
    MovePos(*pos, 0, 0);
    return pos;
}

bool c_trPovrsinaGrid::MovePos(c_trPovrsinaPos& pos, double dx, double dy) {
    // Unchecked, so the position must come from CreatePos of a grid.
    auto& moved = static_cast<c_GridPos&>(pos);
    moved.x += dx;
    moved.y += dy;
    // Once a move has left the grid the block is null, and the next one searches again from the
    // start.
    moved.block = moved.block ? FindFrom(moved.block, moved) : Locate(moved);
    return moved.block && moved.block->GetZ(moved, moved.z);
}

int c_trPovrsinaGrid::IntersectPolyArc(const c_PolyArc2d&, ct_trStacPoints& out, double) {
    out.RemoveAll();
    return 0;
}

void c_trPovrsinaGrid::DrawOutline() {
    c_ObjectGroupGuard group = OpenObjectGroup();
    group.EraseGroup();
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    AcDbObjectId layer;
    drawing.EnsureLayerId(layer, LayerName, LayerColour);
    for (const c_trGridColumn& column : columns) {
        for (const auto& block : column.blocks) {
            const int i = block->nx - 1, j = block->ny - 1;
            // A block without nodes has no corner heights, and the index would be -1.
            if (i < 0 || j < 0) continue;
            // Corners stand on the block's borders but take the heights of its outermost nodes,
            // which may lie further in. The first point comes again at the end to close the line.
            const c_Point25d first(block->xmin, block->ymin, block->GetNodeZ(0, 0));
            drawing.Add3dPolylineFromPoints({first,
                                             {block->xmax, block->ymin, block->GetNodeZ(i, 0)},
                                             {block->xmax, block->ymax, block->GetNodeZ(i, j)},
                                             {block->xmin, block->ymax, block->GetNodeZ(0, j)},
                                             first},
                                            layer, {}, ColourByLayer);
        }
    }
}

std::int64_t c_trPovrsinaGrid::DrawPoints(const AcGeBoundBlock2d* area,
                                          const std::vector<c_PolyLine2d*>* polygons) {
    c_ObjectGroupGuard group = OpenObjectGroup();
    group.EraseGroup();
    JobMeter meter(LoadZeminString(ZeminText::DrawingProgress), columns.size());
    c_ModelSpaceWriter writer;
    if (!writer.Open()) return 0;
    const AcDbObjectId layer = writer.EnsureLayer(LayerName, LayerColour);

    const cdt::PolygonTest inside(polygons ? *polygons : std::vector<c_PolyLine2d*>());
    std::int64_t count = 0;
    const auto drawNode = [&](const c_trGridBlock& block, int i, int j) {
        const c_Point25d node(block.x0 + i * block.dx, block.y0 + j * block.dy, block.GetNodeZ(i, j));
        // Being in either the area or the polygons is enough.
        if (!(area && area->contains(node)) && !inside.Contains(node)) return;
        group.Add(writer.AddPoint(node, layer));
        ++count;
    };
    for (const c_trGridColumn& column : columns) {
        meter.next();
        JobMeter blocks({}, column.blocks.size());
        for (const auto& block : column.blocks) {
            blocks.next();
            for (int i = 0; i < block->nx; ++i)
                for (int j = 0; j < block->ny; ++j) drawNode(*block, i, j);
        }
    }
    PrintZeminText(ZeminText::PointsDrawn, count);
    return count;
}

void c_trPovrsinaGrid::EraseDrawing() {
    OpenObjectGroup().EraseGroup();
}

bool c_trPovrsinaGrid::Write(RecordWriter& out) const {
    out.Int32(2);  // the version
    WriteBase(out);
    out.Real(blockWidth);
    out.Real(blockHeight);
    out.Int32(m_value1);
    out.Int32(m_value2);
    out.Real(m_value3);
    out.Real(m_value4);
    return true;
}

bool c_trPovrsinaGrid::Read(RecordReader& in) {
    const int version = in.Int32();
    // An unknown version is refused before anything of the base part is read.
    if (version < 1 || version > 2 || !ReadBase(in)) return false;
    // Version 1 ends with the base part, so the block size and the four values stay as they were.
    if (version == 1) return true;
    blockWidth = in.Real();
    blockHeight = in.Real();
    m_value1 = in.Int32();
    m_value2 = in.Int32();
    m_value3 = in.Real();
    m_value4 = in.Real();
    return in.Ok();
}

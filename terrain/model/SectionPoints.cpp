/*
 * Holds the terrain points of one cross section in a vector, with a flag that tells whether they
 * are known to stand in order of x. Adding a point clears the flag, Sort sets it, and reading
 * takes it from the file where there is one. The points go out as a polyline in the section's own
 * plane, or turned into plan coordinates.
 */
#include "terrain/model/SectionPoints.h"

#include "host/geometry/PolyLine2d.h"
#include "terrain/files/StringCodec.h"

#include <algorithm>

int ct_TerrainPointsArray::AddPoint(double x, double y, double z, std::string_view name,
                                    std::string_view description) {
    m_points.push_back({{x, y, z}, std::string(name), std::string(description)});
    // Even a point that lands in order clears the flag until the next Sort.
    m_sorted = false;
    return GetCount() - 1;
}

void ct_TerrainPointsArray::RemoveAll() {
    m_points.clear();
    m_sorted = true;
}

bool ct_TerrainPointsArray::RemoveAt(int index) {
    if (index < 0 || index >= GetCount()) return false;
    // Taking a point out can't disturb the order, so the flag stays.
    m_points.erase(m_points.begin() + index);
    return true;
}

void ct_TerrainPointsArray::Sort() {
    std::stable_sort(m_points.begin(), m_points.end(),
                     [](const c_RuTrTerrainPoint& a, const c_RuTrTerrainPoint& b) { return a.x < b.x; });
    m_sorted = true;
}

int ct_TerrainPointsArray::GetPolyLine2d(c_PolyLine2d& out) const {
    out.assign(m_points.begin(), m_points.end());
    return GetCount();
}

int ct_TerrainPointsArray::GetWorldPoints(const AcGePoint2d& origin, double direction,
                                          ct_TerrainPointsArray& out) const {
    const AcGeVector2d toRight = RightOf(direction);
    // Filled apart and moved at the end, so that `out` may be this very array.
    ct_TerrainPointsArray placed;
    for (const c_RuTrTerrainPoint& point : m_points) {
        const AcGePoint2d plan = origin + toRight * point.x;
        // The height y becomes z: from (100, 200) with toRight (1, 0), offset 5 and height 312
        // give (105, 200, 312).
        placed.AddPoint(plan.x, plan.y, point.y, point.name, point.description);
    }
    out = std::move(placed);
    return GetCount();
}

bool ct_TerrainPointsArray::Read(RecordReader& in) {
    RemoveAll();
    in.Int32();  // the version
    constexpr std::size_t Smallest = 4 + 24 + 4 + 4;
    in.List(m_points, Smallest, [&] {
        c_RuTrTerrainPoint point;
        // Each point has a version of its own, which decides how both its texts are read.
        const CodePage codePage = in.Int32() >= 2 ? CodePage::Utf8 : CodePage::System;
        point.c_Point25d::Read(in);
        point.name = ReadString(in, codePage);
        point.description = ReadString(in, codePage);
        return point;
    });
    m_sorted = in.Bool();
    return in.Ok();
}

bool ct_TerrainPointsArray::ReadOld(RecordReader& in, int workspaceVersion) {
    RemoveAll();
    constexpr std::size_t Smallest = 24 + 4 + 4;
    in.List(m_points, Smallest, [&] {
        c_RuTrTerrainPoint point;
        point.c_Point25d::Read(in);
        point.name = ReadString(in, CodePage::System);
        point.description = ReadString(in, CodePage::System);
        return point;
    });
    // Before 48 there is no flag in the file: nothing is read then, and the points count as
    // unsorted.
    m_sorted = workspaceVersion >= 48 && in.Bool();
    return in.Ok();
}

bool ct_TerrainPointsArray::Write(RecordWriter& out) const {
    out.Int32(1);
    out.List(m_points, [&](const c_RuTrTerrainPoint& point) {
        out.Int32(2);
        point.c_Point25d::Write(out);
        WriteUtf8String(out, point.name);
        WriteUtf8String(out, point.description);
    });
    out.Bool(m_sorted);
    return true;
}

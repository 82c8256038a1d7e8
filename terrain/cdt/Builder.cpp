#include "terrain/cdt/Builder.h"

#include "platform/os/JobMeter.h"
#include "terrain/cdt/Constraints.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/Predicates.h"
#include "terrain/cdt/Surface.h"

#include <algorithm>
#include <array>
#include <set>

namespace cdt {
namespace {

// Bits of a key for each of x and y: enough for a heap of points in the middle of a whole country.
constexpr int KeyBits = 31;

// Spreads the low 32 bits over the even places.
std::uint64_t Spread(double value) {
    std::uint64_t bits = static_cast<std::uint32_t>(static_cast<std::int64_t>(value));
    bits = (bits | bits << 16) & 0x0000FFFF0000FFFF;
    bits = (bits | bits << 8) & 0x00FF00FF00FF00FF;
    bits = (bits | bits << 4) & 0x0F0F0F0F0F0F0F0F;
    bits = (bits | bits << 2) & 0x3333333333333333;
    return (bits | bits << 1) & 0x5555555555555555;
}

// The place in the order of insertion, of a point in the box.
std::uint64_t KeyOf(const c_Point2d& p, const c_BoundBox3d& box) {
    const double size = std::max({box.maxX - box.minX, box.maxY - box.minY, PointTolerance});
    const double scale = ((std::int64_t{1} << KeyBits) - 1) / size;
    return MortonKey((p.x - box.minX) * scale, (p.y - box.minY) * scale);
}

// By key, and those of the same key as they were.
template <typename Records>
void SortByKey(Records& records) {
    if (std::ranges::is_sorted(records, {}, [](const auto& record) { return record.key; })) return;
    Records sorted(records.size());
    constexpr int DigitBits = 11;
    constexpr std::size_t Digits = 1 << DigitBits;
    for (int shift = 0; shift < 2 * KeyBits; shift += DigitBits) {
        const auto digit = [shift](const auto& record) { return record.key >> shift & (Digits - 1); };
        std::array<std::size_t, Digits + 1> start{};
        for (const auto& record : records) ++start[digit(record) + 1];
        for (std::size_t i = 0; i < Digits; ++i) start[i + 1] += start[i];
        for (const auto& record : records) sorted[start[digit(record)]++] = record;
        records.swap(sorted);
    }
}

}  // namespace

void SortByPlace(std::span<const c_Point25d> points, std::span<std::uint32_t> numbers) {
    struct Record {
        std::uint64_t key;
        std::uint32_t number;
    };
    c_BoundBox3d box;
    for (const std::uint32_t number : numbers) box.AddXY(points[number].x, points[number].y);
    std::vector<Record, c_LargeAllocator<Record>> records;
    records.reserve(numbers.size());
    for (const std::uint32_t number : numbers) records.push_back({KeyOf(points[number], box), number});
    SortByKey(records);
    std::ranges::transform(records, numbers.begin(), &Record::number);
}

std::uint64_t MortonKey(double x, double y) {
    return Spread(x) | Spread(y) << 1;
}

c_cdtBuilder::~c_cdtBuilder() {
    for (const VertexRun& run : m_runs) {
        for (std::size_t i = 0; i < run.count; ++i) m_surface.m_pools.FreeVertex(run.first + i);
    }
}

bool c_cdtBuilder::AddPoint(double x, double y, double z) {
    if (!IsUsablePoint({x, y, z})) return false;
    c_Point25d* vertex = m_surface.m_pools.AllocVertex();
    *vertex = {x, y, z};
    AddPointRun(vertex, 1);
    return true;
}

bool c_cdtBuilder::AddSegment(double x1, double y1, double z1, double x2, double y2, double z2) {
    const c_Point25d p1(x1, y1, z1), p2(x2, y2, z2);
    if (!IsUsablePoint(p1) || !IsUsablePoint(p2) || p1.IsEqual(p2)) return false;
    m_segments.push_back({p1, p2, 0});
    m_box.AddXY(x1, y1);
    m_box.AddXY(x2, y2);
    return true;
}

void c_cdtBuilder::AddPointRun(c_Point25d* first, std::size_t count) {
    for (std::size_t i = 0; i < count; ++i) m_box.AddXY(first[i].x, first[i].y);
    if (!m_runs.empty() && m_runs.back().first + m_runs.back().count == first) {
        m_runs.back().count += count;
    } else {
        m_runs.push_back({first, count});
    }
}

std::int64_t c_cdtBuilder::Build() {
    if (!m_box.valid) return 0;
    if (m_surface.IsValid()) {
        // A frame that has room stays: the ground at its border depends on it.
        m_surface.ExtendBounds(m_box.minX, m_box.minY);
        m_surface.ExtendBounds(m_box.maxX, m_box.maxY);
    } else {
        const double margin = GetMargin();
        m_surface.StartMesh(m_box.minX - margin, m_box.maxX + margin, m_box.minY - margin,
                            m_box.maxY + margin);
    }
    // Those of a build that is stopped are forgotten too.
    const KeptByJob runs(m_runs);
    JobMeter meter({}, CountPoints() + m_segments.size());
    meter.next(CountPoints());
    const std::int64_t points = InsertVertices();
    meter.next(m_segments.size());
    return points + InsertSegments();
}

std::size_t c_cdtBuilder::CountPoints() const {
    std::size_t count = 0;
    for (const VertexRun& run : m_runs) count += run.count;
    return count;
}

double c_cdtBuilder::GetMargin() const {
    // Few points make large triangles, and a corner of the frame near to one would take the place of its
    // third point: there would be no ground.
    const double size = std::max(m_box.maxX - m_box.minX, m_box.maxY - m_box.minY);
    const double share = size / static_cast<double>(CountPoints() + m_segments.size());
    return std::clamp(4 * share, 2.0, MaxCoordinate);
}

c_cdtBuilder::VertexRecords c_cdtBuilder::TakeSortedVertices() {
    VertexRecords vertices;
    vertices.reserve(CountPoints());
    for (const VertexRun& run : m_runs) {
        for (std::size_t i = 0; i < run.count; ++i)
            vertices.push_back({run.first + i, KeyOf(run.first[i], m_box)});
    }
    m_runs.clear();
    SortByKey(vertices);
    return vertices;
}

std::int64_t c_cdtBuilder::InsertVertices() {
    VertexRecords vertices = TakeSortedVertices();
    c_cdtPools& pools = m_surface.m_pools;
    pools.ReserveEdges(vertices.size());
    // Points measured twice: the first one counts.
    VertexRecord kept{};
    std::erase_if(vertices, [&](const VertexRecord& record) {
        const bool isDouble = kept.vertex && record.key == kept.key && record.vertex->IsEqual(*kept.vertex);
        if (isDouble) {
            if (std::abs(record.vertex->z - kept.vertex->z) >= SameHeight)
                m_refusedPoints.push_back(*record.vertex);
            pools.FreeVertex(record.vertex);
        } else {
            kept = record;
        }
        return isDouble;
    });

    // Neighbours one after the other make short searches. But only when a few points spread over everything
    // come first, and then ever more between them, does a point cost the same whatever shape the data has.
    constexpr std::size_t Growth = 8, FewPoints = 64;
    const std::size_t count = vertices.size();
    std::size_t first = 1;
    while (first * FewPoints < count) first *= Growth;

    std::int64_t inserted = 0;
    JobMeter meter({}, count);
    for (std::size_t step = first; step > 0; step /= Growth) {
        for (std::size_t i = 0; i < count; i += step) {
            if (step < first && i % (step * Growth) == 0) continue;
            meter.next();
            // The vertices lie in memory as they were added, far from each other.
            constexpr std::size_t Ahead = 8;
            if (i + Ahead * step < count) __builtin_prefetch(vertices[i + Ahead * step].vertex);
            const c_Point25d point = *vertices[i].vertex;
            if (m_surface.InsertVertex(vertices[i].vertex))
                ++inserted;
            else if (HasOtherHeight(point))
                m_refusedPoints.push_back(point);
        }
    }
    return inserted;
}

std::int64_t c_cdtBuilder::InsertSegments() {
    for (SegmentRecord& record : m_segments) record.key = KeyOf(record.p1, m_box);
    std::stable_sort(m_segments.begin(), m_segments.end(),
                     [](const SegmentRecord& a, const SegmentRecord& b) { return a.key < b.key; });
    std::int64_t inserted = 0;
    JobMeter meter({}, m_segments.size());
    for (const SegmentRecord& record : m_segments) {
        meter.next();
        inserted += m_surface.InsertConstraint(record.p1, record.p2);
    }

    // Two pieces of a line share a vertex.
    std::set<std::pair<double, double>> checked;
    for (const SegmentRecord& record : m_segments)
        for (const c_Point25d& end : {record.p1, record.p2})
            if (checked.emplace(end.x, end.y).second && HasOtherHeight(end)) m_movedVertices.push_back(end);
    m_segments = {};
    return inserted;
}

// Than the surface, which has a vertex at this place.
bool c_cdtBuilder::HasOtherHeight(const c_Point25d& p) const {
    double height = 0;
    c_cdtEdge* hint = nullptr;
    return m_surface.GetZ(p.x, p.y, height, hint) && std::abs(height - p.z) >= SameHeight;
}

}  // namespace cdt

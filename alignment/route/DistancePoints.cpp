/*
 * Keeps a list of named points with their distance from an alignment and the station of their foot
 * on it. Measure fills in both, and ComesBefore compares them, so measuring has to come before
 * sorting. AddPoint does the two in that order; Recalculate only measures, and the points keep
 * their places until the next sort.
 */
#include "alignment/route/DistancePoints.h"

#include "alignment/Alignment.h"
#include "model/records/RecordText.h"

bool c_RuMnDistancePoint::Save(RecordWriter& out) const {
    point.Write(out);
    out.Real(distance);
    WriteRecordText(out, name);
    // Load takes this second distance where the file has one. The first must stay too, as fields
    // are read by their order.
    out.Real(distance);
    out.Real(stac);
    return true;
}

bool c_RuMnDistancePoint::Load(RecordReader& in) {
    point.Read(in);
    distance = in.Real();
    name = ReadRecordText(in);
    if (LoadingHas(FileVersion::SecondDistance)) distance = in.Real();
    if (LoadingHas(FileVersion::DistancePointStations)) stac = in.Real();
    return in.Ok();
}

c_RuMnDistancePoint* c_RuMnDistancePointsSeznam::AddPoint(const c_Point2d& point, std::string_view name) {
    c_RuMnDistancePoint& added = *m_points.emplace_back(std::make_unique<c_RuMnDistancePoint>());
    added.point = point;
    added.name = name;
    Measure(added);
    Sort(m_order, m_ascending);
    // The list holds pointers, so this address stays good when sorting or adding moves the
    // entries, until the point is removed.
    return &added;
}

bool c_RuMnDistancePointsSeznam::RemovePoint(const c_RuMnDistancePoint* point) {
    return std::erase_if(m_points, [&](const auto& listed) { return listed.get() == point; }) > 0;
}

void c_RuMnDistancePointsSeznam::Recalculate() {
    for (const auto& point : m_points) Measure(*point);
}

void c_RuMnDistancePointsSeznam::Measure(c_RuMnDistancePoint& point) const {
    c_Point2d foot;
    double stac = 0;
    const bool hasFoot = m_alignment && m_alignment->GetStacAtPoint(point.point, foot, stac);
    // Without an alignment or a foot the distance is only a mark and the station 0, so by station
    // such a point sorts as if it stood at 0.
    point.distance = hasFoot ? foot.GetDistanceTo(point.point) : c_RuMnDistancePoint::NotOnAlignment;
    point.stac = hasFoot ? stac : 0;
}

void c_RuMnDistancePointsSeznam::Sort(DistancePointOrder order, bool ascending) {
    m_order = order;
    m_ascending = ascending;
    std::ranges::stable_sort(m_points, [&](const auto& a, const auto& b) { return ComesBefore(*a, *b); });
}

bool c_RuMnDistancePointsSeznam::ComesBefore(const c_RuMnDistancePoint& a,
                                             const c_RuMnDistancePoint& b) const {
    const auto inOrder = [&](const auto& ofA, const auto& ofB) {
        // Descending swaps the operands instead of negating the result: for 3 and 3 both
        // directions answer false, as sorting requires, and equal points keep their order.
        return m_ascending ? ofA < ofB : ofB < ofA;
    };
    switch (m_order) {
        case DistancePointOrder::ByStation:
            return inOrder(a.stac, b.stac);
        case DistancePointOrder::ByDistance:
            // Points off the alignment come first, ascending or descending.
            if (a.IsNotOnAlignment() != b.IsNotOnAlignment()) return a.IsNotOnAlignment();
            return inOrder(a.distance, b.distance);
        case DistancePointOrder::ByName:
            return m_ascending ? LessNoCase()(a.name, b.name) : LessNoCase()(b.name, a.name);
        default:
            return false;
    }
}

bool c_RuMnDistancePointsSeznam::Save(RecordWriter& out) const {
    out.Real(distanceLimit);
    out.UInt32(static_cast<std::uint32_t>(m_order));
    out.Bool(m_ascending);
    for (const std::string& text : texts) WriteRecordText(out, text);
    out.List(m_points, [&](const auto& point) { point->Save(out); });
    return true;
}

bool c_RuMnDistancePointsSeznam::Load(RecordReader& in) {
    distanceLimit = in.Real();
    const bool hasOrder = LoadingHas(FileVersion::DistancePointSorting);
    m_order = hasOrder ? DistancePointOrder(in.UInt32()) : DistancePointOrder::None;
    // Without the sorting fields the flag isn't read, and the order is None, ascending.
    m_ascending = !hasOrder || in.Bool();
    for (std::string& text : texts) text = ReadRecordText(in);
    for (std::uint32_t count = in.UInt32(); count > 0; --count) {
        auto point = std::make_unique<c_RuMnDistancePoint>();
        // Points read before a failure stay in the list. A count that is too large ends here.
        if (!point->Load(in)) return false;
        m_points.push_back(std::move(point));
    }
    return in.Ok();
}

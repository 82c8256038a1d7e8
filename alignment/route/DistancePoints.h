#pragma once

#include "host/geometry/Point2d.h"
#include "platform/os/Record.h"

#include <array>
#include <memory>

class c_RuMnAlignment;

// A point of the plan, and where it lies beside an alignment. Metres.
struct c_RuMnDistancePoint {
    // The distance of a point that has no foot on the alignment; its station is 0.
    static constexpr double NotOnAlignment = -1e100;

    double GetDistance() const { return distance; }
    bool IsNotOnAlignment() const { return distance == NotOnAlignment; }

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    c_Point2d point;
    std::string name;                  // may be empty
    double distance = NotOnAlignment;  // on either side it is positive
    double stac = 0;
};

// Files store these numbers.
enum class DistancePointOrder : std::uint32_t { None = 0, ByStation = 1, ByDistance = 2, ByName = 3 };

// The points that an alignment should keep away from or pass through: house corners, poles, manholes. A
// pointer to one is good until it is removed.
class c_RuMnDistancePointsSeznam {
public:
    using Points = std::vector<std::unique_ptr<c_RuMnDistancePoint>>;

    // The alignment, which may be null, must outlive the list.
    explicit c_RuMnDistancePointsSeznam(const c_RuMnAlignment* alignment) : m_alignment(alignment) {}

    const c_RuMnAlignment* GetAlignment() const { return m_alignment; }
    const Points& GetPoints() const { return m_points; }

    // Measures the point and sorts it in.
    c_RuMnDistancePoint* AddPoint(const c_Point2d& point, std::string_view name = {});
    // Deletes it; false when it isn't in the list.
    bool RemovePoint(const c_RuMnDistancePoint* point);
    // Measures all points again, for when the alignment has changed. Their order stays.
    void Recalculate();

    // Equal points keep their order. By distance, those that aren't on the alignment come first either way.
    void Sort(DistancePointOrder order, bool ascending);
    DistancePointOrder GetOrder() const { return m_order; }
    bool IsAscending() const { return m_ascending; }

    bool Save(RecordWriter& out) const;
    // Appends the points, with the measures that are stored.
    bool Load(RecordReader& in);

    double distanceLimit = 5;          // points that lie further away are marked for the user
    std::array<std::string, 3> texts;  // kept for the list's owner

private:
    void Measure(c_RuMnDistancePoint& point) const;
    bool ComesBefore(const c_RuMnDistancePoint& a, const c_RuMnDistancePoint& b) const;

    const c_RuMnAlignment* m_alignment;
    Points m_points;
    DistancePointOrder m_order = DistancePointOrder::None;
    bool m_ascending = true;
};

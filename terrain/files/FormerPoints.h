#pragma once

#include "terrain/model/TerrainRecords.h"

#include <vector>

// Points that stood in the terrain before a survey was read, found again by their places.
class FormerPoints {
public:
    static constexpr double Farthest = 1;  // metres within which one is found

    struct Former {
        AcGePoint3d place;
        c_RuTrTockaId id;
        c_RuTrSkupTockId group;  // 0 for one that is only kept
        bool isTaken = false;    // a new point is this one
    };

    void Add(const c_RuTrTocka& tocka, const c_RuTrSkupTockId& group) {
        m_formers.push_back({tocka.point, tocka.id, group});
    }
    void Sort();  // when all are added

    // The nearest that isn't taken; null when there is none so near.
    Former* FindNearest(const AcGePoint2d& place, double reach = Farthest);
    // Within which one means something: among the points of a flight, some other one is always near.
    double GetReach() const { return m_reach; }
    std::vector<Former>& All() { return m_formers; }
    // More of one name have a code, which doesn't say which of them comes again.
    bool AreFew() const { return m_formers.size() <= 4; }

private:
    std::vector<Former> m_formers;  // in columns
    double m_reach = Farthest;
};

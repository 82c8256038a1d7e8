#pragma once

#include "xsection/points/PointReference.h"

#include <span>
#include <string>

// Files store these numbers.
enum class AdditionalLine : std::uint8_t { GradeLine = 0, Axis = 1 };

// Who made an entry. Files store these numbers, and may hold others.
namespace ElementPointMode {
enum : std::int32_t {
    User = 0,
    Widening = 1,
    Lane = 2,
    Edging = 3,  // the user, who has led a sidewalk by its edging; such an entry of the mode User is older
    // The user, who has given the road's edge a height where no additional lane lay beside it. It keeps that
    // beside one. To an entry of the mode User, which may be older, the lane tilts.
    RoadEdge = 4,
};
}

// Says that a point of the cross sections follows an additional axis or grade line.
struct c_RuMnDodatnaOsElementPoint {
    std::string name;  // of that line; compared without regard to case
    AdditionalLine kind = AdditionalLine::Axis;
    c_RuMnPrPointReference point;
    std::int32_t mode = ElementPointMode::User;

    bool IsOfUser() const {
        return mode == ElementPointMode::User || mode == ElementPointMode::Edging ||
               mode == ElementPointMode::RoadEdge;
    }
    // Whether the line goes when the user deletes the entry. One of an unknown mode only refers to it.
    bool OwnsItsLine() const { return mode >= ElementPointMode::User && mode <= ElementPointMode::RoadEdge; }

    bool operator==(const c_RuMnDodatnaOsElementPoint&) const = default;
};

class c_RuMnDodatnaOsElementPointList : public std::vector<c_RuMnDodatnaOsElementPoint> {
public:
    bool Save(RecordWriter& out) const;
    // Replaces the entries. The oldest records name a line by its index among the additional axes.
    bool Load(RecordReader& in, std::span<const std::string> axisNames);
    // Whether they come from a file of the time when it didn't matter to which line an edge was bound first.
    bool WereSavedInAnyOrder() const { return m_wereSavedInAnyOrder; }

private:
    bool m_wereSavedInAnyOrder = false;
};

// Appends an entry, in place of any that binds this point to this line. Always true.
bool AddDodatnaOsElementPoint(c_RuMnDodatnaOsElementPointList& list, std::string_view name,
                              AdditionalLine kind, const c_RuMnPrPointReference& point, int mode);
void RemoveDodatnaOsElementPointsByName(c_RuMnDodatnaOsElementPointList& list, std::string_view name,
                                        AdditionalLine kind);
// Appends the entries of that line to `found`.
void FindDodatnaOsElementPoints(c_RuMnDodatnaOsElementPointList& found,
                                const c_RuMnDodatnaOsElementPointList& list, std::string_view name,
                                AdditionalLine kind);

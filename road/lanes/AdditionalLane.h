#pragma once

#include "alignment/positions/PositionDefinition.h"

#include <array>
#include <memory>
#include <optional>
#include <ranges>
#include <string>

struct StationRun;

// The arc that rounds a corner of a lane. The user gives one of its two measures, and building the outline
// finds the other. When the given one is 0 the corner is sharp.
struct LaneFillet {
    bool byRadius = false;
    double radius = 0;
    double tangent = 0;  // from the corner along the taper

    bool IsSharp() const { return (byRadius ? radius : tangent) == 0; }
    bool operator==(const LaneFillet&) const = default;
};

// Metres; the three lengths are measured along the road's axis.
struct LaneParameters {
    double width = 0;
    double entryTaper = 0;
    double fullWidthLength = 0;
    double exitTaper = 0;
    // Where the lane leaves the asphalt's edge, reaches its width, begins to narrow, and is back at the edge.
    std::array<LaneFillet, 4> fillets{};
    bool hasCrossFall = false;  // without one of its own it goes on as the carriageway falls
    double crossFall = 0;       // percent, rising outwards

    bool operator==(const LaneParameters&) const = default;
};

// Why a lane has no outline, or a sharp corner in place of its arc. The fillets' numbers count on for the
// second to the fourth corner.
enum class LaneStatus {
    Built = 0,
    NoAsphalt = 1,
    NoEdge = 2,
    OffEdge = 3,  // a corner, or the room before and after the lane, lies beyond the asphalt's edge
    FilletByRadius = 4,
    FilletByTangent = 8,
    TwoCarriageways = 12,
};
// To the user.
std::string DescribeLaneStatus(LaneStatus status);

// A lane beside the carriageway, for turning, parking or a bus stop. It begins in the same place of the plan
// when the axis changes, and keeps its lengths. It reaches the cross sections only through its axis.
class c_RuRdDodatniPas {
public:
    explicit c_RuRdDodatniPas(std::uint32_t id) : m_id(id) {}

    std::uint32_t GetId() const { return m_id; }
    const c_RuMnAlgnPosDefinition& GetStart() const { return m_start; }
    double GetEndStac() const;

    // Out to where its first and last fillets may reach.
    StationRun GetRun() const;
    StationRun GetRunAtFullWidth() const;

    const LaneParameters& GetParameters() const { return m_parameters; }
    // The end follows from the three lengths.
    bool SetParameters(const c_RuMnAlgnPosDefinition& start, const LaneParameters& parameters);
    // For an axis that runs the other way now.
    void TurnRound();
    void SetFillet(std::size_t corner, const LaneFillet& fillet) { m_parameters.fillets.at(corner) = fillet; }

    // Where its run lay in the plan when its axis was built beside a whole edge, which tells whether that
    // still holds. Not saved.
    std::optional<std::array<c_Point2d, 2>> builtBetween;

    // The id isn't part of the record.
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    void LoadOldestShape(RecordReader& in);
    void LoadShape(RecordReader& in, std::int32_t version);

    std::uint32_t m_id;
    c_RuMnAlgnPosDefinition m_start;
    c_RuMnAlgnPosDefinition m_end;
    LaneParameters m_parameters;
    bool m_hasAddition = false;  // only kept for the file
};

// The lanes on one side of a road. It owns them, and each stays where it is until it is removed.
class c_RuRdDodatniPasoviArray {
public:
    int GetCount() const { return static_cast<int>(m_lanes.size()); }
    // Null past the end.
    const c_RuRdDodatniPas* GetAt(int index) const;
    auto Items() {
        return m_lanes | std::views::transform([](const auto& lane) -> c_RuRdDodatniPas& { return *lane; });
    }
    auto Items() const {
        return m_lanes |
               std::views::transform([](const auto& lane) -> const c_RuRdDodatniPas& { return *lane; });
    }

    c_RuRdDodatniPas& Add(std::unique_ptr<c_RuRdDodatniPas> lane);
    // Destroys the lane; its axis is the road's to remove.
    bool RemoveAt(int index);
    void RemoveAll() { m_lanes.clear(); }

    // Of the first lane that reaches the station; -1 when none does.
    int FindIndexAtStac(double stac) const;
    const c_RuRdDodatniPas* FindById(std::uint32_t id) const;
    // False when a lane other than that one lies in the range or touches it.
    bool IsRangeFree(double from, double to, const c_RuRdDodatniPas* except) const;

    // An id that no lane of this side or of the other has, or has had.
    std::uint32_t TakeNewId(const c_RuRdDodatniPasoviArray& otherSide);

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    std::uint32_t FirstFreeId() const;

    std::vector<std::unique_ptr<c_RuRdDodatniPas>> m_lanes;
    std::uint32_t m_nextId = 1;
};

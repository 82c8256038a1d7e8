#pragma once

#include "platform/os/Record.h"

#include <compare>
#include <functional>

// Names a record of the terrain database. Each kind of record is numbered from 1 up and no number is given
// twice; 0 names nothing. In files an id is its number (int32).
template <typename Kind>
struct TerrainId {
    std::int32_t value = 0;

    constexpr TerrainId() = default;
    constexpr explicit TerrainId(std::int32_t value) : value(value) {}

    constexpr explicit operator bool() const { return value != 0; }
    auto operator<=>(const TerrainId&) const = default;

    bool Read(RecordReader& in) {
        value = in.Int32();
        return in.Ok();
    }
    bool Write(RecordWriter& out) const {
        out.Int32(value);
        return true;
    }
};

using c_RuTrTockaId = TerrainId<struct TockaKind>;          // a terrain point
using c_RuTrSkupTockId = TerrainId<struct SkupTockKind>;    // a group of points
using c_RuTrNizId = TerrainId<struct NizKind>;              // a string of points: a break line
using c_RuTrSkupNizovId = TerrainId<struct SkupNizovKind>;  // a group of strings
using c_RuTrPovrsinaId = TerrainId<struct PovrsinaKind>;    // a surface

template <typename Kind>
struct std::hash<TerrainId<Kind>> {
    std::size_t operator()(const TerrainId<Kind>& id) const noexcept {
        return static_cast<std::size_t>(id.value);
    }
};

// A new random name of 32 hex digits, by which drawings know a terrain or a surface.
std::string NewHexName();

// Point ids in the order in which they were added.
class c_RuTrTockaIdArray : public std::vector<c_RuTrTockaId> {
public:
    using std::vector<c_RuTrTockaId>::vector;

    void Copy(const c_RuTrTockaIdArray& other) { *this = other; }
    // Takes the first occurrence out and gives the index that it had; -1 when the id isn't listed.
    int RemoveId(const c_RuTrTockaId& id);

    // The count (int32) and the ids. Read replaces the ids; a record that can't be read leaves none.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};

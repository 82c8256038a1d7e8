#pragma once

#include "platform/geometry/Points.h"
#include "terrain/model/SlotTable.h"
#include "terrain/model/TerrainIds.h"

#include <cmath>

// Finds the points that stand at a plan position, or a rounding beside it, in the same time however many
// there are.
//
// It holds only the points' ids, and asks `stands(id)` whether the point stands at the position.
class c_RuTrXYIndex {
public:
    // What one program writes to the millimetre and another to the last digit differs by so much.
    static constexpr double Rounding = 0.0005 + 1e-9;
    // And where one of them writes centimetres, as text files of surveys often do.
    static constexpr double Centimetre = 0.01 + 1e-9;

    // 0 when no point stands there.
    template <typename Stands>
    c_RuTrTockaId Find(double x, double y, Stands stands) const {
        const Entry* const entry = EntryAt(x, y, stands);
        return entry ? entry->id : c_RuTrTockaId();
    }
    // All points whose coordinates differ by no more than that, which is a centimetre at most, and perhaps
    // others.
    template <typename Visit>
    void VisitNear(double x, double y, double difference, Visit visit) const {
        constexpr int Most = 3;  // cells in a row
        const double left = CellOf(x - difference), right = CellOf(x + difference);
        const double low = CellOf(y - difference), high = CellOf(y + difference);
        const auto visitCell = [&](double column, double row) {
            const std::uint32_t hash = HashOfCell(column, row);
            m_entries.Find(hash, [&](const Entry& entry) {
                if (entry.hash == hash) visit(entry.id);
                return false;
            });
        };
        for (int i = 0; i < Most && left + i <= right; ++i)
            for (int j = 0; j < Most && low + j <= high; ++j) visitCell(left + i, low + j);
    }
    static bool IsWithin(double difference, const AcGePoint2d& a, const AcGePoint2d& b) {
        return std::abs(a.x - b.x) <= difference && std::abs(a.y - b.y) <= difference;
    }
    // Of several at a place, Find gives any.
    void Add(double x, double y, const c_RuTrTockaId& id) { m_entries.Add({HashOf(x, y), id}); }
    // False when nothing was there.
    template <typename Stands>
    bool Remove(double x, double y, Stands stands) {
        return m_entries.Remove(EntryAt(x, y, stands));
    }
    void Clear() { *this = {}; }

    template <typename Visit>
    void ForEach(Visit visit) const {
        m_entries.ForEach([&](const Entry& entry) { visit(entry.id); });
    }

private:
    struct Entry {
        std::uint32_t hash = 0;
        c_RuTrTockaId id{};

        bool IsTaken() const { return bool(id); }
        std::uint64_t Hash() const { return hash; }
    };

    template <typename Stands>
    const Entry* EntryAt(double x, double y, Stands stands) const {
        const std::uint32_t hash = HashOf(x, y);
        return m_entries.Find(hash,
                              [&](const Entry& entry) { return entry.hash == hash && stands(entry.id); });
    }
    // A centimetre in size. The borders lie where few coordinates do, so that one cell is mostly enough.
    static double CellOf(double coordinate) { return std::floor(coordinate * 100 + 0.7); }
    static std::uint32_t HashOfCell(double column, double row);
    static std::uint32_t HashOf(double x, double y) { return HashOfCell(CellOf(x), CellOf(y)); }

    SlotTable<Entry> m_entries;
};

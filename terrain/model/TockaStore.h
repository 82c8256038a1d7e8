#pragma once

#include "terrain/cdt/Pools.h"
#include "terrain/model/SlotTable.h"
#include "terrain/model/TerrainRecords.h"

#include <array>

// The points of a terrain by their ids. A laser scan has them by the million, and they are looked up all the
// time: so those whose ids follow one another lie side by side, and only their blocks are searched for.
class TockaStore {
public:
    std::size_t Size() const { return m_count; }
    // Null for an id that names nothing. Good until the point is removed, whatever is added meanwhile.
    c_RuTrTocka* Find(const c_RuTrTockaId& id) const;
    // By its id, which isn't 0. It takes the place of a point that has the same.
    void Put(c_RuTrTocka tocka);
    void Remove(const c_RuTrTockaId& id);
    template <typename IsMeant>
    std::size_t RemoveIf(IsMeant isMeant) {
        const std::size_t before = m_count;
        ForEach([&](const c_RuTrTocka& tocka) {
            if (isMeant(tocka)) Remove(tocka.id);
        });
        return before - m_count;
    }

    // In the order of their ids. The visitor may remove the point.
    template <typename Visit>
    void ForEach(Visit visit) const {
        for (const Place& place : BlocksInOrder())
            for (const c_RuTrTocka& tocka : place.block->tocke)
                if (tocka.id) visit(tocka);
    }

private:
    // Few enough to waste little where most points between two ids are gone.
    static constexpr std::uint32_t BlockSize = 16;

    struct Block {
        std::array<c_RuTrTocka, BlockSize> tocke;  // without an id where there is none
        std::uint32_t count = 0;
    };
    struct Place {
        Block* block = nullptr;
        std::uint32_t number = 0;

        bool IsTaken() const { return block != nullptr; }
        std::uint64_t Hash() const { return number; }
    };

    static std::uint32_t NumberOfBlock(const c_RuTrTockaId& id) { return id.value / BlockSize; }
    static c_RuTrTocka& In(Block& block, const c_RuTrTockaId& id) {
        return block.tocke[id.value % BlockSize];
    }
    const Place* FindPlace(const c_RuTrTockaId& id) const;
    Block& MakeBlock(std::uint32_t number);
    std::vector<Place> BlocksInOrder() const;

    SlotTable<Place> m_places;
    cdt::c_cdtBlocks<Block> m_blocks;
    std::vector<Block*> m_emptyBlocks;
    std::size_t m_count = 0;
};

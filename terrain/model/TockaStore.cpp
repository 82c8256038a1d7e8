/*
 * Stores points in blocks of 16 consecutive ids: id / 16 is the block's number and id % 16 the
 * slot, so id 35 stands in slot 3 of block 2. A table leads from number to block. Each block
 * counts its points, and one that falls to 0 leaves the table and waits to be used again.
 */
#include "terrain/model/TockaStore.h"

c_RuTrTocka* TockaStore::Find(const c_RuTrTockaId& id) const {
    const Place* const place = FindPlace(id);
    c_RuTrTocka* const tocka = place ? &In(*place->block, id) : nullptr;
    // Free slots have id 0, so without the test of `id` a search for 0 could find one.
    return tocka && id && tocka->id == id ? tocka : nullptr;
}

void TockaStore::Put(c_RuTrTocka tocka) {
    const Place* const place = FindPlace(tocka.id);
    Block& block = place ? *place->block : MakeBlock(NumberOfBlock(tocka.id));
    c_RuTrTocka& slot = In(block, tocka.id);
    // Only a free slot raises the counts; replacing a point leaves them.
    if (!slot.id) ++block.count, ++m_count;
    slot = std::move(tocka);
}

void TockaStore::Remove(const c_RuTrTockaId& id) {
    // Must come before the slot is cleared: RemoveIf passes the point's own id by reference, and
    // clearing turns it to 0.
    const Place* const place = FindPlace(id);
    c_RuTrTocka* const tocka = Find(id);
    if (!tocka) return;
    *tocka = {};
    --m_count;
    if (--place->block->count > 0) return;
    m_emptyBlocks.push_back(place->block);
    m_places.Remove(place);
}

auto TockaStore::FindPlace(const c_RuTrTockaId& id) const -> const Place* {
    const std::uint32_t number = NumberOfBlock(id);
    return m_places.Find(number, [&](const Place& place) { return place.number == number; });
}

TockaStore::Block& TockaStore::MakeBlock(std::uint32_t number) {
    if (m_emptyBlocks.empty()) m_emptyBlocks.push_back(m_blocks.Take());
    Block* const block = m_emptyBlocks.back();
    m_emptyBlocks.pop_back();
    m_places.Add({block, number});
    return *block;
}

std::vector<TockaStore::Place> TockaStore::BlocksInOrder() const {
    std::vector<Place> places;
    // Copied, so that a visitor of ForEach can remove points, and with them table entries, during
    // the walk.
    m_places.ForEach([&](const Place& place) { places.push_back(place); });
    std::ranges::sort(places, {}, &Place::number);
    return places;
}

#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <limits>
#include <unordered_map>

// A small file can nest its blocks so often that drawing them all would never end. While a budget stands, all
// block references that are drawn share it, and what lies beyond it is left out. A symbol of ordinary size is
// always drawn whole, unless whoever keeps what is drawn limits those of hundreds of lines: further ones are
// frames. Whoever goes through a whole drawing holds a budget. Of budgets within one another the smallest
// counts. Work is measured in entities and vertices.
class BlockBudget {
public:
    static constexpr std::int64_t Most = 10'000'000;

    explicit BlockBudget(std::int64_t work = Most);
    // As much as would show each of the drawing's entities a hundred times. A null drawing has none.
    explicit BlockBudget(AcDbDatabase* drawing);
    ~BlockBudget();
    BlockBudget(const BlockBudget&) = delete;
    BlockBudget& operator=(const BlockBudget&) = delete;

    void spend(std::int64_t work) { m_outermost->m_left -= work; }
    bool isSpent() const { return m_outermost->m_left <= 0; }

    void limitSymbols(std::int64_t work);
    bool areSymbolsSpent() const { return m_outermost->m_leftForSymbols <= 0; }
    // To be told of each reference that stands in the drawing itself.
    void drewSymbol(const AcDbObjectId& block, std::int64_t work);
    // The frame for a further one, in the block's own coordinates; null where it is to be drawn whole.
    const AcGeBoundBlock2d* frameFor(const AcDbObjectId& block) const;

private:
    std::int64_t m_left;
    std::int64_t m_leftForSymbols = std::numeric_limits<std::int64_t>::max();
    std::unordered_map<AcDbObjectId, AcGeBoundBlock2d> m_frames;  // of the blocks with hundreds of lines
    BlockBudget* m_outermost;
};

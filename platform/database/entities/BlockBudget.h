#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <unordered_map>

// A small file can nest its blocks so often that drawing them all would never end. While a budget stands, all
// block references that are drawn share it, and what lies beyond it is left out. Symbols of ordinary size
// have one of their own, which only counts where they are more than any plan has; beyond it they are
// frames. Whoever goes through a whole drawing holds one. Of budgets within one another the smallest counts.
// Work is measured in entities and vertices.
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
    void spendOnSymbols(std::int64_t work) { m_outermost->m_leftForSymbols -= work; }
    bool areSymbolsSpent() const { return m_outermost->m_leftForSymbols <= 0; }

    // The box around what stands in a block itself, in its own coordinates. It is measured once.
    const AcGeBoundBlock2d& boxOf(const AcDbObjectId& block);

private:
    std::int64_t m_left;
    std::int64_t m_leftForSymbols = Most;
    std::unordered_map<AcDbObjectId, AcGeBoundBlock2d> m_boxes;
    BlockBudget* m_outermost;
};

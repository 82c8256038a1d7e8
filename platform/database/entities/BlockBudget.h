#pragma once

#include <cstdint>

class AcDbDatabase;

// A small file can nest its blocks so often that drawing them all would never end. While a budget stands, all
// block references that are drawn share it, and what lies beyond it is left out; a symbol of ordinary size is
// always drawn whole. Whoever goes through a whole drawing holds one. Of budgets within one another the
// smallest counts. Work is measured in entities and vertices.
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

private:
    std::int64_t m_left;
    BlockBudget* m_outermost;
};

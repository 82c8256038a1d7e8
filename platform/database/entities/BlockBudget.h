#pragma once

#include <cstdint>

// A small file can nest its blocks so often that drawing them all would never end. While a budget stands, all
// block references that are drawn share it, and what lies beyond it is left out; a symbol of ordinary size is
// always drawn whole. Whoever goes through a whole drawing holds one. Of budgets within one another the
// outermost counts. Work is measured in entities and vertices.
class BlockBudget {
public:
    explicit BlockBudget(std::int64_t work = 10'000'000);
    ~BlockBudget();
    BlockBudget(const BlockBudget&) = delete;
    BlockBudget& operator=(const BlockBudget&) = delete;

    void spend(std::int64_t work) { m_outermost->m_left -= work; }
    bool isSpent() const { return m_outermost->m_left <= 0; }

private:
    std::int64_t m_left;
    BlockBudget* m_outermost;
};

#include "platform/database/entities/BlockBudget.h"

namespace {
BlockBudget* standing = nullptr;
}

BlockBudget::BlockBudget(std::int64_t work) : m_left(work), m_outermost(standing ? standing : this) {
    standing = m_outermost;
}

BlockBudget::~BlockBudget() {
    if (standing == this) standing = nullptr;
}

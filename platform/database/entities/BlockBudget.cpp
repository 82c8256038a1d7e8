/*
 * Keeps the one budget that all drawing of block references shares. The first BlockBudget to be
 * made becomes the standing one, and those made while it lives pass their work on to it. Symbols
 * have a second limit, beyond which a measured frame takes the place of a large block.
 */
#include "platform/database/entities/BlockBudget.h"

#include "platform/database/Database.h"
#include "platform/database/entities/Blocks.h"

#include <algorithm>

namespace {

BlockBudget* standing = nullptr;

std::int64_t WorkFor(AcDbDatabase* drawing) {
    constexpr std::int64_t ForEachEntity = 100;
    // A drawing of 1000 entities gets 200,000 + 100 * 1000 = 300,000. From 98,000 entities on,
    // Most is the limit.
    constexpr std::int64_t ForSmallDrawings = 200'000;
    if (!drawing) return 0;
    std::int64_t entities = 0;
    for (const AcDbObjectId& id : drawing->blocks().ids())
        if (const Opened<AcDbBlockTableRecord> block{id}) entities += std::ssize(block->entities());
    return ForSmallDrawings + ForEachEntity * entities;
}

AcGeBoundBlock2d BoxOf(const AcDbObjectId& block) {
    const AcGePoint2d origin = Opened<AcDbBlockTableRecord>(block)->origin();
    MeasuringPainter painter;
    // Placed at the block's own origin, the reference shifts nothing, so the box is in the block's
    // coordinates.
    AcDbBlockReference({origin.x, origin.y, 0}, block).draw(painter);
    return painter.box();
}

}  // namespace

BlockBudget::BlockBudget(std::int64_t work) : m_left(work), m_outermost(standing ? standing : this) {
    standing = m_outermost;
    // A smaller inner budget lowers the outer one for good: its end doesn't give the work back.
    standing->m_left = std::min(standing->m_left, work);
}

BlockBudget::BlockBudget(AcDbDatabase* drawing) : BlockBudget(std::min(Most, WorkFor(drawing))) {}

BlockBudget::~BlockBudget() {
    if (standing == this) standing = nullptr;
}

void BlockBudget::limitSymbols(std::int64_t work) {
    standing->m_leftForSymbols = std::min(standing->m_leftForSymbols, work);
}

void BlockBudget::drewSymbol(const AcDbObjectId& block, std::int64_t work) {
    constexpr std::int64_t HundredsOfLines = 1000;
    if (work < HundredsOfLines) return;
    m_outermost->m_leftForSymbols -= work;
    const auto [frame, isNew] = m_outermost->m_frames.try_emplace(block);
    // Measuring draws the block and comes back here for the same one. The empty entry made above
    // ends that recursion.
    if (isNew) frame->second = BoxOf(block);
}

const AcGeBoundBlock2d* BlockBudget::frameFor(const AcDbObjectId& block) const {
    if (!areSymbolsSpent()) return nullptr;
    const auto frame = m_outermost->m_frames.find(block);
    // It is empty while the symbol is measured, which takes the whole of it.
    const bool isKnown = frame != m_outermost->m_frames.end() && !frame->second.isEmpty();
    return isKnown ? &frame->second : nullptr;
}

#include "platform/database/entities/BlockBudget.h"

#include "platform/database/Database.h"
#include "platform/database/entities/Blocks.h"

#include <algorithm>
#include <ranges>

namespace {

BlockBudget* standing = nullptr;

std::int64_t WorkFor(AcDbDatabase* drawing) {
    constexpr std::int64_t ForEachEntity = 100;
    constexpr std::int64_t ForSmallDrawings = 200'000;
    if (!drawing) return 0;
    std::int64_t entities = 0;
    for (const AcDbObjectId& id : drawing->blocks().ids())
        if (const Opened<AcDbBlockTableRecord> block{id}) entities += std::ssize(block->entities());
    return ForSmallDrawings + ForEachEntity * entities;
}

}  // namespace

BlockBudget::BlockBudget(std::int64_t work) : m_left(work), m_outermost(standing ? standing : this) {
    standing = m_outermost;
    standing->m_left = std::min(standing->m_left, work);
}

BlockBudget::BlockBudget(AcDbDatabase* drawing) : BlockBudget(std::min(Most, WorkFor(drawing))) {}

BlockBudget::~BlockBudget() {
    if (standing == this) standing = nullptr;
}

const AcGeBoundBlock2d& BlockBudget::boxOf(const AcDbObjectId& block) {
    constexpr int Enough = 2000;
    const auto [box, isNew] = m_outermost->m_boxes.try_emplace(block);
    const Opened<AcDbBlockTableRecord> opened(block);
    if (!isNew || !opened) return box->second;
    MeasuringPainter painter;
    for (const AcDbObjectId& id : opened->entities() | std::views::take(Enough))
        if (const Opened<AcDbEntity> entity{id}; entity && entity->isA() != AcDbBlockReference::desc())
            entity->draw(painter);
    return box->second = painter.box();
}

#include "road/plan/LabelsAlongAxis.h"

#include "host/geometry/LabelRoom.h"
#include "platform/database/entities/Blocks.h"
#include "road/plan/PlacedSections.h"

namespace {

// Shares of the width that a label's texts take up along the axis.
constexpr double Air = 0.1;
constexpr double Farthest = 2;

// Around the texts, as seen from the label's point: x runs along the axis, y to its left.
AcGeBoundBlock2d BoxOfTexts(const AcDbObjectId& label, double direction) {
    AcGeBoundBlock2d box;
    const Opened<AcDbBlockReference> reference(label);
    if (!reference) return box;
    const AcGeMatrix2d toLabel =
        AcGeMatrix2d::placement({0, 0}, -direction, 1, 1) *
        AcGeMatrix2d::placement({-reference->position().x, -reference->position().y}, 0, 1, 1);
    for (const auto& attribute : reference->attributes()) {
        if (attribute->isInvisible() || attribute->textString().empty()) continue;
        AcDbAttribute turned;
        turned.setPropertiesFrom(*attribute, toLabel);
        turned.setTextString(attribute->textString());
        if (const auto extents = turned.geometricExtents()) box.extend(extents->plan());
    }
    return box;
}

void MoveTexts(const AcDbObjectId& label, const AcGeVector2d& way) {
    if (const Opened<AcDbBlockReference> reference{label, OpenMode::Write})
        for (const auto& attribute : reference->attributes()) attribute->move({way.x, way.y, 0});
}

}  // namespace

void LabelsAlongAxis::Add(const PlacedSection& section, const AcDbObjectId& label) {
    if (!label) return;
    if (m_sections.empty() || m_sections.back().placed != &section) m_sections.push_back({&section, {}});
    m_sections.back().labels.push_back(label);
}

void LabelsAlongAxis::Move(bool clearsLine) const {
    if (m_sections.empty()) return;
    // Measuring is slow, so one label stands for all: the last, which has the longest numbers.
    const AcGeBoundBlock2d box =
        BoxOfTexts(m_sections.back().labels.back(), m_sections.back().placed->direction);
    if (box.isEmpty()) return;
    const AcGeVector2d size = box.maxPoint() - box.minPoint();

    // Texts beside the axis come closer on the inside of a curve than their sections' stations do.
    const auto placeOf = [&](const Section& section) {
        return section.placed->point - section.placed->Across() * (box.minPoint().y + size.y / 2);
    };
    std::vector<LabelRoom> wished;
    for (std::size_t i = 0; i < m_sections.size(); ++i) {
        const double middle =
            i == 0 ? 0 : wished.back().middle + placeOf(m_sections[i - 1]).distanceTo(placeOf(m_sections[i]));
        wished.push_back({middle, size.x * (1 + Air)});
    }
    std::vector<LabelRoom> rooms = wished;
    SpreadApart(rooms, Farthest * size.x);

    for (std::size_t i = 0; i < rooms.size(); ++i) {
        const double along = rooms[i].middle - wished[i].middle;
        if (along == 0) continue;
        const double out = clearsLine && std::abs(along) > Air * size.x ? size.y : 0;
        for (const AcDbObjectId& label : m_sections[i].labels)
            MoveTexts(label, AcGeVector2d(along, out).rotatedBy(m_sections[i].placed->direction));
    }
}

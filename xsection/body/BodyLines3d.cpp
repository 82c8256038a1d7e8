/*
 * Builds the road body's lines in space from the chosen points. A first pass makes an empty line
 * for each distinct point; a second walks the owner's definitions in their stored order and adds a
 * vertex to the last piece of each line whose point is there. Pieces and vertices therefore come
 * in the order of the definitions.
 */
#include "xsection/body/BodyLines.h"
#include "xsection/body/BodyPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

bool AddOsTrup3DLine(OsTrup3DLines& lines, const c_RuMnPrPointReference& point) {
    if (std::ranges::find(lines, point, &c_RuMnOsTrupLinePoint::point) != lines.end()) return false;
    lines.emplace_back(point);
    return true;
}

void c_RuMnOsTrupElements::BuildOsTrup3D() {
    m_lines3d.clear();
    if (!m_owner) return;
    for (const auto& [typeNumber, pointId] : ChooseBodyPoints(*m_owner, MarkedPoints::InPlan)) {
        const c_RuMnPrElemTipId type(m_owner, static_cast<std::int32_t>(typeNumber));
        AddOsTrup3DLine(m_lines3d, {type, static_cast<std::int32_t>(pointId)});
    }

    std::vector<bool> isOpen(m_lines3d.size());  // the section before had the line's point
    for (const c_RuMnPrProfilDef& definition : m_owner->GetPrProfilDefSeznam().Items()) {
        const std::optional<BodySection> section = BodySection::Of(definition);
        const c_Point2d origin = definition.GetPosition().GetPoint();
        for (std::size_t i = 0; i < m_lines3d.size(); ++i) {
            c_RuMnOsTrupLinePoint& line = m_lines3d[i];
            // A section that BodySection::Of refuses breaks the lines just as a missing point
            // does.
            const c_RuMnPrElemPoint* point = section ? section->profile->FindPoint(line.point) : nullptr;
            // Read before the flag is overwritten. With a point in sections 1, 2 and 4 of four,
            // the third clears the flag, so the fourth opens a second piece, which starts and ends
            // at one station.
            const bool continues = isOpen[i];
            isOpen[i] = point && point->IsCalculated();
            if (!isOpen[i]) continue;

            if (!continues) line.pieces.emplace_back().startStac = section->stac;
            const auto [offset, height] = point->GetPositionRef();
            line.pieces.back().endStac = section->stac;
            line.pieces.back().points.push_back(
                c_Point25d(PointBeside(origin, section->direction, offset), height));
        }
    }
}

/*
 * Recognises sheets by the lines of their frames, and finds the top left corner for each new one.
 * The constructor parts the lines on the frame layer into those of the current picture, which make
 * up the earlier sheets, and the rest, which are obstacles. Erase turns earlier sheets into free
 * rooms, FindPlace offers such a room or a place under the lowest sheet, and NoteDrawn strikes off
 * the rooms that a drawn sheet touches. So each sheet has to be noted before the place for the
 * next is asked for.
 */
#include "road/drawing/SheetStack.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/entities/Curves.h"
#include "platform/editor/view/Picking.h"

#include <algorithm>
#include <unordered_set>

namespace {

constexpr double SameSize = 0.001;  // numbers of a file are rounded

struct FrameLine {
    AcDbObjectId id;
    AcGeBoundBlock2d box;
};

// From the top.
std::vector<FrameLine> FrameLinesOf(const AcDbObjectIdArray& entities) {
    std::vector<FrameLine> lines;
    for (const AcDbObjectId& id : entities)
        if (const Opened<AcDbLine> line{id}; line && line->layer() == SheetStack::FrameLayer)
            lines.push_back({id, {line->startPoint().plan(), line->endPoint().plan()}});
    // Of lines with the same top, the level edge has to come before the sides that hang from it. A
    // frame from 0 down to -30 gives (0, 0), (0, -30), (0, -30), (-30, -30). If the sides came
    // first, the second wouldn't touch the first and would begin a sheet of its own.
    std::ranges::stable_sort(lines, std::greater(), [](const FrameLine& line) {
        return std::pair(line.box.maxPoint().y, line.box.minPoint().y);
    });
    return lines;
}

}  // namespace

std::vector<SheetFrame> FindSheetFrames() {
    std::vector<SheetFrame> sheets;
    // A sheet's upper edge comes first; its other lines then meet what is there of it, or lie within.
    for (const FrameLine& line : FrameLinesOf(GetGraphicalInterface().GetObjectGroupIds())) {
        AcGeBoundBlock2d reach = line.box;
        reach.grow(SameSize);
        const auto found = std::find_if(sheets.rbegin(), sheets.rend(), [&](const SheetFrame& other) {
            return !other.box.isDisjoint(reach);
        });
        SheetFrame& sheet = found == sheets.rend() ? sheets.emplace_back() : *found;
        sheet.box.extend(line.box);
        sheet.lines.push_back(line.id);
    }
    return sheets;
}

AcGeBoundBlock2d BoxAround(const AcDbObjectIdArray& entities) {
    AcGeBoundBlock2d box;
    for (const AcDbObjectId& id : entities)
        if (const Opened<AcDbEntity> entity{id})
            if (const auto extents = entity->geometricExtents()) box.extend(extents->plan());
    return box;
}

SheetStack::SheetStack(const AcGePoint2d& origin, double gap)
    : m_origin(origin), m_gap(gap), m_before(FindSheetFrames()) {
    // The road's own frames must not count as obstacles, or its sheets would give way to
    // themselves.
    const AcDbObjectIdArray own = GetGraphicalInterface().GetObjectGroupIds();
    const std::unordered_set<AcDbObjectId> isOwn(own.begin(), own.end());
    for (const FrameLine& line : FrameLinesOf(EntitiesInDrawingOrder()))
        if (!isOwn.contains(line.id)) m_others.push_back(line.box);
    std::ranges::sort(m_others, {}, [](const AcGeBoundBlock2d& line) { return line.minPoint().x; });
}

bool SheetStack::HasSheetAt(const AcGePoint2d& point) const {
    return std::ranges::any_of(m_before, [&](const SheetFrame& sheet) { return sheet.box.contains(point); });
}

void SheetStack::Erase(const std::function<bool(const AcGeBoundBlock2d& sheet)>& isGone) {
    std::erase_if(m_before, [&](const SheetFrame& sheet) {
        if (!isGone(sheet.box)) return false;
        for (const AcDbObjectId& line : sheet.lines) GetGraphicalInterface().EraseEntity(line);
        m_gone.push_back(sheet.box);
        return true;
    });
    // With nothing left from before and nothing drawn yet, only the room that went first is
    // remembered. The others are dropped, so that FindPlace can't put the new first sheet into a
    // lower one.
    if (!m_before.empty() || !m_lowestDrawn.isEmpty() || m_gone.empty()) return;
    m_formerFirst = m_gone.front();  // they begin anew
    m_gone.clear();
}

AcGePoint2d SheetStack::FindPlace(double width, double height) const {
    // A room is taken as it stands, without looking at the obstacles, and stays on the list until
    // NoteDrawn. Asking twice therefore gives the same answer.
    for (const AcGeBoundBlock2d& room : m_gone) {
        const AcGeVector2d size = room.maxPoint() - room.minPoint();
        if (width < size.x + SameSize && height < size.y + SameSize)
            return {room.minPoint().x, room.maxPoint().y};
    }
    AcGeBoundBlock2d lowest = m_lowestDrawn;
    for (const SheetFrame& sheet : m_before)
        if (lowest.isEmpty() || sheet.box.minPoint().y < lowest.minPoint().y) lowest = sheet.box;
    return BesideOthers(lowest.isEmpty() ? FindFirstPlace(width)
                                         : AcGePoint2d(lowest.minPoint().x, lowest.minPoint().y - m_gap),
                        width);
}

// Sheets that are drawn as they were stay under the title blocks that the user has drawn on them, also where
// others have left room before them. Of another size, they have to find their place anew.
AcGePoint2d SheetStack::FindFirstPlace(double width) const {
    if (m_formerFirst.isEmpty()) return m_origin;
    const AcGePoint2d corner(m_formerFirst.minPoint().x, m_formerFirst.maxPoint().y);
    // Only the width is compared, so a sheet of another height keeps the corner too.
    return std::abs(m_formerFirst.maxPoint().x - corner.x - width) < SameSize ? corner : m_origin;
}

void SheetStack::NoteDrawn(const AcGeBoundBlock2d& sheet) {
    if (m_lowestDrawn.isEmpty() || sheet.minPoint().y < m_lowestDrawn.minPoint().y) m_lowestDrawn = sheet;
    // A room that is only partly covered goes as a whole; what remains of it isn't offered again.
    std::erase_if(m_gone, [&](const AcGeBoundBlock2d& room) { return !room.isDisjoint(sheet); });
}

// Goes right until neither the sheet nor those below it would lie on one of the others.
AcGePoint2d SheetStack::BesideOthers(AcGePoint2d corner, double width) const {
    // One pass is enough because the lines are sorted by their left ends and the corner only moves
    // right. With a width of 80 and a gap of 30, a line from 50 to 130 moves the corner from 0 to
    // 160, and one from 200 to 280 then moves it to 310. Lines wholly above the corner don't
    // count.
    for (const AcGeBoundBlock2d& line : m_others)
        if (line.minPoint().y <= corner.y && line.minPoint().x <= corner.x + width &&
            line.maxPoint().x >= corner.x)
            corner.x = line.maxPoint().x + m_gap;
    return corner;
}

/*
 * Keeps a hatch boundary in two forms: loops of arcs for drawing, and the text of the groups as
 * they were read. While there is such text, dxfOutFields() writes it back instead of building
 * groups from the loops. The ids in m_sources match its source groups one by one, in order. A new
 * loop therefore clears text and ids together, and move() shifts both forms.
 */
#include "platform/database/Database.h"
#include "platform/database/dxf/DxfText.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/HatchBoundary.h"
#include "platform/os/Text.h"

#include <algorithm>

namespace {

// An entity that a loop follows, and before them how many there are.
constexpr int Source = 330;
constexpr int Count = 97;

// Also one that is yet to be read.
bool IsThere(const AcDbObjectId& id) {
    // A null handle is ruled out before its database is asked. A handle unknown to the drawing
    // counts as there, a known one when its object opens.
    return id.handle() != 0 && (!id.database()->getObjectId(id.handle()) || Opened<AcDbObject>(id));
}

}  // namespace

const AcRxClass* AcDbHatch::desc() {
    static const AcRxClass description = HostClass<AcDbHatch>("AcDbHatch", AcDbEntity::desc(), "HATCH");
    return &description;
}

void AcDbHatch::appendLoop(BulgePath loop) {
    assertWriteEnabled();
    // Loops are closed implicitly: a square given with five vertices, the last on the first, keeps
    // four.
    if (loop.size() > 1 && loop.front().point == loop.back().point) loop.pop_back();
    m_loops.push_back(std::move(loop));
    // The text no longer fits the loops, so from now on the boundary is written from m_loops.
    m_read.clear();
    m_sources.clear();
}

AcGeInterval AcDbHatch::heights() const {
    return {m_elevation, m_elevation};
}

void AcDbHatch::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    if (isSolid()) return painter.fill(m_loops);
    for (const BulgePath& loop : m_loops) painter.path(loop, true);
}

void AcDbHatch::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    for (BulgePath& loop : m_loops)
        for (BulgeVertex& vertex : loop) vertex.point = vertex.point + AcGeVector2d{by.x, by.y};
    // The text stays in the plane of the file, where x is mirrored for a hatch seen from below: a
    // move by (5, 2) shifts it by (-5, 2).
    MoveHatchBoundary(m_read, {isSeenFromBelow() ? -by.x : by.x, by.y});
    m_elevation += by.z;
}

// The same codes mean one thing before the loops, another in them and a third after them.
ErrorStatus AcDbHatch::dxfInFields(AcDbDxfFiler& filer) {
    AcDbEntity::dxfInFields(filer);
    if (!filer.atSubclassData("AcDbHatch")) return filer.filerStatus();
    for (DxfItem item; filer.readItem(item);) {
        // Extended data is picked out first, or it would end up in the boundary text once that has
        // begun.
        if (item.code >= 1000) {
            takeItem(item, filer);
        } else if (item.code == 91 || !m_read.empty()) {
            if (KindOfGroup(item.code) == GroupKind::Real) item.real();  // which tells whether it is one
            // Group 91 starts the text, and from then on the text isn't empty, so whatever follows
            // goes there too.
            AppendGroup(m_read, item.code, EscapeText(item.text));
            if (item.code == Source) m_sources.push_back(filer.readObjectId(item));
        } else if (item.code == 2) {
            m_pattern = EqualsNoCase(item.text, "SOLID") ? "SOLID" : item.text;
        } else if (item.code == 30) {
            m_elevation = item.real();
        } else if (!takePlaneItem(item)) {
            AcDbEntity::takeItem(item, filer);
        }
    }
    m_loops = ReadHatchBoundary(m_read);
    return filer.filerStatus();
}

void AcDbHatch::turnOver() {
    for (BulgePath& loop : m_loops)
        for (auto& [point, bulge] : loop) {
            point.x = -point.x;
            // Mirroring x reverses the sense in which an arc bends, so the bulge changes its sign.
            // The text in m_read is left as the file has it.
            bulge = -bulge;
        }
    m_elevation = -m_elevation;
}

ErrorStatus AcDbHatch::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbHatch");
    filer.writePoint(10, AcGePoint3d{0, 0, m_elevation});
    filer.writePoint(210, AcGePoint3d{0, 0, isSeenFromBelow() ? -1.0 : 1.0});
    filer.writeItem(2, m_pattern);
    filer.writeItem(70, isSolid() ? 1 : 0);
    filer.writeItem(71, std::any_of(m_sources.begin(), m_sources.end(), IsThere) ? 1 : 0);
    if (!m_read.empty()) {
        writeRead(filer);
        return filer.filerStatus();
    }
    WriteHatchBoundary(m_loops, filer);
    filer.writeItem(75, 0);
    filer.writeItem(76, 1);
    if (isSolid()) filer.writeItem(98, 0);
    return filer.filerStatus();
}

void AcDbHatch::writeRead(AcDbDxfFiler& filer) const {
    auto source = m_sources.begin();
    DxfScanner scanner(m_read);
    for (DxfItem item; scanner.next(item);) {
        if (item.code == Source) {
            if (IsThere(*source)) filer.writeItem(Source, *source);
            // Moves on for a source that is gone as well, to stay in step with the groups in the
            // text.
            ++source;
            continue;
        }
        DxfItem next;
        // A copy of the scanner looks at the next group, while the loop's own stays where it is.
        DxfScanner ahead = scanner;
        if (item.code == Count && ahead.next(next) && next.code == Source) {
            const auto count =
                std::min<std::ptrdiff_t>(std::max(item.integer(), 0), m_sources.end() - source);
            // Of three sources with one erased, the count becomes 2, to match the ids written
            // after it. A group 97 without a source behind it is copied unchanged.
            filer.writeItem(Count, static_cast<std::int32_t>(std::count_if(source, source + count, IsThere)));
        } else {
            filer.writeItem(item.code, UnescapeText(item.text));
        }
    }
}

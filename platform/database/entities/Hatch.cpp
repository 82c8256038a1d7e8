#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/HatchBoundary.h"
#include "platform/os/Text.h"

const AcRxClass* AcDbHatch::desc() {
    static const AcRxClass description = HostClass<AcDbHatch>("AcDbHatch", AcDbEntity::desc(), "HATCH");
    return &description;
}

void AcDbHatch::appendLoop(BulgePath loop) {
    assertWriteEnabled();
    if (loop.size() > 1 && loop.front().point == loop.back().point) loop.pop_back();
    m_loops.push_back(std::move(loop));
}

AcGeInterval AcDbHatch::heights() const {
    return {m_elevation, m_elevation};
}

void AcDbHatch::draw(PlanPainter& painter) const {
    startDrawing(painter);
    if (isSolid()) return painter.fill(m_loops);
    for (const BulgePath& loop : m_loops) painter.path(loop, true);
}

void AcDbHatch::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    for (BulgePath& loop : m_loops)
        for (BulgeVertex& vertex : loop) vertex.point = vertex.point + AcGeVector2d{by.x, by.y};
    m_elevation += by.z;
}

// The same codes mean one thing before the loops, another in them and a third after them.
ErrorStatus AcDbHatch::dxfInFields(AcDbDxfFiler& filer) {
    AcDbEntity::dxfInFields(filer);
    if (!filer.atSubclassData("AcDbHatch")) return filer.filerStatus();
    for (DxfItem item; filer.readItem(item);) {
        if (item.code == 91) {
            m_loops = ReadHatchBoundary(filer);
            break;
        }
        if (item.code == 2) m_pattern = EqualsNoCase(item.text, "SOLID") ? "SOLID" : item.text;
        if (item.code == 30) m_elevation = item.real();
        takePlaneItem(item);
    }
    for (DxfItem item; filer.readItem(item);) {
        const bool isOfSeeds = item.code == 98 || item.code == 10 || item.code == 20;
        if (item.code == 75 || item.code == 76 || item.code == 47 || isOfSeeds) continue;
        if (!takeItem(item, filer)) filer.keepItem(*this, item);
    }
    return filer.filerStatus();
}

void AcDbHatch::turnOver() {
    for (BulgePath& loop : m_loops)
        for (auto& [point, bulge] : loop) {
            point.x = -point.x;
            bulge = -bulge;
        }
    m_elevation = -m_elevation;
}

ErrorStatus AcDbHatch::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbHatch");
    filer.writePoint(10, AcGePoint3d{0, 0, m_elevation});
    filer.writePoint(210, AcGePoint3d{0, 0, 1});
    filer.writeItem(2, m_pattern);
    filer.writeItem(70, isSolid() ? 1 : 0);
    filer.writeItem(71, 0);
    WriteHatchBoundary(m_loops, filer);
    filer.writeItem(75, 0);
    filer.writeItem(76, 1);
    if (isSolid()) filer.writeItem(98, 0);
    return filer.filerStatus();
}

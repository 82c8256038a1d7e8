/*
 * Places one kind of point at the origin, and another where a straight through its base point
 * crosses a line that the profile gives. The second needs its base calculated first, and a profile
 * from the context. The loading methods read in the order in which the saving ones write.
 */
#include "xsection/points/GlobalPoints.h"

#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "xsection/profile/Profile.h"

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointGlobal::Clone() const {
    return std::make_unique<c_RuMnPrElemPointGlobal>(*this);
}

PointStatus c_RuMnPrElemPointGlobal::Locate(const PointContext&) {
    constexpr std::int32_t AxisAtZero = 1;
    // Any other number fails, also the 0 that a new point starts with.
    return globalPoint == AxisAtZero ? PlaceAt({0, 0}) : PointStatus::Failed;
}

void c_RuMnPrElemPointGlobal::SaveDefinition(RecordWriter& out) const {
    out.Int32(globalPoint);
}

void c_RuMnPrElemPointGlobal::LoadDefinition(RecordReader& in, std::int32_t) {
    globalPoint = in.Int32();
}

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointGlIntersect::Clone() const {
    return std::make_unique<c_RuMnPrElemPointGlIntersect>(*this);
}

PointStatus c_RuMnPrElemPointGlIntersect::Locate(const PointContext& context) {
    const c_RuMnPrElemPoint* base = context.FindPoint(basePoint);
    if (!base || !base->IsCalculated()) return StatusOfInput(base);
    AcDbPolyline global;
    const c_RuMnPrProfil* const profile = context.GetProfile();
    if (!profile || !profile->GetGlobalLine(globalLine, global)) return PointStatus::Failed;

    const AcGePoint2d from = base->GetPositionRef(), to = from + direction;
    // Only the straight is lengthened, so the length of the direction doesn't matter: from (2, 5)
    // with (0, -1) it meets a level line at height 1 in (2, 1).
    const AcGePoint2dArray crossings =
        IntersectEntities(AcDbLine({from.x, from.y, 0}, {to.x, to.y, 0}), global, Extend::First);
    // Of several crossings the first in the list counts; distances aren't compared here.
    return crossings.empty() ? PointStatus::Failed : PlaceAt(crossings.front());
}

void c_RuMnPrElemPointGlIntersect::SaveDefinition(RecordWriter& out) const {
    basePoint.Save(out);
    WriteVector(out, direction);
    out.Int32(globalLine);
}

void c_RuMnPrElemPointGlIntersect::LoadDefinition(RecordReader& in, std::int32_t) {
    basePoint.Load(in);
    direction = ReadVector(in);
    globalLine = in.Int32();
}

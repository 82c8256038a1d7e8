/*
 * Works out points that follow from other things: the middle of two points, the crossing of two
 * rays or two elements, and a point whose x and y have separate sources. Locate checks its inputs
 * first and reports a status instead of a place when they aren't ready. The first three kinds hold
 * references that the context resolves at each call, while the last owns its sources and
 * calculates its own points. SaveDefinition and LoadDefinition of a kind must keep the same field
 * order, since no names are written.
 */
#include "xsection/points/CombinedPoints.h"

#include "platform/database/entities/Entity.h"
#include "platform/geometry/CurveOperations.h"
#include "xsection/points/SectionPaths.h"

namespace {

enum SeparateVersion : std::int32_t { WithOwnedSources = 2 };

// These numbers are written to files, so they must keep their meaning.
enum class SourceMode : std::int32_t { Value = 0, Point = 1, Line = 2 };

AcGePoint2d PlaceOf(const CoordinateSource& source) {
    // A line goes before a point, and a point before the plain value. The value fills both
    // coordinates, so the caller can take x or y without knowing the kind of source.
    if (source.line) return source.line->GetBasePoint().plan();
    return source.point ? source.point->GetPositionRef() : AcGePoint2d{source.value, source.value};
}

std::optional<AcGePoint2d> CrossingOf(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    // Two polylines are crossed by their paths, without asking for entities. Each path gets its
    // own buffer, as both are in use in the same call.
    if (AcGePoint2dArray buffer; a.IsPolyline() && b.IsPolyline())
        return FirstCrossing(a.GetPath(buffer), b.GetPath(PathBuffer()));
    const auto entityA = a.GetPolyline(), entityB = b.GetPolyline();
    if (!entityA || !entityB) return std::nullopt;
    const AcGePoint2dArray crossings = IntersectEntities(*entityA, *entityB, Extend::None);
    // Where the elements cross more than once, the first crossing in the list is taken.
    return crossings.empty() ? std::nullopt : std::optional(crossings.front());
}

void SaveSource(RecordWriter& out, const CoordinateSource& source) {
    // Must rank the sources as PlaceOf does, or a source that holds several would come back from
    // the file at another place.
    const SourceMode mode = source.line    ? SourceMode::Line
                            : source.point ? SourceMode::Point
                                           : SourceMode::Value;
    out.Int32(static_cast<std::int32_t>(mode));
    if (mode == SourceMode::Value) out.Real(source.value);
    if (mode == SourceMode::Point) c_RuMnPrPointArray::SavePoint(out, *source.point);
    if (mode == SourceMode::Line) source.line->Save(out);
}

CoordinateSource LoadSource(RecordReader& in, std::int32_t version) {
    CoordinateSource source;
    // Any number passes the cast; one that is unknown ends in Fail below, unless the version is an
    // old one.
    const auto mode = SourceMode(in.Int32());
    if (mode == SourceMode::Value) {
        source.value = in.Real();
    } else if (version < SeparateVersion::WithOwnedSources) {
        // The bytes are skipped to keep the reader in step for what follows. The source stays
        // without point and line, so PlaceOf falls back on its initial value.
        in.Bytes(sizeof(double));  // nothing that could be used
    } else if (mode == SourceMode::Point) {
        source.point = c_RuMnPrPointArray::LoadPoint(in);
    } else if (mode == SourceMode::Line) {
        source.line = std::make_unique<c_RuMnPrElementXline>();
        source.line->Load(in);
    } else {
        in.Fail();
    }
    return source;
}

}  // namespace

// --- Middle

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointMiddle::Clone() const {
    // Copies the two references, not the points behind them, so the clone finds its inputs through
    // whatever context it is located in.
    return std::make_unique<c_RuMnPrElemPointMiddle>(*this);
}

bool c_RuMnPrElemPointMiddle::IsBasedOn(const c_RuMnPrPointReference& reference) const {
    return reference == first || reference == second;
}

PointStatus c_RuMnPrElemPointMiddle::Locate(const PointContext& context) {
    const c_RuMnPrElemPoint *one = context.FindPoint(first), *other = context.FindPoint(second);
    // Must come before the lines below, which use both pointers without a test of their own.
    if (const PointStatus status = StatusOfInputs(one, other); status != PointStatus::Calculated)
        return status;
    const AcGePoint2d &a = one->GetPositionRef(), &b = other->GetPositionRef();
    // From (0, 4) and (10, -2) comes (5, 1).
    return PlaceAt({(a.x + b.x) / 2, (a.y + b.y) / 2});
}

void c_RuMnPrElemPointMiddle::SaveDefinition(RecordWriter& out) const {
    first.Save(out);
    second.Save(out);
}

void c_RuMnPrElemPointMiddle::LoadDefinition(RecordReader& in, std::int32_t) {
    first.Load(in);
    second.Load(in);
}

// --- Two rays

c_RuMnPrElemPointIntersect_Vector::c_RuMnPrElemPointIntersect_Vector(const c_RuMnPrPointReference& first,
                                                                     double dx1, double dy1,
                                                                     const c_RuMnPrPointReference& second,
                                                                     double dx2, double dy2)
    : c_RuMnPrElemPoint(PointKind::RayIntersection),
      first(first),
      firstDirection{dx1, dy1},
      second(second),
      secondDirection{dx2, dy2} {}

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointIntersect_Vector::Clone() const {
    return std::make_unique<c_RuMnPrElemPointIntersect_Vector>(*this);
}

bool c_RuMnPrElemPointIntersect_Vector::IsBasedOn(const c_RuMnPrPointReference& reference) const {
    return reference == first || reference == second;
}

PointStatus c_RuMnPrElemPointIntersect_Vector::Locate(const PointContext& context) {
    const c_RuMnPrElemPoint *one = context.FindPointOrOwn(first), *other = context.FindPointOrOwn(second);
    if (const PointStatus status = StatusOfInputs(one, other); status != PointStatus::Calculated)
        return status;
    const AcGePoint2d &a = one->GetPositionRef(), &b = other->GetPositionRef();
    // The second argument is a point that the ray runs through, so the length of the direction
    // doesn't matter but its sense does. From (0, 0) along (1, 1) and from (10, 0) along (-1, 1)
    // the rays meet at (5, 5); with (1, -1) for the second, that place lies behind its start and
    // the point fails.
    const auto crossings = Intersect(AcGeRay2d(a, a + firstDirection), AcGeRay2d(b, b + secondDirection));
    return crossings.empty() ? PointStatus::Failed : PlaceAt(crossings.front().point);
}

// Each point is followed by its own direction; LoadDefinition relies on this order.
void c_RuMnPrElemPointIntersect_Vector::SaveDefinition(RecordWriter& out) const {
    first.Save(out);
    WriteVector(out, firstDirection);
    second.Save(out);
    WriteVector(out, secondDirection);
}

void c_RuMnPrElemPointIntersect_Vector::LoadDefinition(RecordReader& in, std::int32_t) {
    first.Load(in);
    firstDirection = ReadVector(in);
    second.Load(in);
    secondDirection = ReadVector(in);
}

// --- Two elements

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointIntersectElements::Clone() const {
    return std::make_unique<c_RuMnPrElemPointIntersectElements>(*this);
}

PointStatus c_RuMnPrElemPointIntersectElements::Locate(const PointContext& context) {
    const c_RuMnPrElement *a = context.FindElement(elementA), *b = context.FindElement(elementB);
    if (!a || !b) return PointStatus::Failed;
    // An element not worked out yet gives NotCalculated, unlike one that is missing or was worked
    // out without success, which gives Failed. The test for a state therefore comes before the
    // question of how it ended.
    if (!a->HasCalcState() || !b->HasCalcState()) return PointStatus::NotCalculated;
    if (!a->IsCalculated() || !b->IsCalculated()) return PointStatus::Failed;

    const auto crossing = CrossingOf(*a, *b);
    return crossing ? PlaceAt(*crossing) : PointStatus::Failed;
}

void c_RuMnPrElemPointIntersectElements::SaveDefinition(RecordWriter& out) const {
    elementA.Write(out);
    elementB.Write(out);
}

void c_RuMnPrElemPointIntersectElements::LoadDefinition(RecordReader& in, std::int32_t) {
    elementA.Read(in);
    elementB.Read(in);
}

// --- Separate x and y

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointSeparateXY::Clone() const {
    return std::make_unique<c_RuMnPrElemPointSeparateXY>(*this);
}

PointStatus c_RuMnPrElemPointSeparateXY::Locate(const PointContext& context) {
    // Owned points are calculated here, x before y, and the first that fails settles the status.
    // Lines and plain values need no such step, as PlaceOf reads them directly.
    for (const CoordinateSource* source : {&xSource, &ySource})
        if (source->point && source->point->Calculate(context) != PointStatus::Calculated)
            return StatusOfInput(source->point.get());
    // With the value 12 for x and a point at (3, 7) for y, the place is (12, 7).
    return PlaceAt({PlaceOf(xSource).x, PlaceOf(ySource).y});
}

std::int32_t c_RuMnPrElemPointSeparateXY::GetClassVersion() const {
    // SaveSource writes points and lines in full. Read back under a smaller number, they would be
    // taken for eight bytes to skip, and the reader would lose its place.
    return SeparateVersion::WithOwnedSources;
}

void c_RuMnPrElemPointSeparateXY::SaveDefinition(RecordWriter& out) const {
    SaveSource(out, xSource);
    SaveSource(out, ySource);
}

void c_RuMnPrElemPointSeparateXY::LoadDefinition(RecordReader& in, std::int32_t version) {
    // The version goes on to both sources, because it decides how much of each is in the record.
    xSource = LoadSource(in, version);
    ySource = LoadSource(in, version);
}

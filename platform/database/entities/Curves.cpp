/*
 * Draws, moves, reads and writes the simple entities of a drawing, from points and lines to
 * ellipses and filled areas. The groups of a file reach takeItem one by one; what a class doesn't
 * know goes on to AcDbEntity, and dxfOutFields writes the known codes back behind the base class's
 * own. Drawing begins with startDrawing and hands the painter the plan without heights. Several
 * drawing methods refill a static path, so one call must be done with it before the next begins.
 */
#include "platform/database/entities/Curves.h"

#include "platform/database/entities/EllipsePath.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr double TwoPi = 2 * std::numbers::pi;

// The angle travelled counter-clockwise; equal angles are a whole turn, and so is one that a file has
// rounded up.
double SweepBetween(double start, double end) {
    // In radians. Without this case, an end 0.00001 past a whole turn would leave fmod with a
    // sweep of 0.00001, and the circle would shrink to a speck.
    constexpr double Rounding = 1e-4;
    if (end - start > TwoPi && end - start < TwoPi + Rounding) return TwoPi;
    // fmod keeps the sign of the difference, so a result of zero or less gets a turn added. From
    // 350 to 10 degrees the difference is -340, which becomes 20; from 90 to 90 it is 0, which
    // becomes 360.
    const double sweep = std::fmod(end - start, TwoPi);
    return sweep > 0 ? sweep : sweep + TwoPi;
}

void DrawSegment(PlanPainter& painter, const AcGePoint3d& start, const AcGePoint3d& end) {
    static BulgePath path(2);
    path[0].point = start.plan();
    path[1].point = end.plan();
    painter.path(path, false);
}

void DrawArc(PlanPainter& painter, const AcGeCircArc2d& arc) {
    static BulgePath path(3);
    // A bulge is the tangent of a quarter of the angle it spans and grows without bound towards a
    // whole turn. Cut in two, even a full circle stays in range: half is pi, and the bulge is
    // tan(pi / 4) = 1.
    const double half = arc.sweep() / 2;
    const double bulge = std::tan(half / 4);
    path[0] = {arc.pointAt(0), bulge};
    path[1] = {arc.pointAt(half), bulge};
    path[2] = {arc.pointAt(arc.sweep()), 0};
    painter.path(path, false);
}

}  // namespace

// Built on the first call, which asks for the parent's description first, so the order in which
// source files are initialised doesn't matter. The other desc methods do the same.
const AcRxClass* AcDbPoint::desc() {
    static const AcRxClass description = HostClass<AcDbPoint>("AcDbPoint", AcDbEntity::desc(), "POINT");
    return &description;
}

AcGeInterval AcDbPoint::heights() const {
    return {m_position.z, m_position.z};
}

void AcDbPoint::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    painter.point(m_position.plan());
}

void AcDbPoint::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_position = m_position + by;
}

bool AcDbPoint::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    return item.isOfPoint(10, m_position) || AcDbEntity::takeItem(item, filer);
}

// The base class's groups come first, then the subclass marker (group 100), then its data. Success
// is judged once, by the filer's status at the end.
ErrorStatus AcDbPoint::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbPoint");
    filer.writePoint(10, m_position);
    return filer.filerStatus();
}

const AcRxClass* AcDbLine::desc() {
    static const AcRxClass description = HostClass<AcDbLine>("AcDbLine", AcDbEntity::desc(), "LINE");
    return &description;
}

void AcDbLine::setStartPoint(const AcGePoint3d& point) {
    // Comes before the change, as in the other setters and the move methods here: the entity has
    // to be open for writing.
    assertWriteEnabled();
    m_start = point;
}

void AcDbLine::setEndPoint(const AcGePoint3d& point) {
    assertWriteEnabled();
    m_end = point;
}

AcGeInterval AcDbLine::heights() const {
    return {std::min(m_start.z, m_end.z), std::max(m_start.z, m_end.z)};
}

void AcDbLine::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    DrawSegment(painter, m_start, m_end);
}

void AcDbLine::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_start = m_start + by;
    m_end = m_end + by;
}

std::unique_ptr<AcGeCurve2d> AcDbLine::planCurve() const {
    return std::make_unique<AcGeLineSeg2d>(m_start.plan(), m_end.plan());
}

bool AcDbLine::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    return item.isOfPoint(10, m_start) || item.isOfPoint(11, m_end) || AcDbEntity::takeItem(item, filer);
}

ErrorStatus AcDbLine::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbLine");
    filer.writePoint(10, m_start);
    filer.writePoint(11, m_end);
    return filer.filerStatus();
}

const AcRxClass* AcDbRay::desc() {
    static const AcRxClass description = HostClass<AcDbRay>("AcDbRay", AcDbEntity::desc(), "RAY");
    return &description;
}

void AcDbRay::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    painter.unbounded(m_base.plan(), {m_direction.x, m_direction.y}, false);
}

void AcDbRay::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_base = m_base + by;
}

std::unique_ptr<AcGeCurve2d> AcDbRay::planCurve() const {
    return std::make_unique<AcGeRay2d>(m_base.plan(), (m_base + m_direction).plan());
}

bool AcDbRay::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    // isOfPoint fills points, not vectors, and an item carries a single coordinate. The copy
    // therefore starts from the present direction: with (1, 0, 0), a group 21 of 1 gives (1, 1,
    // 0).
    AcGePoint3d direction{m_direction.x, m_direction.y, m_direction.z};
    if (item.isOfPoint(11, direction)) {
        m_direction = direction - AcGePoint3d();
        return true;
    }
    return item.isOfPoint(10, m_base) || AcDbEntity::takeItem(item, filer);
}

ErrorStatus AcDbRay::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    // The marker is the name of the object's real class, so AcDbXline inherits this method and
    // still writes its own.
    filer.writeItem(100, isA()->name);
    filer.writePoint(10, m_base);
    filer.writePoint(11, AcGePoint3d() + m_direction);
    return filer.filerStatus();
}

const AcRxClass* AcDbXline::desc() {
    // The parent is AcDbEntity although the C++ class derives from AcDbRay: by its description, an
    // xline is no kind of ray.
    static const AcRxClass description = HostClass<AcDbXline>("AcDbXline", AcDbEntity::desc(), "XLINE");
    return &description;
}

void AcDbXline::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    painter.unbounded(basePoint().plan(), {direction().x, direction().y}, true);
}

std::unique_ptr<AcGeCurve2d> AcDbXline::planCurve() const {
    return std::make_unique<AcGeLine2d>(basePoint().plan(), (basePoint() + direction()).plan());
}

const AcRxClass* AcDbCircle::desc() {
    static const AcRxClass description = HostClass<AcDbCircle>("AcDbCircle", AcDbEntity::desc(), "CIRCLE");
    return &description;
}

void AcDbCircle::setRadius(double radius) {
    assertWriteEnabled();
    m_radius = radius;
}

AcGeInterval AcDbCircle::heights() const {
    return {m_center.z, m_center.z};
}

void AcDbCircle::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    // Two halves, since a bulge can't tell a whole circle from a point.
    static BulgePath path(2);
    // A bulge of 1 is half a turn counter-clockwise: over the top to the leftmost point, then, as
    // the path is closed, back below.
    path[0] = {{m_center.x + m_radius, m_center.y}, 1};
    path[1] = {{m_center.x - m_radius, m_center.y}, 1};
    painter.path(path, true);
}

void AcDbCircle::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_center = m_center + by;
}

std::unique_ptr<AcGeCurve2d> AcDbCircle::planCurve() const {
    // The last two arguments are the start angle and the sweep, not the end angle.
    return std::make_unique<AcGeCircArc2d>(m_center.plan(), m_radius, 0, TwoPi);
}

bool AcDbCircle::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    if (item.code == 40) m_radius = item.real();
    return item.code == 40 || item.isOfPoint(10, m_center) || takePlaneItem(item) ||
           AcDbEntity::takeItem(item, filer);
}

void AcDbCircle::turnOver() {
    m_center = TurnedOver(m_center);
}

ErrorStatus AcDbCircle::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbCircle");
    filer.writePoint(10, m_center);
    filer.writeItem(40, m_radius);
    writePlane(filer);
    return filer.filerStatus();
}

const AcRxClass* AcDbArc::desc() {
    static const AcRxClass description = HostClass<AcDbArc>("AcDbArc", AcDbEntity::desc(), "ARC");
    return &description;
}

void AcDbArc::set(const AcGePoint3d& center, double radius, double startAngle, double endAngle) {
    assertWriteEnabled();
    m_center = center;
    m_radius = radius;
    m_startAngle = startAngle;
    m_endAngle = endAngle;
}

AcGeInterval AcDbArc::heights() const {
    return {m_center.z, m_center.z};
}

void AcDbArc::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    DrawArc(painter, {m_center.plan(), m_radius, m_startAngle, SweepBetween(m_startAngle, m_endAngle)});
}

void AcDbArc::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_center = m_center + by;
}

std::unique_ptr<AcGeCurve2d> AcDbArc::planCurve() const {
    return std::make_unique<AcGeCircArc2d>(m_center.plan(), m_radius, m_startAngle,
                                           SweepBetween(m_startAngle, m_endAngle));
}

bool AcDbArc::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 40:
            m_radius = item.real();
            return true;
        case 50:
            // An ARC has its angles in degrees in the file, but in radians here: 90 is kept as pi
            // / 2. writeAngle turns them back.
            m_startAngle = item.angle();
            return true;
        case 51:
            m_endAngle = item.angle();
            return true;
    }
    return item.isOfPoint(10, m_center) || takePlaneItem(item) || AcDbEntity::takeItem(item, filer);
}

void AcDbArc::turnOver() {
    m_center = TurnedOver(m_center);
    // Left and right change places, so an angle a becomes pi - a; the arc would then run
    // clockwise, so start and end are swapped too. From 0 to 90 degrees becomes 90 to 180.
    // std::exchange hands out the old end while storing the new one, made from the old start.
    m_startAngle = std::numbers::pi - std::exchange(m_endAngle, std::numbers::pi - m_startAngle);
}

ErrorStatus AcDbArc::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    // An arc is written in two parts: centre, radius and plane under the marker of a circle, then
    // the angles under its own.
    filer.writeItem(100, "AcDbCircle");
    filer.writePoint(10, m_center);
    filer.writeItem(40, m_radius);
    writePlane(filer);
    filer.writeItem(100, "AcDbArc");
    filer.writeAngle(50, m_startAngle);
    filer.writeAngle(51, m_endAngle);
    return filer.filerStatus();
}

const AcRxClass* AcDbEllipse::desc() {
    static const AcRxClass description = HostClass<AcDbEllipse>("AcDbEllipse", AcDbEntity::desc(), "ELLIPSE");
    return &description;
}

AcGeInterval AcDbEllipse::heights() const {
    return {m_center.z, m_center.z};
}

void AcDbEllipse::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    static BulgePath path;
    path.clear();
    const AcGeVector2d major{m_majorAxis.x, m_majorAxis.y};
    // The negative of right() is the major axis turned counter-clockwise; times the ratio it is
    // the minor one: (2, 0) with 0.5 gives (0, 1). The end passed on lies above the start even if
    // the stored one doesn't: 270 to 90 degrees goes in as 270 to 450.
    AppendEllipse(m_center.plan(), major, -major.right() * m_ratio, m_startAngle,
                  m_startAngle + SweepBetween(m_startAngle, m_endAngle), path);
    painter.path(path, false);
}

void AcDbEllipse::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_center = m_center + by;
}

bool AcDbEllipse::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 40:
            m_ratio = item.real();
            return true;
        case 41:
            m_startAngle = item.real();
            return true;
        case 42:
            m_endAngle = item.real();
            return true;
    }
    AcGePoint3d majorAxis{m_majorAxis.x, m_majorAxis.y, m_majorAxis.z};
    if (item.isOfPoint(11, majorAxis)) {
        m_majorAxis = majorAxis - AcGePoint3d();
        return true;
    }
    return item.isOfPoint(10, m_center) || takePlaneItem(item) || AcDbEntity::takeItem(item, filer);
}

// Centre and axis always stand in the drawing's own coordinates.
void AcDbEllipse::turnOver() {
    // Counter-clockwise becomes clockwise, so the parameters change sign and places: 0 to 90
    // degrees becomes -90 to 0. A whole ellipse becomes -360 to 0, still a whole turn for
    // SweepBetween.
    m_startAngle = -std::exchange(m_endAngle, -m_startAngle);
}

ErrorStatus AcDbEllipse::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbEllipse");
    filer.writePoint(10, m_center);
    filer.writePoint(11, AcGePoint3d() + m_majorAxis);
    writePlane(filer);
    filer.writeItem(40, m_ratio);
    filer.writeItem(41, m_startAngle);
    filer.writeItem(42, m_endAngle);
    return filer.filerStatus();
}

const AcRxClass* AcDbSolid::desc() {
    static const AcRxClass description = HostClass<AcDbSolid>("AcDbSolid", AcDbEntity::desc(), "SOLID");
    return &description;
}

AcGeInterval AcDbSolid::heights() const {
    // Given a list, std::minmax returns values. Its form with two arguments returns references,
    // which mustn't outlive what they refer to.
    const auto [low, high] = std::minmax({m_corners[0].z, m_corners[1].z, m_corners[2].z, m_corners[3].z});
    return {low, high};
}

void AcDbSolid::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    static std::vector<BulgePath> rings(1, BulgePath(4));
    // Corners (0, 0), (1, 0), (0, 1), (1, 1) would cross like a bow tie in stored order; this one
    // goes round the square.
    constexpr int Around[] = {0, 1, 3, 2};
    for (int i = 0; i < 4; ++i) rings[0][i].point = m_corners[Around[i]].plan();
    painter.fill(rings);
}

void AcDbSolid::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    for (AcGePoint3d& corner : m_corners) corner = corner + by;
}

bool AcDbSolid::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    for (int i = 0; i < 4; ++i)
        if (item.isOfPoint(10 + i, m_corners[i])) return true;
    return takePlaneItem(item) || AcDbEntity::takeItem(item, filer);
}

void AcDbSolid::turnOver() {
    for (AcGePoint3d& corner : m_corners) corner = TurnedOver(corner);
}

ErrorStatus AcDbSolid::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    // Not the class's own name: in DXF, a SOLID carries the marker of a trace.
    filer.writeItem(100, "AcDbTrace");
    for (int i = 0; i < 4; ++i) filer.writePoint(10 + i, m_corners[i]);
    writePlane(filer);
    return filer.filerStatus();
}

const AcRxClass* AcDbFace::desc() {
    static const AcRxClass description = HostClass<AcDbFace>("AcDbFace", AcDbEntity::desc(), "3DFACE");
    return &description;
}

// Draws only the outline, closed back to the first corner. The corners already run around, so they
// aren't reordered as in AcDbSolid. A doubled last corner gives a side without length, which
// leaves a triangle.
void AcDbFace::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    static BulgePath path(4);
    for (int i = 0; i < 4; ++i) path[i].point = m_corners[i].plan();
    painter.path(path, true);
}

ErrorStatus AcDbFace::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbFace");
    for (int i = 0; i < 4; ++i) filer.writePoint(10 + i, m_corners[i]);
    writePlane(filer);
    return filer.filerStatus();
}

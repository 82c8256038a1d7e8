/*
 * Gives elements of a grade line the behaviour of a single point, and reads their positions from
 * files. The point comes from GetTeme, which a derived class can build with GetPointAtHeight from
 * the station of its position. While that station is unknown, the point queries fail and the
 * polyline methods add no vertex. Derived classes that have a length call these versions when
 * their curve is missing.
 */
#include "alignment/curves/GradePoint.h"

#include "alignment/Alignment.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/route/Route.h"
#include "model/records/FileVersion.h"
#include "model/values/DataType.h"
#include "model/values/DataValue.h"

// Without a station, out keeps what it held, so callers have to look at the result.
bool GradePoint::GetPointAtHeight(double height, c_Point2d& out) const {
    const c_RuMnAlgnPosition& position = GetPosDefinition().GetPosition();
    if (position.HasStac()) out = {position.GetStac(), height};
    return position.HasStac();
}

c_Point2d GradePoint::GetNearestPoint(const c_Point2d& p, double& localStac) const {
    localStac = 0;
    c_Point2d start, end;
    GetZacetek(start);
    GetKonec(end);
    return end.GetDistanceTo(p) < start.GetDistanceTo(p) ? end : start;
}

bool GradePoint::GetPointAtLocalStac(double localStac, c_Point2d& out, double*) const {
    return localStac == 0 && GetZacetek(out);
}

// Compares exactly, so x has to be the apex's own value: for an apex at 120, 120.0000001 finds
// nothing.
bool GradePoint::GetPointAtX(double x, c_Point2d& out) const {
    c_Point2d apex;
    if (!GetTeme(apex) || apex.x != x) return false;
    out = apex;
    return true;
}

// Succeeds even without a station, unlike GetRelativePoint: the offset from the start is 0
// wherever the start lies.
bool GradePoint::GetRelativeLocalStac(RelativeKind, double, double& out) const {
    out = 0;
    return true;
}

int GradePoint::AddToPolyline(AcDbPolyline& polyline) const {
    if (c_Point2d apex; GetTeme(apex)) polyline.appendVertex(apex);
    return polyline.numVerts();
}

int GradePoint::AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const {
    if (c_Point2d apex; GetTeme(apex)) polyline.AddVertex(GetStac(), apex.x, apex.y, 0);
    return polyline.numVerts();
}

int GradePoint::AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double, double) const {
    return AddToAlgnPolyline(polyline);
}

// The vertex gets x as its station, while AddToAlgnPolyline gives it GetStac(). Vertices of the
// two kinds don't belong in one polyline.
int GradePoint::AddToAlgnPolylineX(c_RuMnAlgnPolyline& polyline, double, double) const {
    if (c_Point2d apex; GetTeme(apex)) polyline.AddVertex(apex.x, apex.x, apex.y, 0);
    return polyline.numVerts();
}

// Touching counts as inside: a point at 100 belongs to the range 50 to 100 and also to 100 to 200.
bool GradePoint::IsOutsideStations(double fromStac, double toStac) const {
    return GetEndStac() < fromStac || toStac < GetStac();
}

// An element without points counts as outside, so a caller that gets past this test can rely on
// both ends.
bool GradePoint::IsOutsideX(double fromX, double toX) const {
    c_Point2d start, end;
    return !GetZacetek(start) || !GetKonec(end) || end.x < fromX || toX < start.x;
}

bool GradePoint::GetApexValue(DataType id, c_RuMnDataVal& out) const {
    c_Point2d apex;
    double value = 0;
    bool isKnown = true;
    switch (id) {
        case DataType::Radius:
            value = GetRadij();
            break;
        case DataType::ExternalDistance:
            value = GetZunanjiOdmik();
            break;
        case DataType::ApexStation:
        case DataType::ApexX:
            // The comma makes GetTeme fill the apex before its coordinate is read. If it fails,
            // the value is dropped below.
            isKnown = GetTeme(apex), value = apex.x;
            break;
        case DataType::ApexHeight:
        case DataType::ApexY:
            isKnown = GetTeme(apex), value = apex.y;
            break;
        case DataType::GradeBefore:
            isKnown = GetNaklonPrej(value);
            break;
        case DataType::GradeAfter:
            isKnown = GetNaklonPotem(value);
            break;
        default:
            return false;
    }
    // A known id without a value gives true and a cleared result, so that a derived class doesn't
    // go on looking for it elsewhere.
    isKnown ? out.SetDouble(value) : out.Clear();
    return true;
}

bool GradePoint::LoadPosition(RecordReader& in, c_RuMnAlgnPosDefinition& position) {
    if (LoadingHas(FileVersion::BoundPositions)) {
        if (!position.Load(in)) return false;
        // Breaks of railways were once bound to their share of a straight or curve, and slid along the track.
        if (position.GetRelativePos() && position.IsUpToDate() && position.HasPoint())
            position.SetDefStac(KnownPlace{position.GetPoint(), position.GetStac()});
        return true;
    }

    // The older form holds just a relative position. Where that yields a station, the station
    // becomes the definition; otherwise the relative position itself is kept, so that the place
    // isn't lost.
    c_RuMnKrivRelativePos relative;
    if (!relative.Load(in)) return false;
    if (double stac = 0; relative.GetStac(stac))
        position.SetDefStac(stac, true);
    else
        position.SetRelativePos(relative);

    // The relative position names its axis only through its curve. Without a curve, the axis comes
    // from the route being loaded, and without that one none is set here.
    if (const c_RuMnKrivina* curve = relative.GetKrivina())
        position.SetAlignment(curve->GetAlignment());
    else if (const Route* owner = RouteBeingLoaded::Get())
        position.SetAlignment(&owner->GetOs());
    return true;
}

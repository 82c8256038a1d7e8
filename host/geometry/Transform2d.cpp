/*
 * Maps points from section coordinates into the drawing and back, x and y each on their own. The
 * functions for whole lists and polylines go point by point through the single-point ones, so the
 * formula stays in GetX and GetY. Heights in z pass unchanged.
 */
#include "host/geometry/Transform2d.h"

#include "host/geometry/PolyLine2d.h"
#include "platform/database/entities/Polylines.h"

void c_Transform2d::ApplyToPoint(c_Point2d& p) const {
    p = {GetX(p.x), GetY(p.y)};
}

void c_Transform2d::ApplyToAcGePoint2d(AcGePoint2d& p) const {
    p = {GetX(p.x), GetY(p.y)};
}

void c_Transform2d::ApplyToAcGePoint3d(AcGePoint3d& p) const {
    p = {GetX(p.x), GetY(p.y), p.z};
}

void c_Transform2d::ApplyToPoint25d(const c_Point25d& in, c_Point25d& out) const {
    out = {GetX(in.x), GetY(in.y), in.z};
}

void c_Transform2d::ApplyToPointArray(AcGePoint2dArray& points) const {
    for (AcGePoint2d& p : points) ApplyToAcGePoint2d(p);
}

void c_Transform2d::ApplyToPolyLine2d(c_PolyLine2d& line) const {
    for (c_Point2d& p : line) ApplyToPoint(p);
}

void c_Transform2d::ApplyToAcDbPolyline(AcDbPolyline& polyline) const {
    for (int i = 0; i < polyline.numVerts(); ++i) {
        // This is a copy, so the result has to be set back into the polyline.
        AcGePoint2d p = polyline.pointAt(i);
        ApplyToAcGePoint2d(p);
        polyline.setPointAt(i, p);
    }
}

void c_Transform2d::InvertPoint(c_Point2d& p) const {
    // Undoes the steps in reverse, so the scales mustn't be 0: with origin 100 and scale 2, x = 5
    // maps to 110, and (110 - 100) / 2 = 5.
    p = {(p.x - originX) / scaleX, InvertY(p.y)};
}

void c_Transform2d::InvertPoint25d(const c_Point25d& in, c_Point25d& out) const {
    out = {(in.x - originX) / scaleX, InvertY(in.y), in.z};
}

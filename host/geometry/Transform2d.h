#pragma once

#include "host/geometry/Point2d.h"

class AcDbPolyline;
class c_PolyLine2d;

// Maps the coordinates of a long section or a cross section (station or offset, height) into the drawing:
// each is stretched by its scale, then shifted by the origin. (0, 0, 1, 1) changes nothing.
struct c_Transform2d {
    double originX;
    double originY;
    double scaleX;
    double scaleY;

    double GetX(double x) const { return x * scaleX + originX; }
    double GetY(double y) const { return y * scaleY + originY; }
    double InvertY(double y) const { return (y - originY) / scaleY; }

    // In place; heights of points with a z stay.
    void ApplyToPoint(c_Point2d& p) const;
    void ApplyToAcGePoint2d(AcGePoint2d& p) const;
    void ApplyToAcGePoint3d(AcGePoint3d& p) const;
    void ApplyToPoint25d(const c_Point25d& in, c_Point25d& out) const;
    void ApplyToPointArray(AcGePoint2dArray& points) const;
    void ApplyToPolyLine2d(c_PolyLine2d& line) const;
    void ApplyToAcDbPolyline(AcDbPolyline& polyline) const;

    // Back from the drawing.
    void InvertPoint(c_Point2d& p) const;
    void InvertPoint25d(const c_Point25d& in, c_Point25d& out) const;
};

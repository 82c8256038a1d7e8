#pragma once

#include "host/geometry/Point2d.h"

#include <vector>

class AcDbPolyline;
struct c_Extents2d;
struct c_Line2d;

// An open plan polyline of straight segments. As a line of a section or of a long section its points are
// ordered by x, the station or the offset, and y is the height: operations that need this say so.
class c_PolyLine2d : public std::vector<c_Point2d> {
public:
    using std::vector<c_Point2d>::vector;

    bool AddPoint(const c_Point2d& p);
    bool AddXY(double x, double y);
    bool Append(const c_PolyLine2d& other);
    // Insert before the point at the index; an index beyond the end appends.
    bool InsertPointAt(unsigned index, const c_Point2d& p);
    bool InsertXYAt(unsigned index, double x, double y);
    bool InsertPolyLineAt(unsigned index, const c_PolyLine2d& other);
    // False when there is no such point.
    bool RemoveAt(unsigned index);
    bool Reverse();

    double GetLength() const;
    // The area of the ring through the points, the last joined to the first. Never negative.
    double GetArea() const;
    // Untouched when there is no point.
    void GetExtents(c_Extents2d& extents) const;
    // The vertex nearest to p and its distance; -1, with `out` untouched, when there is none.
    double GetNearestVertex(const c_Point2d& p, c_Point2d& out) const;
    // The height at x, of points ordered by x: 0 inside; -1 before the first point and 1 after the last one,
    // with that point's height. -1 and height 0 when there is no point.
    int GetYAtX(double x, double& y) const;
    // Whether p lies in the ring. A ring repeats its first point at the end.
    bool IsPointInside(const c_Point2d& p) const;
    // Length from the start to p; false when p isn't on the line. prev and next receive the vertices before
    // and after p that are other points than p, null when there are none. They live as long as the points do.
    bool GetLengthToPoint(const c_Point2d& p, double& length, const c_Point2d** prev = nullptr,
                          const c_Point2d** next = nullptr) const;

    // Append the points where the other line crosses this one and give their number. A straight line that
    // crosses at an inner vertex meets both segments there, and the point comes twice.
    int GetLineIntersections(const c_Line2d& line, c_PolyLine2d& points) const;
    int GetIntersections(const c_PolyLine2d& other, c_PolyLine2d& points) const;

    // Cuts the line at a point on it and removes the part before it (whichEnd 1) or after it (2). At an end
    // of the line nothing or all but the point goes. False, with nothing changed, for a point off the line.
    bool TrimAt(const c_Point2d& point, int whichEnd);
    // Cut this line and the other one at their first crossing. False when they don't cross.
    bool TrimWith(c_PolyLine2d& other, int whichEndThis, int whichEndOther);
    // Here the straight line's end whichEndLine moves to the crossing.
    bool TrimWithLine(int whichEndThis, c_Line2d& line, int whichEndLine);

    // Appends the parallel at a distance to `out`: positive to the right of the direction of travel. False
    // when there is none in one piece. For distance 0 `out` becomes a copy.
    bool GetOffset(double distance, c_PolyLine2d& out) const;
    // Replaces the stretch that `part` covers in x by the points of `part`. Both are ordered by x. Points at
    // the very x where `part` begins stay.
    void MergeByX(const c_PolyLine2d& part);

    // Appends the points to the host's polyline.
    void ToAcDbPolyline(AcDbPolyline& polyline) const;

    // The count (int32) and the points. Read replaces the points; a record that can't be read leaves none.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};

// Appends the vertices of the host's polyline; arcs become their chords.
void AppendAcDbPolylineVertices(const AcDbPolyline& polyline, c_PolyLine2d& out);

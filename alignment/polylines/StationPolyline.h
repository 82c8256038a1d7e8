#pragma once

#include "host/geometry/Point2d.h"
#include "platform/database/entities/Polylines.h"

class c_RuMnAlignment;
class c_RuMnStacFlagPolyline;
struct c_Arc2d;

// A host polyline along an alignment, outside any drawing, that knows at each vertex the station and the
// alignment's direction. Stations rise along it. Vertices are added by the operations here, not the host's.
class c_RuMnAlgnPolyline : public AcDbPolyline {
public:
    // What a vertex that isn't there reads as.
    static constexpr double NoStac = -1;
    static constexpr double NoDirection = -10000;

    c_RuMnAlgnPolyline() = default;
    c_RuMnAlgnPolyline(const c_RuMnAlgnPolyline& other) : AcDbPolyline() { Assign(other); }
    c_RuMnAlgnPolyline& operator=(const c_RuMnAlgnPolyline& other);
    void Assign(const c_RuMnAlgnPolyline& other);

    // These append, and give the index of the vertex.
    int AddVertex(double stac, double x, double y, double direction);
    int AddVertexBulge(double stac, double x, double y, double bulge, double direction);
    bool InsertVertexAt(int index, double stac, double x, double y, double direction);
    // Appends all vertices of the other; where it begins at this one's end, that vertex comes twice.
    void AssignFromPolyline(const c_RuMnAlgnPolyline& other);

    bool GetPoint(int index, c_Point2d& out) const;
    double GetStacAt(int index) const;
    double GetDirectionAt(int index) const;

    // Between two vertices the station grows evenly with the length. False outside the stations.
    bool GetPointAtStac(double stac, c_Point2d& out) const;
    // The way the polyline itself runs there, as a vector of no particular length.
    bool GetDirectionAtStac(double stac, double& dx, double& dy) const;

    // Stations then run from 0 at the former end; the directions stay those of the alignment.
    void Reverse();
    // Gives each vertex the station of the nearest point on that stretch of another alignment.
    bool ReStation(const c_RuMnAlignment& alignment, double fromStac, double toStac);

    // Moves the line sideways by the profile's offsets, with a vertex at every station that either has.
    // Beside an arc a constant offset gives the concentric arc, or with keepRadius one of the same radius, as
    // a shifted vertical curve has. False, with nothing changed, when the line goes on beyond the profile.
    bool IntersectWithPolyline(const c_RuMnStacFlagPolyline& profile, bool keepRadius);

private:
    std::vector<double> m_stacs;
    std::vector<double> m_directions;
};

// The arc that follows a vertex; false for a straight and at the last vertex, where the radius is 0.
bool GetPolylineSegmentArc(const AcDbPolyline& polyline, int index, c_Arc2d& arc);
bool GetPolylineSegmentRadius(const AcDbPolyline& polyline, int index, double& radius);

#pragma once

#include "platform/database/entities/Polylines.h"

#include <optional>

// An offset that changes along an alignment: a host polyline of points (station, offset), in order of
// station. Offsets are positive to the right of the direction of travel. A flagged vertex carries a direction
// of travel, which counts there in place of the alignment's own.
class c_RuMnStacFlagPolyline : public AcDbPolyline {
public:
    // Vertices of two lines that are laid over each other count as one when nearer than this, in metres.
    static constexpr double SameStation = 0.000001;

    c_RuMnStacFlagPolyline() = default;
    c_RuMnStacFlagPolyline(const c_RuMnStacFlagPolyline& other) : AcDbPolyline() { Assign(other); }
    void Assign(const c_RuMnStacFlagPolyline& other);
    void Clear();

    // These append, and give the index of the vertex.
    int AddVertex(double stac, double offset, double direction, bool flag);
    int AddVertexBulge(double stac, double offset, double bulge, double direction, bool flag);

    // False, and 0, for a vertex that isn't flagged.
    bool GetDirection(int index, double& direction) const;

    // Adds the other's offsets, which count as 0 outside its stations. The result spans this profile's
    // stations, has a vertex wherever either has one, and no flags.
    bool MergeWith(const c_RuMnStacFlagPolyline& other);

private:
    std::vector<std::optional<double>> m_directions;
};

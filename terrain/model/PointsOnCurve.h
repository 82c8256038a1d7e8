#pragma once

#include "platform/geometry/Points.h"
#include "terrain/model/PointReferences.h"

class ct_TerrainPointsArray;
struct c_RuTrTocka;

// Terrain points along a line: each with the length at which it lies on the line (a station), or with its
// offset from an axis in a cross section. Both are metres, in ascending order.
//
// Positions, heights and names come from the open terrain project at the moment of the question. A point that
// it doesn't hold is passed over.
class c_RuTrTockeOnCurve : public c_RuTrRefListaTock {
public:
    // Inserts the point where it belongs, before those of the same parameter, and gives its index; -1 when
    // it is listed already and may not be twice.
    int AddTocka(const c_RuTrTockaId& id, double param, bool noDuplicates);
    // How many of the other list's points were added.
    int AddTocke(const c_RuTrTockeOnCurve& other, bool noDuplicates);
    // Each point of the other list once.
    void Copy(const c_RuTrTockeOnCurve& other);
    bool RemoveAll();

    void ShiftParams(double delta);
    // False when the point isn't listed.
    bool SetParam(const c_RuTrTockaId& id, double param);
    // Makes the parameters signed offsets from an axis that passes the origin in the given direction, see
    // CalcPrecniOffset, and sorts by them.
    void CalcPrecniOffsets(const AcGePoint2d& origin, double direction, bool perpendicular);
    // Points of the same parameter keep their order.
    void Sort(bool ascending);

    int GetCount() const { return static_cast<int>(m_params.size()); }
    const std::vector<double>& GetParams() const { return m_params; }
    // False past the end.
    bool GetAt(int index, c_RuTrTockaId& id, double& param) const;
    // Null past the end and for a point that is gone.
    const c_RuTrTocka* GetTocka(int index) const;
    bool GetTockaPoint3d(int index, AcGePoint3d& point) const;
    // Parameter and height; height 0 for a point that is gone.
    AcGePoint2d GetPoint2dAt(int index) const;

    // Append what each point has: parameter and height, and its name too.
    void GetPoints2d(AcGePoint2dArray& points) const;
    void GetTerrainPoints(ct_TerrainPointsArray& points) const;
    // The box around parameters and heights; false when there is no point.
    bool GetBoundBlock(AcGeBoundBlock2d& block) const;

    // Version 1 (int32), the record of the ids, the count (int32) and the parameters.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

protected:
    bool RemoveLocal(const c_RuTrTockaId& id) override;

private:
    std::vector<double> m_params;  // one for each id
};

// How far p lies from an axis through the origin, in metres: negative to the left of the axis's direction
// (radians), positive to the right. The distance is that from the origin, or with `perpendicular` only its
// part across the axis.
double CalcPrecniOffset(const AcGePoint2d& origin, double direction, const AcGePoint2d& p,
                        bool perpendicular);

#pragma once

#include "model/objects/ObjectRef.h"
#include "terrain/model/PointsOnCurve.h"

class c_RuMnAlignment;

// Terrain points with their stations on an alignment: the bank of a river.
class c_RuMnTrTockeOnAlgn : public c_RuTrTockeOnCurve {
public:
    explicit c_RuMnTrTockeOnAlgn(const c_RuMnAlignment* alignment);

    // After the alignment or a point has moved. A point that can't be projected gets station 0.
    void CalcStacs();

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    c_RuMnObjectRef m_alignment;
};

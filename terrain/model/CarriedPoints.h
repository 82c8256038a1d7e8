#pragma once

#include "terrain/model/PointReferences.h"
#include "terrain/model/TerrainDatabase.h"

// Terrain points that design objects list and take along to another terrain, so that what the user has
// measured or typed stays. There they are own points, which shape no surface.
class CarriedTocke {
public:
    CarriedTocke() = default;
    // Those of the ids that name a point.
    CarriedTocke(const c_RuTrDatabase& from, const c_RuTrTockaIdArray& ids);

    // Gives the ids there. In the same terrain, a point that still stands at its place in a surface is taken
    // for itself; in another one, that of the same survey, or the ground's if it is as high.
    NewTockaIds PutInto(c_RuTrDatabase& database) const;

    void Write(RecordWriter& out) const;
    bool Read(RecordReader& in);

private:
    std::string m_terrain;  // its name
    std::vector<c_RuTrTocka> m_tocke;
};

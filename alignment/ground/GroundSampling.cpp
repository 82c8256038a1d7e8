#include "alignment/ground/GroundSampling.h"

#include "model/records/FileVersion.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/PointsOnCurve.h"
#include "terrain/model/SectionPoints.h"

ct_TerrainPointsArray ReadOldGround(RecordReader& in) {
    ct_TerrainPointsArray points;
    if (LoadingHas(FileVersion::VersionedPointLists))
        points.Read(in);
    else
        points.ReadOld(in, static_cast<int>(GetLoadingFileVersion()));
    return points;
}

c_RuTrTockaIdArray ImportOldGround(const ct_TerrainPointsArray& planPoints) {
    c_RuTrTockaIdArray ids;
    if (planPoints.GetCount() == 0) return ids;

    c_ZeminApp& terrain = *GetZeminApp();
    const c_RuTrPovrsinaId surface = terrain.EnsureFirstPovrsina();
    for (const c_RuTrTerrainPoint& point : planPoints)
        if (const c_RuTrTockaId id = terrain.AddImportedTocka(surface, point, point.name, point.description))
            ids.push_back(id);
    return ids;
}

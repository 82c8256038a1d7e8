/*
 * Gives heights between the points of a ground line and on a surface near a section, and brings
 * point lists of old files into the terrain. ReadOldGround only reads coordinates; ImportOldGround
 * later makes terrain points of them, which needs the terrain at hand.
 */
#include "alignment/ground/GroundSampling.h"

#include "model/records/FileVersion.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/PointsOnCurve.h"
#include "terrain/model/SectionPoints.h"

std::optional<double> GetHeightAt(const c_RuTrTockeOnCurve& ground, double param) {
    constexpr double AtPoint = 1e-8;  // metres; there the point's own height holds
    const std::vector<double>& params = ground.GetParams();
    const auto isBefore = [&](double pointParam) { return !(param - pointParam < AtPoint); };
    // Finds the first point that isn't before the place. With points at 0, 10 and 20, a param of
    // 12 gives next = 2 and a share of 0.2 between the last two. Past the last point next equals
    // the count, and before the first next - 1 is -1; both rely on GetTockaPoint3d refusing such
    // an index.
    const int next = static_cast<int>(std::ranges::partition_point(params, isBefore) - params.begin());

    AcGePoint3d before, after;
    if (!ground.GetTockaPoint3d(next, after)) return std::nullopt;
    if (params[next] - param < AtPoint) return after.z;
    if (!ground.GetTockaPoint3d(next - 1, before)) return std::nullopt;
    return std::lerp(before.z, after.z, (param - params[next - 1]) / (params[next] - params[next - 1]));
}

std::optional<double> GetHeightInSection(const c_RuTrPovrsinaId& surface, const AcGePoint2d& place,
                                         const AcGeVector2d& alongAxis) {
    constexpr int Steps = 5;
    double height = 0;
    for (int i = 0; i <= Steps; ++i)
        for (const double sign : {1, -1}) {
            // Goes outwards by 1 cm on both sides in turn, from the place itself to 5 cm, so the
            // nearest height wins.
            const AcGePoint2d p = place + alongAxis * (sign * MostAlongAxis * i / Steps);
            if (GetZeminApp()->GetZ(surface, p.x, p.y, height)) return height;
        }
    return std::nullopt;
}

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
    // Returns before EnsureFirstPovrsina, so an empty list doesn't make a surface.
    if (planPoints.GetCount() == 0) return ids;

    c_ZeminApp& terrain = *GetZeminApp();
    const c_RuTrPovrsinaId surface = terrain.EnsureFirstPovrsina();
    for (const c_RuTrTerrainPoint& point : planPoints)
        if (const c_RuTrTockaId id = terrain.AddImportedTocka(surface, point, point.name, point.description))
            ids.push_back(id);
    return ids;
}

/*
 * Tests that the data attached to a drawn entity leads back to its point or line, and that links
 * of another project, of the other kind or without a surface are told apart.
 */
#include "host/stored/DrawingProjects.h"
#include "platform/database/entities/Curves.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/drawing/EntityLinks.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

TEST(EntityLinks, TellWhichRecordADrawnEntityShows) {
    TestHost host;
    Ruvi_AcListProjects::rxInit();
    RegisterZeminRegApp();
    c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    const c_RuTrPovrsinaId first = database.AddPovrsina(std::make_unique<c_RuTrPovrsina>());
    const int foreign = GetProjectIndexOrAdd("another terrain");
    const int own = GetProjectIndexOrAdd(database.GetName());
    // Loses its last value, the surface. The reader then has to fall back on the first surface of
    // the database.
    ResultBuffer withoutSurface = BuildTockaXData(own, c_RuTrTockaId(8), {});
    withoutSurface.pop_back();

    const struct {
        ResultBuffer data;
        bool isOwn;
        int id;
        c_RuTrPovrsinaId povrsina;
    } cases[] = {
        {BuildTockaXData(own, c_RuTrTockaId(7), c_RuTrPovrsinaId(3)), true, 7, c_RuTrPovrsinaId(3)},
        {BuildTockaXData(foreign, c_RuTrTockaId(7), c_RuTrPovrsinaId(3)), false, 7, c_RuTrPovrsinaId(3)},
        {withoutSurface, true, 8, first},
        {BuildNizXData(own, c_RuTrNizId(7), c_RuTrPovrsinaId(3)), false, 0, {}},
        {{}, false, 0, {}},
    };
    for (const auto& one : cases) {
        const AcDbObjectId entity = host.Add(AcDbPoint({1, 2, 3}));
        Opened<AcDbEntity>(entity, OpenMode::Write)->setXData(one.data);
        // Starts at 5 so that the last two cases show it being set to 0 when no point is found;
        // for another project's point the id is still filled in.
        c_RuTrTockaId id(5);
        c_RuTrPovrsinaId povrsina;
        EXPECT_EQ(ReadTockaXData(entity, id, povrsina), one.isOwn);
        EXPECT_EQ(id.value, one.id);
        EXPECT_EQ(povrsina, one.povrsina);
        c_RuTrNizId niz;
        // Holds for the fourth case alone, the one with a line's data.
        EXPECT_EQ(ReadNizXData(*Opened<AcDbEntity>(entity), niz, povrsina), &one == &cases[3]);
    }
    database.RemovePovrsina(first);
    Ruvi_AcListProjects::rxExit();
}

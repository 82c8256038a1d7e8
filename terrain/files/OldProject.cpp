/*
 * Fills a database from the old record: makes a surface with a group of points and one of strings,
 * then reads the points and, if asked, the break lines from the same reader, in the order in which
 * they are stored. It reports no failure itself, so the caller has to ask the reader and drop the
 * database if that isn't Ok.
 */
#include "terrain/files/OldProject.h"

#include "platform/os/Format.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/files/StringCodec.h"
#include "terrain/model/BreakLine.h"

namespace {

void ReadPoints(RecordReader& in, const c_RuTrSkupTockId& group, c_RuTrDatabase& database) {
    constexpr std::size_t SmallestPoint = 24 + 4 + 4;
    const std::int32_t count = in.Int32();
    // A damaged count ends here instead of driving the loop: 1000 points need at least 32000
    // bytes.
    if (!in.HasRoomFor(count, SmallestPoint)) return;
    // Ok is asked before a point is read, so the one at which reading fails is still added.
    for (std::int32_t i = 0; i < count && in.Ok(); ++i) {
        c_Point25d point;
        point.Read(in);
        const std::string name = ReadString(in, CodePage::System);
        const std::string opis = ReadString(in, CodePage::System);
        database.AddTocka(group, c_RuTrTocka(point, true, name, opis));
    }
}

void ReadBreakLines(RecordReader& in, const c_RuTrSkupNizovId& group, c_RuTrDatabase& database) {
    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, SmallestOldBreakLine)) return;
    // Counts from 1 because the number goes into the name: Poly 1, Poly 2.
    for (std::int32_t i = 1; i <= count && in.Ok(); ++i) {
        const c_RuTrNizId niz = database.AddNiz(group, c_RuTrNiz(FormatText("Poly %ld", i)));
        for (const c_PolyArcPoint3d& vertex : ReadOldBreakLine(in))
            database.AddTockaToNiz(niz, c_RuTrTocka(vertex, true));
    }
}

}  // namespace

void ReadOldProject(RecordReader& in, bool withBreakLines, c_RuTrDatabase& database) {
    const c_RuTrPovrsinaId id =
        database.AddPovrsina(std::make_unique<c_RuTrPovrsina>(LoadZeminString(ZeminText::FirstSurfaceName)));
    c_RuTrPovrsina& povrsina = *database.FindPovrsina(id);
    povrsina.InitNewSurfaceSettings();
    const c_RuTrSkupTock* points = povrsina.EnsureSkupTock(SkupTockType::FromOldProjects);
    const c_RuTrSkupNizov* lines = povrsina.EnsureSkupNizov(SkupNizovType::FromOldProjects);
    ReadPoints(in, points->id, database);
    if (withBreakLines) ReadBreakLines(in, lines->id, database);
}

/*
 * Takes points out of one terrain and finds or makes their counterparts in another. The
 * constructor copies whole records, not ids, so they can be written, read back and put in without
 * the source. PutInto tries the point itself, then its surveyed twin, then the ground at the same
 * height, and adds an own point only when all three fail; the map it returns leads from the old
 * ids to those that hold in the target.
 */
#include "terrain/model/CarriedPoints.h"

#include "terrain/files/StringCodec.h"

#include <cmath>
#include <set>

namespace {

constexpr std::size_t SmallestTocka = 2 + 4 + 4 + 3 * 8;

// The very same point, where the survey that it comes from has been read here too. Empty for none.
c_RuTrTockaId FindSurveyed(const c_RuTrDatabase& database, const c_RuTrTocka& tocka) {
    for (const auto& surface : database.GetPovrsine()) {
        c_RuTrTockaId id;
        // Coordinates must be equal to the last bit here. An id that is found has a record, so the
        // lookup below can't give null.
        if (!tocka.IsUserPoint() || !surface->FindTockaAtXY(tocka.point.x, tocka.point.y, id)) continue;
        const c_RuTrTocka& there = *database.FindTocka(id);
        if (there.isInGroup && there.point == tocka.point && there.name == tocka.name) return id;
    }
    return {};
}

// A height that was only read off the ground, where the ground here has the same. Empty for none.
c_RuTrTockaId SampleAgain(c_RuTrDatabase& database, const c_RuTrTocka& tocka) {
    if (tocka.IsUserPoint() || !tocka.skupTock) return {};
    for (const auto& surface : database.GetPovrsine()) {
        // GetZ overwrites the height of this copy, while the carried point keeps its own to
        // compare with.
        AcGePoint3d here = tocka.point;
        if (surface->GetZ(here.x, here.y, here.z) &&
            std::abs(here.z - tocka.point.z) <= c_RuTrXYIndex::Rounding)
            return surface->AddTriangulationTocka(here);
    }
    return {};
}

}  // namespace

CarriedTocke::CarriedTocke(const c_RuTrDatabase& from, const c_RuTrTockaIdArray& ids)
    : m_terrain(from.GetName()) {
    // The set drops ids that are listed twice, so each point is carried once.
    for (const c_RuTrTockaId& id : std::set(ids.begin(), ids.end()))
        if (const c_RuTrTocka* tocka = from.FindTocka(id)) m_tocke.push_back(*tocka);
}

NewTockaIds CarriedTocke::PutInto(c_RuTrDatabase& database) const {
    const auto isThere = [&](const c_RuTrTocka& tocka) {
        // An id means the same point only within one terrain, so the names are compared before it
        // is looked up. The height may differ: only the place in the plan has to be the same.
        const c_RuTrTocka* there = database.GetName() == m_terrain ? database.FindTocka(tocka.id) : nullptr;
        return there && !database.IsOwn(tocka.id) && there->point.plan() == tocka.point.plan();
    };
    NewTockaIds ids;
    for (const c_RuTrTocka& tocka : m_tocke) {
        c_RuTrTockaId there = isThere(tocka) ? tocka.id : FindSurveyed(database, tocka);
        if (!there) there = SampleAgain(database, tocka);
        if (!there) there = database.AddOwnTocka(tocka);
        ids.try_emplace(tocka.id, there);
    }
    return ids;
}

void CarriedTocke::Write(RecordWriter& out) const {
    WriteUtf8String(out, m_terrain);
    out.List(m_tocke, [&](const c_RuTrTocka& tocka) { tocka.Write(out); });
}

bool CarriedTocke::Read(RecordReader& in) {
    m_terrain = ReadString(in, CodePage::Utf8);
    return in.List(m_tocke, SmallestTocka, [&] {
        c_RuTrTocka tocka;
        tocka.Read(in);
        return tocka;
    });
}

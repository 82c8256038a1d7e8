#include "terrain/model/CarriedPoints.h"

#include "terrain/files/StringCodec.h"

#include <set>

namespace {

constexpr std::size_t SmallestTocka = 2 + 4 + 4 + 3 * 8;

}  // namespace

CarriedTocke::CarriedTocke(const c_RuTrDatabase& from, const c_RuTrTockaIdArray& ids)
    : m_terrain(from.GetName()) {
    for (const c_RuTrTockaId& id : std::set(ids.begin(), ids.end()))
        if (const c_RuTrTocka* tocka = from.FindTocka(id)) m_tocke.push_back(*tocka);
}

NewTockaIds CarriedTocke::PutInto(c_RuTrDatabase& database) const {
    const auto isThere = [&](const c_RuTrTocka& tocka) {
        const c_RuTrTocka* there = database.GetName() == m_terrain ? database.FindTocka(tocka.id) : nullptr;
        return there && !database.IsOwn(tocka.id) && there->point.plan() == tocka.point.plan();
    };
    NewTockaIds ids;
    for (const c_RuTrTocka& tocka : m_tocke)
        ids.try_emplace(tocka.id, isThere(tocka) ? tocka.id : database.AddOwnTocka(tocka));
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

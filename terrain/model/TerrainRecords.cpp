/*
 * Turns points, point groups, strings and groups of strings into versioned records and back. A
 * Write puts down one fixed version, while a Read takes the version first and lets it decide which
 * fields follow and how texts are encoded, so both must go through the fields in the same order. A
 * string's record wraps a whole group record that has its own version. Groups hold ids only and
 * ask their database for the points behind them.
 */
#include "terrain/model/TerrainRecords.h"

#include "terrain/files/StringCodec.h"
#include "terrain/model/TerrainDatabase.h"

namespace {

// Records before version 4 tell their type by the name that the system gave them.
SkupTockType TypeFromOldName(std::string_view name) {
    // The match is exact, so a group with another name becomes Unknown. These texts stand in old
    // files and must stay as they are, whatever GetTypeName gives for new groups.
    if (name == "Tocke - Presecisca") return SkupTockType::Intersections;
    if (name == "Tocke - DMR izracunane") return SkupTockType::Triangulation;
    if (name == "Tocke - Import") return SkupTockType::Imported;
    if (name == "Rocno dodane tocke") return SkupTockType::Manual;
    if (name == "Tocke iz DWG") return SkupTockType::FromEntities;
    if (name == "Tocke iz blokov") return SkupTockType::FromBlocks;
    if (name == "Tocke iz datoteke") return SkupTockType::FromFiles;
    if (name == "Tocke - Stari projekti") return SkupTockType::FromOldProjects;
    if (name.empty()) return SkupTockType::OfNiz;
    return SkupTockType::Unknown;
}

SkupNizovType NizTypeFromOldName(std::string_view name) {
    // Here too each letter counts: "Nizi Tock" and "Nizi tock" both occur.
    if (name == "Nizi constraint") return SkupNizovType::Constraints;
    if (name == "Nizi Tock iz DWG") return SkupNizovType::NoConstraints;
    if (name == "Nizi tock - Stari projekti") return SkupNizovType::FromOldProjects;
    if (name == "Nizi Tock - Precni Import") return SkupNizovType::FromCrossSections;
    return SkupNizovType::Unknown;
}

template <typename Ids>
void ReadMembers(RecordReader& in, MemberList<Ids>& members) {
    const std::int32_t count = in.Int32();
    // An id takes 4 bytes, so a damaged count is caught before the loop rather than after a huge
    // run of reads. Ids are added to those already listed, which is why groups are read into new
    // objects.
    if (!in.HasRoomFor(count, 4)) return;
    for (std::int32_t i = 0; i < count; ++i) members.Add(typename Ids::value_type(in.Int32()));
}

template <typename Ids>
void WriteMembers(RecordWriter& out, const Ids& ids) {
    out.List(ids, [&](const auto& id) { id.Write(out); });
}

}  // namespace

bool c_RuTrTocka::Read(RecordReader& in) {
    const int version = in.Int16();
    const CodePage codePage = version >= 3 ? CodePage::Utf8 : CodePage::System;
    id.Read(in);
    skupTock.Read(in);
    point.x = in.Real();
    point.y = in.Real();
    point.z = in.Real();
    // A version 1 record goes from z straight to the texts. Its flags become 0, which makes it a
    // calculated point with nothing typed.
    flags = version >= 2 ? in.UInt16() : 0;
    name = ReadString(in, codePage);
    opis = ReadString(in, codePage);
    return in.Ok();
}

bool c_RuTrTocka::Write(RecordWriter& out) const {
    // Goes with the tests in Read: 3 promises both flags and UTF-8 texts. Another field needs a
    // higher number here and a test for it there.
    out.Int16(3);
    id.Write(out);
    skupTock.Write(out);
    out.Real(point.x);
    out.Real(point.y);
    out.Real(point.z);
    out.UInt16(flags);
    WriteUtf8String(out, name);
    WriteUtf8String(out, opis);
    return true;
}

std::string c_RuTrSkupTock::GetTypeName(SkupTockType type) {
    switch (type) {
        case SkupTockType::Intersections:
            return "Calculated Points - Intersections";
        case SkupTockType::Triangulation:
            return "Calculated Points - Triangulation";
        case SkupTockType::Imported:
            return "Points - Imported";
        case SkupTockType::Manual:
            return "Points - Manually added";
        case SkupTockType::FromEntities:
            return "Points - from dwg entities";
        case SkupTockType::FromBlocks:
            return "Points - from blocks in dwg";
        case SkupTockType::FromFiles:
            return "Points - read from files";
        case SkupTockType::FromOldProjects:
            return "Points - old version projects";
        case SkupTockType::OfNiz:
            return "";
        case SkupTockType::Unknown:
            break;
    }
    // Reached for Unknown and also for numbers without an enumerator, since Read casts whatever
    // number the file has.
    return "User";
}

// Looks the ids up until one is found. A group whose listed points have all been removed is
// therefore empty although GetTockaCount isn't 0, and so is a group that no database holds.
bool c_RuTrSkupTock::IsEmpty() const {
    const c_RuTrTockaIdArray& ids = GetTockaIds();
    return std::none_of(ids.begin(), ids.end(),
                        [&](const c_RuTrTockaId& id) { return m_database && m_database->FindTocka(id); });
}

void c_RuTrSkupTock::GetPoints2d(AcGePoint2dArray& points) const {
    if (m_database) m_database->GetTockePoints2d(GetTockaIds(), points);
}

void c_RuTrSkupTock::GetPoints3d(AcGePoint3dArray& points) const {
    if (m_database) m_database->GetTockePoints3d(GetTockaIds(), points);
}

bool c_RuTrSkupTock::Read(RecordReader& in) {
    const int version = in.Int16();
    if (version >= 4) type = SkupTockType(in.Int32());
    id.Read(in);
    povrsina.Read(in);
    name = ReadString(in, version >= 3 ? CodePage::Utf8 : CodePage::System);
    // Has to come after the name, from which it is derived. A version 3 record has its name in
    // UTF-8 but still no type number.
    if (version < 4) type = TypeFromOldName(name);
    // Version 1 lacks this field. The test stops before in.Bool() there, so nothing is taken from
    // the member list that follows, and the group counts as included.
    included = version < 2 || in.Bool();
    ReadMembers(in, m_tocke);
    return in.Ok();
}

bool c_RuTrSkupTock::Write(RecordWriter& out) const {
    out.Int16(4);
    out.Int32(static_cast<std::int32_t>(type));
    id.Write(out);
    povrsina.Write(out);
    WriteUtf8String(out, name);
    out.Bool(included);
    WriteMembers(out, GetTockaIds());
    return true;
}

bool c_RuTrNiz::Read(RecordReader& in) {
    const int version = in.Int16();
    skupNizov.Read(in);
    // In version 1 the flag is missing and isn't read; such a string is no break line.
    constraint = version >= 2 && in.Bool();
    c_RuTrSkupTock::Read(in);
    // Set last because the group's record overwrites the type: one older than version 4 derives it
    // from the string's name, and a name such as "Road" would give Unknown.
    type = SkupTockType::OfNiz;
    return in.Ok();
}

bool c_RuTrNiz::Write(RecordWriter& out) const {
    out.Int16(2);
    skupNizov.Write(out);
    out.Bool(constraint);
    // The class name is needed, as a bare Write would call this method again.
    return c_RuTrSkupTock::Write(out);
}

std::string c_RuTrSkupNizov::GetTypeName(SkupNizovType type) {
    switch (type) {
        case SkupNizovType::Constraints:
            return "Line constraints from DWG";
        case SkupNizovType::NoConstraints:
            return "Lines non-constraints from DWG";
        case SkupNizovType::FromOldProjects:
            return "Lines from older version projects";
        case SkupNizovType::FromCrossSections:
            return "Lines - Imported from Cross Section";
        case SkupNizovType::Unknown:
            break;
    }
    return "User";
}

bool c_RuTrSkupNizov::Read(RecordReader& in) {
    const int version = in.Int16();
    if (version >= 3) type = SkupNizovType(in.Int32());
    id.Read(in);
    povrsina.Read(in);
    name = ReadString(in, version >= 2 ? CodePage::Utf8 : CodePage::System);
    // Type numbers came with version 3 and UTF-8 with version 2, one version earlier each than in
    // point groups, so the limits can't be shared.
    if (version < 3) type = NizTypeFromOldName(name);
    ReadMembers(in, m_nizi);
    return in.Ok();
}

bool c_RuTrSkupNizov::Write(RecordWriter& out) const {
    out.Int16(3);
    out.Int32(static_cast<std::int32_t>(type));
    id.Write(out);
    povrsina.Write(out);
    WriteUtf8String(out, name);
    WriteMembers(out, GetNizIds());
    return true;
}

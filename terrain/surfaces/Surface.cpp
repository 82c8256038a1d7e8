/*
 * Holds what TINs and grids share: their identity, the section across a direction, and the front
 * part of a surface's record. The section reaches the ground through the virtual GetZ, CreatePos
 * and MovePos, so each kind brings its own search for heights. WriteBase and ReadBase must keep
 * the same order of fields, or saved records can't be read back.
 */
#include "terrain/surfaces/Surface.h"

#include "host/drawing/ObjectGroup.h"
#include "platform/os/Format.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/files/StringCodec.h"

#include <algorithm>
#include <numbers>

// The new key is provisional for a surface that is then read: ReadBase replaces it with the saved
// one.
c_trPovrsina::c_trPovrsina(std::uint32_t id, std::string_view name)
    : m_id(id), m_name(name), m_key(NewHexName()) {}

int c_trPovrsina::GetSection(const c_Point2d& centre, double direction, double step, double leftLength,
                             double rightLength, ct_trStacPoints& out) {
    out.RemoveAll();
    double z;
    if (!(step > 0) || !GetZ(centre.x, centre.y, z)) return 0;
    out.AddPoint(0, z, centre);

    // With a step of 2, a length of 5 gives stations 2 and 4, and a length of 4 gives just 2, as
    // the end itself is left out. The sign makes those on the left negative.
    const auto addSide = [&](double angle, double length, double sign) {
        const std::unique_ptr<c_trPovrsinaPos> pos = CreatePos(centre.x, centre.y);
        // Each place is reckoned from the centre, so that no rounding gathers on the way.
        for (double steps = 1; steps * step < length; ++steps) {
            const c_Point2d next = PolarPoint(centre, angle, steps * step);
            if (!MovePos(*pos, next.x - pos->x, next.y - pos->y)) break;
            out.AddPoint(sign * steps * step, *pos);
        }
    };
    addSide(direction + std::numbers::pi / 2, leftLength, -1);
    addSide(direction - std::numbers::pi / 2, rightLength, 1);
    return static_cast<int>(out.size());
}

int c_trPovrsina::IntersectPolyLine(const c_PolyLine2d&, ct_trStacPoints& out, double) {
    out.RemoveAll();
    return 0;
}

c_ObjectGroupGuard c_trPovrsina::OpenObjectGroup() const {
    constexpr int Kind = 202;
    return {GetZeminDatabaseName(), Kind, static_cast<long>(m_id), 0};
}

void c_trPovrsina::WriteBase(RecordWriter& out) const {
    out.Int32(1);  // the version
    out.UInt32(m_id);
    WriteUtf8String(out, m_name);
    WriteUtf8String(out, m_key);
    settings.Write(out);
}

bool c_trPovrsina::ReadBase(RecordReader& in) {
    if (in.Int32() != 1) return false;
    m_id = in.UInt32();
    m_name = ReadString(in, CodePage::Utf8);
    m_key = ReadString(in, CodePage::Utf8);
    return settings.Read(in);
}

// The limits themselves belong to the smaller form: 1000 is written in full, 1001 as "1K".
std::string GetNameWithCount(const c_trPovrsina& surface) {
    const std::int64_t count = surface.GetCount();
    if (count > 1'000'000) return FormatText("%s (%.1lfM)", surface.GetName(), count / 1e6);
    if (count > 1000) return FormatText("%s (%.0lfK)", surface.GetName(), count / 1e3);
    return FormatText("%s (%I64d)", surface.GetName(), count);
}

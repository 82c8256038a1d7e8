/*
 * Turns ids, numbers and points into the groups and records of a drawing file and back. The binary
 * filer passes a reference as a bare handle, which its database makes an id again. DXF items parse
 * their text when asked, first skipping the blanks and plus sign that std::from_chars won't take,
 * and the DXF writers build on writeItem.
 */
#include "platform/database/objects/Filer.h"

#include "platform/database/Database.h"

#include <charconv>
#include <cmath>

AcDbDwgFiler::AcDbDwgFiler(Type type, AcDbDatabase& database, RecordWriter& out)
    : m_type(type), m_database(database), m_out(&out) {}

AcDbDwgFiler::AcDbDwgFiler(Type type, AcDbDatabase& database, RecordReader& in)
    : m_type(type), m_database(database), m_in(&in) {}

void AcDbDwgFiler::writeSoftPointerId(const AcDbObjectId& id) {
    m_out->UInt64(id.handle());
}

AcDbObjectId AcDbDwgFiler::readSoftPointerId() {
    return m_database.idOf(m_in->UInt64());
}

ErrorStatus AcDbDwgFiler::filerStatus() const {
    // A writing filer has no reader and so reports eOk.
    return m_in && !m_in->Ok() ? ErrorStatus::eDamagedRecord : ErrorStatus::eOk;
}

namespace {

std::string_view NumberIn(std::string_view text) {
    while (!text.empty() && (text.front() == ' ' || text.front() == '\t' || text.front() == '+'))
        text.remove_prefix(1);
    return text;
}

}  // namespace

double DxfItem::real() const {
    const std::string_view number = NumberIn(text);
    const char* const last = number.data() + number.size();
    double value = 0;
    const char* const end = std::from_chars(number.data(), last, value).ptr;
    // The number must fill the text but for blanks after it: "3O2.5" stops at the O, raises the
    // flag and gives 0, as does "inf". Nothing here lowers the flag again.
    if (std::isfinite(value) && (end == last || NumberIn({end, last}).empty())) return value;
    if (isNoNumber) *isNoNumber = true;
    return 0;
}

std::int32_t DxfItem::integer() const {
    const std::string_view number = NumberIn(text);
    std::int64_t value = 0;
    std::from_chars(number.data(), number.data() + number.size(), value);
    // Keeps the low 32 bits: 4294967295 comes out as -1. Text without digits gives 0.
    return static_cast<std::int32_t>(value);
}

AcDbHandle DxfItem::handle() const {
    const std::string_view number = NumberIn(text);
    AcDbHandle value = 0;
    std::from_chars(number.data(), number.data() + number.size(), value, 16);
    return value > HighestHandle ? 0 : value;
}

void AcDbDxfFiler::writePoint(int code, const AcGePoint2d& point) {
    writeItem(code, point.x);
    writeItem(code + 10, point.y);
}

void AcDbDxfFiler::writePoint(int code, const AcGePoint3d& point) {
    writeItem(code, point.x);
    writeItem(code + 10, point.y);
    writeItem(code + 20, point.z);
}

void AcDbDxfFiler::writeAngle(int code, double radians) {
    constexpr double Digits = 1e12;
    // Twelve decimals remain: 29.999999999999996 becomes 30.
    writeItem(code, std::round(radians * (180 / std::numbers::pi) * Digits) / Digits);
}

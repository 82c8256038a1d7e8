#include "platform/database/objects/StoredXData.h"

#include "platform/os/Record.h"

namespace {

enum class Kind : std::uint8_t { Integer, Real, Text, Point };  // as in the variant of an item

ResultItem ReadItem(RecordReader& in) {
    const int code = in.Int32();
    switch (Kind(in.UInt8())) {
        case Kind::Integer:
            return {code, in.Int32()};
        case Kind::Real:
            return {code, in.Real()};
        case Kind::Text:
            return {code, std::string(in.Bytes(in.UInt32()))};
        case Kind::Point:
            break;
    }
    const double x = in.Real(), y = in.Real(), z = in.Real();
    return {code, AcGePoint3d{x, y, z}};
}

}  // namespace

bool IsApplicationName(const ResultItem& item) {
    return item.code == 1001;
}

StoredXData::StoredXData(const ResultBuffer& items) {
    for (const ResultItem& item : items) Add(item);
    m_record.shrink_to_fit();
}

void StoredXData::Add(const ResultItem& item) {
    RecordWriter out;
    out.Int32(item.code);
    out.UInt8(static_cast<std::uint8_t>(item.value.index()));
    switch (Kind(item.value.index())) {
        case Kind::Integer:
            out.Int32(item.integer());
            break;
        case Kind::Real:
            out.Real(item.real());
            break;
        case Kind::Text:
            out.UInt32(static_cast<std::uint32_t>(item.text().size()));
            out.Bytes(item.text());
            break;
        case Kind::Point:
            const auto& point = std::get<AcGePoint3d>(item.value);
            for (const double coordinate : {point.x, point.y, point.z}) out.Real(coordinate);
    }
    m_last = m_record.size();
    m_record += out.Data();
}

ResultItem StoredXData::TakeLast() {
    if (IsEmpty()) return {};
    RecordReader in(std::string_view(m_record).substr(m_last));
    ResultItem item = ReadItem(in);
    m_record.resize(m_last);
    return item;
}

ResultBuffer StoredXData::Items() const {
    ResultBuffer items;
    for (RecordReader in(m_record); in.Remaining() > 0;) items.push_back(ReadItem(in));
    return items;
}

ResultBuffer StoredXData::ItemsOf(std::string_view application) const {
    ResultBuffer items;
    for (RecordReader in(m_record); in.Remaining() > 0;) {
        ResultItem item = ReadItem(in);
        if (IsApplicationName(item) && !items.empty()) break;
        if (!items.empty() || (IsApplicationName(item) && EqualsNoCase(item.text(), application)))
            items.push_back(std::move(item));
    }
    return items;
}

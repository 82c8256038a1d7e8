/*
 * Packs items of extended data one behind the other into a single block of bytes. Each item is a
 * 16-bit head, with the group code above and the form of the value in the lowest bits, followed by
 * the value in the shortest form that fits. WriteItem, ReadItem and ReadBytes must agree on the
 * size of every form, because nothing else marks where an item ends. The part of an application is
 * found by walking the heads from the start, and Add notes where its last item begins so that
 * TakeLast needn't walk.
 */
#include "platform/database/objects/StoredXData.h"

#include "platform/os/Record.h"

#include <algorithm>
#include <bit>
#include <limits>

namespace {

// How a value is stored: in the shortest way that gives it back to the last bit. It stands in the lowest bits
// of the item's code.
enum class Form { Int8, Int16, Int32, WholeReal, Real, ShortText, LongText, Point };
// The eight forms, 0 to 7, fill three bits exactly; one more form needs a wider field. 13 bits are
// left for the code, which may thus be 8191 at most.
constexpr int FormBits = 3;

constexpr std::size_t LongestShortText = 255;

constexpr int ApplicationCode = 1001;

template <typename T>
bool IsA(std::int32_t value) {
    // The value must survive the way there and back: 200 as an 8-bit integer becomes -56, so it
    // needs 16 bits.
    return value == static_cast<T>(value);
}

bool IsWhole(double real) {
    using Limits = std::numeric_limits<std::int16_t>;
    // Written as a negation so that NaN, which fails both comparisons, is refused too. It must
    // precede the cast, which is undefined for reals out of range.
    if (!(real >= Limits::min() && real <= Limits::max())) return false;
    const double whole = static_cast<std::int16_t>(real);
    return std::bit_cast<std::uint64_t>(whole) == std::bit_cast<std::uint64_t>(real);  // -0 isn't
}

Form FormOf(const ResultItem& item) {
    if (const auto* const integer = std::get_if<std::int32_t>(&item.value))
        return IsA<std::int8_t>(*integer)    ? Form::Int8
               : IsA<std::int16_t>(*integer) ? Form::Int16
                                             : Form::Int32;
    if (std::holds_alternative<double>(item.value))
        return IsWhole(item.real()) ? Form::WholeReal : Form::Real;
    if (std::holds_alternative<AcGePoint3d>(item.value)) return Form::Point;
    return item.text().size() <= LongestShortText ? Form::ShortText : Form::LongText;
}

void WriteItem(const ResultItem& item, RecordWriter& out) {
    const Form form = FormOf(item);
    // A 16-bit integer under code 1070 gets the head 1070 * 8 + 1 = 8561.
    out.UInt16(static_cast<std::uint16_t>(item.code << FormBits | static_cast<int>(form)));
    switch (form) {
        case Form::Int8:
            return out.UInt8(static_cast<std::uint8_t>(item.integer()));
        case Form::Int16:
            return out.Int16(static_cast<std::int16_t>(item.integer()));
        case Form::Int32:
            return out.Int32(item.integer());
        case Form::WholeReal:
            return out.Int16(static_cast<std::int16_t>(item.real()));
        case Form::Real:
            return out.Real(item.real());
        case Form::ShortText:
            out.UInt8(static_cast<std::uint8_t>(item.text().size()));
            return out.Bytes(item.text());
        case Form::LongText:
            out.UInt32(static_cast<std::uint32_t>(item.text().size()));
            return out.Bytes(item.text());
        case Form::Point:
            const auto& point = std::get<AcGePoint3d>(item.value);
            for (const double coordinate : {point.x, point.y, point.z}) out.Real(coordinate);
    }
}

struct Head {
    int code;
    Form form;
};

Head ReadHead(RecordReader& in) {
    const std::uint16_t head = in.UInt16();
    return {head >> FormBits, static_cast<Form>(head & ((1 << FormBits) - 1))};
}

// A text, or the bytes of another value.
std::string_view ReadBytes(Form form, RecordReader& in) {
    // Passes over a value without building it. For texts the length is read first, in the width
    // that WriteItem gave it.
    switch (form) {
        case Form::Int8:
            return in.Bytes(1);
        case Form::Int16:
        case Form::WholeReal:
            return in.Bytes(2);
        case Form::Int32:
            return in.Bytes(4);
        case Form::Real:
            return in.Bytes(8);
        case Form::ShortText:
            return in.Bytes(in.UInt8());
        case Form::LongText:
            return in.Bytes(in.UInt32());
        case Form::Point:
            break;
    }
    // A point is three reals of 8 bytes.
    return in.Bytes(24);
}

ResultItem ReadItem(RecordReader& in) {
    const auto [code, form] = ReadHead(in);
    switch (form) {
        case Form::Int8:
            // The signed cast brings the sign back: -1 is stored as the byte 255.
            return {code, std::int32_t(static_cast<std::int8_t>(in.UInt8()))};
        case Form::Int16:
            return {code, std::int32_t(in.Int16())};
        case Form::Int32:
            return {code, in.Int32()};
        case Form::WholeReal:
            return {code, double(in.Int16())};
        case Form::Real:
            return {code, in.Real()};
        case Form::ShortText:
        case Form::LongText:
            return {code, std::string(ReadBytes(form, in))};
        case Form::Point:
            break;
    }
    const double x = in.Real(), y = in.Real(), z = in.Real();
    return {code, AcGePoint3d{x, y, z}};
}

ResultBuffer ReadItems(std::string_view record) {
    ResultBuffer items;
    for (RecordReader in(record); in.Remaining() > 0 && in.Ok();) items.push_back(ReadItem(in));
    return items;
}

// Calls `visit` with each application's name and where in the record it begins, until that gives true.
template <typename Visit>
void VisitApplications(std::string_view record, Visit visit) {
    for (RecordReader in(record); in.Remaining() > 0 && in.Ok();) {
        // Taken before the head is read, so that an application's part includes the item with its
        // name.
        const std::size_t begin = in.Position();
        const auto [code, form] = ReadHead(in);
        const std::string_view value = ReadBytes(form, in);
        if (code == ApplicationCode && visit(value, begin)) return;
    }
}

// For a record of that size: as much as the heap gives anyway, and doubled for long ones, which grow item by
// item while a file is read.
std::size_t RoomFor(std::size_t size) {
    // Short records get 16n + 8 bytes: sizes 1 to 8 give 8, 9 to 24 give 24, and 256 gives 264.
    // From 257 on it is the next power of two, here 512. The result must never fall as the size
    // grows, because Append works out the room it has from the size alone.
    constexpr std::size_t Long = 256, Step = 16, Rest = 8;
    if (size == 0) return 0;
    return size > Long ? std::bit_ceil(size) : (size + Step - Rest - 1) / Step * Step + Rest;
}

}  // namespace

bool IsApplicationName(const ResultItem& item) {
    return item.code == ApplicationCode;
}

void StoredXData::Add(std::span<const ResultItem> items) {
    RecordWriter record;
    for (const ResultItem& item : items) {
        // Counts from the start of the whole record: what is stored already plus what this call
        // has written so far. After the loop it points to the last item.
        m_last = m_size + static_cast<std::uint32_t>(record.Size());
        WriteItem(item, record);
    }
    Append(record.Data());
}

void StoredXData::Remove(std::string_view application) {
    const std::string_view part = PartOf(application);
    if (part.empty()) return;
    // Moves what follows the part down over it; copying forward is right because the target lies
    // before the source. With parts of 20, 30 and 10 bytes, removing the second moves 10 bytes to
    // position 20 and leaves a size of 30.
    std::copy(part.end(), Record().end(), m_record.get() + (part.data() - m_record.get()));
    m_size -= static_cast<std::uint32_t>(part.size());
    m_last = m_size;  // until one is added again
}

void StoredXData::Append(std::string_view bytes) {
    const std::size_t size = m_size + bytes.size();
    // The room isn't stored but follows from m_size. After a Remove the block may be larger than
    // that tells, which at worst costs a new block too early.
    if (RoomFor(size) > RoomFor(m_size)) {
        auto record = std::make_unique_for_overwrite<char[]>(RoomFor(size));
        std::ranges::copy(Record(), record.get());
        m_record = std::move(record);
    }
    // `bytes` must not lie in this record, whose old block may be gone by now.
    std::ranges::copy(bytes, m_record.get() + m_size);
    m_size = static_cast<std::uint32_t>(size);
}

ResultItem StoredXData::TakeLast() {
    if (IsEmpty()) return {};
    RecordReader in(Record().substr(m_last));
    ResultItem item = ReadItem(in);
    // Cuts the item off without touching its bytes. Where the item before it begins isn't known,
    // so m_last is of use again only after the next Add.
    m_size = m_last;
    return item;
}

ResultBuffer StoredXData::Items() const {
    return ReadItems(Record());
}

ResultBuffer StoredXData::ItemsOf(std::string_view application) const {
    return ReadItems(PartOf(application));
}

std::vector<std::string_view> StoredXData::Applications() const {
    std::vector<std::string_view> names;
    VisitApplications(Record(), [&](std::string_view name, std::size_t) {
        names.push_back(name);
        return false;
    });
    return names;
}

std::string_view StoredXData::PartOf(std::string_view application) const {
    // Both at the end mean "not found", which gives an empty part. With names at 0, 40 and 90 in a
    // record of 120 bytes, the second has the part from 40 to 90 and the third that from 90 to
    // 120.
    std::size_t begin = m_size, end = m_size;
    VisitApplications(Record(), [&](std::string_view name, std::size_t place) {
        if (begin < m_size)
            end = place;
        else if (EqualsNoCase(name, application))
            begin = place;
        // Stops at the first name after the one sought; if an application stands there twice, only
        // its first part is given.
        return end < m_size;
    });
    return Record().substr(begin, end - begin);
}

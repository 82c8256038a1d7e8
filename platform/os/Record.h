#pragma once

#include "platform/os/Files.h"
#include "platform/os/Text.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Binary records of all files: little-endian fields without padding, a text as an unsigned 32-bit byte
// count and its bytes, a list as a signed 32-bit count and its records.

// Builds a record in memory, or writes it into a new file piece by piece: that of a large project is as large
// again as the project itself.
class RecordWriter {
public:
    // A record that is only compared with others leaves out all that a calculation writes into, since that
    // takes place whenever somebody looks at an object.
    enum class Use { Stored, Compared };

    explicit RecordWriter(Use use = Use::Stored) : m_use(use) {}
    // To be flushed at the end, before the file is finished.
    explicit RecordWriter(FileSaver& file) : m_file(&file), m_mostInMemory(1 << 20) {}

    void Bool(bool value) { UInt8(value ? 1 : 0); }
    void UInt8(std::uint8_t value) { Raw(value); }
    void Int16(std::int16_t value) { Raw(value); }
    void UInt16(std::uint16_t value) { Raw(value); }
    void Int32(std::int32_t value) { Raw(value); }
    void UInt32(std::uint32_t value) { Raw(value); }
    void Int64(std::int64_t value) { Raw(value); }
    void UInt64(std::uint64_t value) { Raw(value); }
    void Real(double value) { Raw(value); }
    void Bytes(std::string_view bytes) {
        m_data.append(bytes);
        if (m_data.size() > m_mostInMemory) Flush();
    }

    // At most maxBytes bytes are stored; a longer text is cut between two characters.
    void Text(std::string_view text, CodePage codePage, std::size_t maxBytes);

    template <typename Container, typename WriteOne>
    void List(const Container& list, WriteOne writeOne) {
        Int32(static_cast<std::int32_t>(list.size()));
        for (const auto& one : list) writeOne(one);
    }

    bool IsComparing() const { return m_use == Use::Compared; }

    // So far, with what is in the file.
    std::size_t Size() const { return m_inFile + m_data.size(); }

    void Flush();

    // Of a record in memory.
    const std::string& Data() const { return m_data; }
    std::string Take() { return std::move(m_data); }

private:
    template <typename T>
    void Raw(T value) {
        Bytes({reinterpret_cast<const char*>(&value), sizeof value});
    }

    Use m_use = Use::Stored;
    std::string m_data;
    FileSaver* m_file = nullptr;
    std::size_t m_mostInMemory = std::string::npos;
    std::size_t m_inFile = 0;
};

// Reads a record from bytes that may be damaged or hostile. The reader remembers the first failure; from
// then on every read gives zero or an empty text, so that one test of Ok at the end of a record is
// enough. The bytes must outlive the reader.
class RecordReader {
public:
    explicit RecordReader(std::string_view data) : m_data(data) {}

    bool Bool() { return UInt8() != 0; }
    std::uint8_t UInt8() { return Raw<std::uint8_t>(); }
    std::int16_t Int16() { return Raw<std::int16_t>(); }
    std::uint16_t UInt16() { return Raw<std::uint16_t>(); }
    std::int32_t Int32() { return Raw<std::int32_t>(); }
    std::uint32_t UInt32() { return Raw<std::uint32_t>(); }
    std::int64_t Int64() { return Raw<std::int64_t>(); }
    std::uint64_t UInt64() { return Raw<std::uint64_t>(); }
    double Real() { return Raw<double>(); }

    // The next bytes, inside the data that the reader was given; empty when there are fewer.
    std::string_view Bytes(std::size_t count);

    // A text of more than maxBytes bytes fails the record.
    std::string Text(CodePage codePage, std::size_t maxBytes);

    // Replaces the list by `count` records, read by readOne. A count that the rest of the data can't hold,
    // at bytesEach bytes a record, fails at once and reserves nothing.
    template <typename T, typename ReadOne>
    bool Records(std::vector<T>& list, std::int64_t count, std::size_t bytesEach, ReadOne readOne) {
        list.clear();
        if (!HasRoomFor(count, bytesEach)) return false;
        list.reserve(static_cast<std::size_t>(count));
        for (std::int64_t i = 0; i < count && Ok(); ++i) list.push_back(readOne());
        return Ok();
    }

    // The same with the list's signed 32-bit count in front.
    template <typename T, typename ReadOne>
    bool List(std::vector<T>& list, std::size_t bytesEach, ReadOne readOne) {
        const std::int32_t count = Int32();
        return Records(list, count, bytesEach, readOne);
    }

    // For loops of one's own: false, and the record failed, when the rest can't hold so many records.
    bool HasRoomFor(std::int64_t count, std::size_t bytesEach);

    bool Ok() const { return m_cause == FileCause::None; }
    FileCause Cause() const { return m_cause; }
    void Fail(FileCause cause = FileCause::Damaged);

    std::size_t Position() const { return m_position; }
    std::size_t Remaining() const { return m_data.size() - m_position; }

private:
    friend class RecordNesting;

    template <typename T>
    T Raw() {
        const std::string_view bytes = Bytes(sizeof(T));
        T value{};
        if (bytes.size() == sizeof(T)) __builtin_memcpy(&value, bytes.data(), sizeof(T));
        return value;
    }

    std::string_view m_data;
    std::size_t m_position = 0;
    int m_depth = 0;
    FileCause m_cause = FileCause::None;
};

// Stands in a function that reads records within records of its own kind: beyond 64 levels the record
// fails instead of the stack.
class RecordNesting {
public:
    explicit RecordNesting(RecordReader& in) : m_in(in) {
        if (++m_in.m_depth > 64) m_in.Fail();
    }
    ~RecordNesting() { --m_in.m_depth; }
    RecordNesting(const RecordNesting&) = delete;
    RecordNesting& operator=(const RecordNesting&) = delete;

private:
    RecordReader& m_in;
};

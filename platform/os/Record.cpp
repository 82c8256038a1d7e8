/*
 * Moves records between typed fields and bytes. The writer collects bytes and hands them to its
 * file, if it has one; the reader advances through a view and stops at its first failure.
 */
#include "platform/os/Record.h"

#include <algorithm>

void RecordWriter::Text(std::string_view text, CodePage codePage, std::size_t maxBytes) {
    std::string stored = FromUtf8(text, codePage);
    while (stored.size() > maxBytes) {
        // The excess is measured in stored bytes but cut from the UTF-8 text, where a character
        // may have another length, so the result is converted and measured again.
        text = CutText(text, text.size() - std::min(text.size(), stored.size() - maxBytes));
        stored = FromUtf8(text, codePage);
    }
    UInt32(static_cast<std::uint32_t>(stored.size()));
    Bytes(stored);
}

void RecordWriter::Flush() {
    m_file->Write(m_data);
    m_inFile += m_data.size();
    m_data.clear();
}

std::string_view RecordReader::Bytes(std::size_t count) {
    if (Ok() && count > Remaining()) Fail(FileCause::EndOfFile);
    if (!Ok()) return {};
    const std::string_view bytes = m_data.substr(m_position, count);
    m_position += count;
    return bytes;
}

std::string RecordReader::Text(CodePage codePage, std::size_t maxBytes) {
    const std::uint32_t count = UInt32();
    if (count > maxBytes) Fail();
    return ToUtf8(Bytes(count), codePage);
}

bool RecordReader::HasRoomFor(std::int64_t count, std::size_t bytesEach) {
    // Dividing avoids an overflow of count times size: 10 bytes left at 4 each hold 2 records.
    const std::size_t most = Remaining() / std::max<std::size_t>(bytesEach, 1);
    if (count < 0 || static_cast<std::uint64_t>(count) > most) Fail();
    return Ok();
}

void RecordReader::Fail(FileCause cause) {
    if (Ok()) m_cause = cause;
}

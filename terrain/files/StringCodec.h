#pragma once

#include "platform/os/Record.h"

// Texts of the terrain's records: a byte count (u32) and the bytes. Records are written in UTF-8; those of
// old versions hold the code page of the machine on which they were written.

// What every reader of the format has room for. A longer text is cut between two characters.
inline constexpr std::size_t MaxStoredText = 1023;

inline void WriteUtf8String(RecordWriter& out, std::string_view text) {
    out.Text(text, CodePage::Utf8, MaxStoredText);
}

// Takes texts of any length that the record can hold, so that a long name from elsewhere costs nobody a file.
inline std::string ReadString(RecordReader& in, CodePage codePage) {
    return in.Text(codePage, UINT32_MAX);
}

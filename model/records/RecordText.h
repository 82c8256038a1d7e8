#pragma once

#include "platform/os/Record.h"

// Texts in the records of the design model: a byte count (u32) and the bytes, in the system's code page
// unless the name says otherwise. A text that is too long is cut between two characters.

inline constexpr std::size_t MaxRecordTextWritten = 255;
inline constexpr std::size_t MaxRecordTextRead = 500;  // a longer one fails the record

inline void WriteRecordText(RecordWriter& out, std::string_view text) {
    out.Text(text, CodePage::System, MaxRecordTextWritten);
}

inline std::string ReadRecordText(RecordReader& in) {
    return in.Text(CodePage::System, MaxRecordTextRead);
}

inline void WriteRecordUtf8(RecordWriter& out, std::string_view text) {
    out.Text(text, CodePage::Utf8, MaxRecordTextRead);
}

inline std::string ReadRecordUtf8(RecordReader& in) {
    return in.Text(CodePage::Utf8, MaxRecordTextRead);
}

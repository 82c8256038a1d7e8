#pragma once

#include "platform/os/Record.h"

// Texts in the records of the design model: a byte count (u32) and at most 500 bytes, in the system's code
// page unless the name says otherwise; a longer one fails the record. A text that has no room there, or a
// character that the page lacks, stands in UTF-8 behind a byte order mark, however long it is. So every text
// comes back as it was.

void WriteRecordText(RecordWriter& out, std::string_view text);
std::string ReadRecordText(RecordReader& in);

void WriteRecordUtf8(RecordWriter& out, std::string_view text);
std::string ReadRecordUtf8(RecordReader& in);

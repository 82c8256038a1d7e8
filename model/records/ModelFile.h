#pragma once

#include "platform/os/Record.h"

#include <functional>
#include <optional>

// What stands in front of the record in a workspace or block object file: a text that tells which it is, two
// numbers that mean nothing, and the version.

void WriteModelFileHeader(RecordWriter& out, std::string_view magic);

// Gives the version, which is 0 when the reader has failed. None for a file of another kind.
std::optional<std::uint32_t> ReadModelFileHeader(RecordReader& in, std::string_view magic);

// Saves what stands in front and what `write` puts behind it. The file that is replaced is kept as a backup;
// it stays when the new one can't be written whole, or when `write` answers false.
FileCause SaveModelFile(std::string_view path, std::string_view magic,
                        const std::function<bool(RecordWriter&)>& write);

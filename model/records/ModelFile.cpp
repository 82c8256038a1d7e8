/*
 * Writes and reads the header, and saves a whole file in steps of which Commit is the last.
 */
#include "model/records/ModelFile.h"

#include "model/records/FileVersion.h"

void WriteModelFileHeader(RecordWriter& out, std::string_view magic) {
    out.Bytes(magic);
    out.UInt32(1);
    out.UInt32(0);
    out.UInt32(GetCurrentFileVersion());
}

std::optional<std::uint32_t> ReadModelFileHeader(RecordReader& in, std::string_view magic) {
    if (in.Bytes(magic.size()) != magic) return std::nullopt;
    in.UInt32();
    in.UInt32();
    return in.UInt32();
}

FileCause SaveModelFile(std::string_view path, std::string_view magic,
                        const std::function<bool(RecordWriter&)>& write) {
    FileSaver file(path);
    RecordWriter out(file);
    WriteModelFileHeader(out, magic);
    // Leaving before Commit keeps the old file in place.
    if (!write(out)) return FileCause::Other;
    out.Flush();
    if (const FileCause cause = file.Finish(); cause != FileCause::None) return cause;
    // Comes after Finish, so a file that couldn't be written whole never costs the earlier backup.
    KeepBackup(path);
    return file.Commit();
}

#pragma once

#include <string>
#include <string_view>

// Why a file could not be read or written. The language libraries hold a text under each of these
// numbers, so they are never renumbered.
enum class FileCause {
    None = 0,
    Other = 1,
    NotFound = 2,
    BadPath = 3,
    AccessDenied = 5,
    Damaged = 6,  // the content contradicts itself: an impossible count, nesting without end
    DiskFull = 13,
    EndOfFile = 14,  // the content ends before the record does
};

// Modules name files in the form "..\Dwg\Sttocka.dwg": either slash between folders, any letter case.
// Every function here takes that form and finds the file whatever the case of its name on the disk.

// The path as this system has it: slashes, no ".." after a folder, the letter case found on the disk for
// every part that exists.
std::string NativePath(std::string_view path);
std::string JoinPath(std::string_view folder, std::string_view name);

bool FileExists(std::string_view path);
FileCause ReadFile(std::string_view path, std::string& content);

// Writes a new file beside the old one and swaps them when it is whole on the disk: on any failure the
// old file stands as it was. A link is followed, and the old file's rights are kept.
FileCause SaveFile(std::string_view path, std::string_view content);

// For files too large to build in memory first: Write as often as needed, then Commit swaps. Without a
// Commit the old file stays. Who has something to do in between calls Finish first: the new file is then
// whole on the disk, or the result says why it can't be, and the old one still has its name.
class FileSaver {
public:
    explicit FileSaver(std::string_view path);
    ~FileSaver();
    FileSaver(const FileSaver&) = delete;
    FileSaver& operator=(const FileSaver&) = delete;

    void Write(std::string_view bytes);
    FileCause Finish();
    FileCause Commit();

private:
    void Flush();
    void Check(int result);

    std::string m_target;
    std::string m_temporary;  // empty when there is no such file
    std::string m_buffer;
    int m_file = -1;
    FileCause m_cause = FileCause::None;
};

FileCause RemoveFile(std::string_view path);
// Copies a file that is about to be replaced to its name with the ending ".bak", unless it has that ending.
// Where no backup can be written, the one before stays.
void KeepBackup(std::string_view path);

// The folder, with its ending slash, in which a user's settings of the host live from run to run. It is
// made when missing; empty when it can't be.
std::string UserFolder();

#include "platform/os/Files.h"

#include "platform/os/Backups.h"
#include "platform/os/Text.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr std::size_t Block = 1 << 20;

void (*onMissingBackup)(const std::string&) = nullptr;

FileCause CauseOf(int error) {
    switch (error) {
        case 0:
            return FileCause::None;
        case ENOENT:
            return FileCause::NotFound;
        case ENOTDIR:
        case EISDIR:
        case ENAMETOOLONG:
        case EINVAL:
        case ELOOP:
            return FileCause::BadPath;
        case EACCES:
        case EPERM:
        case EROFS:
        case ETXTBSY:
            return FileCause::AccessDenied;
        case ENOSPC:
        case EDQUOT:
        case EFBIG:
            return FileCause::DiskFull;
        default:
            return FileCause::Other;
    }
}

bool Exists(const std::string& path) {
    struct stat status;
    return lstat(path.c_str(), &status) == 0;
}

// The parts of a path without empty ones, "." and what a ".." takes back.
std::vector<std::string_view> PartsOf(std::string_view path, bool absolute) {
    std::vector<std::string_view> parts;
    while (!path.empty()) {
        const std::size_t end = std::min(path.find('/'), path.size());
        const std::string_view part = path.substr(0, end);
        path.remove_prefix(std::min(end + 1, path.size()));
        if (part.empty() || part == ".") continue;
        const bool isUp = part == "..";
        if (isUp && !parts.empty() && parts.back() != "..")
            parts.pop_back();
        else if (!isUp || !absolute)
            parts.push_back(part);
    }
    return parts;
}

// The name under which a folder holds a file; the name itself when it holds none.
std::string NameOnDisk(const std::string& folder, std::string_view name) {
    if (Exists(folder + std::string(name))) return std::string(name);
    std::string found;
    std::error_code error;
    for (fs::directory_iterator it(folder.empty() ? "." : folder, error), end; !error && it != end;
         it.increment(error)) {
        const std::string other = it->path().filename().string();
        if (EqualsNoCase(other, name) && (found.empty() || other < found)) found = other;
    }
    return found.empty() ? std::string(name) : found;
}

// Where a chain of links leads, the last of which may name a file that isn't there yet.
std::string FollowLinks(std::string path) {
    std::error_code error;
    for (int i = 0; i < 40 && fs::is_symlink(path, error); ++i)
        path = (fs::path(path).parent_path() / fs::read_symlink(path, error)).string();
    return path;
}

std::string FolderOf(const std::string& path) {
    return path.substr(0, path.rfind('/') + 1);
}

constexpr std::string_view TemporaryName = ".save-";

bool IsTemporary(const std::string& name) {
    return name.starts_with(TemporaryName) &&
           name.find_first_not_of("0123456789-", TemporaryName.size()) == std::string::npos;
}

// Whoever writes a temporary file holds its lock, so one that can be locked was left by a killed program.
void RemoveLeftovers(const std::string& folder) {
    std::error_code error;
    for (fs::directory_iterator it(folder.empty() ? "." : folder, error), end; !error && it != end;
         it.increment(error)) {
        if (!IsTemporary(it->path().filename().string())) continue;
        const int file = open(it->path().c_str(), O_WRONLY | O_NONBLOCK | O_NOFOLLOW | O_CLOEXEC);
        if (file < 0) continue;
        if (flock(file, LOCK_EX | LOCK_NB) == 0) unlink(it->path().c_str());
        close(file);
    }
}

// False when another program has taken the new file for a leftover.
bool LockTemporary(int file) {
    struct stat status;
    flock(file, LOCK_EX);
    return fstat(file, &status) != 0 || status.st_nlink > 0;
}

// A file that wasn't there before, made in the folder. -1 when it can't be.
int MakeTemporary(const std::string& folder, std::string& path) {
    static unsigned counter = 0;
    RemoveLeftovers(folder);
    for (int tries = 0; tries < 100; ++tries) {
        path =
            folder + std::string(TemporaryName) + std::to_string(getpid()) + "-" + std::to_string(++counter);
        const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
        if (file < 0 && errno != EEXIST) return -1;
        if (file >= 0 && LockTemporary(file)) return file;
        if (file >= 0) close(file);
    }
    return -1;
}

// Few users may give a file away, but each may give it to a group of his own.
void GiveRights(int file, const struct stat& like) {
    if (fchown(file, like.st_uid, like.st_gid) != 0) {
        [[maybe_unused]] const int ignored = fchown(file, static_cast<uid_t>(-1), like.st_gid);
    }
    fchmod(file, like.st_mode & 07777);
}

FileCause WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count >= 0)
            bytes.remove_prefix(static_cast<std::size_t>(count));
        else if (errno != EINTR)
            return CauseOf(errno);
    }
    return FileCause::None;
}

// Gives a file to the sink, block by block, for as long as that answers true.
FileCause ReadBlocks(std::string_view path, const std::function<bool(std::string_view)>& sink) {
    const int file = open(NativePath(path).c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return CauseOf(errno);
    std::string block(Block, '\0');
    ssize_t count = 0;
    int error = 0;
    bool goesOn = true;
    do {
        count = read(file, block.data(), block.size());
        error = count < 0 ? errno : 0;
        if (count > 0) goesOn = sink(std::string_view(block).substr(0, static_cast<std::size_t>(count)));
    } while (goesOn && (count > 0 || error == EINTR));
    close(file);
    return CauseOf(error);
}

bool WriteBackup(const std::string& path, const struct stat& status, const std::string& backup) {
    std::string temporary;
    const int file = MakeTemporary(FolderOf(backup), temporary);
    if (file < 0) return false;
    GiveRights(file, status);
    FileCause written = FileCause::None;
    const FileCause read = ReadBlocks(path, [&](std::string_view block) {
        written = WriteAll(file, block);
        return written == FileCause::None;
    });
    const bool isWhole = read == FileCause::None && written == FileCause::None && fsync(file) == 0 &&
                         rename(temporary.c_str(), backup.c_str()) == 0;
    if (!isWhole) unlink(temporary.c_str());
    close(file);
    return isWhole;
}

// Filling memory for the first time costs more than reading the file, page by page.
void UseLargePages(std::string& room) {
    constexpr std::uintptr_t Page = 4096;
    const auto first = reinterpret_cast<std::uintptr_t>(room.data());
    const std::uintptr_t begin = (first + Page - 1) / Page * Page,
                         end = (first + room.capacity()) / Page * Page;
    if (room.capacity() > 4 * Block) madvise(reinterpret_cast<void*>(begin), end - begin, MADV_HUGEPAGE);
}

}  // namespace

std::string NativePath(std::string_view path) {
    std::string slashed(path);
    std::replace(slashed.begin(), slashed.end(), '\\', '/');
    const bool absolute = slashed.starts_with('/');
    const bool isFolder = slashed.ends_with('/');

    std::string result = absolute ? "/" : "";
    for (const std::string_view part : PartsOf(slashed, absolute)) {
        if (!result.empty() && result.back() != '/') result += '/';
        result += NameOnDisk(result, part);
    }
    if (result.empty() && !slashed.empty()) result = ".";
    if (isFolder && result.back() != '/') result += '/';
    return result;
}

std::string JoinPath(std::string_view folder, std::string_view name) {
    if (folder.empty() || name.starts_with('/') || name.starts_with('\\')) return std::string(name);
    const bool parted = folder.ends_with('/') || folder.ends_with('\\');
    return std::string(folder) + (parted ? "" : "/") + std::string(name);
}

bool FileExists(std::string_view path) {
    std::error_code error;
    const fs::file_status status = fs::status(NativePath(path), error);
    return fs::exists(status) && !fs::is_directory(status);
}

FileCause ReadFile(std::string_view path, std::string& content) {
    content.clear();
    const int file = open(NativePath(path).c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return CauseOf(errno);

    constexpr std::size_t AtLeast = 4096;
    // Room for the end too, which is only found by reading on: a large text mustn't move for it.
    struct stat status;
    if (fstat(file, &status) == 0 && status.st_size > 0)
        content.reserve(static_cast<std::size_t>(status.st_size) + AtLeast);
    UseLargePages(content);
    int error = 0;
    for (;;) {
        const std::size_t before = content.size();
        content.resize(before + std::clamp(content.capacity() - before, AtLeast, Block));
        const ssize_t count = read(file, content.data() + before, content.size() - before);
        error = count < 0 ? errno : 0;
        content.resize(before + static_cast<std::size_t>(std::max<ssize_t>(count, 0)));
        if (count == 0 || (error != 0 && error != EINTR)) break;
    }
    close(file);
    if (error != 0) content.clear();
    return CauseOf(error);
}

FileCause SaveFile(std::string_view path, std::string_view content) {
    FileSaver saver(path);
    saver.Write(content);
    return saver.Commit();
}

FileSaver::FileSaver(std::string_view path) : m_target(FollowLinks(NativePath(path))) {
    struct stat old;
    const bool replaces = stat(m_target.c_str(), &old) == 0;
    if (m_target.empty() || m_target.ends_with('/') || (replaces && !S_ISREG(old.st_mode))) {
        m_cause = FileCause::BadPath;
        return;
    }
    if (replaces && access(m_target.c_str(), W_OK) != 0) {
        m_cause = FileCause::AccessDenied;
        return;
    }
    m_file = MakeTemporary(FolderOf(m_target), m_temporary);
    if (m_file < 0) {
        m_cause = errno == ENOENT ? FileCause::BadPath : CauseOf(errno);
        m_temporary.clear();
        return;
    }
    if (replaces) GiveRights(m_file, old);
}

FileSaver::~FileSaver() {
    if (m_file >= 0) close(m_file);
    if (!m_temporary.empty()) unlink(m_temporary.c_str());
}

void FileSaver::Write(std::string_view bytes) {
    // What is large already goes as it is.
    if (m_buffer.size() + bytes.size() >= Block) Flush();
    if (bytes.size() < Block)
        m_buffer.append(bytes);
    else if (m_cause == FileCause::None)
        m_cause = WriteAll(m_file, bytes);
}

void FileSaver::Flush() {
    if (m_cause == FileCause::None) m_cause = WriteAll(m_file, m_buffer);
    m_buffer.clear();
}

void FileSaver::Check(int result) {
    if (result != 0 && m_cause == FileCause::None) m_cause = CauseOf(errno);
}

FileCause FileSaver::Finish() {
    if (m_file < 0) return m_cause;
    Flush();
    Check(fsync(m_file));
    return m_cause;
}

FileCause FileSaver::Commit() {
    if (m_temporary.empty()) return m_cause == FileCause::None ? FileCause::Other : m_cause;
    if (Finish() == FileCause::None) Check(rename(m_temporary.c_str(), m_target.c_str()));
    if (m_cause != FileCause::None) return m_cause;
    m_temporary.clear();

    // The new name must be on the disk too, or a power cut brings the old content back.
    const std::string folder = FolderOf(m_target);
    const int folderFile = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folderFile >= 0) {
        fsync(folderFile);
        close(folderFile);
    }
    return m_cause;
}

FileCause RemoveFile(std::string_view path) {
    return unlink(NativePath(path).c_str()) == 0 ? FileCause::None : CauseOf(errno);
}

void KeepBackup(std::string_view path) {
    const std::string file(path);
    if (!EqualsNoCase(fs::path(file).extension().string(), ".bak")) KeepBackupAs(file, file + ".bak");
}

void KeepBackupAs(const std::string& path, const std::string& backup) {
    struct stat status;
    if (stat(NativePath(path).c_str(), &status) != 0) return;  // nothing is replaced
    if (!WriteBackup(path, status, NativePath(backup)) && onMissingBackup) onMissingBackup(backup);
}

bool HoldsSomethingElse(std::string_view path, std::string_view mark) {
    std::string start(mark.size(), '\0');
    std::ifstream file(NativePath(path), std::ios::binary);
    file.read(start.data(), std::ssize(start));
    start.resize(static_cast<std::size_t>(file.gcount()));
    return !start.empty() && start != mark;
}

bool FileHolds(std::string_view path, std::string_view text) {
    std::string seen;  // the last block and, in front of it, where the text may have begun before
    bool isFound = false;
    ReadBlocks(path, [&](std::string_view block) {
        seen.erase(0, seen.size() - std::min(seen.size(), text.size()));
        isFound = seen.append(block).find(text) != std::string::npos;
        return !isFound;
    });
    return isFound;
}

void SetMissingBackupHandler(void (*handler)(const std::string& backup)) {
    onMissingBackup = handler;
}

std::string UserFolder() {
    const char* config = std::getenv("XDG_CONFIG_HOME");
    std::string folder = config && *config == '/' ? config : "";
    if (folder.empty()) {
        const char* home = std::getenv("HOME");
        const passwd* user = home && *home ? nullptr : getpwuid(getuid());
        folder = std::string(home && *home ? home : user ? user->pw_dir : "") + "/.config";
    }
    folder += "/cadhost/";
    std::error_code error;
    fs::create_directories(folder, error);
    return error ? std::string() : folder;
}

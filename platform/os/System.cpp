#include "platform/os/System.h"

#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <random>

namespace {

// The settings file has one line a setting: key and name, parted by "\" and a tab, and after another tab the
// value. Backslash, tab and line feed inside a value or name are written "\\", "\t" and "\n".
using Settings = std::map<std::string, std::string, LessNoCase>;

std::string Escape(std::string_view text) {
    std::string result;
    for (const char c : text) {
        if (c == '\\')
            result += "\\\\";
        else if (c == '\t')
            result += "\\t";
        else if (c == '\n')
            result += "\\n";
        else
            result += c;
    }
    return result;
}

std::string Unescape(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\' || i + 1 == text.size()) {
            result += text[i];
            continue;
        }
        const char c = text[++i];
        result += c == 't' ? '\t' : c == 'n' ? '\n' : c;
    }
    return result;
}

// A key means the same with and without its last backslash.
std::string SettingName(std::string_view key, std::string_view name) {
    while (key.ends_with('\\')) key.remove_suffix(1);
    return Escape(key) + '\t' + Escape(name);
}

// Empty when there is no folder for it: such a file is neither found nor written.
std::string SettingsFile() {
    const std::string folder = UserFolder();
    return folder.empty() ? folder : folder + "settings.txt";
}

// False when there is a file that can't be read; it must not be written over.
bool ReadSettings(Settings& settings) {
    std::string content;
    const FileCause cause = ReadFile(SettingsFile(), content);
    std::string_view rest = content;
    while (!rest.empty()) {
        const std::size_t end = std::min(rest.find('\n'), rest.size());
        const std::string_view line = rest.substr(0, end);
        rest.remove_prefix(std::min(end + 1, rest.size()));
        const std::size_t valueAt = line.rfind('\t');
        if (valueAt != std::string_view::npos)
            settings.insert_or_assign(std::string(line.substr(0, valueAt)),
                                      Unescape(line.substr(valueAt + 1)));
    }
    return cause == FileCause::None || cause == FileCause::NotFound;
}

// Two programs that write settings at the same time wait for each other.
class SettingsLock {
public:
    SettingsLock() : m_folder(open(UserFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        if (m_folder >= 0) flock(m_folder, LOCK_EX);
    }
    ~SettingsLock() {
        if (m_folder >= 0) close(m_folder);
    }
    SettingsLock(const SettingsLock&) = delete;
    SettingsLock& operator=(const SettingsLock&) = delete;

private:
    int m_folder;
};

}  // namespace

std::optional<std::string> ReadSetting(std::string_view key, std::string_view name) {
    Settings settings;
    ReadSettings(settings);
    const auto found = settings.find(SettingName(key, name));
    if (found == settings.end()) return std::nullopt;
    return found->second;
}

bool WriteSetting(std::string_view key, std::string_view name, std::string_view value) {
    const SettingsLock lock;
    Settings settings;
    if (!ReadSettings(settings)) return false;
    settings.insert_or_assign(SettingName(key, name), std::string(value));

    std::string content;
    for (const auto& [setting, text] : settings) content += setting + '\t' + Escape(text) + '\n';
    return SaveFile(SettingsFile(), content) == FileCause::None;
}

std::string NewGuidText() {
    std::random_device random;
    const std::uint32_t a = random(), b = random(), c = random(), d = random();
    // Version 4, variant 1: a random id by the rules for such ids.
    return FormatText("{%08X-%04X-%04X-%04X-%04X%08X}", a, b >> 16, (b & 0x0FFF) | 0x4000,
                      (c >> 16 & 0x3FFF) | 0x8000, c & 0xFFFF, d);
}

void WriteDebugText(std::string_view text) {
    if (std::getenv("RUVI_DEBUG")) std::fwrite(text.data(), 1, text.size(), stderr);
}

std::unique_ptr<LoadedModule> LoadedModule::Load(std::string_view path, std::string& error) {
    error.clear();
    if (path.find_first_of("/\\") == std::string_view::npos) {
        error = FormatText("%s: a module needs its folder", path);
        return nullptr;
    }
    const auto named = std::filesystem::path(NativePath(path)).replace_extension(".so");
    std::error_code none;  // also the folder of work may be gone
    const std::string file = NativePath(std::filesystem::absolute(named, none).string());
    if (!FileExists(file)) {
        error = FormatText("%s: no such file", file);
        return nullptr;
    }
    // The code stays in memory after the module has gone: toolkits keep addresses of what it registered.
    void* handle = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL | RTLD_NODELETE);
    if (!handle) {
        const char* reason = dlerror();
        error = reason ? reason : file;
        return nullptr;
    }
    return std::unique_ptr<LoadedModule>(new LoadedModule(handle));
}

LoadedModule::~LoadedModule() {
    dlclose(m_handle);
}

void* LoadedModule::Find(const char* name) const {
    return dlsym(m_handle, name);
}

std::string ModuleFileOf(const void* address) {
    Dl_info info;
    if (dladdr(address, &info) == 0 || !info.dli_fname) return {};
    // The program itself is known by the name that it was called by, which may lack the folder.
    const std::string name = info.dli_fname;
    std::error_code error;
    const auto file =
        std::filesystem::canonical(name.find('/') == std::string::npos ? "/proc/self/exe" : name, error);
    return error ? name : file.string();
}

std::string ModuleFolderOf(const void* address) {
    const std::string file = ModuleFileOf(address);
    return file.substr(0, file.rfind('/') + 1);
}

#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Settings that outlive a run, as texts under a key ("RUVI\Tandrel\RUVI1.0\RecentFiles\") and a name.
// They lie in one file in UserFolder.
std::optional<std::string> ReadSetting(std::string_view key, std::string_view name);
bool WriteSetting(std::string_view key, std::string_view name, std::string_view value);

// A new random id: 32 upper-case hex digits in groups, "{8-4-4-4-12}", 38 characters in all.
std::string NewGuidText();

// For developers: goes to the standard error stream when the environment has RUVI_DEBUG, and else nowhere.
void WriteDebugText(std::string_view text);

// A library of the system's own that is loaded by name while the program runs. Modules are named with the
// endings ".arx", ".dll" and the like; the file has this system's ending instead.
class LoadedModule {
public:
    // Null when the file is missing or no library; `error` then says why. Only a path with a folder is
    // loaded: a bare name would be looked for in places that others can write to.
    static std::unique_ptr<LoadedModule> Load(std::string_view path, std::string& error);
    ~LoadedModule();
    LoadedModule(const LoadedModule&) = delete;
    LoadedModule& operator=(const LoadedModule&) = delete;

    // Null when the library has no such entry.
    template <typename Function>
    Function* Entry(const char* name) const {
        return reinterpret_cast<Function*>(Find(name));
    }

private:
    explicit LoadedModule(void* handle) : m_handle(handle) {}
    void* Find(const char* name) const;

    void* m_handle;
};

// The file that holds the code at an address: how a plug-in finds its own folder. Empty when unknown.
std::string ModuleFileOf(const void* address);
// With its ending slash.
std::string ModuleFolderOf(const void* address);

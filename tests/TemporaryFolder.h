#pragma once

#include "platform/os/Files.h"

#include <stdlib.h>
#include <filesystem>
#include <fstream>
#include <string>

// An empty folder for one test, gone with it. The path ends with a slash.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string pattern = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
        m_path = std::string(mkdtemp(pattern.data())) + "/";
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string& path() const { return m_path; }
    std::string operator/(const std::string& name) const { return m_path + name; }

private:
    std::string m_path;
};

// Empty for a file that is missing.
inline std::string ContentOf(const std::string& path) {
    std::string content;
    ReadFile(path, content);
    return content;
}

// Without waiting for the disk, as SaveFile would.
inline void WriteContent(const std::string& path, std::string_view content) {
    std::ofstream(path, std::ios::binary) << content;
}

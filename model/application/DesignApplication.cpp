/*
 * Carries the path of the last workspace from one run to the next as a stored setting, held by one
 * application object that the first GetRuviApp() call makes, and gives the folder and file paths
 * of the module.
 */
#include "model/application/DesignApplication.h"

#include "platform/os/Files.h"
#include "platform/os/System.h"

namespace {

constexpr std::string_view RecentFilesKey = R"(RUVI\Tandrel\RUVI1.0\RecentFiles\)";
constexpr std::string_view LastWorkspaceName = "LastOpenedWorkspace";

}  // namespace

void c_RuviApp::ReadSettings() {
    // A missing setting leaves the path as it was.
    m_lastWorkspace = ReadSetting(RecentFilesKey, LastWorkspaceName).value_or(m_lastWorkspace);
}

void c_RuviApp::WriteSettings() const {
    if (!m_lastWorkspace.empty()) WriteSetting(RecentFilesKey, LastWorkspaceName, m_lastWorkspace);
}

std::string c_RuviApp::GetCharacteristicFolder() const {
    return RuviResources().FolderBeside("Karakteristicni");
}

std::string c_RuviApp::GetVersion() const {
    return RUVI_VERSION;
}

c_RuviApp* GetRuviApp() {
    static c_RuviApp app;
    return &app;
}

std::string GetPaletteSetsStatePath() {
    return UserFolder() + "ixoPaletteSets.xml";
}

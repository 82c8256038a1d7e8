#pragma once

#include "model/application/DesignResources.h"

// What the design module knows from its start to its stop, and from one run of the host to the next.
class c_RuviApp {
public:
    void ReadSettings();
    // Without a last workspace, that of an earlier run stays.
    void WriteSettings() const;

    // The workspace file that was opened or saved last; empty when none is known.
    const std::string& GetLastWorkspace() const { return m_lastWorkspace; }
    void SetLastWorkspace(std::string_view path) { m_lastWorkspace = path; }

    // Where characteristic cross sections are looked for first, with its ending slash.
    std::string GetCharacteristicFolder() const;
    // Four numbers with points between them.
    std::string GetVersion() const;

private:
    std::string m_lastWorkspace;
};

c_RuviApp* GetRuviApp();

// The file that holds where the module's palette sets stand.
std::string GetPaletteSetsStatePath();

// The formats under which design objects lie on the clipboard: road, railway, river regulation and sewer.
constexpr std::string_view GetCestaClipboardFormat() {
    return "RUVI_CESTAOBJECT_CLIPBOARD";
}
constexpr std::string_view GetZelezClipboardFormat() {
    return "RUVI_ZELEZOBJECT_CLIPBOARD";
}
constexpr std::string_view GetRegulacijaClipboardFormat() {
    return "RUVI_REGULACIJAOBJECT_CLIPBOARD";
}
constexpr std::string_view GetKanalClipboardFormat() {
    return "RUVI_KANALOBJECT_CLIPBOARD";
}

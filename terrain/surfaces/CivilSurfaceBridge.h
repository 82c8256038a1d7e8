#pragma once

#include "platform/os/System.h"

#include <string>
#include <string_view>
#include <vector>

// What a bridge module exports, one for each release of the host. Texts are UTF-8 and good for the call.
struct CivBridge {
    using IsCivilTerrainLoaded = bool();
    using IsSurfaceLoaded = bool(const char* surface);
    // Hands over the name of every surface of the current drawing.
    using GetSurfaces = void(void (*take)(void* context, const char* surface), void* context);
    // False, with z untouched, where the surface has no height.
    using GetZ_Surf = bool(const char* surface, double x, double y, double* z);
};

// The surfaces of the host's civil-engineering edition. Without a bridge module there are none.
class c_CivSurfaceInterface {
public:
    // False when a module is loaded already, and when this one is missing or lacks an entry.
    bool Load(std::string_view path);
    // False when none was loaded.
    bool Unload();

    bool IsCivilTerrainAvailable() const { return m_isLoaded != nullptr; }
    // Appends their names.
    void GetSurfaces(std::vector<std::string>& names) const;
    bool GetZ_Surf(std::string_view surface, double x, double y, double& z) const;

private:
    std::unique_ptr<LoadedModule> m_module;
    CivBridge::IsCivilTerrainLoaded* m_isLoaded = nullptr;
    CivBridge::GetZ_Surf* m_getZ = nullptr;
    CivBridge::GetSurfaces* m_getSurfaces = nullptr;
};

c_CivSurfaceInterface& GetCivSurfaceInterface();

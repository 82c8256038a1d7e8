/*
 * Loads a bridge module, looks up its entries by name and passes requests for surface names and
 * heights on to them. One object, made at the first call, serves the whole program.
 */
#include "terrain/surfaces/CivilSurfaceBridge.h"

c_CivSurfaceInterface& GetCivSurfaceInterface() {
    static c_CivSurfaceInterface interface;
    return interface;
}

bool c_CivSurfaceInterface::Load(std::string_view path) {
    std::string error;
    if (m_module || !(m_module = LoadedModule::Load(path, error))) return false;
    m_isLoaded = m_module->Entry<CivBridge::IsCivilTerrainLoaded>("IsCivilTerrainLoaded");
    m_getZ = m_module->Entry<CivBridge::GetZ_Surf>("GetZ_Surf");
    m_getSurfaces = m_module->Entry<CivBridge::GetSurfaces>("GetSurfaces");
    return m_isLoaded && m_getSurfaces && m_module->Entry<CivBridge::IsSurfaceLoaded>("IsSurfaceLoaded");
}

bool c_CivSurfaceInterface::Unload() {
    const bool wasLoaded = m_module != nullptr;
    *this = {};
    return wasLoaded;
}

void c_CivSurfaceInterface::GetSurfaces(std::vector<std::string>& names) const {
    // A plain function pointer can't capture, so the vector travels as the context.
    const auto take = [](void* context, const char* surface) {
        static_cast<std::vector<std::string>*>(context)->emplace_back(surface);
    };
    if (m_getSurfaces) m_getSurfaces(take, &names);
}

bool c_CivSurfaceInterface::GetZ_Surf(std::string_view surface, double x, double y, double& z) const {
    // A view needn't end in a zero, so the name is copied; the copy lives until the call returns.
    return m_getZ && m_getZ(std::string(surface).c_str(), x, y, &z);
}

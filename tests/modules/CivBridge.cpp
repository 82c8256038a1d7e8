// A bridge to a civil-engineering edition whose drawing has two surfaces: a slope above x = 0, and one
// without any data.
#include "terrain/surfaces/CivilSurfaceBridge.h"

#include <cstring>

extern "C" {
CivBridge::IsCivilTerrainLoaded IsCivilTerrainLoaded;
CivBridge::IsSurfaceLoaded IsSurfaceLoaded;
CivBridge::GetSurfaces GetSurfaces;
CivBridge::GetZ_Surf GetZ_Surf;
}

bool IsCivilTerrainLoaded() {
    return true;
}

bool IsSurfaceLoaded(const char* surface) {
    return std::strcmp(surface, "Pobočje") == 0;
}

void GetSurfaces(void (*take)(void* context, const char* surface), void* context) {
    take(context, "Pobočje");
    take(context, "EG");
}

bool GetZ_Surf(const char* surface, double x, double, double* z) {
    if (!IsSurfaceLoaded(surface) || x < 0) return false;
    *z = 100 + x / 10;
    return true;
}

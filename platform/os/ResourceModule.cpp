/*
 * Finds a language library's file and leaves the reading to the registered loader. The current
 * library is a plain pointer that owns nothing, so a module has to outlive its time as the current
 * one.
 */
#include "platform/os/ResourceModule.h"

#include "platform/os/Files.h"

#include <filesystem>
#include <utility>

namespace {
ResourceModuleLoader moduleLoader;
const ResourceModule* currentResources = nullptr;
}  // namespace

std::unique_ptr<ResourceModule> LoadResourceModule(std::string_view path) {
    // "texts.dll" becomes "texts.rcc" in the same folder.
    const std::string file =
        NativePath(std::filesystem::path(NativePath(path)).replace_extension(".rcc").string());
    return moduleLoader && FileExists(file) ? moduleLoader(file) : nullptr;
}

ResourceModuleLoader SetResourceModuleLoader(ResourceModuleLoader loader) {
    return std::exchange(moduleLoader, std::move(loader));
}

const ResourceModule* GetCurrentResources() {
    return currentResources;
}
void SetCurrentResources(const ResourceModule* module) {
    currentResources = module;
}

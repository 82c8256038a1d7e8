#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// A language library: the texts, dialogs, menus and pictures of one module in one language, each found by
// its kind and number or name.
class ResourceModule {
public:
    virtual ~ResourceModule() = default;

    // False, with `text` empty, when the library lacks the number.
    virtual bool LoadText(unsigned number, std::string& text) const = 0;

    // The content of a file of the library ("dialogs/214.ui", "bitmaps/BITMAP_INFO_POINT.png"); empty when
    // it lacks it.
    virtual std::string LoadFile(std::string_view name) const = 0;
};

// Null when there is no such library. Modules name it with the ending ".dll"; ours is ".rcc".
std::unique_ptr<ResourceModule> LoadResourceModule(std::string_view path);

// Who can read language libraries registers here, once. The loader before is given back, for tests.
using ResourceModuleLoader = std::function<std::unique_ptr<ResourceModule>(const std::string& path)>;
ResourceModuleLoader SetResourceModuleLoader(ResourceModuleLoader loader);

// The library from which texts and dialogs are taken at this moment; null at start. Code that runs with
// another one puts the former one back.
const ResourceModule* GetCurrentResources();
void SetCurrentResources(const ResourceModule* module);

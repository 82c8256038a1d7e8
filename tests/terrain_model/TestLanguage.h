/*
 * Puts made-up language libraries in place of the real ones, so that tests can recognise a terrain
 * text by its number. Each library is an empty-handed file in a temporary folder, and a loader set
 * here answers for it by the file's name alone. Loader and files have to stand before the language
 * is switched on, and the destructor takes these steps back in reverse.
 */
#pragma once

#include "terrain/application/TerrainResources.h"
#include "tests/TemporaryFolder.h"

#include <filesystem>
#include <fstream>

// Language libraries of the terrain that exist while this stands. Each text is its number behind the
// library's name, "TrResEng 278", and behind that the values that the program puts into it.
class TestLanguage {
public:
    explicit TestLanguage(std::initializer_list<std::string> libraries = {"TrRes"}) {
        // The loader that stood before is kept and handed back at the end, so that later tests
        // don't meet this one.
        m_loaderBefore = SetResourceModuleLoader([](const std::string& path) {
            return std::make_unique<Library>(std::filesystem::path(path).stem().string());
        });
        for (const std::string& library : libraries) Install(library);
        ZeminResources().SetFolder(m_folder.path());
        SetZeminLanguage(1);
    }
    ~TestLanguage() {
        SetZeminLanguage(0);
        ZeminResources().SetFolder("");
        SetResourceModuleLoader(std::move(m_loaderBefore));
    }

    void Install(const std::string& library) { std::ofstream(m_folder / (library + ".rcc")) << "texts"; }

private:
    struct Library : ResourceModule {
        explicit Library(std::string name) : name(std::move(name)) {}
        bool LoadText(unsigned number, std::string& text) const override {
            // These numbers get placeholders behind them: 129 gives "TrRes 129: %s %s %s %s",
            // while 110 gives just "TrRes 110".
            constexpr unsigned WithValues[] = {129, 130, 135,   136,   306,   307,   308,   309,  310,
                                               311, 313, 468,   471,   481,   483,   484,   487,  488,
                                               489, 494, 50003, 50005, 50014, 50021, 50022, 50023};
            const bool hasValues = (number >= 409 && number <= 420) ||
                                   std::count(std::begin(WithValues), std::end(WithValues), number) > 0;
            // Two texts hold keywords, which must be real words because command tests type them,
            // such as "nove" or "da".
            text = number == 103   ? "Nove Obstojece"
                   : number == 274 ? "Da Ne"
                                   : name + " " + std::to_string(number) + (hasValues ? ": %s %s %s %s" : "");
            return true;
        }
        std::string LoadFile(std::string_view) const override { return {}; }

        std::string name;
    };

    TemporaryFolder m_folder;
    ResourceModuleLoader m_loaderBefore;
};

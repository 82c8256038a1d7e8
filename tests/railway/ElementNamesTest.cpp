/*
 * Installs the element types of the system, of sections and of railways, and checks that each has
 * an English name that no other type shares.
 */
#include "railway/calc/RailwayTypes.h"
#include "tests/DesignLanguage.h"
#include "tests/TestHost.h"
#include "xsection/elements/ElementTypes.h"

#include <gtest/gtest.h>

#include <set>

// A new kind of line or quantity needs its name in resources/design/texts/names.en.ts.
TEST(ElementNames, AllThatTheSystemGivesAreShownInEnglish) {
    const DesignLanguage language;
    c_RuMnPrElemTipMap types;
    types.InstallDefaultTypes(nullptr);
    RegisterSectionTypes(types);
    RegisterRailwayTypes(types);
    c_RuMnPrElemTipIdArray ids;
    types.GetAllIds(ids);
    EXPECT_GT(ids.size(), 150u);
    std::set<std::string> names;
    for (const c_RuMnPrElemTipId& id : ids) {
        const c_RuMnPrElemTip& type = *types.FindById(id);
        // A name without a translation is shown as it is or as its last part, which this
        // comparison finds.
        EXPECT_FALSE(type.name.ends_with(type.ShownName())) << type.name;
        EXPECT_TRUE(names.insert(type.ShownName()).second) << type.name << " is called like another one";
    }

    // Adds names that aren't registered yet, so it may run only after the ids above were
    // collected.
    const auto shown = [&](const char* name) {
        return types.FindById(types.GetOrAddType(name, "", 0))->ShownName();
    };
    EXPECT_EQ(shown("AUTO_KOLICINA_Brezine levo"), "Slopes left");
    EXPECT_EQ(shown("SOSEDNJI_TIR_2"), "Neighbouring track 2");
    // The second area of a name on a line.
    EXPECT_EQ(shown("BETON\x1f"
                    "BREZINA_VKOP_HUMUS_LEVO, 2"),
              "BETON (Cut slope topsoil left, 2)");
    EXPECT_EQ(shown("ZID_2"), "ZID_2");  // the user's own
}

/*
 * Checks which language library supplies the texts when the requested one is not installed, and
 * what a running command sees after a change. The loaded text names its library, which reveals the
 * choice.
 */
#include "tests/terrain_model/TestLanguage.h"

#include <gtest/gtest.h>

TEST(ZeminResources, TakesAnotherLanguageWhenOneIsMissing) {
    const struct {
        std::initializer_list<std::string> installed;
        int language;
        std::string used;
    } cases[] = {
        {{"TrResEng", "TrResDeu"}, 4, "TrResDeu"},
        {{"TrResSrb", "TrResBiH", "TrResCz"}, 3, "TrResCz"},
        {{"TrResHr", "TrResBiH"}, 3, "TrResBiH"},
        {{"TrResHr", "TrResSrb"}, 3, "TrResHr"},
        {{}, 3, ""},
        {{"TrResEng"}, 9, "TrResEng"},
    };
    for (const auto& one : cases) {
        const TestLanguage languages(one.installed);
        // A failed change can leave the former language in use, so each case begins with the same
        // request.
        SetZeminLanguage(0);
        SetZeminLanguage(one.language);
        EXPECT_EQ(LoadZeminString(ZeminText::TreeRoot), one.used.empty() ? "" : one.used + " 284");
    }
}

TEST(ZeminResources, KeepsTheLanguageInUseWhenTheNextIsMissing) {
    const TestLanguage languages{"TrRes", "TrResEng"};
    SetZeminLanguage(3);
    int closed = 0;
    SetZeminLanguageListener([&] { ++closed; });
    const c_Zemin_ResourceOverride resources;
    EXPECT_EQ(SetZeminLanguage(4), GetZeminResourceHandle());
    EXPECT_EQ(LoadZeminString(ZeminText::TreeRoot), "TrResEng 284");
    SetZeminLanguage(1);
    EXPECT_EQ(GetCurrentResources(), GetZeminResourceHandle()) << "a command goes on with the new texts";
    // Both calls since the listener was set count, including the one that found no library.
    EXPECT_EQ(closed, 2);
    // The listener refers to a local variable and must be removed before that goes out of scope.
    SetZeminLanguageListener({});
}

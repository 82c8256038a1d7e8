/*
 * Checks that a pointer's callback runs when the object it holds goes, and not when another does.
 */
#include "design/objects/DesignObjectPointer.h"

#include "tests/TestDesign.h"

#include <gtest/gtest.h>

TEST(DesignObjectPointer, TellsOnlyTheHoldersOfWhatGoesWhoMayDestroyThemselves) {
    TestDesign design;
    int told = 0;
    DesignObjectPointer other([&] { told += 10; });
    other.Set(&design.AddObject("Druga"));
    std::unique_ptr<DesignObjectPointer> window;
    window = std::make_unique<DesignObjectPointer>([&] {
        // This destroys the pointer whose callback is running, so the callback itself must stay
        // alive until it returns.
        window.reset();
        ++told;
    });
    window->Set(&design.Object());

    design.RootFolder().RemoveObject(&design.Object());
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(other.Get());
    DeleteCurrentWorkspace();
    EXPECT_EQ(told, 11);
    EXPECT_FALSE(other.Get());
}

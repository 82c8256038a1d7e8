/*
 * Checks that running a palette action refreshes the drawing's display after the action itself has
 * finished.
 */
#include "host/ui/PaletteActions.h"

#include "model/application/DesignResources.h"
#include "platform/editor/view/View.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

struct CountingDisplay : DrawingDisplay {
    CountingDisplay() { SetDisplay(this); }
    ~CountingDisplay() override { SetDisplay(nullptr); }
    void update() override { ++updates; }

    int updates = 0;
};

TEST(PaletteActions, WhatAnActionDrewShowsWithoutAMoveOfTheMouse) {
    const TestHost host;
    CountingDisplay display;
    // The action sets the count back to 0, so updates made before it ends don't count.
    PaletteActions(RuviResources()).Run([&] { display.updates = 0; });
    EXPECT_GT(display.updates, 0);
}

}  // namespace

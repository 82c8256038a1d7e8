/*
 * Checks that the current view's box takes its width from the window's shape: height 80 at 1600 by
 * 800 gives 160.
 */
#include "host/drawing/CurrentView.h"

#include "platform/editor/view/View.h"

#include <gtest/gtest.h>

TEST(CurrentView, IsAsWideAsTheWindowShowsIt) {
    const ViewState before = GetView();
    ASSERT_TRUE(SetView({{100, 50}, 80, 1600, 800}));
    AcGeBoundBlock2d box;
    GetCurrentViewExtents(box);
    EXPECT_EQ(box.minPoint(), AcGePoint2d(20, 10));
    EXPECT_EQ(box.maxPoint(), AcGePoint2d(180, 90));
    SetView(before);
}

#pragma once

#include "platform/window/HostWindow.h"

#include <gtest/gtest.h>

// Gives the test program that includes this the host's window, palettes and dialogs, on a screen in memory.
class TestWindow : public testing::Environment {
public:
    void SetUp() override { ASSERT_TRUE(StartWindowLayer(m_arguments, m_values, true)); }
    void TearDown() override { StopWindowLayer(); }

private:
    int m_arguments = 1;
    char m_program[6] = "tests";
    char* m_values[2] = {m_program, nullptr};
};
inline const testing::Environment* const theTestWindow = testing::AddGlobalTestEnvironment(new TestWindow);

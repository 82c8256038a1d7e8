#pragma once

#include "platform/window/HostWindow.h"

#include <gtest/gtest.h>

#include <QString>

#include <cstdio>

// Gives the test program that includes this the host's window, palettes and dialogs, on a screen in memory.
class TestWindow : public testing::Environment {
public:
    void SetUp() override {
        // That screen tells of all that it can't do.
        qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& text) {
            if (!text.startsWith("This plugin does not support"))
                std::fprintf(stderr, "%s\n", qPrintable(text));
        });
        ASSERT_TRUE(StartWindowLayer(m_arguments, m_values, true));
    }
    void TearDown() override { StopWindowLayer(); }

private:
    int m_arguments = 1;
    char m_program[6] = "tests";
    char* m_values[2] = {m_program, nullptr};
};
inline const testing::Environment* const theTestWindow = testing::AddGlobalTestEnvironment(new TestWindow);

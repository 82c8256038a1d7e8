#pragma once

#include "platform/window/scripts/ScriptDriver.h"
#include "tests/TestHost.h"
#include "tests/TestWindow.h"

#include <source_location>

// Looks at a dialog or palette between the lines that work it:
//
//     host.Play(dialog, "@set speed 0", "@refused ok", HasFocus("speed"), "@set speed 80", "@ok");

inline UserInput Look(std::function<void()> expectations, const std::source_location& place) {
    return [=] {
        const testing::ScopedTrace trace(place.file_name(), int(place.line()), "");
        expectations();
    };
}

// The text is what "@print" prints.
inline UserInput Shows(std::string control, std::string text,
                       const std::source_location& place = std::source_location::current()) {
    return Look([=] { EXPECT_EQ(ShownBy(control), text) << control; }, place);
}

// False for a control that is disabled or hidden.
inline UserInput CanUse(std::string control, bool can,
                        const std::source_location& place = std::source_location::current()) {
    return Look([=] { EXPECT_EQ(IsUsable(control), can) << control; }, place);
}

inline UserInput HasFocus(std::string control,
                          const std::source_location& place = std::source_location::current()) {
    return Look([=] { EXPECT_EQ(FocusedControl(), control); }, place);
}

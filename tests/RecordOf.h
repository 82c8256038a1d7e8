#pragma once

#include "platform/os/Record.h"

#include <gtest/gtest.h>

// The bytes that an object saves, or writes where that is its word for it.
std::string RecordOf(const auto& object) {
    RecordWriter out;
    if constexpr (requires { object.Save(out); })
        EXPECT_TRUE(object.Save(out));
    else
        object.Write(out);
    return out.Take();
}

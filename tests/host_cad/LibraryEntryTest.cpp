/*
 * Sends the plug-in's entry point the messages for loading and unloading and watches the command
 * "vc" come and go. Repeated messages, or unloading before loading, must do no harm and print
 * nothing.
 */
#include "host/commands/LibraryEntry.h"

#include "platform/database/objects/RxClass.h"
#include "platform/editor/commands/Commands.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

bool HasCommand() {
    return FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")->find("vc") != nullptr;
}

TEST(Pylon, StartsAndStopsOnce) {
    TestHost host;
    EXPECT_EQ(PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr), AcRx::kRetOK);
    PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
    PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
    PylonEntryPoint(AcRx::kLoadDwgMsg, nullptr);
    EXPECT_TRUE(HasCommand());
    PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr);
    PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr);
    EXPECT_FALSE(HasCommand());
    EXPECT_EQ(host.Output(), "");
}

// A class name that is already taken makes the start fail with a message naming that class. The
// failed start leaves neither commands nor classes behind, so a later one succeeds once the other
// class is gone.
TEST(Pylon, RefusesToStartBesideAModuleWithTheSameClasses) {
    TestHost host;
    AcRxClass description;
    description.name = "c_TagProjectAcDbObject";
    const AcRxClass* const other = GetClassDictionary().add(description, "AcDbObject");
    EXPECT_EQ(PylonEntryPoint(AcRx::kInitAppMsg, nullptr), AcRx::kRetError);
    EXPECT_NE(host.Output().find(description.name), std::string::npos);
    EXPECT_FALSE(HasCommand());
    EXPECT_EQ(GetClassDictionary().at("Ruvi_AcListObjects"), nullptr);

    GetClassDictionary().remove(other);
    EXPECT_EQ(PylonEntryPoint(AcRx::kInitAppMsg, nullptr), AcRx::kRetOK);
    PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr);
}

}  // namespace

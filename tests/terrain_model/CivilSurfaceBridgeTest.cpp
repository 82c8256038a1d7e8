/*
 * Loads, questions and unloads a bridge module that lies beside the test program, and checks that
 * surfaces are there in between and neither before nor after.
 */
#include "terrain/surfaces/CivilSurfaceBridge.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(CivSurfaceInterface, HasSurfacesOnlyWhileABridgeIsLoaded) {
    const std::filesystem::path program =
        ModuleFileOf(reinterpret_cast<const void*>(&GetCivSurfaceInterface));
    c_CivSurfaceInterface civil;
    std::vector<std::string> names;
    double z = 7;
    const auto expectNone = [&] {
        EXPECT_FALSE(civil.IsCivilTerrainAvailable());
        civil.GetSurfaces(names);
        EXPECT_TRUE(names.empty());
        EXPECT_FALSE(civil.GetZ_Surf("Pobočje", 50, 0, z));
    };
    EXPECT_FALSE(civil.Load((program.parent_path() / "CivBridge_missing.arx").string()));
    expectNone();
    EXPECT_FALSE(civil.Unload());

    const std::string bridge = program.parent_path() / "CivBridge.arx";
    ASSERT_TRUE(civil.Load(bridge));
    EXPECT_FALSE(civil.Load(bridge));
    EXPECT_TRUE(civil.IsCivilTerrainAvailable());
    civil.GetSurfaces(names);
    EXPECT_EQ(names, (std::vector<std::string>{"Pobočje", "EG"}));
    // "EG" is listed but gives no height at (50, 0), and the refusal must leave the 7 in z alone.
    EXPECT_FALSE(civil.GetZ_Surf("EG", 50, 0, z));
    EXPECT_EQ(z, 7);
    EXPECT_TRUE(civil.GetZ_Surf("Pobočje", 50, 0, z));
    EXPECT_EQ(z, 105);

    EXPECT_TRUE(civil.Unload());
    // Emptied by hand, so that expectNone sees what GetSurfaces adds and not the two names from
    // before.
    names.clear();
    expectNone();
}

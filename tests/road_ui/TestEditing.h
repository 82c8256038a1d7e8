/*
 * Provides the base fixture for tests that edit a road with scripted commands. Run feeds inputs to
 * a command on the fixture's road, and the helpers then check what was printed or where an
 * alignment's apexes lie. The checks return assertion results, so a failure explains itself in the
 * calling test.
 */
#pragma once

#include "alignment/curves/Apex.h"
#include "alignment/undo/UndoManager.h"
#include "road/ui/editors/EditorCommands.h"
#include "tests/TestDialogs.h"
#include "tests/TestRoad.h"
#include "tests/alignment/TestAlignments.h"

// A road, and a user who edits it.
class Editing : public testing::Test {
protected:
    static constexpr const char* Esc = TestHost::Esc;

    c_RuRdRoadObject& Road() const { return site.Road(); }
    c_RuMnAlignment& Axis() const { return Road().GetOs(); }

    // Runs the body of a command on the road.
    void Run(const std::function<void(c_RuRdRoadObject&)>& command, std::deque<UserInput> inputs) {
        const auto body = [&] {
            // Lives as long as the command runs, so the override covers the command and ends with
            // it.
            const c_Ruvi_ResourceOverride resources;
            command(Road());
        };
        site.Ask(body, std::move(inputs));
    }

    // Where the profile shows a station and a height.
    AcGePoint3d InProfile(double stac, double height) const {
        // Asked for on each call, so the place is right even after the profile's transform has
        // changed.
        c_Transform2d profile{};
        Road().GetVpTransform(profile);
        return {profile.GetX(stac), profile.GetY(height), 0};
    }

    testing::AssertionResult Printed(std::string_view text) const {
        if (site.Output().find(text) != std::string::npos) return testing::AssertionSuccess();
        return testing::AssertionFailure() << site.Output();
    }

    static testing::AssertionResult HasApexes(const c_RuMnAlignment& alignment,
                                              const std::vector<c_Point2d>& apexes, double tolerance = 1e-3) {
        // The counts are compared first, which makes each index below valid in both lists.
        if (alignment.GetCount() != int(apexes.size()))
            return testing::AssertionFailure() << alignment.GetCount() << " apexes";
        for (std::size_t i = 0; i < apexes.size(); ++i)
            if (auto there = IsAt(*ApexOf(alignment.GetKrivinaAt(i)), apexes[i], tolerance); !there)
                return there << " at apex " << i;
        return testing::AssertionSuccess();
    }

    // As a member of the base, it is built before and destroyed after the members of derived
    // fixtures, so these may hold references to its road.
    TestRoad site;
};

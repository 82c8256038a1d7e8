#pragma once

#include "platform/editor/input/PointMonitor.h"

// While it stands, the host finds and marks the entity under the cursor at every prompt.
class c_RuMnPointMonitor : public AcEdInputPointMonitor {
public:
    c_RuMnPointMonitor() {
        GetInputPointManager().addPointMonitor(this);
        GetInputPointManager().turnOnForcedPick();
    }
    ~c_RuMnPointMonitor() override {
        GetInputPointManager().turnOffForcedPick();
        GetInputPointManager().removePointMonitor(this);
    }
    c_RuMnPointMonitor(const c_RuMnPointMonitor&) = delete;
    c_RuMnPointMonitor& operator=(const c_RuMnPointMonitor&) = delete;
};

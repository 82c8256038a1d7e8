#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <vector>

// Hears where the cursor is while a prompt waits.
class AcEdInputPointMonitor {
public:
    virtual ~AcEdInputPointMonitor() = default;
    // The entity under the cursor is null unless picking is forced.
    virtual void monitorInputPoint(const AcGePoint3d& /*point*/, const AcDbObjectId& /*entity*/) {}
};

class AcEdInputPointManager {
public:
    // A monitor stays its owner's, who removes it before it goes.
    void addPointMonitor(AcEdInputPointMonitor* monitor) { m_monitors.push_back(monitor); }
    void removePointMonitor(AcEdInputPointMonitor* monitor) { std::erase(m_monitors, monitor); }

    // While it is on, the entity under the cursor is looked for and marked at every prompt. The calls nest.
    void turnOnForcedPick() { ++m_forcedPicks; }
    void turnOffForcedPick() { m_forcedPicks -= m_forcedPicks > 0; }
    bool isPickForced() const { return m_forcedPicks > 0; }

    // For the window.
    void tellMonitors(const AcGePoint3d& point, const AcDbObjectId& entity) const {
        for (AcEdInputPointMonitor* monitor : m_monitors) monitor->monitorInputPoint(point, entity);
    }

private:
    std::vector<AcEdInputPointMonitor*> m_monitors;
    int m_forcedPicks = 0;
};

// One for the host, which shows one drawing at a time.
AcEdInputPointManager& GetInputPointManager();

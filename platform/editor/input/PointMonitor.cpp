/*
 * Creates the host's one point manager when first asked for.
 */
#include "platform/editor/input/PointMonitor.h"

AcEdInputPointManager& GetInputPointManager() {
    static AcEdInputPointManager manager;
    return manager;
}

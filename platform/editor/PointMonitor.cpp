/*
 * Hands out one point manager, built at the first call.
 */
#include "platform/editor/PointMonitor.h"

AcEdInputPointManager& GetInputPointManager() {
    static AcEdInputPointManager manager;
    return manager;
}

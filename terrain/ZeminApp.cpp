/*
 * Holds one terrain application, whose open project the callers of GetZeminApp share.
 */
#include "terrain/ZeminApp.h"

c_ZeminApp* GetZeminApp() {
    static c_ZeminApp app;
    return &app;
}

#pragma once

// Adds the commands that edit cross sections to the group "RUVI". They go with that group.
void RegisterPpCommands();

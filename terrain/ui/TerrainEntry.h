#pragma once

// Starts and stops the terrain application in the host. The plug-in hands over every message of the host,
// with the address of something in its own file, by which the terrain finds its folder: language libraries
// lie there. Without commands it can be used by other modules alone. Always gives 0.
int ZeminAppEntryPoint(const void* module, int message, void* packet, bool withCommands);

#pragma once

// Starts and stops this library in the host: the classes of what it stores in drawings, and its commands. The
// plug-in hands every message of the host over, before any other module at the start and after all others at
// the end. Gives the host's answer: an error, with a message to the user, when another module already uses
// the name of one of the classes; nothing is started then. A module that starts it without commands stops it
// so.
int PylonEntryPoint(int message, void* packet, bool withCommands = true);

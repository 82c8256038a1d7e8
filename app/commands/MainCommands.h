#pragma once

// The command group "RUVI". The commands that edit cross sections join it, and go with it.
void RegisterRuviCommands();
void RemoveRuviCommandGroup();

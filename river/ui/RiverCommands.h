#pragma once

// The command group "RURG": a regulation's banks, and its exchange with HEC-RAS.
void RegisterRgCommands();
void RemoveRgCommands();

#pragma once

// Starts and stops the design module in the host, after the terrain application has started and before it
// stops. `module` is the address of something in the plug-in's file, beside which the language libraries lie.
// Always gives 0.
int RuviEntryPoint(const void* module, int message, void* packet);

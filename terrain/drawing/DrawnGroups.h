#pragma once

class c_RuTrSkupNizov;

// Whether the drawing shows a group of strings of the open terrain project.
bool IsDrawn(const c_RuTrSkupNizov& group);

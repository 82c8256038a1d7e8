#pragma once

class c_RuTrSkupNizov;
class c_RuTrSkupTock;

// Whether the drawing shows a group of strings, or of points, of the open terrain project.
bool IsDrawn(const c_RuTrSkupNizov& group);
bool IsDrawn(const c_RuTrSkupTock& group);

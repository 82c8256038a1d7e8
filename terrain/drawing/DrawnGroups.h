#pragma once

class c_RuTrPovrsina;
class c_RuTrSkupNizov;

// Whether the drawing shows a group of strings of the open terrain project.
bool IsDrawn(const c_RuTrSkupNizov& group);
// Draws all anew that the drawing still shows of a surface of the open terrain project: the points and
// strings of its groups, and its triangles.
void DrawAnew(c_RuTrPovrsina& surface);

#pragma once

#include <functional>

class c_RuMnPrElement;
struct c_Transform2d;

// What a command shows only while it asks: point markers, or the shape of an element that is being made. A
// drawing has one such picture, so each of these replaces what was shown before.

void DrawTemporarily(const std::function<void()>& draw);
// As it was last calculated.
void DrawTemporarily(const c_RuMnPrElement& element, const c_Transform2d& view);
void EraseTemporaryDrawing();

// Erases the picture on every way out of a routine.
class TemporaryDrawingScope {
public:
    TemporaryDrawingScope() = default;
    ~TemporaryDrawingScope() { EraseTemporaryDrawing(); }
    TemporaryDrawingScope(const TemporaryDrawingScope&) = delete;
    TemporaryDrawingScope& operator=(const TemporaryDrawingScope&) = delete;
};

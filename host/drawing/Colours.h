#pragma once

// The numbers of the host's standard colours.
namespace Colour {
enum : int {
    Red = 1,
    Yellow = 2,
    Green = 3,
    Cyan = 4,
    Blue = 5,
    Magenta = 6,
    White = 7,
    Grey = 8,
    LightGrey = 9
};
}

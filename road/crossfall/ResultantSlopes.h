#pragma once

#include <vector>

// How steeply the asphalt falls where grade and cross-fall act together, in the middle of one of its strips.
struct c_RuRdRezultirajociNaklonTocka {
    double x = 0;
    double y = 0;
    double slope = 0;          // percent
    double direction = 0;      // in which the water runs: radians counter-clockwise from that of the axis
    double axisDirection = 0;  // radians counter-clockwise from the x axis
};

class c_RuRdRezultirajociNaklonSeznam : public std::vector<c_RuRdRezultirajociNaklonTocka> {
public:
    void RemoveAll() { *this = {}; }
};

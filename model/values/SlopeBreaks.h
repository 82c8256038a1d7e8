#pragma once

#include <vector>

class RecordReader;
class RecordWriter;

// One step of a broken cut or fill slope: a stretch of slope and the berm behind it. Metres.
struct c_RuRdLomiBrezine {
    double height = 0;  // 0: no slope, only a berm
    double slopeDx = 1;
    double slopeDy = 0;
    double bermWidth = 0;  // 0: no berm
    double bermDx = 0;
    double bermDy = 0;

    bool operator==(const c_RuRdLomiBrezine&) const = default;
};

// The steps from the edge of the road outwards.
class c_RuRdLomiBrezineList : public std::vector<c_RuRdLomiBrezine> {
public:
    using vector::vector;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

#pragma once

#include "platform/geometry/Points.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// One item of extended data: a group code and its value. 1001 is the name of an application, under which
// the items after it belong; 1000 a text, 1005 a handle as text, 1010 a point, 1040 a real, 1070 a 16-bit
// and 1071 a 32-bit integer.
struct ResultItem {
    int code = 0;
    std::variant<std::int32_t, double, std::string, AcGePoint3d> value;

    // The value, or 0 and the empty text when the item is of another kind.
    std::int32_t integer() const;
    double real() const;
    std::string_view text() const;

    bool operator==(const ResultItem&) const = default;
};

// A list of such items in order. An empty one stands for "no extended data" wherever it may be missing.
class ResultBuffer : public std::vector<ResultItem> {
public:
    using std::vector<ResultItem>::vector;

    ResultBuffer& add(int code, std::int32_t value) { return push_back({code, value}), *this; }
    ResultBuffer& add(int code, double value) { return push_back({code, value}), *this; }
    ResultBuffer& add(int code, std::string_view value) {
        return push_back({code, std::string(value)}), *this;
    }
    ResultBuffer& add(int code, const char* value) { return add(code, std::string_view(value)); }
    ResultBuffer& add(int code, const AcGePoint3d& value) { return push_back({code, value}), *this; }
};

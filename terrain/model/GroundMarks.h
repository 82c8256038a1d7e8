#pragma once

#include <string_view>

struct c_RuTrTocka;

// Some names say that a point was measured on something that stands on the ground, such as a rail. Who knows
// such names keeps one of these: as long as it stands, these points are no ground, and shape no surface
// unless they are vertices of its break lines.
class GroundMarks {
public:
    using KnowsName = bool (*)(std::string_view name);

    explicit GroundMarks(KnowsName knows);
    ~GroundMarks();
    GroundMarks(const GroundMarks&) = delete;
    GroundMarks& operator=(const GroundMarks&) = delete;

private:
    KnowsName m_knows;
};

bool IsGroundMark(std::string_view name);
bool IsGroundMark(const c_RuTrTocka& tocka);

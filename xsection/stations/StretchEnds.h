#pragma once

class c_RuMnAlignment;

// A section of a kind whose design object has other values on some stretches of the axis. A section holds
// those up to the next one, so where a stretch begins or ends, one has to stand.
class SectionWithStretches {
public:
    virtual bool IsEndOfStretch(double stac) const = 0;

protected:
    ~SectionWithStretches() = default;
};

// Whether a grade line, whose points are stations and heights, begins or ends there. No section beyond has
// its height, so one has to stand there, too.
bool BeginsOrEndsAt(const c_RuMnAlignment& gradeLine, double stac);

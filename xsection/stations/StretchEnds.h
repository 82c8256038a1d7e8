#pragma once

// A section of a kind whose design object has other values on some stretches of the axis. A section holds
// those up to the next one, so where a stretch begins or ends, one has to stand.
class SectionWithStretches {
public:
    virtual bool IsEndOfStretch(double stac) const = 0;

protected:
    ~SectionWithStretches() = default;
};

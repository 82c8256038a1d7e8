#pragma once

#include <optional>
#include <vector>

class c_RuMnPrProfilDef;
class c_RuMnPrProfilDefSeznam;

// What the user can measure out for a single section, such as the cant of a railway's track. None stands for
// what the design object says there. All sections of a kind have as many, in the same order.
using OwnMeasures = std::vector<std::optional<double>>;

// A section of a kind that has such.
class MeasuredSection {
public:
    virtual OwnMeasures GetOwnMeasures() const = 0;
    // For a new section: nothing counts as changed by it.
    virtual void TakeOwnMeasures(const OwnMeasures& measures) = 0;
    // What the design object says at a station in place of each.
    virtual std::vector<double> GetPlannedMeasuresAt(double stac) const = 0;
    // Whether it has one that only a curve gives a reason for.
    virtual bool HasMeasureOfCurve() const = 0;
    // By how much a measure moves what is built there from the axis, in metres and positive to the right.
    virtual double GetOffsetFromAxis() const = 0;

protected:
    ~MeasuredSection() = default;
};

// Empty for a section of a kind that has none.
OwnMeasures MeasuresOf(const c_RuMnPrProfilDef& section);
// Those that both have, at a station between the two.
OwnMeasures MeasuresBetween(const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after, double stac);
// What the list's section at the station has, or a new one there would get. Empty where it would get nothing.
OwnMeasures MeasuresAt(const c_RuMnPrProfilDefSeznam& sections, double stac);

#pragma once

#include "host/geometry/Line2d.h"
#include "road/ui/curves/ApexConditions.h"

#include <variant>

class c_RuMnKrivVertKaskada;

// What is calculated of a cascade, besides moving it along an ApexPath, which keeps its step.
enum class StepChange {
    KeepGrades,  // it slides between the two straights that it joins
    FirstFromGrade,
    SecondFromGrade,
};

// Each is none while it isn't known.
struct CascadeValues {
    std::optional<double> station;
    std::optional<double> firstHeight;
    std::optional<double> secondHeight;
};

// A cascade as it stands in its grade line. It finds the values with which a condition holds; points are
// (station, height), grades percent.
class CascadeConditions {
public:
    using Way = std::variant<ApexPath, StepChange>;

    // Conditions that only a cascade has.
    static constexpr DataType FirstHeight{120};
    static constexpr DataType SecondHeight{121};

    explicit CascadeConditions(const c_RuMnKrivVertKaskada& cascade);

    // Where the straight before it begins, and the one after it ends. None without that neighbour.
    std::optional<c_Point2d> GetStartBefore() const;
    std::optional<c_Point2d> GetEndAfter() const;

    // Those that can be asked for.
    c_DataDescArray On(const Way& way) const;
    // Changes the values that the way concerns. Where there is no answer they stay, but KeepGrades takes away
    // those that it can't find.
    void Solve(const Way& way, DataType condition, double value, CascadeValues& values) const;

private:
    void MoveAlong(ApexPath path, DataType condition, double value, CascadeValues& values) const;
    void Slide(DataType condition, double value, CascadeValues& values) const;

    double m_step;  // from the first height up to the second
    // Without the step: what lies behind it is as much lower. None while the cascade has no station.
    std::optional<ApexConditions> m_apexes;
    std::optional<c_Line2d> m_before;
    std::optional<c_Line2d> m_after;
};

/*
 * Works out the station and two heights of a step in the grade line from one wanted condition. An
 * ApexPath moves the step with its height difference kept, by treating it as a plain apex; a
 * StepChange slides it between its fixed straights or sets one height from a grade. On lists what
 * can be asked for, and Solve ignores everything else. Results go into the caller's values, where
 * fields that a way doesn't concern stay as they were.
 */
#include "road/ui/curves/CascadeConditions.h"

#include "alignment/curves/Apex.h"
#include "alignment/curves/Cascade.h"

namespace {

// A straight that rises less than this is level, and one that is shorter is upright. Metres.
constexpr double Tolerance = 1e-5;

// Also reaches beyond the ends of the line: through (0, 10) and (100, 12), station 150 gives 13.
std::optional<double> HeightOn(const c_Line2d& line, double station) {
    const double run = line.p2.x - line.p1.x;
    if (std::abs(run) < Tolerance) return {};
    return line.p1.y + (station - line.p1.x) * (line.p2.y - line.p1.y) / run;
}

std::optional<double> StationOn(const c_Line2d& line, double height) {
    // Station and height change places, so the same formula serves, and a level line, which has no
    // single station for a height, gives none.
    return HeightOn({{line.p1.y, line.p1.x}, {line.p2.y, line.p2.x}}, height);
}

// The point may lie on either side: behind the step the difference of stations is negative, so 3
// percent from (400, 60) gives 57 at 300.
double HeightByGrade(const c_Point2d& from, double percent, double station) {
    return from.y + (station - from.x) * percent / 100;
}

// Where the grade line passes a neighbour: a step has one height towards each side.
std::optional<c_Point2d> PointOf(const c_RuMnKrivina* neighbour,
                                 double (c_RuMnKrivVertKaskada::*height)() const) {
    std::optional<c_Point2d> point = ApexOf(neighbour);
    const auto* const step = dynamic_cast<const c_RuMnKrivVertKaskada*>(neighbour);
    // The caller picks the height on the side facing this step: the second of a step before it,
    // the first of one after it.
    if (point && step) point->y = (step->*height)();
    return point;
}

}  // namespace

CascadeConditions::CascadeConditions(const c_RuMnKrivVertKaskada& cascade)
    : m_step(cascade.GetVisina2() - cascade.GetVisina1()), m_before(cascade.GetStraightBefore()) {
    // The straight behind this step is stored as the one before its successor.
    if (const c_RuMnKrivina* next = cascade.GetNext()) m_after = next->GetStraightBefore();
    const std::optional<c_Point2d> apex = ApexOf(&cascade);
    // Without an apex m_apexes stays empty, so On offers nothing and Solve changes nothing.
    if (!apex) return;
    m_apexes = {PointOf(cascade.GetPrev(), &c_RuMnKrivVertKaskada::GetVisina2),
                {apex->x, cascade.GetVisina1()},
                PointOf(cascade.GetNext(), &c_RuMnKrivVertKaskada::GetVisina1)};
    // Lowers the next point by the step, which closes the gap. With heights 50 and 52 and a next
    // point at 60, the apex is 50 and the next 58: the rise of 8 and so the grade are unchanged.
    if (m_apexes->next) m_apexes->next->y -= m_step;
}

std::optional<c_Point2d> CascadeConditions::GetStartBefore() const {
    return m_before ? std::optional(m_before->p1) : std::nullopt;
}

std::optional<c_Point2d> CascadeConditions::GetEndAfter() const {
    return m_after ? std::optional(m_after->p2) : std::nullopt;
}

c_DataDescArray CascadeConditions::On(const Way& way) const {
    c_DataDescArray conditions;
    if (!m_apexes) return conditions;
    if (const auto* path = std::get_if<ApexPath>(&way)) return m_apexes->On(*path);
    const StepChange change = std::get<StepChange>(way);
    if (change == StepChange::KeepGrades) conditions.assign({DataType::Station, FirstHeight, SecondHeight});
    if (change == StepChange::FirstFromGrade && m_before) conditions.push_back(DataType::GradeBefore);
    if (change == StepChange::SecondFromGrade && m_after) conditions.push_back(DataType::GradeAfter);
    return conditions;
}

void CascadeConditions::Solve(const Way& way, DataType condition, double value, CascadeValues& values) const {
    // Besides refusing what isn't offered, this guarantees that m_apexes and the straight used
    // below exist.
    if (std::ranges::count(On(way), condition) == 0) return;
    if (const auto* path = std::get_if<ApexPath>(&way)) return MoveAlong(*path, condition, value, values);
    const StepChange change = std::get<StepChange>(way);
    if (change == StepChange::KeepGrades) return Slide(condition, value, values);

    // The station stays, and one height follows from the grade; the other is not touched.
    const double station = m_apexes->apex.x;
    values.station = station;
    if (change == StepChange::FirstFromGrade) {
        values.firstHeight = HeightByGrade(m_before->p1, value, station);
    } else {
        values.secondHeight = HeightByGrade(m_after->p2, value, station);
    }
}

void CascadeConditions::MoveAlong(ApexPath path, DataType condition, double value,
                                  CascadeValues& values) const {
    // The straight behind the step passes it at the second height.
    if (path == ApexPath::AlongNext && condition == DataType::GradeLineHeight) value -= m_step;
    // Solved in terms of the first height. With a step of 2, a wanted second height of 52 on the
    // next straight is sought as 50 and comes back as 52 below.
    const std::optional<c_Point2d> apex = m_apexes->Solve(path, condition, value);
    if (!apex) return;
    // What the path holds fast is not written, so rounding in the crossing can't shift it.
    if (path != ApexPath::KeepStation) values.station = apex->x;
    if (path == ApexPath::KeepHeight) return;
    values.firstHeight = apex->y;
    values.secondHeight = apex->y + m_step;
}

// Moves the step along its two straights, both of which keep their grades. Needs both; otherwise
// the values stay.
void CascadeConditions::Slide(DataType condition, double value, CascadeValues& values) const {
    if (!m_before || !m_after) return;
    const bool isFirst = condition == FirstHeight;
    // A height is looked up on its own straight, the first on the one before and the second on the
    // one behind. The other height then follows from the station found.
    values.station =
        condition == DataType::Station ? value : StationOn(isFirst ? *m_before : *m_after, value);
    if (values.station) {
        values.firstHeight = HeightOn(*m_before, *values.station);
        values.secondHeight = HeightOn(*m_after, *values.station);
    }
    // The typed height is kept exactly, not as recomputed from the station. If its straight is
    // level, no station was found, and the height is emptied to show that there is no solution.
    if (condition != DataType::Station)
        (isFirst ? values.firstHeight : values.secondHeight) =
            values.station ? std::optional(value) : std::nullopt;
}

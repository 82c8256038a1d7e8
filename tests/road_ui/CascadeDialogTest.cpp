/*
 * Checks the calculation and the dialog for a vertex where a drain's grade line steps from one
 * height to another. The fixture lays a ditch with such a step at its middle vertex.
 * CascadeConditions is called directly for the numbers, while Open and the profile editor feed
 * typed input to the dialog. Step gives the vertex as text, so that one comparison covers station
 * and both heights.
 */
#include "platform/os/Format.h"
#include "road/ui/curves/CascadeConditions.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/drainage/CascadeDialog.h"
#include "road/ui/editors/ProfileEditor.h"
#include "tests/TestDrains.h"
#include "tests/road_ui/TestEditing.h"

namespace {

// Down by 2 % to a step of 1 m at station 100, and on by 1 %.
class CascadeDialog : public Editing {
protected:
    CascadeDialog() {
        site.LayStraightRoad();
        drain =
            &AddDrain(Road(), Side::Left, DrainageKind::Ditch, {{0, 53, 53}, {100, 51, 50}, {200, 49, 49}});
    }

    c_RuMnKrivVertKaskada& Vertex(int index) const {
        // The cast to a reference throws if the vertex is of another kind, so a wrong fixture
        // can't go unnoticed.
        return dynamic_cast<c_RuMnKrivVertKaskada&>(*drain->GetNiveleta().GetKrivinaAt(index));
    }
    std::string Step() const {
        return FormatText("%.4lf %.4lf %.4lf", ApexOf(&Vertex(1))->x, Vertex(1).GetVisina1(),
                          Vertex(1).GetVisina2());
    }
    void Open(int index, std::deque<UserInput> inputs) {
        site.Ask([&] { OpenDlgRdOdvTeme(*drain, Vertex(index)); }, std::move(inputs));
    }

    c_RuRdOdvodnjaObject* drain;
};

TEST_F(CascadeDialog, CalculatesWhatEachWayConcerns) {
    using enum DataType;
    // The calculation starts from the vertex itself, at station 100 with 51 and 50, and not from
    // the fields. With -1 % before it, 53 falls to 52 at station 100, and the step of 1 m gives
    // 51. The station field keeps its 1, as this way doesn't concern it.
    const struct {
        CascadeConditions::Way way;
        DataType condition;
        double value;
        const char* result;  // of fields that held 1, 2 and 3
    } cases[] = {
        {ApexPath::KeepStation, GradeBefore, -1, "1 52 51"},
        {ApexPath::KeepStation, GradeAfter, 2, "1 48 47"},
        {ApexPath::KeepHeight, GradeBefore, -5, "40 2 3"},
        {ApexPath::KeepHeight, GradeBefore, 0, "1 2 3"},
        {ApexPath::AlongPrevious, Station, 40, "40 52.2 51.2"},
        {ApexPath::AlongNext, GradeLineHeight, 49.75, "125 50.75 49.75"},
        {StepChange::KeepGrades, Station, 50, "50 52 50.5"},
        {StepChange::KeepGrades, CascadeConditions::FirstHeight, 50.6, "120 50.6 49.8"},
        {StepChange::KeepGrades, CascadeConditions::SecondHeight, 50.2, "80 51.4 50.2"},
        {StepChange::FirstFromGrade, GradeBefore, -0.5, "100 52.5 3"},
        {StepChange::SecondFromGrade, GradeAfter, -0.5, "100 2 49.5"},
        {StepChange::SecondFromGrade, GradeBefore, -0.5, "1 2 3"},
    };
    // Fields still showing 1, 2 and 3 were left alone. A level line from 53 never comes to 51, for
    // example, so that case changes nothing.
    for (const auto& [way, condition, value, result] : cases) {
        CascadeValues values{1, 2, 3};
        CascadeConditions(Vertex(1)).Solve(way, condition, value, values);
        EXPECT_EQ(FormatText("%g %g %g", values.station.value(), values.firstHeight.value(),
                             values.secondHeight.value()),
                  result);
    }
}

TEST_F(CascadeDialog, ReckonsGradesFromTheSidesOfItsNeighbours) {
    ChangeCurve(Vertex(0), [&] { Vertex(0).SetVisini(55, 53, true); });
    ChangeCurve(Vertex(2), [&] { Vertex(2).SetVisini(49, 45, true); });
    CascadeValues values;
    // The grade before starts from the second height of the previous vertex, 53, and the grade
    // after ends at the first height of the next one, 49.
    CascadeConditions(Vertex(1)).Solve(ApexPath::KeepStation, DataType::GradeBefore, 1, values);
    EXPECT_NEAR(values.firstHeight.value(), 54, 1e-9);
    CascadeConditions(Vertex(1)).Solve(ApexPath::KeepStation, DataType::GradeAfter, 1, values);
    EXPECT_NEAR(values.secondHeight.value(), 48, 1e-9);
}

TEST_F(CascadeDialog, IsOpenedByTheEditorAndChangesTheStepInOneGo) {
    // Typed stations include the offset, so 1050 means 50 along the axis. There the old grades
    // give 52 and 50.5.
    Road().SetStacOffset(1000);
    const auto edit = [&](c_RuRdRoadObject&) { EditVpOdvodnja(*drain, drain->GetNiveleta()); };
    Run(edit, {InProfile(100, 51), "Numeric", "@set keepGrades on", "@set condition Station",
               "@set value 1050", "@press compute", Shows("firstHeight", "52.00000000"), "@ok", Esc});
    EXPECT_EQ(Step(), "50.0000 52.0000 50.5000");
    Run(edit, {"Undo", Esc});
    EXPECT_EQ(Step(), "100.0000 51.0000 50.0000");
}

TEST_F(CascadeDialog, RefusesWhatTheVertexCannotBe) {
    // The first vertex has no grade before it, so nothing is calculated and the condition gets the
    // focus.
    Open(0, {"@set firstFromGrade on", "@press compute", HasFocus("condition"), Shows("gradeBefore", ""),
             "@cancel"});
    // Station 250 lies beyond the next vertex at 200, and 50m isn't a number.
    Open(1, {"@set station 250", "@refused ok", HasFocus("station"), "@set station 90",
             "@set secondHeight 50m", "@refused ok", HasFocus("secondHeight"), "@cancel"});
    EXPECT_EQ(Step(), "100.0000 51.0000 50.0000");

    // A level straight has the height everywhere or nowhere.
    Open(1, {"@set firstHeight 53", "@ok"});
    // The straight before the step is level at 53 now and never reaches 52. The fields are
    // emptied, and OK is refused until they hold something.
    Open(1, {"@set keepGrades on", "@set condition Height 1", "@set value 52", "@press compute",
             Shows("station", ""), Shows("firstHeight", ""), "@refused ok", "@cancel"});
    EXPECT_FALSE(OpenDlgRdOdvTeme(Road(), *Road().GetNiveleta().GetFirstKrivina()));
}

}  // namespace

/*
 * Checks that undo gives an alignment back exactly, by comparing its whole record with the one
 * taken before the step. Two tests make long random sequences of edits on the axis and on the
 * grade line. The others follow single cases: grade breaks that moved with their axis, nested
 * groups, steps of a deleted alignment, and an element whose neighbour has gone. The undo manager
 * is one shared instance, so each test starts by clearing it.
 */
#include "alignment/curves/Cascade.h"
#include "alignment/undo/UndoManager.h"
#include "host/geometry/Line2d.h"
#include "tests/DesignLanguage.h"
#include "tests/alignment/TestAlignments.h"

#include <random>

namespace {

using enum AlignmentChange;

// The base class lays the axis before this constructor clears the undo steps, so a test can't undo
// past the finished axis. The generator keeps its default seed, and a failing sequence therefore
// comes again on the next run.
class CurveUndo : public RightAngleAxis {
protected:
    CurveUndo() { undo.Clear(); }

    // Makes random steps of one to three edits, and takes them back, some at once and the rest at the end.
    void ExpectEveryStateBack(c_RuMnAlignment& alignment, const std::function<void()>& edit) {
        // A stack of records, one from before each step still to be undone; the last belongs to
        // the step that Undo takes back next.
        std::vector<std::string> states;
        const auto takeBack = [&] {
            // A failed ASSERT leaves just this lambda and the record stays on the stack. The loops
            // ask HasFailure for that reason; without it the last one would never end.
            ASSERT_TRUE(undo.Undo());
            ASSERT_TRUE(RecordOf(alignment) == states.back()) << "step " << states.size();
            states.pop_back();
        };
        for (int step = 0; step < 40 && !HasFailure(); ++step) {
            states.push_back(RecordOf(alignment));
            const bool suspend = Below(4) == 0;
            undo.BeginGroup(UndoKind::Slok);
            if (suspend) alignment.BeginUpdate();
            // A step has to change something. An empty group leaves no undo step, and the records
            // would then no longer match the steps.
            for (int edits = 1 + Below(3); edits > 0; --edits) edit();
            if (suspend) alignment.EndUpdate();
            undo.EndGroup();
            if (Below(4) == 0) takeBack();
        }
        while (!states.empty() && !HasFailure()) takeBack();
        // Nothing is left over, so each group counted as one step however many edits it held.
        EXPECT_FALSE(undo.Undo());
    }

    // Gives 0 to limit - 1, so the limit must be at least 1. The edits below therefore never
    // remove the last element.
    int Below(int limit) { return std::uniform_int_distribution(0, limit - 1)(random); }
    double Between(double from, double to) { return std::uniform_real_distribution(from, to)(random); }

    c_RuUndoManager& undo = *c_RuUndoManager::GetInstance();
    std::mt19937 random;
};

TEST_F(CurveUndo, AnySequenceOfPlanEditsGivesTheAxisBack) {
    const auto point = [&] { return c_Point2d{Between(0, 2000), Between(0, 2000)}; };
    // Circles so near to each other that many lie within their neighbours.
    const auto arc = [&] {
        c_Arc2d made;
        made.Set({Between(990, 1010), Between(990, 1010)}, Between(200, 300), Between(0, 3), Between(3, 6),
                 Below(5) ? c_Arc2d::CounterClockwise : c_Arc2d::Clockwise);
        return made;
    };
    // Where there is no room for the new shape, the curve goes elsewhere.
    const auto orMove = [&](c_RuMnKrivLokPreh& curve, bool isShaped) {
        if (!isShaped) curve.SetTeme(point(), true);
    };
    const auto edit = [&] {
        const int index = Below(axis.GetCount());
        // The index may equal the count, one past the last curve, so that places behind the end
        // are drawn too.
        c_RuMnKrivina* before = axis.GetKrivinaAt(Below(axis.GetCount() + 1));
        // Cases 6 and 7 remove a curve and are drawn only while there are more than two.
        switch (Below(axis.GetCount() > 2 ? 8 : 6)) {
            case 0:
                axis.InsertKrivina(before, std::make_unique<c_RuMnKrivLokPreh>(&axis, point(), 150, 40, 60),
                                   true, true);
                break;
            case 1:
                axis.InsertKrivinaLokPreh(before, arc(), TransitionType::CubicParabola, 30, 50);
                break;
            case 2:
                return EditCurve(axis, index, [&](auto& curve) { curve.SetTeme(point(), true); });
            case 3:
                return EditCurve(axis, index, [&](auto& curve) { curve.SetLok(arc(), true); });
            case 4:
                return EditCurve(axis, index,
                                 [&](auto& curve) { orMove(curve, curve.SetRadij(Below(4) * 100, true)); });
            case 5:
                return EditCurve(axis, index, [&](auto& curve) {
                    orMove(curve, curve.SetDolzinaPrehodnice1(Below(4) * 90, true));
                });
            case 6:
                axis.SetTangenta(axis.GetKrivinaAt(index), axis.GetKrivinaAt(index + 1), {point(), point()});
                [[fallthrough]];
            default:
                axis.RemoveKrivinaAt(Below(axis.GetCount()));
        }
    };
    // A round ends with its steps undone, so the next one starts from the same axis with other
    // random numbers.
    for (int round = 0; round < 12 && !HasFailure(); ++round) ExpectEveryStateBack(axis, edit);
}

TEST_F(CurveUndo, AnySequenceOfProfileEditsGivesTheGradeLineBack) {
    LayGradeLine(gradeLine, {{0, 100}, {700, 110}, {1500, 100}}, 5000, true);
    const auto edit = [&] {
        const int index = Below(gradeLine.GetCount());
        const c_RuMnAlgnPosDefinition position(&axis, Between(0, End), true);
        const double height = Between(90, 110);
        c_RuMnKrivina* krivina = gradeLine.GetKrivinaAt(index);
        // Removal, number 4, is drawn only while another element would remain.
        const int what = Below(gradeLine.GetCount() > 1 ? 5 : 4);
        if (what == 0)
            gradeLine.InsertKrivina(
                krivina, std::make_unique<c_RuMnKrivVertLom>(&gradeLine, position, height, 900), true, true);
        else if (what == 1)
            gradeLine.InsertKrivina(nullptr,
                                    std::make_unique<c_RuMnKrivVertKaskada>(&gradeLine, position, height, 95),
                                    true, true);
        else if (what == 4)
            gradeLine.RemoveKrivina(krivina, true);
        else if (krivina->GetType() == CurveKind::Cascade)
            EditCurve<c_RuMnKrivVertKaskada>(gradeLine, index,
                                             [&](auto& step) { step.SetVisini(height, 93, true); });
        else
            EditCurve<c_RuMnKrivVertLom>(gradeLine, index, [&](auto& apex) {
                apex.SetStac(position.GetStac(), true);
                apex.SetVisina(height, true);
            });
    };
    for (int round = 0; round < 10 && !HasFailure(); ++round) ExpectEveryStateBack(gradeLine, edit);
}

TEST_F(CurveUndo, BreaksThatFollowedTheAxisComeBackToTheirStations) {
    c_RuMnAlignment& ditch = *design.Object().AddDodatnaNiveleta("Ditch");
    const auto stations = [](const c_RuMnAlignment& line) {
        // Stations are rounded to a millionth so that they can be compared exactly. Elements
        // without an apex are left out.
        std::vector<double> found;
        for (const c_RuMnKrivina& krivina : line.Items())
            if (c_Point2d apex; krivina.GetTeme(apex)) found.push_back(std::round(apex.x * 1e6) / 1e6);
        return found;
    };
    for (c_RuMnAlignment* line : {&gradeLine, &ditch})
        LayGradeLine(*line, {{0, 100}, {900, 110}, {1300, 105}, {1800, 100}}, 5000, true);
    AddCascade(ditch, 3, 1500, 103, 102);

    axis.RemoveKrivinaAt(2);
    EXPECT_EQ(stations(gradeLine).back(), 1800);
    // The first break is moved after the axis was cut. The undo that restores the axis must keep
    // this 50 while the other breaks are found at their old stations.
    EditCurve<c_RuMnKrivVertLom>(gradeLine, 0, [](auto& first) { first.SetStac(50, false); });
    ASSERT_TRUE(undo.Undo());
    EXPECT_EQ(stations(gradeLine), (std::vector<double>{50, 900, 1300, 1800}));
    EXPECT_EQ(stations(ditch), (std::vector<double>{0, 900, 1300, 1500, 1800}));
}

TEST_F(CurveUndo, OuterGroupNamesTheStepAndTheOwnerHearsOfEachElementOnce) {
    const DesignLanguage language(Slovenian);
    {
        const UndoGroup step(UndoKind::Slok);
        MoveStartBack(10);
        MoveStartBack(20);
        axis.RemoveKrivinaAt(1);
        axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(0, 900), 0, 0, 0),
                           true, true);
    }
    { const UndoGroup empty(UndoKind::RemoveCurve); }
    // The group without edits left no step, so the next undo reaches the outer group. Clearing the
    // list leaves just the changes that undo reports.
    design.Object().changes.clear();
    design.Ask([&] { EXPECT_TRUE(undo.Undo()); });
    EXPECT_NE(design.Output().find("\nUndo: Združitev krivin"), std::string::npos);
    // Four edits give three reports: the added curve is removed, the removed one is inserted, and
    // the start, though moved twice, is changed once.
    EXPECT_EQ(design.Object().changes, (std::vector{Removed, Inserted, Changed}));
    EXPECT_EQ(FindObject(axis.GetFirstKrivina()->GetId()), axis.GetFirstKrivina());
    EXPECT_FALSE(undo.Undo());
}

TEST_F(CurveUndo, StepsOfWhatIsGoneAreForgotten) {
    MoveStartBack(10);
    c_RuMnAlignment& other = *design.Object().AddDodatnaOs("A");
    LayAxis(other, {{0, 0}, {10, 0}});
    const c_RuMnBaseObjectId removed = other.GetFirstKrivina()->GetId();
    other.RemoveKrivinaAt(0);
    // The undo step still needs the removed curve, so it can be found by its id until its
    // alignment goes and takes the step with it.
    EXPECT_NE(FindObject(removed), nullptr);
    design.Object().RemoveDodatnaOs("A");
    EXPECT_EQ(FindObject(removed), nullptr);

    EXPECT_TRUE(undo.Undo());
    EXPECT_NEAR(axis.GetEndStac(), End, 1e-9);
    EXPECT_FALSE(undo.Undo());
}

TEST_F(CurveUndo, RemovedElementFindsItsPlaceWhenItsSuccessorIsGone) {
    const c_RuMnKrivina* first = axis.GetFirstKrivina();
    axis.RemoveKrivinaAt(0);
    EditCurve(axis, 0, [](auto& curve) { curve.SetRadij(50, true); });
    // The successor is removed without an undo step of its own, and the step that set its radius
    // goes with it. What remains is the removal of the first curve, which has to find its place
    // before the last one: the axis then runs straight from corner to corner, 1000 * sqrt(2) long.
    axis.RemoveKrivina(axis.GetFirstKrivina(), false);

    EXPECT_TRUE(undo.Undo());
    EXPECT_EQ(axis.GetFirstKrivina(), first);
    EXPECT_NEAR(axis.GetEndStac(), 1000 * std::sqrt(2), 1e-9);
    EXPECT_FALSE(undo.Undo());
}

}  // namespace

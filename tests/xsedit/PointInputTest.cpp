/*
 * Feeds scripted answers to the dialogue that enters or inserts an element's points, and checks
 * where the points land and what each is tied to. Enter makes a new element, runs the input until
 * the dialogue is over, and leaves the result in fence, which Places and LastDefinition then read,
 * so a test calls Enter before these two. The tests of insertion hand fence to
 * InsertPrElementPoint instead. What a point hangs on is compared as text, often by its beginning
 * alone.
 */
#include "xsedit/points/PointInput.h"

#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/view/Picking.h"
#include "tests/SameLine.h"
#include "tests/xsedit/WalledSection.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/points/SectionPaths.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/trees/PointTexts.h"

#include <gmock/gmock.h>

namespace {

// Enters the points of a fence beside the wall.
class PointInput : public testing::Test, protected WalledSection {
protected:
    // Checked after each test, so a marker that the input leaves behind counts against the test
    // that left it.
    ~PointInput() override { EXPECT_TRUE(Markers().empty()); }

    // False when the user gave up.
    bool Enter(std::deque<UserInput> answers) {
        fence = std::make_unique<c_RuMnPrElement>(TypeId("OGRAJA"));
        bool isKept = true;
        Ask(
            [&] {
                c_RuMnPrPointReference current;
                // The input clears goOn when it is over. isKept holds what the last round gave:
                // true after _Konec, false after Esc at the main prompt.
                for (bool goOn = true; goOn;)
                    isKept = InputPrElementPoint(Profile(40), current, *fence, goOn, View(40), true);
            },
            std::move(answers));
        return isKept;
    }
    AcGePoint2dArray Places() const {
        AcGePoint2dArray places;
        for (const auto& point : fence->GetActivePointArray()) places.push_back(point->GetPositionRef());
        return places;
    }
    std::string LastDefinition() const { return DescribePoint(Profile(40), *fence->GetLastPoint()); }

    std::unique_ptr<c_RuMnPrElement> fence;
    const AcGePoint3d start = At(40, 20, 102);
};

TEST_F(PointInput, TiesEachAnswerToWhatIsThere) {
    // A typed length runs along the slope: 2.5 at 3:4 is 2 aside and 1.5 up, so 22, 103.5. With
    // _odmikX the slope 0:0 leaves the default 1:1, and 3 aside is 3 up. _Zemin has no default and
    // asks again after "steep" and 0:0; then -1:2 meets the ground, 2 lower at 100, at 24.
    const struct {
        std::deque<UserInput> answers;
        AcGePoint2d place;
        const char* definition;  // how it begins
    } cases[] = {
        {{At(40, 23, 106)}, {23, 106}, "Vector\tOGRAJA.1\tdy:dx = 4.0:3.0\tL = 5.0"},
        {{Wall(2)}, {14, 103}, "Vector\tZID.2\t\t"},
        {{At(40, 14, 101)}, {14, 101}, "Intersection\tOGRAJA.1\tdy:dx = -1.0:-6.0\tZID"},
        {{"_Dolzina", "", ""}, {20 + std::sqrt(0.5), 102 + std::sqrt(0.5)}, "Vector"},
        {{"_Dolzina", "2.5", "3:4"}, {22, 103.5}, "Vector\tOGRAJA.1\tdy:dx = 3.0:4.0\tL = 2.5"},
        {{"_odmikX", "3", "0:0"}, {23, 105}, "Vector\tOGRAJA.1\tdy:dx = 1.0:1.0\tDX = 3.0"},
        {{"_odmikX", "-3", "0:-1"}, {17, 102}, "Vector\tOGRAJA.1\tdy:dx = 0.0:-1.0\tDX = 3.0"},
        {{"_odmikY", "2", "1:2"}, {24, 104}, "Vector\tOGRAJA.1\tdy:dx = 1.0:2.0\tDY = 2.0"},
        {{"_Zemin", "steep", "0:0", "-1:2"},
         {24, 100},
         "Intersection\tOGRAJA.1\tdy:dx = -1.0:2.0\tGround surface"},
        {{"_Element", "0:-1", Wall(), ""}, {14, 102}, "Intersection\tOGRAJA.1\tdy:dx = 0.0:-1.0\tZID"},
        {{"_Presecisce", Wall(), Pick(40, "ZEMIN")}, {14, 100}, "Intersection of two elements"},
        {{"_tockaeLement", Wall(), Wall(3), "_Konec"}, {16, 102.5}, "Vector\tZID.3\t\t"},
        {{"_tockaeLement", Wall(), Wall(3), "_odmikX", "1", "0:1"}, {17, 102.5}, "Vector\tZID.3\tdy"},
        {{"_loCenxy", Wall(), Wall(3), "_Konec", Wall(), Wall(2), "_odmikY", "1", ""},
         {16, 104},
         "Separate X,Y"},
    };
    for (auto [answers, place, definition] : cases) {
        SCOPED_TRACE(definition);
        answers.push_front(start);
        answers.push_back("_Konec");
        ASSERT_TRUE(Enter(answers)) << Output();
        EXPECT_TRUE(SameLine(Places(), {{20, 102}, place}));
        EXPECT_TRUE(LastDefinition().starts_with(definition)) << LastDefinition();
    }
}

// A footing may end under an old wall that has its face there, or a corner. The road's own lines are
// followed.
TEST_F(PointInput, AStepThatIsTypedEndsOnAWallByChance) {
    const AcGePoint2dArray slope = Points(40, "BREZINA_NASIP_DESNO");
    const double onSlope = slope.front().x + 1;
    // What begins with @ is a step from the point before. From 20, 101 the step -6, 0 ends on the
    // wall's face at 14, 101 and stays a plain vector, while a click there gave an intersection
    // with ZID in the test above. A step that ends on the ground is tied to that, and one that
    // ends just on corner 3 at 16, 102.5 to the corner.
    const struct {
        std::deque<UserInput> answers;
        const char* definition;  // how that of the last corner begins
    } cases[] = {
        {{At(40, 20, 101), "@-6,0"}, "Vector\tOGRAJA.1\tdy:dx = 0.0:-6.0"},
        {{At(40, 20, 103), "@6<180"}, "Vector\tOGRAJA.1\tdy:dx = 0.0:-6.0"},
        {{At(40, 20, 100.5), "@-1,-0.5"}, "Intersection\tOGRAJA.1\tdy:dx = -0.5:-1.0\tGround surface"},
        {{Wall(2), "@0,1", "@2,0", "@0,-1.5"}, "Vector\tZID.3"},
    };
    for (auto [answers, definition] : cases) {
        answers.push_back("_Konec");
        ASSERT_TRUE(Enter(answers)) << Output();
        EXPECT_TRUE(LastDefinition().starts_with(definition)) << LastDefinition();
    }
    // Asked for a place at height 0, this gives the line's own height with the sign turned, hence
    // the minus in the click below.
    const double height = HeightOverPath(slope, {onSlope, 0}).value_or(0);
    Enter({At(40, onSlope + 2, -height), "@-2,0", "_Konec"});
    EXPECT_TRUE(LastDefinition().starts_with("Intersection\tOGRAJA.1\t")) << LastDefinition();
}

// As the heights and offsets of a section's table are given, and typed from there.
TEST_F(PointInput, TakesWhatLiesWithinAMillimetreForThePlaceMeant) {
    // The first two corners are 0.6 mm apart, so a place between them is near both and the nearer
    // has to win: 105.0002 is 0.2 mm from the first, 105.0005 is 0.1 mm from the second.
    AddLine(40, "PAS", {{17, 105}, {17, 105.0006}, {18, 106}});
    const struct {
        AcGePoint2d typed, place;
        const char* definition;  // how it begins
    } cases[] = {
        {{14.0005, 103.0005}, {14, 103}, "Vector\tZID.2\t\t"},
        {{17, 105.0002}, {17, 105}, "Vector\tPAS.1\t\t"},
        {{17, 105.0005}, {17, 105.0006}, "Vector\tPAS.2\t\t"},
        {{14.0005, 101}, {14, 101}, "Intersection\tOGRAJA.1\tdy:dx = -1.0:-6.0\tZID"},
        {{22, 99.9995}, {22, 100}, "Intersection\tOGRAJA.1\tdy:dx = -2.0:2.0\tGround surface"},
        {{14, 103.002}, {14, 103.002}, "Vector\tOGRAJA.1\tdy:dx"},
    };
    for (const auto& [typed, place, definition] : cases) {
        SCOPED_TRACE(definition);
        ASSERT_TRUE(Enter({start, At(40, typed.x, typed.y), "_Konec"})) << Output();
        EXPECT_TRUE(SameLine(Places(), {{20, 102}, place}));
        EXPECT_TRUE(LastDefinition().starts_with(definition)) << LastDefinition();
    }
}

TEST_F(PointInput, AnOptionThatIsGivenUpOrRefusedAddsNothing) {
    // Gives one of the options below a corner to pick that lies in another section than the one
    // being edited.
    AddWall(60);
    const std::deque<UserInput> options[] = {
        {"_Dolzina", Esc},
        {"_odmikX", "1", Esc},
        {"_Zemin", Esc},
        {"_Element", "", ""},
        {"_Presecisce", Wall(), Wall()},
        {"_Acad", Add(AcDbPoint(Nowhere())), ""},
        {"_tockaeLement", At(60, 14, 101), Marker(60, "ZID", 2)},
        {"_tockaeLement", Wall(), Wall(2), Esc},
        {"_loCenxy", Wall(), Wall(2), "_Konec", Esc},
        {At(40, 21, 103), "_Undo"},
    };
    for (std::deque<UserInput> answers : options) {
        answers.push_front(start);
        answers.push_back("_Konec");
        // Esc inside an option ends that option alone, so _Konec still closes the input and Enter
        // gives true. At the main prompt, as in the last check, Esc gives up everything.
        EXPECT_TRUE(Enter(answers));
        EXPECT_TRUE(SameLine(Places(), {{20, 102}})) << Output();
    }
    EXPECT_FALSE(Enter({start, Esc}));
}

TEST_F(PointInput, SaysWhatASlopeLooksLike) {
    // The colon is missing in -2.5. _Zemin asks again, so a proper slope has to follow; _odmikX
    // keeps its 1:1 and goes on, so none follows there.
    Enter({start, "_Zemin", "-2.5", "-1:2", "_Konec"});
    EXPECT_THAT(Output(), testing::HasSubstr("A slope is needed: rise, a colon and run"));
    Enter({start, "_odmikX", "3", "-2.5", "_Konec"});
    EXPECT_THAT(Output(), testing::HasSubstr("so it stays 1:1"));
}

TEST_F(PointInput, HasNothingToBuildOnAfterTheOnlyPointIsUndone) {
    // With no point left there is nothing to measure a length from, and the click after _Dolzina
    // becomes the first point.
    Enter({start, "_Undo", "_Dolzina", At(40, 21, 103), "_Konec"});
    EXPECT_TRUE(SameLine(Places(), {{21, 103}}));
    EXPECT_TRUE(LastDefinition().starts_with("Vector\tAxis point.1\t")) << LastDefinition();
}

TEST_F(PointInput, BuildsEachVertexOfAPolylineOnTheOneBefore) {
    AcGePoint2dArray places{{20, 101}, {20, 103}, {22, 100}};
    View(40).ApplyToPointArray(places);
    Enter({"_Acad", Add(*NewPolylineThrough(places)), "_Konec"});
    EXPECT_TRUE(SameLine(Places(), {{20, 101}, {20, 103}, {22, 100}}));
    EXPECT_EQ(LastDefinition(), "Intersection\tOGRAJA.2\tdy:dx = -3.0:2.0\tGround surface");
}

// A footing is to lie as deep under the ground in each section.
TEST_F(PointInput, BuildsOnTheGroundWhereASlopeDownToItWasAskedFor) {
    Enter({start, "_Zemin", "0:0", "-1:0", At(40, 20, 99.2), "_Konec"});
    EXPECT_TRUE(SameLine(Places(), {{20, 102}, {20, 100}, {20, 99.2}}));
    EXPECT_TRUE(LastDefinition().starts_with("Vector\tOGRAJA.2\t")) << LastDefinition();
}

// A footing goes down with the corner that was put on the ground, and the wall's top stays level.
TEST_F(PointInput, BuildsOnACornerOnTheGroundOnlyWhatLiesUnderIt) {
    Enter({start, At(40, 20, 100), At(40, 20, 99.2), At(40, 21, 99.2), At(40, 21, 102), "_Konec"});
    ASSERT_EQ(fence->GetPointCount(), 5);
    // What each point hangs on, in order. The third and fourth lie at 99.2, under the corner on
    // the ground, and go down with it; the fifth is back at 102 and takes the first point, which
    // is level with it.
    const char* const built[] = {"Axis point.1", "OGRAJA.1", "OGRAJA.2", "OGRAJA.3", "OGRAJA.1"};
    for (int i = 0; i < 5; ++i)
        EXPECT_THAT(DescribePoint(Profile(40), *fence->GetPointAt(i)), testing::HasSubstr(built[i])) << i;
}

TEST_F(PointInput, AClickBesideTheGroundPutsTheCornerOnIt) {
    SetAim(0.2);
    Enter({At(40, 20, 100.1), At(40, 22, 99.95), "_Konec"});
    EXPECT_TRUE(SameLine(Places(), {{20, 100}, {22, 100}}));
    SetAim(0);  // the cursor held on to a point
    Enter({At(40, 20, 100.1), At(40, 22, 99.95), "_Konec"});
    EXPECT_TRUE(SameLine(Places(), {{20, 100.1}, {22, 99.95}}));
}

TEST_F(PointInput, ASecondFootOnAWallGoesWithTheSameCornerAsTheFirst) {
    // The wall's top runs from corner 2 at 14, 103 to corner 3 at 16, 102.5, and both feet lie on
    // it. The last one is just 0.2 aside of corner 3, yet hangs on corner 2 as the first foot
    // does, so the two can't drift apart.
    Enter({At(40, 14.4, 102.9), At(40, 15, 104), At(40, 15.8, 102.55), "_Konec"});
    EXPECT_TRUE(SameLine(Places(), {{14.4, 102.9}, {15, 104}, {15.8, 102.55}}));
    EXPECT_TRUE(LastDefinition().starts_with("Intersection\tZID.2\t")) << LastDefinition();
}

// A line of rock is drawn in each section with its own corners.
TEST_F(PointInput, WhatBeginsOnAWallGoesWithItsNearestCornerAndOnALongLineWithTheAxis) {
    Enter({At(40, 14.4, 102.9), "_Konec"});
    EXPECT_TRUE(LastDefinition().starts_with("Intersection\tZID.2\t")) << LastDefinition();
    AddLine(40, "SKALA", {{17, 95}, {29, 95}});
    Enter({At(40, 28, 95), "_Konec"});
    EXPECT_TRUE(LastDefinition().starts_with("Intersection\tAxis point.1\t")) << LastDefinition();
}

TEST_F(PointInput, AWallBegunAtItsFootingClosesInAllSections) {
    Enter({At(40, 20, 99), At(40, 21, 99), At(40, 21, 102), At(40, 20, 100), At(40, 20, 99), "_Konec"});
    EXPECT_TRUE(LastDefinition().starts_with("Vector\tOGRAJA.1\t")) << LastDefinition();
}

// Of a line that every section has, as a river's bed, each corner stands by itself beside the axis.
TEST_F(PointInput, ALowFlowChannelStaysWhenTheBedsEndMoves) {
    const auto calculate = [&] {  // a corner may be built on the next one
        while (fence->Calculate(&Profile(40).GetElements(), true) > 0) {
        }
    };
    // Puts the last point at a step from its base, which is the wall's corner at 14, 103: 9 and
    // -0.3 give 23, 102.7. The cast is unchecked and relies on that point being a vector.
    const auto moveEnd = [&](double aside, double up) {
        auto& end = static_cast<c_RuMnPrElemPointVector&>(*fence->GetLastPoint());
        end.SetDeltaX(aside);
        end.SetDirectionXY(aside, up);
        calculate();
    };
    // Begins with the end at 20, 103, inserts one point before it, and then moves the end to 23,
    // 102.7. Whether the inserted point came along shows what it was tied to.
    const auto insertAndMoveEnd = [&](auto... answers) {
        fence = std::make_unique<c_RuMnPrElement>(TypeId("DNO"));
        c_RuMnPrPointReference before = fence->AddPoint(
            std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference(TypeId("ZID"), 2)));
        Road().GetPrProfil().AddElement(fence->Clone());
        moveEnd(6, 0);
        Ask([&] { InsertPrElementPoint(Profile(40), before, *fence, View(40)); }, answers...);
        moveEnd(9, -0.3);
        return Places();
    };
    EXPECT_TRUE(SameLine(insertAndMoveEnd(At(40, 18, 102.5)), {{18, 102.5}, {23, 102.7}}));
    // A berm that was typed beside the end belongs to it.
    EXPECT_TRUE(SameLine(insertAndMoveEnd("_odmikX", "-1", "0:-1"), {{22, 102.7}, {23, 102.7}}));
    // What was typed level with the end goes down with it.
    EXPECT_TRUE(SameLine(insertAndMoveEnd("_odmikX", "-4", "0:-1"), {{16, 102.7}, {23, 102.7}}));

    // The channel's bottom does so too once its edge is deleted, and stays when the end is.
    const c_RuMnPrPointReference edge = fence->GetFirstPointReference();
    auto bottom = std::make_unique<c_RuMnPrElemPointVector>(edge);
    bottom->SetDeltaX(1);
    bottom->SetDirectionXY(-1, -1);
    fence->InsertPointBefore(edge, std::move(bottom));
    calculate();
    // The bottom was built on this edge and must outlive it. It lay 1 under the edge, which was
    // level with the end, so an end at 102.5 puts it at 101.5.
    ASSERT_TRUE(RemoveElementPoint(*fence, edge));
    moveEnd(6, -0.5);
    EXPECT_TRUE(SameLine(Places(), {{15, 101.5}, {20, 102.5}}));
    ASSERT_TRUE(RemoveElementPoint(*fence, fence->GetLastPointReference()));
    calculate();
    EXPECT_TRUE(SameLine(Places(), {{15, 101.5}}));
}

TEST_F(PointInput, InsertsInTheOrderGiven) {
    Enter({start, "_Konec"});
    c_RuMnPrPointReference before = fence->GetLastPointReference();
    Ask(
        [&] {
            // Goes on until _Konec makes the call return false. The typed step is measured from
            // the point that follows: 1 over the start at 20, 102 is 20, 103, though 22, 105 was
            // inserted just before.
            while (InsertPrElementPoint(Profile(40), before, *fence, View(40))) {
            }
        },
        At(40, 23, 105), At(40, 22, 105), "_odmikY", "1", "1:0", "_Konec");
    EXPECT_TRUE(SameLine(Places(), {{23, 105}, {22, 105}, {20, 103}, {20, 102}}));
}

}  // namespace

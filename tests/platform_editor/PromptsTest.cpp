/*
 * Calls the prompt functions with prepared answers and checks the status, the value and what is
 * left untouched on a refusal. A refused answer makes the question wait for the next input; when
 * there is none, it ends with RTCAN, which is how the tests recognise a refusal. Variables
 * therefore start with a marker value that a refused answer must not overwrite. Unlike the command
 * tests, these call the functions directly through the host, without registering a command.
 */
#include "platform/editor/input/Prompts.h"

#include "platform/database/entities/Curves.h"
#include "platform/editor/view/View.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

#include <functional>
#include <numbers>

namespace {

class Prompts : public testing::Test {
protected:
    template <typename... Inputs>
    void Ask(std::function<void()> questions, const Inputs&... inputs) {
        host.Ask(std::move(questions), inputs...);
    }

    TestHost host;
};

TEST_F(Prompts, ReadTypedPoints) {
    const AcGePoint3d base{10, 20, 5};
    struct Case {
        const char* typed;
        AcGePoint3d point;
    };
    // An absolute point without a height gets 0, while a relative one takes the base's 5. "@2<90"
    // goes 2 units at 90° to (10,22), and a negative length goes the opposite way, to (8,20).
    for (const auto& [typed, expected] :
         {Case{"100,50", {100, 50, 0}}, Case{"-1.5,+2e1,3.25", {-1.5, 20, 3.25}}, Case{"@3,4", {13, 24, 5}},
          Case{"@3,4,1", {13, 24, 6}}, Case{"@2<90", {10, 22, 5}}, Case{"@-2<0d0'", {8, 20, 5}}}) {
        AcGePoint3d point;
        Ask([&] { EXPECT_EQ(acedGetPoint(&base, "", point), RTNORM); }, typed);
        EXPECT_NEAR(point.x, expected.x, 1e-12) << typed;
        EXPECT_NEAR(point.y, expected.y, 1e-12) << typed;
        EXPECT_NEAR(point.z, expected.z, 1e-12) << typed;
    }
    // Half-finished, overlong and non-numeric forms are refused as a whole. "nan" has to be on the
    // list because common number parsers accept it.
    for (const char* typed :
         {"100", "100,", ",5", "1,2,3,4", "1,2x", "@", "@5<", "<45", "a,b", "1;2", "nan,1"}) {
        AcGePoint3d point = base;
        Ask([&] { EXPECT_EQ(acedGetPoint(&base, "", point), RTCAN) << typed; }, typed);
        EXPECT_EQ(point, base) << typed;
    }
}

TEST_F(Prompts, CountFromTheLastPoint) {
    AcGePoint3d second;
    Ask(
        [&] {
            acedGetPoint(nullptr, "", second);
            acedGetPoint(nullptr, "", second);
        },
        "100,100", "@1,1");
    // Without a base point, "@" counts from the point given last, here (100,100).
    EXPECT_EQ(second, (AcGePoint3d{101, 101, 0}));
}

TEST_F(Prompts, ReadAngles) {
    struct Case {
        const char* typed;
        double degrees;
    };
    // The sign holds for the whole angle: -1d0'36" is -(1 + 36/3600) = -1.01 degrees. Minutes
    // without their mark, as in "5d30", are refused.
    for (const auto& [typed, degrees] : {Case{"45", 45}, Case{"-30.5", -30.5}, Case{"10d30'", 10.5},
                                         Case{"-1d0'36\"", -1.01}, Case{"5d", 5}}) {
        double angle = 0;
        EXPECT_TRUE(acdbAngToF(typed, angle)) << typed;
        EXPECT_NEAR(angle, degrees * std::numbers::pi / 180, 1e-12) << typed;
    }
    double angle = 7;
    for (const char* typed : {"", "-", "--5", "x", "5d30", "5d30'x"})
        EXPECT_FALSE(acdbAngToF(typed, angle)) << typed;
    EXPECT_EQ(angle, 7);
}

TEST_F(Prompts, MeasureDistancesAndAnglesBetweenPoints) {
    const AcGePoint3d base{1, 1, 0};
    double typed = 0, fromBase = 0, between = 0, angle = 0;
    Ask(
        [&] {
            EXPECT_EQ(acedGetDist(&base, "", typed), RTNORM);
            EXPECT_EQ(acedGetDist(&base, "", fromBase), RTNORM);
            EXPECT_EQ(acedGetDist(nullptr, "", between), RTNORM);
            EXPECT_EQ(acedGetAngle(&base, "", angle), RTNORM);
        },
        "12.5", AcGePoint3d{4, 5, 0}, "0,0,0", "0,7", AcGePoint3d{1, 9, 0});
    EXPECT_EQ(typed, 12.5);
    EXPECT_EQ(fromBase, 5);
    EXPECT_EQ(between, 7);
    EXPECT_NEAR(angle, std::numbers::pi / 2, 1e-12);
}

// As a point, "40,5" would silently be a distance of hundreds of kilometres.
TEST_F(Prompts, RefuseADecimalCommaWhereANumberIsNeeded) {
    const AcGePoint3d base{462310, 101548, 0};
    double distance = 0, angle = 0, number = 0;
    Ask(
        [&] {
            EXPECT_EQ(acedGetDist(&base, "", distance), RTNORM);
            EXPECT_EQ(acedGetAngle(&base, "", angle), RTNORM);
            EXPECT_EQ(acedGetReal("", number), RTNORM);
        },
        "40,5", "40.5", "22,5", "0", "-1,25", "-1.25");
    EXPECT_EQ(distance, 40.5);
    EXPECT_EQ(angle, 0);
    EXPECT_EQ(number, -1.25);
}

// Forms of keyword lists that modules use, and what a user may type for them.
TEST_F(Prompts, UnderstandKeywords) {
    struct Case {
        const char* list;
        const char* typed;
        const char* known;  // null: refused
    };
    // The words before the lone underscore are what the user types, those after it what the caller
    // gets, paired by position. Capitals mark the abbreviation, so "r" finds "pRofil" and "p"
    // doesn't. The second set needs a leading underscore: "_add" is known, "add" isn't. Letters
    // without their diacritics match too, as "brisi" does for "Briši". A word with no capital,
    // such as "e" or "2", is typed in full.
    for (const auto& [list, typed, known] : {
             Case{"Dodajanje pRofil Undo _ Add pRofil Undo", "r", "pRofil"},
             Case{"Dodajanje pRofil Undo _ Add pRofil Undo", "dod", "Add"},
             Case{"Dodajanje pRofil Undo _ Add pRofil Undo", "PROFIL", "pRofil"},
             Case{"Dodajanje pRofil Undo _ Add pRofil Undo", "_add", "Add"},
             Case{"Dodajanje pRofil Undo _ Add pRofil Undo", "add", nullptr},
             Case{"Dodajanje pRofil Undo _ Add pRofil Undo", "p", nullptr},
             Case{"Konec loCenxy _Konec loCenxy", "c", "loCenxy"},
             Case{"Konec _ End ", "k", "End"},
             Case{" All Win _  All Win", "w", "Win"},
             Case{"e _ e", "E", "e"},
             Case{"1 2 _ 1 2", "2", "2"},
             Case{"Briši Končaj _ Brisi Koncaj", "briši", "Brisi"},
             Case{"Briši Končaj _ Brisi Koncaj", "brisi", "Brisi"},
             Case{"Briši Končaj _ Brisi Koncaj", "konč", "Koncaj"},
             Case{"Brisanje", "b", "Brisanje"},
             Case{"Brisanje", "brisanjex", nullptr},
         }) {
        std::string keyword = "before", input;
        int status = 0;
        Ask(
            [&] {
                acedInitGet(InitGetNoEmpty, list);
                status = acedGetKword("", keyword);
                // The text fetched afterwards is the keyword in the caller's form, not what was
                // typed.
                acedGetInput(input);
            },
            typed);
        EXPECT_EQ(status, known ? RTNORM : RTCAN) << list << ": " << typed;
        EXPECT_EQ(keyword, known ? known : "before") << list << ": " << typed;
        if (known) {
            EXPECT_EQ(input, known) << list << ": " << typed;
        }
    }
}

TEST_F(Prompts, FollowTheRulesOfInitGet) {
    struct Case {
        int flags;
        const char* typed;
        int status;
        const char* input;
    };
    const int anyText = InitGetAnyText;
    // An empty answer gives RTNONE unless it is forbidden, even with any text allowed. Any text
    // comes back as RTKWORD, but "5" remains a number. InitGetNoNegative lets 0 pass.
    for (const auto& [flags, typed, expected, input] :
         {Case{0, "", RTNONE, ""}, Case{InitGetNoEmpty, "", RTCAN, ""}, Case{0, "-2.5", RTNORM, "-2.5"},
          Case{0, "d", RTKWORD, "Da"}, Case{0, "name", RTCAN, ""}, Case{anyText, "name", RTKWORD, "name"},
          Case{anyText, "", RTNONE, ""}, Case{anyText | InitGetNoEmpty, "", RTCAN, ""},
          Case{anyText, "5", RTNORM, "5"}, Case{InitGetNoZero, "0", RTCAN, ""},
          Case{InitGetNoNegative, "-1", RTCAN, ""}, Case{InitGetNoNegative, "0", RTNORM, "0"}}) {
        double value = 42;
        int status = 0;
        std::string fetched;
        Ask(
            [&] {
                acedInitGet(flags, "Da Ne");
                status = acedGetReal("", value);
                acedGetInput(fetched);
            },
            typed);
        EXPECT_EQ(status, expected) << flags << ": " << typed;
        EXPECT_EQ(fetched, input) << flags << ": " << typed;
        if (status != RTNORM) {
            EXPECT_EQ(value, 42) << flags << ": " << typed;
        }
    }
    // The rules hold for one question only.
    int first = 0, second = 0, value = 0;
    Ask(
        [&] {
            acedInitGet(InitGetAnyText);
            first = acedGetInt("", value);
            second = acedGetInt("", value);
        },
        "text", "text", "3000000000", "7");
    EXPECT_EQ(first, RTKWORD);
    EXPECT_EQ(second, RTNORM);
    EXPECT_EQ(value, 7);
}

TEST_F(Prompts, TakeTextsWithAndWithoutBlanks) {
    std::string name, word, rest, cut, empty = "before";
    Ask(
        [&] {
            // With blanks allowed, the whole line is one answer. Without, "one two" answers two
            // questions in a row.
            EXPECT_EQ(acedGetString(true, "", name), RTNORM);
            EXPECT_EQ(acedGetString(false, "", word), RTNORM);
            EXPECT_EQ(acedGetString(false, "", rest), RTNORM);
            // The limit counts bytes and not letters: in UTF-8 "č" takes two, so four bytes hold
            // "čet".
            EXPECT_EQ(acedGetString(false, "", cut, 4), RTNORM);
            // An empty text is a valid answer here, while the next question finds no input and is
            // cancelled.
            EXPECT_EQ(acedGetString(false, "", empty), RTNORM);
            EXPECT_EQ(acedGetString(false, "", empty), RTCAN);
        },
        "Os ceste 1", "one two", "četrta", "");
    EXPECT_EQ(name, "Os ceste 1");
    EXPECT_EQ(word + "|" + rest, "one|two");
    EXPECT_EQ(cut, "čet");
    EXPECT_EQ(empty, "");
}

TEST_F(Prompts, TellApartHowNothingWasPicked) {
    const AcDbObjectId id = host.Add(AcDbPoint({100, 50, 3}));
    AcDbObjectId entity;
    AcGePoint3d point;
    const auto pick = [&](const UserInput& input, int flags = 0) {
        int status = 0;
        ResultItem error;
        Ask(
            [&] {
                acedInitGet(flags, "Nova");
                status = acedEntSel("", entity, point);
                // Read right after the pick, since it is the number that tells apart two failures
                // with the same status: 52 for an empty answer, 7 for a pick that hit nothing.
                acedGetVar("errno", error);
            },
            input);
        return std::pair(status, error.integer());
    };
    EXPECT_EQ(pick(""), std::pair(RTERROR, 52));
    EXPECT_EQ(pick("", InitGetNoEmpty), std::pair(RTERROR, 52));
    EXPECT_EQ(pick(AcDbObjectId()), std::pair(RTERROR, 7));
    EXPECT_EQ(pick("500,500"), std::pair(RTERROR, 7));
    EXPECT_EQ(pick(TestHost::Esc), std::pair(RTCAN, 0));
    EXPECT_EQ(pick("n"), std::pair(RTKWORD, 0));
    EXPECT_EQ(pick("name", InitGetAnyText), std::pair(RTKWORD, 0));
    EXPECT_TRUE(entity.isNull());
    EXPECT_EQ(pick("100,50"), std::pair(RTNORM, 0));
    EXPECT_EQ(entity, id);
    // The point is where the user picked, at height 0, not the entity's own position at height 3.
    EXPECT_EQ(point, (AcGePoint3d{100, 50, 0}));
}

}  // namespace

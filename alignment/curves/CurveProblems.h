#pragma once

#include <string>
#include <vector>

class c_RuMnAlignment;
class c_RuMnKrivina;

// Less than this, in metres, is the rounding of curves that were made to meet. It is no problem, and no
// straight with a direction of its own: it may well run backwards.
inline constexpr double ShortestStraight = 0.001;

// Whether the straight that leads to an element runs backwards, since the curve before it reaches too far.
bool RunsBackTo(const c_RuMnKrivina& element);

// Where an axis or a grade line couldn't be built as it was entered. An editor tells the user after a change:
//
//     for (const CurveProblem& problem : FindCurveProblems(axis)) acedPrompt("\n" + problem.Message());
//
// The pointers are good until the alignment changes.
struct CurveProblem {
    enum class Kind {
        TransitionsShortened,  // they didn't fit on the arc
        EndsBeforeItBegins,    // nothing is left of a given arc between its neighbours
        ReachesIntoNext,       // the straight to the next element runs backwards, or there is none
        // It stays as it was, since it was given by its arc. Told by who changes it; nothing shows
        // afterwards.
        HasNoRoomForChange,
    };

    Kind kind;
    const c_RuMnKrivina* curve;

    // A sentence in the user's language, with the names of the apexes.
    std::string Message() const;
};

// In the order of the elements.
std::vector<CurveProblem> FindCurveProblems(const c_RuMnAlignment& alignment);

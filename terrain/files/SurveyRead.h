#pragma once

#include "terrain/application/HeightsFound.h"
#include "terrain/files/AmongFormer.h"
#include "terrain/files/CodesOfSurvey.h"
#include "terrain/files/FarPoints.h"
#include "terrain/files/LinesAlongMarks.h"
#include "terrain/files/LinesOfSurvey.h"
#include "terrain/files/MarksRead.h"
#include "terrain/model/TerrainDatabase.h"

// Says what became of a survey that was read.
struct SurveyRead {
    void Print() const;

    std::vector<std::size_t> refused;  // by their places in the survey: another height stands there
    HeightsFound heights;              // of all others
    std::int64_t thereBefore = 0;
    std::int64_t twice = 0;       // in the survey itself
    std::int64_t renewed = 0;     // former points that have moved
    double shift = 0;             // of the survey as a whole, where that is more than a metre
    double raised = 0;            // by which half of the renewed have at least gone up or down
    CodesOfSurvey::Recoded recoded;
    AmongFormer among;
    // Whose names former ones have that stay where they are.
    std::int64_t elsewhere = 0;
    c_RuTrTocka firstElsewhere;
    std::int64_t inSections = 0;  // that cross sections have at other heights
    // Former ones among those that came again.
    std::int64_t missing = 0;
    c_RuTrTocka firstMissing;
    std::int64_t deleted = 0;  // new ones that the user had deleted
    AcGePoint2d firstDeleted;
    LinesOfSurvey lines;
    FarPoints far;
    MarksRead marks;
    LinesAlongMarks::LeftOut alongMarks;
};

// Adds the points of a file, of blocks or of other entities to a group. Some may come again, as from a survey
// that was adjusted anew, in whichever of these ways they came before, and also when only a break line or a
// design object has kept them. Side by side with the former ones they would make a saw of the ground.
//
// Only its name says that a point is a former one: it lies within a metre of that, or the whole survey has
// moved as FindSurveyShift knows it. Every survey has a point 1, and all points of a profile or of a kerb may
// have one name. So they must also have kept their figure, as those measured along the same edge on another
// day don't. All these take their new places and heights, but for heights that the user has typed, and where
// the drawing shows them, it does so anew. What stands there already, be it a line's vertex, takes their
// stead.
//
// A point that comes again, with or without a name, also takes a code that was corrected: see CodesOfSurvey.
//
// Whatever else looks like a former point stays beside it, and is told: the top of a wall also lies right
// beside its foot.
SurveyRead AddSurvey(c_RuTrDatabase& database, const c_RuTrSkupTock& group, std::vector<c_RuTrTocka> points);

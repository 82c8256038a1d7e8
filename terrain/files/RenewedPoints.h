#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <map>

// Points of a file or of blocks that come again under their names, as from a survey that was adjusted anew,
// in whichever of these two ways they came before, and also when only a break line or a design object has
// kept them. They take the place of the former ones, which lie within a metre: side by side they would make a
// saw of the ground. Right at the old place the former height stays, as with all points: it may have been
// corrected by hand. Only where most points have other heights now, and some have moved, all take the new
// ones.
//
// Every survey has a point 1, and all points of a profile may have its name. So a point only counts as one of
// that name beside it, and a file as one that comes again if more of its points do than would by chance.
//
// A survey that was transformed otherwise has moved as a whole. Then its points are looked for so far beside.
// It keeps its figure and its heights to a rounding, and still covers most of its former place: what was
// built twice stands beside it. One that has no names, or others than before, moves nothing: the top of a
// wall also lies right beside its foot.
class RenewedPoints {
public:
    RenewedPoints(c_RuTrDatabase& database, const c_RuTrSkupTock& group);

    enum class Answer { AddNow, Waits, WaitsForHeight };
    // Those that wait do so until all have been shown; the last ones stand where they did, at another height.
    Answer Take(const c_RuTrTocka& tocka);

    struct Result {
        void Print() const;  // says what has moved

        std::int64_t renewed = 0;
        std::int64_t refused = 0;  // of those that waited for their height
        double shift = 0;          // of the survey as a whole, where that is more than a metre
        std::int64_t beside = 0;   // former ones that have stayed, since others may stand beside them
        // Former ones among those that came again.
        std::int64_t missing = 0;
        c_RuTrTocka firstMissing;
    };
    // What else has waited in vain is added to the group. Where the drawing shows the points, it does so
    // anew.
    Result Finish();

private:
    struct Former {
        AcGePoint2d place;
        c_RuTrTockaId id;
        c_RuTrSkupTockId group;  // 0 for one that is only kept
        bool isFound = false;
    };
    struct Points {
        std::vector<Former> formers;  // in columns, see ColumnOf
        double reach = 0;             // metres within which one is found
        std::vector<c_RuTrTocka> beside;
        std::vector<c_RuTrTocka> far;  // added already
        std::int64_t known = 0;        // in the file
        std::int64_t again = 0;        // those of them that stand where they did
    };
    struct Move {
        c_RuTrTockaId former;
        c_RuTrSkupTockId formerGroup;
        c_RuTrTocka renewed;
    };

    void AddFormer(const c_RuTrTocka& tocka, const c_RuTrSkupTockId& group);
    void AddKept();
    Answer TakeAtPlace(const c_RuTrTocka& tocka);
    bool HasOtherHeight(const Move& move) const;
    std::vector<const c_RuTrSkupTock*> GetFormerGroups() const;
    static double ReachAmong(const std::vector<Former>& formers);
    static Former* FindFormer(Points& points, const AcGePoint2d& place);
    bool HaveMovedAlike(Points& points) const;
    AcGeVector2d FindShift() const;
    std::vector<Move> FindMoves();
    bool MoveToFreePlace(const Move& move);
    std::int64_t CountBeside() const;
    void AddThoseBeside();
    void FindMissing(Result& result);
    void DrawAnew() const;

    c_RuTrDatabase& m_database;
    const c_RuTrSkupTock& m_group;
    c_RuTrTockaId m_lastBefore;
    std::map<std::string, Points, std::less<>> m_points;
    std::int64_t m_shown = 0;
    std::int64_t m_known = 0;
    std::int64_t m_again = 0;
    AcGeVector2d m_shift;
    std::vector<Move> m_otherHeights;  // right at the old place
    c_RuTrTockaIdArray m_found;        // former ones
};

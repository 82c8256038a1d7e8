#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <map>

// Points of a file that come again under their names, as from a survey that was adjusted anew. They take the
// place of the former ones, which lie within a metre: side by side they would make a saw of the ground. Right
// at the old place the former height stays, as with all points: it may have been corrected by hand.
//
// Every survey has a point 1, and all points of a profile may have its name. So a point only counts as one of
// that name beside it, and a file as one that comes again if more of its points do than would by chance.
class RenewedPoints {
public:
    RenewedPoints(c_RuTrDatabase& database, const c_RuTrSkupTock& group);

    // False for a point that is to be added now. Others wait until all have been shown.
    bool Take(const c_RuTrTocka& tocka);
    // Gives the number of points that have moved. What waited in vain is added to the group.
    std::int64_t Finish();

private:
    struct Former {
        AcGePoint2d place;
        c_RuTrTockaId id;
        bool isFound = false;
    };
    struct Points {
        std::vector<Former> formers;  // from west to east
        std::vector<c_RuTrTocka> beside;
    };
    struct Move {
        c_RuTrTockaId former;
        c_RuTrTocka renewed;
    };

    static Former* FindFormer(Points& points, const AcGePoint2d& place);
    std::vector<Move> FindMoves();
    bool MoveToFreePlace(const Move& move);

    c_RuTrDatabase& m_database;
    const c_RuTrSkupTock& m_group;
    std::map<std::string, Points, std::less<>> m_points;
    std::int64_t m_known = 0;  // the points of the file whose names the group has
    std::int64_t m_again = 0;  // those of them that stand where they did
};

#pragma once

#include "platform/geometry/BoxTree.h"
#include "terrain/model/TerrainDatabase.h"

#include <functional>
#include <map>
#include <optional>

// Break lines of a drawing that come again, as from a survey that was corrected. Side by side with the former
// ones they would make a saw of the ground. They have no names: so a line counts as one that was there if it
// runs beside it from vertex to vertex, in whichever direction, within a metre.
//
// A kerb's top runs likewise beside its foot, which another drawing may have brought. So a new line only
// takes the place of the former one where all its vertices have stayed, to some centimetres. One that was
// measured anew has other vertices, and also stays beside it.
//
// Where lines cross at different heights, the ground has the first one's. So all come to stand in the order
// in which the drawing has them, as if it were read at once, and keep the places of the former ones; but none
// that is new comes before another drawing's.
class RenewedLines {
public:
    // For lines of that group.
    RenewedLines(c_RuTrDatabase& database, const c_RuTrSkupNizovId& group);

    // Each line in turn, which has to stay where it is until Finish adds them. Of a line with arcs, former
    // versions took only the chords.
    void Take(const AcGePoint3dArray& vertices, const AcGePoint3dArray& chords);

    // Adds a line; 0 when there is no room for it.
    using Add = std::function<c_RuTrNizId(const AcGePoint3dArray& vertices)>;
    struct Result {
        int renewed = 0;
        int beside = 0;  // whose former ones have stayed
        AcGePoint2d firstBeside;
        int refused = 0;
    };
    Result Finish(const Add& add);

private:
    struct Former {
        c_RuTrNizId id;
        std::size_t place;  // in the group
        bool constraint;
        AcGePoint3dArray vertices;
        bool isFound = false;
    };
    struct Line {
        const AcGePoint3dArray& vertices;
        const Former* former = nullptr;  // in whose stead it comes
        c_RuTrNizId niz{};
    };

    // From one vertex of a former line to the next.
    struct Piece {
        AcGePoint3d from, to;
    };

    void CollectPieces();
    Former* FindFormer(const AcGePoint3dArray& vertices);
    // At other heights, whatever its vertices.
    bool RunsBesideFormer(const AcGePoint3dArray& vertices) const;
    void Renew(Line& line, const Add& add);
    c_RuTrDatabase::NiziInStead FindPlaces() const;
    void NoteBeside(const AcGePoint3dArray& vertices);

    c_RuTrDatabase& m_database;
    // By the number of their vertices and the place of their western end.
    std::multimap<std::pair<std::size_t, double>, Former> m_formers;
    std::vector<Piece> m_pieces;
    std::optional<BoxTree> m_places;  // of these
    std::vector<Line> m_lines;
    Result m_result;
};

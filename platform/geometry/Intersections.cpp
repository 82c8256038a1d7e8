/*
 * Finds the places where two curves meet, in order along the first. Box trees pick out pairs of
 * pieces that come near each other, and their contacts are lined up by the length travelled on the
 * first curve. Contacts between which the curves stay together are merged into stretches, and of a
 * stretch only its ends count as crossings. At last, places met more than once are reduced to
 * their first occurrence.
 */
#include "platform/geometry/BoxTree.h"
#include "platform/geometry/PieceContacts.h"

#include <algorithm>

namespace {

struct Contact {
    CurveCrossing2d crossing;
    bool isSharp;
    double travelled;  // along the first curve
    double together;   // the same up to where the curves stay together from here
};

// Contacts between which the curves stay together, as a range of a list in order along the first curve.
struct Stretch {
    // Never empty, and valid only while the list of contacts lives unchanged.
    std::vector<Contact>::const_iterator begin;
    std::vector<Contact>::const_iterator end;
};

std::vector<Contact> AllContacts(const std::vector<CurvePiece>& first, const std::vector<CurvePiece>& second,
                                 double tolerance) {
    const auto treeOf = [](const std::vector<CurvePiece>& pieces, double margin) {
        return BoxTree(pieces.size(), [&](std::size_t i) { return pieces[i].piece.box(margin); });
    };

    // The length travelled before each piece: pieces of length 5 and 3 give 0, 5 and 8, so a
    // contact 2 into the second lies at 7.
    std::vector<double> starts;
    starts.reserve(first.size() + 1);
    starts.push_back(0);
    for (const CurvePiece& each : first) starts.push_back(starts.back() + each.piece.reach.upper);

    std::vector<Contact> contacts;
    // Growing the boxes of one side by the tolerance is enough to find every pair within it.
    treeOf(first, tolerance).forEachPair(treeOf(second, 0), [&](std::size_t i, std::size_t j) {
        const std::vector<PieceContact> found = ContactsOf(first[i].piece, second[j].piece, tolerance);
        for (std::size_t k = 0; k < found.size(); ++k) {
            const PieceContact& each = found[k];
            // Relies on goesOn never being set for the last contact of a pair, since the next one
            // is read unchecked.
            const PieceContact& last = each.goesOn ? found[k + 1] : each;
            contacts.push_back(
                {{each.point, first[i].parameterAt(each.first), second[j].parameterAt(each.second)},
                 each.isSharp,
                 starts[i] + each.first,
                 starts[i] + last.first});
        }
    });
    // The tree gives pairs in its own order, but StretchesOf looks only at how far earlier
    // contacts reached.
    std::sort(contacts.begin(), contacts.end(),
              [](const Contact& a, const Contact& b) { return a.travelled < b.travelled; });
    return contacts;
}

// Merges overlapping ranges from travelled to together. Ranges 2 to 5, 5 to 9 and 12 to 12 give
// two stretches: 9 is reached before 12 opens a new one.
std::vector<Stretch> StretchesOf(const std::vector<Contact>& contacts, const AcGeTol& tol) {
    std::vector<Stretch> stretches;
    // Lets the first contact open a stretch, so that back() below has one to extend.
    double together = -INFINITY;
    for (auto each = contacts.begin(); each != contacts.end(); ++each) {
        const bool goesOn = each->travelled <= together + tol.equalPoint;
        if (goesOn)
            stretches.back().end = each + 1;
        else
            stretches.push_back({each, each + 1});
        // A short contact within a longer range must not pull the reach back: after 2 to 9, one at
        // 4 leaves it at 9.
        together = std::max(together, each->together);
    }
    return stretches;
}

// The two ends of a stretch, which are the same for a mere point. True crossings count before places where
// the curves only come near each other.
std::pair<CurveCrossing2d, CurveCrossing2d> EndsOf(const Stretch& stretch) {
    const auto isSharp = [](const Contact& contact) { return contact.isSharp; };
    const auto first = std::find_if(stretch.begin, stretch.end, isSharp);
    if (first == stretch.end) return {stretch.begin->crossing, (stretch.end - 1)->crossing};
    // The reversed search still includes first itself, so it always finds one. With a single true
    // crossing both ends are the same.
    const auto last = std::find_if(std::reverse_iterator(stretch.end), std::reverse_iterator(first), isSharp);
    return {first->crossing, last->crossing};
}

// Leaves each place once, as it comes first.
void RemoveRepeated(std::vector<CurveCrossing2d>& crossings, const AcGeTol& tol) {
    // Sorts indices instead of crossings, which keep their order along the curve, so that only
    // neighbours in x need comparing.
    std::vector<std::size_t> byX(crossings.size());
    for (std::size_t i = 0; i < byX.size(); ++i) byX[i] = i;
    std::sort(byX.begin(), byX.end(),
              [&](std::size_t a, std::size_t b) { return crossings[a].point.x < crossings[b].point.x; });

    std::vector<bool> isRepeated(crossings.size());
    for (std::size_t i = 0; i < byX.size(); ++i) {
        const AcGePoint2d& point = crossings[byX[i]].point;
        for (std::size_t j = i + 1; j < byX.size(); ++j) {
            const AcGePoint2d& other = crossings[byX[j]].point;
            if (other.x - point.x > tol.equalPoint) break;
            // The higher index comes later along the curve and goes. Repeated ones still count: at
            // 0, 0.8 and 1.6 tolerances only the first stays.
            if (other.isEqualTo(point, tol)) isRepeated[std::max(byX[i], byX[j])] = true;
        }
    }
    std::size_t index = 0;
    std::erase_if(crossings, [&](const CurveCrossing2d&) { return isRepeated[index++]; });
}

// There must be at least one piece.
bool IsClosed(const std::vector<CurvePiece>& pieces, const AcGeTol& tol) {
    const PathPiece& first = pieces.front().piece;
    return first.pointAt(first.reach.lower).isEqualTo(pieces.back().piece.end, tol);
}

std::vector<CurveCrossing2d> CrossingsAlong(const std::vector<CurvePiece>& first,
                                            const std::vector<CurvePiece>& second, const AcGeTol& tol) {
    const std::vector<Contact> contacts = AllContacts(first, second, tol.equalPoint);
    // What follows needs a first stretch and, for IsClosed, a first piece.
    if (contacts.empty()) return {};
    std::vector<std::pair<CurveCrossing2d, CurveCrossing2d>> stretches;
    for (const Stretch& stretch : StretchesOf(contacts, tol)) stretches.push_back(EndsOf(stretch));

    // A stretch that passes the point where a closed curve begins has no end there.
    auto& [front, frontEnd] = stretches.front();
    auto& [backStart, back] = stretches.back();
    const auto isLong = [&](const auto& stretch) {
        return !stretch.first.point.isEqualTo(stretch.second.point, tol);
    };
    // With a single stretch, front and back would be the same one. Both must be long, as a mere
    // point at the beginning is a crossing of its own.
    if (stretches.size() > 1 && IsClosed(first, tol) &&
        front.point.isEqualTo(first.front().piece.start, tol) && back.point.isEqualTo(front.point, tol) &&
        isLong(stretches.front()) && isLong(stretches.back())) {
        // Both stretches shrink to their far ends: on a closed curve of length 20, stretches 0 to
        // 3 and 18 to 20 leave crossings at 3 and 18.
        front = frontEnd;
        back = backStart;
    }

    std::vector<CurveCrossing2d> crossings;
    for (const auto& [begin, end] : stretches) {
        crossings.push_back(begin);
        if (end.point != begin.point) crossings.push_back(end);
    }
    // A place that the first curve passes twice lies in separate stretches and would otherwise be
    // listed twice.
    if (crossings.size() > 1) RemoveRepeated(crossings, tol);
    return crossings;
}

std::vector<CurvePiece> ExtendedPiecesOf(const AcGeCurve2d& curve, bool extend, const AcGeTol& tol) {
    std::vector<CurvePiece> pieces = PiecesOf(curve);
    // A closed curve has no ends to extend.
    if (!extend || pieces.empty() || IsClosed(pieces, tol)) return pieces;
    PathPiece& first = pieces.front().piece;
    PathPiece& last = pieces.back().piece;
    // Both references name the same piece here, so it is extended at both ends in one call.
    if (&first == &last) {
        first = first.extended(true, true);
    } else {
        first = first.extended(true, false);
        last = last.extended(false, true);
    }
    return pieces;
}

}  // namespace

std::vector<CurveCrossing2d> Intersect(const AcGeCurve2d& first, const AcGeCurve2d& second,
                                       const AcGeTol& tol) {
    return IntersectExtended(first, false, second, false, tol);
}

// Swapping the curves changes the order of the result, which follows the first one.
std::vector<CurveCrossing2d> IntersectExtended(const AcGeCurve2d& first, bool extendFirst,
                                               const AcGeCurve2d& second, bool extendSecond,
                                               const AcGeTol& tol) {
    return CrossingsAlong(ExtendedPiecesOf(first, extendFirst, tol),
                          ExtendedPiecesOf(second, extendSecond, tol), tol);
}

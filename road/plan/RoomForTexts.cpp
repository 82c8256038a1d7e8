/*
 * Chooses a displacement for each group of texts so that they keep clear of each other, stay
 * nearest to their own mark and cross few lines. Room works through the labels in the given order.
 * Take picks the cheapest free way; if there is none, AskOthers tries to clear one by moving the
 * labels that block it, and puts them back if one of them finds no other way. Go records each
 * decision, and later searches test against what it recorded. Box trees narrow down the candidates
 * before the exact tests on corners and sides.
 */
#include "road/plan/RoomForTexts.h"

#include "platform/geometry/BoxTree.h"

#include <ranges>

namespace {

// The gap that texts keep, in shares of the taller one's height: in one line it is that between words.
constexpr double GapInLine = 0.8;
constexpr double Gap = 0.2;

// So many ways further down its list a text goes to escape from a line.
constexpr std::size_t WaysForALine = 12;

// Takes the corners by value, so the caller's text stays where it was.
TextCorners Moved(TextCorners text, const AcGeVector2d& way) {
    for (AcGePoint2d& corner : text) corner = corner + way;
    return text;
}

double HeightOf(const TextCorners& text) {
    return text[0].distanceTo(text[3]);
}

// What stays the same wherever a text goes.
struct TextShape {
    // The sides are unit vectors, so a cross product with one of them is a distance in metres,
    // which can be compared with Touch. Moving a text changes neither them nor the height, so they
    // are worked out once per text.
    explicit TextShape(const TextCorners& text) : height(HeightOf(text)) {
        for (std::size_t i = 0; i < text.size(); ++i)
            sides[i] = (text[(i + 1) % text.size()] - text[i]).normal();
    }

    double height;
    std::array<AcGeVector2d, 4> sides;
};

// The way has to be a unit vector along the text's lower side. A text from (0, 0) to (10, 2),
// grown by 1.6 beside and 0.4 above, reaches from (-1.6, -0.4) to (11.6, 2.4).
TextCorners Grown(const TextCorners& text, const AcGeVector2d& way, double beside, double above) {
    const AcGeVector2d along = way * beside, up = -way.right() * above;
    return {text[0] - along - up, text[1] + along - up, text[2] + along + up, text[3] - along + up};
}

// With the room that it keeps.
AcGeBoundBlock2d BoxOfRoom(const TextCorners& text, const TextShape& shape) {
    AcGeBoundBlock2d box = BoxAround(text);
    box.grow(GapInLine * shape.height);
    return box;
}

// Covers the label on whichever way it takes, so the tree built from these boxes stays valid while
// labels move. A hit in the tree therefore means only that the label might be there.
AcGeBoundBlock2d BoxOfAllWays(const MovableTexts& label) {
    AcGeBoundBlock2d box;
    double height = 0;
    for (const TextCorners& text : label.texts) {
        height = std::max(height, HeightOf(text));
        for (const AcGeVector2d& way : label.ways) box.extend(BoxAround(Moved(text, way)));
    }
    box.grow(GapInLine * height);
    return box;
}

// Metres. What only touches doesn't meet, however its place was rounded.
constexpr double Touch = 0.001;

// Whether one side of the text parts it from all these points.
template <typename Points>
bool IsBesideAll(const TextCorners& text, const TextShape& shape, const Points& points) {
    // The corners run counter-clockwise, so the inside lies to the left of each side and a
    // positive cross product points inwards. One side with all points to its right, or at most
    // Touch to its left, is enough. This tries the sides of one text only; to part two texts,
    // callers ask both ways round.
    for (std::size_t i = 0; i < text.size(); ++i)
        if (std::ranges::all_of(
                points, [&](const auto& point) { return shape.sides[i].cross(point - text[i]) <= Touch; }))
            return true;
    return false;
}

template <typename Points>
bool IsBesideAll(const TextCorners& text, const Points& points) {
    return IsBesideAll(text, TextShape(text), points);
}

struct PlacedText {
    TextCorners text;
    AcGeBoundBlock2d box;  // with the room that it keeps
    // Points into the shapes that Room holds, so those must not be reallocated while texts are
    // placed.
    const TextShape* shape;
};

// The gap is measured by the taller text and added to one of the two only, so it isn't counted
// twice. For texts in line with a height of 2 it is 1.6 along the line and 0.4 across.
bool Meet(const PlacedText& a, const PlacedText& b) {
    constexpr double NearlyParallel = 0.95;
    if (a.box.isDisjoint(b.box)) return false;
    const double height = std::max(a.shape->height, b.shape->height);
    const AcGeVector2d& way = a.shape->sides[0];
    // 0.95 is the cosine of about 18 degrees. The absolute value lets texts that read in opposite
    // directions count as in line too.
    const bool areInLine = std::abs(way.dot(b.shape->sides[0])) > NearlyParallel;
    const TextCorners grown = Grown(a.text, way, (areInLine ? GapInLine : Gap) * height, Gap * height);
    return !IsBesideAll(grown, *a.shape, b.text) && !IsBesideAll(b.text, *b.shape, grown);
}

double DistanceTo(const PlanLine& line, const AcGePoint2d& point) {
    const AcGeVector2d way = line.to - line.from;
    const double square = way.dot(way);
    // The clamp keeps the nearest place on the line itself: from (0, 0) to (10, 0), the point (13,
    // 4) has a share of 1.3, which becomes 1 and gives a distance of 5. A line without length is
    // measured from its start.
    const double share = square > 0 ? std::clamp((point - line.from).dot(way) / square, 0.0, 1.0) : 0;
    return point.distanceTo(line.from + way * share);
}

// Of lines that run past the text at the same distance, the one nearer to its middle counts as nearer.
double DistanceTo(const std::vector<PlanLine>& mark, const TextCorners& text) {
    constexpr double ShareOfMiddle = 0.1;
    // A mark without lines stays infinitely far away, so it never counts as nearer than another.
    double toText = INFINITY, toMiddle = INFINITY;
    for (const PlanLine& line : mark) {
        toMiddle = std::min(toMiddle, DistanceTo(line, text[0] + (text[2] - text[0]) * 0.5));
        if (!IsBesideAll(text, std::array{line.from, line.to})) toText = 0;
        // Two lines that don't cross are nearest at an end of one of them, so it is enough to
        // measure the corners against the line and the line's ends against the sides.
        for (std::size_t i = 0; i < text.size(); ++i) {
            const PlanLine side{text[i], text[(i + 1) % text.size()]};
            toText = std::min({toText, DistanceTo(line, side.from), DistanceTo(side, line.from),
                               DistanceTo(side, line.to)});
        }
    }
    return toText + ShareOfMiddle * toMiddle;
}

AcGeBoundBlock2d BoxAround(const std::vector<PlanLine>& mark) {
    AcGeBoundBlock2d box;
    for (const PlanLine& line : mark) box.extend(AcGeBoundBlock2d(line.from, line.to));
    return box;
}

// Refers to the caller's labels and lines without copying them, so it must not outlive them.
class Room {
public:
    Room(const std::vector<MovableTexts>& labels, const std::vector<PlanLine>& lines)
        : m_labels(labels),
          m_lines(lines),
          m_ways(labels.size()),
          m_taken(labels.size()),
          m_takenBoxes(labels.size()),
          m_labelBoxes(labels.size(), [&](std::size_t i) { return BoxOfAllWays(labels[i]); }),
          m_markBoxes(labels.size(), [&](std::size_t i) { return BoxAround(labels[i].mark); }),
          m_lineBoxes(lines.size(),
                      [&](std::size_t i) { return AcGeBoundBlock2d(lines[i].from, lines[i].to); }) {
        for (const MovableTexts& label : labels) {
            m_shapes.emplace_back(label.texts.begin(), label.texts.end());
            // The remembered labels start at index 0, which exists as soon as there is a label,
            // and which blocks nothing until it is placed.
            m_lastInTheWay.emplace_back(label.ways.size());
        }
        // Starts after all shapes are stored, as placed texts point to them. A label gives way to
        // what has been taken when its turn comes, so the order of the list decides who is served
        // first.
        for (std::size_t i = 0; i < labels.size(); ++i) {
            if (StaysWhereItIs(i))
                Go(i, labels[i].ways.front());
            else if (!Take(i))
                AskOthers(i);
        }
    }

    const std::vector<std::optional<AcGeVector2d>>& GetWays() const { return m_ways; }

private:
    bool StaysWhereItIs(std::size_t i) const { return m_labels[i].ways.size() == 1; }

    // A way costs its rank plus 12 for each line through each text. If way 0 crosses one line it
    // costs 12, and a clear way 5 wins with 5. Since no way costs less than its rank, the search
    // ends once the rank reaches the least cost. The label must not be placed when this is called,
    // or it would find itself in the way.
    bool Take(std::size_t i) {
        const std::vector<AcGeVector2d>& ways = m_labels[i].ways;
        std::optional<AcGeVector2d> best;
        std::size_t least = SIZE_MAX;
        for (std::size_t rank = 0; rank < ways.size() && rank < least; ++rank) {
            const std::vector<PlacedText> texts = TextsOn(i, ways[rank]);
            if (!IsFree(texts, m_lastInTheWay[i][rank])) continue;
            std::size_t cost = rank;
            for (const PlacedText& one : texts) cost += WaysForALine * CountLinesThrough(one.text);
            if (cost < least && AreNearestToTheirMark(i, texts))
                std::tie(least, best) = std::pair(cost, ways[rank]);
        }
        // Without a result this leaves the label unplaced, so that it blocks nobody.
        Go(i, best);
        return best.has_value();
    }

    // Takes a way on which all others that stand there find another one.
    void AskOthers(std::size_t i) {
        // The first way that works is taken, without counting the lines on it. The others are
        // moved by Take and not by this method, so asking doesn't spread from label to label.
        for (const AcGeVector2d& way : m_labels[i].ways) {
            const std::vector<PlacedText> texts = TextsOn(i, way);
            if (!AreNearestToTheirMark(i, texts)) continue;
            const std::vector<std::size_t> others = FindInTheWay(texts);
            if (std::ranges::any_of(others, [&](std::size_t other) { return StaysWhereItIs(other); }))
                continue;
            std::vector<std::optional<AcGeVector2d>> before;
            // All of them leave before this label goes there and before the first one searches
            // again. Otherwise they would be blocked by places that are about to become free.
            for (const std::size_t other : others) {
                before.push_back(m_ways[other]);
                Go(other, {});
            }
            Go(i, way);
            if (std::ranges::all_of(others, [&](std::size_t other) { return Take(other); })) return;
            // The search stops at the first label that finds nothing, while those before it may
            // already have moved. Restoring each one's earlier way undoes both.
            Go(i, {});
            for (std::size_t k = 0; k < others.size(); ++k) Go(others[k], before[k]);
        }
    }

    // The way, the placed texts and their common box have to agree, so changes to them go through
    // here. An empty way removes the label from the field.
    void Go(std::size_t i, const std::optional<AcGeVector2d>& way) {
        m_ways[i] = way;
        m_taken[i].clear();
        m_takenBoxes[i] = {};
        if (way) m_taken[i] = TextsOn(i, *way);
        for (const PlacedText& taken : m_taken[i]) m_takenBoxes[i].extend(taken.box);
    }

    std::vector<PlacedText> TextsOn(std::size_t i, const AcGeVector2d& way) const {
        std::vector<PlacedText> texts;
        texts.reserve(m_shapes[i].size());
        for (std::size_t k = 0; k < m_shapes[i].size(); ++k) {
            const TextCorners text = Moved(m_labels[i].texts[k], way);
            texts.push_back({text, BoxOfRoom(text, m_shapes[i][k]), &m_shapes[i][k]});
        }
        return texts;
    }

    bool IsInTheWay(std::size_t i, const PlacedText& wanted) const {
        return !m_takenBoxes[i].isDisjoint(wanted.box) &&
               std::ranges::any_of(m_taken[i], [&](const PlacedText& taken) { return Meet(taken, wanted); });
    }

    // What was in the way the last time often still is.
    bool IsFree(const std::vector<PlacedText>& texts, std::size_t& last) const {
        // The remembered label is just a hint that saves a search in the tree. If it is no longer
        // in the way, the full search follows, so a stale hint doesn't change the answer.
        const auto isInTheWay = [&](const PlacedText& wanted) { return IsInTheWay(last, wanted); };
        return std::ranges::none_of(texts, isInTheWay) &&
               std::ranges::none_of(texts, [&](const PlacedText& wanted) {
                   return m_labelBoxes.anyNear(wanted.box, [&](std::size_t i) {
                       const bool isFound = IsInTheWay(i, wanted);
                       if (isFound) last = i;
                       return isFound;
                   });
               });
    }

    std::vector<std::size_t> FindInTheWay(const std::vector<PlacedText>& texts) const {
        std::vector<std::size_t> found;
        for (const PlacedText& wanted : texts)
            m_labelBoxes.anyNear(wanted.box, [&](std::size_t i) {
                // Several texts of the group may run into the same label, which must be listed
                // once, as it is moved and restored once. Returning false keeps the search going
                // through all candidates.
                if (std::ranges::find(found, i) == found.end() && IsInTheWay(i, wanted)) found.push_back(i);
                return false;
            });
        return found;
    }

    bool AreNearestToTheirMark(std::size_t i, const std::vector<PlacedText>& texts) const {
        const MovableTexts& label = m_labels[i];
        return label.mark.empty() || std::ranges::all_of(texts, [&](const PlacedText& placed) {
                   const TextCorners& text = placed.text;
                   const double distance = DistanceTo(label.mark, text);
                   AcGeBoundBlock2d box = BoxAround(text);
                   // A mark that counts as nearer must lie within this distance of the text, so
                   // the grown box misses none. The label's own mark turns up as well, but isn't
                   // nearer than itself.
                   box.grow(distance);
                   return !m_markBoxes.anyNear(box, [&](std::size_t other) {
                       return m_labels[other].kindOfMark == label.kindOfMark &&
                              DistanceTo(m_labels[other].mark, text) < distance - Touch;
                   });
               });
    }

    std::size_t CountLinesThrough(const TextCorners& text) const {
        std::size_t count = 0;
        m_lineBoxes.anyNear(BoxAround(text), [&](std::size_t i) {
            count += IsCrossed(text, m_lines[i]);
            return false;
        });
        return count;
    }

    const std::vector<MovableTexts>& m_labels;
    const std::vector<PlanLine>& m_lines;
    std::vector<std::optional<AcGeVector2d>> m_ways;
    std::vector<std::vector<TextShape>> m_shapes;  // of each label's texts
    std::vector<std::vector<PlacedText>> m_taken;  // by each label
    std::vector<AcGeBoundBlock2d> m_takenBoxes;
    std::vector<std::vector<std::size_t>> m_lastInTheWay;  // a label, for each way of each label
    BoxTree m_labelBoxes;
    BoxTree m_markBoxes;
    BoxTree m_lineBoxes;
};

}  // namespace

AcGeBoundBlock2d BoxAround(const TextCorners& text) {
    AcGeBoundBlock2d box;
    for (const AcGePoint2d& corner : text) box.extend(corner);
    return box;
}

bool Overlap(const TextCorners& a, const TextCorners& b) {
    return !BoxAround(a).isDisjoint(BoxAround(b)) && !IsBesideAll(a, b) && !IsBesideAll(b, a);
}

bool IsCrossed(const TextCorners& text, const PlanLine& line) {
    if (BoxAround(text).isDisjoint(BoxAround(line))) return false;
    const AcGeVector2d way = (line.to - line.from).normal();
    // The cross products are the corners' distances from the line, positive to its left. A text
    // between y = 0 and 2 gives -1 and 1 for a line along y = 1, which is crossed, but 0 and 2 for
    // one along y = 0, which only touches.
    const auto [right, left] =
        std::ranges::minmax(text | std::views::transform([&](const AcGePoint2d& corner) {
                                return way.cross(corner - line.from);
                            }));
    return right < -Touch && left > Touch && !IsBesideAll(text, std::array{line.from, line.to});
}

std::vector<std::optional<AcGeVector2d>> FindRoom(const std::vector<MovableTexts>& labels,
                                                  const std::vector<PlanLine>& lines) {
    // The result is copied out before the temporary Room is gone.
    return Room(labels, lines).GetWays();
}

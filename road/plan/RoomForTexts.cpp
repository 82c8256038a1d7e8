#include "road/plan/RoomForTexts.h"

#include "platform/geometry/BoxTree.h"

#include <ranges>

namespace {

// The gap that texts keep, in shares of the taller one's height: in one line it is that between words.
constexpr double GapInLine = 0.8;
constexpr double Gap = 0.2;

// So many ways further down its list a text goes to escape from a line.
constexpr std::size_t WaysForALine = 12;

TextCorners Moved(TextCorners text, const AcGeVector2d& way) {
    for (AcGePoint2d& corner : text) corner = corner + way;
    return text;
}

double HeightOf(const TextCorners& text) {
    return text[0].distanceTo(text[3]);
}

AcGeVector2d WayOf(const TextCorners& text) {
    return (text[1] - text[0]).normal();
}

TextCorners Grown(const TextCorners& text, double beside, double above) {
    const AcGeVector2d along = WayOf(text) * beside, up = -WayOf(text).right() * above;
    return {text[0] - along - up, text[1] + along - up, text[2] + along + up, text[3] - along + up};
}

AcGeBoundBlock2d BoxAround(const TextCorners& text) {
    AcGeBoundBlock2d box;
    for (const AcGePoint2d& corner : text) box.extend(corner);
    return box;
}

// With the room that it keeps.
AcGeBoundBlock2d BoxOfRoom(const TextCorners& text) {
    AcGeBoundBlock2d box = BoxAround(text);
    box.grow(GapInLine * HeightOf(text));
    return box;
}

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
bool IsBesideAll(const TextCorners& text, const Points& points) {
    for (std::size_t i = 0; i < text.size(); ++i) {
        const AcGeVector2d side = (text[(i + 1) % text.size()] - text[i]).normal();
        if (std::ranges::all_of(points,
                                [&](const auto& point) { return side.cross(point - text[i]) <= Touch; }))
            return true;
    }
    return false;
}

bool Meet(const TextCorners& a, const TextCorners& b) {
    constexpr double NearlyParallel = 0.95;
    const double height = std::max(HeightOf(a), HeightOf(b));
    const bool areInLine = std::abs(WayOf(a).dot(WayOf(b))) > NearlyParallel;
    return Overlap(Grown(a, (areInLine ? GapInLine : Gap) * height, Gap * height), b);
}

bool IsCrossed(const TextCorners& text, const PlanLine& line) {
    const AcGeVector2d way = (line.to - line.from).normal();
    const auto [right, left] =
        std::ranges::minmax(text | std::views::transform([&](const AcGePoint2d& corner) {
                                return way.cross(corner - line.from);
                            }));
    return right < -Touch && left > Touch && !IsBesideAll(text, std::array{line.from, line.to});
}

class Room {
public:
    Room(const std::vector<MovableTexts>& labels, const std::vector<PlanLine>& lines)
        : m_labels(labels),
          m_lines(lines),
          m_taken(labels.size()),
          m_labelBoxes(labels.size(), [&](std::size_t i) { return BoxOfAllWays(labels[i]); }),
          m_lineBoxes(lines.size(),
                      [&](std::size_t i) { return AcGeBoundBlock2d(lines[i].from, lines[i].to); }) {}

    std::optional<AcGeVector2d> Take(std::size_t i) {
        const std::vector<AcGeVector2d>& ways = m_labels[i].ways;
        std::optional<AcGeVector2d> best;
        std::size_t least = SIZE_MAX;
        for (std::size_t rank = 0; rank < ways.size() && rank < least; ++rank) {
            const std::vector<TextCorners> texts = TextsOn(i, ways[rank]);
            if (!std::ranges::all_of(texts, [&](const TextCorners& text) { return IsFree(text); })) continue;
            std::size_t cost = rank;
            for (const TextCorners& text : texts) cost += WaysForALine * CountLinesThrough(text);
            if (cost < least) std::tie(least, best) = std::pair(cost, ways[rank]);
        }
        if (!best) return best;
        for (const TextCorners& text : TextsOn(i, *best)) m_taken[i].push_back({text, BoxOfRoom(text)});
        return best;
    }

private:
    struct Taken {
        TextCorners text;
        AcGeBoundBlock2d box;
    };

    std::vector<TextCorners> TextsOn(std::size_t i, const AcGeVector2d& way) const {
        std::vector<TextCorners> texts = m_labels[i].texts;
        for (TextCorners& text : texts) text = Moved(text, way);
        return texts;
    }

    bool IsFree(const TextCorners& text) const {
        const AcGeBoundBlock2d box = BoxOfRoom(text);
        return !m_labelBoxes.anyNear(box, [&](std::size_t i) {
            return std::ranges::any_of(m_taken[i], [&](const Taken& taken) {
                return !taken.box.isDisjoint(box) && Meet(taken.text, text);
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
    std::vector<std::vector<Taken>> m_taken;  // by each label
    BoxTree m_labelBoxes;
    BoxTree m_lineBoxes;
};

}  // namespace

bool Overlap(const TextCorners& a, const TextCorners& b) {
    return !IsBesideAll(a, b) && !IsBesideAll(b, a);
}

std::vector<std::optional<AcGeVector2d>> FindRoom(const std::vector<MovableTexts>& labels,
                                                  const std::vector<PlanLine>& lines) {
    Room room(labels, lines);
    std::vector<std::optional<AcGeVector2d>> ways;
    for (std::size_t i = 0; i < labels.size(); ++i) ways.push_back(room.Take(i));
    return ways;
}

/*
 * Finds room for a box among the texts, lines and filled outlines of pictures. Add gathers these
 * shapes, Cross tells whether a box is hit where it lies, and FindWayToRoom tries shifts of whole
 * steps, the nearest first. The box that has found its place isn't remembered: the caller has to
 * Add its picture if later ones are to keep clear of it.
 */
#include "road/drawing/FreePlace.h"

#include "platform/geometry/BoxTree.h"

namespace {

TextCorners CornersOf(const AcGeBoundBlock2d& box) {
    const AcGePoint2d &low = box.minPoint(), &high = box.maxPoint();
    return {low, {high.x, low.y}, high, {low.x, high.y}};
}

AcGeBoundBlock2d Moved(const AcGeBoundBlock2d& box, const AcGeVector2d& way) {
    return {box.minPoint() + way, box.maxPoint() + way};
}

// The ways of whole steps.
const std::vector<AcGeVector2d>& ShortestFirst() {
    // Built and sorted once, as there are 161 times 161 ways. The first is no shift at all, so a
    // box that lies free stays where it is.
    static const std::vector<AcGeVector2d> ways = [] {
        constexpr int Farthest = 80;
        std::vector<AcGeVector2d> all;
        for (int right = -Farthest; right <= Farthest; ++right)
            for (int up = -Farthest; up <= Farthest; ++up) all.push_back({double(right), double(up)});
        std::ranges::sort(all, {}, &AcGeVector2d::length);
        return all;
    }();
    return ways;
}

}  // namespace

AcGeBoundBlock2d SeenPicture::GetBox() const {
    AcGeBoundBlock2d box;
    for (const TextCorners& text : texts) box.extend(BoxAround(text));
    for (const PlanLine& line : lines) box.extend(BoxAround(line));
    return box;
}

void TakenPlaces::Add(const SeenPicture& shown) {
    std::ranges::copy(shown.texts, std::back_inserter(m_texts));
    std::ranges::copy(shown.lines, std::back_inserter(m_lines));
    for (const BulgePath& outline : shown.filled) {
        c_PolyLine2d& ring = m_filled.emplace_back();
        for (const auto& vertex : outline) ring.emplace_back(vertex.point);
        // The first point is repeated, so that pairs of neighbours in the ring include the closing
        // edge. Arcs of the outline are taken as chords.
        if (!outline.empty()) ring.emplace_back(outline.front().point);
    }
}

bool TakenPlaces::Cross(const AcGeBoundBlock2d& box) const {
    const TextCorners corners = CornersOf(box);
    return std::ranges::any_of(m_lines, [&](const PlanLine& line) { return IsCrossed(corners, line); }) ||
           std::ranges::any_of(m_texts, [&](const TextCorners& text) { return Overlap(corners, text); });
}

AcGeVector2d TakenPlaces::FindWayToRoom(const AcGeBoundBlock2d& box, double step, double lowest) const {
    std::vector<PlanLine> lines = m_lines;
    for (const TextCorners& text : m_texts)
        for (std::size_t i = 0; i < text.size(); ++i) lines.push_back({text[i], text[(i + 1) % text.size()]});
    for (const c_PolyLine2d& ring : m_filled)
        for (std::size_t i = 1; i < ring.size(); ++i) lines.push_back({ring[i - 1], ring[i]});
    const BoxTree boxes(lines.size(), [&](std::size_t i) { return BoxAround(lines[i]); });
    // Starts from the box itself, so its present place counts as within the picture.
    AcGeBoundBlock2d picture = box;
    for (const PlanLine& line : lines) picture.extend(BoxAround(line));

    const auto isFree = [&](AcGeBoundBlock2d place) {
        place.grow(step / 2);
        const TextCorners corners = CornersOf(place);
        // A box that lies wholly inside a filled ring crosses none of its edges; only its middle
        // gives it away.
        const AcGePoint2d middle = place.minPoint() + (place.maxPoint() - place.minPoint()) * 0.5;
        return !boxes.anyNear(place, [&](std::size_t i) { return IsCrossed(corners, lines[i]); }) &&
               std::ranges::none_of(m_filled,
                                    [&](const c_PolyLine2d& ring) { return ring.IsPointInside(middle); });
    };
    // The second round takes just the places that the first passed over, so a far place within the
    // picture wins over a near one outside.
    for (const bool isInPicture : {true, false})
        for (const AcGeVector2d& steps : ShortestFirst()) {
            const AcGeVector2d way = steps * step;
            const AcGeBoundBlock2d place = Moved(box, way);
            const bool isWithin = picture.contains(place.minPoint()) && picture.contains(place.maxPoint());
            if (isWithin == isInPicture && place.minPoint().y > lowest && isFree(place)) return way;
        }
    // No shift also means that no room was found; Cross can tell the two apart for lines and
    // texts.
    return {};
}

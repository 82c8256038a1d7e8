/*
 * Finds which lines of a drawing are already in a group, so that these are renewed in their places
 * instead of being added twice. The constructor sorts the former lines by number of vertices and
 * west end, and collects their pieces for searches by place. Take is called for the lines in the
 * drawing's order and matches them; nothing in the database changes until Finish, which adds them
 * all and sets their order. Lines point into m_formers, so nothing may be added to or removed from
 * it after the first Take.
 */
#include "terrain/files/RenewedLines.h"

#include "platform/geometry/Curves.h"

#include <algorithm>

namespace {

// Within this a line is taken for a former one; the two limits below decide whether it has stayed.
constexpr double Farthest = 1;  // metres

// Where a vertex has stayed. Nothing is lost when one so near was meant to stand beside it.
constexpr double Beside = 0.05;
constexpr double SameHeight = 0.02;

// The same for both directions of a line, so one that was turned keeps its key. The line must not
// be empty.
double WestEnd(const AcGePoint3dArray& vertices) {
    return std::min(vertices.front().x, vertices.back().x);
}

bool IsWithin(double distance, const AcGePoint3dArray& a, const AcGePoint3dArray& b) {
    return std::ranges::equal(a, b, [&](const AcGePoint3d& one, const AcGePoint3d& other) {
        return one.plan().distanceTo(other.plan()) <= distance;
    });
}

bool HasStayed(const AcGePoint3dArray& before, const AcGePoint3dArray& now) {
    // Must hold for all vertices: one that moved by 0.03 m and rose by 0.01 m has stayed, one that
    // rose by 0.05 m hasn't.
    return IsWithin(Beside, before, now) &&
           std::ranges::equal(before, now, [](const AcGePoint3d& former, const AcGePoint3d& vertex) {
               return std::abs(vertex.z - former.z) <= SameHeight;
           });
}

}  // namespace

RenewedLines::RenewedLines(c_RuTrDatabase& database, const c_RuTrSkupNizovId& group) : m_database(database) {
    const std::vector<c_RuTrNizId>& nizi = database.FindSkupNizov(group)->GetNizIds();
    for (std::size_t i = 0; i < nizi.size(); ++i) {
        const c_RuTrNiz* const niz = database.FindNiz(nizi[i]);
        if (!niz || niz->IsEmpty()) continue;
        Former former{nizi[i], i, niz->constraint, {}};
        niz->GetPoints3d(former.vertices);
        // Made before the move below, which takes the vertices away.
        const std::pair key(former.vertices.size(), WestEnd(former.vertices));
        m_formers.emplace(key, std::move(former));
    }
    CollectPieces();
}

void RenewedLines::CollectPieces() {
    for (const auto& [key, former] : m_formers)
        for (std::size_t i = 1; i < former.vertices.size(); ++i)
            m_pieces.push_back({former.vertices[i - 1], former.vertices[i]});
    // The search gives indexes into m_pieces, so that list must stay as it is from here on.
    m_places.emplace(m_pieces.size(), [&](std::size_t i) {
        return AcGeBoundBlock2d(m_pieces[i].from.plan(), m_pieces[i].to.plan());
    });
}

bool RenewedLines::RunsBesideFormer(const AcGePoint3dArray& vertices) const {
    constexpr double Near = 0.3, OtherHeight = 0.1;  // metres
    const auto isBeside = [&](const AcGePoint3d& vertex) {
        bool isNear = false;
        AcGeBoundBlock2d box(vertex.plan(), vertex.plan());
        box.grow(Near);
        // A piece near enough at another height sets isNear and the search goes on; one at the
        // same height settles that the vertex lies on a former line.
        const bool isOnFormer = m_places->anyNear(box, [&](std::size_t i) {
            const auto& [from, to] = m_pieces[i];
            const auto [foot, share] = AcGeLineSeg2d(from.plan(), to.plan()).closestPoint(vertex.plan());
            if (foot.distanceTo(vertex.plan()) > Near) return false;
            isNear = true;
            return std::abs(std::lerp(from.z, to.z, share) - vertex.z) <= OtherHeight;
        });
        return isNear && !isOnFormer;
    };
    // More than half of the vertices: 3 of 5 are enough, 2 of 4 aren't.
    return 2 * std::ranges::count_if(vertices, isBeside) > std::ssize(vertices);
}

// The nearest by its first vertex that no other line was found to be; from now on in the same direction.
auto RenewedLines::FindFormer(const AcGePoint3dArray& vertices) -> Former* {
    Former* nearest = nullptr;
    const auto distanceTo = [&](const Former& former) {
        return former.vertices.front().plan().distanceTo(vertices.front().plan());
    };
    const double west = WestEnd(vertices);
    // Misses no match: if the vertices lie within Farthest of each other, so do the west ends, and
    // the number of vertices has to be equal anyway.
    auto one = m_formers.lower_bound({vertices.size(), west - Farthest});
    const auto end = m_formers.upper_bound({vertices.size(), west + Farthest});
    for (; one != end; ++one) {
        Former& former = one->second;
        if (former.isFound) continue;
        if (!IsWithin(Farthest, former.vertices, vertices)) {
            AcGePoint3dArray turned(former.vertices.rbegin(), former.vertices.rend());
            if (!IsWithin(Farthest, turned, vertices)) continue;
            // Turned for good, so that the distance here and HasStayed later compare the vertices
            // in the new line's order.
            former.vertices = std::move(turned);
        }
        if (!nearest || distanceTo(former) < distanceTo(*nearest)) nearest = &former;
    }
    return nearest;
}

void RenewedLines::Take(const AcGePoint3dArray& vertices, const AcGePoint3dArray& chords) {
    Line& line = m_lines.emplace_back(Line{vertices});
    // The chords are tried if no former line fits the vertices themselves.
    for (const AcGePoint3dArray* const shape : {&vertices, &chords}) {
        Former* const former = shape->empty() ? nullptr : FindFormer(*shape);
        if (!former) continue;
        // Set even if the line hasn't stayed, so that no later one is matched with it. In that
        // case line.former stays null: the former line is kept and the new one is added beside it.
        former->isFound = true;
        if (HasStayed(former->vertices, *shape))
            line.former = former;
        else
            NoteBeside(vertices);
        return;
    }
    if (RunsBesideFormer(vertices)) NoteBeside(vertices);
}

void RenewedLines::NoteBeside(const AcGePoint3dArray& vertices) {
    if (m_result.beside++ == 0) m_result.firstBeside = vertices.front().plan();
}

auto RenewedLines::Finish(const Add& add) -> Result {
    // All matched lines give up their points before the first is added again, so that none meets
    // the old points of one still to be renewed.
    for (const Line& line : m_lines)
        if (line.former) m_database.RemoveNizTocke(line.former->id);
    for (Line& line : m_lines)
        if (line.former) Renew(line, add);
    for (Line& line : m_lines) {
        if (line.former) continue;
        line.niz = add(line.vertices);
        m_result.refused += !line.niz;
    }
    // Comes last, since FindPlaces needs the ids that the lines got above.
    m_database.ReplaceNizi(FindPlaces());
    return m_result;
}

void RenewedLines::Renew(Line& line, const Add& add) {
    line.niz = add(line.vertices);
    if (line.niz) {
        ++m_result.renewed;
    } else {
        ++m_result.refused;
        NoteBeside(line.vertices);
        // The new shape was refused, so the former vertices are put back; their points were
        // removed in Finish.
        line.niz = add(line.former->vertices);
    }
    m_database.SetNizConstraint(line.niz, line.former->constraint);
}

// The former ones' places are filled in the order of the drawing, each also with the new lines that come
// before the next one. But where another drawing has brought lines too, all that is new stays behind those.
c_RuTrDatabase::NiziInStead RenewedLines::FindPlaces() const {
    std::vector<const Former*> formers;
    for (const Line& line : m_lines)
        if (line.former) formers.push_back(line.former);
    std::ranges::sort(formers, {}, &Former::place);
    c_RuTrDatabase::NiziInStead places;
    auto former = formers.begin();
    // With formers A and B and the lines A, N, B, the new line N goes to B's place, ahead of B. If
    // the group also has a C that didn't come again, N gets no place and stays behind.
    const bool allComeAgain = formers.size() == m_formers.size();
    // Can't run past the last line: there are as many lines with a former one as there are formers
    // to go through.
    for (auto line = m_lines.begin(); former != formers.end(); ++line) {
        if (line->former || allComeAgain) places.emplace((*former)->id, line->niz);
        if (line->former) ++former;
    }
    return places;
}

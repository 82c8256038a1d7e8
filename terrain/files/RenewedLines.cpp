#include "terrain/files/RenewedLines.h"

namespace {

constexpr double Farthest = 1;  // metres

// Where a vertex has stayed. Nothing is lost when one so near was meant to stand beside it.
constexpr double Beside = 0.05;
constexpr double SameHeight = 0.02;

double WestEnd(const AcGePoint3dArray& vertices) {
    return std::min(vertices.front().x, vertices.back().x);
}

bool IsWithin(double distance, const AcGePoint3dArray& a, const AcGePoint3dArray& b) {
    return std::ranges::equal(a, b, [&](const AcGePoint3d& one, const AcGePoint3d& other) {
        return one.plan().distanceTo(other.plan()) <= distance;
    });
}

}  // namespace

RenewedLines::RenewedLines(c_RuTrDatabase& database, const c_RuTrSkupNizovId& group) : m_database(database) {
    for (const c_RuTrNizId& id : database.FindSkupNizov(group)->GetNizIds()) {
        const c_RuTrNiz* const niz = database.FindNiz(id);
        if (!niz || niz->IsEmpty()) continue;
        Former former{id, niz->constraint, {}};
        niz->GetPoints3d(former.vertices);
        const std::pair key(former.vertices.size(), WestEnd(former.vertices));
        m_formers.emplace(key, std::move(former));
    }
}

// The nearest by its first vertex that no other line was found to be; from now on in the same direction.
auto RenewedLines::FindFormer(const AcGePoint3dArray& vertices) -> Former* {
    Former* nearest = nullptr;
    const auto distanceTo = [&](const Former& former) {
        return former.vertices.front().plan().distanceTo(vertices.front().plan());
    };
    const double west = WestEnd(vertices);
    auto one = m_formers.lower_bound({vertices.size(), west - Farthest});
    const auto end = m_formers.upper_bound({vertices.size(), west + Farthest});
    for (; one != end; ++one) {
        Former& former = one->second;
        if (former.isFound) continue;
        if (!IsWithin(Farthest, former.vertices, vertices)) {
            AcGePoint3dArray turned(former.vertices.rbegin(), former.vertices.rend());
            if (!IsWithin(Farthest, turned, vertices)) continue;
            former.vertices = std::move(turned);
        }
        if (!nearest || distanceTo(former) < distanceTo(*nearest)) nearest = &former;
    }
    return nearest;
}

bool RenewedLines::Take(const AcGePoint3dArray& vertices) {
    Former* const former = vertices.empty() ? nullptr : FindFormer(vertices);
    if (!former) return false;
    former->isFound = true;
    m_waiting.push_back({former, vertices});
    return true;
}

// Whether most vertices stand where they did.
bool RenewedLines::ComeAgain() const {
    std::int64_t kept = 0, all = 0;
    for (const auto& [former, vertices] : m_waiting) {
        for (std::size_t i = 0; i < vertices.size(); ++i, ++all) {
            const AcGePoint3d &now = vertices[i], &before = former->vertices[i];
            kept +=
                now.plan().distanceTo(before.plan()) <= Beside && std::abs(now.z - before.z) <= SameHeight;
        }
    }
    return 2 * kept > all;
}

auto RenewedLines::Finish(bool withPoints, const Add& add) -> Result {
    const bool comeAgain = withPoints || ComeAgain();
    if (comeAgain)
        for (const Pair& pair : m_waiting) m_database.RemoveNiz(pair.former->id);
    Result result;
    for (const auto& [former, vertices] : m_waiting) {
        c_RuTrNizId niz = add(vertices);
        (niz && comeAgain ? result.renewed : result.beside) += 1;
        result.refused += !niz;
        if (comeAgain && !niz) niz = add(former->vertices);
        if (comeAgain) m_database.SetNizConstraint(niz, former->constraint);
    }
    return result;
}

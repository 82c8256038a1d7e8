#include "terrain/model/GroundMarks.h"

#include "terrain/application/TerrainApplication.h"

#include <numbers>

namespace {

std::vector<KnowsGroundMark>& Registered() {
    static std::vector<KnowsGroundMark> registered;
    return registered;
}

struct MarkText {
    std::string_view text;
    GroundMark mark = GroundMark::None;
};

MarkText MarkTextOf(const c_RuTrTocka& tocka) {
    for (const RareText* const text : {&tocka.name, &tocka.opis}) {
        if (text->empty()) continue;
        for (const KnowsGroundMark knows : Registered())
            if (const GroundMark mark = knows(*text); mark != GroundMark::None) return {*text, mark};
    }
    return {};
}

double DirectionTo(const AcGePoint3d& from, const AcGePoint3d& to) {
    return (to.plan() - from.plan()).angle();
}

// The points that nothing marks, by x.
class PlainGround {
public:
    // Whether the point stands high over the ground. With its foot right under it, and others as high on the
    // side from which it isn't seen to be raised, it is the edge of a wall or quarry.
    bool LiesUnder(const AcGePoint3d& point) {
        const std::vector<const AcGePoint3d*> near = FindNearest(point);
        const auto isLow = [&](const AcGePoint3d* one) {
            constexpr double High = 2;  // metres
            return point.z - one->z > High;
        };
        if (near.empty() || !isLow(near.front())) return false;
        constexpr double UnderEdge = 0.3;  // metres; a lamp stands farther in front of a wall
        if (near.front()->plan().distanceTo(point.plan()) > UnderEdge) return true;

        std::vector<double> low, high;
        for (const AcGePoint3d* const one : near)
            (isLow(one) ? low : high).push_back(DirectionTo(point, *one));
        std::ranges::sort(low);
        double start = low.back(), widest = low.front() + 2 * std::numbers::pi - low.back();
        for (std::size_t i = 1; i < low.size(); ++i)
            if (low[i] - low[i - 1] > widest) start = low[i - 1], widest = low[i] - low[i - 1];
        constexpr double HalfTurn = std::numbers::pi - 0.1, Aside = 0.3;  // radians
        return widest < HalfTurn || std::ranges::none_of(high, [&](double direction) {
                   const double turned = direction - start + (direction < start ? 2 * std::numbers::pi : 0);
                   return turned > Aside && turned < widest - Aside;
               });
    }

private:
    // The nearest one first.
    std::vector<const AcGePoint3d*> FindNearest(const AcGePoint3d& point) {
        constexpr std::size_t Most = 12;
        if (!m_ground.IsCurrent()) Collect();
        std::vector<const AcGePoint3d*> nearest;
        const auto distanceTo = [&](const AcGePoint3d* one) { return one->plan().distanceTo(point.plan()); };
        const auto isFarther = [&](const AcGePoint3d& one) {
            const bool isFull = nearest.size() == Most;
            if (isFull && std::abs(one.x - point.x) > distanceTo(nearest.back())) return true;
            nearest.insert(std::ranges::upper_bound(nearest, distanceTo(&one), {}, distanceTo), &one);
            if (isFull) nearest.pop_back();
            return false;
        };
        const auto here = std::ranges::lower_bound(m_points, point.x, {}, &AcGePoint3d::x);
        std::find_if(here, m_points.end(), isFarther);
        std::find_if(std::reverse_iterator(here), m_points.rend(), isFarther);
        return nearest;
    }

    void Collect() {
        const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
        c_RuTrTockaIdArray ids;
        std::vector<c_RuTrNizId> lines;
        for (const auto& surface : terrain.GetPovrsine()) {
            surface->GetTockaIdsOfIncludedGroups(ids);
            surface->GetNizIds(lines);
        }
        for (const c_RuTrNizId& line : lines)
            if (const c_RuTrNiz* const niz = terrain.FindNiz(line))
                ids.insert(ids.end(), niz->GetTockaIds().begin(), niz->GetTockaIds().end());
        m_points.clear();
        for (const c_RuTrTockaId& id : ids)
            if (const c_RuTrTocka* const tocka = terrain.FindTocka(id); tocka && !MayBeGroundMark(*tocka))
                m_points.push_back(tocka->point);
        std::ranges::sort(m_points, {}, &AcGePoint3d::x);
        m_ground.Renew();
    }

    GroundStamp m_ground;
    AcGePoint3dArray m_points;
};

}  // namespace

void RegisterGroundMarks(KnowsGroundMark knows) {
    if (std::ranges::count(Registered(), knows) == 0) Registered().push_back(knows);
}

std::string_view GetGroundMark(const c_RuTrTocka& tocka) {
    static PlainGround ground;
    const auto [text, mark] = MarkTextOf(tocka);
    return mark == GroundMark::WhereRaised && !ground.LiesUnder(tocka.point) ? std::string_view() : text;
}

bool MayBeGroundMark(const c_RuTrTocka& tocka) {
    return MarkTextOf(tocka).mark != GroundMark::None;
}

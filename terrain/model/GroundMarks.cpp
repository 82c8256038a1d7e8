/*
 * Decides whether a point's name or description marks it as lying off the ground, by asking the
 * registered functions in turn. A certain mark stands by itself; one that counts only where raised
 * is checked against the nearest unmarked point, from a cache that is collected again once the
 * ground revision has moved. The same lookup serves the test of whole strings and the second try
 * in capitals.
 */
#include "terrain/model/GroundMarks.h"

#include "platform/os/Text.h"
#include "terrain/application/TerrainApplication.h"

namespace {

std::vector<KnowsGroundMark>& Registered() {
    static std::vector<KnowsGroundMark> registered;
    return registered;
}

struct MarkText {
    std::string_view text;
    GroundMark mark = GroundMark::None;
};

// The name is asked before the description, and the functions in the order of their registration;
// the first mark found ends the search.
MarkText MarkTextOf(const c_RuTrTocka& tocka) {
    for (const RareText* const text : {&tocka.name, &tocka.opis}) {
        if (text->empty()) continue;
        for (const KnowsGroundMark knows : Registered())
            if (const GroundMark mark = knows(*text); mark != GroundMark::None) return {*text, mark};
    }
    return {};
}

// The points that nothing marks, by x.
class PlainGround {
public:
    // Whether the point stands high over the nearest other one.
    bool LiesUnder(const AcGePoint3d& point) {
        constexpr double High = 2;  // metres
        if (!m_ground.IsCurrent()) Collect();
        const auto here = std::ranges::lower_bound(m_points, point.x, {}, &AcGePoint3d::x);
        const AcGePoint3d* nearest = nullptr;
        double distance = INFINITY;
        // The sweep runs from the point's x both ways and stops once the gap in x alone exceeds
        // the best distance so far, as nothing beyond can be nearer. With the best at 3 m, a point
        // 3.1 m off in x ends that side.
        const auto isFarther = [&](const AcGePoint3d& one) {
            if (std::abs(one.x - point.x) > distance) return true;
            const double there = one.plan().distanceTo(point.plan());
            // The point asked about can be in the list itself, when its small letters mark
            // nothing, and must not be its own neighbour.
            if (there < distance && one != point) {
                distance = there;
                nearest = &one;
            }
            return false;
        };
        std::find_if(here, m_points.end(), isFarther);
        std::find_if(std::reverse_iterator(here), m_points.rend(), isFarther);
        return nearest && point.z - nearest->z > High;
    }

private:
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
        // IsGroundMark here could lead back through LiesUnder to Collect without end, since the
        // stamp is renewed only at the close.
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

bool IsRaisedGroundMark(const c_RuTrTocka& tocka) {
    return MarkTextOf(tocka).mark == GroundMark::WhereRaised && IsGroundMark(tocka);
}

bool MayBeGroundMark(const c_RuTrTocka& tocka) {
    return MarkTextOf(tocka).mark != GroundMark::None;
}

bool RunsAlongGroundMarks(const c_RuTrDatabase& database, const c_RuTrNiz& niz) {
    double length = 0, first = INFINITY, last = 0;  // up to the first and the last mark
    const c_RuTrTocka* before = nullptr;
    for (const c_RuTrTockaId& id : niz.GetTockaIds()) {
        const c_RuTrTocka* const tocka = database.FindTocka(id);
        if (!tocka) return false;
        if (before) length += before->point.plan().distanceTo(tocka->point.plan());
        before = tocka;
        // In a closed string the first point returns at full length; taken as the last mark, it
        // alone would seem to span the whole string.
        const bool isClosing = length > 0 && id == niz.GetTockaIds().front();
        if (MarkTextOf(*tocka).mark == GroundMark::Certain) {
            first = std::min(first, length);
            if (!isClosing) last = length;
        } else if (const c_RuTrSkupTock* const survey = database.FindSkupTockOf(id);
                   survey && survey->included) {
            return false;
        }
    }
    // Marks at 10 m and 70 m of 100 m span 60, which is enough; without marks the difference is
    // minus infinity, so the answer is false.
    return last - first >= length / 2;
}

std::string GetGroundMarkInCapitals(const c_RuTrTocka& tocka) {
    if (MayBeGroundMark(tocka)) return {};
    const c_RuTrTocka inCapitals(tocka.point, true, UpperCase(tocka.name.Get()), UpperCase(tocka.opis.Get()));
    // Copied, as the view may point into inCapitals, which ends here.
    return std::string(GetGroundMark(inCapitals));
}

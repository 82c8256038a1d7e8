#include "xsedit/elements/AreasOnLines.h"

#include "host/geometry/Point2d.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/MeasuredTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/DirectedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>

namespace {

using PointIds = std::vector<std::int32_t>;

bool Contains(const auto& list, const auto& one) {
    return std::ranges::find(list, one) != list.end();
}

bool IsDrawnArea(const c_RuMnPrElement& element) {
    const c_RuMnPrElemTip* const type = element.GetElemTip();
    return element.GetKind() == ElementKind::Area && type && !type->name.starts_with(MeasuredPrefix);
}

Areas FindAreas(const c_RuMnPrProfil& profile) {
    c_RuMnObjectsRefList others;
    profile.CollectReferencedProfiles(others);
    std::vector<const c_RuMnPrProfil*> profiles{&profile};
    for (const c_RuMnObjectRef& other : others)
        if (const auto* const one = other.GetObjectPtr<c_RuMnPrProfil>(); one && !one->GetProfilDef())
            profiles.push_back(one);

    Areas areas;
    for (const c_RuMnPrProfil* const one : profiles)
        for (int i = 0; i < one->GetTmplCount(); ++i)
            for (const c_RuMnPrElement& element : one->GetTmpl(i)->GetElements().Items())
                if (IsDrawnArea(element) &&
                    std::ranges::count(areas, element.GetElemTipId(), &c_RuMnPrElement::GetElemTipId) == 0)
                    areas.push_back(&element);
    return areas;
}

// What becomes of the corners along a line, each known by its point's id. Where the line comes from another
// section, a corner that was added there may have the id of another one that was added here.
class ChangedLine {
public:
    ChangedLine(const c_RuMnPrElement& before, const c_RuMnPrElement& now)
        : m_type(now.GetElemTipId()), m_before(IdsOf(before)), m_now(IdsOf(now)) {
        JoinEnds(before);
        for (auto next = m_before.begin(); const std::int32_t corner : m_now)
            if (const auto found = std::find(next, m_before.end(), corner); found != m_before.end()) {
                m_kept.push_back(corner);
                next = found;
            }
    }

    // Whether the area has changed.
    bool LetFollow(c_RuMnPrPovrsina& area) const {
        const c_RuMnPrPointReferenceArray points = PointsOf(area);
        const bool isRing = points.size() > 2 && !area.IsClosedWithTerrain() && !area.IsClosedWithHumus();
        // One that has the whole line goes on where the line does.
        const bool goesOn =
            isRing && m_before.size() > 2 && std::ranges::all_of(m_before, [&](std::int32_t corner) {
                return Contains(points, c_RuMnPrPointReference(m_type, corner));
            });
        bool hasChanged = RemoveLost(area);
        const c_RuMnPrPointReferenceArray kept = PointsOf(area);
        const int last = static_cast<int>(kept.size()) - 1;
        for (int i = isRing ? last : last - 1; i >= 0; --i)
            for (int place = i + 1;
                 const std::int32_t corner : Between(kept[i], kept[i < last ? i + 1 : 0], goesOn)) {
                area.InsertPointAt(place++, std::make_unique<c_RuMnPrElemPointVector>(
                                                c_RuMnPrPointReference(m_type, corner)));
                hasChanged = true;
            }
        return hasChanged;
    }

private:
    static PointIds IdsOf(const c_RuMnPrElement& line) {
        PointIds ids;
        for (const auto& point : line.GetActivePointArray()) ids.push_back(point->GetId());
        return ids;
    }

    // The last corner of a closed line is its first one.
    void JoinEnds(const c_RuMnPrElement& before) {
        const c_RuMnPrElemPoint *const first = before.GetFirstPoint(), *const last = before.GetLastPoint();
        if (m_before.size() < 3 || !c_RuMnPrElemPoint::IsSamePosition(*first, *last, PointTolerance)) return;
        m_closing = last->GetId();
        for (PointIds* const ids : {&m_before, &m_now}) std::ranges::replace(*ids, m_closing, first->GetId());
    }

    bool RemoveLost(c_RuMnPrPovrsina& area) const {
        const c_RuMnPrPointReferenceArray points = PointsOf(area);
        bool hasLost = false;
        for (int i = static_cast<int>(points.size()) - 1; i >= 0; --i)
            if (points[i].elementType == m_type && Contains(m_before, points[i].pointId) &&
                !Contains(m_kept, points[i].pointId))
                hasLost |= area.RemovePoint(area.GetPointReferenceAt(i));
        return hasLost;
    }

    // The new corners between two that followed each other, on the way from one to the other.
    PointIds Between(const c_RuMnPrPointReference& from, const c_RuMnPrPointReference& to,
                     bool roundTheEnds) const {
        if (from.elementType != m_type || to.elementType != m_type) return {};
        const auto cornerOf = [&](const c_RuMnPrPointReference& point) {
            return point.pointId == m_closing ? m_before.front() : point.pointId;
        };
        PointIds corners = NewAhead(cornerOf(from), cornerOf(to), roundTheEnds);
        if (!corners.empty()) return corners;
        corners = NewAhead(cornerOf(to), cornerOf(from), roundTheEnds);
        std::ranges::reverse(corners);
        return corners;
    }

    PointIds NewAhead(std::int32_t from, std::int32_t to, bool roundTheEnds) const {
        for (std::size_t i = 0; i < m_now.size(); ++i) {
            if (m_now[i] != from) continue;
            PointIds corners;
            for (std::size_t next = i + 1; next < m_now.size() * (roundTheEnds ? 2 : 1); ++next) {
                const std::int32_t corner = m_now[next % m_now.size()];
                if (corner == to) return corners;
                if (Contains(m_kept, corner)) break;
                corners.push_back(corner);
            }
        }
        return {};
    }

    const c_RuMnPrElemTipId m_type;
    PointIds m_before, m_now;
    PointIds m_kept;                                           // in the same order
    std::int32_t m_closing = c_RuMnPrPointReference::NoPoint;  // the last point of a closed line
};

}  // namespace

Areas FindAreasOn(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line) {
    Areas areas = FindAreas(profile);
    std::erase_if(areas, [&](const c_RuMnPrElement* area) {
        return std::ranges::none_of(PointsOf(*area),
                                    [&](const auto& point) { return point.elementType == line; });
    });
    return areas;
}

c_RuMnPrElemTipId FindTypeForArea(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& named,
                                  const c_RuMnPrPointReferenceArray& points) {
    for (int number = 1;; ++number) {
        const c_RuMnPrElemTipId type =
            GetOrAddTypeOnLine(*profile.GetElemTipMap(), named, FindLineOf(points), number);
        const c_RuMnPrElement* const other = profile.FindElement(type);
        if (!other || std::ranges::is_permutation(PointsOf(*other), points)) return type;
    }
}

int CountAreasOfName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const std::string_view name = CountedName(*profile.GetElemTipMap()->FindById(type));
    return static_cast<int>(std::ranges::count_if(FindAreas(profile), [&](const c_RuMnPrElement* area) {
        return CountedName(*area->GetElemTip()) == name;
    }));
}

void LetAreasFollow(const c_RuMnPrProfil& profile, const c_RuMnPrElement& before,
                    const c_RuMnPrElement& now) {
    const ChangedLine line(before, now);
    for (const c_RuMnPrElement* const area : FindAreasOn(profile, now.GetElemTipId())) {
        auto changed = std::make_unique<c_RuMnPrPovrsina>(static_cast<const c_RuMnPrPovrsina&>(*area));
        if (line.LetFollow(*changed)) ChangeSection(profile)->AddElement(std::move(changed));
    }
}

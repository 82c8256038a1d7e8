#include "xsedit/elements/AreasOnLines.h"

#include "host/geometry/Point2d.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/FurtherAreas.h"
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

bool HasType(const Areas& areas, const c_RuMnPrElemTipId& type) {
    return std::ranges::find(areas, type, &c_RuMnPrElement::GetElemTipId) != areas.end();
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
                if (IsDrawnArea(element) && !HasType(areas, element.GetElemTipId()))
                    areas.push_back(&element);
    return areas;
}

c_RuMnPrPointReferenceArray PointsOf(const c_RuMnPrElement& area) {
    c_RuMnPrPointReferenceArray points(area.GetPointCount());
    for (int i = 0; i < area.GetPointCount(); ++i)
        c_RuMnPrElemPoint::GetSourcePointReference(*area.GetPointAt(i), points[i]);
    return points;
}

bool HaveSamePoints(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    const c_RuMnPrPointReferenceArray one = PointsOf(a), other = PointsOf(b);
    return std::ranges::is_permutation(one, other);
}

bool ShareAPoint(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    const c_RuMnPrPointReferenceArray one = PointsOf(a), other = PointsOf(b);
    return std::ranges::any_of(one, [&](const auto& point) { return Contains(other, point); });
}

const c_RuMnPrElement* FindWithSamePoints(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area) {
    const std::string_view name = CountedName(*area.GetElemTip());
    for (const c_RuMnPrElement* const one : FindAreas(profile))
        if (CountedName(*one->GetElemTip()) == name && HaveSamePoints(*one, area)) return one;
    return nullptr;
}

// Its own type or, where another area has that, the next one of the name.
c_RuMnPrElemTipId FreeTypeFor(const c_RuMnPrElement& area, const Areas& others, c_RuMnPrElemTipMap& types) {
    c_RuMnPrElemTipId type = area.GetElemTipId();
    for (int number = 2; HasType(others, type); ++number)
        type = GetOrAddFurtherAreaType(types, area.GetElemTipId(), number);
    return type;
}

// An area is of the type that it is made with.
std::unique_ptr<c_RuMnPrElement> CopyAs(const c_RuMnPrElemTipId& type, const c_RuMnPrElement& area) {
    const auto& drawn = static_cast<const c_RuMnPrPovrsina&>(area);
    auto copy = std::make_unique<c_RuMnPrPovrsina>(type);
    copy->SetCloseWithTerrain(drawn.IsClosedWithTerrain());
    copy->SetCloseWithHumus(drawn.IsClosedWithHumus());
    for (const auto& point : drawn.GetActivePointArray()) copy->AddPoint(point->Clone());
    return copy;
}

// In place of `same`, unless that is null.
c_RuMnPrElemTipId Add(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area,
                      const c_RuMnPrElement* same) {
    const c_RuMnPrElemTipId type =
        same ? same->GetElemTipId() : FreeTypeFor(area, FindAreas(profile), *profile.GetElemTipMap());
    const auto changed = ChangeSection(profile);
    changed->RestoreDeletedType(changed->AddElement(CopyAs(type, area)));
    return type;
}

// What becomes of the corners along a line, each known by its point's id.
class ChangedLine {
public:
    ChangedLine(const c_RuMnPrElement& before, const c_RuMnPrElement& now)
        : m_type(now.GetElemTipId()), m_before(IdsOf(before)), m_now(IdsOf(now)) {
        // The last corner of a closed line is its first one.
        const c_RuMnPrElemPoint *const first = before.GetFirstPoint(), *const last = before.GetLastPoint();
        if (m_before.size() < 3 || !c_RuMnPrElemPoint::IsSamePosition(*first, *last, PointTolerance)) return;
        m_closing = last->GetId();
        for (PointIds* const ids : {&m_before, &m_now}) std::ranges::replace(*ids, m_closing, first->GetId());
    }

    // Whether the area has changed.
    bool LetFollow(c_RuMnPrPovrsina& area) const {
        const c_RuMnPrPointReferenceArray points = PointsOf(area);
        const int count = static_cast<int>(points.size());
        const bool isRing = count > 2 && !area.IsClosedWithTerrain() && !area.IsClosedWithHumus();
        // One that has the whole line goes on where the line does.
        const bool goesOn =
            isRing && m_before.size() > 2 && std::ranges::all_of(m_before, [&](std::int32_t corner) {
                return Contains(points, c_RuMnPrPointReference(m_type, corner));
            });
        bool hasChanged = false;
        for (int i = count - 1; i >= 0; --i) {
            if (i + 1 < count || isRing)
                for (int place = i + 1;
                     const std::int32_t corner : Between(points[i], points[(i + 1) % count], goesOn)) {
                    area.InsertPointAt(place++, std::make_unique<c_RuMnPrElemPointVector>(
                                                    c_RuMnPrPointReference(m_type, corner)));
                    hasChanged = true;
                }
            if (IsLost(points[i])) hasChanged |= area.RemovePoint(area.GetPointReferenceAt(i));
        }
        return hasChanged;
    }

private:
    static PointIds IdsOf(const c_RuMnPrElement& line) {
        PointIds ids;
        for (const auto& point : line.GetActivePointArray()) ids.push_back(point->GetId());
        return ids;
    }

    bool IsLost(const c_RuMnPrPointReference& point) const {
        return point.elementType == m_type && Contains(m_before, point.pointId) &&
               !Contains(m_now, point.pointId);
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
                if (Contains(m_before, corner)) break;
                corners.push_back(corner);
            }
        }
        return {};
    }

    const c_RuMnPrElemTipId m_type;
    PointIds m_before, m_now;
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

const c_RuMnPrElement* FindSameArea(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area) {
    if (const c_RuMnPrElement* const same = FindWithSamePoints(profile, area)) return same;
    for (const c_RuMnPrElement* const one : FindAreas(profile))
        if (one->GetElemTipId() == area.GetElemTipId() && ShareAPoint(*one, area)) return one;
    return nullptr;
}

c_RuMnPrElemTipId AddDrawnArea(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area) {
    return Add(profile, area, FindWithSamePoints(profile, area));
}

c_RuMnPrElemTipId AddCopiedArea(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area) {
    return Add(profile, area, FindSameArea(profile, area));
}

int CountAreasOfName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const std::string_view name = CountedName(*profile.GetElemTipMap()->FindById(type));
    return static_cast<int>(std::ranges::count_if(FindAreas(profile), [&](const c_RuMnPrElement* area) {
        return CountedName(*area->GetElemTip()) == name;
    }));
}

void MakeRoomForAreasOf(const c_RuMnPrProfil& added, const c_RuMnPrProfil& profile) {
    const Areas coming = FindAreas(added);
    for (const c_RuMnPrElement* const area : FindAreas(profile)) {
        const c_RuMnPrElemTipId type = area->GetElemTipId();
        const auto other = std::ranges::find(coming, type, &c_RuMnPrElement::GetElemTipId);
        if (other == coming.end() || ShareAPoint(*area, **other)) continue;
        Areas others = FindAreas(profile);
        others.insert(others.end(), coming.begin(), coming.end());
        auto moved = CopyAs(FreeTypeFor(*area, others, *profile.GetElemTipMap()), *area);
        const auto changed = ChangeSection(profile);
        if (changed->FindTmplElement(type)) changed->RemoveElement(type);
        changed->AddElement(std::move(moved));
    }
}

void LetAreasFollow(const c_RuMnPrProfil& profile, const c_RuMnPrElement& before,
                    const c_RuMnPrElement& now) {
    const ChangedLine line(before, now);
    for (const c_RuMnPrElement* const area : FindAreasOn(profile, now.GetElemTipId())) {
        auto changed = std::make_unique<c_RuMnPrPovrsina>(static_cast<const c_RuMnPrPovrsina&>(*area));
        if (line.LetFollow(*changed)) ChangeSection(profile)->AddElement(std::move(changed));
    }
}

#include "road/import/SurveyedSections.h"

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "alignment/ground/TerrainLine.h"
#include "design/workspace/Workspace.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/geometry/Median.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "platform/os/Text.h"
#include "road/import/GroundOfCopies.h"
#include "road/sections/BetweenProfiles.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/files/AmongFormer.h"
#include "terrain/model/GroundMarks.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <map>
#include <ranges>

namespace {

using Ids = std::set<c_RuTrTockaId>;

void TakeOut(Ids& ids, const c_RuTrTockaIdArray& used) {
    for (const c_RuTrTockaId& id : used) ids.erase(id);
}

void TakeOutUsed(Ids& ids, const c_RuMnDesignObject* except = nullptr) {
    for (c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects()) {
        if (object == except) continue;
        TakeOut(ids, object->GetVpZemin().GetIncludedIds());
        for (const c_RuMnPrProfilDef& section : object->GetPrProfilDefSeznam().Items())
            TakeOut(ids, section.GetAddedPoints());
    }
}

void RemoveLinesThrough(const Ids& ids, const c_RuTrPovrsina& surface) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const c_RuTrSkupNizov* const lines = surface.FindSkupNizovByType(SkupNizovType::FromCrossSections);
    if (!lines) return;
    const std::vector<c_RuTrNizId> all = lines->GetNizIds();
    for (const c_RuTrNizId& line : all) {
        const c_RuTrNiz* const niz = terrain.FindNiz(line);
        const auto isFormer = [&](const c_RuTrTockaId& id) { return ids.contains(id); };
        if (niz && std::ranges::any_of(niz->GetTockaIds(), isFormer)) terrain.RemoveNiz(line);
    }
}

// Whether the point was measured for a design object, and shapes the terrain.
bool IsImported(const c_RuTrTockaId& id) {
    return std::ranges::any_of(GetZeminApp()->GetDatabase().GetPovrsine(), [&](const auto& surface) {
        const c_RuTrSkupTock* const survey = surface->FindSkupTockByType(SkupTockType::Imported);
        return survey && survey->HasTocka(id);
    });
}

// The points that a file has brought, of the surface in which this is one of them; null when there is none.
const c_RuTrSkupTock* FindFileSurvey(const c_RuTrTockaId& id) {
    for (const auto& surface : GetZeminApp()->GetDatabase().GetPovrsine()) {
        const c_RuTrSkupTock* const group = surface->FindSkupTockByType(SkupTockType::FromFiles);
        if (group && group->HasTocka(id)) return group;
    }
    return nullptr;
}

// Whether a point of the longitudinal profile was levelled for that, and not taken from a field book's
// header: it has a name, which no file of points has given to it.
bool WasLevelled(const c_RuTrTocka& onAxis) {
    return !onAxis.name.empty() && !FindFileSurvey(onAxis.id);
}

void AddToSurvey(const c_RuTrSkupTockId& group, const c_RuTrTockaId& id, std::string_view name) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    if (const c_RuTrTocka* const tocka = terrain.FindTocka(id))
        terrain.AddTocka(group, c_RuTrTocka(tocka->point, true, name, tocka->opis));
}

// The name that all points of a section have: its own, unless the user has renamed it since.
std::string NameInSurvey(const c_RuMnPrProfilDef& section) {
    std::set<std::string> names;
    for (const c_RuTrTockaId& id : section.GetAddedPoints())
        if (const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id))
            names.emplace(tocka->name.Get());
    return names.size() == 1 && !names.begin()->empty() ? *names.begin() : section.GetName();
}

bool IsMeasuredAgain(const c_RuTrTocka& former, const c_RuTrTocka& now) {
    constexpr double SameName = 1, AnyName = 0.1;  // metres
    const bool hasItsName = !former.name.empty() && former.name == now.name;
    return former.point.plan().distanceTo(now.point.plan()) <= (hasItsName ? SameName : AnyName);
}

// The nearest one, since a wall's top stands right beside its foot; 0 when there is none.
c_RuTrTockaId FindMeasuredAgain(const c_RuTrTockaId& id, const c_RuTrTockaIdArray& surveyed) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const c_RuTrTocka& former = *terrain.FindTocka(id);
    c_RuTrTockaId nearest;
    double least = 0;
    for (const c_RuTrTockaId& other : surveyed) {
        const c_RuTrTocka& now = *terrain.FindTocka(other);
        const double distance = former.point.plan().distanceTo(now.point.plan());
        if (other == id || !IsMeasuredAgain(former, now) || (nearest && distance >= least)) continue;
        nearest = other;
        least = distance;
    }
    return nearest;
}

// The point where a former one stood, or the only one right beside that; 0 when nothing says which it is.
c_RuTrTockaId FindOnlyOneAt(const c_RuTrTocka& former, const c_RuTrTockaIdArray& surveyed) {
    constexpr double Beside = 0.1;  // metres
    if (std::ranges::find(surveyed, former.id) != surveyed.end()) return former.id;
    c_RuTrTockaId only;
    for (const c_RuTrTockaId& id : surveyed) {
        const c_RuTrTocka& now = *GetZeminApp()->GetDatabase().FindTocka(id);
        if (former.point.plan().distanceTo(now.point.plan()) > Beside) continue;
        if (only) return {};
        only = id;
    }
    return only;
}

bool IsByHand(const c_RuTrTocka& tocka) {
    const c_RuTrSkupTock* const group = GetZeminApp()->GetDatabase().FindSkupTockOf(tocka.id);
    return group && group->type == SkupTockType::Manual;
}

// The line that was measured, from one end of a section to the other.
class MeasuredLine {
public:
    explicit MeasuredLine(const c_RuTrTockaIdArray& points) {
        std::vector<AcGePoint2d> places;
        for (const c_RuTrTockaId& id : points)
            if (const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id))
                places.push_back(tocka->point.plan());
        if (places.empty()) return;
        const auto farthestFrom = [&](const AcGePoint2d& from) {
            return *std::ranges::max_element(places, {}, [&](const auto& p) { return p.distanceTo(from); });
        };
        m_start = farthestFrom(places.front());
        m_end = farthestFrom(m_start);
    }

    // Half a profile may have been measured again, and says nothing about the other half.
    bool Reaches(const AcGePoint2d& place) const {
        constexpr double Beyond = 0.5;  // metres by which an end may have moved
        constexpr double Around = 1;    // a point that was measured alone
        return m_start == m_end ? place.distanceTo(m_start) <= Around : IsAlong(place, Beyond);
    }
    bool HasBetweenEnds(const AcGePoint2d& place) const { return m_start != m_end && IsAlong(place, 0); }

private:
    bool IsAlong(const AcGePoint2d& place, double beyond) const {
        const double along = (place - m_start).dot((m_end - m_start).normal());
        return along >= -beyond && along <= m_start.distanceTo(m_end) + beyond;
    }

    AcGePoint2d m_start, m_end;
};

// The way along the section at a point: on from what was measured before, or else to what comes next.
AcGeVector2d WayAt(const std::vector<SectionPoint>& points, std::size_t index) {
    constexpr double Beside = 0.01;
    const AcGePoint2d here = points[index].place.plan();
    const auto isBeside = [&](const SectionPoint& point) {
        return point.place.plan().distanceTo(here) > Beside;
    };
    const auto there = points.begin() + static_cast<std::ptrdiff_t>(index);
    const auto before = std::find_if(std::reverse_iterator(there), points.rend(), isBeside);
    if (before != points.rend()) return (here - before->place.plan()).normal();
    const auto next = std::find_if(there, points.end(), isBeside);
    return next != points.end() ? (next->place.plan() - here).normal() : AcGeVector2d();
}

// In metres over or under it, of the points where there is any.
std::vector<double> FindDistancesFromTerrain(const std::vector<SectionPoint>& points) {
    const c_RuTrPovrsinaId surface = GetZeminApp()->EnsureFirstPovrsina();
    std::vector<double> distances;
    double height = 0;
    for (const auto& [place, record] : points)
        if (GetZeminApp()->GetZ(surface, place.x, place.y, height))
            distances.push_back(std::abs(place.z - height));
    return distances;
}

// On however small a part of them.
bool LiesOffTerrain(const std::vector<SectionPoint>& points) {
    constexpr double SameGround = 0.1;  // metres
    return std::ranges::any_of(FindDistancesFromTerrain(points),
                               [](double distance) { return distance > SameGround; });
}

// Whether a river's sill lies between the two.
bool HasStepBetween(const c_RuMnDesignObject& object, double a, double b) {
    constexpr double Step = 0.05;  // metres
    double heightThere = 0, height = 0;
    return object.GetVisinaNivelete(a, height) && object.GetVisinaNivelete(b, heightThere) &&
           std::abs(heightThere - height) > Step;
}

// Those that a profile at that station would take half of its area from: the nearest first.
std::vector<c_RuMnPrProfilDef*> FindRegularBeside(const c_RuMnDesignObject& object, double stac) {
    constexpr double Farthest = 1, Share = 0.05;  // metres, and of the interval
    const c_RuMnPrProfilDefSeznam& sections = object.GetPrProfilDefSeznam();
    const double interval = sections.GetInterval();
    std::vector<c_RuMnPrProfilDef*> found =
        sections.FindGivenBeside(stac, interval > 0 ? std::min(Farthest, Share * interval) : Farthest);
    std::erase_if(found, [&](const c_RuMnPrProfilDef* section) {
        double there = 0;
        return !section->GetStac(there) || HasStepBetween(object, there, stac);
    });
    return found;
}

// Of several points in one place the terrain keeps only one.
void SetApart(std::vector<SectionPoint>& points) {
    constexpr double Millimetre = 0.001;
    std::map<std::pair<double, double>, double> heights;
    for (std::size_t i = 0; i < points.size(); ++i) {
        AcGePoint3d& place = points[i].place;
        const auto isFree = [&] {
            const std::pair rounded(std::round(place.x / Millimetre), std::round(place.y / Millimetre));
            return std::abs(heights.try_emplace(rounded, place.z).first->second - place.z) < Millimetre;
        };
        if (isFree()) continue;
        const AcGeVector2d step = WayAt(points, i) * Millimetre;
        if (step.length() == 0) return;  // all stand in one place
        do place = place + AcGeVector3d(step.x, step.y, 0);
        while (!isFree());
    }
}

// Where a section's point was measured right beside its place, the header of a field book may have given the
// same height to the longitudinal profile, at the place itself. A levelled profile has one of its own there.
c_RuTrTockaIdArray FindRepeatedOnAxis(const c_RuMnPrProfilDef& section, double sameHeight) {
    constexpr double AtPlace = 0.002, Beside = 0.05;  // metres
    const c_RuMnDesignObject* const object = ToDesignObject(section.GetDesignObject());
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    c_RuTrTockaIdArray repeated;
    c_Point2d place;
    if (!object || !section.GetPlanPoint(place)) return repeated;
    for (const c_RuTrTockaId& id : object->GetVpZemin().GetIncludedIds()) {
        const c_RuTrTocka* const onAxis = terrain.FindTocka(id);
        if (!onAxis || onAxis->point.plan().distanceTo(place) > AtPlace) continue;
        if (WasLevelled(*onAxis)) continue;
        const auto isSame = [&](const c_RuTrTockaId& own) {
            const c_RuTrTocka* const tocka = terrain.FindTocka(own);
            return tocka && own != id && tocka->point.plan().distanceTo(place) <= Beside &&
                   std::abs(tocka->point.z - onAxis->point.z) <= sameHeight;
        };
        if (std::ranges::any_of(section.GetAddedPoints(), isSame)) repeated.push_back(id);
    }
    return repeated;
}

}  // namespace

c_RuTrTockaIdArray RemoveFormerSurvey(const c_RuTrTockaIdArray& ids, SkupTockType broughtAs) {
    Ids former(ids.begin(), ids.end()), taken;
    if (!former.empty()) TakeOutUsed(former);
    if (former.empty()) return {};
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    for (const auto& surface : terrain.GetPovrsine()) {
        RemoveLinesThrough(former, *surface);
        const c_RuTrSkupTock* const group = surface->FindSkupTockByType(broughtAs);
        for (const c_RuTrTockaId& id : former)
            if (group && group->HasTocka(id)) {
                taken.insert(id);
                terrain.RemoveTockaFromSkupTock(id, group->id);
            }
    }
    return {taken.begin(), taken.end()};
}

c_RuTrTockaIdArray FindMeasuredGround(const std::vector<const c_RuMnPrProfilDef*>& sections) {
    constexpr double SameHeight = 0.1;  // metres
    c_RuTrTockaIdArray points;
    for (const c_RuMnPrProfilDef* const section : sections) {
        if (!section->HasProfile()) continue;
        std::ranges::copy_if(section->GetAddedPoints(), std::back_inserter(points), IsImported);
        std::ranges::copy_if(FindRepeatedOnAxis(*section, SameHeight), std::back_inserter(points),
                             IsImported);
    }
    return points;
}

std::vector<c_RuTrTocka> TakeOffTerrainLine(c_RuMnDesignObject& object, const c_RuTrTockaIdArray& points) {
    const Ids gone(points.begin(), points.end());
    c_RuMnVpZemin& line = object.GetVpZemin();
    std::vector<c_RuTrTocka> levelled;
    c_RuTrTockaIdArray onAxis;
    for (const c_RuTrTockaId& id : line.GetIncludedIds()) {
        if (!gone.contains(id)) {
            onAxis.push_back(id);
            continue;
        }
        const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
        const c_RuTrTocka* const kept = tocka ? line.FindLevelled(tocka->point.plan()) : nullptr;
        if (!kept) continue;
        levelled.push_back(*kept);
        line.ForgetLevelled(kept->id);
    }
    line.SetPoints(onAxis);
    return levelled;
}

void PutBackLevelled(c_RuMnDesignObject& object, const std::vector<c_RuTrTocka>& levelled) {
    if (levelled.empty()) return;
    const c_RuTrPovrsina& surface =
        *GetZeminApp()->GetDatabase().FindPovrsina(GetZeminApp()->EnsureFirstPovrsina());
    c_RuTrTockaIdArray ids;
    for (const c_RuTrTocka& tocka : levelled) {
        const c_RuTrTocka* const there = surface.FindInPlaceOf(c_RuTrTocka(tocka.point, true));
        const bool isFree = !there || !there->IsUserPoint();
        SurveyRecord record;
        record.name = tocka.name.Get();
        record.description = tocka.opis.Get();
        (isFree ? AddSurveyedPoint : AddPointBesideTerrain)(ids, tocka.point, record);
    }
    object.GetVpZemin().AddPoints(ids);
}

void RemoveMeasuredGround(c_RuMnDesignObject& object, const c_RuTrTockaIdArray& points) {
    const GroundOfOthers others(object);
    const Ids gone(points.begin(), points.end());
    const std::vector<c_RuTrTocka> levelled = TakeOffTerrainLine(object, points);
    RemoveFormerSurvey(points);
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const auto stay = std::ranges::count_if(
        gone, [&](const c_RuTrTockaId& id) { return terrain.FindTocka(id) && !terrain.IsOwn(id); });
    PutBackLevelled(object, levelled);
    GetZeminApp()->SetModified(true);

    if (stay > 0)
        GetEditorInterface().Prompt(FormatText(LoadRuviString(ImportText::FormerGroundStays), stay));
    if (const std::string names = others.FindChanged(); !names.empty())
        GetEditorInterface().Prompt(FormatText(LoadRuviString(ImportText::TerrainChanged), names));
}

void RenewInFileSurvey(const c_RuTrTockaIdArray& former, const c_RuTrTockaIdArray& surveyed) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    c_RuTrTockaIdArray renewed;
    Ids free(former.begin(), former.end());
    TakeOutUsed(free);
    for (const c_RuTrTockaId& id : free) {
        const c_RuTrSkupTock* const group = FindFileSurvey(id);
        const c_RuTrTockaId now = group ? FindMeasuredAgain(id, surveyed) : c_RuTrTockaId();
        if (!now) continue;
        AddToSurvey(group->id, now, terrain.FindTocka(id)->name);
        renewed.push_back(id);
    }
    RemoveFormerSurvey(renewed, SkupTockType::FromFiles);
}

void CompareWithTerrain(SurveyFile& file, std::string_view profile, const std::vector<SectionPoint>& points) {
    constexpr double Plausible = 5;  // metres
    const std::vector<double> distances = FindDistancesFromTerrain(points);
    if (!distances.empty() && MedianOf(distances) > Plausible)
        file.LeaveOut(ImportText::FarOffTerrain, profile);
}

c_RuMnPrProfilDef* FindByNameBeside(c_RuMnDesignObject& object, std::string_view name, double stac,
                                    const DoneSections& done) {
    constexpr double Farthest = 1;
    c_RuMnPrProfilDef* nearest = nullptr;
    double distance = Farthest;
    for (c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items()) {
        double there = 0;
        if (!section.GetStac(there) || std::abs(there - stac) >= distance || done.contains(&section) ||
            !section.HasFlags(PrProfilDefFlag::NamedByUser) || !EqualsNoCase(section.GetName(), name))
            continue;
        distance = std::abs(there - stac);
        nearest = &section;
    }
    return nearest;
}

bool MoveToPlace(c_RuMnDesignObject& object, c_RuMnPrProfilDef& section, double stac) {
    c_RuMnPrProfilDefSeznam& sections = object.GetPrProfilDefSeznam();
    int next = -1;
    const c_RuMnPrProfilDef* const there =
        sections.GetAt(sections.FindByStac(stac, next, sections.SameSurveyedStation));
    if (there && there != &section && !there->HoldsUserWork()) sections.Remove(there);
    return sections.MoveTo(section, stac);
}

// A copy of a road in design has that one's profiles, and keeps its sections as they are there.
void LetRegularOnesGiveWay(c_RuMnDesignObject& object) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    std::vector<const c_RuMnPrProfilDef*> profiles;
    std::vector<std::optional<c_Point2d>> places;
    for (const c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items())
        if (c_Point2d place; section.HasProfile() && section.GetPlanPoint(place)) {
            profiles.push_back(&section);
            places.push_back(place);
        }
    const auto originals = FindOriginals(object, places);
    for (std::size_t i = 0; i < profiles.size(); ++i) {
        const c_RuTrTockaIdArray& ids = profiles[i]->GetAddedPoints();
        std::vector<SectionPoint> points;
        for (const c_RuTrTockaId& id : ids)
            if (const c_RuTrTocka* const tocka = terrain.FindTocka(id)) points.push_back({tocka->point, {}});
        double stac = 0;
        if (!originals[i] || HasSameProfile(*originals[i], ids) || !LiesOffTerrain(points) ||
            !profiles[i]->GetStac(stac))
            continue;
        for (const c_RuMnPrProfilDef* const beside : FindRegularBeside(object, stac))
            object.GetPrProfilDefSeznam().Remove(beside);
    }
}

SurveyedSections::SurveyedSections(c_RuMnDesignObject& object)
    : m_object(object), m_others(object), m_lastBefore(GetZeminApp()->GetDatabase().GetLastTockaId()) {
    GetZeminApp()->GetDatabase().NoteChangedTocke(&m_changed);
    NoteFormerPoints();
}

SurveyedSections::~SurveyedSections() {
    GetZeminApp()->GetDatabase().NoteChangedTocke(nullptr);
}

// Where another object still stands on the former ones, the terrain keeps those alone: both side by side
// would be a saw.
void SurveyedSections::RenewInFileSurveys() {
    Ids free;
    for (const IntoFileSurvey& one : m_successors) free.insert(one.former.begin(), one.former.end());
    TakeOutUsed(free, &m_object);
    c_RuTrTockaIdArray renewed;
    for (const auto& [group, name, points, former] : m_successors) {
        if (!std::ranges::all_of(former, [&](const c_RuTrTockaId& id) { return free.contains(id); }))
            continue;
        for (const c_RuTrTockaId& id : points) AddToSurvey(group, id, name);
        renewed.insert(renewed.end(), former.begin(), former.end());
    }
    RemoveFormerSurvey(renewed, SkupTockType::FromFiles);
}

void SurveyedSections::NoteFormerPoints() {
    const auto note = [&](const c_RuTrTockaIdArray& ids) { m_before.insert(ids.begin(), ids.end()); };
    for (const c_RuTrTockaId& id : m_object.GetVpZemin().GetIncludedIds())
        if (const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
            tocka && !tocka->name.empty())  // a field book's header gives none
            m_levelled.insert(id);
    note(m_object.GetVpZemin().GetIncludedIds());
    const c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    for (const c_RuMnPrProfilDef& section : sections.Items()) {
        note(section.GetAddedPoints());
        for (const c_RuTrTockaId& id : section.GetAddedPoints()) m_levelled.erase(id);
        if (!section.HasProfile()) continue;
        m_repeatedOnAxis[&section] = FindRepeatedOnAxis(section, c_RuTrXYIndex::Rounding);
        const auto crossing = sections.FindAxisCrossing(section.GetAddedPoints());
        c_Point2d foot;
        double stac = 0;
        if (crossing && m_object.GetOs().GetStacAtPoint(*crossing, foot, stac)) m_measuredAt[&section] = stac;
    }
}

// Whether the new point takes the place of what was measured for the same profile, which a file may also have
// brought under its name. Where nothing stands, or at the same height, it takes nobody's place.
bool SurveyedSections::IsMeasuredAgain(const std::optional<std::string>& name,
                                       const AcGePoint3d& place) const {
    const c_RuTrPovrsina& surface =
        *GetZeminApp()->GetDatabase().FindPovrsina(GetZeminApp()->EnsureFirstPovrsina());
    const c_RuTrTocka* const there = surface.FindInPlaceOf(c_RuTrTocka(place, true));
    return !there || !there->IsUserPoint() || std::abs(there->point.z - place.z) <= c_RuTrXYIndex::Rounding ||
           m_before.contains(there->id) || (name && EqualsNoCase(there->name.Get(), *name));
}

c_RuTrTockaIdArray SurveyedSections::AddPoints(const std::optional<std::string>& name,
                                               std::vector<SectionPoint> points, ProfileGround ground) {
    m_ground = ground;
    // Elsewhere two surveys of the same ground differ here and there.
    m_isOffTerrain = ground == ProfileGround::OfCopy && LiesOffTerrain(points);
    SetApart(points);
    c_RuTrTockaIdArray ids;
    for (const auto& [place, record] : points) {
        const bool isInTerrain = ground == ProfileGround::OfTerrain ||
                                 (ground == ProfileGround::OfSection && IsMeasuredAgain(name, place));
        (isInTerrain ? AddSurveyedPoint : AddPointBesideTerrain)(ids, place, record);
        if (!isInTerrain && !ids.empty()) m_besideTerrain.Insert(ids.back(), -1, true);
    }
    return ids;
}

// The section for which the profile at that station was measured, some centimetres before or behind it, now
// or when it was read before. Null where one stands at the profile itself.
const c_RuMnPrProfilDef* SurveyedSections::FindRightBeside(double stac) const {
    const c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    int next = -1;
    if (sections.FindByStac(stac, next, sections.SameSurveyedStation) >= 0) return nullptr;
    const c_RuMnPrProfilDef* nearest = nullptr;
    double distance = MostAlongAxis, there = 0;
    for (const c_RuMnPrProfilDef& section : sections.Items()) {
        const auto measured = m_measuredAt.find(&section);
        const bool hasOther = measured != m_measuredAt.end() &&
                              std::abs(measured->second - stac) >= sections.SameSurveyedStation;
        if (hasOther || section.IsAutomatic() || !section.GetStac(there) ||
            std::abs(there - stac) >= distance || HasStepBetween(m_object, there, stac))
            continue;
        distance = std::abs(there - stac);
        nearest = &section;
    }
    return nearest;
}

// A section that has the ground of a profile beside it goes there once another profile comes for its place,
// as below a sill, or lies between the two.
void SurveyedSections::LetGoWhereMeasured(double stac) {
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    const auto isInItsWay = [&](const c_RuMnPrProfilDef& section) {
        const auto measured = m_measuredAt.find(&section);
        double there = 0;
        if (measured == m_measuredAt.end() || !section.GetStac(there)) return false;
        const double distance = std::abs(measured->second - stac);
        return distance >= sections.SameSurveyedStation && distance < MostAlongAxis &&
               (std::abs(there - stac) < sections.SameSurveyedStation ||
                (there < stac) != (measured->second < stac));
    };
    for (c_RuMnPrProfilDef& section : sections.Items())
        if (isInItsWay(section)) {
            sections.MoveTo(section, m_measuredAt[&section]);
            return;
        }
}

// What is measured for a copy is another state of the ground, and on site nobody stands to the centimetre on
// a section. One that stayed right beside the profile, on the terrain as it was before the works, would take
// half of them out of the quantities. The nearest one goes to the profile, unless that has a section already.
void SurveyedSections::LetRegularOnesGiveWay(double stac, bool hasSection) {
    if (!m_isOffTerrain) return;
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    int next = -1;
    const c_RuMnPrProfilDef* const its =
        sections.GetAt(sections.FindByStac(stac, next, sections.SameSurveyedStation));
    hasSection |= its && !its->IsAutomatic();
    for (c_RuMnPrProfilDef* const section : FindRegularBeside(m_object, stac)) {
        double there = 0;
        if (section == its || !section->GetStac(there)) continue;
        m_gaveWay.insert(there);
        if (hasSection)
            sections.Remove(section);
        else
            hasSection = sections.MoveTo(*section, stac);
    }
}

// The section that was surveyed under that name beside the station; null when it stands there still.
c_RuMnPrProfilDef* SurveyedSections::FindMoved(std::string_view name, double stac) const {
    c_RuMnPrProfilDef* const section = FindByNameBeside(m_object, name, stac, m_added);
    double there = 0;
    if (!section || !section->WasSurveyed() || !section->GetStac(there)) return nullptr;
    return std::abs(there - stac) < c_RuMnPrProfilDefSeznam::SameSurveyedStation ? nullptr : section;
}

// What becomes of a height that was typed at a point of the former survey, or of one that was added by hand;
// none when the new survey has the same.
std::optional<ImportText> SurveyedSections::KeepHeight(const c_RuTrTocka& typed,
                                                       const c_RuTrTockaIdArray& surveyed) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const c_RuTrTockaId its = FindOnlyOneAt(typed, surveyed);
    if (IsByHand(typed) && its != typed.id) {
        m_kept.Insert(typed.id, -1, true);
        return ImportText::TypedKept;
    }
    if (!its) return ImportText::TypedGone;
    const c_RuTrTocka now = *terrain.FindTocka(its);
    if (now.point.z == typed.point.z) return std::nullopt;
    terrain.CorrectTocka(its, {now.point.x, now.point.y, typed.point.z}, now.name.Get(), now.opis.Get());
    return ImportText::TypedKept;
}

// Where the terrain goes on beside the new survey, it does so as the user has made it.
void SurveyedSections::KeepTyped(const c_RuMnPrProfilDef& section, const c_RuTrTockaIdArray& surveyed) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const MeasuredLine measured(surveyed);
    bool wasWider = false;
    for (const c_RuTrTockaId& id : section.GetAddedPoints()) {
        if (!terrain.FindTocka(id)) continue;
        const auto changed = std::ranges::find(m_changed, id, &c_RuTrTocka::id);
        const c_RuTrTocka former = changed != m_changed.end() ? *changed : *terrain.FindTocka(id);
        if (section.IsBesideProfile(id) && !measured.HasBetweenEnds(former.point.plan())) {
            m_kept.Insert(id, -1, true);
        } else if (IsByHand(former) || former.IsCorrected()) {
            const auto told = section.HasProfile() ? KeepHeight(former, surveyed) : ImportText::TypedGone;
            if (told) m_told.push_back({*told});
        } else {
            wasWider |= section.HasProfile() && !measured.Reaches(former.point.plan());
        }
    }
    if (wasWider) m_told.push_back({ImportText::SurveyedWider});
}

// With what a header has given to the longitudinal profile.
c_RuTrTockaIdArray SurveyedSections::GroundOf(const c_RuMnPrProfilDef& section) const {
    c_RuTrTockaIdArray points = section.GetAddedPoints();
    if (const auto repeated = m_repeatedOnAxis.find(&section); repeated != m_repeatedOnAxis.end())
        points.insert(points.end(), repeated->second.begin(), repeated->second.end());
    return points;
}

// What the terrain has beside its groups of points.
void SurveyedSections::GiveUpLine(const c_RuMnPrProfilDef& section) {
    std::ranges::copy_if(GroundOf(section), std::back_inserter(m_former),
                         [](const auto& id) { return !GetZeminApp()->GetDatabase().FindSkupTockOf(id); });
}

void SurveyedSections::GiveUpGround(const c_RuMnPrProfilDef& section, const c_RuTrTockaIdArray& successors) {
    KeepTyped(section, successors);
    if (m_ground == ProfileGround::OfCopy) return GiveUpLine(section);
    const c_RuTrSkupTock* survey = nullptr;
    c_RuTrTockaIdArray ofFiles;
    const std::string name = NameInSurvey(section);
    const MeasuredLine measured(successors);
    for (const c_RuTrTockaId& id : GroundOf(section)) {
        m_former.push_back(id);
        const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
        if (!tocka || !EqualsNoCase(tocka->name.Get(), name) || !measured.Reaches(tocka->point.plan()))
            continue;
        ofFiles.push_back(id);
        if (!survey) survey = FindFileSurvey(id);
    }
    if (survey) m_successors.push_back({survey->id, section.GetName(), successors, ofFiles});
}

// Where the new survey has a point at the place of one that was levelled for the longitudinal profile, they
// are one from now on.
void SurveyedSections::KeepLevelled() {
    for (const c_RuTrTocka& before : m_changed)
        if (m_levelled.erase(before.id) > 0) m_object.GetVpZemin().KeepLevelled(before);
}

// The section whose name and ground another one has now. It goes too, unless the user has put more into it.
void SurveyedSections::GiveWay(c_RuMnPrProfilDef& former, c_RuMnPrProfilDef& successor,
                               const c_RuTrTockaIdArray& points) {
    using Flag = PrProfilDefFlag;
    GiveUpGround(former, points);
    if (former.HasTerrainBeside())
        successor.SetFlags((successor.GetFlags() & ~Flag::TerrainFromPoints) |
                           (former.GetFlags() & (Flag::TerrainFromSurface | Flag::TerrainFromNearPoints)));
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    if (former.GetDescription().empty() && HoldSameWork(former, successor)) {
        sections.Remove(&former);
        return;
    }
    former.SetTerrainPoints({});
    former.SetFlags((former.GetFlags() & ~(Flag::NamedByUser | Flag::TerrainFromPoints | Flag::Surveyed)) |
                    Flag::TerrainFromSurface | Flag::TerrainFromNearPoints);
    sections.Renumber();
}

// False when another one that holds the user's work stands there.
bool SurveyedSections::GiveNewPlace(c_RuMnPrProfilDef& section, double stac,
                                    const c_RuTrTockaIdArray& points) {
    if (!MoveToPlace(m_object, section, stac)) return false;
    GiveUpGround(section, points);
    section.SetProfile(points);
    m_added.insert(&section);
    ++m_moved;
    return true;
}

// Where the new survey has changed a point, the sections that were surveyed with it before get one of their
// own, as it was.
void SurveyedSections::KeepGroundOfOthers(const c_RuMnPrProfilDef* surveyed) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    std::map<c_RuTrTockaId, c_RuTrTocka> former;
    for (const c_RuTrTocka& tocka : std::exchange(m_changed, {})) former.emplace(tocka.id, tocka);
    std::erase_if(former, [&](const auto& one) {
        const c_RuTrTocka* const now = terrain.FindTocka(one.first);
        return now && now->point == one.second.point;
    });
    if (former.empty()) return;
    for (c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects()) {
        for (c_RuMnPrProfilDef& section : object->GetPrProfilDefSeznam().Items()) {
            if (&section == surveyed || !section.HasProfile()) continue;
            NewTockaIds own;
            for (const c_RuTrTockaId& id : section.GetAddedPoints())
                if (const auto its = former.find(id); its != former.end())
                    own.emplace(id, terrain.AddOwnTocka(its->second));
            if (!own.empty()) section.ReplaceTerrainPoints(own);
        }
    }
}

void SurveyedSections::TakeBack(const c_RuTrTockaIdArray& points) {
    m_besideTerrain.RemoveAll();
    for (const c_RuTrTocka& before : std::exchange(m_changed, {}) | std::views::reverse)
        GetZeminApp()->GetDatabase().PutBack(before);
    RemoveFormerSurvey(points);
}

std::optional<ImportText> SurveyedSections::Add(const std::optional<std::string>& name,
                                                const c_Point2d* place, const c_RuTrTockaIdArray& points) {
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    c_Point2d foot, ofSection;
    double stac = 0;
    if (!place || !m_object.GetOs().GetStacAtPoint(*place, foot, stac)) return ImportText::SectionsOffAxis;
    const double measured = stac;
    const auto alreadyFormer = std::ssize(m_former);
    const c_RuMnPrProfilDef* const beside = FindRightBeside(stac);
    if (beside && beside->GetStac(stac) && beside->GetPlanPoint(ofSection))
        place = &ofSection;
    else
        LetGoWhereMeasured(stac);
    // A regular section that holds the user's work keeps its place, and takes the new ground itself.
    c_RuMnPrProfilDef* const moved = name ? FindMoved(*name, stac) : nullptr;
    LetRegularOnesGiveWay(stac, moved);
    c_RuMnPrProfilDef* surveyed = moved;
    if (!moved || !GiveNewPlace(*moved, stac, points)) {
        int next = -1;
        const c_RuMnPrProfilDef* const there =
            sections.GetAt(sections.FindByStac(stac, next, sections.SameSurveyedStation));
        if (m_added.contains(there)) {
            TakeBack(points);
            return ImportText::StationsTaken;
        }
        if (there) GiveUpGround(*there, points);
        const bool isFree = !there || !there->HoldsUserWork();
        const int index = sections.AddAtPosition(name, {}, *place, &points);
        if (index < 0) return ImportText::SectionsOffAxis;
        surveyed = sections.GetAt(index);
        m_added.insert(surveyed);
        if (isFree) m_new.push_back(surveyed);
        if (moved) {
            GiveWay(*moved, *surveyed, points);
            ++m_moved;
        }
    }
    m_measuredAt[surveyed] = measured;
    if (m_ground == ProfileGround::OfTerrain)
        m_isInTerrain = true;
    else if (m_isOffTerrain)
        m_offTerrain.insert(surveyed);
    m_givenUp.push_back({surveyed, {m_former.begin() + alreadyFormer, m_former.end()}});
    for (auto& [text, name] : m_told)
        if (name.empty()) name = surveyed->GetName();
    surveyed->AddTerrainPoints(m_kept.GetIdArray());
    m_kept.RemoveAll();
    surveyed->SetFlags(surveyed->GetFlags() | PrProfilDefFlag::Surveyed);
    KeepLevelled();
    KeepGroundOfOthers(surveyed);
    m_object.GetVpZemin().Invalidate();
    m_object.MarkChanged();
    return std::nullopt;
}

// Whether another one stands there that was surveyed before.
bool SurveyedSections::IsBesideFormer(const c_RuMnPrProfilDef& section) const {
    constexpr double Farthest = 1;
    double place = 0, there = 0;
    return section.GetStac(place) &&
           std::ranges::any_of(m_object.GetPrProfilDefSeznam().Items(), [&](const c_RuMnPrProfilDef& other) {
               return !m_added.contains(&other) && other.WasSurveyed() && other.GetStac(there) &&
                      std::abs(there - place) < Farthest;
           });
}

// Whether this survey has another section of the same name, which may be the same one at its right station.
bool SurveyedSections::IsNamesakeOfAdded(const c_RuMnPrProfilDef& former) const {
    if (m_added.contains(&former) || !former.WasSurveyed() || !former.HasFlags(PrProfilDefFlag::NamedByUser))
        return false;
    return std::ranges::any_of(m_added, [&](const c_RuMnPrProfilDef* section) {
        return section->HasFlags(PrProfilDefFlag::NamedByUser) &&
               EqualsNoCase(section->GetName(), former.GetName());
    });
}

// A file of points may have brought former ground of new sections, under their names.
void SurveyedSections::RenewUnderSameNames() const {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    std::map<std::string, c_RuTrTockaIdArray> former;
    for (const c_RuMnPrProfilDef* const section : m_new)
        if (section->HasFlags(PrProfilDefFlag::NamedByUser) && !terrain.IsOwn(section->GetAddedPoints()[0]))
            former[section->GetName()];
    for (const auto& surface : terrain.GetPovrsine())
        if (const c_RuTrSkupTock* const survey = surface->FindSkupTockByType(SkupTockType::FromFiles))
            for (const c_RuTrTockaId& id : survey->GetTockaIds())
                if (const auto its = former.find(terrain.FindTocka(id)->name.Get()); its != former.end())
                    its->second.push_back(id);
    for (const c_RuMnPrProfilDef* const section : m_new)
        if (const auto its = former.find(section->GetName()); its != former.end() && !its->second.empty())
            RenewInFileSurvey(its->second, section->GetAddedPoints());
}

// A bank's top may have the code of a pole by chance. A railway wants its poles.
void SurveyedSections::TellOfPoles(SurveyFile& file) const {
    for (const c_RuMnPrProfilDef& section : m_object.GetPrProfilDefSeznam().Items()) {
        if (!m_added.contains(&section)) continue;
        for (const c_RuTrTockaId& id : section.GetAddedPoints()) {
            const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
            if (!tocka) continue;
            if (section.GetKind() != PrProfilDefKind::Railway && IsRaisedGroundMark(*tocka))
                file.LeaveOut(ImportText::TakenForPoles, section.GetName());
            if (!GetGroundMarkInCapitals(*tocka).empty())
                file.LeaveOut(ImportText::MarksInSmallLetters, section.GetName());
        }
    }
}

// After a flood the terrain between the profiles is still as it was before.
void SurveyedSections::TellOfPointsAmongFormer() const {
    if (!m_isInTerrain) return;
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    FindAmongFormer(terrain, *terrain.FindPovrsina(GetZeminApp()->EnsureFirstPovrsina()),
                    [&](const c_RuTrTocka& tocka) {
                        return tocka.id > m_lastBefore ? PointOf::NewSurvey : PointOf::FormerGround;
                    })
        .Print();
}

// Those that stand on the terrain, while the profiles are ground for their own sections alone.
void SurveyedSections::TellOfFormerGround(SurveyFile& file) const {
    std::string names;
    for (const c_RuMnPrProfilDef* const section : FindBesideProfiles(
             m_object, [&](const c_RuMnPrProfilDef& one) { return m_offTerrain.contains(&one); }))
        AddToList(names, *section);
    file.Tell(ImportText::FormerGroundBeside, names);
}

// Whether a point of the longitudinal profile has its height from a former survey of its section.
bool SurveyedSections::IsStaleOnAxis(const c_RuTrTockaId& id) const {
    const c_RuMnVpZemin& line = m_object.GetVpZemin();
    const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
    if (!tocka || std::ranges::count(line.GetIncludedIds(), id) == 0) return false;
    if (const c_RuTrTocka* const levelled = line.FindLevelled(tocka->point.plan()))
        return std::abs(levelled->point.z - tocka->point.z) > c_RuTrXYIndex::Rounding;
    return !WasLevelled(*tocka);
}

// One side that was measured again says nothing about the axis.
void SurveyedSections::RenewOnAxis() {
    Ids used;
    for (const c_RuMnPrProfilDef& section : m_object.GetPrProfilDefSeznam().Items())
        used.insert(section.GetAddedPoints().begin(), section.GetAddedPoints().end());
    c_RuTrTockaIdArray stale, now;
    for (const auto& [successor, points] : m_givenUp) {
        c_Point2d place;
        if (!successor->GetPlanPoint(place)) continue;
        const c_RuTrTockaIdArray& surveyed = successor->GetAddedPoints();
        const c_RuTrTockaId onAxis = FindOnlyOneAt(c_RuTrTocka(c_Point25d(place, 0), true), surveyed);
        for (const c_RuTrTockaId& id : points) {
            if (used.contains(id) || !IsStaleOnAxis(id)) continue;
            if (!onAxis && !MeasuredLine(surveyed).HasBetweenEnds(place)) continue;
            stale.push_back(id);
            if (onAxis) now.push_back(onAxis);
        }
    }
    if (stale.empty()) return;
    TakeOffTerrainLine(m_object, stale);
    m_object.GetVpZemin().AddPoints(now);
}

// Tells how many of its points stay, since a file has brought them too.
void SurveyedSections::RemoveFormerGround(SurveyFile& file) {
    for (const c_RuTrTockaId& id : RemoveFormerSurvey(m_former))
        if (FindFileSurvey(id)) file.LeaveOut(ImportText::FormerGroundStays, {});
}

int SurveyedSections::Finish(SurveyFile& file) {
    RenewUnderSameNames();
    for (const c_RuMnPrProfilDef* const section : m_new)
        if (IsBesideFormer(*section)) file.LeaveOut(ImportText::SectionsBesideFormer, section->GetName());
    for (const c_RuMnPrProfilDef& section : m_object.GetPrProfilDefSeznam().Items())
        if (double stac = 0; IsNamesakeOfAdded(section) && section.GetStac(stac))
            file.LeaveOut(ImportText::NamesakesStay, FormatText("%s (%s)", section.GetName(),
                                                                m_object.GetUnits().FormatStacValue(stac)));
    for (const auto& [text, name] : m_told) file.LeaveOut(text, name);
    for (const double stac : m_gaveWay)
        file.LeaveOut(ImportText::GoneToProfile, m_object.GetUnits().FormatStacValue(stac));
    TellOfPoles(file);
    KeepGroundOfOthers(nullptr);
    RenewInFileSurveys();
    RemoveFormerGround(file);
    TellOfPointsAmongFormer();
    TellOfFormerGround(file);
    file.Tell(ImportText::TerrainChanged, m_others.FindChanged());
    for (const std::string& copy : m_others.NoteLeftBehind()) file.LeaveOut(ImportText::CopiesStay, copy);
    return m_moved;
}

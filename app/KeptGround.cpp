#include "app/KeptGround.h"

#include "alignment/ground/TerrainLine.h"
#include "design/workspace/Workspace.h"
#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/files/SurveyedGround.h"
#include "terrain/model/GroundMarks.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <set>
#include <unordered_set>

namespace {

enum class KeptGround { OfSections = 51170, InTerrain = 51171, OfLongProfiles = 51188, IsLost = 51207 };

c_RuTrDatabase& Terrain() {
    return GetZeminApp()->GetDatabase();
}

// The surface that design objects stand on; null when there is none.
const c_RuTrPovrsina* FindSurface() {
    const auto& surfaces = Terrain().GetPovrsine();
    return surfaces.empty() || surfaces.front()->IsCivil() ? nullptr : surfaces.front().get();
}

// Whether a survey has brought the point, and brings it again when it's corrected.
bool IsOfSurvey(const c_RuTrTockaId& id) {
    const c_RuTrPovrsina* const surface = FindSurface();
    using enum SkupTockType;
    return surface &&
           std::ranges::any_of(std::array{FromFiles, FromBlocks, FromEntities}, [&](SkupTockType type) {
               const auto* const group = surface->FindSkupTockByType(type);
               return group && group->HasTocka(id);
           });
}

// Of the ground that a design object has chosen, in place of or beside the terrain's.
c_RuTrTockaIdArray ChosenBy(const c_RuMnPrProfilDef& section) {
    const auto isFromPoints = [&] { return section.HasFlags(PrProfilDefFlag::TerrainFromPoints); };
    if (!isFromPoints()) return section.GetAddedPoints();
    // To ask for the points of a profile ends it when they are gone.
    const c_RuTrTockaIdArray& profile = section.GetTerrainPoints().GetIdArray();
    return isFromPoints() ? profile : section.GetAddedPoints();
}

c_RuTrTockaIdArray ChosenBy(const c_RuMnVpZemin& line) {
    return line.GetIncludedIds();
}

// Those that were measured or typed for it. Heights that were read off the terrain follow that.
using OwnPoints = std::vector<const c_RuTrTocka*>;

template <typename Line>
OwnPoints FindOwnPoints(const Line& line) {
    OwnPoints points;
    for (const c_RuTrTockaId& id : ChosenBy(line))
        if (const c_RuTrTocka* const tocka = Terrain().FindTocka(id);
            tocka && !IsGroundMark(*tocka) && !Terrain().IsSampled(id) && !IsOfSurvey(id))
            points.push_back(tocka);
    return points;
}

std::vector<c_RuRdRoadObject*> FindObjects() {
    std::vector<c_RuRdRoadObject*> found;
    for (c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects())
        if (c_RuRdRoadObject* const road = ToRoadObject(object)) found.push_back(road);
    return found;
}

using SectionsOfRoad = std::vector<const c_RuMnPrProfilDef*>;

void AddSections(std::string& list, const c_RuRdRoadObject& road, const SectionsOfRoad& sections) {
    std::string names;
    for (const c_RuMnPrProfilDef* const section : sections) AddToList(names, section->GetName());
    if (!names.empty()) AddToList(list, FormatText("%s (%s)", road.GetName(), names));
}

SectionsOfRoad FindSections(const c_RuRdRoadObject& road, const auto& isMeant) {
    SectionsOfRoad found;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
        if (isMeant(section)) found.push_back(&section);
    return found;
}

// Lists those cross sections and long profiles, and says how they get other ground.
class KeptGroundReport {
public:
    void Add(const c_RuRdRoadObject& road, const SectionsOfRoad& sections) {
        for (const c_RuMnPrProfilDef* const section : sections) NotePoints(FindOwnPoints(*section));
        AddSections(m_sections, road, sections);
    }
    void AddLongProfile(const c_RuRdRoadObject& road) {
        AddToList(m_longProfiles, road.GetName());
        NotePoints(FindOwnPoints(road.GetVpZemin()));
    }

    void Tell() const {
        const c_Ruvi_ResourceOverride resources;
        if (!m_sections.empty()) acutPrintf("\n" + LoadRuviString(KeptGround::OfSections), m_sections);
        if (!m_longProfiles.empty())
            acutPrintf("\n" + LoadRuviString(KeptGround::OfLongProfiles), m_longProfiles);
        if (m_isInTerrain) acutPrintf("\n" + LoadRuviString(KeptGround::InTerrain));
    }

private:
    // Some shape the terrain too.
    void NotePoints(const OwnPoints& points) {
        m_isInTerrain |= std::ranges::any_of(points, [](const c_RuTrTocka* tocka) {
            const c_RuTrSkupTock* const group = Terrain().FindSkupTockOf(tocka->id);
            return group && group->type == SkupTockType::Imported;
        });
    }

    std::string m_sections, m_longProfiles;
    bool m_isInTerrain = false;
};

// In the plan. Another terrain project gives the points in it other ids.
using Place = std::pair<double, double>;

Place PlaceOf(const c_RuTrTocka& tocka) {
    return {tocka.point.x, tocka.point.y};
}

// How high the terrain is at chosen points, without what is design objects' own: some of that shapes it too.
// Without a height there is no other ground.
using Ground = std::map<Place, std::optional<double>>;

Ground FindGroundUnderDesign() {
    std::set<c_RuTrTockaId> chosen;
    std::unordered_set<const c_RuTrTocka*> own;
    const auto add = [&](const auto& line) {
        std::ranges::copy(ChosenBy(line), std::inserter(chosen, chosen.end()));
        for (const c_RuTrTocka* const tocka : FindOwnPoints(line)) own.insert(tocka);
    };
    for (const c_RuRdRoadObject* const road : FindObjects()) {
        add(road->GetVpZemin());
        for (const c_RuMnPrProfilDef& section : road->GetPrProfilDefSeznam().Items()) add(section);
    }
    Ground heights;
    const c_RuTrPovrsina* const surface = FindSurface();
    if (chosen.empty() || !surface) return heights;

    SurveyedGround ground;
    const PartsOfGround parts = CollectGround(Terrain(), *surface);
    for (const c_RuTrTocka* const tocka : parts.points)
        if (own.contains(tocka))
            heights[PlaceOf(*tocka)];
        else
            ground.AddPoint(tocka->point);
    for (const auto& [line, from, to] : parts.pieces)
        if (!own.contains(from) && !own.contains(to)) ground.AddBreakLine(from->point, to->point);
    if (!ground.Build()) return heights;
    for (const c_RuTrTockaId& id : chosen)
        if (const c_RuTrTocka* const tocka = Terrain().FindTocka(id))
            if (const auto height = ground.FindHeight(tocka->point.plan())) heights[PlaceOf(*tocka)] = height;
    return heights;
}

// Whether the points keep a height that the ground under them has lost. A measured line is always a little
// off the terrain, and fits one that was surveyed more closely better here and worse there: it has lost its
// ground where a good part of it fits worse, or some point much worse.
bool HaveLostGround(const OwnPoints& points, bool isLine, const Ground& before, const Ground& now) {
    constexpr double SameHeight = 0.01, Noticeable = 0.02, Uneven = 0.25;  // metres
    constexpr int Part = 4;
    int compared = 0, worse = 0;
    for (const c_RuTrTocka* const tocka : points) {
        const auto former = before.find(PlaceOf(*tocka)), there = now.find(PlaceOf(*tocka));
        if (former == before.end()) continue;
        const bool isGone = there == now.end();
        if (!isGone && (!former->second || !there->second)) continue;
        ++compared;
        const auto offFrom = [&](double height) { return std::abs(tocka->point.z - height); };
        const bool isSame = !isGone && (std::abs(*there->second - *former->second) <= SameHeight ||
                                        offFrom(*there->second) <= SameHeight);
        if (isSame) continue;
        if (!isLine) return true;
        const double farther = isGone ? Noticeable : offFrom(*there->second) - offFrom(*former->second);
        if (farther > Uneven) return true;
        worse += farther >= Noticeable;
    }
    return worse > 0 && Part * worse >= compared;
}

// Where a section was surveyed, and with how many points.
using Profiles = std::map<const c_RuMnPrProfilDef*, std::size_t>;

Profiles CountPointsOfProfiles() {
    Profiles profiles;
    for (const c_RuRdRoadObject* const road : FindObjects())
        for (const c_RuMnPrProfilDef& section : road->GetPrProfilDefSeznam().Items())
            if (section.HasProfile()) profiles.emplace(&section, section.GetAddedPoints().size());
    return profiles;
}

void TellOfLostProfiles(const Profiles& before) {
    const auto hasLostPoints = [&](const c_RuMnPrProfilDef& section) {
        const auto profile = before.find(&section);
        return profile != before.end() && section.GetAddedPoints().size() < profile->second;
    };
    std::string names;
    for (const c_RuRdRoadObject* const road : FindObjects())
        AddSections(names, *road, FindSections(*road, hasLostPoints));
    const c_Ruvi_ResourceOverride resources;
    if (!names.empty()) acutPrintf("\n" + LoadRuviString(KeptGround::IsLost), names);
}

}  // namespace

AfterGroundChange NoteGroundUnderDesign() {
    if (!GetCurrentWorkspace()) return [] {};
    return [before = FindGroundUnderDesign(), profiles = CountPointsOfProfiles()] {
        TellOfLostProfiles(profiles);
        if (before.empty()) return;
        const Ground now = FindGroundUnderDesign();
        KeptGroundReport report;
        for (const c_RuRdRoadObject* const road : FindObjects()) {
            report.Add(*road, FindSections(*road, [&](const c_RuMnPrProfilDef& section) {
                return HaveLostGround(FindOwnPoints(section), section.HasProfile(), before, now);
            }));
            if (HaveLostGround(FindOwnPoints(road->GetVpZemin()), true, before, now))
                report.AddLongProfile(*road);
        }
        report.Tell();
    };
}

#include "app/KeptGround.h"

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
#include <unordered_set>

namespace {

enum class KeptGround { OfSections = 51170, InTerrain = 51171 };

// One that was surveyed by itself, or where the user has typed a height.
bool HasOwnGround(const c_RuMnPrProfilDef& section) {
    const auto isOwn = [](const c_RuTrTockaId& id) { return GetZeminApp()->GetDatabase().IsOwn(id); };
    return std::ranges::any_of(section.GetAddedPoints(), isOwn) ||
           (section.HasFlags(PrProfilDefFlag::TerrainFromPoints) &&
            section.GetTerrainPoints().GetCount() > 0);
}

// Such a point shapes the terrain too.
bool IsInTerrain(const c_RuTrTockaId& id) {
    const c_RuTrSkupTock* const group = GetZeminApp()->GetDatabase().FindSkupTockOf(id);
    return group && group->type == SkupTockType::Imported;
}

void TellSections(const std::function<bool(const c_RuMnPrProfilDef&)>& isMeant) {
    const c_Ruvi_ResourceOverride resources;
    std::string names;
    bool isInTerrain = false;
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        const c_RuRdRoadObject* const road = ToRoadObject(object);
        if (!road) continue;
        std::string sections;
        for (const c_RuMnPrProfilDef& section : road->GetPrProfilDefSeznam().Items()) {
            if (!isMeant(section)) continue;
            AddToList(sections, section.GetName());
            isInTerrain |= std::ranges::any_of(section.GetAddedPoints(), IsInTerrain);
        }
        if (!sections.empty()) AddToList(names, FormatText("%s (%s)", road->GetName(), sections));
    }
    if (names.empty()) return;
    acutPrintf("\n" + LoadRuviString(KeptGround::OfSections), names);
    if (isInTerrain) acutPrintf("\n" + LoadRuviString(KeptGround::InTerrain));
}

// The surface that design objects stand on; null when there is none.
const c_RuTrPovrsina* FindSurface() {
    const auto& surfaces = GetZeminApp()->GetDatabase().GetPovrsine();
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

// The ground that a section has by itself.
std::vector<const c_RuTrTocka*> FindOwnPoints(const c_RuMnPrProfilDef& section) {
    const c_RuTrTockaIdArray& ids = section.HasFlags(PrProfilDefFlag::TerrainFromPoints)
                                        ? section.GetTerrainPoints().GetIdArray()
                                        : section.GetAddedPoints();
    std::vector<const c_RuTrTocka*> points;
    for (const c_RuTrTockaId& id : ids)
        if (const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
            tocka && !IsGroundMark(*tocka) && !IsOfSurvey(id))
            points.push_back(tocka);
    return points;
}

// In the plan. Another terrain project gives the points in it other ids.
using Place = std::pair<double, double>;

Place PlaceOf(const c_RuTrTocka& tocka) {
    return {tocka.point.x, tocka.point.y};
}

// How high the terrain is at the sections' own points, without these: some of them shape it too.
std::map<Place, double> FindGroundUnderSections() {
    std::unordered_set<const c_RuTrTocka*> own;
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects())
        if (const c_RuRdRoadObject* const road = ToRoadObject(object))
            for (const c_RuMnPrProfilDef& section : road->GetPrProfilDefSeznam().Items())
                for (const c_RuTrTocka* const tocka : FindOwnPoints(section)) own.insert(tocka);
    std::map<Place, double> heights;
    const c_RuTrPovrsina* const surface = FindSurface();
    if (own.empty() || !surface) return heights;

    SurveyedGround ground;
    const PartsOfGround parts = CollectGround(GetZeminApp()->GetDatabase(), *surface);
    for (const c_RuTrTocka* const tocka : parts.points)
        if (!own.contains(tocka)) ground.AddPoint(tocka->point);
    for (const auto& [line, from, to] : parts.pieces)
        if (!own.contains(from) && !own.contains(to)) ground.AddBreakLine(from->point, to->point);
    if (!ground.Build()) return heights;
    for (const c_RuTrTocka* const tocka : own)
        if (const auto height = ground.FindHeight(tocka->point.plan())) heights[PlaceOf(*tocka)] = *height;
    return heights;
}

// Whether the section keeps a height that the ground under it has lost. A measured profile is always a little
// off the terrain, and fits one that was surveyed more closely better here and worse there: it has lost its
// ground where a good part of it fits worse, or some point much worse.
bool HasLostGround(const c_RuMnPrProfilDef& section, const std::map<Place, double>& before,
                   const std::map<Place, double>& now) {
    constexpr double SameHeight = 0.01, Noticeable = 0.02, Uneven = 0.25;  // metres
    constexpr int Part = 4;
    int compared = 0, worse = 0;
    for (const c_RuTrTocka* const tocka : FindOwnPoints(section)) {
        const auto former = before.find(PlaceOf(*tocka)), there = now.find(PlaceOf(*tocka));
        if (former == before.end() || there == now.end()) continue;
        ++compared;
        const double off = std::abs(tocka->point.z - there->second);
        if (std::abs(there->second - former->second) <= SameHeight || off <= SameHeight) continue;
        if (!section.HasProfile()) return true;
        const double farther = off - std::abs(tocka->point.z - former->second);
        if (farther > Uneven) return true;
        worse += farther > Noticeable;
    }
    return worse > 0 && Part * worse >= compared;
}

}  // namespace

void TellKeptGround() {
    if (GetCurrentWorkspace()) TellSections(HasOwnGround);
}

AfterSurvey NoteGroundUnderSections() {
    if (!GetCurrentWorkspace()) return [] {};
    return [before = FindGroundUnderSections()] {
        if (before.empty()) return;
        const std::map<Place, double> now = FindGroundUnderSections();
        TellSections([&](const c_RuMnPrProfilDef& section) { return HasLostGround(section, before, now); });
    };
}

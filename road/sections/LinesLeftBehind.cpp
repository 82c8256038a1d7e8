#include "road/sections/LinesLeftBehind.h"

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/sections/BoundLines.h"
#include "road/sections/Corridor.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

enum class LineText { LeftBehind = 51124, GroundLeftBehind = 51125 };

std::optional<double> OffsetOf(const c_RuMnAlignment& line, const c_RuMnAlgnPosition& place) {
    constexpr double Farthest = 30;  // metres; beyond that, line and road have hardly to do with each other
    const auto crossing = Corridor(place, Farthest, Farthest).CrossingOf(line);
    return crossing ? std::optional(crossing->offset) : std::nullopt;
}

// The station of the first section there; none when the line still runs beside the road as it did.
std::optional<double> FindMove(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound,
                               const c_RuMnAlignment& line) {
    constexpr double Unnoticed = 0.05;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        const c_RuMnAlgnPosition& then = section.GetSampledPosition();
        if (!then.HasPoint() || !then.HasAngle()) continue;
        const c_RuMnAlgnPosDefinition now(&road.GetOs(),
                                          road.GetOs().GetStacOfPlace(section.GetSampledPlace()), false);
        const bool hasMoved = now.IsValid() && !(now.GetPosition().GetPoint().IsEqual(then.GetPoint()) &&
                                                 now.GetPosition().GetAngle() == then.GetAngle());
        const auto isMet = [&](const c_RuMnDodatnaOsElementPoint& other) {
            const c_RuMnAlignment* const met = road.FindDodatnaOs(other.name);
            return met && OffsetOf(*met, then);
        };
        const auto before = hasMoved ? OffsetOf(line, then) : std::nullopt;
        if (!before || !IsFollowed(road, bound, isMet)) continue;
        const auto after = OffsetOf(line, now.GetPosition());
        if (!after || std::abs(*after - *before) > Unnoticed) return now.GetStac();
    }
    return std::nullopt;
}

// Metres, of the terrain points that the user has put on the longitudinal profile.
double FarthestGroundPoint(const c_RuRdRoadObject& road) {
    double farthest = 0, stac = 0;
    for (const c_RuTrTockaId& id : road.GetVpZemin().GetIncludedIds()) {
        AcGePoint3d point;
        c_Point2d foot;
        if (GetZeminApp()->GetTockaPoint(id, point) && road.GetOs().ProjectPoint(point.plan(), foot, stac))
            farthest = std::max(farthest, AcGePoint2d(foot).distanceTo(point.plan()));
    }
    return farthest;
}

}  // namespace

void TellOfGroundLeftBehind(const c_RuRdRoadObject& road) {
    constexpr double Beside = 2;
    static std::pair<std::string, double> told;
    const std::pair now(road.GetName(), std::round(FarthestGroundPoint(road)));
    if (std::exchange(told, now) != now && now.second > Beside)
        GetEditorInterface().Prompt(
            "\n" + FormatText(LoadRuviString(LineText::GroundLeftBehind), road.GetName(), now.second));
}

void TellOfLinesLeftBehind(const c_RuRdRoadObject& road) {
    if (road.GetOs().IsEmpty()) return;
    const c_RuMnPrElemTipIdArray asphalt = road.GetAsfaltTypes();
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints()) {
        if (bound.kind != AdditionalLine::Axis || bound.mode != ElementPointMode::User ||
            !asphalt.Contains(bound.point.elementType))
            continue;
        const c_RuMnAlignment* const line = road.FindDodatnaOs(bound.name);
        if (const auto stac = line ? FindMove(road, bound, *line) : std::nullopt)
            GetEditorInterface().Prompt("\n" + road.GetName() + ": " +
                                        FormatText(LoadRuviString(LineText::LeftBehind), bound.name,
                                                   road.GetUnits().FormatStacValue(*stac)));
    }
}

/*
 * Commands that report on, or change, a road at places the user points to. The information
 * commands turn a picked point into a station, by the axis in the plan or by the profile's
 * transform, and print the heights found there. Adding sections uses the same prompt loop, but
 * turns typed stations into points. The terrain commands share one routine that selects points,
 * finds the profile's object and redraws it after a change. The distance point command works on
 * the road its launcher left behind.
 */
#include "road/ui/commands/StationCommands.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/positions/AxisEnd.h"
#include "alignment/route/DistancePoints.h"
#include "host/prompts/EditorInterface.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/sections/RoadDefinition.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/points/DistancePointsWindow.h"
#include "road/ui/shared/Questions.h"
#include "terrain/commands/PointCommands.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/stations/StationList.h"

#include <cmath>

namespace {

enum class StationInfoText {
    Distance = 49,
    PickProfile = 147,
    NotLinked = 148,
    OutsideProfile = 3991,
    OffAxis = 33053,
    Station = 33054,
    GradeLine = 33055,
    Terrain = 33056,
    CrossFalls = 33058,
    Edges = 33060,
    Difference = 33059,
    PickPlace = 50500,
    PickSectionPlace = 50501,
    StationKeywords = 50502,
    TypeStation = 50503,
    PickPoint = 50504,
    PointName = 50505,
};
using Text = StationInfoText;

// Without a value when its text is empty.
void Print(Text label, const std::string& value) {
    acedPrompt("\n" + LoadRuviString(label) + (value.empty() ? " =? " : " = " + value + " "));
}

// With isKnown false the value is ignored and the line ends in "=?", so callers may pass a number
// that was never filled in.
void PrintMetres(Text label, double value, bool isKnown = true) {
    Print(label, isKnown ? FormatText("%.3lf", value) : "");
}

std::string CrossFallsText(const c_RuRdRoadObject& road, double stac) {
    double left = 0, right = 0;
    if (!road.GetPrecniSkloniAtStac(stac, &left, &right)) return {};
    // The falls are compared before rounding: 2.5 and 2.5 print as "2.5", but 2.51 and 2.54 print
    // as "2.5 , 2.5".
    return left == right ? FormatText("%.1lf", left) : FormatText("%.1lf , %.1lf", left, right);
}

c_RuRdPrProfilDef* FindSectionAt(const c_RuRdRoadObject& road, double stac) {
    int next = 0;
    const c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
    return c_RuRdPrProfilDef::FromObject(sections.GetAt(sections.FindByStac(stac, next, LostInShowing)));
}

std::string EdgeHeightsText(c_RuRdRoadObject& road, double stac) {
    const c_RuMnAlgnPosDefinition position(&road.GetOs(), stac, true);
    // A temporary section at this station, used when the road has none there. It lives only for
    // this call.
    c_RuRdPrProfilDef between(&road.GetPrProfilDefSeznam(), 0, {}, &position);
    // The user may have edited the edge in a section that stands there.
    c_RuRdPrProfilDef* const there = FindSectionAt(road, stac);
    c_RuRdPrProfilDef& section = there ? *there : between;
    // The edge heights are read only after this succeeds. An empty text, here or when either edge
    // is missing, is printed as "=?".
    if (!road.EnsurePrecni(section, SectionDetail::Whole)) return {};
    const auto left = section.GetAsphaltEdgeHeight(Side::Left),
               right = section.GetAsphaltEdgeHeight(Side::Right);
    return left && right ? FormatText("%.3lf , %.3lf", *left, *right) : "";
}

// At a sill both of its heights, of which a section there has the first.
std::string GradeLineText(const c_RuMnDesignObject& object, double stac, double height) {
    for (const c_RuMnKrivina& curve : object.GetNiveleta().Items()) {
        const auto* const sill = dynamic_cast<const c_RuMnKrivVertKaskada*>(&curve);
        // Curves that are not sills fail the cast and are skipped before GetTeme is called. The
        // station need only lie within LostInShowing of the sill, since a picked one seldom hits
        // it exactly.
        if (c_Point2d place; sill && sill->GetTeme(place) && std::abs(place.x - stac) < LostInShowing)
            return FormatText("%.3lf , %.3lf", sill->GetVisina1(), sill->GetVisina2());
    }
    return FormatText("%.3lf", height);
}

void ShowStationInfo(c_RuMnDesignObject& object, double stac) {
    double gradeLine = 0, ground = 0;
    const bool hasGradeLine = object.GetVisinaNivelete(stac, gradeLine);
    const bool hasGround = object.GetVisinaZemina(stac, ground);
    // Only the printed station carries the offset; the lookups all use the plain one.
    PrintMetres(Text::Station, object.AddStacOffset(stac));
    Print(Text::GradeLine, hasGradeLine ? GradeLineText(object, stac, gradeLine) : "");
    PrintMetres(Text::Terrain, ground, hasGround);
    // Positive where the grade line lies above the ground: 102.5 over 100 prints 2.500. Both
    // heights must be known, because a missing one would count as 0 here.
    PrintMetres(Text::Difference, gradeLine - ground, hasGradeLine && hasGround);

    c_RuRdRoadObject* const road = ToRoadObject(&object);
    // Railways and regulations are road objects too, so the cast alone would let them through to
    // the lines meant for roads.
    if (!road || road->GetObjectKind() != DesignObjectKind::Road) return;
    Print(Text::CrossFalls, CrossFallsText(*road, stac));
    Print(Text::Edges, EdgeHeightsText(*road, stac));
}

// Hands on picked points and typed stations, as the axis counts them, until the user cancels.
void AskPlaces(const c_RuMnDesignObject& object, Text prompt, const std::function<void(c_Point2d)>& atPoint,
               const std::function<void(double)>& atStation) {
    // A point or a typed station is handed on and the prompt returns. A keyword leads to the
    // station prompt, and giving no station there leads back to the point prompt instead of ending
    // the command.
    for (;;) {
        const auto picked = AskPoint({prompt, Text::StationKeywords});
        if (picked) {
            atPoint(picked.value);
        } else if (!picked.IsKeyword()) {
            return;
        } else if (const auto typed = AskStation({Text::TypeStation, "", 0}, object)) {
            atStation(typed.value);
        }
    }
}

// `stationAt` gives the station of a picked point, or says why it has none.
void AskStations(c_RuMnDesignObject& object,
                 const std::function<std::optional<double>(c_Point2d)>& stationAt) {
    const auto show = [&](double stac) { ShowStationInfo(object, stac); };
    const auto showPicked = [&](c_Point2d point) {
        // Without a station nothing more is printed, as stationAt has already told the user why,
        // and the loop goes on.
        if (const auto stac = stationAt(point)) show(*stac);
    };
    AskPlaces(object, Text::PickPlace, showPicked, show);
}

void AddSectionAt(c_RuRdRoadObject& road, const c_Point2d& point) {
    c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
    c_RuMnPrProfilDef* const added = sections.GetAt(sections.AddAtPosition(std::nullopt, "", point, nullptr));
    // Without a new section there is nothing to sample, and the drawing stays as it is.
    if (!added) return;
    // The new section gets its terrain before the road's cross sections are drawn, so that the
    // drawing can include it.
    sections.SampleTerrain(added);
    road.DrawOsPrecni();
}

// Lets the user select terrain points and pick a profile. `change` says whether that is to be drawn again.
void ChangeTerrainLine(const std::function<bool(c_RuMnVpZemin&, const c_RuTrTockaIdArray&)>& change) {
    c_RuTrTockaIdArray ids;
    SelectTockeInDwg(ids);
    // An empty selection ends the command before the user is asked for a profile.
    if (ids.empty()) return;
    const AcDbObjectId entity = GetEditorInterface().PickEntityOfClass(LoadRuviString(Text::PickProfile));
    if (entity.isNull()) return;
    SectionedRoute* linked = nullptr;
    GetXDataDesignObjectLink(entity, linked);
    c_RuMnDesignObject* object = ToDesignObject(linked);
    // Reached when the picked entity has no link to a design object, so the points cannot be
    // assigned to a terrain line.
    if (!object) return Tell(Text::NotLinked);
    // The callback changes the terrain line first; the redraw below then shows the new state, and
    // false skips it.
    if (!change(object->GetVpZemin(), ids)) return;
    object->DrawVpZemin(false);
    object->DrawVp();
}

}  // namespace

void PlanInfoCommand(c_RuMnDesignObject& object) {
    AskStations(object, [&](c_Point2d point) -> std::optional<double> {
        c_Point2d foot;
        double stac = 0;
        if (!object.GetOs().GetStacAtPoint(point, foot, stac)) {
            Tell(Text::OffAxis);
            return std::nullopt;
        }
        // Printed before the station is returned, so the distance stands above the lines from
        // ShowStationInfo.
        PrintMetres(Text::Distance, point.GetDistanceTo(foot));
        return stac;
    });
}

void ProfileInfoCommand(c_RuMnDesignObject& object) {
    AskStations(object, [&](c_Point2d point) -> std::optional<double> {
        c_Transform2d profile{};
        object.GetVpTransform(profile);
        // Takes the point from the drawing into the profile's own coordinates, where x is the
        // station. The parameter is a copy, so the caller's point is unchanged.
        profile.InvertPoint(point);
        // The position itself is not used; finding one proves that the station lies on the axis.
        if (c_RuMnAlgnPosition place; object.GetOsPositionAtStac(point.x, place)) return point.x;
        Tell(Text::OutsideProfile);
        return std::nullopt;
    });
}

void AddSectionsCommand(c_RuRdRoadObject& road) {
    const auto atPoint = [&](c_Point2d picked) {
        // A temporary polyline of the axis, made anew for each pick, serves only to find the
        // nearest point. The section is placed at that point, not where the user clicked.
        AcDbPolyline axis;
        road.GetOs().AddToPolyline(axis);
        const auto nearest = axis.closestPoint(picked);
        if (!nearest) return Tell(Text::OffAxis);
        AddSectionAt(road, *nearest);
    };
    const auto atStation = [&](double stac) {
        c_Point2d point;
        // Sections are added by position, so a typed station is first turned into its point on the
        // axis. One that has no point adds nothing, and the prompt returns.
        if (!road.GetOs().GetPointAtStac(stac, point)) return Tell(Text::OutsideProfile);
        AddSectionAt(road, point);
    };
    AskPlaces(road, Text::PickSectionPlace, atPoint, atStation);
}

void AddProfileTerrainPointsCommand() {
    ChangeTerrainLine([](c_RuMnVpZemin& ground, const c_RuTrTockaIdArray& ids) {
        // The profile is drawn again after adding, whatever the number of points, whereas removal
        // asks for it only if at least one point went.
        ground.AddPoints(ids);
        return true;
    });
}

void RemoveProfileTerrainPointsCommand() {
    ChangeTerrainLine(
        [](c_RuMnVpZemin& ground, const c_RuTrTockaIdArray& ids) { return ground.RemovePoints(ids) > 0; });
}

void NewDistancePointCommand() {
    // Taking the road uses up the request, so cancelling a prompt below means launching again.
    // Null means that no launcher left a road, or that it is gone.
    c_RuRdRoadObject* const road = TakePendingDistancePoints();
    if (!road) return;
    const auto place = AskPoint({Text::PickPoint, "", 0});
    std::string name;
    // A cancelled point skips the question for the name, and nothing is added unless both answers
    // are given.
    if (!place || GetEditorInterface().GetString(true, LoadRuviString(Text::PointName), name) != RTNORM)
        return;
    road->ChangeDistancePointsSeznam()->AddPoint(place.value, name);
    // Comes after the point is added, so that the dialog is updated from the changed list.
    UpdateDistancePointsDialog(*road);
}

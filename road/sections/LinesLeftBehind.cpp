/*
 * Compares how the road lies now with how it lay before an edit, and prompts on the command line
 * for lines, heights, ground or constants that didn't come along. What was before comes from the
 * sections' sampled positions, from the edge levels noted in them, from tilts and places kept in
 * objects between calls, or from the road's defaults. So the checks of axis and heights have to
 * run while the sections still hold the old state, and PlacesOfEdges has to be made before the
 * change. FindBoundEdges picks the edges for most of the checks, and Tell puts the road's name
 * before each message.
 */
#include "road/sections/LinesLeftBehind.h"

#include "alignment/Alignment.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "platform/os/Record.h"
#include "platform/os/ShownNames.h"
#include "road/RoadDefaults.h"
#include "road/RoadObject.h"
#include "road/drainage/DrainageObject.h"
#include "road/sections/BoundLines.h"
#include "road/sections/Corridor.h"
#include "road/sections/RoadDefinition.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// Each text takes its values in the order in which Tell gets them: StepsAtEnd gets station, step
// and name, HeightsLeftBehind name and station. The latter is told from two places, which have to
// pass the same.
enum class LineText {
    LeftBehind = 51124,
    GroundLeftBehind = 51125,
    HeightsLeftBehind = 51152,
    WidthLeftBehind = 51153,
    LetGo = 51154,
    ConstantsLeftBehind = 51157,
    GradesWithoutRoom = 51175,
    FallLeftBehind = 51192,
    StepsAtEnd = 51260,
};

// The station of the first section there; none when the line still runs beside the road as it did.
std::optional<double> FindMove(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound,
                               const c_RuMnAlignment& line) {
    constexpr double Unnoticed = 0.05;
    constexpr double Farthest = 30;  // metres; beyond that, line and road have hardly to do with each other
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        // Where the section lay when it was sampled, which an edit of the axis leaves as it was.
        // Without a point and an angle there is nothing to compare with.
        const c_RuMnAlgnPosition& then = section.GetSampledPosition();
        if (!then.HasPoint() || !then.HasAngle()) continue;
        // The old place is projected onto the present axis, since an edit may have shifted the
        // stations along it.
        const c_RuMnAlgnPosDefinition now(&road.GetOs(),
                                          road.GetOs().GetStacOfPlace(section.GetSampledPlace()), false);
        // Where the axis still passes through the same point at the same angle, the road can't
        // have moved away from the line, so such a section is skipped below.
        const bool hasMoved = now.IsValid() && !(now.GetPosition().GetPoint().IsEqual(then.GetPoint()) &&
                                                 now.GetPosition().GetAngle() == then.GetAngle());
        const auto offsetAt = [&](const c_RuMnAlgnPosition& place, const c_RuMnAlignment& axis) {
            return FindOffset(road, axis, now.GetStac(), Corridor(place, Farthest, Farthest));
        };
        // Judged at the old position, as the question is which line the edge followed before the
        // axis moved. At the new one, a line that was left behind might no longer be met.
        const auto isMet = [&](const c_RuMnDodatnaOsElementPoint& other) {
            const c_RuMnAlignment* const met = road.FindDodatnaOs(other.name);
            return met && offsetAt(then, *met);
        };
        // No offset here means that the axis is unchanged at this section or that the line wasn't
        // within 30 m of it before. Neither counts as a move.
        const auto before = hasMoved ? offsetAt(then, line) : std::nullopt;
        if (!before || !IsFollowed(road, bound, now.GetStac(), isMet)) continue;
        const auto after = offsetAt(now.GetPosition(), line);
        // A line that is no longer found within the corridor counts as left behind too. Otherwise
        // an offset that goes from 3.50 to 3.58 is told, and one that goes to 3.53 is not.
        if (!after || std::abs(*after - *before) > Unnoticed) return now.GetStac();
    }
    return std::nullopt;
}

// How high the line lies over the road's grade line, negative below it: 101.20 beside 101.35 gives
// -0.15. As a difference it stays the same when both are lifted alike. None where either has no
// height.
std::optional<double> FindLevel(const c_RuRdRoadObject& road, const c_RuMnAlignment& line, double stac) {
    double level = 0, height = 0;
    if (!road.GetVisinaNiveleteAlgn(line, stac, level) || !road.GetVisinaNivelete(stac, height))
        return std::nullopt;
    return level - height;
}

// The same for a grade line and the height of the road. The sections still know how the two lay when they
// were read or last calculated.
std::optional<double> FindLift(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound,
                               const c_RuMnAlignment& line) {
    constexpr double Unnoticed = 0.01;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        const c_RuRdPrProfilDef* const ofRoad = c_RuRdPrProfilDef::FromObject(&section);
        // Put there by NoteHeightsOfEdges, and only where the edge followed its line. A section
        // without such a note can't tell of a lift and is passed over.
        const auto before = ofRoad ? ofRoad->GetNotedEdgeLevel(bound.name) : std::nullopt;
        if (!before) continue;
        const double stac = road.GetOs().GetStacOfPlace(section.GetSampledPlace());
        const auto now = FindLevel(road, line, stac);
        // Unlike in FindMove, a line that has no height at this station any more isn't told; the
        // search goes on with the next section.
        if (now && std::abs(*now - *before) > Unnoticed) return stac;
    }
    return std::nullopt;
}

// Of the asphalt, as the road has it now.
std::vector<c_RuMnDodatnaOsElementPoint> FindBoundEdges(const c_RuRdRoadObject& road, AdditionalLine kind) {
    std::vector<c_RuMnDodatnaOsElementPoint> edges;
    const c_RuMnPrElemTipIdArray asphalt = road.GetAsfaltTypes();
    std::ranges::copy_if(road.GetDodatnaOsElementPoints(), std::back_inserter(edges), [&](const auto& bound) {
        return bound.kind == kind && bound.IsOfUser() && asphalt.Contains(bound.point.elementType);
    });
    return edges;
}

// Starts on a new line, as it is meant for the command line. FindGradesWithoutRoom returns such
// texts whole, and they are later compared with each other, so equal problems have to give equal
// texts.
std::string TextOf(const c_RuMnDesignObject& road, LineText text, const auto&... values) {
    return "\n" + road.GetName() + ": " + FormatText(LoadRuviString(text), values...);
}

void Tell(const c_RuMnDesignObject& road, LineText text, const auto&... values) {
    GetEditorInterface().Prompt(TextOf(road, text, values...));
}

// Curves that were made to meet overlap by centimetres as soon as the axis moves, which changes no level.
bool IsNoticed(const CurveProblem& ofGradeLine) {
    constexpr double Unnoticed = 0.1;
    c_Point2d end, start;
    // Positive when the curve ends after the next one starts: an end at 120.25 and a start at
    // 120.10 overlap by 0.15 and are noticed, while 120.15 and 120.10 are not.
    return ofGradeLine.curve->GetKonec(end) && ofGradeLine.curve->GetNext()->GetZacetek(start) &&
           end.x - start.x > Unnoticed;
}

// Of a point of the carriageway, as it's built at that station. None off the road.
std::optional<double> HeightAt(c_RuRdRoadObject& road, const c_RuMnPrPointReference& point, double stac) {
    const c_RuMnAlgnPosDefinition position(&road.GetOs(), stac, true);
    // A section made just for this question and calculated from the road as it is now, so the
    // road's own sections, which may still be the old ones, play no part.
    const auto section = road.CreatePrProfilDef(0, "", &position);
    // The value isn't used further. What counts is whether the section has a height of the grade
    // line at all.
    double height = 0;
    if (!section->AttachToAlignment(&road.GetOs()) || !section->GetNiveletaHeight(height) ||
        !road.CalcPrecniSurface(*section))
        return std::nullopt;
    const c_RuMnPrElemPoint* const there = section->GetProfil().FindPoint(point);
    return there && there->IsCalculated() ? std::optional(there->GetPositionRef().y) : std::nullopt;
}

// By how much the edge steps where its grade line ends there, and no other one leads it on.
double StepAt(c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound, double within,
              double beyond) {
    // Any edge bound to the same point counts, so a second grade line that begins where this one
    // ends takes the height over, and no step is looked for.
    const auto isLed = [&](const c_RuMnDodatnaOsElementPoint& other) {
        return other.point == bound.point && IsHeightFollowed(road, other, beyond);
    };
    // Asked before the heights, since each of those needs a whole section to be calculated. The 0
    // returned here, or when a height is missing, reads as no step to the caller.
    if (road.IsOfExitLane(bound) || !IsHeightFollowed(road, bound, within) ||
        std::ranges::any_of(FindBoundEdges(road, AdditionalLine::GradeLine), isLed))
        return 0;
    const auto height = HeightAt(road, bound.point, within), next = HeightAt(road, bound.point, beyond);
    return height && next ? std::abs(*next - *height) : 0;
}

// Metres, of the terrain points that the user has put on the longitudinal profile.
double FarthestGroundPoint(const c_RuRdRoadObject& road) {
    double farthest = 0, stac = 0;
    for (const c_RuTrTockaId& id : road.GetVpZemin().GetIncludedIds()) {
        AcGePoint3d point;
        c_Point2d foot;
        // Points that can't be read or have no foot on the axis are left out, so 0 also stands for
        // no usable point.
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
    // The exchange stands first so that every call renews what is remembered, also when the
    // distance is too small to tell. Rounding to whole metres keeps small edits silent: 2.4 gives
    // 2 and isn't told, 2.6 gives 3 and is, 3.2 is then silent again and 3.6 told. One memory
    // serves all roads, so going from one road to another can tell the same distance again.
    if (std::exchange(told, now) != now && now.second > Beside)
        GetEditorInterface().Prompt(
            "\n" + FormatText(LoadRuviString(LineText::GroundLeftBehind), road.GetName(), now.second));
}

void TellOfLinesLeftBehind(const c_RuRdRoadObject& road) {
    if (road.GetOs().IsEmpty()) return;
    for (const c_RuMnDodatnaOsElementPoint& bound : FindBoundEdges(road, AdditionalLine::Axis))
        if (const c_RuMnAlignment* const line = road.FindDodatnaOs(bound.name))
            if (const auto stac = FindMove(road, bound, *line))
                Tell(road, LineText::LeftBehind, bound.name, road.GetUnits().FormatStacValue(*stac));
}

void TellOfHeightsLeftBehind(const c_RuRdRoadObject& road) {
    if (road.GetOs().IsEmpty()) return;
    std::string told;  // both edges of a square may follow one line
    for (const c_RuMnDodatnaOsElementPoint& bound : FindBoundEdges(road, AdditionalLine::GradeLine)) {
        const c_RuMnAlignment* const line = road.FindDodatnaNiveleta(bound.name);
        // The name is remembered only after a message, so when the first edge on a line shows no
        // lift, the second one is still looked at.
        const auto stac = line && told != bound.name ? FindLift(road, bound, *line) : std::nullopt;
        if (!stac) continue;
        told = bound.name;
        Tell(road, LineText::HeightsLeftBehind, told, road.GetUnits().FormatStacValue(*stac));
    }
}

// Turning about something else counts even at equal falls, since it changes the heights of the
// edges. A fall that goes from -2.5 to -2.9 is the same here, one that goes to -3.1 is not.
bool EndsOfGradeLines::Tilt::Differs(const Tilt& other) const {
    constexpr double SameFall = 0.5;
    return mode != other.mode || std::abs(falls.left - other.falls.left) > SameFall ||
           std::abs(falls.right - other.falls.right) > SameFall;
}

auto EndsOfGradeLines::TiltAt(const c_RuRdRoadObject& road, double stac) -> Tilt {
    Tilt tilt{{}, road.GetPrecniMode()};
    road.GetPrecniSkloniAtStac(stac, &tilt.falls.left, &tilt.falls.right);
    return tilt;
}

void EndsOfGradeLines::Follow(c_RuRdRoadObject& road) {
    constexpr double Unnoticed = 0.05, Beside = 0.02;  // metres; a line holds for half of that beyond its end
    if (road.GetOs().IsEmpty()) return;
    // Built anew and put in place of the old map at the end, so lines that are gone or empty drop
    // out, and one that comes back later is treated as new.
    std::map<End, Tilt> ends;
    for (const c_RuMnDodatnaOsElementPoint& bound : FindBoundEdges(road, AdditionalLine::GradeLine)) {
        const c_RuMnAlignment* const line = road.FindDodatnaNiveleta(bound.name);
        if (!line || line->IsEmpty()) continue;
        const GradeLineSpan span = GetSpanOnAxis(*line);
        for (const bool isLast : {false, true}) {
            // Points away from the line at either end. For a span from 100 to 250, the start is
            // compared at 100.02 within and 99.98 beyond, the end at 249.98 and 250.02.
            const double stac = isLast ? span.to : span.from, outwards = isLast ? Beside : -Beside;
            const auto [end, isFirst] = ends.try_emplace({bound.name, isLast}, TiltAt(road, stac));
            const auto before = m_ends.find(end->first);
            if (!isFirst || before == m_ends.end()) continue;  // both edges of a square may follow one line
            if (!end->second.Differs(before->second)) {
                // With -2.5 noted and -2.9 now, -2.5 is kept, so that -3.1 next time differs by
                // 0.6. Had -2.9 been kept, the difference would be 0.2 and never be told.
                end->second = before->second;  // what changes little by little is told once it's enough
                continue;
            }
            // Reached only when the tilt differs, since it calculates two sections. The new tilt
            // stays noted whether or not the edge steps, so the same change isn't told at the next
            // edit.
            const double step = StepAt(road, bound, stac - outwards, stac + outwards);
            if (step > Unnoticed)
                Tell(road, LineText::StepsAtEnd, road.GetUnits().FormatStacValue(stac), step, bound.name);
        }
    }
    m_ends = std::move(ends);
}

void NoteHeightsOfEdges(const c_RuRdRoadObject& road, c_RuRdPrProfilDef& section) {
    double stac = 0;
    if (road.GetDodatneNivelete().empty() || !section.GetStac(stac)) return;
    for (const c_RuMnDodatnaOsElementPoint& bound : FindBoundEdges(road, AdditionalLine::GradeLine)) {
        const c_RuMnAlignment* const line = road.FindDodatnaNiveleta(bound.name);
        const auto level = line ? FindLevel(road, *line, stac) : std::nullopt;
        // Without the second condition, a line that merely passes over or under an edge elsewhere
        // would be noted, and FindLift would tell of it after the next edit.
        if (level && IsHeightFollowed(road, bound, stac)) section.NoteEdgeLevel(bound.name, *level);
    }
}

std::vector<std::string> FindGradesWithoutRoom(const c_RuRdRoadObject& road) {
    std::vector<std::string> found;
    if (road.GetOs().IsEmpty()) return found;
    // The road comes first, then its drains; each is named by its own name in the message.
    std::vector<const c_RuMnDesignObject*> objects{&road};
    std::ranges::copy(GetDrainsOf(road), std::back_inserter(objects));
    for (const c_RuMnDesignObject* const object : objects)
        for (int i = Route::MainAlignment; i < object->GetDodatnaNiveletaCount(); ++i) {
            const c_RuMnAlignment& gradeLine = *object->GetNiveletaAt(i);
            // The main grade line needs no name beside that of its object; the additional ones are
            // told apart by theirs.
            const std::string name = i == Route::MainAlignment ? "" : gradeLine.GetName() + ": ";
            for (const CurveProblem& problem : FindCurveProblems(gradeLine))
                if (IsNoticed(problem))
                    found.push_back(TextOf(*object, LineText::GradesWithoutRoom, name + problem.Message()));
        }
    return found;
}

void TellOfGradesWithoutRoom(const c_RuRdRoadObject& road, std::span<const std::string> known) {
    // Compared as whole texts, so a problem that was known before is told again once anything in
    // its message has changed.
    for (const std::string& text : FindGradesWithoutRoom(road))
        if (std::ranges::find(known, text) == known.end()) GetEditorInterface().Prompt(text);
}

void TellOfWidthsLeftBehind(const c_RuRdRoadObject& road, const BySide<bool>& hasChanged) {
    for (const c_RuMnDodatnaOsElementPoint& bound : FindBoundEdges(road, AdditionalLine::Axis))
        for (const Side side : BothSides)
            if (hasChanged[side] && IsOuterEdge(road, bound.point, side))
                Tell(road, LineText::WidthLeftBehind, bound.name);
}

// Runs once in the constructor, for the state before the change, and again in TellOfMoved. It
// reads m_road, which therefore has to stay declared before m_before.
auto PlacesOfEdges::FindEdges() const -> std::map<Place, Edge> {
    std::map<Place, Edge> edges;
    for (const c_RuMnDodatnaOsElementPoint& bound : FindBoundEdges(m_road, AdditionalLine::GradeLine))
        for (const Side side : BothSides) {
            if (!IsOuterEdge(m_road, bound.point, side)) continue;
            for (const c_RuMnPrProfilDef& section : m_road.GetPrProfilDefSeznam().Items()) {
                double stac = 0;
                // Stations where the edge doesn't follow its grade line get no entry, and
                // TellOfMoved passes over a place that is missing on either side of the change.
                if (!section.GetStac(stac) || !IsHeightFollowed(m_road, bound, stac)) continue;
                Edge& edge = edges[{bound.name, side, stac}];
                edge.distance = FindEdgeDistance(m_road, bound, side, stac);
                // Other edges keep tiltBeside empty, so for them only the distance is compared.
                if (!m_road.IsOfExitLane(bound)) continue;
                BySide<double> falls;
                m_road.GetPrecniSkloniAtStac(stac, &falls.left, &falls.right);
                edge.tiltBeside.emplace(falls[side], m_road.GetPrecniMode());
            }
        }
    return edges;
}

void PlacesOfEdges::TellOfMoved() const {
    constexpr double Unnoticed = 0.05, SameFall = 0.1;  // metres and percent
    const std::map<Place, Edge> now = FindEdges();
    std::string told;
    for (const auto& [place, before] : m_before) {
        // Stations are compared exactly as part of the key, so a section whose station has changed
        // in between finds no counterpart and is skipped.
        const auto found = now.find(place);
        // The map is sorted by grade line first, so all places of one line follow each other and
        // one remembered name is enough to tell each line once.
        if (place.gradeLine == told || found == now.end()) continue;
        const Edge& edge = found->second;
        const bool hasMoved = std::abs(edge.distance - before.distance) > Unnoticed;
        const bool tiltsOtherwise = edge.tiltBeside && before.tiltBeside &&
                                    (edge.tiltBeside->second != before.tiltBeside->second ||
                                     std::abs(edge.tiltBeside->first - before.tiltBeside->first) > SameFall);
        if (!hasMoved && !tiltsOtherwise) continue;
        told = place.gradeLine;
        // A move goes before a change of tilt when both are found. An edge that goes from 3.50 to
        // 3.75 gets the text about the fall, an exit lane beside a carriageway that goes from -2.5
        // to -3.0 the one about heights.
        Tell(m_road, hasMoved ? LineText::FallLeftBehind : LineText::HeightsLeftBehind, told,
             m_road.GetUnits().FormatStacValue(place.stac));
    }
}

void TellOfMedianLeftBehind(const c_RuRdRoadObject& road, Side side) {
    // The side chooses the carriageway; its surface is then found under surface.left for the right
    // one as well.
    const CarriagewayTypes& moved = side == Side::Left ? Type::LeftCarriageway : Type::RightCarriageway;
    const c_RuMnPrElemTipIdArray surface = FindElementTypes(road, {moved.surface.left});
    for (const c_RuMnDodatnaOsElementPoint& bound : FindBoundEdges(road, AdditionalLine::Axis))
        if (surface.Contains(bound.point.elementType)) Tell(road, LineText::WidthLeftBehind, bound.name);
}

void TellOfEdgesLetGo(const c_RuRdRoadObject& road) {
    const c_RuMnPrElemTipIdArray asphalt = road.GetAsfaltTypes();
    const c_RuMnPrElemTipIdArray ofAllRoads =
        FindElementTypes(road, {Type::SingleCarriageway.surface.left, Type::LeftCarriageway.surface.left,
                                Type::RightCarriageway.surface.left});
    // FindBoundEdges can't serve here, as it leaves out just those edges whose type the present
    // asphalt lacks. Lines of both kinds are told, axes as well as grade lines.
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints())
        if (bound.IsOfUser() && ofAllRoads.Contains(bound.point.elementType) &&
            !asphalt.Contains(bound.point.elementType))
            Tell(road, LineText::LetGo, bound.name);
}

void TellOfConstantsLeftBehind(const c_RuRdRoadObject& road) {
    // Two folders are compared by what they would save, so no list of single constants has to be
    // kept here.
    const auto recordOf = [](const c_RuMnDataValFolder& constants) {
        RecordWriter out(RecordWriter::Use::Compared);
        constants.Save(out);
        return out.Take();
    };
    c_RuMnDataValFolder ofNewRoad;
    ofNewRoad.AddRoadDefaults();
    const bool isDual = road.GetNastavitve().IsOn(Setting::DualCarriageway);
    // The setting has to be switched already: a road that is dual now had its constants in the
    // Road folder before.
    const ParameterFolder former = isDual ? ParameterFolder::Road : ParameterFolder::Motorway;
    const ParameterFolder present = isDual ? ParameterFolder::Motorway : ParameterFolder::Road;
    // Equal to the defaults of a new road means that nothing was typed there, and so nothing is
    // lost by the change.
    if (recordOf(road.GetParameters()[former]) != recordOf(ofNewRoad[former]))
        Tell(road, LineText::ConstantsLeftBehind, ShownName(GetDataValFolderName(former, false)),
             ShownName(GetDataValFolderName(present, false)));
}

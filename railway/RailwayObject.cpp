/*
 * Keeps what a track has beyond a road: a cant for each curve, a tree of track parameters and a
 * survey of existing rails. Cants are stored without a side, as the height of the outer rail, and
 * get their sign from the curve's direction only when they are asked for at a station. The
 * sections, the formation edges and the message about differing cants all build on that signed
 * value. Neighbouring tracks are found by crossing their axes with a corridor across this one,
 * after which tracks that another one continues are dropped. Saving and loading must keep the same
 * order of parts.
 */
#include "railway/RailwayObject.h"

#include "alignment/Alignment.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/Transition.h"
#include "alignment/positions/AxisEnd.h"
#include "design/objects/DesignObjectMakers.h"
#include "design/objects/DesignObjectPointer.h"
#include "design/workspace/Workspace.h"
#include "host/geometry/Arc2d.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "railway/Cant.h"
#include "railway/RailwayDefinition.h"
#include "railway/TrackSurvey.h"
#include "railway/calc/RailwayTypes.h"
#include "railway/calc/TrackGeometry.h"
#include "road/CurveJoints.h"
#include "road/drawing/DrawnSections.h"
#include "road/sections/Corridor.h"
#include "road/sections/RelatedTracks.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

// Metres to each side of the axis, within which another track shows in a section.
constexpr double NeighbourReach = 100;

// What TakeCurveValues packs and RestoreCurveValues unpacks. The road's own values stay wrapped,
// so only the road's code needs to know their type.
struct CurveValues {
    std::any ofRoad;
    std::optional<double> cant;
};

// Of a road's bands a railway has those down to the grades, and shows its stations in the other form.
void InitRlVpTabelaKljuci(c_RuMnVpTableVrsticaList& rows) {
    // The list has to contain a band of grades, because the erasing starts at the row after the
    // one found.
    const auto grades = std::ranges::find(rows, ProfileBand::Grades, &c_RuMnVpTableVrstica::field);
    rows.erase(std::next(grades), rows.end());
    for (c_RuMnVpTableVrstica& row : rows)
        if (row.field == ProfileBand::SectionStation2) row.field = ProfileBand::SectionStation;
}

enum class CantText { OfList = 2304 };

// Compares the cant set in each section within the curve with the one that the curves give there,
// and prompts one line with the stretch and the largest difference.
void TellOfListedCants(const c_RuRlRailwayObject& railway, const c_RuMnKrivina& curve) {
    // The largest difference also tells whether anything was found: it stays 0 when no section
    // differs noticeably. The infinite start lets the first station found win the minimum.
    double first = INFINITY, last = 0, most = 0;
    for (const c_RuMnPrProfilDef& section : railway.GetPrProfilDefSeznam().Items()) {
        constexpr double Noticeable = 0.001;  // metres
        const auto* const own = dynamic_cast<const c_RuRlPrProfilDef*>(&section);
        double stac = 0, cant = 0;
        // Sections without a cant of their own follow the curve and can't disagree with it. Both
        // ends of the curve count as inside.
        if (!own || !own->HasNadvisanje() || !own->GetStac(stac) || stac < curve.GetStac() ||
            stac > curve.GetEndStac())
            continue;
        // Both values are signed towards the right rail, so a section with 0.08 against a curve
        // that gives -0.08 differs by 160 mm.
        railway.GetNadvisanjeAtStac(stac, cant);
        const double difference = std::abs(cant - own->GetNadvisanje());
        if (difference < Noticeable) continue;
        first = std::min(first, stac);
        last = stac;
        most = std::max(most, difference);
    }
    if (most == 0) return;
    const c_RuMnUnits& units = railway.GetUnits();
    GetEditorInterface().Prompt("\n" + railway.GetName() + ": " +
                                FormatText(LoadRuviString(CantText::OfList), units.FormatStacValue(first),
                                           units.FormatStacValue(last), most * MillimetresPerMetre));
}

// A track that ends where another one goes on isn't shown over that. Of two that both end there, the first is.
std::vector<NeighbouringTrack> WithoutContinued(const std::vector<NeighbouringTrack>& tracks) {
    // Within 5 mm of either end of its own axis a track counts as ending here, whether it begins
    // or stops.
    const auto ends = [](const NeighbouringTrack& track) {
        constexpr double Rounding = 0.005;  // metres
        return track.stac < Rounding || track.stac > track.railway->GetOs().GetEndStac() - Rounding;
    };
    // Two tracks ending at offsets 4.00 and 4.05 are within 0.1 m, so the one with the higher
    // place is dropped. If one of them runs on, the ending one is dropped whatever its place. A
    // track never drops itself, since its place isn't below its own.
    const auto isContinued = [&](const NeighbouringTrack& track) {
        constexpr double OnOneLine = 0.1;  // metres
        return ends(track) && std::ranges::any_of(tracks, [&](const NeighbouringTrack& other) {
                   return std::abs(other.offset - track.offset) < OnOneLine &&
                          (!ends(other) || other.place < track.place);
               });
    };
    std::vector<NeighbouringTrack> shown;
    // Each track is judged against the full list and not against what is left of it, so the order
    // of the tracks doesn't change the result.
    std::ranges::remove_copy_if(tracks, std::back_inserter(shown), isContinued);
    return shown;
}

}  // namespace

c_RuRlRailwayObject::c_RuRlRailwayObject(c_RuMnFolderOfObjects* parent, std::string_view name)
    : c_RuRdRoadObject(parent, name),
      m_trackParameters(std::make_unique<c_RuMnDataValFolder>()),
      m_cants(std::make_unique<ct_NadvisanjaMap>()),
      m_trackSurvey(std::make_unique<TrackSurvey>(*this)) {
    const Following theDefaults(*this);
    // Clearing first leaves nothing of what the road's constructor has set, so the railway's
    // defaults start from an empty list.
    ChangeNastavitve()->Clear();
    ChangeNastavitve()->AddRailwayDefaults();
    m_trackParameters->AddRailwayDefaults();
    InitRlVpTabelaKljuci(*ChangeVpTabela());
    const auto units = ChangeUnits();
    (*units)[UnitFor::Angles].unit = c_RuMnUnit::Gon;
    (*units)[UnitFor::Coordinates].decimals = 3;
    RegisterRailwayTypes(GetPrElemTipMap());
}

// A window that shows the parameters must let go of them while they still stand.
c_RuRlRailwayObject::~c_RuRlRailwayObject() {
    DesignObjectPointer::Release(*this);
}

TransitionType c_RuRlRailwayObject::GetPrehodnicaTip() const {
    return TransitionType::CubicParabola;
}

// What a list or the user gives a section lies to the right of the axis, or raises the right rail.
void c_RuRlRailwayObject::TurnRound() {
    // The cants of the curves need no change here: they belong to the outer rail, and the side
    // follows from the curve's direction.
    c_RuRdRoadObject::TurnRound();
    for (c_RuMnPrProfilDef& section : GetPrProfilDefSeznam().Items())
        if (auto* const track = dynamic_cast<c_RuRlPrProfilDef*>(&section)) {
            // The flag is passed on as it was, so a section without a cant of its own doesn't gain
            // one. An offset of 0.2 to the right becomes -0.2 in the same way below.
            track->SetNadvisanje(track->HasNadvisanje(), -track->GetNadvisanje());
            track->SetOdmik(track->HasOdmik(), -track->GetOdmik());
        }
}

bool c_RuRlRailwayObject::Save(RecordWriter& out) const {
    // Load reads in this very order: the road, the cants, the parameters. The first part that
    // fails stops the rest.
    return c_RuRdRoadObject::Save(out) && m_cants->Save(out) && m_trackParameters->Save(out);
}

bool c_RuRlRailwayObject::Load(RecordReader& in) {
    if (!c_RuRdRoadObject::Load(in)) return false;
    // Files from before that version get the railway's defaults added to the settings that the
    // road's part has loaded.
    if (!LoadingHas(FileVersion::AllSettings)) ChangeNastavitve()->AddRailwayDefaults();
    RegisterRailwayTypes(GetPrElemTipMap());
    return m_cants->Load(in) && m_trackParameters->LoadAndMerge(in);
}

void c_RuRlRailwayObject::OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change,
                                             c_RuMnKrivina* curve, const c_Extents2d& extents) {
    c_RuRdRoadObject::OnAlignmentChanged(alignment, change, curve, extents);
    // The alignment is compared by address, so changes to any other one, such as the grade line,
    // give no message. Nothing is told either while updates are suspended or when no single curve
    // is named.
    if (&alignment == &GetOs() && curve && !alignment.IsUpdateSuspended()) TellOfListedCants(*this, *curve);
}

std::optional<double> c_RuRlRailwayObject::GetNadvisanje(const c_RuMnKrivina& curve) const {
    // No record and a cant of 0 are different answers: the first gives an empty value, the second
    // a 0 that was entered.
    c_RuRlNadvisanje record;
    return m_cants->Lookup(&curve, record) ? std::optional(record.cant) : std::nullopt;
}

void c_RuRlRailwayObject::SetNadvisanje(const c_RuMnKrivina& curve, double cant) {
    m_cants->SetAt(&curve, {cant});
    MarkChanged();
}

std::any c_RuRlRailwayObject::TakeCurveValues(const c_RuMnKrivina& curve) const {
    return CurveValues{c_RuRdRoadObject::TakeCurveValues(curve), GetNadvisanje(curve)};
}

void c_RuRlRailwayObject::RestoreCurveValues(const c_RuMnKrivina& curve, const std::any& values) {
    // The values must come from TakeCurveValues of a railway, as any_cast throws on any other
    // type. When they hold no cant, the curve keeps the one it has.
    const auto& [ofRoad, cant] = std::any_cast<const CurveValues&>(values);
    c_RuRdRoadObject::RestoreCurveValues(curve, ofRoad);
    if (cant) SetNadvisanje(curve, *cant);
}

bool c_RuRlRailwayObject::GetNadvisanjeAtStac(double stac, double& cant) const {
    // Set before anything can fail, so callers that ignore the result still read a defined value.
    cant = 0;
    // A joint belongs to what lies before it, and the beginning to a curve that begins there.
    const c_RuMnKrivina* curve =
        GetOs().FindKrivinaBeforeStac(std::max(stac - StationTolerance, LeftBesideEnd));
    // An apex without a curve has no length and so no cant to give; its neighbour is asked
    // instead.
    if (curve && curve->GetLength() == 0) curve = FindNeighbour(*curve, true);
    if (!curve) return false;

    // In a clockwise curve the left rail is the outer one, so its height counts as negative: 0.08
    // entered for a right-hand curve gives -0.08. A curve without an entry counts as 0.
    const auto inArc = [&](const c_RuMnKrivina& one) {
        const double raised = GetNadvisanje(one).value_or(0);
        return one.GetSmer() == c_Arc2d::Clockwise ? -raised : raised;
    };
    // The cant at a joint is settled between the arcs on both sides of it, with 0 where there is
    // no neighbour. Each arc brings its own sign, so curves of opposite direction meet with
    // opposite cants.
    const auto atEnd = [&](bool entry) {
        const CurveEnd end = EndOf(*curve, entry, [](const c_RuMnKrivina& one, bool entryOfOne) {
            return RunAt(one, entryOfOne, nullptr);
        });
        return end.AtBorder(inArc(*curve), end.neighbour ? inArc(*end.neighbour) : 0);
    };
    cant = RampCant(*curve, {atEnd(true), inArc(*curve), atEnd(false)}, stac);
    // Tells whether this curve has an entry, not whether the cant is other than 0. An entered 0
    // gives true.
    return GetNadvisanje(*curve).has_value();
}

bool c_RuRlRailwayObject::GetPrecniSklonKrivine(const c_RuMnKrivina& curve, DataType type,
                                                c_RuMnDataVal& value) const {
    if (type != DataType::RailCant) return curve.GetDataVal(type, value);
    // A curve without a cant still gives true, with an empty value: the type is known, only the
    // number is missing.
    value.Clear();
    if (const std::optional<double> cant = GetNadvisanje(curve)) value.SetDouble(*cant);
    return true;
}

std::string c_RuRlRailwayObject::GetKrivinaNagibText(const c_RuMnKrivina& curve) const {
    // A missing cant reads as 0 mm. The number is rounded to whole millimetres, so 0.0804 gives
    // "h=80 mm".
    return FormatText("h=%.0lf mm", GetNadvisanje(curve).value_or(0) * MillimetresPerMetre);
}

std::unique_ptr<c_RuMnPrProfilDef> c_RuRlRailwayObject::CreatePrProfilDef(
    std::uint32_t flags, std::string_view name, const c_RuMnAlgnPosDefinition* position) {
    return std::make_unique<c_RuRlPrProfilDef>(&GetPrProfilDefSeznam(), flags, name, position);
}

std::vector<NeighbouringTrack> c_RuRlRailwayObject::FindNeighbouringTracks(double stac) const {
    const c_RuMnObjectsRefList* listed = GetNastavitve().GetObjectsRefList(Setting::NeighbouringTracks);
    // References that lead to no railway must stay in as nulls: a track's index here becomes its
    // place in the setting's list.
    std::vector<c_RuRlRailwayObject*> tracks;
    if (listed)
        for (const c_RuMnObjectRef& track : *listed)
            tracks.push_back(track.GetObjectPtr<c_RuRlRailwayObject>());
    return FindCrossing(tracks, stac);
}

std::vector<NeighbouringTrack> c_RuRlRailwayObject::FindTracksBeside(
    double stac, std::span<const NeighbouringTrack> known) const {
    std::vector<NeighbouringTrack> beside;
    std::vector<c_RuRlRailwayObject*> others;
    for (c_RuRdRoadObject* const related : FindRelatedTracks(*this)) {
        // A related track that the caller has already located is taken over with its station and
        // offset, which saves crossing its axis again.
        const auto found = std::ranges::find(known, related, &NeighbouringTrack::railway);
        if (found == known.end())
            others.push_back(ToRailwayObject(related));
        else
            beside.push_back(*found);
    }
    // Related objects that are no railways went in as null and are skipped in the search.
    std::ranges::copy(FindCrossing(others, stac), std::back_inserter(beside));
    return beside;
}

std::vector<NeighbouringTrack> c_RuRlRailwayObject::FindCrossing(
    const std::vector<c_RuRlRailwayObject*>& tracks, double stac) const {
    c_RuMnAlgnPosition position;
    // Without a position on the axis there is no line to cross, so a station off the axis finds no
    // tracks.
    if (tracks.empty() || !GetOsPositionAtStac(stac, position)) return {};

    // Tracks that begin or end beside each other still do so when their apexes have been moved.
    constexpr double Beside = 1;
    const Corridor corridor(position, NeighbourReach, NeighbourReach);
    std::vector<NeighbouringTrack> found;
    // The place counts the nulls too, so that it stays the index in the given list.
    for (int place = 0; place < std::ssize(tracks); ++place) {
        if (!tracks[place]) continue;
        if (const std::optional<Corridor::Crossing> crossing =
                corridor.CrossingOf(tracks[place]->GetOs(), Beside))
            found.push_back({place, tracks[place], crossing->stac, crossing->offset});
    }
    return WithoutContinued(found);
}

// Selects the station on a local folder object, unlike BuildFormationEdges, which moves the
// selection of the shared tree. With an offset of 0.1 and widths of 3.2 and 3.0, the edges are
// -3.1 and 3.1.
BySide<double> c_RuRlRailwayObject::GetFormationEdges(double stac) const {
    c_RuMnDataValFolder parameters = (*m_trackParameters)[ParameterFolder::Track];
    parameters.SelectAtStac(stac);
    const TrackInSection track = GetTrackInSection(stac);
    return {track.offset - PlanumWidth(parameters, Side::Left, track.cant),
            track.offset + PlanumWidth(parameters, Side::Right, track.cant)};
}

std::unique_ptr<c_RuMnKrivina> c_RuRlRailwayObject::MakeVertLom(c_RuMnAlignment& gradeLine,
                                                                const c_RuMnAlgnPosDefinition& position,
                                                                double height, double radius) const {
    // The railway's own kind of apex, so that grade line vertices made through the road's code are
    // of it as well.
    return std::make_unique<c_RuMnKrivRailVertLom>(&gradeLine, position, height, radius);
}

// Has to run before workspace files or the clipboard are read, since these create objects and
// sections by their registered kind.
void RegisterRailwayKinds() {
    RegisterGroundMarks(GroundMarkIn);
    RegisterDesignObjectKind(DesignObjectKind::Railway,
                             [](c_RuMnFolderOfObjects* parent) -> std::unique_ptr<c_RuMnDesignObject> {
                                 return std::make_unique<c_RuRlRailwayObject>(parent);
                             });
    RegisterPrProfilDefKind(PrProfilDefKind::Railway,
                            [](c_RuMnPrProfilDefSeznam* list) -> std::unique_ptr<c_RuMnPrProfilDef> {
                                return std::make_unique<c_RuRlPrProfilDef>(list);
                            });
}

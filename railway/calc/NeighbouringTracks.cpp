// How a railway's section gets the tracks that run beside it.

#include "alignment/Alignment.h"
#include "host/drawing/Colours.h"
#include "platform/os/Format.h"
#include "railway/RailwayObject.h"
#include "railway/calc/NeighbourElement.h"
#include "railway/calc/TrackSide.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineElements.h"

#include <algorithm>
#include <cmath>

namespace {

// A negative cosine means that the directions differ by more than a right angle, and full turns
// don't matter: 10 and 190 degrees run against each other, 350 and 10 don't. A track without a
// position at its station counts as running the same way.
bool RunsAgainst(const NeighbouringTrack& track, double direction) {
    c_RuMnAlgnStacPoint place;
    return track.railway->GetOs().GetPositionAtStac(place, track.stac) &&
           std::cos(place.angle - direction) < 0;
}

// The tracks of a section, in offsets from that one of them, as it runs.
std::vector<NeighbouringTrack> SeenFrom(const NeighbouringTrack& track, bool runsAgainst,
                                        std::vector<NeighbouringTrack> tracks) {
    // Works on the function's own copy. With tracks at 0 and 4.5, the one at 4.5 sees the other at
    // -4.5, or at 4.5 if it runs the opposite way.
    for (NeighbouringTrack& other : tracks) {
        other.offset -= track.offset;
        if (runsAgainst) other.offset = -other.offset;
    }
    return tracks;
}

void AddAxisLine(const TrackSide& section, double offset) {
    const std::string_view name = Type::AxisLine.left;
    // The line below needs its type in this profile's own map, which for a neighbour is a
    // different one from the section's.
    section.profile.GetElemTipMap()->GetOrAddType(name, "PR_" + std::string(name), Colour::LightGrey);
    section.NewLine<c_RuMnPrElementXline>(Type::AxisLine, AcGePoint3d{offset, 0, 0}, AcGeVector3d{0, 1, 0});
}

void Show(const TrackSide& section, c_RuMnPrProfil& neighbour, int place) {
    // Its name block shows this section's data.
    neighbour.SetProfilDef(section.profile.GetProfilDef());
    // The picture can be made only from a calculated profile, and the calculation has to see the
    // definition set above.
    neighbour.Calculate(true);
    // A profile holds one element of a type, so each neighbour gets its own: place 0 becomes
    // "SOSEDNJI_TIR_1".
    const std::string name = FormatText("SOSEDNJI_TIR_%d", place + 1);
    section.profile.GetElemTipMap()->GetOrAddType(name, name, Colour::White);
    section.NewLine<NeighbourElement>({name}, neighbour);
}

// The values in force, as they are seen from the other end of the line.
c_RuMnDataValByOdseki TurnedRound(const c_RuMnDataValFolder& track) {
    c_RuMnDataValByOdseki turned;
    // The defaults serve as the list of ids, but the value copied is the current one. The result
    // therefore holds just what applies here, as plain defaults. A current value must exist for
    // every id, as the pointer is not tested.
    for (const c_RuMnDataVal& value : track.GetValues().GetDefaults())
        turned.GetDefaults().push_back(*track.GetValues().FindCurrent(value.GetId()));
    TurnRound(turned.GetDefaults());
    return turned;
}

}  // namespace

bool c_RuRlPrecniCalculation2::AddNeighbouringTracks() {
    c_RuMnAlgnStacPoint place;
    if (!m_railway.GetOs().GetPositionAtStac(place, m_Stac)) return false;

    const std::vector<NeighbouringTrack> tracks = m_railway.FindNeighbouringTracks(m_Stac);
    // A neighbour must also know of the track whose section this is, or its ditches could run into
    // that one's formation. The loop goes over the list without it.
    std::vector<NeighbouringTrack> inSection = tracks;
    inSection.push_back({.railway = &m_railway, .stac = m_Stac});
    for (const NeighbouringTrack& track : tracks) {
        auto neighbour =
            std::make_unique<c_RuRlPrecniCalculation2>(*track.railway, nullptr, FirstNeighbour + track.place);
        // A neighbour that can't be prepared is left out, and the others still appear.
        if (!track.railway->PrepareRlCalculation(*neighbour, track.stac)) continue;
        const bool runsAgainst = RunsAgainst(track, place.angle);
        // Has to come after the preparation, whose values it mirrors, and before Generate, which
        // builds from them.
        if (runsAgainst) neighbour->TurnRound();
        neighbour->m_knownTracks = SeenFrom(track, runsAgainst, inSection);
        // The neighbour is built in this section's coordinates: it gets the same terrain points
        // and its offset from this axis, unturned even when it runs the other way.
        neighbour->SetTerrainPoints(GetTerrainPoints());
        neighbour->SetNeighbourOffset(track.offset);
        AddAxisLine(TrackSide(*neighbour), track.offset);
        neighbour->Generate(track.stac, false, false, false, false);
        Show(TrackSide(*this), neighbour->GetProfil(), track.place);

        // This list doesn't own the calculations. The pointer stays good when the owning one is
        // moved into m_neighbours, and has to go when that is cleared.
        m_tracksByOffset.push_back(neighbour.get());
        m_neighbours.push_back(std::move(neighbour));
    }
    // Those who search for the nearest track rely on this order for ties.
    std::ranges::stable_sort(m_tracksByOffset, {}, &c_RuRlPrecniCalculation2::GetNeighbourOffset);
    return true;
}

bool c_RuRlPrecniCalculation2::HasRoomForDitch(double from, double to) const {
    // Found at the first question and then kept, so the known tracks and the grade height must be
    // final before anyone asks.
    if (!m_formationsBeside) m_formationsBeside = FindFormationsBeside();
    // In the section of another track this one lies aside, and may run the other way.
    const double way = m_turnedParameters ? -1 : 1;
    // Turning swaps the ends, so they are sorted again: at offset 4.5, 6.5 to 7.5 becomes -3 to -2
    // for a track that runs the other way. The braces are needed, as std::minmax then returns
    // values and not references to temporaries.
    const auto [left, right] =
        std::minmax({way * (from - m_neighbourOffset), way * (to - m_neighbourOffset)});
    // Touching is no overlap: a ditch from 2 to 3 fits beside a formation that starts at 3.
    return std::ranges::none_of(*m_formationsBeside, [&](const AcGeInterval& formation) {
        return formation.lower < right && left < formation.upper;
    });
}

std::vector<AcGeInterval> c_RuRlPrecniCalculation2::FindFormationsBeside() const {
    constexpr double Headroom = 5;  // of a track that passes over or under this one
    c_RuMnAlgnStacPoint place;
    // Without a position no formation is known, and HasRoomForDitch then finds room everywhere.
    if (!m_railway.GetOs().GetPositionAtStac(place, m_Stac)) return {};

    std::vector<AcGeInterval> formations;
    for (const NeighbouringTrack& track : m_railway.FindTracksBeside(m_Stac, m_knownTracks)) {
        double height = 0;
        // With a grade height of 300, a track at 305.5 is skipped and one at 305 still counts. One
        // whose height can't be found is skipped too.
        if (!track.railway->GetVisinaNivelete(track.stac, height) ||
            std::abs(height - m_gradeHeight) > Headroom)
            continue;
        BySide<double> edges = track.railway->GetFormationEdges(track.stac);
        // Mirroring swaps the edges as well as their signs, which keeps left below right: -3.1 and
        // 3.4 become -3.4 and 3.1. At offset 4.5 the formation then reaches from 1.1 to 7.6.
        if (RunsAgainst(track, place.angle)) edges = {-edges.right, -edges.left};
        formations.push_back({track.offset + edges.left, track.offset + edges.right});
    }
    return formations;
}

// Its left is the section's right.
void c_RuRlPrecniCalculation2::TurnRound() {
    using enum ParameterFolder;
    // Quantities that are signed by side change their sign; what is stored per side is swapped
    // below.
    m_cant = -m_cant;
    m_definitionOffset = -m_definitionOffset;
    SetOdvodnja(GetOdvodnja(Side::Right), GetOdvodnja(Side::Left));

    // The changes go into a folder of this calculation's own, so the railway's parameters stay as
    // they are. That the folder exists also tells HasRoomForDitch that the track is turned.
    m_turnedParameters = std::make_unique<c_RuMnDataValFolder>(GetRootFolder());
    c_RuMnDataValFolder& body = m_turnedParameters->FindOrAddFolder(Road);
    body.FindOrAddFolder(Left).GetFolders().swap(body.FindOrAddFolder(Right).GetFolders());
    m_turnedParameters->FindOrAddFolder(Track).GetValues() = TurnedRound(GetTrackSettings());
    // Comes last, because the lines above still read the settings that it replaces. It gets a
    // plain pointer, so the folder must live as long as it is in use.
    SetNastavitve(m_turnedParameters.get());
}

// How a road calculates one cross section, and all of them.

#include "alignment/Alignment.h"
#include "alignment/curves/CurveProblems.h"
#include "host/prompts/EditorInterface.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/Jobs.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/sections/AutomaticSectionsScope.h"
#include "road/sections/BoundLines.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "road/sections/SectionProblems.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/widening/EdgeAxes.h"
#include "road/widening/Widening.h"
#include "xsection/body/BodyLines.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/StationList.h"

namespace {

// Gives the section a new calculation that knows all but the ground. Null when it can have none.
c_RuRdPrProfilDef* SetUp(c_RuRdRoadObject& road, c_RuMnPrProfilDef& def, bool withXlines, double& stac) {
    // These two calls come before the checks, so a section for which null is returned has gone
    // through them too.
    def.GetProfil().RemoveAllDodatnaOsRedefinicije();
    def.GetProfil().InvalidateElements();
    c_RuRdPrProfilDef* const section = c_RuRdPrProfilDef::FromObject(&def);
    if (!section) return nullptr;
    // Should one of the steps below fail, EnsurePrecni then finds nothing calculated here and
    // doesn't take an older result for a current one.
    section->SetDetail(SectionDetail::None);
    // Fills in the caller's `stac` as well. On failure the former calculation stays with the
    // section, as it is replaced only below.
    if (c_RuMnAlgnStacPoint place; !def.GetStac(stac) || !road.GetOs().GetPositionAtStac(place, stac))
        return nullptr;

    // The section owns the calculation from here on. SetOwnedObject also empties the noted edge
    // levels, so the heights of the edges have to be noted after it.
    section->SetOwnedObject(std::make_unique<c_RuRdPrecniCalculation2>(road, section));
    c_RuRdPrecniCalculation2& calculation = *section->GetCalculation();
    road.EvalPrecniAtStac(calculation, stac);
    NoteHeightsOfEdges(road, *section);
    // The corridor widths are asked of the calculation, so it must have been filled by
    // EvalPrecniAtStac before.
    if (withXlines)
        road.BuildPrecniXlines(def, calculation.GetSirinaKoridorjaLevo(),
                               calculation.GetSirinaKoridorjaDesno());
    return section;
}

// Sets the calculation to the station without the full Generate that CalcPrecni runs. With detail
// None the result is there for the caller, but EnsurePrecni will calculate the section again.
bool CalcCarriageway(c_RuRdRoadObject& road, c_RuMnPrProfilDef& def, bool withXlines) {
    double stac = 0;
    c_RuRdPrProfilDef* const section = SetUp(road, def, withXlines, stac);
    if (!section) return false;
    if (withXlines) section->PassGround();
    section->GetCalculation()->SetStac(stac);
    // Without the construction lines the points may lie elsewhere, and the other kinds have other surfaces.
    const bool holds = withXlines && road.GetObjectKind() == DesignObjectKind::Road;
    section->TakeResult(holds ? SectionDetail::Surface : SectionDetail::None);
    return true;
}

// Of the sections in the runs, and the body through them in the plan.
bool BuildCarriageway(c_RuRdRoadObject& road, bool withXlines, std::span<const StationRun> runs) {
    // Both ends belong to the run, so a section exactly on a boundary is calculated.
    const auto counts = [&](double stac) {
        return std::ranges::any_of(runs,
                                   [&](const StationRun& run) { return run.from <= stac && stac <= run.to; });
    };
    // Begins inverted, so that the first run sets both ends. Runs 100 to 200 and 400 to 450 give
    // 100 to 450; a section at 300 lies within that, but `counts` leaves it out.
    StationRun all{INFINITY, -INFINITY};
    for (const StationRun& run : runs) all = {std::min(all.from, run.from), std::max(all.to, run.to)};
    const AutomaticSectionsScope automatic(road);
    const c_RuMnPrElemTipIdArray asphalt = road.GetAsfaltTypes();
    road.AddPrecniAtMainPoints(true, all.from, all.to, false, &asphalt);
    // Sections without a valid position are passed over. The first one that can't be calculated
    // ends the work, and the body lines aren't built then.
    for (c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
        if (section.GetPosition().IsValid() && counts(section.GetPosition().GetStac()) &&
            !CalcCarriageway(road, section, withXlines))
            return false;
    road.GetOsTrupElements().BuildOsTrupElements(true, c_RuMnOsTrupElements::Plan, counts);
    return true;
}

// Freed one by one between the new ones, the old sections would leave gaps in which the allocator searches
// ever longer.
void ForgetSections(const c_RuMnPrProfilDefSeznam& sections) {
    for (c_RuMnPrProfilDef& def : sections.Items())
        if (c_RuRdPrProfilDef* const section = c_RuRdPrProfilDef::FromObject(&def)) section->ForgetResult();
}

// The axis runs back there, and all stations behind count that twice.
void TellOfOverlappingCurves(const c_RuRdRoadObject& road) {
    for (const CurveProblem& problem : FindCurveProblems(road.GetOs()))
        if (problem.kind == CurveProblem::Kind::ReachesIntoNext)
            GetEditorInterface().Prompt("\n" + road.GetName() + ": " + problem.Message());
}

}  // namespace

// Hands the calculation what the road knows at this station: height, parameters, lanes, drains and
// crossfalls. The ground isn't among it; PassGround gives that later.
void c_RuRdRoadObject::EvalPrecniAtStac(c_RuRdPrecniCalculation2& calculation, double stac) {
    double height = 0;
    GetVisinaNivelete(stac, height);
    calculation.SetVisinaNivelete(height);
    // Moves the selection in the road's own parameters, to which the calculation gets a plain
    // pointer. The selection must therefore come before the pointer is passed on.
    m_parameters->SelectAtStac(stac);
    calculation.SetNastavitve(m_parameters.get());

    const c_RuMnDesignNastavitve& settings = GetNastavitve();
    calculation.SetAvtocesta(IsSetting15007On());
    calculation.SetStPasov(settings.GetInt(Setting::LaneCount));
    calculation.SetSirinaPasu(settings.GetDouble(Setting::LaneWidth));
    calculation.SetDodatnaSirina(settings.GetDouble(Setting::ExtraWidthLeft),
                                 settings.GetDouble(Setting::ExtraWidthRight));
    // The left drain is looked up in folder 1 and the right one in folder 2.
    BySide<c_RuRdPrecniOdvodnja> drain;
    FindFolder1ObjectAtStac(stac, drain.left);
    FindFolder2ObjectAtStac(stac, drain.right);
    calculation.SetOdvodnja(drain.left, drain.right);

    BySide<double> fall;
    GetPrecniSkloniAtStac(stac, &fall.left, &fall.right);
    calculation.SetPrecniSklon(fall.left, fall.right);
}

// Calculates the whole section, whatever is there already; EnsurePrecni is the one that spares the
// work. `descriptions` goes to Generate but doesn't count towards the detail that is noted.
bool c_RuRdRoadObject::CalcPrecni(c_RuMnPrProfilDef& def, bool quantities, bool descriptions) {
    double stac = 0;
    c_RuRdPrProfilDef* const section = SetUp(*this, def, true, stac);
    if (!section) return false;
    section->PassGround();
    section->GetCalculation()->Generate(stac, false, true, quantities, descriptions);
    section->TakeResult(quantities ? SectionDetail::Quantities : SectionDetail::Whole);
    return true;
}

bool c_RuRdRoadObject::CalcPrecniSurface(c_RuMnPrProfilDef& def) {
    return CalcCarriageway(*this, def, true);
}

// Relies on the order of SectionDetail: a section with Quantities also meets a demand for Whole.
// GetDetail gives None once the road or its ground has changed, so an outdated section is
// calculated anew.
bool c_RuRdRoadObject::EnsurePrecni(c_RuMnPrProfilDef& def, SectionDetail detail) {
    c_RuRdPrProfilDef* const section = c_RuRdPrProfilDef::FromObject(&def);
    if (double height = 0; !section || !section->GetNiveletaHeight(height)) return false;
    if (section->GetDetail() >= detail) return true;
    // Other kinds get a whole section instead, since CalcCarriageway would leave them at None and
    // each later demand would calculate them again.
    if (detail == SectionDetail::Surface && GetObjectKind() == DesignObjectKind::Road)
        return CalcPrecniSurface(def);
    return CalcPrecni(def, detail == SectionDetail::Quantities, false);
}

// The order matters: sections are added and old results dropped before the loop, the body is built
// from the finished sections, and the messages come once it stands.
bool c_RuRdRoadObject::RecalcPrecniAll(bool allPoints) {
    return RunJob([&] {
        EnsureRazsiritveOsi();
        UpdateDodatniPasOsi();
        {
            const AutomaticSectionsScope automatic(*this);
            AddPrecniAtMainPoints(false, 0, 0, true);
            PassEditsToAutomaticSections(GetPrProfilDefSeznam());
            m_revisionOfBody.reset();  // until all sections are there again, also when the user stops this
            ForgetSections(GetPrProfilDefSeznam());
            JobMeter meter = MeterOfSections(GetPrProfilDefSeznam().GetCount());
            for (c_RuMnPrProfilDef& section : GetPrProfilDefSeznam().Items()) {
                meter.next();
                GetPrProfilDefSeznam().RefreshTerrain(&section, true);
                CalcPrecni(section, false, false);
                // Done per section, right after its calculation, so that the definitions of all
                // sections aren't held at the same time.
                ForgetDefinitions(section);
            }
            const c_RuMnPrElemTipIdArray asphalt = GetAsfaltTypes();  // lanes run along its edges
            GetOsTrupElements().BuildOsTrupElements(allPoints, c_RuMnOsTrupElements::PlanAndProfile, {},
                                                    &asphalt);
            GetOsTrupElements().BuildOsTrup3D();
        }
        // Reached only when the body is complete. After a stop the revision stays empty, equals no
        // number, and EnsureBody calculates everything again.
        m_revisionOfBody = GetRevisionOnGround(*this);
        PrintSectionProblems(*this);
        TakeLostElements(*this);  // they have just been named
        TellOfJumps(*this);
        m_reach->Follow(*this);
        m_endsOfGradeLines->Follow(*this);
        TellOfUnusedWidths(*this);
        TellOfCrossFallsWithoutRoom(*this);
        TellOfOverlappingCurves(*this);
        TellOfGradesWithoutRoom(*this);
        TellOfFallsThatJump(*this);
        TellOfCurvesThatFallOutwards(*this);
        TellOfMisplacedTraffic(*this);
    });
}

bool c_RuRdRoadObject::EnsureBody() {
    return m_revisionOfBody == GetRevisionOnGround(*this) || RecalcPrecniAll();
}

// Doesn't note a revision, as only the carriageway is built. Until a full recalculation, every
// call builds it again.
void c_RuRdRoadObject::UpdateOsTrup(bool withXlines) {
    EnsureRazsiritveOsi();
    // The body as a whole has the carriageway too.
    constexpr StationRun Everywhere{-INFINITY, INFINITY};
    if (m_revisionOfBody != GetRevisionOnGround(*this)) BuildCarriageway(*this, withXlines, {&Everywhere, 1});
}

// The sections in the runs now have at most their carriageway, so the body no longer counts as
// complete, and the next EnsureBody recalculates the whole road.
bool c_RuRdRoadObject::RecalcPrecniRange(std::span<const StationRun> runs) {
    EnsureRazsiritveOsi();
    m_revisionOfBody.reset();
    return BuildCarriageway(*this, true, runs);
}

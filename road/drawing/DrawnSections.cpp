// The cross sections in the drawing, and how they follow edits.

#include "road/drawing/DrawnSections.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/OriginScope.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Texts.h"
#include "platform/editor/Jobs.h"
#include "road/RoadObject.h"
#include "road/drawing/GroundHeights.h"
#include "road/drawing/IncompleteSheets.h"
#include "road/drawing/NewEntities.h"
#include "road/drawing/SectionLabelPlaces.h"
#include "road/drawing/SectionSheets.h"
#include "road/drawing/SheetStack.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "road/sections/SectionProblems.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/PaperFactor.h"
#include "xsection/stations/StationList.h"

#include <set>

namespace {

// The whole text of the marks that ErasePictures leaves on the sheets. ForgetOtherStates knows
// them by nothing else, so both must use this constant, and no section may draw a text that equals
// it.
constexpr std::string_view Blank = " ";

}  // namespace

void DrawnSections::ForgetErased() {
    const auto isThere = [](const AcDbObjectId& entity) { return bool(Opened<AcDbEntity>(entity)); };
    // An entry without entities, as ListEarlier makes them, has nothing that could have been
    // erased and stays. Any other leaves only when none of its entities can be opened: with one of
    // three left it is kept.
    std::erase_if(m_list, [&](const c_RuMnPrecniToRedraw& drawn) {
        return !drawn.GetEntities().empty() && std::ranges::none_of(drawn.GetEntities(), isThere);
    });
}

void DrawnSections::ListEarlier() {
    ForgetErased();
    // Looking for them alone mustn't change the drawing.
    if (FindDrawingGroupItems(*m_road, DrawingGroup::Sections).empty()) return;
    std::set<const c_RuMnPrProfilDef*> listed;
    for (const c_RuMnPrecniToRedraw& drawn : m_list) listed.insert(drawn.GetProfilDef());

    const DrawingGroupScope picture(*m_road, DrawingGroup::Sections);
    // Many entities link to the same section. Section and origin together let each picture be
    // listed once, while a section that stands at two places gets two entries.
    std::set<std::tuple<const c_RuMnPrProfilDef*, double, double>> found;
    for (const AcDbObjectId& entity : GetGraphicalInterface().GetObjectGroupIds()) {
        c_Transform2d view{};
        const c_RuMnPrProfil* const profile = FindLinkedProfil(entity, &view);
        const c_RuMnPrProfilDef* const section = profile ? profile->GetProfilDef() : nullptr;
        double height = 0;
        // The emplace comes last, so that only pictures that can be placed again are noted as
        // found. Without a vertical scale or a grade line height there is no such place.
        if (!section || view.scaleY == 0 || listed.contains(section) || !section->GetNiveletaHeight(height) ||
            !found.emplace(section, view.originX, view.originY).second)
            continue;
        // A section is placed by its point on the grade line.
        view.originY = view.GetY(height);
        // The view now holds a placement as DrawPrecniAt expects it, which takes the height off
        // again. A picture with its origin at 2000, a scale of 10 and a grade line at 300 is
        // listed at 5000, and is drawn from 2000 once more.
        m_list.emplace_back(section, view);
    }
}

void DrawnSections::ErasePictures() {
    std::set<const c_RuMnPrProfilDef*> listed;
    for (const c_RuMnPrecniToRedraw& drawn : m_list) listed.insert(drawn.GetProfilDef());
    const AcGeBoundBlock2d sheets = FindSheets(*m_road);
    DrawingGroupScope pictures(*m_road, DrawingGroup::Sections);
    std::vector<std::pair<AcGePoint3d, ResultBuffer>> marks;
    for (const AcDbObjectId& id : GetGraphicalInterface().GetObjectGroupIds()) {
        const c_RuMnPrProfil* const profile = FindLinkedProfil(id);
        // DrawOld draws the listed sections again, so they need no mark. The others leave one for
        // each different link, however many entities carry it.
        if (profile && listed.contains(profile->GetProfilDef())) continue;
        ResultBuffer link = BuildXDataProfilLink(id);
        const auto isKnown = [&](const auto& mark) { return mark.second == link; };
        if (link.empty() || std::ranges::any_of(marks, isKnown)) continue;
        const Opened<AcDbText> text(id);  // perhaps such a mark
        // A mark that is set again keeps its exact position, so it doesn't wander when the
        // sections are redrawn repeatedly. Other entities give the lower left corner of their box.
        const AcGePoint2d place = text ? text->position().plan() : BoxAround({id}).minPoint();
        if (sheets.contains(place)) marks.push_back({{place.x, place.y, 0}, std::move(link)});
    }
    // Links and places are read from the entities, so all marks must be collected before this. The
    // new texts are added while the group is still open, and thus belong to it.
    pictures.Erase();
    for (const auto& [place, link] : marks)
        GetGraphicalInterface().AddText(Blank, place, SheetStack::FrameLayer, "", 1, 0, TextHorizontal::Left,
                                        TextVertical::Baseline, place, link);
}

void DrawnSections::ForgetOtherStates() {
    for (const AcDbObjectId& id : GetDrawnEntities(*m_road, DrawingGroup::Sections))
        if (const Opened<AcDbText> text{id}; text && text->textString() == Blank)
            GetGraphicalInterface().EraseEntity(id);
}

bool DrawnSections::AreCurrent() const {
    // An empty revision equals no number, so after a reset nothing counts as current until
    // NoteCurrent or Follow sets it again.
    return m_currentRevision == GetRevisionOnGround(*m_road);
}

bool DrawnSections::AreEachCurrent() const {
    return AreCurrent() && std::ranges::all_of(m_list, [](const c_RuMnPrecniToRedraw& drawn) {
               // An old entry without entities fails, because nobody knows which entities to erase
               // for it. An old one whose first entity still opens passes: DrawOld can replace
               // just that picture.
               return drawn.GetEntities().empty() ? !drawn.isOld
                                                  : bool(Opened<AcDbEntity>(drawn.GetEntities().front()));
           });
}

void DrawnSections::NoteCurrent() {
    m_currentRevision = GetRevisionOnGround(*m_road);
}

void DrawnSections::Redraw() {
    // This must come before DrawOld, which erases the pictures by which earlier sections are
    // found. The reset revision then makes DrawOld erase the whole group and draw every entry; the
    // copy puts the former one back when the job is stopped.
    ListEarlier();
    const KeptByJob revisionBefore(m_currentRevision);
    m_currentRevision.reset();
    DrawOld();
}

void DrawnSections::RedrawOnlyListed() {
    // With the group empty, ListEarlier finds nothing in Redraw, so sections that have left the
    // list don't come back. The entries must let go of their erased entities as well, or
    // ForgetErased would drop them all.
    EraseDrawingGroup(*m_road, DrawingGroup::Sections);
    for (c_RuMnPrecniToRedraw& drawn : m_list) drawn.picture.reset();
    Redraw();
}

void DrawnSections::Follow(bool atNewHeights) {
    constexpr std::ptrdiff_t Handful = 10;
    if (!atNewHeights && !m_sectionsWait) ListEarlier();
    // A mark from an earlier edit stays until the section is drawn, even if the height is by now
    // the same again.
    for (c_RuMnPrecniToRedraw& drawn : m_list)
        drawn.isOld = drawn.isOld || !atNewHeights || drawn.HasOtherHeight();
    // After an edit of heights alone, the unmarked sections are right already. Noting the revision
    // before drawing lets DrawOld replace only the marked ones; without a revision it draws all
    // again.
    m_currentRevision = atNewHeights ? std::optional(GetRevisionOnGround(*m_road)) : std::nullopt;
    // Ten old sections are drawn at once, eleven wait for DrawWhatWaits.
    m_sectionsWait = std::ranges::count(m_list, true, &c_RuMnPrecniToRedraw::isOld) > Handful;
    if (!m_sectionsWait) DrawOld();
}

void DrawnSections::LetStakeOutWait() {
    m_stakeOutWaits = m_stakeOutWaits || IsDrawn(*m_road, DrawingGroup::StakeOut);
}

bool DrawnSections::DrawWhatWaits() {
    // Without an axis there is nothing to stake out, and the points wait on until it is back.
    const bool isLaid = !m_road->GetOs().IsEmpty();
    const bool drawsStakeOut = m_stakeOutWaits && (isLaid || IsDrawn(*m_road, DrawingGroup::StakeOut));
    // The flag is cleared whether or not the job succeeds, so sections that the user has put off
    // aren't tried after each further command, as the stake-out points are.
    const bool drawsSections = std::exchange(m_sectionsWait, false);
    if (!drawsStakeOut && !drawsSections) return false;
    const auto draw = [&] {
        if (drawsStakeOut)
            m_road->DrawPrecniOpisi(m_road->GetNastavitve().GetPlanLayer(Setting::StakeOutLayer));
        if (drawsSections) DrawOld();
    };
    if (!RunJob(draw, LoadRuviString(DrawnSectionText::PutOff))) {
        // Points are set out from the former, so they are tried again after the next command.
        m_stakeOutWaits = drawsStakeOut;
        // Without a revision the next DrawOld draws all sections, whatever part of them was done
        // before the stop.
        m_currentRevision.reset();
        if (drawsSections) MarkOld();
    } else if (drawsStakeOut) {
        // Drawing the points has cleared the flag through NoteDrawn, so it is set again here when
        // the axis is empty.
        m_stakeOutWaits = !isLaid;
    }
    PrintLostElements(*m_road);
    return true;
}

void DrawnSections::DrawOld() {
    const DocumentLock lock;
    // A stopped job gets the whole object back, with the old marks and entities of each entry.
    // MarkOld relies on this to find the sections that are out of date.
    const KeptByJob before(*this);
    m_sectionsWait = false;
    // Entries whose picture is gone or whose section is deleted must leave before AreEachCurrent
    // looks at the list, or one of them would cause all sections to be drawn again.
    ForgetErased();
    m_list.RemoveDeleted();
    KeepSheetsInOrder(*m_road);
    if (!AreEachCurrent()) {
        ErasePictures();
        for (c_RuMnPrecniToRedraw& drawn : m_list) drawn.isOld = true;
    }

    const bool areOnSheets = !FindDrawingGroupItems(*m_road, DrawingGroup::SheetFrames).empty();
    JobMeter meter = MeterOfSections(std::ranges::count(m_list, true, &c_RuMnPrecniToRedraw::isOld));
    for (c_RuMnPrecniToRedraw& drawn : m_list) {
        if (!drawn.isOld) continue;
        meter.next();
        for (const AcDbObjectId& entity : drawn.GetEntities()) GetGraphicalInterface().EraseEntity(entity);
        // Gathers what is added from here on, so it has to stand before the drawing and be made
        // anew for each entry.
        const NewEntities picture;
        c_RuMnPrProfilDef* const section = drawn.GetProfilDef();
        // An entry without a definition is a temporary section, which is built afresh from its
        // point each time.
        if (!section)
            m_road->ShowTempPrecniAtPoint(drawn.point, drawn.placement, false);
        else if (m_road->GetPrProfilDefSeznam().Contains(
                     section))  // and isn't waiting for the axis to come back
            m_road->DrawPrecniAt(*section, drawn.placement, false);
        drawn.NoteDrawn(picture.Get());
        if (areOnSheets) drawn.box = BoxAround(drawn.GetEntities());  // while they are at hand
        if (section) ForgetDefinitions(*section);
    }
    MarkIncompleteSheets(*m_road);
    NoteCurrent();
}

void DrawnSections::MarkOld() const {
    constexpr double Height = 0.5;
    const DrawingGroupScope picture(*m_road, DrawingGroup::Sections);
    for (const c_RuMnPrecniToRedraw& drawn : m_list)
        if (drawn.isOld) WriteOutOfDate(*m_road, drawn.GetPlace(), Height);
}

void WriteOutOfDate(const c_RuRdRoadObject& road, const AcGePoint2d& middle, double height) {
    constexpr std::string_view Layer = "PR_ZASTARELO";
    GetGraphicalInterface().EnsureLayer(Layer, Colour::Red);
    const AcGePoint3d place{middle.x, middle.y, 0};
    GetGraphicalInterface().AddText(LoadRuviString(DrawnSectionText::Old), place, Layer, "",
                                    height * GetPaperFactor(&road), 0, TextHorizontal::Centre,
                                    TextVertical::Middle, place, {});
}

void DrawSection(const c_RuRdRoadObject& road, c_RuMnPrProfilDef& section, const c_Transform2d& view,
                 GroundLabels labels) {
    // Must exist before the section is drawn: its entities are needed twice, to make room among
    // them and to keep the ground labels clear of them.
    const NewEntities drawn;
    section.GetProfil().CreateDbEntities(GetGraphicalInterface(), view);
    MakeRoomInSection(drawn.Get(), view.GetY(section.GetProfil().GetHorizonHeight()), GetPaperFactor(&road));

    constexpr std::string_view Layer = "PR_ZEMIN_OZNAKE";
    GetGraphicalInterface().EnsureLayer(Layer, Colour::Green);
    const c_RuTrPovrsina* const surface = road.FindDefaultPovrsina();
    if (!surface || labels == GroundLabels::None) return;
    // Stays infinite when the section has no grade line, and the level for the labels is then not
    // finite either. That level is the same across the whole section, so levelAt ignores its
    // argument.
    double height = INFINITY;
    section.GetNiveletaHeight(height);
    const auto levelAt = [level = view.GetY(height)](double) { return level; };
    DrawGroundHeights(*surface, section.GetTerrainPoints(), Layer,
                      {view, road.GetNastavitve().GetDouble(Setting::SectionScale), levelAt,
                       labels == GroundLabels::Mirrored, drawn.Get()});
}

bool c_RuRdRoadObject::DrawPrecniAt(c_RuMnPrProfilDef& def, const c_Transform2d& placement, bool) {
    double stac = 0, height = 0;
    if (!c_RuRdPrProfilDef::FromObject(&def) || !def.GetStac(stac) || !GetVisinaNivelete(stac, height))
        return false;
    c_Transform2d view = placement;
    // The placement tells where the grade line point goes, the view where height 0 lies: for 5000,
    // a height of 300 and a scale of 10 that is 2000.
    view.originY -= height * view.scaleY;
    // The origin holds only for the calculation, as the scope ends with this statement. Nothing
    // has been drawn yet when it fails.
    if (const OriginScope origin(view.originX, view.originY); !CalcPrecni(def, true, true)) return false;

    const DrawingGroupScope picture(*this, DrawingGroup::Sections);
    const bool isLabelled = GetNastavitve().GetInt(Setting::DrawSectionTerrainLabels) == 1;
    DrawSection(*this, def, view, isLabelled ? GroundLabels::Plain : GroundLabels::None);
    return true;
}

bool c_RuRdRoadObject::ShowTempPrecniAtPoint(const c_Point2d& point, const c_Transform2d& placement,
                                             bool placedByHand) {
    double stac = 0;
    if (c_Point2d foot; !GetOs().GetStacAtPoint(point, foot, stac)) {
        GetEditorInterface().Prompt(LoadRuviString(DrawnSectionText::OffAxis));
        return false;
    }
    const c_RuMnAlgnPosDefinition position(&GetOs(), stac, true);
    // The section isn't added to the road's list here. It needs the axis before it can take values
    // from its neighbours and sample the ground, and both must be done before it is drawn.
    const auto section = CreatePrProfilDef(PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromSurface,
                                           "Temp", &position);
    section->AttachToAlignment(&GetOs());
    GetPrProfilDefSeznam().TakeFromNeighbours(*section);
    GetPrProfilDefSeznam().SampleTerrain(section.get());
    DrawPrecniAt(*section, placement, placedByHand);
    // True says that the point has a station on the axis, not that DrawPrecniAt has drawn
    // something.
    return true;
}

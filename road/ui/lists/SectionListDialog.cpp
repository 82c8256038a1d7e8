/*
 * Shows the cross sections of a road in a grid and lets the user add, rename, move, delete and
 * import them, lay them out by rule and choose their ground. The list dialog and the two dialogs
 * it opens work on the road's own section objects, so changes are in the road as soon as they are
 * made or accepted. Rows hold pointers to sections: steps that may replace many sections fill the
 * grid anew, while edits of one section only rewrite the texts. Deletion goes through
 * DeleteSections, which asks first and runs the caller's removal afterwards. When the list closes,
 * a snapshot and a revision number taken at the start decide what is redrawn.
 */
#include "alignment/ground/GroundSampling.h"
#include "alignment/route/StationFormat.h"
#include "host/prompts/Deletion.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/editor/view/View.h"
#include "platform/os/Format.h"
#include "platform/os/System.h"
#include "platform/os/Text.h"
#include "platform/window/controls/EditGrid.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/import/SurveyedSections.h"
#include "road/import/TextImport.h"
#include "road/plan/LabelPlaces.h"
#include "road/sections/SectionMeter.h"
#include "road/ui/import/ImportPages.h"
#include "road/ui/import/SectionImportWizard.h"
#include "road/ui/lists/ListDialogs.h"
#include "road/ui/lists/SectionGroundDialog.h"
#include "road/ui/shared/ColumnTitles.h"
#include "road/ui/shared/SectionInterval.h"
#include "xsection/stations/ListedMeasures.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <QCheckBox>

#include <set>

namespace {

// The numbers are the ids by which the texts are loaded, so they must match the resources. Where a
// text has places to fill, the remark beside it gives the values in the order in which FormatText
// or acutPrintf receives them.
enum class SectionListText {
    AskReread = 118,
    GroundSource = 120,
    Surface = 121,
    NearPoints = 122,
    OwnPoints = 123,
    NewRow = 52310,
    NoneAdded = 52311,
    ListRead = 52312,  // count, count of new ones
    NoneSelected = 52313,
    StationRefused = 52314,
    NoneBeforeStart = 52316,
    SectionsFromTo = 54162,  // count, the first, the last
    AskDeleteGround = 54166,
    WithListedTrack = 54165,
    GroundStaysBehind = 54167,  // the section, the count of points
};
using Text = SectionListText;

// Each section is attached to the alignment again before its ground is refreshed, so that the
// ground is taken at the position the section has now and not at the one it had before.
void RereadGround(c_RuRdRoadObject& road) {
    const WaitCursor waiting;
    int number = 0;
    JobMeter meter = MeterOfSections(road.GetPrProfilDefSeznam().GetCount());
    for (c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        meter.next();
        ++number;
        const c_Point2d before = section.GetPosition().GetPoint();
        section.AttachToAlignment(&road.GetOs());
        // The number is the place in the list counted from 1, not the name of the section.
        if (before.IsNotEqual(section.GetPosition().GetPoint()))
            WriteDebugText(FormatText("Section %d has changed\n", number));
        road.GetPrProfilDefSeznam().RefreshTerrain(&section, true);
    }
    // The road counts as changed even when no section has moved, because the ground itself may be
    // different.
    road.MarkChanged();
}

// Where the road makes sections by itself, and how the ground of all sections is taken.
class c_DlgRdAvtoPrecni : public Dialog {
public:
    explicit c_DlgRdAvtoPrecni(c_RuRdRoadObject& road) : Dialog(2062), m_road(road) {
        bindCheck("atCurves", m_atCurves);
        bindCheck("byInterval", m_byInterval);
        bindNumber("interval", m_interval, "%.2lf").positive();
        // An interval of 0 means that no sections are made by interval. The field is left empty
        // then, so that the 0 is not shown as if it were a distance.
        if (!m_byInterval) number("interval").setValue(std::nullopt);
        bindNumber("start", m_start, StationFormat(road));
        enableWhile("byInterval", {"interval", "start"});
        bindNumber("left", m_sampling.leftWidth, "%.2lf").notNegative();
        bindNumber("right", m_sampling.rightWidth, "%.2lf").notNegative();
        bindNumber("step", m_sampling.step, "%.2lf").positive();
        bindNumber("near", m_sampling.nearWidth, "%.2lf").positive();
        bindRadios({{"projected", true}, {"direct", false}}, m_sampling.perpendicularOffsets);
    }

private:
    // Before anything is laid out: hundreds of thousands of sections by a slip would take minutes.
    bool check() override {
        // Without the interval its field may be empty, so the values below must not be read.
        if (!isChecked("byInterval")) return true;
        const auto refusal = RefusalOfInterval(m_road, *number("start").value(), *number("interval").value());
        return !refusal || refuse("interval", refusal);
    }

    // Stores the settings first and takes the ground last, since the ground depends on both the
    // stations and the sampling.
    bool apply() override {
        // Switching the interval off is stored as 0, from which m_byInterval is worked out when
        // the dialog opens again.
        if (!m_byInterval) m_interval = 0;
        // Accepting unchanged values leaves existing sections as they are. With an empty list the
        // settings are applied all the same.
        if (!isChanged() && m_list.GetCount() > 0) return true;
        // Asked before the setters run, because it compares with what the list still holds. After
        // them nothing would differ.
        const bool areLaidAnew = hasOtherStations();
        m_list.SetAtCurveMainPoints(m_atCurves);
        m_list.SetInterval(m_interval);
        m_list.SetStartStac(m_start);
        // Left out when only the sampling differs, as the stations then stay the same.
        if (areLaidAnew) LetRegularOnesGiveWay(m_road);
        m_list.SetSampling(m_sampling);
        m_list.SortByStac();
        RereadGround(m_road);
        // With an interval of 20 and a start at 50, more than one whole interval lies before the
        // start, so the user is told. A start at 20 or less passes without a message.
        if (m_byInterval && m_start > m_interval)
            GetEditorInterface().Prompt("\n" + FormatText(LoadRuviString(Text::NoneBeforeStart),
                                                          m_road.GetUnits().FormatStacValue(m_start)));
        return true;
    }

    // An interval of 20.000001 counts as 20, while 20.01, the smallest step that a field with two
    // decimals can show, counts as a change.
    static bool differ(double a, double b) { return std::abs(a - b) >= 1e-5; }
    // Relies on apply having set m_interval to 0 for an unticked box, so that switching off an
    // interval of 20 is seen as a change.
    bool hasOtherStations() const {
        return m_atCurves != m_list.GetAtCurveMainPoints() || differ(m_interval, m_list.GetInterval()) ||
               differ(m_start, m_list.GetStartStac());
    }
    bool isChanged() const {
        const c_RuMnPrProfilDefSeznam::Sampling& was = m_list.GetSampling();
        return hasOtherStations() || differ(m_sampling.leftWidth, was.leftWidth) ||
               differ(m_sampling.rightWidth, was.rightWidth) || differ(m_sampling.step, was.step) ||
               differ(m_sampling.nearWidth, was.nearWidth) ||
               m_sampling.perpendicularOffsets != was.perpendicularOffsets;
    }

    // The order of these members matters, as they are initialized from top to bottom: the list
    // comes from the road, the values from the list and m_byInterval from m_interval. The values
    // are copies, so the list keeps its own until apply.
    c_RuRdRoadObject& m_road;
    c_RuMnPrProfilDefSeznam& m_list = m_road.GetPrProfilDefSeznam();
    bool m_atCurves = m_list.GetAtCurveMainPoints();
    double m_interval = m_list.GetInterval();
    bool m_byInterval = m_interval != 0;
    double m_start = m_list.GetStartStac();
    c_RuMnPrProfilDefSeznam::Sampling m_sampling = m_list.GetSampling();
};

// Where sections take their ground from. A box shows what they have, and where they differ it says so. Only
// what the user changes is stored.
class c_DlgRdTipZemina : public Dialog {
public:
    // The pointers are only borrowed, so the sections must outlive the dialog.
    explicit c_DlgRdTipZemina(std::vector<c_RuMnPrProfilDef*> sections)
        : Dialog(2100), m_sections(std::move(sections)) {
        for (const Source& source : Sources) {
            QCheckBox& box = *control<QCheckBox>(source.name);
            box.setCheckState(stateOf(source));
            // Only a box that starts out mixed has the third state, so the user can return to
            // leaving the sections as they differ. The others offer just on and off.
            box.setTristate(box.checkState() == Qt::PartiallyChecked);
        }
        BindGroundSources(*this);
    }

private:
    // Ties a check box to a flag of the section. Where isOnWithFlag is false, the box is ticked
    // while the flag is absent.
    struct Source {
        const char* name;
        std::uint32_t flag;
        bool isOnWithFlag;
    };
    // Only the last one is turned round: ticking "model" clears TerrainFromPoints, and unticking
    // it sets the flag.
    static constexpr Source Sources[] = {{"surface", PrProfilDefFlag::TerrainFromSurface, true},
                                         {"points", PrProfilDefFlag::TerrainFromNearPoints, true},
                                         {"model", PrProfilDefFlag::TerrainFromPoints, false}};

    // Counts the sections for which the box would be ticked. Of 5 sections, a count of 0 gives an
    // unticked box, 5 a ticked one and 1 to 4 a mixed one.
    Qt::CheckState stateOf(const Source& source) const {
        const auto count = std::ranges::count_if(m_sections, [&](const c_RuMnPrProfilDef* section) {
            return section->HasFlags(source.flag) == source.isOnWithFlag;
        });
        if (count == 0) return Qt::Unchecked;
        return count == std::ssize(m_sections) ? Qt::Checked : Qt::PartiallyChecked;
    }

    bool apply() override {
        for (c_RuMnPrProfilDef* section : m_sections) {
            // The new flags are put together in a copy, so that the ground is refreshed once at
            // most for each section, however many boxes have changed.
            std::uint32_t flags = section->GetFlags();
            for (const Source& source : Sources) {
                const Qt::CheckState state = control<QCheckBox>(source.name)->checkState();
                // A box left mixed keeps the flag that each section has of its own.
                if (state == Qt::PartiallyChecked) continue;
                // For "model" ticked, true == false gives false and the flag is cleared. For
                // "model" unticked, false == false gives true and it is set. For the other two the
                // flag simply follows the box.
                const bool isSet = (state == Qt::Checked) == source.isOnWithFlag;
                flags = isSet ? flags | source.flag : flags & ~source.flag;
            }
            // A section whose flags come out the same is not sampled again and does not mark its
            // road as changed.
            if (flags == section->GetFlags()) continue;
            // The flags must be stored before the refresh, which takes the ground from the sources
            // they name.
            section->SetFlags(flags);
            section->GetSeznam()->RefreshTerrain(section, true);
            section->GetDesignObject()->MarkChanged();
        }
        return true;
    }

    std::vector<c_RuMnPrProfilDef*> m_sections;
};

// Own points hide the other two sources in the text, even if their flags are set. Otherwise
// surface and near points are joined by an ampersand, and with neither flag the text is empty.
std::string GroundSourceText(const c_RuMnPrProfilDef& section) {
    if (section.HasFlags(PrProfilDefFlag::TerrainFromPoints)) return LoadRuviString(Text::OwnPoints);
    std::string text;
    if (section.HasFlags(PrProfilDefFlag::TerrainFromSurface)) text = LoadRuviString(Text::Surface);
    if (section.HasFlags(PrProfilDefFlag::TerrainFromNearPoints))
        text += (text.empty() ? "" : " & ") + LoadRuviString(Text::NearPoints);
    return text;
}

std::string NameWithStation(const c_RuMnPrProfilDef& section) {
    double stac = 0;
    // A section that has no station is given by its name alone.
    if (!section.GetStac(stac)) return section.GetName();
    return FormatText("%s (%s)", section.GetName(),
                      section.GetDesignObject()->GetUnits().FormatStacValue(stac));
}

// A surveyed section takes its ground along, but the terrain has it where it was measured.
void TellOfGroundStayingBehind(const c_RuMnPrProfilDef& section) {
    // Only the number of points matters here. With none the user is told nothing.
    const std::size_t points = FindMeasuredGround({&section}).size();
    if (points > 0) acutPrintf("\n" + LoadRuviString(Text::GroundStaysBehind), section.GetName(), points);
}

// The road's cross sections. Every button and edit changes the road at once.
class c_DlgRdPrecniSeznam : public Dialog {
public:
    explicit c_DlgRdPrecniSeznam(c_RuRdRoadObject& road);

private:
    // Used as column indices, so the order must be that of setColumns in the constructor.
    enum Column { NumberColumn, NameColumn, StationColumn, SourceColumn };

    // Null for a row that is new or empty.
    c_RuMnPrProfilDef* sectionAt(int row) const { return m_rows.rowData<c_RuMnPrProfilDef*>(row); }
    void fill();
    void showSections();
    bool add(int row, const std::string& name, const std::string& station);
    bool rename(int row, const std::string& name);
    bool move(int row, const std::string& station);
    bool refuseStation(const std::string& station);
    void editGround();
    void deleteSelected();
    void deleteAll();
    void importList();
    void chooseGroundSource();
    void reread();

    c_RuRdRoadObject& m_road;
    c_RuMnPrProfilDefSeznam& m_list = m_road.GetPrProfilDefSeznam();
    EditGrid& m_rows = place<EditGrid>("rows");
};

// Ties the buttons and the grid to the methods. Handlers that may change which sections exist fill
// the grid anew, so that no row keeps a pointer to a section that is gone.
c_DlgRdPrecniSeznam::c_DlgRdPrecniSeznam(c_RuRdRoadObject& road) : Dialog(2025), m_road(road) {
    m_rows.setColumns({{LoadRuviString(ColumnText::RowNumber), 60, Qt::AlignRight},
                       {LoadRuviString(ColumnText::Name), 80},
                       {LoadRuviString(ColumnText::Station), 120, Qt::AlignRight},
                       {LoadRuviString(Text::GroundSource), 160}});
    // The source is chosen in a dialog of its own for all selected sections, not typed into a
    // cell.
    m_rows.setReadOnly(SourceColumn);
    fill();

    m_rows.onEdit([this](int row, int column, const std::string& text) {
        const bool isTaken = column == NameColumn ? rename(row, text) : move(row, text);
        // A refused edit returns false to the grid and leaves the road unmarked.
        if (isTaken) m_road.MarkChanged();
        return isTaken;
    });
    m_rows.onDeleteKey([this] { deleteSelected(); });
    onClick("automatic", [this] {
        if (c_DlgRdAvtoPrecni(m_road).run() == Accepted) fill();
    });
    // The row has no section behind it yet. Editing starts in the name cell, and add makes the
    // section once the station can be read too.
    onClick("new", [this] { m_rows.editCell(m_rows.addRow({LoadRuviString(Text::NewRow)}), NameColumn); });
    onClick("edit", [this] { editGround(); });
    onClick("delete", [this] { deleteSelected(); });
    onClick("deleteAll", [this] { deleteAll(); });
    onClick("source", [this] { chooseGroundSource(); });
    onClick("reread", [this] { reread(); });
    onClick("importList", [this] { importList(); });
    onClick("import", [this] {
        ImportSections(m_road);
        fill();
    });
}

// An automatic section gets an empty row without a pointer, so deletion, ground editing and the
// choice of source pass it over. Such rows still count: after two of them the next section is
// numbered 3.
void c_DlgRdPrecniSeznam::fill() {
    m_rows.setRowCount(0);
    for (c_RuMnPrProfilDef& section : m_list.Items()) {
        if (section.IsAutomatic())
            m_rows.addRow({});
        else
            m_rows.addRow({std::to_string(m_rows.rowCount() + 1)}, &section);
    }
    showSections();
}

// In the rows that they have. Adding or deleting one section renumbers the others.
void c_DlgRdPrecniSeznam::showSections() {
    // The rows stay in their order, even if a section has just been moved past its neighbours. The
    // next fill puts them in the order of the list.
    for (int row = 0; row < m_rows.rowCount(); ++row) {
        const c_RuMnPrProfilDef* section = sectionAt(row);
        if (!section) continue;
        double stac = 0;
        m_rows.setText(row, NameColumn, section->GetName());
        m_rows.setText(row, StationColumn,
                       section->GetStac(stac) ? m_road.GetUnits().FormatStacValue(stac) : "---");
        m_rows.setText(row, SourceColumn, GroundSourceText(*section));
    }
}

// A new row becomes a section once it has a station. Until it is named, it is numbered with the others.
bool c_DlgRdPrecniSeznam::add(int row, const std::string& name, const std::string& station) {
    const std::optional<double> stac = m_road.ReadStac(Trim(station));
    // Without a readable station the typed name is still accepted and stays in the row. When the
    // station is entered, move calls add again with that name.
    if (!stac) return true;
    // The view borrows the characters of name, which outlives the call that uses it. An empty name
    // is passed on as none, so the list does the naming.
    const auto given = name.empty() ? std::nullopt : std::optional<std::string_view>(name);
    c_RuMnPrProfilDef* const added = m_list.GetAt(m_list.AddNamedAtStac(given, *stac));
    // No section at the returned place means that the list did not take the station.
    if (!added) return refuseStation(station);
    // Both sources are switched on before the ground is sampled, so that the first sampling
    // already uses them.
    added->SetTerrainFromSurface(true);
    added->SetTerrainFromNearPoints(true);
    m_list.SampleTerrain(added);
    // From here on edits of this row go to the section itself instead of back to add. It must come
    // before showSections, which skips rows without a section.
    m_rows.setRowData(row, added);
    showSections();
    return true;
}

bool c_DlgRdPrecniSeznam::rename(int row, const std::string& name) {
    // An empty name is refused, so a section cannot lose its name by an edit here.
    if (name.empty()) return false;
    c_RuMnPrProfilDef* const section = sectionAt(row);
    // The station cell may still be empty, in which case add only keeps the name.
    if (!section) return add(row, name, m_rows.text(row, StationColumn));
    // Tells a typed name apart from one that comes from the numbering.
    section->SetFlags(section->GetFlags() | PrProfilDefFlag::NamedByUser);
    section->SetName(name);
    return true;
}

bool c_DlgRdPrecniSeznam::move(int row, const std::string& station) {
    const std::optional<double> stac = m_road.ReadStac(Trim(station));
    // Text that is no station is refused before either a new or an existing section is touched.
    if (!stac) return false;
    c_RuMnPrProfilDef* const section = sectionAt(row);
    if (!section) return add(row, m_rows.text(row, NameColumn), station);
    double before = 0;
    // Must be worked out before MoveTo changes the station. A shift of up to MostAlongAxis counts
    // as staying, so no message about measured ground follows. A section that had no station
    // counts as moved.
    const bool staysThere = section->GetStac(before) && std::abs(before - *stac) <= MostAlongAxis;
    if (!m_list.MoveTo(*section, *stac)) return refuseStation(station);
    if (!staysThere) TellOfGroundStayingBehind(*section);
    showSections();
    return true;
}

// The result is false in every case, so that callers can show the message and refuse the edit in
// one return.
bool c_DlgRdPrecniSeznam::refuseStation(const std::string& station) {
    RuviMessageBoxText(FormatText(LoadRuviString(Text::StationRefused), station));
    return false;
}

// Takes the focused row, while deletion and the choice of source take the selected ones.
void c_DlgRdPrecniSeznam::editGround() {
    c_RuMnPrProfilDef* const section = sectionAt(m_rows.focusedRow());
    if (!section) return;
    EditSectionGround(*section);
    showSections();
}

// Rows without a section add nothing to the vector. If no section is left, DeleteSections asks
// nothing, and a new row that never got a station simply disappears.
void c_DlgRdPrecniSeznam::deleteSelected() {
    std::vector<const c_RuMnPrProfilDef*> sections;
    for (const int row : m_rows.selectedRows())
        if (const c_RuMnPrProfilDef* section = sectionAt(row)) sections.push_back(section);
    // Runs inside DeleteSections once the user has agreed, while the vector it refers to is still
    // alive.
    const auto remove = [&] {
        for (const c_RuMnPrProfilDef* const section : sections) RemoveMeasured(m_list, *section);
    };
    if (!DeleteSections(sections, remove)) return;
    // The rows must go before showSections runs, since they still point to the sections just
    // removed.
    m_rows.removeSelectedRows();
    m_road.MarkChanged();
    showSections();
}

// The question names only the sections that are not automatic, while the removal is asked of the
// whole list. The grid is filled anew because its pointers are no longer valid.
void c_DlgRdPrecniSeznam::deleteAll() {
    std::vector<const c_RuMnPrProfilDef*> sections;
    for (const c_RuMnPrProfilDef& section : m_list.Items())
        if (!section.IsAutomatic()) sections.push_back(&section);
    if (!DeleteSections(sections, [&] { m_list.RemoveAll(); })) return;
    m_road.MarkChanged();
    fill();
}

void c_DlgRdPrecniSeznam::importList() {
    const std::optional<std::string> path = ChooseSurveyFile();
    if (!path) return;
    // Ids are kept because neither pointers nor a plain count would do. If 10 sections lose 2
    // automatic ones and gain 5, there are 13, and the difference of 3 would hide the 5 new ones.
    std::set<std::int64_t> before;
    for (const c_RuMnPrProfilDef& section : m_list.Items()) before.insert(section.GetId().GetId());
    const int count = ImportPrecniSeznam(m_road, *path);
    if (!CheckImport(count, *path)) return;
    if (count < 1) {
        RuviMessageBox(Text::NoneAdded, MessageButtons::Ok, MessageIcon::Error);
        return;
    }
    // Others may have gone from the list, as automatic ones do.
    const auto isNew = [&](const c_RuMnPrProfilDef& section) {
        return !before.contains(section.GetId().GetId());
    };
    const auto added = std::ranges::count_if(m_list.Items(), isNew);
    RuviMessageBoxText(FormatText(LoadRuviString(Text::ListRead), count, added));
    ImportGroundOfNamedSections(m_road);
    fill();
}

void c_DlgRdPrecniSeznam::chooseGroundSource() {
    std::vector<c_RuMnPrProfilDef*> sections;
    for (const int row : m_rows.selectedRows())
        if (c_RuMnPrProfilDef* section = sectionAt(row)) sections.push_back(section);
    // Without a section the dialog would show all its boxes unticked and change nothing, so the
    // user gets a message instead.
    if (sections.empty())
        RuviMessageBox(Text::NoneSelected);
    else if (c_DlgRdTipZemina(sections).run() == Accepted)
        showSections();
}

void c_DlgRdPrecniSeznam::reread() {
    if (RuviMessageBox(Text::AskReread, MessageButtons::YesNo) != MessageAnswer::Yes) return;
    // The interval definitions come first, so that the ground is then read for the sections that
    // result from them.
    m_list.UpdateIntervalDefs();
    RereadGround(m_road);
    fill();
    m_road.DrawOs(false);
    m_road.RedrawQueuedPrecni();
}

using NamesByStation = std::vector<std::pair<double, std::string>>;

// Copies names and stations, so the result can still be compared after sections have been deleted.
// Automatic sections are included.
NamesByStation ListSections(const c_RuRdRoadObject& road) {
    NamesByStation sections;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        double stac = 0;
        section.GetStac(stac);
        sections.emplace_back(stac, section.GetName());
    }
    return sections;
}

// The vector must not be empty. Of three sections the text gets the number 3 and the names of the
// first and the third, in the order given by the caller.
std::string NameAll(const std::vector<const c_RuMnPrProfilDef*>& sections) {
    std::string what = NameWithStation(*sections.front());
    if (sections.size() > 1)
        what = FormatText(LoadRuviString(Text::SectionsFromTo), sections.size(), what,
                          NameWithStation(*sections.back()));
    // One section with listed measures is enough to have this added to the question.
    const auto hasTrack = [](const c_RuMnPrProfilDef* section) { return HasListedMeasures(*section); };
    return std::ranges::any_of(sections, hasTrack) ? FormatText(LoadRuviString(Text::WithListedTrack), what)
                                                   : what;
}

// Their markers and stake-out points, where the plan shows them.
void RedrawSectionsInPlan(c_RuRdRoadObject& road) {
    // Lives to the end of the function, so it spans both drawings.
    const LabelPlacesScope places;
    if (IsDrawn(road, DrawingGroup::SectionMarkers)) road.DrawOsPrecni();
    if (IsDrawn(road, DrawingGroup::StakeOut))
        road.DrawPrecniOpisi(road.GetNastavitve().GetPlanLayer(Setting::StakeOutLayer));
}

}  // namespace

// Returns false only when the user declines to delete the sections. Declining to delete the
// measured ground keeps the ground, but the sections go all the same. With no sections there is no
// first question, yet remove still runs.
bool DeleteSections(const std::vector<const c_RuMnPrProfilDef*>& sections,
                    const std::function<void()>& remove) {
    if (!sections.empty() && !MayDelete(NameAll(sections))) return false;
    // The ground must be found before remove runs, as the sections may not exist afterwards.
    const c_RuTrTockaIdArray ground = FindMeasuredGround(sections);
    const bool takesGround = !ground.empty() && RuviMessageBox(Text::AskDeleteGround, MessageButtons::YesNo,
                                                               MessageIcon::Question) == MessageAnswer::Yes;
    // Fetched while the first section can still be asked for its object. Null means that the
    // ground stays.
    c_RuMnDesignObject* const object =
        takesGround ? ToDesignObject(sections.front()->GetDesignObject()) : nullptr;
    remove();
    if (object) RemoveMeasuredGround(*object, ground);
    return true;
}

// A change of names or stations redraws the plan. The drawn sections follow after any change of
// the revision too, such as one where only the ground source is different.
void OpenDlgRdPrecniSeznam(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    const NamesByStation before = ListSections(road);
    const std::uint64_t revision = road.GetRevision();
    c_DlgRdPrecniSeznam(road).run();
    const bool hasOthers = ListSections(road) != before;
    if (hasOthers) RedrawSectionsInPlan(road);
    if (hasOthers || road.GetRevision() != revision) road.GetDrawnSections().Follow();
}

/*
 * Shows the ground points of a cross section in a grid and carries the user's changes into the
 * section and the terrain. Points go from the section into m_points and from there into the rows,
 * and are read back when the view changes or on OK. Only OK stores them, while resampling changes
 * the section at once. A sampled point that is edited gets a copy of the section's own in its
 * place, and RemoveGroundPoints() reverses that by bringing the calculated point back.
 */
#include "road/ui/lists/SectionGroundDialog.h"

#include "design/objects/DesignObject.h"
#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Format.h"
#include "platform/window/controls/EditGrid.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/ui/shared/ColumnTitles.h"
#include "road/ui/shared/Questions.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <QCheckBox>

namespace {

enum class SectionGroundText {
    NotOnAxis = 119,
    X = 4042,
    Y = 4043,
    Z = 4044,
    Description = 4052,
    Name = 4181,
    Offset = 4182,
    TerrainIsBack = 54163,
    TerrainChanged = 54164,
};
using Text = SectionGroundText;

// A point as the grid holds it, detached from the terrain, so that edits stay in the dialog until
// OK.
struct t_TockaData {
    c_RuTrTockaId id{};  // none for a point that isn't in the terrain yet
    AcGePoint3d point{};
    std::string name{};
    std::string opis{};
};

// False also for an id that the terrain doesn't have, so a true answer means that FindTocka()
// finds the point. TakeBackChange() relies on that.
bool IsCalculated(const c_RuTrTockaId& id) {
    const c_RuTrTocka* const point = GetZeminApp()->GetDatabase().FindTocka(id);
    return point && !point->IsUserPoint();
}

// Whether the point stands in the place of a calculated one since the user has changed that.
bool IsChanged(const c_RuMnPrProfilDef& section, const c_RuTrTockaId& id) {
    return std::ranges::count(section.GetAddedPoints(), id) > 0 && IsCalculated(id) &&
           GetZeminApp()->GetDatabase().IsOwn(id);
}

// Puts the terrain's own point back in its place: of those that were left out the nearest, since the change
// may have moved it. False when there is none.
bool TakeBackChange(c_RuMnPrProfilDef& section, const c_RuTrTockaId& changed) {
    // Measures in plan, so a point of which only the height was changed is at distance 0. Both ids
    // must be in the terrain, since the pointers aren't tested: the caller has checked `changed`,
    // and the filter below drops the others before they are measured.
    const auto wayFrom = [&](const c_RuTrTockaId& id) {
        const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
        return terrain.FindTocka(id)->point.plan().distanceTo(terrain.FindTocka(changed)->point.plan());
    };
    // A section that takes nothing from the model gets its point back as an added one, which looks like
    // another change.
    constexpr double SamePlace = 0.001;
    const bool isSampled = !section.HasFlags(PrProfilDefFlag::TerrainFromPoints);
    c_RuTrTockaIdArray leftOut = section.GetRemovedPoints(), added = section.GetAddedPoints();
    // IsCalculated() has to be asked first, as it guards wayFrom(). In a section that isn't
    // sampled, a point 0.0005 away stays a candidate and one 0.02 away doesn't; in a sampled one
    // any distance will do.
    std::erase_if(leftOut, [&](const c_RuTrTockaId& id) {
        return !IsCalculated(id) || (!isSampled && wayFrom(id) > SamePlace);
    });
    const auto own = std::ranges::min_element(leftOut, {}, wayFrom);
    const bool isThere = own != leftOut.end();
    // The changed point goes even when there is nothing to put in its place.
    std::erase(added, changed);
    if (isThere) section.AddTerrainPoint(*own);
    // A sampled section is sampled again below, so its point isn't listed as an added one. The
    // other kind isn't sampled here and has to list it.
    if (isThere && !isSampled) added.push_back(*own);
    section.SetTerrainPoints(added);
    if (isSampled) section.GetSeznam()->SampleTerrain(&section);
    return isThere;
}

std::string Metres(double value) {
    return FormatText("%.3lf", value);
}

// Whether storing the point changes the survey, and with it the ground of other sections.
bool ChangesTerrain(const t_TockaData& data) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const c_RuTrTocka* const point = terrain.FindTocka(data.id);
    // A new point counts, and so does a moved one that is neither sampled nor the section's own. A
    // change of name or description alone doesn't.
    return !point || (point->point != data.point && !terrain.IsSampled(data.id) && !terrain.IsOwn(data.id));
}

// Each row keeps the point that it was filled from, so that what the user leaves alone isn't rounded.
class c_DlgRdPrProfil : public Dialog {
public:
    explicit c_DlgRdPrProfil(c_RuMnPrProfilDef& section);

private:
    // The numbers follow the name: offset and height, or x, y and z. The description comes last.
    enum Column { NumberColumn, NameColumn, FirstValue, SecondValue, ThirdValue };

    // By offset the height is column 3 and the description column 4; by coordinates they are 4 and
    // 5. Both depend on m_byOffset, which must match the columns that the grid has at that moment.
    int heightColumn() const { return m_byOffset ? SecondValue : ThirdValue; }
    int descriptionColumn() const { return heightColumn() + 1; }
    // An offset is measured from the section's place on the axis, so without a valid place only
    // the coordinates can be shown.
    bool hasView() const { return !m_byOffset || m_place.IsValid(); }
    void load();
    void setColumns();
    void fill();
    std::optional<t_TockaData> readRow(int row) const;
    void readRows();
    void storeSource();
    void resample();
    c_RuTrTockaId store(const t_TockaData& data) const;
    void storePoints();
    bool apply() override;

    c_RuMnPrProfilDef& m_section;
    const c_RuMnAlgnPosDefinition& m_place = m_section.GetPosition();
    EditGrid& m_rows = place<EditGrid>("rows");
    std::vector<t_TockaData> m_points;
    // What storePoints() compares with, to find the points that were added or removed.
    c_RuTrRefListaTock m_ground;  // the points that the section had
    bool m_byOffset = true;
};

c_DlgRdPrProfil::c_DlgRdPrProfil(c_RuMnPrProfilDef& section) : Dialog(2061), m_section(section) {
    setText("name", section.GetName());
    setChecked("model", !section.HasFlags(PrProfilDefFlag::TerrainFromPoints));
    setChecked("surface", section.HasFlags(PrProfilDefFlag::TerrainFromSurface));
    setChecked("points", section.HasFlags(PrProfilDefFlag::TerrainFromNearPoints));
    BindGroundSources(*this);
    setChecked("byOffset", true);
    load();
    fill();

    m_rows.onEdit([this](int, int column, const std::string& text) {
        return column == NameColumn || column == descriptionColumn() || ParseReal(text);
    });
    // The order matters: the rows have to be read while m_byOffset still describes them, or
    // offsets would be taken for coordinates.
    onChange({"byOffset", "byCoordinates"}, [this] {
        readRows();
        m_byOffset = isChecked("byOffset");
        fill();
    });
    // The new row carries no point, by which readRow() tells it from a filled one.
    onClick("new", [this] { m_rows.editCell(m_rows.addRow({}), FirstValue); });
    m_rows.onDeleteKey([this] { m_rows.removeSelectedRows(); });
    onClick("delete", [this] { m_rows.removeSelectedRows(); });
    onClick("resample", [this] { resample(); });
}

void c_DlgRdPrProfil::load() {
    m_points.clear();
    const c_RuTrTockeOnCurve& ground = m_section.GetTerrainPoints();
    m_ground = ground;
    for (int i = 0; i < ground.GetCount(); ++i)
        if (const c_RuTrTocka* point = ground.GetTocka(i))
            m_points.push_back({point->id, point->point, point->name, point->opis});
}

void c_DlgRdPrProfil::setColumns() {
    const auto numbers = [](auto title) { return ListColumn{LoadRuviString(title), 80, Qt::AlignRight}; };
    std::vector<ListColumn> columns{{LoadRuviString(ColumnText::RowNumber), 30, Qt::AlignRight},
                                    {LoadRuviString(Text::Name)}};
    if (m_byOffset)
        columns.insert(columns.end(), {numbers(Text::Offset), numbers(ColumnText::Height)});
    else
        columns.insert(columns.end(), {numbers(Text::X), numbers(Text::Y), numbers(Text::Z)});
    columns.push_back({LoadRuviString(Text::Description)});
    m_rows.setColumns(hasView() ? columns : std::vector<ListColumn>());
}

void c_DlgRdPrProfil::fill() {
    m_rows.setRowCount(0);
    setColumns();
    // With no columns there is no cell to type a new point into.
    enable({"new"}, hasView());
    if (!hasView()) return;
    for (const t_TockaData& data : m_points) {
        const AcGePoint3d& point = data.point;
        std::vector<std::string> cells{std::to_string(m_rows.rowCount() + 1), data.name};
        if (m_byOffset)
            cells.push_back(
                Metres(CalcPrecniOffset(m_place.GetPoint(), m_place.GetAngle(), point.plan(), false)));
        else
            cells.insert(cells.end(), {Metres(point.x), Metres(point.y)});
        cells.insert(cells.end(), {Metres(point.z), data.opis});
        // Stored as an optional because readRow() asks for that type.
        m_rows.addRow(cells, std::optional(data));
    }
}

// None for a new row that lacks a number.
std::optional<t_TockaData> c_DlgRdPrProfil::readRow(int row) const {
    const auto filledFrom = m_rows.rowData<std::optional<t_TockaData>>(row);
    t_TockaData data = filledFrom.value_or(t_TockaData());
    data.name = m_rows.text(row, NameColumn);
    data.opis = m_rows.text(row, descriptionColumn());
    for (int column = FirstValue; column <= heightColumn(); ++column) {
        // A height of 12.34567 is shown as 12.346. As long as the cell isn't modified, the point
        // keeps 12.34567, and store() can see by plain comparison that nothing has changed.
        if (filledFrom && !m_rows.isModified(row, column)) continue;
        const std::optional<double> value = ParseReal(m_rows.text(row, column));
        if (!value) return std::nullopt;
        if (column == heightColumn()) {
            data.point.z = *value;
        } else if (m_byOffset) {
            // A new offset sets x and y together, on the line of the section. The height is
            // carried over here and read in the last round of the loop.
            data.point =
                c_Point25d(PointBeside(m_place.GetPoint(), m_place.GetAngle(), *value), data.point.z);
        } else {
            (column == FirstValue ? data.point.x : data.point.y) = *value;
        }
    }
    return data;
}

void c_DlgRdPrProfil::readRows() {
    // Without a view the grid is empty, and reading it would throw away the points that m_points
    // still holds.
    if (!hasView()) return;
    m_points.clear();
    for (int row = 0; row < m_rows.rowCount(); ++row)
        if (const auto data = readRow(row)) m_points.push_back(*data);
}

// The two kinds of source are stored only while `model` is on, so switching it off leaves the
// section's earlier choice in its flags. The object is marked as changed only when the flags
// really differ.
void c_DlgRdPrProfil::storeSource() {
    const std::uint32_t before = m_section.GetFlags();
    m_section.SetTerrainFromPoints(!isChecked("model"));
    if (isChecked("model")) {
        m_section.SetTerrainFromSurface(isChecked("surface"));
        m_section.SetTerrainFromNearPoints(isChecked("points"));
    }
    if (m_section.GetFlags() != before) m_section.GetDesignObject()->MarkChanged();
}

// Samples from the model even when `model` is off: storeSource() sets the flag from the box, and
// the next line clears it. On OK the box decides again. Edits in the rows that weren't stored are
// replaced by the sampled points.
void c_DlgRdPrProfil::resample() {
    storeSource();
    m_section.SetTerrainFromPoints(false);
    m_section.GetSeznam()->SampleTerrain(&m_section);
    load();
    fill();
}

// A sampled point that the user changes becomes the section's own, or the next sampling would take it back.
c_RuTrTockaId c_DlgRdPrProfil::store(const t_TockaData& data) const {
    c_ZeminApp& terrain = *GetZeminApp();
    c_RuTrDatabase& database = terrain.GetDatabase();
    const c_RuTrTocka* const point = database.FindTocka(data.id);
    if (!point)
        return terrain.AddManualTocka(m_section.GetDesignObject()->GetDefaultPovrsinaId(), data.point,
                                      data.name, data.opis);
    if (point->point == data.point && point->name == data.name && point->opis == data.opis) return data.id;

    terrain.SetModified(true);
    if (database.IsSampled(data.id) || database.IsOwn(data.id)) {
        const c_RuTrTockaId own = database.AddOwnTocka(*point);
        database.CorrectTocka(own, data.point, data.name, data.opis);
        return own;
    }
    database.CorrectTocka(data.id, data.point, data.name, data.opis);
    return data.id;
}

// Compares the ground before and after. If it was 1, 2, 3 and the user edits the sampled point 2,
// which becomes 7, and deletes 3, then `kept` is 1, 7, `added` is 7 and `removed` is 2, 3.
void c_DlgRdPrProfil::storePoints() {
    c_RuTrRefListaTock kept;
    int changedInTerrain = 0;
    for (const t_TockaData& data : m_points) {
        // Asked before store(), which would already have made the terrain equal to the data.
        changedInTerrain += ChangesTerrain(data);
        const c_RuTrTockaId id = store(data);
        // One that was changed before only passes its place on.
        if (id && id != data.id && IsChanged(m_section, data.id)) {
            // The old id also leaves m_ground. Otherwise it would count as removed, and
            // RemoveGroundPoints() would bring back the calculated point beside the new one.
            m_section.ReplaceTerrainPoints({{data.id, id}});
            m_ground.Remove(data.id);
        }
        kept.Insert(id, -1, true);
    }

    c_RuTrTockaIdArray added = kept.GetIdArray(), removed = m_ground.GetIdArray();
    std::erase_if(added, [&](const c_RuTrTockaId& id) { return m_ground.Contains(id); });
    std::erase_if(removed, [&](const c_RuTrTockaId& id) { return kept.Contains(id); });
    RemoveGroundPoints(m_section, removed);
    m_section.AddTerrainPoints(added);
    // Points that were only moved have other offsets now.
    m_section.RecalcTerrainPoints();
    if (changedInTerrain > 0) acutPrintf(LoadRuviString(Text::TerrainChanged), changedInTerrain);
}

// Off the axis the points aren't stored and the user is told so, but the choice of sources is, and
// the dialog still closes.
bool c_DlgRdPrProfil::apply() {
    readRows();
    if (m_place.IsValid())
        storePoints();
    else
        RuviMessageBox(Text::NotOnAxis);
    // Last, since a section that takes nothing from the model keeps the points that it has by then.
    storeSource();
    return true;
}

}  // namespace

void BindGroundSources(Form& form) {
    form.enableWhile("model", {"surface", "points"});
    const auto isOn = [&form](const char* source) {
        return form.control<QCheckBox>(source)->checkState() == Qt::Checked;
    };
    // Switching the other box on can't start a loop, since the rule does nothing for a box that is
    // on.
    const auto keepOne = [&form, isOn](const char* changed, const char* other) {
        if (!form.isChecked(changed) && !isOn(other))
            form.control<QCheckBox>(other)->setCheckState(Qt::Checked);
    };
    form.onChange({"surface"}, [=] { keepOne("surface", "points"); });
    form.onChange({"points"}, [=] { keepOne("points", "surface"); });
    // If `model` is switched on while both others are off, `surface` comes on.
    form.onChange({"model"}, [=, &form] {
        if (form.isChecked("model")) keepOne("points", "surface");
    });
}

// Changed points are handled one by one and taken out of the list, even when no calculated point
// was found for them, as TakeBackChange() has already dropped them from the section. Only the rest
// goes to RemoveTerrainPoints(). However many points come back, the user is told once.
void RemoveGroundPoints(c_RuMnPrProfilDef& section, c_RuTrTockaIdArray points) {
    bool isBack = false;
    std::erase_if(points, [&](const c_RuTrTockaId& id) {
        if (!IsChanged(section, id)) return false;
        if (TakeBackChange(section, id)) isBack = true;
        return true;
    });
    section.RemoveTerrainPoints(std::move(points));
    if (isBack) Tell(Text::TerrainIsBack);
}

bool EditSectionGround(c_RuMnPrProfilDef& section) {
    const c_Ruvi_ResourceOverride resources;
    return c_DlgRdPrProfil(section).run() == QDialog::Accepted;
}

/*
 * Asks in a wizard how a file of cross sections is laid out, then imports it. After the file's
 * name the way forks: coordinates need one page of columns, while a field book goes through pages
 * for its header, its points and the axis point, and ends with two lists of columns. The pages
 * write into members of the wizard, and the last one derives its columns from the form filled in
 * before. At the end apply() calls the import that belongs to the chosen kind.
 */
#include "road/ui/import/SectionImportWizard.h"

#include "model/application/DesignResources.h"
#include "platform/editor/view/View.h"
#include "platform/os/Text.h"
#include "platform/window/dialogs/Wizard.h"
#include "road/RoadObject.h"
#include "road/import/TextImport.h"
#include "road/ui/import/ImportPages.h"

namespace {

enum class SectionImportText { Caption = 4040 };

using enum DataType;

// The form decides which columns a header line starts with. A plan point with staff readings gives
// Name, X, Y, ReferenceLevelReading, Z; sections known by name, without staff readings, give just
// Name, Z.
c_DataDescArray HeaderColumns(const FieldBookForm& form) {
    c_DataDescArray columns{Name};
    if (form.header == FieldBookForm::Header::PlanPoint) columns.insert(columns.end(), {X, Y});
    if (form.header == FieldBookForm::Header::Station) columns.push_back(Station);
    if (form.heights == FieldBookForm::Heights::StaffReading) columns.push_back(ReferenceLevelReading);
    columns.push_back(Z);
    return columns;
}

c_DataDescArray PointColumns(const FieldBookForm& form) {
    // In the order of the form's choices.
    const c_DataDescArray places[] = {{X, Y}, {OffsetFromAxis}, {OffsetFromPrevious}};
    // The form's values serve as indexes into both arrays, so entries must keep the order of their
    // enums. Offsets of value 0 with heights of value 3 give X, Y, LevelReading, Name.
    constexpr DataType Heights[] = {Z, HeightAboveAxis, HeightAbovePrevious, LevelReading};
    c_DataDescArray columns = places[int(form.offsets)];
    columns.insert(columns.end(), {Heights[int(form.heights)], Name});
    return columns;
}

void OfferWithDescription(ColumnOrderList& list, const c_DataDescArray& columns) {
    c_DataDescArray pool = columns;
    // The description can be chosen, but no column holds it at first.
    pool.push_back(Description);
    list.offer(columns, pool);
}

struct FieldBookColumnsPage : DialogPage {
    explicit FieldBookColumnsPage(FieldBookForm& bookForm) : DialogPage(2060), form(bookForm) {
        bindText("marker", form.marker).notEmpty().refuseWith("");
    }

    // The columns are worked out at each entry, because the user may have gone back and changed
    // the form. If he didn't, the pool is the same and his arrangement stays.
    void enter(bool) override {
        OfferWithDescription(header, HeaderColumns(form));
        OfferWithDescription(points, PointColumns(form));
    }

    // The wizard's own form and not a copy, so that choices made on the earlier pages show here.
    FieldBookForm& form;
    ColumnOrderList& header = place<ColumnOrderList>("header");
    ColumnOrderList& points = place<ColumnOrderList>("points");
};

class c_DlgRdWizard_ImportPr_Sheet : public Wizard {
public:
    c_DlgRdWizard_ImportPr_Sheet(c_RuRdRoadObject& road, bool sectionsAreNamed);

private:
    // In the order of the addPage calls in the constructor, which gives the pages their indexes. A
    // page added or moved there must be added or moved here too.
    enum Page { KindPage, FilePage, ColumnsPage, HeaderPage, PointsPage, AxisPointPage, BookColumnsPage };

    int pageAfter(int index) const override;
    int pageBefore(int index) const override;
    bool apply() override;
    int readFile();

    c_RuRdRoadObject& m_road;
    bool m_isFieldBook;
    std::string m_path;
    FieldBookForm m_form;
    ColumnOrderList* m_columns = nullptr;
    FieldBookColumnsPage* m_bookColumns = nullptr;
};

c_DlgRdWizard_ImportPr_Sheet::c_DlgRdWizard_ImportPr_Sheet(c_RuRdRoadObject& road, bool sectionsAreNamed)
    : Wizard(LoadRuviString(SectionImportText::Caption)), m_road(road), m_isFieldBook(sectionsAreNamed) {
    // Set before the pages are built, since the radios bind to the form.
    if (sectionsAreNamed) m_form.header = FieldBookForm::Header::Name;

    addPage<DialogPage>(2056).bindRadios({"coordinates", "fieldBook"}, m_isFieldBook);
    addPage<ImportFilePage>(2057, m_path);
    m_columns = &addPage<DialogPage>(2058).place<ColumnOrderList>("columns");
    const c_DataDescArray pointColumns{Name, X, Y, Z, Description};
    m_columns->offer(pointColumns, pointColumns);

    addPage<DialogPage>(2091).bindRadios({"byPoint", "byStation", "byName"}, m_form.header);
    DialogPage& points = addPage<DialogPage>(2059);
    points.bindRadios({"planPoint", "fromAxis", "fromPrevious"}, m_form.offsets);
    points.bindRadios({"absolute", "aboveAxis", "abovePrevious", "staff"}, m_form.heights);
    addPage<DialogPage>(2069).bindRadios({"unused", "fromSurface", "intoProfile"}, m_form.axisPoint);
    m_bookColumns = &addPage<FieldBookColumnsPage>(m_form);

    // The kind is settled already, so its page is passed over and m_isFieldBook stays true.
    if (sectionsAreNamed) setFirstPage(FilePage);
}

int c_DlgRdWizard_ImportPr_Sheet::pageAfter(int index) const {
    if (index == FilePage && m_isFieldBook) return HeaderPage;
    // The pages behind ColumnsPage belong to the field book, so the way for coordinates has to end
    // here.
    return index == ColumnsPage ? NoPage : Wizard::pageAfter(index);
}

int c_DlgRdWizard_ImportPr_Sheet::pageBefore(int index) const {
    if (index == HeaderPage) return KindPage;
    return index == BookColumnsPage ? PointsPage : Wizard::pageBefore(index);
}

bool c_DlgRdWizard_ImportPr_Sheet::apply() {
    // A failed import is shown to the user and makes this false.
    return CheckImport(readFile(), m_path);
}

int c_DlgRdWizard_ImportPr_Sheet::readFile() {
    const WaitCursor waiting;
    if (!m_isFieldBook) return ImportPrecniXYZ(m_road, m_path, m_columns->columns());
    // The marker is cut to one character in a copy, so "##" is searched for as "#" while the form
    // keeps what was typed.
    FieldBookForm form = m_form;
    form.marker = FirstCharacters(form.marker, 1);
    return ImportPrecniSkupine(m_road, m_path, form, m_bookColumns->header.columns(),
                               m_bookColumns->points.columns());
}

}  // namespace

void ImportSections(c_RuRdRoadObject& road) {
    // Declared first, so it lasts until the wizard is gone.
    const c_Ruvi_ResourceOverride resources;
    c_DlgRdWizard_ImportPr_Sheet(road, false).run();
}

void ImportGroundOfNamedSections(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_DlgRdWizard_ImportPr_Sheet(road, true).run();
}

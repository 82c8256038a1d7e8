/*
 * Imports a terrain line from a text file through three pages: how its points are placed, the
 * file, and the order of its columns. The first answer is a flag that the column page reads by
 * reference and that apply() uses again to pick the import, so columns and import match.
 */
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "platform/window/dialogs/Wizard.h"
#include "road/RoadObject.h"
#include "road/import/TextImport.h"
#include "road/ui/import/ImportPages.h"
#include "road/ui/lists/ListDialogs.h"

namespace {

enum class TerrainLineImportText { Caption = 4143, Imported = 4144 };

struct ColumnsPage : DialogPage {
    explicit ColumnsPage(const bool& isByStation) : DialogPage(2079), byStation(isByStation) {}

    // Runs at each entry. When the flag has changed, the pool differs and the list starts afresh;
    // otherwise the user's order stays.
    void enter(bool) override {
        using enum DataType;
        const c_DataDescArray types = byStation ? c_DataDescArray{Name, Station, TerrainHeight, Description}
                                                : c_DataDescArray{Name, X, Y, Z, Description};
        list.offer(types, types);
    }

    const bool& byStation;
    ColumnOrderList& list = place<ColumnOrderList>("columns");
};

class c_DlgRdWizard_ImpVpZemin_Sheet : public Wizard {
public:
    explicit c_DlgRdWizard_ImpVpZemin_Sheet(c_RuRdRoadObject& road)
        : Wizard(LoadRuviString(TerrainLineImportText::Caption)), m_road(road) {
        addPage<DialogPage>(2078).bindRadios({"coordinates", "byStation"}, m_byStation);
        addPage<ImportFilePage>(2080, m_path);
        m_columns = &addPage<ColumnsPage>(m_byStation).list;
    }

private:
    bool apply() override {
        // Both functions take the same arguments and return a count, or a negative failure.
        const int count =
            (m_byStation ? ImportVpZemin : ImportVpZemin2)(m_road, m_path, m_columns->columns());
        if (!CheckImport(count, m_path)) return false;
        // A count of 0 is no failure to CheckImport, so it is reported here, with the error icon,
        // and the wizard still finishes.
        RuviMessageBoxText(FormatText(LoadRuviString(TerrainLineImportText::Imported), count),
                           MessageButtons::Ok, count > 0 ? MessageIcon::None : MessageIcon::Error);
        return true;
    }

    c_RuRdRoadObject& m_road;
    bool m_byStation = false;
    std::string m_path;
    ColumnOrderList* m_columns = nullptr;
};

}  // namespace

void OpenDlgRdImpVpZemin(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_DlgRdWizard_ImpVpZemin_Sheet(road).run();
}

/*
 * Lists an object's additional axes and grade lines in a dialog where rows can be deleted, and
 * writes the result back when it is accepted. The dialog works on its own copy of the entries, to
 * which it adds a placeholder with an empty point for a line that has no entry; deleted entries
 * are kept aside. Only apply() changes the object: it removes lines that no entry needs any more,
 * then stores the entries that are left.
 */
#include "road/ui/shared/AdditionalCourseDialog.h"

#include "alignment/Alignment.h"
#include "model/application/DesignResources.h"
#include "platform/window/controls/ReportList.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/sections/LinesLeftBehind.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

#include <algorithm>

namespace {

enum class CourseText { Kind = 182, Axis = 183, GradeLine = 184, Name = 185, Point = 186, ElementType = 187 };

using Entry = c_RuMnDodatnaOsElementPoint;

class c_DlgDodatniPotek : public Dialog {
public:
    explicit c_DlgDodatniPotek(c_RuMnDesignObject& object)
        : Dialog(2089), m_object(object), m_entries(object.GetDodatnaOsElementPoints()) {
        addLinesWithoutEntry(object.GetDodatneOsi(), AdditionalLine::Axis);
        addLinesWithoutEntry(object.GetDodatneNivelete(), AdditionalLine::GradeLine);
        m_list.setColumns({{LoadRuviString(CourseText::Name), 120},
                           {LoadRuviString(CourseText::Kind), 120},
                           {LoadRuviString(CourseText::ElementType), 120},
                           {LoadRuviString(CourseText::Point), 120, Qt::AlignRight}});
        for (const Entry& entry : m_entries) m_list.addRow(textsOf(entry));
        onClick("delete", [this] { deleteFocused(); });
    }

    bool hasChanged() const { return !m_deleted.empty(); }

private:
    void addLinesWithoutEntry(const c_RuMnDesignObject::Alignments& lines, AdditionalLine kind) {
        for (const auto& line : lines) {
            // Kind and name are compared together, so an axis and a grade line of the same name
            // each get a row.
            const auto isOfLine = [&](const Entry& entry) {
                return entry.kind == kind && entry.name == line->GetName();
            };
            if (std::ranges::none_of(m_entries, isOfLine))
                m_entries.push_back({line->GetName(), kind, {}, ElementPointMode::User});
        }
    }

    std::vector<std::string> textsOf(const Entry& entry) const {
        const std::string kind =
            LoadRuviString(entry.kind == AdditionalLine::Axis ? CourseText::Axis : CourseText::GradeLine);
        // A placeholder has no point, so its last two cells stay blank.
        if (entry.point.IsEmpty()) return {entry.name, kind, "", ""};
        // An element type that the object's map doesn't have is shown as "?".
        const c_RuMnPrElemTip* type = m_object.GetPrElemTipMap().FindById(entry.point.elementType);
        return {entry.name, kind, type ? type->ShownName() : "?", std::to_string(entry.point.pointId)};
    }

    void deleteFocused() {
        const int row = m_list.focusedRow();
        if (row < 0) return;
        // The row number is also the index in m_entries, so the list and the vector must lose the
        // same row. The entry is copied before the erase because apply() still needs it.
        m_deleted.push_back(m_entries[row]);
        m_entries.erase(m_entries.begin() + row);
        m_list.removeRow(row);
    }

    bool apply() override {
        if (!hasChanged()) return true;
        c_RuRdRoadObject* const road = ToRoadObject(&m_object);
        // Made before lines are removed, since TellOfMoved() at the end depends on how things were
        // before. Null for an object that is no road.
        const auto edges = road ? std::make_unique<PlacesOfEdges>(*road) : nullptr;
        for (const Entry& entry : m_deleted) {
            // Another point may follow the same line.
            c_RuMnDodatnaOsElementPointList others;
            // m_entries has already lost the deleted rows. With two points on one axis and one of
            // them deleted, the other is found here and the axis stays.
            FindDodatnaOsElementPoints(others, m_entries, entry.name, entry.kind);
            if (!entry.OwnsItsLine() || !others.empty()) continue;
            if (entry.kind == AdditionalLine::Axis)
                m_object.RemoveDodatnaOs(entry.name);
            else
                m_object.RemoveDodatnaNiveleta(entry.name);
        }
        // Placeholders were made for the list alone and must not be stored in the object.
        std::erase_if(m_entries, [](const Entry& entry) { return entry.point.IsEmpty(); });
        *m_object.ChangeDodatnaOsElementPoints() = m_entries;
        // Those of lanes and widenings are part of them, and are there as long as they are.
        if (road) {
            road->EnsureRazsiritveOsi();
            road->UpdateDodatniPasOsi();
            edges->TellOfMoved();
        }
        return true;
    }

    c_RuMnDesignObject& m_object;
    c_RuMnDodatnaOsElementPointList m_entries;  // one for each row
    std::vector<Entry> m_deleted;
    ReportList& m_list = place<ReportList>("entries");
};

}  // namespace

bool ShowDlgDodatniPotek(c_RuMnDesignObject& object) {
    const c_Ruvi_ResourceOverride resources;
    c_DlgDodatniPotek dialog(object);
    return dialog.run() == QDialog::Accepted && dialog.hasChanged();
}

/*
 * Shows two dialogs on a road's traffic equipment: a list of signs and marks that can be copied as
 * text, and the settings for drawing them. The list is filled once, when the dialog is made, and
 * the road is just read. The settings are edited in a copy, which goes back to the road if the
 * dialog has stored its fields. Both opening functions set up the resource override before the
 * dialog, whose constructor already loads texts.
 */
#include "road/ui/traffic/TrafficDialogs.h"

#include "host/ui/ListControl.h"
#include "model/application/DesignResources.h"
#include "platform/database/tables/SymbolTables.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/ui/traffic/TrafficTexts.h"

namespace {

class c_DlgRuRdPrometnaPregled : public Dialog {
public:
    explicit c_DlgRuRdPrometnaPregled(const c_RuRdRoadObject& road) : Dialog(5001), m_road(road) {
        const std::string name = LoadRuviString(TrafficText::NameColumn);
        const std::string station = LoadRuviString(TrafficText::StationColumn);
        m_signs.setColumns(
            {{name, 100}, {LoadRuviString(TrafficText::PostColumn), 100}, {station, 80, Qt::AlignRight}});
        m_marks.setColumns({{name, 100}, {station, 100, Qt::AlignRight}});
        ListSigns();
        for (const auto& mark : road.GetPrometneOznake().GetTalneObelezbe())
            m_marks.addRow({ShownName(GetOznakaBlockName(*mark)), StationOf(mark->GetPosition())});
        onClick("copy", [this] { Copy(); });
    }

private:
    std::string StationOf(const c_RuMnAlgnPosDefinition& position) const {
        return FormatTrafficStation(m_road, position, "%.3lf");
    }

    // Posts are numbered from 1 in the order of the road's list, and the signs of one post share
    // its label and station. The second post, 2.5 high, gets the label text followed by "2[2.50]".
    // A post without signs uses up a number but adds no row.
    void ListSigns() {
        int number = 0;
        for (const auto& post : m_road.GetPrometneOznake().GetStebri()) {
            const std::string label = FormatText("%s%d[%.2lf]", LoadRuviString(TrafficText::PostLabel),
                                                 ++number, post->GetTotalHeight());
            for (const auto& sign : post->GetOznake())
                m_signs.addRow({ShownName(GetOznakaBlockName(*sign)), label, StationOf(post->GetPosition())});
        }
    }

    // Both tables go into one text, and the clipboard is set once at the end, so the marks don't
    // replace the signs.
    void Copy() const {
        std::string tables;
        m_signs.WriteTabText(tables, true, true);
        tables += "\n\r" + ShownName("Talne") + "\n\r";
        m_marks.WriteTabText(tables, true, true);
        GetClipboard().SetText(tables);
    }

    // The road must outlive the dialog, which refers to it and keeps no copy.
    const c_RuRdRoadObject& m_road;
    // The lists are placed while the members are initialised, so they exist before the
    // constructor's body fills them.
    c_ListCtrlEx& m_signs = place<c_ListCtrlEx>("signs");
    c_ListCtrlEx& m_marks = place<c_ListCtrlEx>("marks");
};

class c_DlgRuRdPrometneNastavitve : public Dialog {
public:
    // The fields are bound to the caller's style itself, which must therefore outlive the dialog.
    explicit c_DlgRuRdPrometneNastavitve(TrafficStyle& style) : Dialog(5002) {
        bindText("layer", style.layer);
        Bind("scale", style.blockScale, "%.2lf", TrafficText::BadScale);
        Bind("stationHeight", InMillimetres(style.stationTextHeight), "%.0lf", TrafficText::BadStationHeight);
        Bind("nameHeight", InMillimetres(style.nameTextHeight), "%.0lf", TrafficText::BadNameHeight);
    }

private:
    // The style keeps metres and the field shows millimetres: 0.35 appears as 350, and 400 typed
    // in is kept as 0.4.
    static BoundValue<double> InMillimetres(double& metres) {
        return {[&metres] { return metres * 1000; }, [&metres](double value) { metres = value / 1000; }};
    }

    void Bind(const char* name, BoundValue<double> value, const char* format, TrafficText refusal) {
        bindNumber(name, std::move(value), format).emptyIsZero().refuseWith(LoadRuviString(refusal));
    }

    bool check() override {
        // A layer is a record of a symbol table, so its name has to pass as the name of one.
        return IsNameOfRecord(text("layer")) || refuse("layer", LoadRuviString(TrafficText::BadLayer));
    }
};

}  // namespace

void OpenDlgPrometnaPregled(const c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_DlgRuRdPrometnaPregled(road).run();
}

void OpenDlgPrometneNastavitve(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_RuRdPrometneNastavitve style = road.GetPrometneOznake().GetNastavitve();
    c_DlgRuRdPrometneNastavitve dialog(style);
    dialog.run();
    if (dialog.hasStored()) road.ChangePrometneOznake()->GetNastavitve() = style;
}

/*
 * Lets the user list, add, copy, edit and delete the labels along an object's axis. The list
 * dialog works on its own copy of the labels, and each edit opens a two-page sheet on a further
 * copy of one label, which comes back into the list when the sheet is accepted. The object gets
 * the labels only when the list itself is accepted, all at once. Cancelling a sheet therefore
 * loses one label's edits, and cancelling the list loses all of them.
 */
#include "alignment/Alignment.h"
#include "alignment/route/BlockObject.h"
#include "alignment/route/StationFormat.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/window/controls/ReportList.h"
#include "platform/window/dialogs/PropertySheet.h"
#include "road/RoadObject.h"
#include "road/ui/lists/ListDialogs.h"
#include "road/ui/shared/BlockDialog.h"
#include "road/ui/shared/ColumnTitles.h"
#include "road/ui/shared/Questions.h"

namespace {

enum class AxisLabelText { Place = 50513 };

// A label's texts and its place.
class c_DlgMnOtherObjectMain : public DialogPage {
public:
    c_DlgMnOtherObjectMain(const c_RuMnDesignObject& object, c_RuMnBlockObject& label);

private:
    // Without a point the coordinate fields keep what they hold, so a station for which the axis
    // gives no point still shows its number.
    void showPlace(std::optional<double> stac, const std::optional<c_Point2d>& point);
    // Needs a number in both fields, since it dereferences them unchecked. check() tests them
    // first, and apply() counts on check() having passed.
    c_Point2d enteredPoint() { return {*number("x").value(), *number("y").value()}; }
    void pick();
    bool check() override;
    bool apply() override;

    const c_RuMnAlignment& m_axis;
    // The copy that EditLabel() holds, shared with the other page, so both pages write to the same
    // label.
    c_RuMnBlockObject& m_label;
};

c_DlgMnOtherObjectMain::c_DlgMnOtherObjectMain(const c_RuMnDesignObject& object, c_RuMnBlockObject& label)
    : DialogPage(2040), m_axis(object.GetOs()), m_label(label) {
    bindText("name", {[&label] { return label.GetName(); },
                      [&label](const std::string& text) { label.SetName(text); }});
    bindText("description", {[&label] { return label.GetOpis(); },
                             [&label](const std::string& text) { label.SetOpis(text); }});
    addNumber("station", StationFormat(object)).notNegative();
    addNumber("x", "%.8lf");
    addNumber("y", "%.8lf");
    if (double stac = 0; label.GetStac(stac)) {
        c_Point2d point;
        showPlace(stac, m_axis.GetPointAtStac(stac, point) ? std::optional(point) : std::nullopt);
    }

    // Any kind of position but the nearest to a point counts as given by station, so one of the
    // two choices is on from the start.
    setChecked(label.GetPosition().GetKind() == PositionKind::NearestToPoint ? "byPoint" : "byStation", true);
    setChecked("keepStation", label.IsDefinedByStac());
    enableWhile("byStation", {"station", "keepStation"});
    enableWhile("byPoint", {"x", "y", "pick"});
    onClick("pick", [this] { pick(); });
}

void c_DlgMnOtherObjectMain::showPlace(std::optional<double> stac, const std::optional<c_Point2d>& point) {
    number("station").setValue(stac);
    if (!point) return;
    number("x").setValue(point->x);
    number("y").setValue(point->y);
}

// Fills the fields of both modes from one picked point, so the user can still switch between them.
// The coordinates are those of the point itself, not of its foot on the axis.
void c_DlgMnOtherObjectMain::pick() {
    const PickingInDrawing picking;
    const auto picked = AskPoint({AxisLabelText::Place});
    if (picked) showPlace(m_axis.GetStacBeside(picked.value), picked.value);
}

// Tests the fields of the chosen mode alone, so a bad number in the other one doesn't block OK. A
// point must also have a station beside it on the axis, or it is refused at x.
bool c_DlgMnOtherObjectMain::check() {
    if (isChecked("byStation")) return number("station").valueOrRefuse().has_value();
    if (!number("x").valueOrRefuse() || !number("y").valueOrRefuse()) return false;
    return m_axis.GetStacBeside(enteredPoint()) || refuse("x");
}

// The boxes choose one of three definitions: the point, a station that is kept, or a station that
// follows its point. The constructor reads the second back through IsDefinedByStac().
bool c_DlgMnOtherObjectMain::apply() {
    if (isChecked("byPoint"))
        m_label.SetDefPoint(enteredPoint());
    else if (isChecked("keepStation"))
        m_label.SetDefStac(*number("station").value());
    else
        m_label.SetDefStacFollowPoint(*number("station").value());
    // Has to follow the definition set above, because the position is worked out from that.
    m_axis.CalcPosition(m_label.GetPosition());
    return true;
}

class c_DlgMnOtherObjectBlock : public DialogPage {
public:
    explicit c_DlgMnOtherObjectBlock(c_RuMnBlockObject& label) : DialogPage(2041) {
        c_RuMnBlockObject::GetAttributeTypes(m_types);
        onClick("plan", [this, &label] { ShowDlgBlockDef(label.GetBlockOs(), m_types); });
        onClick("profile", [this, &label] { ShowDlgBlockDef(label.GetBlockVp(), m_types); });
    }

private:
    // A member, not a local of the constructor, because the click handlers use it long after that
    // has returned.
    c_DataDescArray m_types;
};

// The label as the user has changed it; none after Cancel.
std::optional<c_RuMnBlockObject> EditLabel(const c_RuMnDesignObject& object, c_RuMnBlockObject label) {
    PropertySheet sheet(4999);
    // The pages keep references to `label`. As a parameter taken by value it outlives the sheet,
    // and the caller's label stays as it was.
    sheet.addPage<c_DlgMnOtherObjectMain>(object, label);
    sheet.addPage<c_DlgMnOtherObjectBlock>(label);
    return sheet.run() == QDialog::Accepted ? std::optional(label) : std::nullopt;
}

// The labels along an object's axis. It works on a copy of them, which OK stores.
class c_DlgMnOtherObjects : public Dialog {
public:
    explicit c_DlgMnOtherObjects(c_RuMnDesignObject& object);

private:
    // Rebuilds the rows in the order of m_labels, so that a row's number is also the label's
    // index. Whatever changes m_labels must call this before a row is used again.
    void fill();
    void add(const c_RuMnBlockObject& draft);
    // The action gets the index of the selected label, and isn't run without one.
    std::function<void()> withSelected(std::function<void(int)> action);
    bool apply() override;

    c_RuMnDesignObject& m_object;
    // Initialised from m_object, which therefore has to stay declared before it.
    c_RuMnBlockObjectsList m_labels = m_object.GetBlockObjects();
    ReportList& m_rows = place<ReportList>("rows");
};

c_DlgMnOtherObjects::c_DlgMnOtherObjects(c_RuMnDesignObject& object) : Dialog(2039), m_object(object) {
    m_rows.setColumns({{LoadRuviString(ColumnText::Station), 120, Qt::AlignRight},
                       {LoadRuviString(ColumnText::Name), 100},
                       {LoadRuviString(ColumnText::Description), 100}});
    fill();

    const auto edit = withSelected([this](int index) {
        if (const auto label = EditLabel(m_object, m_labels[index])) m_labels[index] = *label;
        fill();
    });
    m_rows.onDoubleClick(edit);
    onClick("edit", edit);
    onClick("new", [this] { add({&m_object.GetOs(), 0, "", ""}); });
    onClick("copy", withSelected([this](int index) { add(m_labels[index]); }));
    onClick("delete", withSelected([this](int index) {
                m_labels.erase(m_labels.begin() + index);
                fill();
            }));
}

void c_DlgMnOtherObjects::fill() {
    m_rows.refill([this] {
        for (const c_RuMnBlockObject& label : m_labels) {
            double stac = 0;
            m_rows.addRow({label.GetStac(stac) ? m_object.GetUnits().FormatStacValue(stac) : "---",
                           label.GetName(), label.GetOpis()});
        }
    });
}

// The draft may be an element of m_labels, as it is for "copy". EditLabel() takes a copy of it,
// and the draft isn't read again, so push_back() may move the elements.
void c_DlgMnOtherObjects::add(const c_RuMnBlockObject& draft) {
    const auto label = EditLabel(m_object, draft);
    if (!label) return;
    m_labels.push_back(*label);
    fill();
    // The new label was put last, so with three labels before, it is row 3.
    m_rows.selectRow(m_rows.rowCount() - 1);
}

// The selection is read when the returned function runs, not when it is made. The action is
// captured by value, since the argument is gone by then.
std::function<void()> c_DlgMnOtherObjects::withSelected(std::function<void(int)> action) {
    return [this, action] {
        if (m_rows.selectedRow() >= 0) action(m_rows.selectedRow());
    };
}

bool c_DlgMnOtherObjects::apply() {
    m_object.SetBlockObjects(m_labels);
    return true;
}

}  // namespace

void OpenDlgMnOtherObjects(c_RuRdRoadObject& road) {
    // Stands before the dialog, which loads its column titles while it is built, and lasts until
    // run() returns.
    const c_Ruvi_ResourceOverride resources;
    c_DlgMnOtherObjects(road).run();
}

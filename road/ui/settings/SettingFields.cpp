/*
 * Makes bound values out of single settings, and checks number fields when the user leaves them.
 * Each bound value is a pair of functions that read and write the settings object at the time of
 * the call, so controls that share a settings object see each other's stored values.
 */
#include "road/ui/settings/SettingFields.h"

#include "model/settings/DesignSettings.h"
#include "platform/window/dialogs/Form.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QFocusEvent>

namespace {

// Belongs to the field's control, which deletes it. The NumberField has to live as long as that
// control.
class LeavingCheck : public QObject {
public:
    explicit LeavingCheck(NumberField& field) : QObject(&field.control()), m_field(field) {}

private:
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() != QEvent::FocusOut) return false;
        // The message takes the focus too, but for another reason.
        const Qt::FocusReason reason = static_cast<QFocusEvent*>(event)->reason();
        // Only Tab, Shift+Tab and the mouse count as leaving; a switch to another window does not.
        // The check is put off, so that no message opens in the middle of the focus change.
        if (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason ||
            reason == Qt::MouseFocusReason)
            RunHandlerLater(m_field.control(), [this] { check(); });
        // The control still gets the event.
        return false;
    }

    // By now the focus is at its new place. A button of the dialog's button box means that the
    // dialog is closing, so nothing is refused here. The same goes for a control that is hidden by
    // now, as on a page that was turned.
    void check() const {
        const QWidget* next = QApplication::focusWidget();
        const bool isClosing = next && qobject_cast<QDialogButtonBox*>(next->parentWidget());
        if (!isClosing && m_field.control().isVisible()) m_field.valueOrRefuse();
    }

    NumberField& m_field;
};

}  // namespace

// `settings` is held by reference and must outlive the control; key and `missing` are copied.
BoundValue<double> RealSetting(c_RuMnDesignNastavitve& settings, Setting key, double missing) {
    return {[=, &settings] { return settings.HasKey(key) ? settings.GetDouble(key) : missing; },
            [=, &settings](double value) { settings.SetDouble(key, value); }};
}

BoundValue<int> IntegerSetting(c_RuMnDesignNastavitve& settings, Setting key, int missing) {
    return {[=, &settings] { return settings.HasKey(key) ? settings.GetInt(key) : missing; },
            [=, &settings](int value) { settings.SetInt(key, value); }};
}

// Stored as the integer 1 or 0.
BoundValue<bool> SwitchSetting(c_RuMnDesignNastavitve& settings, Setting key) {
    return {[=, &settings] { return settings.IsOn(key); },
            [=, &settings](bool on) { settings.SetInt(key, on); }};
}

BoundValue<std::string> TextSetting(c_RuMnDesignNastavitve& settings, Setting key) {
    return {[=, &settings] { return settings.GetString(key); },
            [=, &settings](const std::string& text) { settings.SetString(key, text); }};
}

void CheckWhenLeft(NumberField& field) {
    field.control().installEventFilter(new LeavingCheck(field));
}

/*
 * Ties named widgets of a dialog layout to values, and runs the checks, stores and handlers around
 * them. The layout is loaded first; a bind call then finds its controls, wraps them in a Binding
 * and loads the value, and checkAll() and storeAll() later walk m_bindings in that order, passing
 * over what is out of use. Two flags are shared by the methods: m_isFilling keeps the form's own
 * changes away from onChange() handlers, and m_isComplete falls once a control is missing.
 * Handlers, checks and stores go through RunHandler(), which sets the library and stops
 * exceptions.
 */
#include "platform/window/dialogs/Form.h"

#include "platform/editor/input/Prompts.h"
#include "platform/editor/input/UserDialogs.h"
#include "platform/window/Palette.h"
#include "platform/window/controls/Focus.h"
#include "platform/window/dialogs/Templates.h"

#include <QAbstractButton>
#include <QApplication>
#include <QButtonGroup>
#include <QCheckBox>
#include <QComboBox>
#include <QGroupBox>
#include <QLabel>
#include <QLayout>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QScopedValueRollback>

#include <algorithm>
#include <exception>

namespace {

// For controls that can hold nothing wrong.
class PlainBinding : public Binding {
public:
    PlainBinding(QWidget& control, std::function<void()> load, std::function<bool()> store)
        : Binding(control), m_load(std::move(load)), m_store(std::move(store)) {}

    void load() override { m_load(); }
    // True makes the form's hasStored() true, so a store without a choice to pass on gives false.
    bool store() override { return m_store(); }

private:
    std::function<void()> m_load;
    std::function<bool()> m_store;
};

void CheckOnly(QButtonGroup& group, int value) {
    // An exclusive group can't be left without a choice.
    group.setExclusive(false);
    // With buttons 0, 1 and 2 and the value 7, all end up unchecked; checkedButton() is then null,
    // and the store in bindRadios() leaves the value alone.
    for (QAbstractButton* button : group.buttons()) button->setChecked(group.id(button) == value);
    group.setExclusive(true);
}

// A control is in use unless it, or a group of the form around it, was disabled or hidden.
bool IsInUse(const QWidget& control, const QWidget& form) {
    // Both tests look no further up than the form, so a page that its stack hides still has its
    // controls in use, and PagedDialog can store it at OK. The form itself is let through because
    // bindRadios() binds to it, not to a button.
    return &control == &form || (control.isEnabledTo(&form) && control.isVisibleTo(&form));
}

// Climbs from the control until it meets the modal dialog or runs out of parents; the latter means
// that the control lies outside. parentWidget() crosses window borders, so a window whose parent
// is the dialog isn't behind it.
bool IsBehindDialog(const QWidget& control) {
    const QWidget* const dialog = QApplication::activeModalWidget();
    const QWidget* around = &control;
    while (around && around != dialog) around = around->parentWidget();
    return dialog && !around;
}

const char* TextProperty(const QWidget& control) {
    if (qobject_cast<const QComboBox*>(&control)) return "currentText";
    return qobject_cast<const QGroupBox*>(&control) ? "title" : "text";
}

}  // namespace

Form::Form(QWidget& widget, const ResourceModule* library)
    : m_widget(widget),
      m_library(library),
      m_refusal(QCoreApplication::translate("Form", "This value is not valid.").toStdString()) {}

Form::~Form() = default;

// Comes before any control is looked up: it sets m_isComplete anew and would wipe out an earlier
// report.
void Form::loadLayout(int number) {
    m_number = number;
    m_isComplete = LoadLayout(m_widget, number, m_library);
    if (!m_isComplete) return acutPrintf("\nDialog %d is missing in the language library.", number);
    std::string refusal;
    if (m_library->LoadText(m_widget.property("refusal").toUInt(), refusal)) m_refusal = refusal;
}

QWidget* Form::find(const char* name) const {
    return m_widget.findChild<QWidget*>(name);
}

void Form::reportMissing(QWidget& standIn, const char* name) const {
    standIn.hide();
    if (!find(name)) standIn.setObjectName(name);
    // The flag falls with the first missing control, so one message is printed, however many are
    // missing. After a layout that failed to load, none is.
    if (std::exchange(m_isComplete, false))
        acutPrintf("\nDialog %d of the language library lacks the control \"%s\".", m_number, name);
}

void Form::replace(const char* name, QWidget& made) {
    const std::unique_ptr<QWidget> old(control<QWidget>(name));
    made.setParent(old->parentWidget());
    made.setObjectName(name);
    made.setSizePolicy(old->sizePolicy());
    made.setMinimumSize(old->minimumSize());
    made.setToolTip(old->toolTip());
    QLayout* const layout = old->parentWidget()->layout();
    const std::unique_ptr<QLayoutItem> place(layout ? layout->replaceWidget(old.get(), &made) : nullptr);
    if (!place) return made.hide();
    QWidget::setTabOrder(old.get(), &made);
    for (QLabel* label : m_widget.findChildren<QLabel*>())
        if (label->buddy() == old.get()) label->setBuddy(&made);
}

void Form::fill(const std::function<void()>& change) {
    const QScopedValueRollback filling(m_isFilling, true);
    change();
}

template <typename Kind>
Kind& Form::add(std::unique_ptr<Kind> binding) {
    Kind& added = *binding;
    m_bindings.push_back(std::move(binding));
    // Loading may toggle check boxes and radio buttons, and fill() keeps onChange() handlers from
    // taking that for the user's doing.
    fill([&] { added.load(); });
    return added;
}

NumberField& Form::bindNumber(const char* name, BoundValue<double> value, NumberFormat format) {
    return add(
        std::make_unique<NumberField>(*this, *control<QLineEdit>(name), std::move(format), std::move(value)));
}

NumberField& Form::bindInteger(const char* name, BoundValue<int> value) {
    // The field works with double; the cast back drops a fraction, so 2.9 would reach the setter
    // as 2.
    return bindNumber(name, {value.get, [set = value.set](double number) { set(static_cast<int>(number)); }},
                      NumberFormat::Whole());
}

NumberField& Form::addNumber(const char* name, NumberFormat format) {
    return add(
        std::make_unique<NumberField>(*this, *control<QLineEdit>(name), std::move(format), std::nullopt));
}

NumberField& Form::number(const char* name) {
    for (const auto& binding : m_bindings) {
        auto* const field = dynamic_cast<NumberField*>(binding.get());
        if (field && field->control().objectName() == name) return *field;
    }
    return addNumber(name, "%g");
}

TextField& Form::bindText(const char* name, BoundValue<std::string> value) {
    const auto* const combo = optionalControl<QComboBox>(name);
    QLineEdit* const edit = combo && combo->isEditable() ? combo->lineEdit() : control<QLineEdit>(name);
    return add(std::make_unique<TextField>(*this, *edit, std::move(value)));
}

void Form::bindCheck(const char* name, BoundValue<bool> value) {
    auto* const box = control<QCheckBox>(name);
    add(std::make_unique<PlainBinding>(
        *box, [=] { box->setChecked(value.get()); }, [=] { return value.store(box->isChecked()); }));
}

void Form::bindRadios(std::initializer_list<RadioChoice> buttons, BoundValue<int> value) {
    auto* const group = new QButtonGroup(&m_widget);
    // The size counts the buttons already in the group: three names without numbers get 0, 1 and
    // 2, and an unnumbered one after a first button with 5 gets 1.
    for (const RadioChoice& button : buttons)
        group->addButton(control<QRadioButton>(button.name),
                         button.value.value_or(int(group->buttons().size())));
    // The binding belongs to the form, which counts as in use, so the chosen button has to be
    // tested here.
    const auto store = [=, this] {
        return group->checkedButton() && IsInUse(*group->checkedButton(), m_widget) &&
               value.store(group->checkedId());
    };
    add(std::make_unique<PlainBinding>(
        m_widget, [=] { CheckOnly(*group, value.get()); }, store));
}

void Form::bindCombo(const char* name, const std::vector<ComboEntry>& entries, BoundValue<int> value) {
    fillCombo(name, entries);
    auto* const combo = control<QComboBox>(name);
    const auto store = [=] {
        return combo->currentIndex() >= 0 && value.store(combo->currentData().toInt());
    };
    add(std::make_unique<PlainBinding>(
        *combo, [=] { combo->setCurrentIndex(combo->findData(value.get())); }, store));
}

std::string Form::text(const char* name) const {
    const auto* const found = control<QWidget>(name);
    return found->property(TextProperty(*found)).toString().toStdString();
}

void Form::setText(const char* name, std::string_view text) {
    auto* const found = control<QWidget>(name);
    found->setProperty(TextProperty(*found), QString::fromUtf8(text.data(), text.size()));
}

bool Form::isChecked(const char* name) const {
    return control<QWidget>(name)->property("checked").toBool();
}

void Form::setChecked(const char* name, bool checked) {
    fill([&] { control<QWidget>(name)->setProperty("checked", checked); });
}

void Form::fillCombo(const char* name, const std::vector<ComboEntry>& entries) {
    auto* const combo = control<QComboBox>(name);
    // Both are read before clear() loses them. With 3 chosen and new entries 1, 3 and 5, index 1
    // is chosen again; with 1 and 5 none is. A list that can be typed into keeps its text, even if
    // no entry has it.
    const QVariant before = combo->currentData();
    const QString typed = combo->currentText();
    combo->clear();
    for (const ComboEntry& entry : entries) combo->addItem(QString::fromStdString(entry.text), entry.value);
    combo->setCurrentIndex(combo->isEditable() ? combo->findText(typed) : combo->findData(before));
    if (combo->isEditable()) combo->setEditText(typed);
}

std::optional<int> Form::chosen(const char* name) const {
    const auto* const combo = control<QComboBox>(name);
    return combo->currentIndex() < 0 ? std::nullopt : std::optional(combo->currentData().toInt());
}

void Form::choose(const char* name, int value) {
    auto* const combo = control<QComboBox>(name);
    combo->setCurrentIndex(combo->findData(value));
}

std::vector<QWidget*> Form::withLabels(Names names) const {
    std::vector<QWidget*> controls;
    for (const char* name : names) {
        controls.push_back(control<QWidget>(name));
        // For "width" this takes widthLabel and widthUnit along. They may be missing without a
        // report, unlike the control itself.
        for (const char* ending : {"Label", "Unit"})
            if (QWidget* label = find((std::string(name) + ending).c_str())) controls.push_back(label);
    }
    return controls;
}

void Form::enable(Names names, bool enabled) {
    for (QWidget* one : withLabels(names)) one->setEnabled(enabled);
}

void Form::setShown(Names names, bool shown) {
    for (QWidget* one : withLabels(names)) one->setVisible(shown);
}

void Form::enableWhile(const char* button, Names names) {
    QAbstractButton* leader = optionalControl<QAbstractButton>(button);
    if (!leader) leader = control<QCheckBox>(button);
    for (QWidget* one : withLabels(names)) {
        one->setEnabled(leader->isChecked());
        // The signal also comes while the form fills itself, so the controls follow a later
        // bindCheck() or setChecked() too.
        QObject::connect(leader, &QAbstractButton::toggled, one, &QWidget::setEnabled);
    }
}

void Form::onClick(const char* name, std::function<void()> handler) {
    QAbstractButton* button = optionalControl<QAbstractButton>(name);
    if (!button) button = control<QPushButton>(name);
    QObject::connect(button, &QAbstractButton::clicked, &m_widget,
                     [this, handler] { RunHandler(m_widget, handler); });
}

void Form::onChange(Names names, std::function<void()> handler) {
    const auto changed = [this, handler] {
        if (!m_isFilling) RunHandler(m_widget, handler);
    };
    for (const char* name : names) {
        if (auto* const button = optionalControl<QAbstractButton>(name)) {
            // Choosing a radio button turns another off, and both send toggled; counting only the
            // one turned on runs the handler once.
            const bool isRadio = qobject_cast<QRadioButton*>(button);
            QObject::connect(button, &QAbstractButton::toggled, &m_widget, [=](bool on) {
                if (on || !isRadio) changed();
            });
        } else if (auto* const combo = optionalControl<QComboBox>(name)) {
            // Unlike toggled, activated and textEdited come from the user alone, so fillCombo()
            // and setText() need no fill().
            QObject::connect(combo, &QComboBox::activated, &m_widget, changed);
            if (combo->isEditable())
                QObject::connect(combo->lineEdit(), &QLineEdit::textEdited, &m_widget, changed);
        } else {
            QObject::connect(control<QLineEdit>(name), &QLineEdit::textEdited, &m_widget, changed);
        }
    }
}

bool Form::refuse(const char* name, std::optional<std::string> message) {
    return refuse(*control<QWidget>(name), message);
}

bool Form::refuse(QWidget& control, const std::optional<std::string>& message) {
    const std::string text = message.value_or(m_refusal);
    // Before the message too, so that the user sees which field it speaks of.
    FocusField(control);
    if (!text.empty())
        GetUserDialogs().showMessage(text, m_widget.window()->windowTitle().toStdString(), MessageButtons::Ok,
                                     MessageIcon::Warning);
    FocusField(control);
    return false;
}

bool Form::checkAll() {
    const auto isInOrder = [this](const auto& binding) {
        return !IsInUse(binding->control(), m_widget) || binding->check();
    };
    // Stays false if a binding or check() throws, so a fault counts as a refusal. The form's
    // check() is asked only when each control in use has passed.
    bool passed = false;
    RunHandler(m_widget, [&] { passed = std::ranges::all_of(m_bindings, isInOrder) && check(); });
    return passed;
}

bool Form::storeAll() {
    bool applied = false;
    RunHandler(m_widget, [&] {
        // Goes on past a store that gives false, and apply() is asked even if nothing was set. A
        // fault midway leaves the earlier values stored and gives false.
        for (const auto& binding : m_bindings)
            if (IsInUse(binding->control(), m_widget) && binding->store()) m_hasStored = true;
        applied = apply();
    });
    return applied;
}

bool RunHandler(const QWidget& control, const std::function<void()>& handler) {
    const Form* form = nullptr;
    // The nearest form wins: a control on a page gets the page's library, not the dialog's. The
    // cast goes across from QWidget to Form, which works for a class that is both, such as Panel.
    for (const QWidget* outer = &control; outer && !form; outer = outer->parentWidget())
        form = dynamic_cast<const Form*>(outer);
    const ResourceModule* const before = GetCurrentResources();
    if (form) SetCurrentResources(form->library());
    bool isDone = true;
    try {
        handler();
    } catch (const std::exception& fault) {
        // As in a command, what isn't saved yet must outlive a fault.
        ReportFailure(fault.what());
        isDone = false;
    }
    // Reached after a reported fault too, so nested calls each put back the library they found.
    SetCurrentResources(before);
    return isDone;
}

void RunHandlerLater(QWidget& control, std::function<void()> handler) {
    const auto run = [&control, handler = std::move(handler)] {
        if (IsRepainting()) return RunHandlerLater(control, handler);
        RunHandler(control, handler);
    };
    QMetaObject::invokeMethod(&control, run, Qt::QueuedConnection);
}

void RunClickLater(QWidget& control, std::function<void()> handler) {
    RunHandlerLater(control, [&control, handler = std::move(handler)] {
        // Tested when the turn comes, not at the click, as the dialog may have opened in between.
        if (!IsBehindDialog(control)) handler();
    });
}

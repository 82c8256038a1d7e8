#pragma once

#include "platform/os/ResourceModule.h"
#include "platform/window/controls/Fields.h"

#include <QWidget>

#include <initializer_list>
#include <memory>
#include <vector>

// One entry of a drop-down list, with the number that stands for it.
struct ComboEntry {
    template <typename Number>
    ComboEntry(std::string shown, Number number) : text(std::move(shown)), value(static_cast<int>(number)) {}

    std::string text;
    int value;
};

// One radio button by its name, with the number that stands for it: without one, its place from 0.
struct RadioChoice {
    RadioChoice(const char* button) : name(button) {}
    template <typename Number>
    requires std::is_integral_v<Number> || std::is_enum_v<Number> RadioChoice(const char* button,
                                                                              Number number)
        : name(button), value(static_cast<int>(number)) {}

    const char* name;
    std::optional<int> value;
};

// What dialogs, their pages and the panels of palettes share: a layout from a language library, and controls
// that are found by the names they have there. A constructor binds controls to values and says what buttons
// do; showing, checking, refusing and storing are then the form's work.
//
// A control that the layout lacks is reported, and a hidden one stands in for it; the form then is incomplete
// and doesn't run.
class Form {
public:
    using Names = std::initializer_list<const char*>;

    virtual ~Form();

    bool isComplete() const { return m_isComplete; }
    const ResourceModule* library() const { return m_library; }

    // Never null.
    template <typename Control>
    Control* control(const char* name) const {
        if (auto* found = optionalControl<Control>(name)) return found;
        auto* standIn = new Control(&m_widget);
        reportMissing(*standIn, name);
        return standIn;
    }
    // For a control that some layouts leave out; null where it is missing.
    template <typename Control>
    Control* optionalControl(const char* name) const {
        return dynamic_cast<Control*>(find(name));
    }
    // Makes a list, tree or grid and puts it where the layout has the control of that name.
    template <typename Control, typename... Arguments>
    Control& place(const char* name, Arguments&&... arguments) {
        auto* made = new Control(std::forward<Arguments>(arguments)...);
        replace(name, *made);
        return *made;
    }

    // Bound controls show their value at once. Those that are disabled or hidden are neither checked nor
    // stored.
    NumberField& bindNumber(const char* name, BoundValue<double> value, NumberFormat format);
    NumberField& bindInteger(const char* name, BoundValue<int> value);
    // A line, or the line of a drop-down list that can be typed into.
    TextField& bindText(const char* name, BoundValue<std::string> value);
    void bindCheck(const char* name, BoundValue<bool> value);
    // With a value that no button or entry stands for nothing is chosen, and the value then stays.
    void bindRadios(std::initializer_list<RadioChoice> buttons, BoundValue<int> value);
    void bindCombo(const char* name, const std::vector<ComboEntry>& entries, BoundValue<int> value);
    // A number that the form neither checks nor stores, such as the input of a calculation.
    NumberField& addNumber(const char* name, NumberFormat format);
    // The field that was bound or added under that name.
    NumberField& number(const char* name);

    // Of a line, a label, a button, a group or a drop-down list.
    std::string text(const char* name) const;
    void setText(const char* name, std::string_view text);
    bool isChecked(const char* name) const;
    void setChecked(const char* name, bool checked);
    // The entry that was chosen stays so if the new ones have its number.
    void fillCombo(const char* name, const std::vector<ComboEntry>& entries);
    std::optional<int> chosen(const char* name) const;
    void choose(const char* name, int value);

    // These take a control's label and unit along.
    void enable(Names names, bool enabled);
    void setShown(Names names, bool shown);
    // From now on, while the check box or radio button is on.
    void enableWhile(const char* button, Names names);

    void onClick(const char* name, std::function<void()> handler);
    // When the user types into a line, switches a check box, turns a radio button on or chooses an entry.
    void onChange(Names names, std::function<void()> handler);

    // Tells the user, gives the control the keyboard, and gives false. Without a message it is the form's
    // refusal; an empty one says nothing.
    bool refuse(const char* name, std::optional<std::string> message = {});
    bool refuse(QWidget& control, const std::optional<std::string>& message);
    // At first the library's text whose number the layout has as its property "refusal".
    void setRefusal(std::string message) { m_refusal = std::move(message); }

    // Checks the bound controls in the order of binding, then asks `check`. False at the first refusal.
    bool checkAll();
    // Stores all bound values, then asks `apply`.
    bool storeAll();
    // Whether that has set any value. Who only looks, and presses OK, leaves all as it was.
    bool hasStored() const { return m_hasStored; }

protected:
    Form(QWidget& widget, const ResourceModule* library);
    void loadLayout(int number);
    void setIncomplete() { m_isComplete = false; }

    // What concerns several controls. Each of them is in order by itself, and nothing is stored yet.
    virtual bool check() { return true; }
    // What is to be done with the stored values. False keeps the form open.
    virtual bool apply() { return true; }

private:
    QWidget* find(const char* name) const;
    void reportMissing(QWidget& standIn, const char* name) const;
    void replace(const char* name, QWidget& made);
    std::vector<QWidget*> withLabels(Names names) const;
    template <typename Kind>
    Kind& add(std::unique_ptr<Kind> binding);
    void fill(const std::function<void()>& change);

    QWidget& m_widget;
    const ResourceModule* m_library;
    int m_number = 0;
    mutable bool m_isComplete = true;
    bool m_isFilling = false;  // controls change, but not by the user's hand
    bool m_hasStored = false;
    std::string m_refusal;
    std::vector<std::unique_ptr<Binding>> m_bindings;
};

// Runs what a control does for the user, with the language library of the form around it as the current one.
// A fault in it is reported and goes no further. False after one.
bool RunHandler(const QWidget& control, const std::function<void()>& handler);
// The same later, when the control has done its own work and the program waits for the user again. Not if the
// control is gone by then.
void RunHandlerLater(QWidget& control, std::function<void()> handler);
// The same for what the user has clicked. Clicks that waited while the program was busy come together: once
// the first has opened a dialog, those behind it don't count.
void RunClickLater(QWidget& control, std::function<void()> handler);

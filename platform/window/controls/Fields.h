#pragma once

#include "platform/os/NumberFormat.h"

#include <cstddef>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

class Form;
class QLineEdit;
class QWidget;

// Where a control's value comes from and goes to: a variable that outlives the form, or two functions.
template <typename T>
struct BoundValue {
    template <typename Variable>
    requires(!std::is_const_v<Variable> && (std::is_arithmetic_v<Variable> || std::is_enum_v<Variable> ||
                                            std::is_same_v<Variable, T>)) BoundValue(Variable& variable)
        : get([&variable] { return static_cast<T>(variable); }),
          set([&variable](const T& value) { variable = static_cast<Variable>(value); }) {}
    BoundValue(std::function<T()> read, std::function<void(const T&)> write)
        : get(std::move(read)), set(std::move(write)) {}

    // True when the value was set. One that is there already isn't: that would count as a change of what it
    // belongs to. What the user has typed always is, since a value that is missing may show as this one.
    bool store(const T& value, bool isTyped = false) const {
        if (!isTyped && get() == value) return false;
        set(value);
        return true;
    }

    std::function<T()> get;
    std::function<void(const T&)> set;
};

// Ties a control to a value.
class Binding {
public:
    explicit Binding(QWidget& control) : m_control(control) {}
    virtual ~Binding() = default;

    QWidget& control() const { return m_control; }
    // Shows the value.
    virtual void load() = 0;
    // False when what the control holds was refused; the user has been told.
    virtual bool check() { return true; }
    // True when that changed the value.
    virtual bool store() = 0;

private:
    QWidget& m_control;
};

// A line into which the user types.
class EditField : public Binding {
public:
    // True when it was typed into, or given another text, since it last showed a value.
    bool isChanged() const;

protected:
    EditField(Form& form, QLineEdit& edit);

    std::string typed() const;
    void show(const std::string& text);
    bool refuse() const;

    std::optional<std::string> m_refusal;  // in place of the form's

private:
    Form& m_form;
    QLineEdit& m_edit;
    std::string m_shown;
};

// A number in its unit. As long as the field isn't changed it keeps the value that it was given, with all the
// decimals that it doesn't show. An empty field is no number.
class NumberField : public EditField {
public:
    NumberField(Form& form, QLineEdit& edit, NumberFormat format, std::optional<BoundValue<double>> value);

    // What is accepted. Rules add up.
    NumberField& positive();
    NumberField& notNegative();
    NumberField& within(double lowest, double highest);
    NumberField& only(std::function<bool(double)> rule);
    NumberField& emptyIsZero();
    // An empty message refuses without a word.
    NumberField& refuseWith(std::string_view message);

    // None when the text isn't accepted.
    std::optional<double> value() const;
    // The same, but the user is told and sent to the field.
    std::optional<double> valueOrRefuse() const;
    // Shows a value, or nothing; the field counts as unchanged.
    void setValue(std::optional<double> value);

    void load() override;
    bool check() override;
    bool store() override;

private:
    NumberFormat m_format;
    std::optional<BoundValue<double>> m_bound;
    std::optional<double> m_exact;
    std::function<bool(double)> m_rule = [](double) { return true; };
    bool m_emptyIsZero = false;
};

class TextField : public EditField {
public:
    TextField(Form& form, QLineEdit& edit, BoundValue<std::string> value);

    // Without the blanks at its ends.
    TextField& trimmed();
    TextField& notEmpty();
    TextField& atMost(std::size_t characters);
    // A field that the user has left alone is neither checked nor stored.
    TextField& onlyIfChanged();
    // An empty message refuses without a word.
    TextField& refuseWith(std::string_view message);

    std::string value() const;

    void load() override;
    bool check() override;
    bool store() override;

private:
    bool isPassedOver() const { return m_onlyIfChanged && !isChanged(); }

    BoundValue<std::string> m_bound;
    std::size_t m_shortest = 0;
    std::size_t m_longest = std::string::npos;
    bool m_isTrimmed = false;
    bool m_onlyIfChanged = false;
};

/*
 * Ties line edits to values through three steps: load shows the bound value, check refuses a bad
 * entry with a message, and store writes the entry back. Both kinds of field share the question
 * whether the user has changed the text, which is answered against the text last shown. The
 * setters return the field, so rules can be chained when it is made.
 */
#include "platform/window/controls/Fields.h"

#include "platform/os/DecimalComma.h"
#include "platform/os/Text.h"
#include "platform/window/dialogs/Form.h"

#include <QLineEdit>

#include <cmath>
#include <utility>

EditField::EditField(Form& form, QLineEdit& edit) : Binding(edit), m_form(form), m_edit(edit) {}

bool EditField::isChanged() const {
    // Qt's own flag tells of typing, but setText clears it. The comparison also finds a text that
    // the program has put into the edit without show.
    return m_edit.isModified() || typed() != m_shown;
}

std::string EditField::typed() const {
    return m_edit.text().toStdString();
}

void EditField::show(const std::string& text) {
    m_edit.setText(QString::fromStdString(text));
    // A text longer than the edit then shows its beginning, not its end.
    m_edit.setCursorPosition(0);
    // Read back from the edit, which may have shortened the text to its maximum length. The passed
    // text would then look like a change.
    m_shown = typed();
}

bool EditField::refuse() const {
    const std::string advice = DecimalCommaAdvice(typed());
    // Advice on a decimal comma goes before the field's own message, being closer to the mistake.
    return m_form.refuse(m_edit, advice.empty() ? m_refusal : advice);
}

NumberField::NumberField(Form& form, QLineEdit& edit, NumberFormat format,
                         std::optional<BoundValue<double>> value)
    : EditField(form, edit), m_format(std::move(format)), m_bound(std::move(value)) {}

NumberField& NumberField::positive() {
    return only([](double value) { return value > 0; });
}

NumberField& NumberField::notNegative() {
    return only([](double value) { return value >= 0; });
}

NumberField& NumberField::within(double lowest, double highest) {
    return only([=](double value) { return value >= lowest && value <= highest; });
}

NumberField& NumberField::only(std::function<bool(double)> rule) {
    // Rules add up, since the new one holds a copy of those before it. After positive() and
    // within(0, 10), 0 is refused and 10 passes.
    m_rule = [before = m_rule, rule](double value) { return before(value) && rule(value); };
    return *this;
}

NumberField& NumberField::emptyIsZero() {
    m_emptyIsZero = true;
    return *this;
}

NumberField& NumberField::refuseWith(std::string_view message) {
    m_refusal = message;
    return *this;
}

// Null stands for an entry that can't be used: empty, unreadable, not finite or against the rules.
// No message is shown here; valueOrRefuse does that.
std::optional<double> NumberField::value() const {
    const std::string text(Trim(typed()));
    std::optional<double> number;
    if (text.empty()) {
        // This zero has to pass the rules too, so with positive() an empty field is refused all
        // the same.
        if (m_emptyIsZero) number = 0;
    } else {
        // An untouched field gives the exact number, not the rounded one on show. If two thirds is
        // shown as 0.667, it comes back as two thirds, and only an edited text is parsed.
        number = isChanged() ? m_format.parse(text) : m_exact;
    }
    return number && std::isfinite(*number) && m_rule(*number) ? number : std::nullopt;
}

std::optional<double> NumberField::valueOrRefuse() const {
    const std::optional<double> number = value();
    if (!number) refuse();
    return number;
}

void NumberField::setValue(std::optional<double> value) {
    m_exact = value;
    // No value leaves the field empty.
    show(value ? m_format.format(*value) : std::string());
}

void NumberField::load() {
    if (m_bound) setValue(m_bound->get());
}

bool NumberField::check() {
    // A field without a bound value passes here whatever it contains. Its owner reads it with
    // value or valueOrRefuse.
    return !m_bound || valueOrRefuse();
}

bool NumberField::store() {
    const std::optional<double> number = m_bound ? value() : std::nullopt;
    // False when nothing is bound or the entry can't be used; otherwise the bound value decides
    // the result.
    return number && m_bound->store(*number, isChanged());
}

TextField::TextField(Form& form, QLineEdit& edit, BoundValue<std::string> value)
    : EditField(form, edit), m_bound(std::move(value)) {}

TextField& TextField::trimmed() {
    m_isTrimmed = true;
    return *this;
}

TextField& TextField::notEmpty() {
    m_shortest = 1;
    return *this;
}

TextField& TextField::atMost(std::size_t characters) {
    m_longest = characters;
    return *this;
}

TextField& TextField::onlyIfChanged() {
    m_onlyIfChanged = true;
    return *this;
}

TextField& TextField::refuseWith(std::string_view message) {
    m_refusal = message;
    return *this;
}

std::string TextField::value() const {
    // Both check and store use this, so the text that was checked is the one stored. With
    // trimmed(), three spaces count as empty and fail notEmpty().
    return m_isTrimmed ? std::string(Trim(typed())) : typed();
}

void TextField::load() {
    show(m_bound.get());
}

bool TextField::check() {
    // Counted in QString's UTF-16 units, not in UTF-8 bytes, so "Ä" is 1 and not 2. Both limits
    // are inclusive.
    const auto length = static_cast<std::size_t>(QString::fromStdString(value()).size());
    return isPassedOver() || (length >= m_shortest && length <= m_longest) || refuse();
}

bool TextField::store() {
    // A field that check passes over isn't stored either.
    return !isPassedOver() && m_bound.store(value(), isChanged());
}

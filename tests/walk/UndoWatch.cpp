/*
 * Compares the drawing's entities before and after a batch of commands, undoes step by step until
 * the earlier state is back, and then redoes as many steps. Callbacks gather the names of the
 * commands and note that something changed; Check takes both and sets a fresh look against the one
 * it kept. When the drawing was closed or another is current, watching begins anew with that one.
 */
#include "tests/walk/UndoWatch.h"

#include "platform/editor/view/Picking.h"
#include "tests/TestPicture.h"

#include <gtest/gtest.h>

namespace {

// A state is kept as a file would hold it: an angle in degrees comes back with another last digit.
bool IsNear(const AcGePoint3d& one, const AcGePoint3d& other) {
    // The tolerance is 1e-6 up to a size of 1000 and grows from there: 5e-5 at 50000. Equality is
    // asked first because the difference of two equal infinities is NaN, which would count as far.
    const auto isNear = [](double a, double b) {
        return a == b || std::abs(a - b) < 1e-9 * std::max(1000.0, std::abs(a));
    };
    return isNear(one.x, other.x) && isNear(one.y, other.y) && isNear(one.z, other.z);
}

}  // namespace

bool UndoWatch::Drawn::operator==(const Drawn& other) const {
    return id == other.id && layer == other.layer && kind == other.kind && IsNear(box.min, other.box.min) &&
           IsNear(box.max, other.box.max);
}

UndoWatch::UndoWatch() {
    FindHostService<AcEditor>("AcEditor")->addReactor(this);
    Begin();
}

UndoWatch::~UndoWatch() {
    FindHostService<AcEditor>("AcEditor")->removeReactor(this);
    // databaseClosing clears the pointer, so a drawing that has gone is not touched here.
    if (m_drawing) m_drawing->removeReactor(this);
}

void UndoWatch::Begin() {
    m_drawing = GetCurrentDatabase();
    if (m_drawing) m_drawing->addReactor(this);
    m_now = Look();
}

void UndoWatch::Check() {
    // Taken out before any return, so that names from this batch don't raise the number of steps
    // allowed to the next.
    const std::vector<std::string> commands = std::exchange(m_commands, {});
    if (!m_drawing || m_drawing != GetCurrentDatabase()) return Begin();
    if (!std::exchange(m_isChanged, false)) return;
    const Entities before = std::exchange(m_now, Look());
    // A batch with an undo or redo of its own moves through the journal itself, so it only renews
    // m_now.
    const bool hasUndone = std::ranges::any_of(
        commands, [](const std::string& command) { return command == "undo" || command == "redo"; });
    if (m_now == before || hasUndone) return;
    std::string done;
    for (const std::string& command : commands) done += " " + command;
    SCOPED_TRACE("after" + done);
    TakeBackAndDoAgain(before, commands.size() + 1);
    // Undoing and redoing change entities too, which must not pass for the user's work at the next
    // check.
    m_isChanged = false;
}

// Each command is a step, and what a palette did before them is one more. Undo may stop on the way, at a
// change of what the modules hold.
void UndoWatch::TakeBackAndDoAgain(const Entities& before, std::size_t mostSteps) {
    UndoJournal& journal = m_drawing->undoJournal();
    Entities now = m_now;
    std::size_t steps = 0;
    bool hasStopped = false;
    std::string differences;
    while (now != before && steps < mostSteps) {
        hasStopped = !journal.undo();
        // Leaves before the count is raised, so only steps that were really taken back are redone.
        if (hasStopped) break;
        now = Look();
        differences += Differences(now, before) + FormatText("after %d taken back\n", int(++steps));
    }
    // A state that differs is accepted only if the journal itself refused to go on, not if the
    // steps ran out.
    EXPECT_TRUE(hasStopped || Differences(now, before).empty()) << differences;
    while (steps-- > 0) EXPECT_TRUE(journal.redo());
    EXPECT_EQ(Differences(Look(), m_now), "") << "done again";
}

UndoWatch::Entities UndoWatch::Look() {
    Entities entities;
    // An entity without extents gets a default box, so that it still counts.
    for (const AcDbObjectId& id : EntitiesInDrawingOrder())
        if (const Opened<AcDbEntity> entity{id})
            entities.push_back(
                {id, entity->layerId(), entity->isA(), entity->geometricExtents().value_or(AcDbExtents())});
    return entities;
}

// The first few of each kind.
std::string UndoWatch::Differences(const Entities& found, const Entities& expected) {
    if (found == expected) return {};
    std::string differences;
    const auto compare = [&](const Entities& one, const Entities& other, const char* what) {
        constexpr int Most = 4;
        int count = 0;
        for (const Drawn& entity : one) {
            if (count == Most) break;
            if (std::ranges::find(other, entity) != other.end()) continue;
            ++count;
            const Opened<AcDbSymbolTableRecord> layer(entity.layer);
            differences +=
                FormatText("%s%s on %s from %sto %s\n", what, entity.kind->name, layer ? layer->name() : "?",
                           TextOf(entity.box.min), TextOf(entity.box.max));
        }
    };
    compare(found, expected, "too much: ");
    compare(expected, found, "missing: ");
    // The search above ignores order, so lists that differ may show nothing either way. The text
    // must not be empty then, since callers take that as equal.
    return differences.empty() ? "another order" : differences;
}

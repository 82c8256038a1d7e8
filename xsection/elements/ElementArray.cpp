/*
 * Holds the typed lines of a cross section, one per type number, and evaluates, saves and loads
 * them. The entries own the elements and stay sorted by that number for the binary searches; the
 * slots are bare pointers to the same elements and must be refilled after a removal. A calculation
 * goes over the entries again and again until a pass brings nothing new, while the elements look
 * each other up here and, for the length of the call, in a parent array. A forced one skips the
 * elements whose sources have stood still. In a file, a kind number in front of each record tells
 * which class has to read it.
 */
#include "xsection/elements/ElementArray.h"

#include "platform/os/System.h"
#include "xsection/elements/EditedElement.h"
#include "xsection/elements/LabelElements.h"
#include "xsection/elements/LineElements.h"
#include "xsection/elements/Quantities.h"
#include "xsection/elements/RoundElements.h"

#include <algorithm>
#include <utility>

namespace {

constexpr std::int16_t ArrayVersion = 1;
// The least room that Load demands for each element before it believes a count. A value above the
// size of a real record would turn down good files.
constexpr std::size_t SmallestElementRecord = 32;

// Points that name each other may push each other around for ever when they are forced.
constexpr int MostForcedPasses = 1001;

// In the place of its kind, a plain line that knows how it was laid has one of these numbers, by its record.
constexpr std::int32_t FormerEditedLine = 11, EditedLine = 12;

// GetKind alone can't tell an EditedElement from a plain line, hence the cast. Its number is
// written as 12; 11 is only ever read.
std::int32_t StoredKindOf(const c_RuMnPrElement& element) {
    const bool isEdited = dynamic_cast<const EditedElement*>(&element);
    return isEdited ? EditedLine : static_cast<std::int32_t>(element.GetKind());
}

// Gives null for an unknown number, which makes Load fail. The two numbers of edited lines are
// tested first because they aren't values of ElementKind; a new kind must therefore not take 11 or
// 12.
std::unique_ptr<c_RuMnPrElement> NewElementOfKind(std::int32_t kind) {
    if (kind == EditedLine) return std::make_unique<EditedElement>();
    if (kind == FormerEditedLine) return std::make_unique<EditedElement>(EditedElement::Record::Former);
    switch (ElementKind(kind)) {
        case ElementKind::Plain:
            return std::make_unique<c_RuMnPrElement>();
        case ElementKind::FixedPolyline:
            return std::make_unique<c_RuMnPrElementFixPoly>();
        case ElementKind::Offset:
            return std::make_unique<c_RuMnPrElementOffset>();
        case ElementKind::ConstructionLine:
            return std::make_unique<c_RuMnPrElementXline>();
        case ElementKind::Area:
            return std::make_unique<c_RuMnPrPovrsina>();
        case ElementKind::Block:
            return std::make_unique<c_RuMnPrElementBlock>();
        case ElementKind::Description:
            return std::make_unique<c_RuMnPrElementOpis>();
        case ElementKind::Quantity:
            return std::make_unique<c_RuMnPrKolicina>();
        case ElementKind::Length:
            return std::make_unique<c_RuMnPrDolzina>();
        case ElementKind::Circle:
            return std::make_unique<c_RuMnPrElementCircle>();
        case ElementKind::Arc:
            return std::make_unique<c_RuMnPrElementArc>();
    }
    return nullptr;
}

}  // namespace

// Takes over the element, which must not be null. One of the same type that is already here is
// destroyed, and the type is no longer hidden. The slot is set before the move, which is fine
// because moving the pointer leaves the element where it is in memory.
bool c_RuMnPrElementArray::AddElement(std::unique_ptr<c_RuMnPrElement> element) {
    const std::int32_t number = element->GetElemTipId().number;
    m_slots.resize(SlotCount);
    m_slots[SlotOf(element->GetElemTipId())] = element.get();
    std::erase(m_hidden, number);
    const auto place = std::ranges::lower_bound(m_entries, number, {}, &Entry::typeNumber);
    if (place != m_entries.end() && place->typeNumber == number)
        place->element = std::move(element);
    else
        m_entries.insert(place, {number, std::move(element)});
    return true;
}

bool c_RuMnPrElementArray::CopyElements(const c_RuMnPrElementArray& other, const c_RuMnBaseObject* owner) {
    m_entries.reserve(other.m_entries.size());
    for (const c_RuMnPrElement& element : other.All()) {
        const c_RuMnPrElemTipId& type = element.GetElemTipId();
        const bool isHidden = other.IsHidden(type);
        // A hidden element doesn't displace one that is found here already, whereas a visible one
        // replaces it.
        if (isHidden && FindElement(type)) continue;
        AddElement(c_RuMnPrElement::CreateCopy(element, owner));
        // Hiding has to come after adding: AddElement clears the mark, and HideElement ignores a
        // type that it can't find.
        if (isHidden) HideElement(type);
    }
    return true;
}

// An element of this array goes before the parent's of the same type. Hidden ones are found too.
c_RuMnPrElement* c_RuMnPrElementArray::Search(const c_RuMnPrElemTipId& type) const {
    const auto found = std::ranges::lower_bound(m_entries, type.number, {}, &Entry::typeNumber);
    if (found != m_entries.end() && found->typeNumber == type.number) return found->element.get();
    return m_parent ? m_parent->FindElement(type) : nullptr;
}

// The lines are pairs that replace each other for the listed seekers. With the pair 5 and 8, a
// seeker that asks for 5 gets element 8, and one that asks for 8 gets 5. The first pair that fits
// decides, even if its other element isn't found; the parent is asked only when no pair fits.
const c_RuMnPrElement* c_RuMnPrElementArray::FindStandIn(const c_RuMnPrElement& seeker,
                                                         const c_RuMnPrElemTipId& type) const {
    const auto isSeeker = [&](const c_RuMnPrElemTipId& one) {
        return one.number == seeker.GetElemTipId().number;
    };
    for (const auto& [one, other] : m_standIns.lines)
        if ((one.number == type.number || other.number == type.number) &&
            std::ranges::any_of(m_standIns.seekers, isSeeker))
            return FindElement(one.number == type.number ? other : one);
    return m_parent ? m_parent->FindStandIn(seeker, type) : nullptr;
}

// Clears all slots first, so that none keeps pointing to an element that has been destroyed.
void c_RuMnPrElementArray::FillSlots() {
    std::ranges::fill(m_slots, nullptr);
    for (c_RuMnPrElement& element : All()) m_slots[SlotOf(element.GetElemTipId())] = &element;
}

void c_RuMnPrElementArray::DeleteAll() {
    m_entries.clear();
    m_hidden.clear();
    m_slots.clear();
    m_standIns = {};
}

void c_RuMnPrElementArray::HideElement(const c_RuMnPrElemTipId& type) {
    if (Search(type) && !IsHidden(type)) m_hidden.push_back(type.number);
}

// Looks only among this array's own entries; an element of the parent gives false.
bool c_RuMnPrElementArray::RemoveElement(const c_RuMnPrElemTipId& type) {
    const std::int32_t number = type.number;  // `type` may be the element's own
    if (std::erase_if(m_entries, [&](const Entry& entry) { return entry.typeNumber == number; }) == 0)
        return false;
    std::erase(m_hidden, number);
    FillSlots();
    return true;
}

void c_RuMnPrElementArray::RemoveConstructionLines() {
    std::erase_if(m_entries, [](const Entry& entry) {
        return entry.element->GetKind() == ElementKind::ConstructionLine;
    });
    FillSlots();
}

// Adds to what `types` already holds, and the result counts those too.
int c_RuMnPrElementArray::GetTypeIds(c_RuMnPrElemTipIdArray& types) const {
    for (const c_RuMnPrElement& element : Items())
        if (!types.Contains(element.GetElemTipId())) types.push_back(element.GetElemTipId());
    return static_cast<int>(types.size());
}

// Tells which elements would come out of another evaluation as they are: neither they nor any that they asked
// for have changed since their last one began. Most of a section is settled after a few of its passes.
class c_RuMnPrElementArray::Dependencies {
public:
    explicit Dependencies(const c_RuMnPrElementArray& array) : m_array(array) {}

    int Calculate(std::size_t index) {
        // Takes effect on the first call, where every element starts out stale and so gets
        // evaluated at least once. Since `index` counts in m_entries, the entries must stay as
        // they are while this object is in use.
        m_watched.resize(m_array.m_entries.size());
        Watched& watched = m_watched[index];
        if (!watched.isStale) return 0;
        c_RuMnPrElement& element = *m_array.m_entries[index].element;
        const std::size_t slot = SlotOf(element.GetElemTipId());

        TakeState(element, m_before);
        // Emptied right before the evaluation; otherwise what the previous element asked for would
        // count as this one's.
        m_array.m_askedFor.reset();
        const int changed = element.Calculate(&m_array, true);
        // Its own slot is included, so an element that has changed is evaluated again until it
        // stands still. The flag must be cleared before the loop below, which may set it anew.
        watched = {m_array.m_askedFor.set(slot), false};
        TakeState(element, m_after);
        // Compares whole states instead of using `changed`, which counts only points that were
        // newly calculated or have moved.
        if (m_after != m_before)
            for (Watched& other : m_watched) other.isStale |= other.askedFor[slot];
        return changed;
    }

private:
    struct Watched {
        SlotSet askedFor;
        bool isStale = true;
    };
    // All that another element can learn of this one. Other points may take over a point's direction.
    struct State {
        bool isCalculated = false, hasCalcState = false;
        std::vector<PointState> points;
        bool operator==(const State&) const = default;
    };

    static void TakeState(const c_RuMnPrElement& element, State& state) {
        state.isCalculated = element.IsCalculated();
        state.hasCalcState = element.HasCalcState();
        state.points.clear();
        for (const auto& point : element.GetActivePointArray()) state.points.push_back(point->GetState());
    }

    const c_RuMnPrElementArray& m_array;
    std::vector<Watched> m_watched;
    State m_before, m_after;
};

// Gives the count of the last pass, not the sum: 0 once everything has settled, but more when an
// unforced calculation completes in that pass or a forced one runs out of passes.
int c_RuMnPrElementArray::Calculate(const c_RuMnPrElementArray* parent, bool force) {
    // An array that were its own parent would send a search that finds nothing round in circles.
    const c_RuMnPrElementArray* parentBefore = std::exchange(m_parent, parent == this ? nullptr : parent);
    Dependencies dependencies(*this);
    int changed = 0;
    for (int pass = 0; !force || pass < MostForcedPasses; ++pass) {
        changed = 0;
        bool isComplete = true;
        // An element of fixed points gets ready without changing one, and an earlier one may be waiting for
        // it.
        bool oneGotReady = false;
        for (std::size_t i = 0; i < m_entries.size(); ++i) {
            c_RuMnPrElement& element = *m_entries[i].element;
            const bool wasCalculated = element.IsCalculated();
            if (wasCalculated && !force) continue;
            changed += force ? dependencies.Calculate(i) : element.Calculate(this, false);
            isComplete &= element.IsCalculated();
            oneGotReady |= element.IsCalculated() && !wasCalculated;
        }
        // Say element 3 needs element 7. Unforced, the first pass calculates only 7, the second
        // gets 3 ready and ends the loop. Forced, completeness isn't enough because points may
        // still move, so it takes a pass without any change. Elements that wait for each other end
        // the loop too, and stay uncalculated.
        if ((isComplete && !force) || (changed == 0 && !oneGotReady)) break;
    }
    m_parent = parentBefore;
    return changed;
}

void c_RuMnPrElementArray::ResetAll() {
    for (c_RuMnPrElement& element : All()) element.ResetCalculated();
}

// True for an array without elements.
bool c_RuMnPrElementArray::AreAllCalculated() const {
    return std::ranges::all_of(Items(), &c_RuMnPrElement::IsCalculated);
}

// A copy from an earlier calculation is overwritten, so each round starts from the definitions.
void c_RuMnPrElementArray::CopyPointsForEvaluation() {
    for (c_RuMnPrElement& element : All()) element.CopyPointsForEvaluation();
}

bool c_RuMnPrElementArray::Save(RecordWriter& out) const {
    out.Int16(ArrayVersion);
    // Must count exactly the elements that the loop writes, since Load has nothing else to tell it
    // where the array ends.
    out.Int32(static_cast<std::int32_t>(std::ranges::count_if(Items(), &c_RuMnPrElement::IsStorable)));
    for (const c_RuMnPrElement& element : Items()) {
        if (!element.IsStorable()) continue;
        out.Int32(StoredKindOf(element));
        if (!element.Save(out)) return false;
    }
    return true;
}

// Adds to the elements already here; of several with the same type the last one read stays. After
// a failure, those read before it remain in the array.
bool c_RuMnPrElementArray::Load(RecordReader& in) {
    in.Int16();  // version
    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, SmallestElementRecord)) return false;
    for (std::int32_t i = 0; i < count; ++i) {
        auto element = NewElementOfKind(in.Int32());
        if (!element) WriteDebugText("c_RuMnPrElementArray: unknown version or kind\n");
        if (!element || !element->Load(in)) {
            in.Fail();
            return false;
        }
        AddElement(std::move(element));
    }
    return in.Ok();
}

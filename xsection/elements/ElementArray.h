#pragma once

#include "xsection/elements/Element.h"

#include <bitset>
#include <ranges>

// Owns the elements of a template or of an evaluated profile, one of each type number. A pointer to one holds
// until it is removed or replaced. `for (c_RuMnPrElement& element : array.Items())` walks them by rising type
// number.
class c_RuMnPrElementArray {
public:
    // Both replace elements of the same type.
    bool AddElement(std::unique_ptr<c_RuMnPrElement> element);
    bool CopyElements(const c_RuMnPrElementArray& other, const c_RuMnBaseObject* owner);

    // By the type's number alone; null when there is none. While the array is being evaluated these look in
    // its parent too.
    c_RuMnPrElement* FindElement(const c_RuMnPrElemTipId& type) const {
        const std::size_t slot = SlotOf(type);
        m_askedFor[slot] = true;
        c_RuMnPrElement* const element = m_slots.empty() ? nullptr : m_slots[slot];
        if (element && element->GetElemTipId().number == type.number) return element;
        return element || m_parent ? Search(type) : nullptr;
    }
    c_RuMnPrElemPoint* FindPoint(const c_RuMnPrPointReference& reference) const {
        const c_RuMnPrElement* element = FindElement(reference.elementType);
        return element ? element->FindPointById(reference.pointId) : nullptr;
    }

    // Of some lines a section has either the one or the other. What an element of these types is built on,
    // and the array lacks, it finds on the line that is there, at the point of the same number.
    struct StandIns {
        c_RuMnPrElemTipIdArray seekers;
        std::vector<std::pair<c_RuMnPrElemTipId, c_RuMnPrElemTipId>> lines;
    };
    void SetStandIns(StandIns standIns) { m_standIns = std::move(standIns); }
    const c_RuMnPrElement* FindFor(const c_RuMnPrElement* seeker, const c_RuMnPrElemTipId& type) const {
        const c_RuMnPrElement* const element = FindElement(type);
        return element || !seeker ? element : FindStandIn(*seeker, type);
    }

    bool RemoveElement(const c_RuMnPrElemTipId& type);
    // Leaves it out of the walk, the count and the record. What is built on it still finds it, and so keeps
    // its place. Adding an element of the type shows that one.
    void HideElement(const c_RuMnPrElemTipId& type);
    bool IsHidden(const c_RuMnPrElemTipId& type) const { return IsHidden(type.number); }
    void RemoveConstructionLines();
    void DeleteAll();

    int GetCount() const { return static_cast<int>(m_entries.size() - m_hidden.size()); }
    auto Items() const {
        return m_entries |
               std::views::filter([this](const Entry& entry) { return !IsHidden(entry.typeNumber); }) |
               std::views::transform(ElementOf);
    }
    // Appends those that `types` lacks, and gives its size.
    int GetTypeIds(c_RuMnPrElemTipIdArray& types) const;

    // Evaluates the elements over and over until nothing changes, so they may name each other in any order;
    // what they name and the array lacks is looked for in `parent`, which may be null. Unless it is forced,
    // what is calculated stays as it is. Elements that name what is missing, or each other in a circle, end
    // up partly calculated. Gives the number of points that changed in the last pass.
    int Calculate(const c_RuMnPrElementArray* parent, bool force);
    void ResetAll();
    bool AreAllCalculated() const;
    void CopyPointsForEvaluation();

    // Load adds to the elements that are there.
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    struct Entry {
        std::int32_t typeNumber;
        std::unique_ptr<c_RuMnPrElement> element;
    };

    // Calculating a section asks for elements tens of thousands of times, half of them for ones that it
    // lacks. A slot holds one of the elements whose type numbers leave that remainder, or null when there is
    // none.
    static constexpr std::size_t SlotCount = 256;
    using SlotSet = std::bitset<SlotCount>;
    static std::size_t SlotOf(const c_RuMnPrElemTipId& type) {
        return static_cast<std::uint32_t>(type.number) % SlotCount;
    }
    static c_RuMnPrElement& ElementOf(const Entry& entry) { return *entry.element; }
    bool IsHidden(std::int32_t typeNumber) const {
        return !m_hidden.empty() && std::ranges::find(m_hidden, typeNumber) != m_hidden.end();
    }
    // With those that are hidden.
    auto All() const { return m_entries | std::views::transform(ElementOf); }
    void FillSlots();
    c_RuMnPrElement* Search(const c_RuMnPrElemTipId& type) const;
    const c_RuMnPrElement* FindStandIn(const c_RuMnPrElement& seeker, const c_RuMnPrElemTipId& type) const;

    class Dependencies;

    std::vector<Entry> m_entries;           // by rising type number
    std::vector<std::int32_t> m_hidden;     // type numbers
    std::vector<c_RuMnPrElement*> m_slots;  // empty, or SlotCount
    mutable SlotSet m_askedFor;             // by the element that is being evaluated
    const c_RuMnPrElementArray* m_parent = nullptr;
    StandIns m_standIns;
};

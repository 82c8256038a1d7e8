#pragma once

#include "xsection/elements/Element.h"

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
    c_RuMnPrElement* FindElement(const c_RuMnPrElemTipId& type) const;
    c_RuMnPrElemPoint* FindPoint(const c_RuMnPrPointReference& reference) const;

    bool RemoveElement(const c_RuMnPrElemTipId& type);
    void RemoveConstructionLines();
    void DeleteAll() { m_entries.clear(); }

    int GetCount() const { return static_cast<int>(m_entries.size()); }
    auto Items() const {
        return m_entries |
               std::views::transform([](const Entry& entry) -> c_RuMnPrElement& { return *entry.element; });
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

    std::vector<Entry> m_entries;  // by rising type number
    const c_RuMnPrElementArray* m_parent = nullptr;
};

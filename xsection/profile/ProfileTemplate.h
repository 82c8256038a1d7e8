#pragma once

#include "xsection/elements/ElementArray.h"

class c_RuMnPrProfil;

// A condition of a template. It is stored and copied; the evaluation doesn't ask it.
struct c_RuMnPrPrTmplPogoj {
    c_RuMnPrPointReference point;
    int value = 0;

    bool operator==(const c_RuMnPrPrTmplPogoj&) const = default;
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

class c_RuMnPrPrTmplPogojArray : public std::vector<c_RuMnPrPrTmplPogoj> {
public:
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

// One layer of a profile: elements, one of each type, that are evaluated against what the referenced profiles
// and the other templates have given.
class c_RuMnPrProfilTmpl : public c_RuMnBaseObject {
public:
    c_RuMnPrProfilTmpl();
    // The copies of the elements belong to `owner`.
    c_RuMnPrProfilTmpl(const c_RuMnPrProfilTmpl& other, const c_RuMnPrProfil* owner);

    // All but the ids.
    void Clear();
    void SwapContents(c_RuMnPrProfilTmpl& other);

    // In place of the element of that type. Always true.
    bool AddElement(std::unique_ptr<c_RuMnPrElement> element);
    // False when there is none.
    bool RemoveElement(const c_RuMnPrElemTipId& type) { return m_elements.RemoveElement(type); }
    // The same of what the user deletes: it's still known, though never saved, for one that he draws in its
    // place.
    bool SetAside(const c_RuMnPrElemTipId& type);
    // Null when there is none.
    const c_RuMnPrElement* FindSetAside(const c_RuMnPrElemTipId& type) const {
        return m_setAside.FindElement(type);
    }
    void RemoveXlines() { m_elements.RemoveConstructionLines(); }
    // Null when there is none.
    c_RuMnPrElement* FindElement(const c_RuMnPrElemTipId& type) const { return m_elements.FindElement(type); }
    const c_RuMnPrElementArray& GetElements() const { return m_elements; }
    // Appends the types that the list lacks, and gives its size.
    int CollectElemTipIds(c_RuMnPrElemTipIdArray& types) const { return m_elements.GetTypeIds(types); }

    void ResetElements() { m_elements.ResetAll(); }
    // True for an empty one too.
    bool IsCalculated() const { return m_elements.AreAllCalculated(); }
    // Elements that the template lacks are looked for in `parent`. Gives the number of points that changed in
    // the last pass.
    int Calculate(const c_RuMnPrElementArray* parent, bool force) {
        return m_elements.Calculate(parent, force);
    }

    c_RuMnPrPrTmplPogojArray conditions;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
    // Old files keep areas and lengths as plain elements, in lists of their own. These add them as what they
    // are.
    bool LoadOldAreas(RecordReader& in);
    bool LoadOldLengths(RecordReader& in);

private:
    c_RuMnPrElementArray m_elements;
    c_RuMnPrElementArray m_setAside;
};

class c_RuMnPrProfilTmplArray : public std::vector<std::unique_ptr<c_RuMnPrProfilTmpl>> {
public:
    // Null when there is none.
    c_RuMnPrProfilTmpl* FindTmpl(c_RuMnBaseObjectId id) const;
    // The first that has an element of the type.
    c_RuMnPrProfilTmpl* FindHolderOf(const c_RuMnPrElemTipId& type) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

#pragma once

#include "xsedit/sections/SectionChanges.h"

// What goes from the sections of an object when the user deletes elements there. It's named to him before.
class GoingElements {
public:
    explicit GoingElements(const c_RuMnPrProfil& named) : m_named(named) {}

    // The elements, with the areas on them, from a section that is calculated.
    void Add(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& types);

    std::string NameDeleted() const { return ElementNames(m_named, m_deleted); }
    // With what else of the user's is built on them, as a new wall on the corners of the former one. It stays
    // in the section, but isn't drawn until something has their place.
    std::string NameAll() const;

private:
    const c_RuMnPrProfil& m_named;
    c_RuMnPrElemTipIdArray m_deleted, m_builtOn;
};

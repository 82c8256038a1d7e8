#pragma once

#include "xsection/calc/building/SectionSide.h"
#include "xsection/elements/Quantities.h"

// A quantity that runs through points of the section's lines. A line that isn't there is left out, and
// without any the section has no such quantity.
template <typename Quantity>
class Outline {
public:
    Outline(const SectionSide& side, const TypeName& type) : m_side(side), m_type(type) {}

    Outline& Through(const TypeName& type, std::initializer_list<int> ids) {
        if (Has(type))
            for (const int id : ids) Add(m_side.Point(type, id));
        return *this;
    }
    Outline& Along(const TypeName& type) {
        for (int i = 0; i < PointCount(type); ++i) Add(m_side.Find(type)->GetPointReferenceAt(i));
        return *this;
    }

private:
    bool Has(const TypeName& type) const { return PointCount(type) > 0; }
    int PointCount(const TypeName& type) const {
        const c_RuMnPrElement* const line = m_side.Find(type);
        return line && line->IsCalculated() ? line->GetPointCount() : 0;
    }
    void Add(const PointRef& point) {
        if (!m_line) m_line.emplace(m_side.NewLine<Quantity>(m_type));
        m_line->Append(At(point));
    }

    const SectionSide& m_side;
    TypeName m_type;
    std::optional<Line> m_line;
};

using AreaOutline = Outline<c_RuMnPrPovrsina>;
using LengthOutline = Outline<c_RuMnPrDolzina>;

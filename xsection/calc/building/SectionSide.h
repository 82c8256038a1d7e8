#pragma once

#include "xsection/calc/SectionCalculation.h"
#include "xsection/calc/building/PointPhrases.h"

// An element that is being built. Its points stand in the order of the line and are numbered from 1 in the
// order in which they were said; other builders name them by these ids.
class Line {
public:
    explicit Line(c_RuMnPrElement& element) : m_element(element) {}

    PointRef Append(NewPoint point) { return m_element.AddPoint(std::move(point)); }
    PointRef Prepend(NewPoint point) { return m_element.InsertPointAtStart(std::move(point)); }
    PointRef Insert(int index, NewPoint point) { return m_element.InsertPointAt(index, std::move(point)); }
    // For a line that runs from left to right.
    PointRef Extend(Side end, NewPoint point) {
        return end == Side::Left ? Prepend(std::move(point)) : Append(std::move(point));
    }

    // A point that names itself, or one that names it in turn, is added as Later and gets its definition
    // here.
    static NewPoint Later() { return FirstOf(); }
    void Define(const PointRef& later, NewPoint point) { m_element.ReplacePoint(later, std::move(point)); }

    PointRef First() const { return m_element.GetFirstPointReference(); }
    PointRef Last() const { return m_element.GetLastPointReference(); }
    PointRef End(Side end) const { return end == Side::Left ? First() : Last(); }

    // For a line that grows from its middle: each point is then calculated after the one that it starts from.
    void CalculateInIdOrder() { m_element.SetCalculateInIdOrder(true); }
    c_RuMnPrElement& Element() const { return m_element; }

private:
    c_RuMnPrElement& m_element;
};

// One side of a section that is being built, so that one body builds both: types, parameters and "outwards"
// are those of this side. What has no side is built through either.
class SectionSide {
public:
    SectionSide(const c_RuRdPrecniCalculation2& calculation, c_RuMnPrProfil& profile, Side side);

    const c_RuRdPrecniCalculation2& calculation;
    c_RuMnPrProfil& profile;
    const Side side;

    SectionSide On(Side other) const { return {calculation, profile, other}; }
    double Sign() const { return OutwardSign(side); }
    AcGeVector2d Outwards(double run = 1, double rise = 0) const { return {Sign() * run, rise}; }
    AcGeVector2d Inwards(double run = 1, double rise = 0) const { return Outwards(-run, rise); }
    // Outwards at that slope, whatever its signs.
    AcGeVector2d Rising(const SlopeRatio& slope) const;
    AcGeVector2d Falling(const SlopeRatio& slope) const;

    const c_RuMnDataValFolder& Folder(ParameterFolder folder) const {
        return calculation.GetSideFolder(side, folder);
    }
    // The lines of the carriageway at this edge of the road.
    const CarriagewayTypes& Pavement() const;

    // A distance between labels, given in metres of a drawing at 1 : 100.
    double OnPaper(double distance) const;

    // None for a name that the design object lacks.
    c_RuMnPrElemTipId Type(const TypeName& name) const;
    c_RuMnPrElemTipIdArray Types(std::initializer_list<TypeName> names) const;
    PointRef Point(const TypeName& name, int id) const { return {Type(name), id}; }

    // Takes the place of the element of that type that was built before.
    template <typename Element = c_RuMnPrElement, typename... Arguments>
    Line NewLine(const TypeName& name, Arguments&&... arguments) const {
        return Put(std::make_unique<Element>(Type(name), std::forward<Arguments>(arguments)...));
    }
    Line Put(std::unique_ptr<c_RuMnPrElement> element) const {
        const Line line(*element);
        profile.AddElement(std::move(element));
        return line;
    }

    void Remove(std::initializer_list<TypeName> names) const;

    // An element as it was at the last Calculate, and good until the next one; null when there was none.
    c_RuMnPrElement* Find(const TypeName& name) const { return profile.FindElement(Type(name)); }
    // Calculates the profile without trying every choice again.
    void Calculate() const { profile.Calculate(false); }
    // None when the point isn't calculated.
    std::optional<AcGePoint2d> Place(const PointRef& point) const;
    // The end on this side of a line that runs from left to right.
    PointRef OuterEnd(const c_RuMnPrElement& line) const;

private:
    const c_RuMnPrElemTipMap& m_types;
};

// Rise over run of the faces in which base courses end.
inline constexpr double SteepFace = 5;

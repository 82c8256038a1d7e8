#pragma once

#include "tests/SameLine.h"
#include "tests/TestSections.h"
#include "tests/xsection/TestProfile.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineElements.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"

#include <gtest/gtest.h>

// A profile whose evaluated elements are put there by hand, so that elements and points can be tried without
// templates. Types are made as they are named.
class SketchedSection : public SectionSite {
public:
    c_RuMnPrElemTipId Type(std::string_view name) {
        return Object().GetPrElemTipMap().GetOrAddType(name, name, 3);
    }
    c_RuMnPrElementArray& Elements() { return profile.GetElements(); }

    template <typename Element = c_RuMnPrElement, typename... Arguments>
    Element& New(std::string_view name, Arguments&&... arguments) {
        auto element = std::make_unique<Element>(Type(name), std::forward<Arguments>(arguments)...);
        Element& added = *element;
        added.SetOwnerProfile(&profile);
        Elements().AddElement(std::move(element));
        return added;
    }
    // Through fixed points, and not calculated yet.
    template <typename Element = c_RuMnPrElement>
    Element& Line(std::string_view name, const AcGePoint2dArray& places) {
        Element& element = New<Element>(name);
        element.AddFixedPoints(places);
        return element;
    }
    // A calculated point in an element of its own.
    c_RuMnPrPointReference At(double x, double y) {
        return Line("POINT" + std::to_string(++m_points), {{x, y}}).GetFirstPointReference();
    }

    int Calculate(bool force = false) { return Elements().Calculate(nullptr, force); }
    // Of a point that is in no element.
    PointStatus Locate(c_RuMnPrElemPoint& point) {
        Calculate();
        return point.Calculate(&profile, nullptr, &Elements());
    }

    c_RuMnPrProfil profile{&Object()};

private:
    int m_points = 0;
};

inline std::unique_ptr<c_RuMnPrElemPointFix> FixedAt(double x, double y) {
    return std::make_unique<c_RuMnPrElemPointFix>(x, y);
}

inline testing::AssertionResult LiesAt(const c_RuMnPrElemPoint& point, const AcGePoint2d& expected) {
    if (!point.IsCalculated()) return testing::AssertionFailure() << "status " << int(point.GetStatus());
    return SameLine({point.GetPositionRef()}, {expected});
}

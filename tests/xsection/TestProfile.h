#pragma once

#include "tests/SameLine.h"
#include "tests/TestSections.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineElements.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"

#include <gtest/gtest.h>

// A profile of a design object, whose elements are told by the names of their types.
class TestProfile : public c_RuMnPrProfil {
public:
    explicit TestProfile(const SectionedRoute& object) : c_RuMnPrProfil(&object) {}

    c_RuMnPrElemTipId Type(std::string_view name) const {
        return GetElemTipMap()->GetOrAddType(name, "L_" + std::string(name), 3);
    }
    c_RuMnPrPointReference Point(std::string_view name, int id) const { return {Type(name), id}; }

    // The template's element, through fixed points.
    template <typename Element = c_RuMnPrElement>
    Element& Add(std::string_view name, const AcGePoint2dArray& points = {}) {
        auto element = std::make_unique<Element>(Type(name));
        for (const AcGePoint2d& p : points)
            element->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(p.x, p.y));
        return static_cast<Element&>(*FindTmplElement(AddElement(std::move(element))));
    }
    void AddVertical(std::string_view name, double x) {
        AddElement(
            std::make_unique<c_RuMnPrElementXline>(Type(name), AcGePoint3d{x, 0, 0}, AcGeVector3d{0, 1, 0}));
    }
    void AddHorizontal(std::string_view name, double y) {
        AddElement(
            std::make_unique<c_RuMnPrElementXline>(Type(name), AcGePoint3d{0, y, 0}, AcGeVector3d{1, 0, 0}));
    }
};

// A point that far from another.
inline std::unique_ptr<c_RuMnPrElemPointVector> StepFrom(const c_RuMnPrPointReference& base, double dx = 0,
                                                         double dy = 0) {
    auto point = std::make_unique<c_RuMnPrElemPointVector>(base);
    point->SetDirectionXY(dx, dy);
    point->SetLength(std::hypot(dx, dy));
    return point;
}

// Whether the evaluated element goes through these points. One that is missing or has failed has none.
inline testing::AssertionResult RunsThrough(const c_RuMnPrProfil& profile, std::string_view name,
                                            const AcGePoint2dArray& expected) {
    AcGePoint2dArray points;
    if (const c_RuMnPrElement* element = profile.FindElementByName(name)) element->GetPoints2d(points);
    return SameLine(points, expected) << " for " << name;
}

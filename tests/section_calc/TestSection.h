/*
 * Gives section tests a calculation to set up, run and question. The inputs wait in public fields
 * and in a tree of parameters until Build hands them to a new calculation, generates the section
 * and calculates its profile. So changes come first, Build next, and Points, Quantity and Runs
 * last: they read the profile, which the calculation owns and which can't be reached before Build.
 */
#pragma once

#include "platform/os/Format.h"
#include "tests/TestSections.h"
#include "xsection/calc/SectionCalculation.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineElements.h"
#include "xsection/elements/Quantities.h"

#include <gtest/gtest.h>
#include <functional>

// One section of the default road, two lanes of 3.5 m, over level ground at 100. A test changes what it is
// about, and calls Build.
class TestSection : public SectionSite {
public:
    TestSection() { parameters.AddRoadDefaults(); }

    // In each folder of that kind, wherever it stands in the tree.
    template <typename Value>
    void Set(ParameterFolder folder, Parameter id, Value value) {
        Set(folder, c_RuMnDataVal(id, value));
    }
    void Set(ParameterFolder folder, const c_RuMnDataVal& value) { SetBelow(parameters, folder, value); }

    // In place of the sidewalk.
    void DrainBy(CutDrainage kind) {
        Set(ParameterFolder::DrainageMode, Parameter::HasSidewalk, 0);
        Set(ParameterFolder::DrainageMode, Parameter::CutDrainageKind, static_cast<int>(kind));
    }
    void BreakSlopes(const c_RuRdLomiBrezineList& breaks) {
        // Fills and cuts get the same breaks. Each needs a value of its own, because SetBelow
        // finds the place to write by the id inside the value.
        for (const Parameter id : {Parameter::FillSlopeBreaks, Parameter::CutSlopeBreaks}) {
            c_RuMnDataVal value(id);
            value.SetLomiBrezine(&breaks);
            Set(ParameterFolder::Slopes, value);
        }
    }
    void MakeMotorway(MedianEdge median, double halfWidth) {
        // Kept in a field rather than in the tree; the calculation hears of it in Build. A
        // halfWidth of 1.5 puts 1.5 on the left and 1.5 on the right.
        motorway = true;
        Set(ParameterFolder::General, Parameter::MedianKind, static_cast<int>(median));
        Set(ParameterFolder::MedianLeft, Parameter::MedianWidthLeft, halfWidth);
        Set(ParameterFolder::MedianRight, Parameter::MedianWidthRight, halfWidth);
    }

    void Build(bool quantities = false, bool descriptions = false) {
        // A second Build replaces the calculation, so references taken from the former Profile()
        // are no longer valid.
        calculation = std::make_unique<c_RuRdPrecniCalculation2>(Object(), nullptr);
        calculation->SetVisinaNivelete(height);
        calculation->SetPrecniSklon(fall.left, fall.right);
        calculation->SetAvtocesta(motorway);
        calculation->SetStPasov(2);
        calculation->SetSirinaPasu(3.5);
        calculation->SetDodatnaSirina(extraWidth.left, extraWidth.right);
        calculation->SetNastavitve(&parameters);
        calculation->SetOdvodnja(drainage.left, drainage.right);
        ct_TerrainPointsArray points;
        for (const AcGePoint2d& point : ground) points.AddPoint(point.x, point.y, 0, "", "");
        calculation->SetTerrainPoints(points);
        const auto axis = Object().GetPrElemTipMap().GetOrAddType(Type::AxisLine.left, "PR_OSXLINE1", 9);
        Profile().AddElement(
            std::make_unique<c_RuMnPrElementXline>(axis, AcGePoint3d(), AcGeVector3d(0, 1, 0)));
        // Runs when the profile already holds the axis but nothing is generated yet, so the
        // callback can use Profile() to add elements that Generate will then find there.
        if (addLines) addLines();
        calculation->Generate(0, false, true, quantities, descriptions);
        Profile().Calculate(true);
    }

    c_RuMnPrProfil& Profile() const { return calculation->GetProfil(); }

    // Empty for an element that is missing or not calculated.
    AcGePoint2dArray Points(std::string_view type) const {
        AcGePoint2dArray points;
        if (const c_RuMnPrElement* element = Profile().FindElementByName(type)) element->GetPoints2d(points);
        return points;
    }

    // An area or a length; 0 for one that is missing or has no value.
    double Quantity(std::string_view type) const {
        // The cast gives null both for a missing element and for one that isn't a quantity; either
        // way the result stays 0.
        const auto* quantity = dynamic_cast<const c_RuMnPrKolicina*>(Profile().FindElementByName(type));
        double value = 0;
        if (quantity && quantity->GetKind() == ElementKind::Area) quantity->CalcArea(value);
        if (quantity && quantity->GetKind() == ElementKind::Length) quantity->CalcLength(value);
        return value;
    }

    // To a tenth of a millimetre.
    testing::AssertionResult Runs(std::string_view type, const AcGePoint2dArray& expected) const {
        const AcGePoint2dArray points = Points(type);
        const auto near = [](const AcGePoint2d& a, const AcGePoint2d& b) { return a.distanceTo(b) < 1e-4; };
        // The number and order of the points count too: a missing element has no points and so
        // matches just an empty expectation. With x as the sole difference, 3.50005 passes for 3.5
        // and 3.5002 doesn't.
        if (std::ranges::equal(points, expected, near)) return testing::AssertionSuccess();
        auto failure = testing::AssertionFailure() << type << " runs through";
        for (const AcGePoint2d& point : points) failure << FormatText(" {%.4lf, %.4lf},", point.x, point.y);
        return failure;
    }

    c_RuMnDataValFolder parameters;
    AcGePoint2dArray ground{{-50, 100}, {50, 100}};
    // Two above the default ground.
    double height = 102;
    BySide<double> fall{2.5, 2.5};
    BySide<double> extraWidth;
    BySide<c_RuRdPrecniOdvodnja> drainage;
    bool motorway = false;
    std::function<void()> addLines;  // which points of the section follow
    // Declared after parameters, whose address it is given, so that it is destroyed before them.
    std::unique_ptr<c_RuRdPrecniCalculation2> calculation;

private:
    // Overwrites a value where the folder has the wanted kind and already holds that id. Nothing
    // is added elsewhere, so a parameter paired with the wrong folder changes nothing and raises
    // no error. The search goes on below a match, which reaches folders of the same kind nested in
    // one another.
    static void SetBelow(c_RuMnDataValFolder& tree, ParameterFolder folder, const c_RuMnDataVal& value) {
        if (c_RuMnDataVal* held = tree.GetValues().GetDefaults().FindById(value.GetId());
            held && tree.GetId() == folder)
            *held = value;
        for (c_RuMnDataValFolder& below : tree.GetFolders()) SetBelow(below, folder, value);
    }
};

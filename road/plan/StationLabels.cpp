// The labels that tell stations: hectometres, kilometres and the main points of curves.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/curves/HorizontalCurve.h"
#include "design/objects/DesignObject.h"
#include "host/drawing/Colours.h"
#include "host/geometry/Arc2d.h"
#include "host/text/Stations.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "road/plan/AxisLabels.h"
#include "road/plan/PlanLabel.h"

#include <numbers>

namespace {

// Without a language library they are the Slovenian ones.
std::string NameOf(MainPointText text) {
    constexpr const char* Initial[] = {"ZP", "KP", "ZPL", "KPL", "ZL", "KL"};
    const std::string name = LoadRuviString(text);
    return name.empty() ? Initial[int(text) - int(MainPointText::StraightStart)] : name;
}

PlanLabel MainPointLabel(const c_RuMnDesignObject& object, Setting block) {
    const c_RuMnDesignNastavitve& settings = object.GetNastavitve();
    const c_BlockDesc* description = settings.GetBlockDesc(block);
    const std::string layer = description ? description->layer : "";
    PlanLabel label(object, description, settings.GetString(Setting::PlanLayerPrefix) + layer, Colour::Red);
    label.tags = {"OPIS", "STAC", "OPISZG", "OPISSP"};
    label.rank = LabelRank::MainPoint;
    return label;
}

void LabelMainPoints(const c_RuMnKrivLokPreh& curve, const PlanLabel& label, const c_RuMnUnits& units) {
    using enum MainPointText;
    using Curve = c_RuMnKrivLokPreh;
    std::string partBefore;
    const auto insert = [&](auto getPoint, double stac, MainPointText ends, MainPointText begins,
                            const std::string& partAfter) {
        c_Point2d point;
        double direction = 0;
        if (!(curve.*getPoint)(point, direction)) return;
        label.Insert(point, direction - std::numbers::pi / 2,
                     {NameOf(ends) + "-" + NameOf(begins), units.FormatStac(stac), partAfter, partBefore});
        partBefore = partAfter;
    };
    const auto transition = [&](double length) { return "L=" + units.Format(length, UnitFor::Transitions); };

    MainPointText ends = StraightEnd;
    if (curve.HasPrehodnica1()) {
        insert(&Curve::GetZacetekPrehodnice1, curve.GetStac(), ends, TransitionAtStraight,
               transition(curve.GetDolzinaPrehodnice1()));
        ends = TransitionAtArc;
    }
    const bool hasExit = curve.HasPrehodnica2();
    if (curve.GetDolzinaLoka() != 0) {
        insert(&Curve::GetZacetekLoka, curve.GetStacZacetkaLoka(), ends, ArcStart,
               "R=" + units.FormatRadij(curve.GetRadij()));
        insert(&Curve::GetKonecLoka, curve.GetStacKoncaLoka(), ArcEnd,
               hasExit ? TransitionAtArc : StraightStart,
               hasExit ? transition(curve.GetDolzinaPrehodnice2()) : "");
        ends = TransitionAtStraight;
    }
    if (hasExit) insert(&Curve::GetKonecPrehodnice2, curve.GetEndStac(), ends, StraightStart, "");
}

}  // namespace

void DrawOsKilometri(const c_RuMnDesignObject& object, const std::string& hectometreLayer,
                     const std::string& kilometreLayer) {
    PlanLabel hectometres(object, Setting::HectometreBlock, hectometreLayer, Colour::Yellow);
    PlanLabel kilometres(object, Setting::KilometreBlock, kilometreLayer, Colour::Yellow);
    if (hectometres.HasFailed() || kilometres.HasFailed() || IsOverlong(object.GetOs())) return;
    hectometres.tags = kilometres.tags = {"M"};

    constexpr double Step = 100;
    const double firstShown = std::ceil(object.AddStacOffset(0) / Step) * Step;
    const double first = object.SubtractStacOffset(firstShown);
    c_RuMnAlgnStacPoint place;
    for (int i = 0; object.GetOs().GetPositionAtStac(place, first + i * Step); ++i) {
        const double shown = firstShown + i * Step;
        if (const int hectometre = GetHectometre(shown); hectometre != 0 && hectometres) {
            hectometres.Insert(place.point, place.angle, {std::to_string(hectometre)});
        } else if (const int kilometre = GetKilometre(shown); kilometre != 0 && kilometres) {
            kilometres.Insert(place.point, place.angle, {"KM " + std::to_string(kilometre)});
        }
    }
}

void DrawOsStacOpisi(const c_RuMnDesignObject& object) {
    const PlanLabel left = MainPointLabel(object, Setting::MainPointLeftBlock);
    const PlanLabel right = MainPointLabel(object, Setting::MainPointRightBlock);
    if (!left || !right) return;

    for (const c_RuMnKrivina& element : object.GetOs().Items())
        if (const auto* curve = dynamic_cast<const c_RuMnKrivLokPreh*>(&element); curve && curve->HasLok())
            LabelMainPoints(*curve, curve->GetSmer() == c_Arc2d::Clockwise ? right : left, object.GetUnits());
}

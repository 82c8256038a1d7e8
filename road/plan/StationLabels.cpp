// The labels that tell stations: hectometres, kilometres and the main points of curves.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/curves/HorizontalCurve.h"
#include "design/objects/DesignObject.h"
#include "host/drawing/Colours.h"
#include "host/geometry/Arc2d.h"
#include "host/text/Stations.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/os/ShownNames.h"
#include "road/plan/AxisLabels.h"
#include "road/plan/PlanLabel.h"

#include <numbers>

namespace {

PlanLabel MainPointLabel(const c_RuMnDesignObject& object, Setting block) {
    const c_RuMnDesignNastavitve& settings = object.GetNastavitve();
    const c_BlockDesc* description = settings.GetBlockDesc(block);
    const std::string layer = description ? description->layer : "";
    // Without a description the label is false, and the layer's name isn't used.
    PlanLabel label(object, description, settings.GetString(Setting::PlanLayerPrefix) + layer, Colour::Red);
    // Replaces the tags of the description. Their order must match the values in LabelMainPoints:
    // name, station, the part after the point, the part before it.
    label.tags = {"OPIS", "STAC", "OPISZG", "OPISSP"};
    label.rank = LabelRank::MainPoint;
    return label;
}

// Each label names the part that follows its point and the one that precedes it, so the points
// have to be inserted in order along the curve. With both transitions, the first label has the
// entry's length after it, the second the radius after and that length before, the third the
// exit's length after and the radius before, and the last only the exit's length before.
void LabelMainPoints(const c_RuMnKrivLokPreh& curve, const PlanLabel& label, const c_RuMnUnits& units) {
    using Curve = c_RuMnKrivLokPreh;
    std::string partBefore;
    const auto insert = [&](auto getPoint, double stac, const char* name, const std::string& partAfter) {
        c_Point2d point;
        double direction = 0;
        if (!(curve.*getPoint)(point, direction)) return;
        // The label is turned a quarter clockwise from the curve's direction, so a direction of
        // pi/2 gives an unturned label.
        label.Insert(point, direction - std::numbers::pi / 2,
                     {ShownName(name), units.FormatStac(stac), partAfter, partBefore});
        partBefore = partAfter;
    };
    const auto transition = [&](double length) { return "L=" + units.Format(length, UnitFor::Transitions); };

    const bool hasEntry = curve.HasPrehodnica1(), hasExit = curve.HasPrehodnica2();
    if (hasEntry)
        insert(&Curve::GetZacetekPrehodnice1, curve.GetStac(), "KP-ZPL",
               transition(curve.GetDolzinaPrehodnice1()));
    if (curve.GetDolzinaLoka() != 0) {
        insert(&Curve::GetZacetekLoka, curve.GetStacZacetkaLoka(), hasEntry ? "KPL-ZL" : "KP-ZL",
               "R=" + units.FormatRadij(curve.GetRadij()));
        insert(&Curve::GetKonecLoka, curve.GetStacKoncaLoka(), hasExit ? "KL-KPL" : "KL-ZP",
               hasExit ? transition(curve.GetDolzinaPrehodnice2()) : "");
    }
    if (hasExit) insert(&Curve::GetKonecPrehodnice2, curve.GetEndStac(), "ZPL-ZP", "");
}

}  // namespace

void DrawOsKilometri(const c_RuMnDesignObject& object, const std::string& hectometreLayer,
                     const std::string& kilometreLayer) {
    PlanLabel hectometres(object, Setting::HectometreBlock, hectometreLayer, Colour::Yellow);
    PlanLabel kilometres(object, Setting::KilometreBlock, kilometreLayer, Colour::Yellow);
    // Only a block that is described but can't be had stops the drawing. If a description is
    // missing, that kind of label is left out below and the other is still drawn.
    if (hectometres.HasFailed() || kilometres.HasFailed() || IsOverlong(object.GetOs())) return;
    hectometres.tags = kilometres.tags = {"M"};

    constexpr double Step = 100;
    // Labels stand at round stations as shown, not as measured along the axis. If the axis starts
    // at 1230, the first shown is 1300, which lies 70 along the axis.
    const double firstShown = std::ceil(object.AddStacOffset(0) / Step) * Step;
    const double first = object.SubtractStacOffset(firstShown);
    c_RuMnAlgnStacPoint place;
    // Ends at the first station for which the axis gives no position.
    for (int i = 0; object.GetOs().GetPositionAtStac(place, first + i * Step); ++i) {
        const double shown = firstShown + i * Step;
        // A station whose hectometre is 0 is passed on to the kilometre, and where that is 0 as
        // well, nothing is drawn.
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

    // Elements of other kinds and curves without an arc are skipped. Clockwise curves get the
    // right block, the others the left one.
    for (const c_RuMnKrivina& element : object.GetOs().Items())
        if (const auto* curve = dynamic_cast<const c_RuMnKrivLokPreh*>(&element); curve && curve->HasLok())
            LabelMainPoints(*curve, curve->GetSmer() == c_Arc2d::Clockwise ? right : left, object.GetUnits());
}

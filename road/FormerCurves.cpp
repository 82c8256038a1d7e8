#include "road/FormerCurves.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/curves/HorizontalCurve.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/values/DataValue.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/widening/Widening.h"

namespace {

constexpr double Beside = 10;  // metres, of a line that was corrected

enum class CurveText {
    Removed = 51132,
    GivenBack = 51133,
    Widening = 51134,
    CrossFall = 51135,
    Cant = 51136,
    Lost = 51137
};

// Whether the cross-fall behind a curve goes on as it is before it. None where either has no record.
std::optional<bool> GoesStraightOn(const c_RuMnKrivina& curve, const c_RuMnKrivina* before,
                                   const c_RuRdRoadObject& road) {
    c_RuRdPrecniSklonKrivina own, ofBefore;
    if (!road.GetPrecniSklonKrivineRecord(&curve, own) || !road.GetPrecniSklonKrivineRecord(before, ofBefore))
        return std::nullopt;
    return own.GoesOnAfter(ofBefore);
}

// As the user reads it; empty when nothing was typed. A cross-fall that merely goes on behind the curve as it
// is before it belongs to the straight.
std::string TypedFor(const c_RuMnKrivina& curve, const c_RuMnKrivina* before, const c_RuRdRoadObject& road) {
    std::string typed;
    const auto add = [&](CurveText text, auto... numbers) {
        typed += (typed.empty() ? "" : ", ") + FormatText(LoadRuviString(text), numbers...);
    };
    if (const c_RuRdRazsiritev* own = road.GetRazsiritve().FindRazsiritev(&curve))
        add(CurveText::Widening, own->GetValues().inner, own->GetValues().outer);
    c_RuRdPrecniSklonKrivina crossFall;
    if (road.GetPrecniSklonKrivineRecord(&curve, crossFall)) {
        c_RuRdPrecniSklonKrivina own = crossFall;
        if (GoesStraightOn(curve, before, road) == true) {
            own.slopeAfter = UsualFall(road);
            own.roofAfter = false;
        }
        if (own.IsTyped(UsualFall(road))) add(CurveText::CrossFall, crossFall.slope, crossFall.slopeAfter);
    }
    c_RuMnDataVal cant;
    if (road.GetPrecniSklonKrivine(curve, DataType::RailCant, cant) && cant.GetDouble() != 0)
        add(CurveText::Cant, cant.GetDouble() * 1000);
    return typed;
}

void Tell(CurveText text, const c_RuRdRoadObject& road, const c_RuMnKrivina& curve,
          const std::string& typed) {
    const int number = curve.GetNumber().value_or(curve.GetIndex());
    GetEditorInterface().Prompt("\n" + road.GetName() + ": " +
                                FormatText(LoadRuviString(text), number, typed));
}

c_Point2d PlaceOf(const c_RuMnKrivLokPreh& curve, bool byApex) {
    c_Point2d place;
    if (byApex)
        curve.GetTeme(place);
    else
        curve.GetLok().GetMidPoint(place);
    return place;
}

// For a curve that is travelled the other way. The straight behind it is another one now.
void ChangeEnds(c_RuRdRoadObject& road, const c_RuMnKrivina& curve) {
    if (const c_RuRdRazsiritev* own = road.GetRazsiritve().FindRazsiritev(&curve)) {
        WideningValues widening = own->GetValues();
        std::swap(widening.entry, widening.exit);
        road.SetRazsiritev(curve, widening);
    }
    c_RuRdPrecniSklonKrivina crossFall;
    road.GetPrecniSklonKrivineRecord(&curve, crossFall);
    std::swap(crossFall.runEntry, crossFall.runExit);
    std::swap(crossFall.breakEntry, crossFall.breakExit);
    const c_RuRdPrecniSklonKrivina untouched;
    crossFall.slopeAfter = UsualFall(road);
    crossFall.roofAfter = untouched.roofAfter;
    crossFall.breakStraight = untouched.breakStraight;
    road.SetPrecniSklonKrivine(&curve, crossFall);
}

// The straight may have got another cross-fall since the curve was taken out of it.
void GoOnAfterPrevious(c_RuRdRoadObject& road, const c_RuMnKrivina& curve) {
    if (GoesStraightOn(curve, curve.GetPrev(), road) != false) return;
    c_RuRdPrecniSklonKrivina own, ofBefore;
    road.GetPrecniSklonKrivineRecord(&curve, own);
    road.GetPrecniSklonKrivineRecord(curve.GetPrev(), ofBefore);
    own.GoOnAfter(ofBefore);
    road.SetPrecniSklonKrivine(&curve, own);
}

}  // namespace

void FormerCurves::Keep(const c_RuRdRoadObject& road, const c_RuMnKrivina& removed) {
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(&removed);
    if (!curve) return;
    // It no longer knows its neighbours, but has its number among them.
    const c_RuMnKrivina* const before = road.GetOs().GetKrivinaAt(removed.GetIndex() - 2);
    KeepStraight(road, before, &removed);
    KeepStraight(road, &removed, road.GetOs().GetKrivinaAt(removed.GetIndex() - 1));
    // One for which nothing was typed is known too, or its successor would take the values of the one beside
    // it.
    const std::string all = TypedFor(removed, nullptr, road);
    if (all.empty() && removed.GetLength() == 0) return;
    const std::optional<bool> goesOn = GoesStraightOn(removed, before, road);
    c_RuMnBaseObjectId newest = removed.GetId();
    for (const c_RuMnKrivina& other : road.GetOs().Items()) newest = std::max(newest, other.GetId());
    const bool isByApex = curve->IsDefinedByApex(), isEnd = removed.GetLength() == 0;
    // An arc that has become an end has no place any more.
    if (isEnd && !isByApex) return Tell(CurveText::Lost, road, removed, all);
    Curve former{removed.GetId(),
                 newest,
                 isByApex,
                 PlaceOf(*curve, isByApex),
                 road.TakeCurveValues(removed),
                 isEnd,
                 goesOn == true ? before->GetId() : c_RuMnBaseObjectId()};
    // Undo takes out a curve that was laid in the place of another.
    std::erase_if(m_curves, [&](const Curve& earlier) { return earlier.place.IsEqual(former.place); });
    m_curves.push_back(std::move(former));
    std::string lost = TypedFor(removed, before, road);
    if (lost.empty() && goesOn == false && !isEnd) {
        // The straight before it goes on as it is, and has another cross-fall than there was behind the
        // curve.
        c_RuRdPrecniSklonKrivina crossFall;
        road.GetPrecniSklonKrivineRecord(&removed, crossFall);
        lost = FormatText(LoadRuviString(CurveText::CrossFall), crossFall.slope, crossFall.slopeAfter);
    }
    if (!lost.empty()) Tell(CurveText::Removed, road, removed, lost);
}

void FormerCurves::KeepStraight(const c_RuRdRoadObject& road, const c_RuMnKrivina* from,
                                const c_RuMnKrivina* to) {
    const std::optional<c_Point2d> start = ApexOf(from), end = ApexOf(to);
    c_RuRdPrecniSklonKrivina crossFall;
    if (!start || !end || !road.GetPrecniSklonKrivineRecord(from, crossFall)) return;
    // It may have been kept before, when an apex stood a little aside. Very short ones have another one
    // beside them.
    const double same = std::min(Beside, start->GetDistanceTo(*end) / 2);
    std::erase_if(m_straights,
                  [&](const Straight& earlier) { return earlier.DistanceTo(*start, *end) < same; });
    // One that changes its fall on the way has none that holds from the other end too.
    if (crossFall.IsStraightTyped(UsualFall(road)) && !crossFall.breakStraight.on)
        m_straights.push_back({*start, *end, crossFall.slopeAfter, crossFall.roofAfter});
}

double FormerCurves::Straight::DistanceTo(const c_Point2d& start, const c_Point2d& end) const {
    return std::max((isTurned ? to : from).GetDistanceTo(start), (isTurned ? from : to).GetDistanceTo(end));
}

double FormerCurves::Curve::DistanceTo(const c_RuMnKrivina& curve) const {
    const auto* const now = dynamic_cast<const c_RuMnKrivLokPreh*>(&curve);
    const bool isLaidSince = now && newestThen < now->GetId();
    const bool isOfKind = isLaidSince && (now->GetLength() > 0 || (isEnd && !now->GetPrev()));
    return isOfKind ? PlaceOf(*now, isByApex).GetDistanceTo(place) : INFINITY;
}

bool FormerCurves::GiveBack(c_RuRdRoadObject& road) {
    bool hasGiven = false;
    for (const c_RuMnKrivina& curve : road.GetOs().Items()) {
        const bool hasCurve = GiveCurveBack(road, curve), hasStraight = GiveStraightBack(road, curve);
        if (!hasCurve && !hasStraight) continue;
        hasGiven = true;
        // Of a curve that is travelled the other way there may be nothing left.
        if (const std::string typed = TypedFor(curve, curve.GetPrev(), road); !typed.empty())
            Tell(CurveText::GivenBack, road, curve, typed);
    }
    return hasGiven;
}

bool FormerCurves::GiveCurveBack(c_RuRdRoadObject& road, const c_RuMnKrivina& curve) {
    // Undo has brought it back, with its values.
    std::erase_if(m_curves, [&](const Curve& former) { return former.id == curve.GetId(); });
    const auto nearest =
        std::ranges::min_element(m_curves, {}, [&](const Curve& former) { return former.DistanceTo(curve); });
    if (nearest == m_curves.end() || nearest->DistanceTo(curve) > Beside) return false;
    const bool gives = TypedFor(curve, curve.GetPrev(), road).empty();
    if (gives) {
        road.RestoreCurveValues(curve, nearest->values);
        if (nearest->isTurned) ChangeEnds(road, curve);
        if (IsInStraightBehind(nearest->straight, curve)) GoOnAfterPrevious(road, curve);
    }
    for (Curve& former : m_curves)
        if (former.straight == nearest->id) former.straight = curve.GetId();
    m_curves.erase(nearest);
    return gives;
}

bool FormerCurves::IsInStraightBehind(c_RuMnBaseObjectId start, const c_RuMnKrivina& curve) const {
    for (const c_RuMnKrivina* before = curve.GetPrev(); before; before = before->GetPrev())
        if (before->GetId() == start) return true;
    const auto former = std::ranges::find(m_curves, start, &Curve::id);
    return former != m_curves.end() && IsInStraightBehind(former->straight, curve);
}

bool FormerCurves::GiveStraightBack(c_RuRdRoadObject& road, const c_RuMnKrivina& curve) {
    const std::optional<c_Point2d> start = ApexOf(&curve), end = ApexOf(curve.GetNext());
    if (!start || !end) return false;
    const auto distanceTo = [&](const Straight& former) {
        return former.isTurned ? former.DistanceTo(*start, *end) : INFINITY;
    };
    const auto straight = std::ranges::min_element(m_straights, {}, distanceTo);
    if (straight == m_straights.end() || distanceTo(*straight) >= Beside) return false;
    c_RuRdPrecniSklonKrivina crossFall;
    road.GetPrecniSklonKrivineRecord(&curve, crossFall);
    if (crossFall.IsStraightTyped(UsualFall(road))) return false;
    crossFall.slopeAfter = straight->isRoof ? straight->slope : -straight->slope;
    crossFall.roofAfter = straight->isRoof;
    road.SetPrecniSklonKrivine(&curve, crossFall);
    m_straights.erase(straight);
    return true;
}

void FormerCurves::TurnRound() {
    for (Curve& former : m_curves) former.isTurned = !former.isTurned;
    for (Straight& former : m_straights) former.isTurned = !former.isTurned;
}

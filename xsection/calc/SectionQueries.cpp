// What the owner asks about a section that was built.

#include "xsection/calc/SectionCalculation.h"
#include "xsection/elements/Quantities.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>

namespace {

// A missing element and one that isn't calculated both come back as null, so callers need a single
// test before they use the result.
const c_RuMnPrElement* FindCalculated(const c_RuMnPrProfil& profile, std::string_view type) {
    const c_RuMnPrElement* const element = profile.FindElementByName(type);
    return element && element->IsCalculated() ? element : nullptr;
}

// Takes null as well, so a failed lookup can be passed straight in. The optional holds a copy of
// the position, not a reference into the profile.
std::optional<AcGePoint2d> PlaceOf(const c_RuMnPrElemPoint* point) {
    return point && point->IsCalculated() ? std::optional(point->GetPositionRef()) : std::nullopt;
}

}  // namespace

const c_RuMnPrProfil& c_RuRdPrecniCalculation2::AsDrawn() const {
    const c_RuMnPrProfilDef* const definition = m_Profil.GetProfilDef();
    return definition ? definition->GetProfil() : m_Profil;
}

// One slope on each side is enough, fill or cut; a side with neither makes the whole answer false.
bool c_RuRdPrecniCalculation2::DoSlopesMeetGround() const {
    const c_RuMnPrProfil& profile = AsDrawn();
    return std::ranges::all_of(BothSides, [&](Side side) {
        return FindCalculated(profile, Type::FillSlope[side]) ||
               FindCalculated(profile, Type::CutSlope[side]);
    });
}

// Looks for the outermost point over both ground lines together, whichever of them the profile
// has. When it returns false, the caller's point keeps its value.
bool c_RuRdPrecniCalculation2::GetSectionEdgePoint(Side side, AcGePoint2d& point) const {
    const c_RuMnPrProfil& profile = AsDrawn();
    c_RuMnPrElemTipIdArray ground;
    for (const TypeName& type : {Type::Ground, Type::StrippedGround})
        if (const c_RuMnPrElement* element = profile.FindElementByName(type[side]))
            ground.push_back(element->GetElemTipId());
    const auto edge =
        PlaceOf(side == Side::Left ? profile.FindLeftmostPoint(ground) : profile.FindRightmostPoint(ground));
    point = edge.value_or(point);
    return edge.has_value();
}

// Fills nine places for each side and overwrites them all: what isn't there leaves an empty
// optional in its place, so the positions of the others don't shift.
bool c_RuRdPrecniCalculation2::CollectTrupPoints(c_RuRdTrupPoints& points) const {
    const c_RuMnPrProfil& profile = AsDrawn();
    const c_RuMnPrElement* const asphalt =
        FindCalculated(profile, GetCarriagewayTypes(Carriageway::Single).surface.left);
    for (const Side side : BothSides) {
        // The index goes to GetPointAt and counts from 0 here; it isn't one of the PointId
        // numbers, which are looked up with FindPointById.
        const auto at = [&](const TypeName& type, int index) {
            const c_RuMnPrElement* const element = FindCalculated(profile, type[side]);
            return PlaceOf(element ? element->GetPointAt(index) : nullptr);
        };
        // Returns a copy, which matters because both arguments are temporaries. The first wins
        // where both exist: fill before cut, gutter before swale.
        const auto either = [](const auto& first, const auto& second) { return first ? first : second; };
        AcGePoint2d edge;
        // The order is the contract with the copying below: from the section's edge inwards to the
        // asphalt.
        const std::optional<AcGePoint2d> fromOutside[] = {
            GetSectionEdgePoint(side, edge) ? std::optional(edge) : std::nullopt,
            at(Type::Ditch, 2),
            at(Type::Ditch, 1),
            at(Type::Berm, 1),
            at(Type::Berm, 0),
            either(at(Type::FillSlope, 0), at(Type::CutSlope, 0)),
            at(Type::Sidewalk, 0),
            either(at(Type::Gutter, 1), at(Type::Swale, 2)),
            PlaceOf(!asphalt             ? nullptr
                    : side == Side::Left ? asphalt->GetLeftmostPoint()
                                         : asphalt->GetRightmostPoint())};
        if (side == Side::Left) {
            std::ranges::copy(fromOutside, points.begin());
        } else {
            // Written from the back, so the whole array runs from left to right: the left edge is
            // at index 0 and the left asphalt end at 8, the right edge is last and the right
            // asphalt end ninth from the back.
            std::ranges::copy(fromOutside, points.rbegin());
        }
    }
    return true;
}

bool c_RuRdPrecniCalculation2::GetAsfaltEndPoints(AcGePoint2d& first, AcGePoint2d& last) const {
    const c_RuMnPrProfil& profile = AsDrawn();
    const auto surface = [&](Side side) {
        return profile.FindElementByName(GetCarriagewayTypes(GetOuterCarriageway(side)).surface[side]);
    };
    const auto take = [](const c_RuMnPrElemPoint* point, AcGePoint2d& place) {
        if (point && point->IsCalculated()) place = point->GetPositionRef();
    };
    const c_RuMnPrElement* const left = surface(Side::Left);
    // Without a beginning on the left, neither place is touched, even if the right surface exists;
    // the result is true all the same.
    if (!left || !left->GetFirstPoint()) return true;
    take(left->GetFirstPoint(), first);
    if (const c_RuMnPrElement* const right = surface(Side::Right)) take(right->GetLastPoint(), last);
    return true;
}

bool c_RuRdPrecniCalculation2::GetRefTocka(AcGePoint2d& point) const {
    point = m_RefTocka;
    return true;
}

// False means only that the type isn't a quantity known here. An area that is missing or can't be
// computed gives true with the value left cleared.
bool c_RuRdPrecniCalculation2::GetQuantity(DataType type, c_RuMnDataVal& value) const {
    value.Clear();
    const c_RuMnPrProfil& profile = AsDrawn();
    // The left name is enough, since the three areas asked for below have one name for both sides.
    const auto answerArea = [&](const TypeName& name) {
        const auto* const element =
            dynamic_cast<const c_RuMnPrPovrsina*>(profile.FindElementByName(name.left));
        if (double area = 0; element && element->CalcArea(area)) value.SetDouble(area);
        return true;
    };
    if (type == DataType::CutArea) return answerArea(Type::CutArea);
    if (type == DataType::FillArea) return answerArea(Type::FillArea);
    if (type == DataType::BaseCourseArea) return answerArea(Type::UpperBaseCourseArea);
    // Relies on the order of the enumerators: whatever lies from CutArea to Quantity5 and wasn't
    // answered above gets 0.
    if (type < DataType::CutArea || type > DataType::Quantity5) return false;
    value.SetDouble(0);
    return true;
}

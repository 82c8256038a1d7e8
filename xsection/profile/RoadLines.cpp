/*
 * Tells what role a line plays in a profile, such as ground, wall, slope or formation. Most
 * answers rest on the exact name of the line's element type, while walls and borders are told by
 * template membership together with width or with how their points are built. The ground is first
 * found by name and then compared by type id, and the formation tests build on whether the
 * profile's definition is a measured section. Nothing is kept between calls, so an answer holds
 * only for the profile as it stands.
 */
#include "xsection/profile/RoadLines.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/StandIns.h"
#include "xsection/stations/OwnMeasures.h"
#include "xsection/stations/ProfileDefinition.h"

// Case counts, and a line without a type matches no name.
bool IsOneOf(const c_RuMnPrElement& line, std::initializer_list<std::string_view> names) {
    const c_RuMnPrElemTip* const type = line.GetElemTip();
    return type && std::ranges::count(names, type->name) > 0;
}

// The type comes from the profile's map, so the answer doesn't depend on an element of that type
// being there.
bool IsAxisPoint(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point) {
    const c_RuMnPrElemTipMap* const types = profile.GetElemTipMap();
    const c_RuMnPrElemTip* const type = types ? types->FindById(point.elementType) : nullptr;
    return type && (type->name == AxisPointName || type->name == TrackPointName);
}

// The spelling in capitals wins where both are found.
const c_RuMnPrElement* FindGround(const c_RuMnPrProfil& profile) {
    const c_RuMnPrElement* const ground = profile.FindElementByName("ZEMIN");
    return ground ? ground : profile.FindElementByName("Zemin");
}

const c_RuMnPrElement* FindStrippedGround(const c_RuMnPrProfil& profile) {
    return profile.FindElementByName("HUMUS");
}

bool IsGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElement* const ground = FindGround(profile);
    return (ground && ground->GetElemTipId() == type) || IsStrippedGround(profile, type);
}

bool IsStrippedGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElement* const stripped = FindStrippedGround(profile);
    return stripped && stripped->GetElemTipId() == type;
}

bool IsWall(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    // Measured across only, whatever the height: ends at x = 4 and x = 7 still pass, 4 and 7.5
    // don't.
    constexpr double Widest = 3;  // metres
    const c_RuMnPrElemPoint *const left = line.GetLeftmostPoint(), *const right = line.GetRightmostPoint();
    return profile.FindTmplElement(line.GetElemTipId()) && left && right &&
           right->GetPositionRef().x - left->GetPositionRef().x <= Widest;
}

bool IsBorder(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    // A line without active points passes too. The kind is tested first, as the cast result is
    // dereferenced unchecked.
    return !profile.FindTmplElement(line.GetElemTipId()) &&
           std::ranges::all_of(line.GetActivePointArray(), [&](const auto& point) {
               return point->GetKind() == PointKind::Vector &&
                      !IsAxisPoint(profile, DirectedPoint::Cast(point.get())->basePoint);
           });
}

bool IsBermOrShoulder(const c_RuMnPrElement& line) {
    return std::ranges::any_of(BermsAndShoulders, [&](const auto& names) {
        return IsOneOf(line, {names.first, names.second});
    });
}

bool IsCutSlope(const c_RuMnPrElement& line) {
    const c_RuMnPrElemTip* const type = line.GetElemTip();
    return type && IsCutSlope(*type);
}

bool IsCutSlope(const c_RuMnPrElemTip& type) {
    return type.name == "BREZINA_VKOP_LEVO" || type.name == "BREZINA_VKOP_DESNO";
}

bool IsSlope(const c_RuMnPrElement& line) {
    return IsCutSlope(line) || IsOneOf(line, {"BREZINA_NASIP_LEVO", "BREZINA_NASIP_DESNO"});
}

bool IsBankSlope(const c_RuMnPrElement& line) {
    return IsOneOf(line, {"BREZINA_LEVO", "BREZINA_DESNO"});
}

bool IsBesideTrack(const c_RuMnPrProfil& profile) {
    // A profile without a definition gives false as well.
    return dynamic_cast<const MeasuredSection*>(profile.GetProfilDef()) != nullptr;
}

bool IsFormation(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    return IsBesideTrack(profile) &&
           IsOneOf(line, {"PLANUM", "PLANUMD1", "PLANUMD2", "PLANUMD3", "TAMPON_VMES", "TAMPON"});
}

bool IsBreakOfFormation(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point) {
    // An id, not an index into the points.
    constexpr int Break = 1;
    const c_RuMnPrElement* const line = profile.FindElement(point.elementType);
    return line && point.pointId == Break && IsFormation(profile, *line);
}

// Goes down one step only; a step of another distance mode gives a default reference.
c_RuMnPrPointReference FindPointBelow(const c_RuMnPrElemPoint& point) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&point);
    return step && step->distanceMode == c_RuMnPrElemPointVector::DistanceMode::None
               ? step->basePoint
               : c_RuMnPrPointReference();
}

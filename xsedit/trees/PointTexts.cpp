/*
 * Puts the definitions of section points and the conditions of their alternatives into words for
 * display. DescribePoint picks the text by the point's kind, and DescribeConditions joins one
 * piece per condition; both turn to the overloads of Describe for what has parameters. These take
 * their wording from LoadRuviString and fill it with names from the profile and formatted numbers.
 * Nothing is kept between calls.
 */
#include "xsedit/trees/PointTexts.h"

#include "host/text/NumberText.h"
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/PointConditions.h"
#include "xsection/profile/Profile.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/trees/TreeTexts.h"

namespace {

std::string Number(double value) {
    // Only three decimals survive, so 0.0004 is already "0.000" before the zeros are trimmed.
    std::string text = FormatText("%.3lf", value);
    return TrimTrailingZeros(text);
}

// As the section is drawn, where slopes are typed too.
std::string Direction(const c_RuMnPrProfil& profile, const AcGeVector2d& direction) {
    // Subtracting from 0 rather than negating keeps the x of a vertical direction from turning
    // into -0, which printf-style formatting would show with a minus sign.
    const double x = IsDrawnMirrored(profile) ? 0 - direction.x : direction.x;
    return "dy:dx = " + Number(direction.y) + ":" + Number(x);
}

std::string Name(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    std::string name;
    profile.GetElemTipName(type, name);
    return name;
}

std::string Name(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point) {
    std::string name;
    profile.GetPointRefName(point, name);
    return name;
}

std::string Names(const c_RuMnPrProfil& profile, const auto& named, const char* separator) {
    std::string names;
    // Only the first entry sits at data(), so it alone gets no separator: points A.1 and B.2 with
    // "->" give "A.1->B.2". The test needs contiguous storage and a loop by reference, since a
    // copy would have another address.
    for (const auto& one : named) names += (&one == named.data() ? "" : separator) + Name(profile, one);
    return names;
}

std::string Distance(const c_RuMnPrElemPointVector& point) {
    using enum c_RuMnPrElemPointVector::DistanceMode;
    switch (point.distanceMode) {
        case None:
            return "";
        case Length:
            return "L = " + Number(point.value);
        case DeltaX:
            return "DX = " + Number(point.value);
        case DeltaY:
            return "DY = " + Number(point.value);
        case AbsoluteX:
            return "X = " + Number(point.value);
        case AbsoluteY:
            return "Y = " + Number(point.value);
        default:
            return "???";
    }
}

std::string Describe(const c_RuMnPrProfil& profile, const c_RuMnPrElemPointVector& point) {
    // Mode None leaves both the direction and the distance empty, so only the base point is named.
    const bool moves = point.distanceMode != c_RuMnPrElemPointVector::DistanceMode::None;
    return FormatText(LoadRuviString(TreeText::Vector), Name(profile, point.basePoint),
                      moves ? Direction(profile, point.direction.vector) : "", Distance(point));
}

std::string Describe(const c_RuMnPrProfil& profile, const c_RuMnPrElemPointIntersect& point) {
    return FormatText(LoadRuviString(TreeText::Intersection), Name(profile, point.basePoint),
                      Direction(profile, point.direction.vector), Names(profile, point.elementTypes, ","));
}

std::string Describe(const c_RuMnPrProfil& profile, const c_RuMnPrElemPointIntersect_Vector& point) {
    return FormatText(LoadRuviString(TreeText::RayIntersection), Name(profile, point.first),
                      Name(profile, point.second), Direction(profile, point.firstDirection),
                      Direction(profile, point.secondDirection));
}

// The leading space parts the limit from the names before it, and %f writes six decimals, so Above
// with 0.5 gives " > 0.500000". Any mode but Above is shown as "<".
std::string Limit(const auto& condition) {
    return FormatText(" %s %f", condition.mode == LimitSide::Above ? ">" : "<", condition.limit);
}

std::string Describe(const c_RuMnPrProfil& profile, const c_RuMnPrElemPointIf_Condition& condition) {
    using Existence = c_RuMnPrElemPointIf_Condition_ElementExistance;
    if (const auto* existence = dynamic_cast<const Existence*>(&condition))
        return FormatText(LoadRuviString(existence->mode == Existence::Mode::AllExist ? TreeText::Exist
                                                                                      : TreeText::DontExist),
                          Names(profile, existence->elementTypes, " "));
    if (const auto* distance = dynamic_cast<const c_RuMnPrElemPointIf_Condition_PointDistance*>(&condition))
        return FormatText(LoadRuviString(TreeText::Distance),
                          Names(profile, distance->points, "->") + Limit(*distance));
    if (const auto* height = dynamic_cast<const c_RuMnPrElemPointIf_Condition_RelHeight*>(&condition))
        return FormatText(LoadRuviString(TreeText::HeightAbove),
                          Name(profile, height->point) + Limit(*height));
    // A condition of any other class adds nothing to the text that DescribeConditions joins.
    return "";
}

}  // namespace

std::string DescribePoint(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point) {
    using enum PointKind;
    // The casts below are unchecked, so GetKind must agree with the actual class of the point;
    // otherwise their behaviour is undefined. With no default label, compilers can warn of an
    // enumerator that is missing here, and a value without a case ends at Unknown.
    switch (point.GetKind()) {
        case Fixed:
            return LoadRuviString(TreeText::Fixed);
        case GlobalIntersection:
            return LoadRuviString(TreeText::GlobalIntersection);
        case Global:
            return LoadRuviString(TreeText::Global);
        case Intersection:
            return Describe(profile, static_cast<const c_RuMnPrElemPointIntersect&>(point));
        case Middle:
            return LoadRuviString(TreeText::Middle);
        case SeparateXY:
            return LoadRuviString(TreeText::SeparateXY);
        case Vector:
            return Describe(profile, static_cast<const c_RuMnPrElemPointVector&>(point));
        case ElementIntersection:
            return LoadRuviString(TreeText::ElementIntersection);
        case RayIntersection:
            return Describe(profile, static_cast<const c_RuMnPrElemPointIntersect_Vector&>(point));
        // The alternatives aren't described here; ElementTree::AddPoint gives each a row of its
        // own.
        case Conditional:
            return LoadRuviString(TreeText::Conditional);
    }
    return LoadRuviString(TreeText::Unknown);
}

std::string DescribeConditions(const c_RuMnPrProfil& profile,
                               const c_RuMnPrElemPointIf_ConditionArray& conditions) {
    // Without this an empty list would read as the bare opening text with no condition after it.
    if (conditions.empty()) return LoadRuviString(TreeText::Unconditional);
    std::string text = LoadRuviString(TreeText::When);
    for (const auto& condition : conditions) text += Describe(profile, *condition);
    return text;
}

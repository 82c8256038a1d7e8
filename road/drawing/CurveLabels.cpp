/*
 * Turns values of an axis or grade line element, or of a section, into the texts that label
 * attributes show. CurveValueTexts and SectionValueTexts return functions that are called later
 * with a data type and hold only references to the object and its element. For elements HasValue
 * is asked first, so a value that the element lacks becomes an empty text and not a number.
 */
#include "road/drawing/CurveLabels.h"

#include "alignment/curves/Curve.h"
#include "road/RoadObject.h"
#include "xsection/stations/ProfileDefinition.h"

// An element without an arc, as both ends of an axis are, still keeps the radius that its arc would get.
bool HasValue(const c_RuMnKrivina& curve, DataType type) {
    using enum DataType;
    switch (type) {
        case CurveLength:
        case ArcLength:
        case Radius:
        case EntryTangent:
        case ExitTangent:
        case EntryTangentX:
        case ExitTangentX:
        case ExternalDistance:
        case Superelevation:
        case RailCant:
            // Both are asked: an axis end with radius 300 but no arc gives false, and so does an
            // arc of radius 0.
            return curve.HasLok() && curve.GetRadij() != 0;
        case EntryTransitionLength:
        case EntryClothoidParameter:
            return curve.GetDolzinaPrehodnice1() != 0;
        case ExitTransitionLength:
        case ExitClothoidParameter:
            return curve.GetDolzinaPrehodnice2() != 0;
        // Station, height and grades don't depend on an arc, so an apex without one still shows
        // them while R, T and Y stay empty.
        default:
            return true;
    }
}

AttributeTextSource CurveValueTexts(const c_RuMnDesignObject& object, const c_RuMnKrivina& curve) {
    return [&object, &curve](DataType type) {
        std::string text;
        if (!HasValue(curve, type)) return text;
        // A road makes the text itself; for other objects the curve does, in the object's units.
        if (const auto* road = dynamic_cast<const c_RuRdRoadObject*>(&object)) {
            road->GetKrivinaDataVal(curve, type, text);
        } else {
            curve.GetDataValText(type, text, object.GetUnits());
        }
        return text;
    };
}

AttributeTextSource SectionValueTexts(const c_RuMnDesignObject& object, const c_RuMnPrProfilDef& section) {
    return [&object, &section](DataType type) {
        std::string text;
        section.GetDataValText(type, text, object.GetUnits());
        return text;
    };
}

c_BlockDesc DescribeApexLabel(std::string blockName, std::string fileName, double scale) {
    using enum DataType;
    constexpr std::pair<const char*, DataType> Attributes[] = {
        {"STAC", ApexStation},   {"VISINA", ApexHeight}, {"R", Radius},     {"T", EntryTangent},
        {"Y", ExternalDistance}, {"PN", GradeBefore},    {"SN", GradeAfter}};
    c_BlockDesc label{.blockName = std::move(blockName), .fileName = std::move(fileName), .scale = scale};
    for (const auto& [tag, type] : Attributes) label.attributes.emplace_back(type, tag);
    return label;
}

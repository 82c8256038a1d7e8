/*
 * Turns the sections and curves of a road into tables of text. ListSections is the common core: it
 * takes the sections that IsListed lets through, in the order of the road's list, and has RowOf
 * ask each for its texts. ListSectionValues calculates the sections before that, so it needs a
 * road that it may change. ListStakeOut reads what is there and adds the rows of the curves behind
 * those of the sections.
 */
#include "road/reports/StationReports.h"

#include "alignment/Alignment.h"
#include "model/values/ValueId.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/sections/SectionMeter.h"
#include "xsection/stations/OwnMeasures.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

using enum DataType;

// Of a section or a curve.
Report::Row RowOf(const auto& source, const c_DataDescArray& types, const c_RuMnUnits& units) {
    Report::Row row;
    // The cell is added before the value is asked for and the answer is ignored, so a row has a
    // cell for each type and stays in step with the titles where a value is missing.
    for (const DataType type : types) source.GetDataValText(type, row.emplace_back(), units);
    return row;
}

// One beyond a shortened axis waits for that to reach it again.
bool IsListed(const c_RuMnPrProfilDef& section) {
    return !section.IsAutomatic() && section.GetPosition().IsValid();
}

Report ListSections(const c_RuRdRoadObject& road, const c_DataDescArray& types) {
    Report report;
    for (const DataType type : types) report.titles.push_back(c_DataDesc::GetTypeName(type));
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
        if (IsListed(section)) report.rows.push_back(RowOf(section, types, road.GetUnits()));
    return report;
}

// Where a railway's track lies beside the axis, whose points the list has.
void AddOffsetsOfTrack(const c_RuRdRoadObject& road, Report& report) {
    std::vector<double> offsets;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        const auto* const measured = dynamic_cast<const MeasuredSection*>(&section);
        if (IsListed(section)) offsets.push_back(measured ? measured->GetOffsetFromAxis() : 0);
    }
    // Holds for an empty list too, so a road without listed sections gets no such column.
    if (std::ranges::all_of(offsets, [](double offset) { return offset == 0; })) return;
    report.titles.push_back(c_DataDesc::GetTypeName(OffsetFromAxis));
    // Row i belongs to offset i because both lists were filled in the same order through IsListed.
    // A different condition in one of them would put offsets into the wrong rows or beyond the
    // last.
    for (std::size_t i = 0; i < offsets.size(); ++i)
        report.rows[i].push_back(FormatText("%.3lf", offsets[i]));
}

}  // namespace

Report ListSectionValues(c_RuRdRoadObject& road, const c_DataDescArray& types) {
    JobMeter meter = MeterOfSections(road.GetPrProfilDefSeznam().GetCount());
    for (c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        meter.next();
        if (IsListed(section)) road.CalcPrecni(section, false, false);
    }
    return ListSections(road, types);
}

Report ListWrittenProfile(c_RuRdRoadObject& road) {
    return ListSectionValues(road, {Name, Station, TerrainHeight, GradeLineHeight, GradeLineAboveTerrain,
                                    LeftAsphaltEdgeHeight, RightAsphaltEdgeHeight, BaseCourseHeight});
}

Report ListStakeOut(const c_RuRdRoadObject& road) {
    // In the order in which the road passes them. Station, x and y follow each label.
    constexpr DataType MainPoints[] = {StraightToTransitionLabel, TransitionToArcLabel,
                                       StraightToArcLabel,        ArcToStraightLabel,
                                       ArcToTransitionLabel,      TransitionToStraightLabel};
    const c_RuMnUnits& units = road.GetUnits();
    Report report = ListSections(road, {Name, Station, X, Y, GradeLineHeight});
    AddOffsetsOfTrack(road, report);
    for (const c_RuMnKrivina& curve : road.GetOs().Items())
        report.rows.push_back(RowOf(curve, {ApexLabel, ApexStation, ApexX, ApexY}, units));
    // The label is asked for first: where the curve has no text for it, the point gets no row at
    // all instead of an empty one.
    for (const c_RuMnKrivina& curve : road.GetOs().Items())
        for (const DataType label : MainPoints)
            if (std::string text; curve.GetDataValText(label, text, units))
                report.rows.push_back(RowOf(curve, {label, label + 1, label + 2, label + 3}, units));
    return report;
}

/*
 * Sets up, copies, scales and stores how a road's traffic equipment is drawn. The plan scale at
 * construction becomes the reference scale, by which GetScale later measures the scale of a
 * drawing. Save and Load must go through the fields in the same order and with the same widths,
 * since the record doesn't name them.
 */
#include "road/traffic/TrafficSettings.h"

#include "model/application/DesignResources.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"

c_RuRdPrometneNastavitve::c_RuRdPrometneNastavitve(const c_RuRdRoadObject& road) {
    blockFolder = RuviResources().DrawingsFolder() + "Prometna/";
    referenceScale = road.GetNastavitve().GetDouble(Setting::PlanScale);
}

c_RuRdPrometneNastavitve& c_RuRdPrometneNastavitve::operator=(const c_RuRdPrometneNastavitve& other) {
    TrafficStyle::operator=(other);
    return *this;
}

double c_RuRdPrometneNastavitve::GetScale(double scale) const {
    // With a block scale of 5 and a reference scale of 1000, a scale of 500 gives 2.5. The test
    // for 0 also prevents a division by it.
    return scale == 0 || referenceScale == 0 ? blockScale : scale * blockScale / referenceScale;
}

bool c_RuRdPrometneNastavitve::Save(RecordWriter& out) const {
    out.Real(guideHalfLength);
    WriteRecordText(out, textStyle);
    out.Int32(textHorizontalMode);
    WriteRecordText(out, layer);
    for (const std::int32_t colour :
         {dotColour, leaderColour, guideColour, baseColour, postColour, layerColour})
        out.Int32(colour);
    for (const double size : {dotRadius, blockScale, referenceScale, baseWidth}) out.Real(size);
    out.Int32(textVerticalMode);
    for (const double size : {nameTextHeight, stationTextHeight, edgeOffset, gap}) out.Real(size);
    out.UInt8(flag);
    out.UInt16(number);
    WriteRecordText(out, extraText);
    out.Real(stripeWidth);
    out.Real(crossingWidth);
    WriteRecordText(out, crossingLayer);
    return true;
}

bool c_RuRdPrometneNastavitve::Load(RecordReader& in) {
    guideHalfLength = in.Real();
    textStyle = ReadRecordText(in);
    textHorizontalMode = in.Int32();
    layer = ReadRecordText(in);
    for (std::int32_t* colour :
         {&dotColour, &leaderColour, &guideColour, &baseColour, &postColour, &layerColour})
        *colour = in.Int32();
    for (double* size : {&dotRadius, &blockScale, &referenceScale, &baseWidth}) *size = in.Real();
    textVerticalMode = in.Int32();
    for (double* size : {&nameTextHeight, &stationTextHeight, &edgeOffset, &gap}) *size = in.Real();
    flag = in.UInt8();
    number = in.UInt16();
    extraText = ReadRecordText(in);
    stripeWidth = in.Real();
    crossingWidth = in.Real();
    // Records from before this version end here, and the layer keeps the name it had.
    if (LoadingHas(FileVersion::CrossingLayer)) crossingLayer = ReadRecordText(in);
    // Success is asked for only at the end, so after a failure the fields may already be
    // overwritten.
    return in.Ok();
}

#pragma once

#include "host/drawing/Colours.h"

#include <cstdint>
#include <string>

class RecordReader;
class RecordWriter;
class c_RuRdRoadObject;

// What assigning the settings of traffic equipment carries over. Lengths are metres, colours are indexes.
// Posts with their signs and texts are drawn larger than they are, to be read at the drawing's scale.
struct TrafficStyle {
    std::string blockFolder;  // where signs are looked for first, with its ending slash; not saved
    double blockScale = 5;    // of posts and signs in a drawing of the reference scale
    double referenceScale = 0;

    std::string layer = "RuRdPrometna";  // of posts, signs and painted marks
    std::int32_t layerColour = Colour::Blue;
    double dotRadius = 0.002;     // at a post's axis point
    double baseWidth = 0.5;       // of the line on which a post stands
    double guideHalfLength = 10;  // of the line across the axis that is shown while placing
    std::int32_t dotColour = 0;
    std::int32_t leaderColour = Colour::Red;
    std::int32_t guideColour = 0;
    std::int32_t baseColour = Colour::Yellow;
    std::int32_t postColour = Colour::Green;

    std::int32_t textHorizontalMode = 0;  // the numbers of TextHorizontal and TextVertical, as they were read
    std::int32_t textVerticalMode = 1;
    std::string textStyle;
    double stationTextHeight = 1.5;  // these two in a drawing of the reference scale
    double nameTextHeight = 1.5;

    double edgeOffset = 0.15;  // from the carriageway's edges to a crossing's stripes
    double gap = 0.5;          // these two are those of a new crossing
    double stripeWidth = 0.5;

    // Only kept for the file.
    std::uint8_t flag = 0;
    std::uint16_t number = 3;
    std::string extraText;
};

// How a road's traffic equipment is drawn.
struct c_RuRdPrometneNastavitve : TrafficStyle {
    // The reference scale is that of the road's plan.
    explicit c_RuRdPrometneNastavitve(const c_RuRdRoadObject& road);
    c_RuRdPrometneNastavitve(const c_RuRdPrometneNastavitve&) = default;
    // The three members below stay as they are.
    c_RuRdPrometneNastavitve& operator=(const c_RuRdPrometneNastavitve& other);

    // The factor of posts and signs in a drawing of 1 : scale. The block scale when either scale is 0.
    double GetScale(double scale) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    double crossingWidth = 3;     // of a new crossing
    bool outlineStripes = false;  // in place of filled ones; not saved
    std::string crossingLayer = "RuRdPrehodi";
};

#pragma once

#include "host/drawing/Colours.h"
#include "model/settings/ProfileTableRows.h"
#include "road/profile/ProfilePen.h"
#include "xsection/calc/Side.h"

class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// A section that the table shows: one of the user's, on the axis.
struct BandSection {
    c_RuMnPrProfilDef* definition = nullptr;
    double stac = 0;
};

// One row of the table under the longitudinal profile, for the function that fills it. It is at least as high
// as its texts need.
struct Band {
    // On the row's layer and in its text style; and on its second layer, for ticks.
    ProfilePen Pen(int layerColour = Colour::White) const;
    ProfilePen TickPen() const;

    double Height() const { return top - bottom; }
    double Middle() const { return (top + bottom) / 2; }
    double Millimetres(double length) const { return length * millimetre; }
    double ValueHeight() const { return Millimetres(row.valueHeight); }

    // Lowers the bottom where the row's own height is too little for what stands in it. Comes before drawing.
    void MakeRoom(double height) { bottom = std::min(bottom, top - height); }
    // What the longest of the turned texts takes up across the band, with air at both ends.
    double LengthOfLongest(const ProfilePen& pen, const std::vector<std::string>& texts) const;

    // What a turned text takes up along the band, with air on both sides.
    LabelRoom RoomAt(double x) const { return {x, ValueHeight() + Millimetres(1.6)}; }
    // Where the labels of the sections stand: at their stations, unless they would cover each other there.
    std::vector<LabelRoom> SpreadSections() const;
    void Spread(std::span<LabelRoom> labels) const { SpreadApart(labels, Millimetres(20)); }

    c_RuRdRoadObject& road;
    const c_RuMnVpTableVrstica& row;
    std::span<const BandSection> sections;
    c_Transform2d view;
    // In the drawing.
    double millimetre;
    double top;
    double bottom;
};

// A tick and a value at each section.
void DrawVpTabelaImena(Band& band);
void DrawVpTabelaOddaljenosti(Band& band);
void DrawVpTabelaZemin(Band& band);
void DrawVpTabelaNiveleta(Band& band);
void DrawVpTabelaRazlika(Band& band);
void DrawVpTabelaGladina(Band& band);
// These calculate the sections that are out of date, unless the road is following an edit. Of two
// carriageways, each side has the points of its own.
void DrawVpTabelaPlanum(Band& band);
void DrawVpTabelaRobAsfalta(Band& band, Side side);
void DrawVpTabelaTockaAsfalta(Band& band, Side side, int pointId);

// The sections' stations: with their distances and a mark every so many metres, and alone.
void DrawVpTabelaStacionaze(Band& band, double markSpacing);
void DrawVpTabelaStacionaze2(Band& band);

// The curves of the axis, and the grades.
void DrawVpTabelaKrivine(Band& band);
void DrawVpTabelaSkloni(Band& band);

// The edges' heights over the axis, and the cross-falls.
void DrawVpTabelaVijacenje(Band& band);
void DrawVpTabelaPrecniSkloni(Band& band);

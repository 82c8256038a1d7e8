#pragma once

#include "host/drawing/Colours.h"
#include "model/settings/ProfileTableRows.h"
#include "road/profile/ProfilePen.h"

class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// A section that the table shows: one of the user's, with a station.
struct BandSection {
    c_RuMnPrProfilDef* definition = nullptr;
    double stac = 0;
};

// One row of the table under the longitudinal profile, for the function that fills it.
struct Band {
    // On the row's layer and in its text style; and on its second layer, for ticks.
    ProfilePen Pen(int layerColour = Colour::White) const;
    ProfilePen TickPen() const;

    double Height() const { return top - bottom; }
    double Middle() const { return (top + bottom) / 2; }
    double Millimetres(double length) const { return length * millimetre; }
    double ValueHeight() const { return Millimetres(row.valueHeight); }

    // What a turned text of that height takes up along the band, with air on both sides.
    LabelRoom RoomAt(double x, double textHeight) const { return {x, textHeight + Millimetres(1.6)}; }
    // Where the labels of the sections stand: at their stations, unless they would cover each other there.
    std::vector<LabelRoom> SpreadSections(double textHeight) const;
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
void DrawVpTabelaImena(const Band& band);
void DrawVpTabelaOddaljenosti(const Band& band);
void DrawVpTabelaZemin(const Band& band);
void DrawVpTabelaNiveleta(const Band& band);
void DrawVpTabelaRazlika(const Band& band);
void DrawVpTabelaGladina(const Band& band);
// These two calculate the sections that are out of date, unless the road is following an edit.
void DrawVpTabelaPlanum(const Band& band);
void DrawVpTabelaRobAsfalta(const Band& band, int pointId);

// The sections' stations: with their distances and a mark every so many metres, and alone.
void DrawVpTabelaStacionaze(const Band& band, double markSpacing);
void DrawVpTabelaStacionaze2(const Band& band);

// The curves of the axis, and the grades.
void DrawVpTabelaKrivine(const Band& band);
void DrawVpTabelaSkloni(const Band& band);

// The edges' heights over the axis, and the cross-falls.
void DrawVpTabelaVijacenje(const Band& band);
void DrawVpTabelaPrecniSkloni(const Band& band);

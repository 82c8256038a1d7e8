// The bands of stations.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/profile/bands/Band.h"

namespace {

constexpr double Hectometre = 100;
constexpr int MostMarks = 100000;

double EndOf(const Band& band) {
    const c_RuMnAlignment& gradeLine = band.road.GetNiveleta();
    // The grade line's own stations run along its slopes, and so beyond the axis.
    const double end = std::max(band.road.GetOsEndStac(), GetSpanOnAxis(gradeLine).to);
    return band.sections.empty() ? end : std::max(end, band.sections.back().stac);
}

// Kilometre and hectometre: "1/3" at 1300.
std::string NameOfMark(double shownStac, char separator) {
    const double hectometres = std::round(std::abs(shownStac) / Hectometre);
    return FormatText("%s%.0lf%s%.0lf", shownStac < 0 ? "-" : "", std::floor(hectometres / 10),
                      std::string(1, separator), std::fmod(hectometres, 10));
}

constexpr double NameHeight = 4;  // millimetres on paper

// From the first whole hectometre on, at that height of the drawing. Their names hang so far under it.
void DrawMarks(const Band& band, const ProfilePen& pen, double spacing, char separator, double y,
               double drop) {
    const double first = Hectometre * std::ceil(band.road.AddStacOffset(0) / Hectometre);
    const double end = EndOf(band) + StationTolerance;
    if (end > LongestAlignment) return;
    for (int i = 0; i < MostMarks; ++i) {
        const double shown = first + i * spacing, stac = band.road.SubtractStacOffset(shown);
        if (!(stac <= end)) break;
        AcDbObjectId circle;
        GetGraphicalInterface().AddCircle(circle, {pen.X(stac), y}, band.Millimetres(0.5), pen.GetLayer(),
                                          ColourByLayer, {});
        pen.Text(NameOfMark(shown, separator), {pen.X(stac), y - drop},
                 {band.Millimetres(NameHeight), TextHorizontal::Centre, TextVertical::Top});
    }
}

// Of a section: its station, or the distance from the section before.
struct StandingText {
    std::string text;
    LabelRoom room;
    bool isDistance = false;
    bool isInTheWay = false;
};

bool Cover(const LabelRoom& left, const LabelRoom& right) {
    constexpr double Rounding = 0.99;
    return right.middle - left.middle < Rounding * (left.width + right.width) / 2;
}

// Where they find no room together the distances are left out, so that the stations can be read.
void SpreadStations(const Band& band, std::vector<StandingText>& texts) {
    std::vector<LabelRoom> rooms;
    do {
        rooms.clear();
        for (const StandingText& one : texts) rooms.push_back(one.room);
        band.Spread(rooms);
        for (std::size_t i = 0; i < texts.size(); ++i)
            texts[i].isInTheWay =
                texts[i].isDistance && (Cover(rooms[i - 1], rooms[i]) || Cover(rooms[i], rooms[i + 1]));
    } while (std::erase_if(texts, [](const StandingText& one) { return one.isInTheWay; }) > 0);
    for (std::size_t i = 0; i < texts.size(); ++i) texts[i].room = rooms[i];
}

}  // namespace

void DrawVpTabelaStacionaze(Band& band, double markSpacing) {
    const ProfilePen pen = band.Pen();
    const double height = band.ValueHeight();

    // A distance that has no room to lie between two stations stands up among them.
    const std::vector<LabelRoom> stations = band.SpreadSections();
    std::vector<StandingText> standing;
    std::vector<std::pair<std::size_t, std::string>> lying;  // each before the section of that index
    for (std::size_t i = 0; i < stations.size(); ++i) {
        const double stac = band.sections[i].stac;
        if (i > 0) {
            const double before = band.sections[i - 1].stac;
            std::string distance = band.road.GetUnits().Format(std::abs(stac - before), UnitFor::Lengths);
            if (pen.LengthOf(distance, height) + 3 * stations[i].width <=
                stations[i].middle - stations[i - 1].middle) {
                lying.emplace_back(i, std::move(distance));
            } else {
                standing.push_back({" " + distance, band.RoomAt(pen.X((before + stac) / 2)), true});
            }
        }
        standing.push_back(
            {FormatText("_%.3lf", ShownMetresInHectometre(band.road, stac, 3)), band.RoomAt(pen.X(stac))});
    }
    SpreadStations(band, standing);

    // They stand on a line, under which the marks' names hang.
    constexpr double Drop = 2;
    std::vector<std::string> texts;
    for (const StandingText& one : standing) texts.push_back(one.text);
    const double over = band.LengthOfLongest(pen, texts);
    band.MakeRoom(over + band.Millimetres(Drop + 1.5 * NameHeight));
    const double line = std::min(band.Middle(), band.top - over);
    pen.Line({pen.X(0), line}, {pen.X(EndOf(band)), line});
    DrawMarks(band, pen, markSpacing, '/', line, band.Millimetres(Drop));
    std::vector<double> places;  // of the stations
    for (const StandingText& one : standing) {
        pen.TurnedText(one.text, {one.room.middle - band.Millimetres(1), line},
                       {height, TextHorizontal::Left});
        if (!one.isDistance) places.push_back(one.room.middle);
    }
    for (const auto& [next, distance] : lying)
        pen.Text(distance, {(places[next - 1] + places[next]) / 2, line},
                 {height, TextHorizontal::Centre, TextVertical::Bottom});
}

void DrawVpTabelaStacionaze2(Band& band) {
    const ProfilePen pen = band.Pen();
    const double height = band.ValueHeight();
    // Nearly every hectometre has a section, whose station the mark's name must clear.
    const double drop = pen.LengthOf("00.00", height) / 2 + band.Millimetres(0.8);
    band.MakeRoom(2 * (drop + band.Millimetres(NameHeight + 0.2)));
    DrawMarks(band, pen, Hectometre, '.', band.Middle(), drop);
    const std::vector<LabelRoom> labels = band.SpreadSections();
    for (std::size_t i = 0; i < labels.size(); ++i)
        pen.TurnedText(FormatText("%.2lf", ShownMetresInHectometre(band.road, band.sections[i].stac, 2)),
                       {labels[i].middle - band.Millimetres(1), band.Middle()}, {height});
}

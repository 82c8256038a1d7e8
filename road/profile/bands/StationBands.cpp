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

}  // namespace

void DrawVpTabelaStacionaze(Band& band, double markSpacing) {
    const ProfilePen pen = band.Pen();
    const double height = band.ValueHeight();

    // A distance that has no room to lie between two stations stands up among them.
    const std::vector<LabelRoom> stations = band.SpreadSections();
    std::vector<LabelRoom> rooms;
    std::vector<std::string> standing;
    std::vector<std::pair<std::size_t, std::string>> lying;  // each before the room of that index
    for (std::size_t i = 0; i < stations.size(); ++i) {
        const double stac = band.sections[i].stac;
        if (i > 0) {
            const double before = band.sections[i - 1].stac;
            std::string distance = band.road.GetUnits().Format(std::abs(stac - before), UnitFor::Lengths);
            if (pen.LengthOf(distance, height) + 3 * stations[i].width <=
                stations[i].middle - stations[i - 1].middle) {
                lying.emplace_back(rooms.size(), std::move(distance));
            } else {
                rooms.push_back(band.RoomAt(pen.X((before + stac) / 2)));
                standing.push_back(" " + distance);
            }
        }
        rooms.push_back(band.RoomAt(pen.X(stac)));
        standing.push_back(FormatText("_%.3lf", ShownMetresInHectometre(band.road, stac, 3)));
    }
    band.Spread(rooms);

    // They stand on a line, under which the marks' names hang.
    constexpr double Drop = 2;
    const double over = band.LengthOfLongest(pen, standing);
    band.MakeRoom(over + band.Millimetres(Drop + 1.5 * NameHeight));
    const double line = std::min(band.Middle(), band.top - over);
    pen.Line({pen.X(0), line}, {pen.X(EndOf(band)), line});
    DrawMarks(band, pen, markSpacing, '/', line, band.Millimetres(Drop));
    for (std::size_t i = 0; i < rooms.size(); ++i)
        pen.TurnedText(standing[i], {rooms[i].middle - band.Millimetres(1), line},
                       {height, TextHorizontal::Left});
    for (const auto& [next, distance] : lying)
        pen.Text(distance, {(rooms[next - 1].middle + rooms[next].middle) / 2, line},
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

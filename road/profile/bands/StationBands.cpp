// The bands of stations.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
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
    const double end = std::max(band.road.GetOsEndStac(), gradeLine.GetExtents().xmax);
    return band.sections.empty() ? end : std::max(end, band.sections.back().stac);
}

// Kilometre and hectometre: "1/3" at 1300.
std::string NameOfMark(double shownStac, char separator) {
    const double hectometres = std::round(std::abs(shownStac) / Hectometre);
    return FormatText("%s%.0lf%s%.0lf", shownStac < 0 ? "-" : "", std::floor(hectometres / 10),
                      std::string(1, separator), std::fmod(hectometres, 10));
}

// From the first whole hectometre on. Their names hang so far under the middle of the row.
void DrawMarks(const Band& band, const ProfilePen& pen, double spacing, char separator, double drop) {
    const double first = Hectometre * std::ceil(band.road.AddStacOffset(0) / Hectometre);
    const double end = EndOf(band) + StationTolerance;
    if (end > LongestAlignment) return;
    for (int i = 0; i < MostMarks; ++i) {
        const double shown = first + i * spacing, stac = band.road.SubtractStacOffset(shown);
        if (!(stac <= end)) break;
        AcDbObjectId circle;
        GetGraphicalInterface().AddCircle(circle, {pen.X(stac), band.Middle()}, band.Millimetres(0.5),
                                          pen.GetLayer(), ColourByLayer, {});
        pen.Text(NameOfMark(shown, separator), {pen.X(stac), band.Middle() - drop},
                 {band.Millimetres(4), TextHorizontal::Centre, TextVertical::Top});
    }
}

}  // namespace

void DrawVpTabelaStacionaze(const Band& band, double markSpacing) {
    const ProfilePen pen = band.Pen();
    const double height = band.ValueHeight(), middle = band.Middle();
    pen.Line({pen.X(0), middle}, {pen.X(EndOf(band)), middle});
    DrawMarks(band, pen, markSpacing, '/', band.Millimetres(2));

    // A distance that has no room to lie between two stations stands up among them.
    const std::vector<LabelRoom> stations = band.SpreadSections(height);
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
                rooms.push_back(band.RoomAt(pen.X((before + stac) / 2), height));
                standing.push_back(" " + distance);
            }
        }
        rooms.push_back(band.RoomAt(pen.X(stac), height));
        standing.push_back(FormatText("_%.3lf", ShownMetresInHectometre(band.road, stac, 3)));
    }
    band.Spread(rooms);

    for (std::size_t i = 0; i < rooms.size(); ++i)
        pen.TurnedText(standing[i], {rooms[i].middle - band.Millimetres(1), middle},
                       {height, TextHorizontal::Left});
    for (const auto& [next, distance] : lying)
        pen.Text(distance, {(rooms[next - 1].middle + rooms[next].middle) / 2, middle},
                 {height, TextHorizontal::Centre, TextVertical::Bottom});
}

void DrawVpTabelaStacionaze2(const Band& band) {
    const ProfilePen pen = band.Pen();
    const double height = band.ValueHeight();
    // Nearly every hectometre has a section, whose station the mark's name must clear.
    DrawMarks(band, pen, Hectometre, '.', pen.LengthOf("00.00", height) / 2 + band.Millimetres(0.8));
    const std::vector<LabelRoom> labels = band.SpreadSections(height);
    for (std::size_t i = 0; i < labels.size(); ++i)
        pen.TurnedText(FormatText("%.2lf", ShownMetresInHectometre(band.road, band.sections[i].stac, 2)),
                       {labels[i].middle - band.Millimetres(1), band.Middle()}, {height});
}

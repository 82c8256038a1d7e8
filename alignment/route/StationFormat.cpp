/*
 * Converts between stations on a route's axis and the text that the user reads and types. The
 * readers give nothing for text that they can't take whole.
 */
#include "alignment/route/StationFormat.h"

#include "alignment/Alignment.h"
#include "alignment/positions/AxisEnd.h"
#include "alignment/route/Route.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"

#include <cmath>

NumberFormat StationFormat(const Route& route) {
    return {[&route](double stac) { return route.GetUnits().FormatStacValue(stac); },
            [&route](std::string_view typed) { return route.ReadStac(typed); }};
}

std::optional<double> ReadShownStation(const c_RuMnUnits& units, std::string_view text) {
    std::size_t used = 0;
    const double station = units.ParseStac(text, used, true);
    // The digit is checked apart, so text without a number is refused even if the parser used all
    // of it.
    const bool hasNumber = text.find_first_of("0123456789") != std::string_view::npos;
    if (!hasNumber || used != text.size() || !std::isfinite(station)) return std::nullopt;
    return station;
}

bool IsShownAs(const c_RuMnUnits& units, double place, double stac) {
    std::size_t used = 0;
    // Reading the shown text back gives the place as rounded for display, so a typed copy of that
    // text still matches.
    const double asShown = units.ParseStac(units.FormatStacValue(place), used);
    return std::abs(stac - place) <= LostInShowing || std::abs(stac - asShown) < StationTolerance;
}

std::optional<double> ReadStationInMetres(const c_RuMnUnits& units, std::string_view text) {
    // A plain number counts as metres, and the station format is tried only when that fails.
    const std::optional<double> metres = ParseReal(text);
    return metres ? metres : ReadShownStation(units, text);
}

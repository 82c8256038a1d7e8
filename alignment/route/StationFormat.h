#pragma once

#include "platform/os/NumberFormat.h"

class Route;
class c_RuMnUnits;

// For the number fields and cells of dialogs: a station of the route's axis, which the user sees and types
// with the route's offset. The route must outlive the field.
NumberFormat StationFormat(const Route& route);

// A station as the user sees it, with the offset, written in the format of stations. None unless all of the
// text is one.
std::optional<double> ReadShownStation(const c_RuMnUnits& units, std::string_view text);

// Whether a station without the offset is what that place on the axis is shown as.
bool IsShownAs(const c_RuMnUnits& units, double place, double stac);

// The same as ReadShownStation for files and fields whose plain numbers are metres, whatever that format is.
std::optional<double> ReadStationInMetres(const c_RuMnUnits& units, std::string_view text);

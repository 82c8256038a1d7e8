#include "alignment/route/StationFormat.h"

#include "alignment/route/Route.h"
#include "model/values/Units.h"

NumberFormat StationFormat(const Route& route) {
    return {[&route](double stac) { return route.GetUnits().FormatStacValue(stac); },
            [&route](std::string_view typed) { return route.ReadStac(typed); }};
}

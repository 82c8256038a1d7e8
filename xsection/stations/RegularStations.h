#pragma once

#include <cmath>
#include <vector>

class c_RuMnAlgnPosDefinition;

// The stations at regular intervals along an axis, and which of them have their section. One that was made
// for such a station stands for the nearest of them, wherever an edit of the axis has left it. One that waits
// beyond an end stands for none.
class RegularStations {
public:
    // From the first one up to the end of the axis. An interval that can't be walked gives none.
    RegularStations(double first, double interval, double end);

    bool Has(double stac) const;
    // Whether the place was found by a regular one, wherever it is now.
    bool IsGivenTo(const c_RuMnAlgnPosDefinition& place) const;
    // By the station that the place was given. What was never at a regular one takes none. False when
    // another has taken it.
    bool Take(const c_RuMnAlgnPosDefinition& place);
    // The nearest to a station, unless it has its section already, or there is none within reach.
    const double* TakeNearest(double stac, double reach = INFINITY);

    // Those that still lack their section, in order.
    std::vector<double> GetFree() const;

private:
    struct Station {
        double stac;
        bool isTaken = false;
    };

    Station* FindNearest(double stac);

    double m_first;
    double m_interval;
    double m_end;
    std::vector<Station> m_stations;
};

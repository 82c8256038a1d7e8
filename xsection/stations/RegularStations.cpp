/*
 * Lays out stations at equal steps from a first one and marks each as taken once a section claims
 * it. Take and TakeNearest both look the station up through FindNearest and share its marks, so
 * the order of their calls decides who gets a contested station. GetFree then lists what is left.
 */
#include "xsection/stations/RegularStations.h"

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/SectionLimit.h"

RegularStations::RegularStations(double first, double interval, double end)
    : m_first(first), m_interval(interval), m_end(end) {
    if (!(end > 0) || !IsUsableStep(interval, end - first, MostSections)) return;
    // Each station is reckoned from the first, so rounding errors don't add up along the axis.
    for (int i = 0; i <= MostSections && !IsBeyond(first + i * interval, end); ++i)
        m_stations.push_back({first + i * interval});
}

bool RegularStations::Has(double stac) const {
    const double nearest = m_first + std::round((stac - m_first) / m_interval) * m_interval;
    return m_interval > 0 && stac > m_first - SameStation && std::abs(nearest - stac) < SameStation;
}

// Sections that have all moved by half an interval go the same way, however their stations were rounded.
RegularStations::Station* RegularStations::FindNearest(double stac) {
    constexpr double Rounding = 1e-6;
    if (stac < -SameStation || stac > m_end + SameStation) return nullptr;
    // Halves go up, even when rounded slightly low: from 0 by 20, both 30 and 29.999999 give index
    // 2, station 40.
    const double index = std::floor((stac - m_first) / m_interval + 0.5 + Rounding);
    return index >= 0 && index < std::ssize(m_stations) ? &m_stations[std::size_t(index)] : nullptr;
}

bool RegularStations::IsGivenTo(const c_RuMnAlgnPosDefinition& place) const {
    return place.GetDefStac() && Has(*place.GetDefStac());
}

bool RegularStations::Take(const c_RuMnAlgnPosDefinition& place) {
    if (!IsGivenTo(place) || !place.HasStac()) return true;
    Station* const nearest = FindNearest(place.GetStac());
    // The exchange marks the station and tells whether it was taken before.
    return !nearest || !std::exchange(nearest->isTaken, true);
}

const double* RegularStations::TakeNearest(double stac, double reach) {
    Station* const nearest = FindNearest(stac);
    if (!nearest || nearest->isTaken || std::abs(nearest->stac - stac) > reach) return nullptr;
    nearest->isTaken = true;
    return &nearest->stac;
}

std::vector<double> RegularStations::GetFree() const {
    std::vector<double> free;
    for (const Station& station : m_stations)
        if (!station.isTaken) free.push_back(station.stac);
    return free;
}

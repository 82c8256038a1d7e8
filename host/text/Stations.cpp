/*
 * Splits a station in metres towards zero, so both parts keep its sign: -1234.5 is kilometre -1
 * and metres -234.5, or hectometre -2 and metres -34.5.
 */
#include "host/text/Stations.h"

#include <cmath>

int GetKilometre(double station) {
    return static_cast<int>(std::trunc(station) / 1000);
}

double GetMetresInKilometre(double station) {
    return std::fmod(station, 1000);
}

int GetHectometre(double station) {
    return static_cast<int>(std::trunc(GetMetresInKilometre(station)) / 100);
}

double GetMetresInHectometre(double station) {
    return std::fmod(station, 100);
}

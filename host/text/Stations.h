#pragma once

// Parts of a station, the distance in metres along an axis: 1234.5 is kilometre 1 and metre 234.5, or
// hectometre 2 and metre 34.5 of it. Before the axis' start all are negative.
int GetKilometre(double station);
double GetMetresInKilometre(double station);
int GetHectometre(double station);
double GetMetresInHectometre(double station);

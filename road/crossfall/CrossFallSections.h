#pragma once

#include "alignment/positions/RelativePosition.h"

class c_PolyLine2d;

// A place on the axis, and the cross-fall of both sides there, in percent from left to right.
class c_RuRdPrSklonOnAlgn : public c_RuMnKrivRelativePos {
public:
    c_RuRdPrSklonOnAlgn() = default;
    c_RuRdPrSklonOnAlgn(const c_RuMnKrivRelativePos& position, double slope)
        : c_RuMnKrivRelativePos(position), slope(slope) {}

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    double slope = 0;
};

// A stretch whose cross-fall the user has drawn point by point. It counts in place of the curves' own.
class c_RuRdPrSkloniOdsek : public std::vector<c_RuRdPrSklonOnAlgn> {
public:
    // In order of station, behind those at the same one. False for a point without a station.
    bool AddTocka(const c_RuRdPrSklonOnAlgn& point);

    // 0 while no point has a station.
    double GetZacetnaStac() const;
    double GetKoncnaStac() const;
    // Appends (station, cross-fall) of the points that have a station, in the order in which they lie now.
    // Gives their number.
    int AddToPolyline(c_PolyLine2d& line) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

// In order of their first stations. Where two overlap, the later one counts.
class c_RuRdPrSkloniOdsekArray : public std::vector<c_RuRdPrSkloniOdsek> {
public:
    // False for one without points, and one that reaches the next.
    bool AddOdsek(c_RuRdPrSkloniOdsek section);
    bool RemoveOdsek(int index);
    // The one that holds the station, or else the first of the nearest; -1 when there is none at all.
    int FindOdsek(double stac) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

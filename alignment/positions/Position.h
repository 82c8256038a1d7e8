#pragma once

#include "host/geometry/Point2d.h"

#include <cstdint>
#include <numbers>

class c_RuMnKrivina;

// How directions along an alignment are stored: a whole turn less when above 2 pi, and else as they come.
inline double ReduceDirection(double angle) {
    return angle > 2 * std::numbers::pi ? angle - 2 * std::numbers::pi : angle;
}

// What an alignment answers for a station.
struct c_RuMnAlgnStacPoint {
    double stac = 0;
    c_RuMnKrivina* krivina = nullptr;  // on a straight, the element before it
    double angle = 0;                  // the direction of travel
    c_Point2d point;
    bool valid = false;

    void Reset() { valid = false; }
    void Set(double newStac, c_RuMnKrivina* newKrivina, const c_Point2d& newPoint, double newAngle) {
        *this = {newStac, newKrivina, ReduceDirection(newAngle), newPoint, true};
    }
};

// A place on an alignment: station, point and direction of travel, each of which may be unknown.
class c_RuMnAlgnPosition {
public:
    bool HasStac() const { return m_flags & StacKnown; }
    bool HasPoint() const { return m_flags & PointKnown; }
    bool HasAngle() const { return m_flags & AngleKnown; }

    // Known or not, what was stored last.
    double GetStac() const { return m_stac; }
    const c_Point2d& GetPoint() const { return m_point; }
    double GetAngle() const { return m_angle; }

    void SetStac(double stac);
    void SetPoint(const c_Point2d& point);
    void SetAngle(double angle);
    void SetFromStacPoint(const c_RuMnAlgnStacPoint& found);
    // Makes all three unknown.
    void Reset() { m_flags &= ~AllKnown; }

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    enum Flag : std::uint16_t { StacKnown = 1, PointKnown = 2, AngleKnown = 4, AllKnown = 7 };
    static constexpr double NoStac = -1;

    std::uint16_t m_flags = 0;
    double m_stac = NoStac;
    c_Point2d m_point;
    double m_angle = 0;
};

#include "terrain/cdt/Predicates.h"

#include <algorithm>
#include <cstdint>
#include <vector>

namespace cdt::detail {
namespace {

bool IsExact(double from, double to, double difference) {
    return LostInDifference(from, to, difference) == 0;
}

// A number held exactly, as a sum of doubles that don't overlap, the largest last. Slow, and needed only
// where plain arithmetic can't tell a sign.
class Exact {
public:
    static Exact Difference(double a, double b) {
        Exact result;
        result.Add(a);
        result.Add(-b);
        return result;
    }

    friend Exact operator*(const Exact& a, const Exact& b) {
        Exact result;
        for (const double x : a.m_parts) {
            for (const double y : b.m_parts) {
                const double product = x * y;
                result.Add(std::fma(x, y, -product));
                result.Add(product);
            }
        }
        return result;
    }
    friend Exact operator+(Exact a, const Exact& b) {
        for (const double part : b.m_parts) a.Add(part);
        return a;
    }
    friend Exact operator-(Exact a, const Exact& b) {
        for (const double part : b.m_parts) a.Add(-part);
        return a;
    }

    // The number's sign and about its size.
    double Value() const { return m_parts.empty() ? 0 : m_parts.back(); }

private:
    void Add(double x) {
        std::size_t kept = 0;
        for (const double part : m_parts) {
            const double sum = x + part;
            const double other = sum - x;
            const double lost = (x - (sum - other)) + (part - other);
            if (lost != 0) m_parts[kept++] = lost;
            x = sum;
        }
        m_parts.resize(kept);
        if (x != 0) m_parts.push_back(x);
    }

    std::vector<double> m_parts;
};

// On a regular grid every square has its corners on one circle, so the exact answer is asked for at every
// point. There the distances are small whole numbers of some power of two, and integers answer fast.
class GridDistances {
public:
    GridDistances(const c_Point2d& a, const c_Point2d& b, const c_Point2d& c, const c_Point2d& d) {
        const double from[6] = {a.x, a.y, b.x, b.y, c.x, c.y};
        double distance[6];
        double largest = 0;
        for (int i = 0; i < 6; ++i) {
            const double to = i % 2 ? d.y : d.x;
            distance[i] = from[i] - to;
            if (!IsExact(from[i], to, distance[i])) return;
            largest = std::max(largest, std::abs(distance[i]));
        }
        // Products of four of them and their sums must fit into 127 bits.
        constexpr int Bits = 30;
        int exponent = 0;
        std::frexp(largest, &exponent);
        const double scale = std::ldexp(1.0, Bits - exponent);
        for (int i = 0; i < 6; ++i) {
            const double scaled = distance[i] * scale;
            m_units[i] = static_cast<std::int64_t>(scaled);
            if (static_cast<double>(m_units[i]) != scaled) return;
        }
        m_fit = true;
    }

    bool Fit() const { return m_fit; }

    int SideOfCircle() const {
        const auto [ax, ay, bx, by, cx, cy] = m_units;
        const auto term = [](std::int64_t x, std::int64_t y, std::int64_t area) {
            return static_cast<__int128>(x * x + y * y) * area;
        };
        const __int128 inside = term(ax, ay, bx * cy - cx * by) + term(bx, by, cx * ay - ax * cy) +
                                term(cx, cy, ax * by - bx * ay);
        return (inside > 0) - (inside < 0);
    }

private:
    std::int64_t m_units[6];
    bool m_fit = false;
};

// Above 0 when d lies inside the circle through a, b and c, 0 when it lies on it.
int SideOfCircle(const c_Point2d& a, const c_Point2d& b, const c_Point2d& c, const c_Point2d& d) {
    if (const GridDistances grid(a, b, c, d); grid.Fit()) return grid.SideOfCircle();

    const Exact ax = Exact::Difference(a.x, d.x), ay = Exact::Difference(a.y, d.y);
    const Exact bx = Exact::Difference(b.x, d.x), by = Exact::Difference(b.y, d.y);
    const Exact cx = Exact::Difference(c.x, d.x), cy = Exact::Difference(c.y, d.y);
    const double inside =
        ((ax * ax + ay * ay) * (bx * cy - cx * by) + (bx * bx + by * by) * (cx * ay - ax * cy) +
         (cx * cx + cy * cy) * (ax * by - bx * ay))
            .Value();
    return (inside > 0) - (inside < 0);
}

// The answer for four points on one circle: as if the leftmost of them, or the lowest of these, stood a
// trifle outside. No triangulation is nearer to equilateral than another there, but the ground between the
// points depends on it. This way it doesn't depend on the order in which they came, and stays the same when a
// surface is saved and opened.
bool InCircleByOrder(const c_Point2d& a, const c_Point2d& b, const c_Point2d& c, const c_Point2d& d) {
    const auto isBefore = [](const c_Point2d* p, const c_Point2d* q) {
        return p->x != q->x ? p->x < q->x : p->y < q->y;
    };
    const c_Point2d* const triangle[] = {&a, &b, &c};
    const auto first = std::min_element(std::begin(triangle), std::end(triangle), isBefore) - triangle;
    if (isBefore(&d, triangle[first])) return false;
    // With that corner further out the circle grows on its side of the line through the other two.
    return SideValue(*triangle[(first + 1) % 3], *triangle[(first + 2) % 3], d) < 0;
}

}  // namespace

double ExactSideValue(const c_Point2d& a, const c_Point2d& b, const c_Point2d& p) {
    const double dax = a.x - p.x, day = a.y - p.y, dbx = b.x - p.x, dby = b.y - p.y;
    if (IsExact(a.x, p.x, dax) && IsExact(a.y, p.y, day) && IsExact(b.x, p.x, dbx) &&
        IsExact(b.y, p.y, dby)) {
        const double first = day * dbx, second = dby * dax;
        if (first != second) return first - second;
        return std::fma(day, dbx, -first) - std::fma(dby, dax, -second);
    }

    const Exact ax = Exact::Difference(a.x, p.x), ay = Exact::Difference(a.y, p.y);
    const Exact bx = Exact::Difference(b.x, p.x), by = Exact::Difference(b.y, p.y);
    return (ay * bx - by * ax).Value();
}

bool ExactInCircle(const c_Point2d& a, const c_Point2d& b, const c_Point2d& c, const c_Point2d& d) {
    const int side = SideOfCircle(a, b, c, d);
    return side != 0 ? side > 0 : InCircleByOrder(a, b, c, d);
}

}  // namespace cdt::detail

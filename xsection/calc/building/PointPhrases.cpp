/*
 * Turns phrases such as Along, Until or IfHigher into point definitions, and gathers alternatives
 * into one conditional point. A phrase stores references, headings and distances, and hands the
 * new point to the caller, who owns it; places are found later. Phrases that go a distance end in
 * Step, those that look for elements in Ray. Choices collects alternatives until First or
 * NearestTo moves them into the point, by way of a process-wide store when they may be shared.
 */
#include "xsection/calc/building/PointPhrases.h"

#include "xsection/points/CombinedPoints.h"

#include <unordered_map>

namespace {

// The setter passed in decides what the last argument means. Distance is deduced from the setter
// alone, because type_identity_t keeps the last argument out of the deduction; so ToHeightOf can
// pass a point where Along passes a length.
template <typename Distance>
NewPoint Step(const PointRef& from, const Heading& heading,
              void (c_RuMnPrElemPointVector::*setDistance)(Distance),
              std::type_identity_t<Distance> distance) {
    auto point = std::make_unique<c_RuMnPrElemPointVector>(from);
    point->direction = heading;
    (*point.*setDistance)(distance);
    return point;
}

// Returns the concrete type, because MeetingNear still has to set the goal and the search limit.
std::unique_ptr<c_RuMnPrElemPointIntersect> Ray(const PointRef& from, const Heading& heading,
                                                c_RuMnPrElemTipIdArray elements, HitSearch search) {
    auto point = std::make_unique<c_RuMnPrElemPointIntersect>(from, 0, 0, std::move(elements), search);
    point->direction = heading;
    return point;
}

// The sections of a road choose among the same places, thousands of times in a hundred ways: each is held
// once, for as long as a point has it. What tells two apart is their record.
c_RuMnPrElemPointIf::SharedAlternatives HeldOnce(c_RuMnPrElemPointIf_AlternativeArray choices) {
    using Known = std::unordered_map<std::string, std::weak_ptr<const c_RuMnPrElemPointIf_AlternativeArray>>;
    static Known known;
    static std::size_t mostKnown = 1000;
    // Expired entries stay until a sweep. The next limit is twice what is left, but at least 1000:
    // with 300 left it is 1000, with 900 left 1800. Under a fixed limit, 1000 living entries would
    // cause a sweep at each call.
    if (known.size() >= mostKnown) {
        std::erase_if(known, [](const auto& one) { return one.second.expired(); });
        mostKnown = std::max<std::size_t>(1000, 2 * known.size());
    }
    RecordWriter record;
    choices.Save(record);
    // A new record gets an empty weak_ptr here, for which lock gives null just as for an expired
    // one, so both are filled below.
    auto& held = known[record.Take()];
    auto shared = held.lock();
    if (!shared) held = shared = std::make_shared<c_RuMnPrElemPointIf_AlternativeArray>(std::move(choices));
    return shared;
}

}  // namespace

Heading Heading::Like(const PointRef& point) {
    Heading heading(0, 0);
    heading.SetFromPoint(point);
    return heading;
}

Heading Heading::FromTo(const PointRef& from, const PointRef& to) {
    Heading heading(0, 0);
    heading.SetFromTwoPoints(from, to);
    return heading;
}

NewPoint Fixed(double x, double y) {
    return std::make_unique<c_RuMnPrElemPointFix>(x, y);
}

NewPoint At(const PointRef& point) {
    return std::make_unique<c_RuMnPrElemPointVector>(point);
}

NewPoint Below(const PointRef& point, double depth) {
    return ByHeight(point, {0, -1}, depth);
}

NewPoint Above(const PointRef& point, double height) {
    return ByHeight(point, {0, 1}, height);
}

NewPoint Midway(const PointRef& first, const PointRef& second) {
    return std::make_unique<c_RuMnPrElemPointMiddle>(first, second);
}

NewPoint IfHigher(const PointRef& point, const PointRef& other) {
    auto found = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    // The way down is vertical, so this x is the point's own. The step is there for its condition:
    // going downwards it reaches the other's height only if that lies lower, and without an x the
    // whole point has no place.
    found->SetXFromPoint(ToHeightOf(point, {0, -1}, other));
    found->SetYFromPoint(At(point));
    return found;
}

NewPoint Along(const PointRef& from, const Heading& heading, double length) {
    return Step(from, heading, &c_RuMnPrElemPointVector::SetLength, length);
}

NewPoint Across(const PointRef& from, const Heading& heading, double width) {
    return Step(from, heading, &c_RuMnPrElemPointVector::SetDeltaX, width);
}

NewPoint ByHeight(const PointRef& from, const Heading& heading, double height) {
    return Step(from, heading, &c_RuMnPrElemPointVector::SetDeltaY, height);
}

NewPoint ToHeight(const PointRef& from, const Heading& heading, double height) {
    return Step(from, heading, &c_RuMnPrElemPointVector::SetAbsoluteY, height);
}

NewPoint ToHeightOf(const PointRef& from, const Heading& heading, const PointRef& target) {
    return Step(from, heading, &c_RuMnPrElemPointVector::SetTargetY, target);
}

NewPoint ToOffsetOf(const PointRef& from, const Heading& heading, const PointRef& target) {
    return Step(from, heading, &c_RuMnPrElemPointVector::SetTargetX, target);
}

NewPoint Until(const PointRef& from, const Heading& heading, c_RuMnPrElemTipIdArray elements) {
    return Ray(from, heading, std::move(elements), HitSearch::FirstListed);
}

NewPoint UntilNearest(const PointRef& from, const Heading& heading, c_RuMnPrElemTipIdArray elements) {
    return Ray(from, heading, std::move(elements), HitSearch::Nearest);
}

NewPoint MeetingNear(const PointRef& sought, double reach, const PointRef& from, const Heading& heading,
                     c_RuMnPrElemTipIdArray elements) {
    auto point = Ray(from, heading, std::move(elements), HitSearch::Nearest);
    point->goal = sought;
    point->searchLimit = reach;
    return point;
}

NewPoint Crossing(const PointRef& first, const AcGeVector2d& firstWay, const PointRef& second,
                  const AcGeVector2d& secondWay) {
    return std::make_unique<c_RuMnPrElemPointIntersect_Vector>(first, firstWay.x, firstWay.y, second,
                                                               secondWay.x, secondWay.y);
}

NewPoint Crossing(const c_RuMnPrElemTipId& first, const c_RuMnPrElemTipId& second) {
    return std::make_unique<c_RuMnPrElemPointIntersectElements>(first, second);
}

Choice While(const PointRef& judged, LimitSide side, const c_RuMnPrElemTipId& element, NewPoint point) {
    Choice choice(std::move(point));
    choice.postConditions.Add(
        c_RuMnPrElemPointIf_Condition_RelHeight(judged, element, side == LimitSide::Above, 0));
    return choice;
}

Choices& Choices::Or(Choice choice) {
    constexpr std::size_t Usual = 4;
    // A list of up to four choices then needs a single allocation.
    if (m_choices.empty()) m_choices.reserve(Usual);
    m_choices.push_back(std::move(choice));
    return *this;
}

NewPoint Choices::First() {
    return NearestTo({});
}

NewPoint Choices::NearestTo(const PointRef& point) {
    using Point = c_RuMnPrElemPointIf;
    // The choices are moved out, so a Choices object makes one point and is spent. MayShare looks
    // at them before either move.
    auto chosen = Point::MayShare(m_choices) ? std::make_unique<Point>(HeldOnce(std::move(m_choices)))
                                             : std::make_unique<Point>(std::move(m_choices));
    // The reference point belongs to this point and not to the shared choices, so points with
    // equal choices but different reference points can still share them.
    chosen->SetReferencePoint(point);
    return chosen;
}

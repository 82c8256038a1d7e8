#pragma once

#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"

// The ways in which a builder says where a point lies. Each makes a definition; the place follows whenever
// the profile is calculated, so what is named needn't exist yet.
//
//     slope.Append(Until(slope.Last(), side.Outwards(3, -2), side.Types({Type::Ground})));

using PointRef = c_RuMnPrPointReference;
using NewPoint = std::unique_ptr<c_RuMnPrElemPoint>;

// A direction: a vector of any length, or one that follows other points.
struct Heading : c_RuMnPrPointDirection {
    Heading(double dx, double dy) { SetVector(dx, dy); }
    Heading(const AcGeVector2d& way) : Heading(way.x, way.y) {}
    // That in which the point lies from its base.
    static Heading Like(const PointRef& point);
    static Heading FromTo(const PointRef& from, const PointRef& to);
};

NewPoint Fixed(double x, double y);
NewPoint At(const PointRef& point);
NewPoint Below(const PointRef& point, double depth);
NewPoint Above(const PointRef& point, double height);
NewPoint Midway(const PointRef& first, const PointRef& second);
// The point, if it lies higher than the other one.
NewPoint IfHigher(const PointRef& point, const PointRef& other);

// From a point in a direction, so far: along it, across the road, or in height. A negative step turns its own
// coordinate round, and not the other one.
NewPoint Along(const PointRef& from, const Heading& heading, double length);
NewPoint Across(const PointRef& from, const Heading& heading, double width);
NewPoint ByHeight(const PointRef& from, const Heading& heading, double height);

// From a point in a direction, to a height, or until it is level with another point, or over or under it.
NewPoint ToHeight(const PointRef& from, const Heading& heading, double height);
NewPoint ToHeightOf(const PointRef& from, const Heading& heading, const PointRef& target);
NewPoint ToOffsetOf(const PointRef& from, const Heading& heading, const PointRef& target);

// From a point in a direction until it meets an element: the first of the list that it meets at all, or the
// nearest.
NewPoint Until(const PointRef& from, const Heading& heading, c_RuMnPrElemTipIdArray elements);
NewPoint UntilNearest(const PointRef& from, const Heading& heading, c_RuMnPrElemTipIdArray elements);
// Where the way meets them nearest to a third point, and within reach of it. It may meet them before and
// behind that too.
NewPoint MeetingNear(const PointRef& sought, double reach, const PointRef& from, const Heading& heading,
                     c_RuMnPrElemTipIdArray elements);

// Where two rays cross, or two elements.
NewPoint Crossing(const PointRef& first, const AcGeVector2d& firstWay, const PointRef& second,
                  const AcGeVector2d& secondWay);
NewPoint Crossing(const c_RuMnPrElemTipId& first, const c_RuMnPrElemTipId& second);

// One of the places that a point may take.
struct Choice : c_RuMnPrElemPointIf_Alternative {
    Choice(NewPoint point) : c_RuMnPrElemPointIf_Alternative(std::move(point)) {}
};

// A choice that is only tried when the condition holds.
template <typename Condition>
Choice If(Condition condition, NewPoint point) {
    Choice choice(std::move(point));
    choice.preConditions.Add(std::move(condition));
    return choice;
}

// A choice that is only taken while `judged` lies on that side of an element. A point that judges itself does
// so by the place that it had before.
Choice While(const PointRef& judged, LimitSide side, const c_RuMnPrElemTipId& element, NewPoint point);

// Choices in the order in which they are tried.
class Choices {
public:
    Choices& Or(Choice choice);
    // The first that has a place.
    NewPoint First();
    NewPoint NearestTo(const PointRef& point);

private:
    c_RuMnPrElemPointIf_AlternativeArray m_choices;
};

template <typename... Each>
NewPoint FirstOf(Each... each) {
    Choices choices;
    (choices.Or(std::move(each)), ...);
    return choices.First();
}

inline NewPoint NearerTo(const PointRef& point, Choice first, Choice second) {
    return Choices().Or(std::move(first)).Or(std::move(second)).NearestTo(point);
}

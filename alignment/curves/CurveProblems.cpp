/*
 * Finds the elements of an alignment that don't fit their own shape or their neighbour, and words
 * each finding for the user. FindCurveProblems notes only a kind and a pointer to the element;
 * Message reads numbers, lengths and neighbours when it is called. The alignment must therefore
 * outlive the list, and be unchanged if the text is to match the finding.
 */
#include "alignment/curves/CurveProblems.h"

#include "alignment/Alignment.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/positions/AxisEnd.h"
#include "host/geometry/Line2d.h"
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"

namespace {

// Ids for LoadRuviString. ReachesBeyondCorner and NoStraightBetween are wordings that
// MessageOfPair picks for the kind ReachesIntoNext.
enum class CurveProblemText {
    TransitionsShortened = 50400,
    EndsBeforeItBegins = 50401,
    ReachesIntoNext = 50402,
    ReachesBeyondCorner = 50403,
    HasNoRoomForChange = 50404,
    NoStraightBetween = 50405,
};

// How far a curve may reach into the next element without anybody seeing it.
double UnseenOverlap(const c_RuMnKrivina& curve, const c_RuMnKrivina& next) {
    const bool isAxis = curve.GetType() == CurveKind::HorizontalCurve;
    // An end is a first or last element without length; only on an axis does it get an allowance
    // of its own.
    const bool isBesideEnd =
        (!curve.GetPrev() && curve.GetLength() == 0) || (!next.GetNext() && next.GetLength() == 0);
    return isAxis && isBesideEnd ? LeftBesideEnd : ShortestStraight;
}

bool ReachesInto(const c_RuMnKrivina& curve, const c_RuMnKrivina& next) {
    c_Point2d end, start;
    c_Line2d straight;
    // The distance has no sign and can't tell a gap from an overlap. A missing tangent, or a way
    // that runs against it, decides.
    return curve.GetKonec(end) && next.GetZacetek(start) &&
           end.GetDistanceTo(start) >= UnseenOverlap(curve, next) &&
           (!curve.GetTangentaPotem(&next, straight) || RunsBackTo(next));
}

int NumberOf(const c_RuMnKrivina& curve) {
    return curve.GetNumber().value_or(curve.GetIndex());
}

// The ends of an alignment, and corners without an arc, are no curves.
std::string MessageOfPair(const c_RuMnKrivina& curve, const c_RuMnKrivina& next) {
    if (curve.GetLength() > 0 && next.GetLength() > 0) {
        if (c_Line2d straight; curve.GetSmer() != next.GetSmer() && !curve.GetTangentaPotem(&next, straight))
            return FormatText(LoadRuviString(CurveProblemText::NoStraightBetween), NumberOf(curve),
                              NumberOf(next));
        c_Point2d end, start;
        curve.GetKonec(end);
        next.GetZacetek(start);
        return FormatText(LoadRuviString(CurveProblemText::ReachesIntoNext), NumberOf(curve), NumberOf(next),
                          end.GetDistanceTo(start));
    }
    // The element with length is the one that reaches; the corner may come before or after it.
    const auto [reaching, corner] =
        curve.GetLength() == 0 ? std::pair(&next, &curve) : std::pair(&curve, &next);
    return FormatText(LoadRuviString(CurveProblemText::ReachesBeyondCorner), NumberOf(*reaching),
                      NumberOf(*corner));
}

}  // namespace

bool RunsBackTo(const c_RuMnKrivina& element) {
    const std::optional<c_Line2d> way = element.GetStraightBefore();
    c_Line2d straight;
    // An end at x = 60 and a next start at x = 50 on a line towards +x give angles pi apart and a
    // cosine of -1. The cosine also makes full turns between the angles irrelevant. GetPrev()
    // can't be null here, since there is a way.
    return way && way->p1.GetDistanceTo(way->p2) >= ShortestStraight &&
           element.GetPrev()->GetTangentaPotem(&element, straight) &&
           std::cos(way->GetAngle() - straight.GetAngle()) < 0;
}

std::string CurveProblem::Message() const {
    using enum CurveProblemText;
    const int number = NumberOf(*curve);
    switch (kind) {
        case Kind::TransitionsShortened:
            return FormatText(LoadRuviString(TransitionsShortened), number, curve->GetDolzinaPrehodnice1(),
                              curve->GetDolzinaPrehodnice2());
        case Kind::EndsBeforeItBegins:
            return FormatText(LoadRuviString(EndsBeforeItBegins), number);
        case Kind::HasNoRoomForChange:
            return FormatText(LoadRuviString(HasNoRoomForChange), number);
        case Kind::ReachesIntoNext:
            // Needs a next element, which FindCurveProblems has checked before it gives this kind.
            return MessageOfPair(*curve, *curve->GetNext());
    }
    return {};
}

std::vector<CurveProblem> FindCurveProblems(const c_RuMnAlignment& alignment) {
    using enum CurveProblem::Kind;
    std::vector<CurveProblem> problems;
    for (const c_RuMnKrivina& curve : alignment.Items()) {
        // Null for grade breaks, which are checked only against their neighbour.
        if (const auto* horizontal = dynamic_cast<const c_RuMnKrivLokPreh*>(&curve)) {
            if (horizontal->EndsBeforeItBegins())
                problems.push_back({EndsBeforeItBegins, &curve});
            else if (horizontal->AreTransitionsShortened())
                problems.push_back({TransitionsShortened, &curve});
        }
        // Independent of the checks above, so one curve can be listed twice.
        if (curve.GetNext() && ReachesInto(curve, *curve.GetNext()))
            problems.push_back({ReachesIntoNext, &curve});
    }
    return problems;
}

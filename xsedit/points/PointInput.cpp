#include "xsedit/points/PointInput.h"

#include "design/objects/DesignObject.h"
#include "host/prompts/EditorInterface.h"
#include "platform/editor/view/Picking.h"
#include "road/sections/SectionProblems.h"
#include "road/ui/constants/SlopeText.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/profile/StandingElements.h"
#include "xsection/route/SectionedRoute.h"
#include "xsedit/picking/PointPicks.h"
#include "xsedit/picking/TemporaryDrawing.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

using Text = PickText;
using PointPtr = std::unique_ptr<c_RuMnPrElemPoint>;
using DistanceMode = c_RuMnPrElemPointVector::DistanceMode;

constexpr int AllowEnter = 0;

// A direction as the view shows it, where that may be mirrored; or a shown one as it is.
AcGeVector2d SeenIn(const c_Transform2d& view, const AcGeVector2d& way) {
    return {view.scaleX < 0 ? 0 - way.x : way.x, way.y};
}

// What the user typed for a slope; none for Esc.
std::optional<std::string> AskSlopeText(const AcGeVector2d& offered) {
    const std::string prompt =
        FormatText("\n%s  <%.3lf:%.3lf> :", LoadRuviString(Text::Slope), offered.y, offered.x);
    std::string text;
    GetEditorInterface().InitGet(AllowEnter);
    const int status = GetEditorInterface().GetString(false, prompt, text);
    return status == RTNORM || status == RTNONE ? std::optional(text) : std::nullopt;
}

std::optional<AcGeVector2d> ParseDirection(std::string_view text) {
    const auto slope = ParseSlopeRatio(text);
    if (!slope) return std::nullopt;
    const auto [rise, run] = *slope;
    return rise != 0 || run != 0 ? std::optional(AcGeVector2d{run, rise}) : std::nullopt;
}

c_RuMnPrElemTipIdArray GroundTypeOf(const c_RuMnPrProfil& profile) {
    const c_RuMnPrElement* ground = profile.FindElementByName("Zemin");
    if (ground) return {ground->GetElemTipId()};
    const c_RuMnPrElemTip* type =
        profile.GetElemTipMap() ? profile.GetElemTipMap()->FindByName("ZEMIN") : nullptr;
    return type ? c_RuMnPrElemTipIdArray{type->id} : c_RuMnPrElemTipIdArray();
}

// One question for a point that is built on a base, and the questions that its options lead to.
class PointQuestion {
public:
    // The base may be empty. It is a point of the profile, or of the element.
    PointQuestion(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                  const c_RuMnPrPointReference& base, const c_Transform2d& view)
        : m_profile(profile), m_base(base), m_view(view) {
        // The element may be a copy that is ahead of the profile's.
        const c_RuMnPrElemPoint* const point = base.elementType == element.GetElemTipId()
                                                   ? element.FindPointById(base.pointId)
                                                   : profile.FindPoint(base);
        if (point && point->IsCalculated()) m_known = BasePoint{base, point->GetPositionRef()};
    }

    bool KnowsBase() const { return m_known.has_value(); }

    Answer<c_Point2d> Ask(const Question& question) const {
        std::optional<c_Point2d> from;
        if (m_known) from = c_Point2d(m_view.GetX(m_known->position.x), m_view.GetY(m_known->position.y));
        Answer<c_Point2d> answer = AskPoint(question, from);
        if (answer.status == RTCAN) EraseTemporaryDrawing();
        return answer;
    }

    AcGePoint2d PlaceOf(const Answer<c_Point2d>& answer) const {
        return PlaceMeant(m_profile, PlaceInSection(m_view, answer.value), {},
                          GetAim() / std::abs(m_view.scaleY));
    }

    // Whether the point lies so far from the base in a direction.
    static bool IsStep(const Answer<c_Point2d>& answer) {
        return answer.Is("Dolzina") || answer.Is("odmikX") || answer.Is("odmikY");
    }

    // Null when the answer makes no point, or the user gives its option up. With an element, the point will
    // be the corner after the base there.
    PointPtr MakePoint(const Answer<c_Point2d>& answer, const c_RuMnPrElement* element = nullptr) const {
        if (answer) return MakeCorner(PlaceOf(answer), element);
        if (answer.Is("Dolzina")) return AskStep(Text::Length, DistanceMode::Length);
        if (answer.Is("odmikX")) return AskStep(Text::OffsetX, DistanceMode::DeltaX);
        if (answer.Is("odmikY")) return AskStep(Text::OffsetY, DistanceMode::DeltaY);
        if (answer.Is("Zemin")) return AskRay(true);
        if (answer.Is("Element")) return AskRay(false);
        if (answer.Is("Presecisce")) return AskMeeting();
        if (answer.Is("tockaeLement")) return AskElementPoint(m_profile, m_view);
        if (answer.Is("loCenxy")) return AskSeparateXY();
        return nullptr;
    }

    // A point of an element, or one relative to it.
    static PointPtr AskElementPoint(const c_RuMnPrProfil& profile, const c_Transform2d& view);

private:
    // What is clicked on a wall is meant to follow it. A step that is typed ends on one by chance, unless its
    // element hangs on that wall anyway.
    PointPtr MakeCorner(const AcGePoint2d& place, const c_RuMnPrElement* element) const {
        const bool isTypedStep = m_known && IsLastAnswerStep();
        PointPtr corner = MakeTiedPoint(m_profile, place, m_known, element);
        const c_RuMnPrElemTipId tied = isTypedStep ? LineOf(*corner) : c_RuMnPrElemTipId();
        if (tied.number == 0 || !IsDrawnByUser(tied) || tied == m_base.elementType ||
            (element && (tied == element->GetElemTipId() || HangsOn(*element, tied))))
            return corner;
        return MakeUntiedCorner(m_profile, place, *m_known, element);
    }

    // "@dx,dy" or "@length<degrees".
    static bool IsLastAnswerStep() {
        std::string typed;
        GetEditorInterface().GetInput(typed);
        return typed.starts_with('@');
    }

    // To which a corner was tied because it lies there; none for a step.
    static c_RuMnPrElemTipId LineOf(const c_RuMnPrElemPoint& corner) {
        if (const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner))
            return met->elementTypes.front();
        const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&corner);
        return step && step->distanceMode == DistanceMode::None ? step->basePoint.elementType
                                                                : c_RuMnPrElemTipId();
    }

    static bool HangsOn(const c_RuMnPrElement& element, const c_RuMnPrElemTipId& line) {
        return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
            const DirectedPoint* const built = DirectedPoint::Cast(corner.get());
            return LineOf(*corner) == line || (built && built->basePoint.elementType == line);
        });
    }

    // Other than the road's own lines, which he may have edited.
    bool IsDrawnByUser(const c_RuMnPrElemTipId& type) const {
        const c_RuMnPrProfilDef* const section = m_profile.GetProfilDef();
        const c_RuMnPrProfil* const giver = FindGiverOf(m_profile, type);
        return section && TypesOfUser(*section).Contains(type) && (!giver || IsCharacteristic(*giver));
    }

    // A point that is built on nothing could never be calculated.
    bool RequireBase() const {
        if (m_base.IsEmpty()) Tell(Text::NeedsStartPoint);
        return !m_base.IsEmpty();
    }

    PointPtr AskStep(Text label, DistanceMode mode) const {
        constexpr double DefaultStep = 1;
        constexpr AcGeVector2d DefaultSlope{1, 1};
        if (!RequireBase()) return nullptr;
        const std::string prompt = FormatText("\n%s <%.3lf>:", LoadRuviString(label), DefaultStep);
        const auto value = mode == DistanceMode::Length ? AskDistance({prompt.c_str(), "", InitGetNoNegative})
                                                        : AskNumber({prompt.c_str(), "", AllowEnter});
        const auto slope = value || value.IsEmpty() ? AskSlopeText(DefaultSlope) : std::nullopt;
        if (!slope) return nullptr;

        const auto direction = ParseDirection(*slope);
        if (!direction && !slope->empty()) Tell(Text::SlopeStays);
        auto step = std::make_unique<c_RuMnPrElemPointVector>(m_base);
        step->SetDirection(SeenIn(m_view, direction.value_or(DefaultSlope)));
        step->distanceMode = mode;
        step->value = value ? value.value : DefaultStep;
        DropSecondMinus(*step, m_view);
        return step;
    }

    PointPtr AskRay(bool toGround) const {
        AcGeVector2d way = SeenIn(m_view, {1, 1});
        if (!RequireBase() || !AskSlope(way, m_view)) return nullptr;
        c_RuMnPrElemTipIdArray types;
        if (toGround)
            types = GroundTypeOf(m_profile);
        else if (const c_RuMnPrProfil* only = &m_profile; !PickPrElemTipIds(only, types))
            return nullptr;
        return types.empty() ? nullptr : MakeSlopeToLine(m_base, way, types);
    }

    PointPtr AskMeeting() const {
        c_RuMnPrElemTipId a, b;
        if (!PickMeetingElements(m_profile, a, b)) return nullptr;
        return std::make_unique<c_RuMnPrElemPointIntersectElements>(a, b);
    }

    PointPtr AskSeparateXY() const {
        PointPtr x, y;
        if (!InputSeparateXY(m_profile, x, y, m_view)) return nullptr;
        auto point = std::make_unique<c_RuMnPrElemPointSeparateXY>();
        point->SetXFromPoint(std::move(x));
        point->SetYFromPoint(std::move(y));
        return point;
    }

    const c_RuMnPrProfil& m_profile;
    c_RuMnPrPointReference m_base;
    std::optional<BasePoint> m_known;
    const c_Transform2d& m_view;
};

// As InputFromElementPoint, but it says nothing when it succeeds.
bool PickAndRelate(const c_RuMnPrProfil& profile, c_Transform2d view, c_RuMnPrPointReference& reference,
                   PointPtr& relative) {
    const c_RuMnPrProfil* picked = &profile;
    c_RuMnPrElement* element = nullptr;
    c_RuMnPrElemPoint* point = nullptr;
    PickPrElemPoint(reference, picked, element, point, view);
    if (reference.IsEmpty()) return false;
    if (!IsSameSection(*picked, profile)) {
        Tell(Text::OtherSection);
        return false;
    }
    bool gaveUp = false;
    relative = InputRelativePoint(profile, reference, *element, view, &gaveUp);
    return !gaveUp;
}

PointPtr RelativeOrItself(PointPtr relative, const c_RuMnPrProfil& profile,
                          const c_RuMnPrPointReference& reference) {
    return relative ? std::move(relative) : MakeCornerOn(profile, reference);
}

PointPtr PointQuestion::AskElementPoint(const c_RuMnPrProfil& profile, const c_Transform2d& view) {
    c_RuMnPrPointReference reference;
    PointPtr relative;
    if (!InputFromElementPoint(profile, view, reference, relative)) return nullptr;
    return RelativeOrItself(std::move(relative), profile, reference);
}

PointPtr AskCoordinate(const c_RuMnPrProfil& profile, const c_Transform2d& view, Text before, Text after) {
    Tell(before);
    c_RuMnPrPointReference reference;
    PointPtr relative;
    if (!PickAndRelate(profile, view, reference, relative)) return nullptr;
    Tell(after);
    return RelativeOrItself(std::move(relative), profile, reference);
}

// One that has no place here may have one in other sections, so it stays.
void CalculateAdded(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                    const c_RuMnPrPointReference& added) {
    LetFeetStandTogether(element, profile);
    c_RuMnPrElemPoint* const point = element.FindPointById(added.pointId);
    if (point->Calculate(&profile, &element, &profile.GetElements()) != PointStatus::Calculated)
        Tell(Text::PointWithoutPlace);
}

c_RuMnPrPointReference AddPickedEntity(Text prompt, const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                                       const c_Transform2d& view) {
    const auto picked = PickEntity({prompt}, LineOrPolyline());
    return picked ? AddPointsFromEntity(picked.value.id, profile, element, view) : c_RuMnPrPointReference();
}

// What a corner is built on where that is a point of another line, of an element that every section has: each
// corner of a river's bed stands on the axis by itself. None otherwise.
std::optional<BasePoint> FindCommonBase(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                                        const c_RuMnPrPointReference& corner) {
    const SectionedRoute* const object = profile.GetDesignObject();
    const c_RuMnPrElemPoint* const built = element.FindPointById(corner.pointId);
    const auto* const aside =
        dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(built);  // on an additional axis
    const DirectedPoint* const there = DirectedPoint::Cast(aside ? aside->ySource.point.get() : built);
    if (!object || !object->GetPrProfil().FindTmplElement(element.GetElemTipId()) || !there ||
        there->basePoint.elementType == element.GetElemTipId())
        return std::nullopt;
    const c_RuMnPrElemPoint* const base = profile.FindPoint(there->basePoint);
    if (!base || !base->IsCalculated()) return std::nullopt;
    return BasePoint{there->basePoint, base->GetPositionRef()};
}

// Whether a step that was typed from a corner ends nearer to the base than to that corner, as one from the
// bed's end to the low-flow channel. A berm beside the end goes along with it.
bool LeadsTowards(const BasePoint& base, const c_RuMnPrPointReference& corner, c_RuMnPrElemPoint& step,
                  const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    if (step.Calculate(&profile, &element, &profile.GetElements()) != PointStatus::Calculated) return false;
    const AcGePoint2d& end = step.GetPositionRef();
    return end.distanceTo(base.position) <
           end.distanceTo(element.FindPointById(corner.pointId)->GetPositionRef());
}

// The calculated step as a point that keeps its distance aside from the base, and goes up and down with the
// corner from which it was typed.
PointPtr KeepAside(PointPtr step, const BasePoint& base) {
    auto point = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    point->SetXFromPoint(base.StepTo(step->GetPositionRef()));
    point->SetYFromPoint(std::move(step));
    return point;
}

}  // namespace

bool InputPrElementPoint(const c_RuMnPrProfil& profile, c_RuMnPrPointReference& current,
                         c_RuMnPrElement& element, bool& goOn, const c_Transform2d& view, bool isNewElement) {
    const PointQuestion question(profile, element, current, view);
    const std::string prompt = FormatText(
        LoadRuviString(Text::AppendPoint), LoadRuviString(isNewElement ? Text::NewElement : Text::Element),
        LoadRuviString(question.KnowsBase() ? Text::NextPoint : Text::FirstPoint));
    const auto answer = question.Ask({prompt.c_str(), Text::AppendKeywords, AllowEnter});
    if (answer.status == RTCAN || answer.IsEmpty() || answer.Is("Konec")) {
        goOn = false;
    } else if (answer.Is("Undo")) {
        if (current.elementType == element.GetElemTipId()) element.RemovePoint(current);
        current = element.GetLastPointReference();
    } else if (answer.Is("Acad")) {
        const auto last = AddPickedEntity(Text::PickPolyline, profile, element, view);
        if (!last.IsEmpty()) current = last;
    } else if (PointPtr point = question.MakePoint(answer, &element)) {
        current = element.AddPoint(std::move(point));
        CalculateAdded(profile, element, current);
    } else if (answer.Is("tockaeLement")) {
        current = element.GetLastPointReference();
    }
    return answer.status != RTCAN;
}

bool InsertPrElementPoint(const c_RuMnPrProfil& profile, c_RuMnPrPointReference& before,
                          c_RuMnPrElement& element, const c_Transform2d& view) {
    const PointQuestion question(profile, element, before, view);
    const auto answer = question.Ask({Text::InsertPoint, Text::InsertKeywords});
    if (answer.Is("Acad")) return !AddPickedEntity(Text::PickDrawnObject, profile, element, view).IsEmpty();

    PointPtr point = question.MakePoint(answer, &element);
    if (!point) return false;
    // One that was put somewhere doesn't go along with the one before which it stands.
    if (const auto base = FindCommonBase(profile, element, before); base && point->IsBasedOn(before)) {
        if (answer)
            point = MakeFreeCorner(profile, question.PlaceOf(answer), base);
        else if (question.IsStep(answer) && LeadsTowards(*base, before, *point, profile, element))
            point = KeepAside(std::move(point), *base);
    }
    c_RuMnPrPointReference there;
    const bool isOnPoint = answer && profile.FindPointAt(question.PlaceOf(answer), there);
    const c_RuMnPrPointReference inserted = element.InsertPointBefore(before, std::move(point));
    if (inserted.IsEmpty()) return false;
    CalculateAdded(profile, element, inserted);
    if (isOnPoint) before = inserted;
    return true;
}

PointPtr InputRelativePoint(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& base,
                            const c_RuMnPrElement& element, const c_Transform2d& view, bool* gaveUp) {
    if (base.IsEmpty()) return nullptr;
    const PointQuestion question(profile, element, base, view);
    const auto answer = question.Ask({Text::RelativePoint, Text::RelativeKeywords});
    PointPtr point = question.MakePoint(answer);
    if (gaveUp) *gaveUp = !point && !answer.Is("Konec");
    return point;
}

bool InputFromElementPoint(const c_RuMnPrProfil& profile, const c_Transform2d& view,
                           c_RuMnPrPointReference& reference, PointPtr& point) {
    if (!PickAndRelate(profile, view, reference, point)) return false;
    Tell(Text::PointChosen);
    return true;
}

bool InputSeparateXY(const c_RuMnPrProfil& profile, PointPtr& x, PointPtr& y, const c_Transform2d& view) {
    x = AskCoordinate(profile, view, Text::PickForX, Text::XChosen);
    if (x) y = AskCoordinate(profile, view, Text::PickForY, Text::YChosen);
    return x && y;
}

void DropSecondMinus(c_RuMnPrElemPointVector& step, const c_Transform2d& view) {
    const AcGeVector2d& way = step.direction.vector;
    if ((step.distanceMode == DistanceMode::DeltaX && way.x * view.scaleX < 0) ||
        (step.distanceMode == DistanceMode::DeltaY && way.y * view.scaleY < 0))
        step.value = std::abs(step.value);
}

bool AskSlope(AcGeVector2d& way, const c_Transform2d& view, bool* typed) {
    if (typed) *typed = false;
    while (const auto text = AskSlopeText(SeenIn(view, way))) {
        if (text->empty()) return true;
        if (const auto direction = ParseDirection(*text)) {
            way = SeenIn(view, *direction);
            if (typed) *typed = true;
            return true;
        }
        Tell(Text::SlopeNeeded);
    }
    return false;
}

bool PickMeetingElements(const c_RuMnPrProfil& section, c_RuMnPrElemTipId& a, c_RuMnPrElemTipId& b) {
    const c_RuMnPrProfil* profile = nullptr;
    c_Transform2d view = IdentityView;
    c_RuMnPrElement *first = nullptr, *second = nullptr;
    PickPrElement(profile, first, view);
    if (first) PickPrElement(profile, second, view);
    if (!second) return false;
    if (first->GetElemTipId() == second->GetElemTipId()) {
        Tell(Text::SameElements);
        return false;
    }
    // The type numbers of another design object mean other elements here.
    const c_RuMnPrElemTipId own(section.GetDesignObject(), 0);
    if (first->GetElemTipId().designObject != own.designObject ||
        second->GetElemTipId().designObject != own.designObject) {
        Tell(Text::OtherSection);
        return false;
    }
    a = first->GetElemTipId();
    b = second->GetElemTipId();
    return true;
}

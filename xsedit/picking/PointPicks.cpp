/*
 * Turns clicks on temporary point markers into point references. ElementMarkers draws the current
 * element's markers, reads a clicked one back to its point by the link data on it, and moves to
 * another element when a line is clicked. The picking loops take these two steps in turn until
 * they have enough points or the prompt ends. The markers work on the caller's own profile and
 * element pointers, so a change of element reaches him at once, even if he then gives up. Where a
 * point is wanted for building, ElementMarkers passes it through PointToBuildOn.
 */
#include "xsedit/picking/PointPicks.h"

#include "platform/geometry/Curves.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsedit/picking/PointMarkers.h"
#include "xsedit/picking/TemporaryDrawing.h"
#include "xsedit/trees/ElementDialogs.h"

namespace {

using Text = PickText;

// Stands in for RTCAN in the results of the collecting functions. PickPointsOfProfile returns it
// for Enter too.
constexpr int GaveUp = 0;

// Keeps markers on the points of the caller's element for as long as it stands, and follows the user to other
// elements of the profile.
class ElementMarkers {
public:
    ElementMarkers(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, const c_Transform2d& view,
                   PointPurpose purpose = PointPurpose::ToBuildOn)
        : m_profile(profile), m_element(element), m_view(view), m_purpose(purpose) {
        Show();
    }

    // The point whose marker the entity is; none for any other entity.
    std::optional<c_RuMnPrPointReference> PointOf(const AcDbObjectId& entity) const {
        int id = 0;
        // None makes the loops go over to the entity as a line. That is also the answer while
        // there is no element yet.
        if (!m_element || !GetXDataPrPointLink(entity, id)) return std::nullopt;
        // A marker with a number that the element doesn't have is still a marker, so this gives an
        // empty reference and not none; otherwise the loops would try to go over to it.
        if (!m_element->FindPointById(id)) return c_RuMnPrPointReference();
        const c_RuMnPrPointReference point = m_element->GetPointReference(id);
        return m_purpose == PointPurpose::ToChange ? point : PointToBuildOn(*m_element, point);
    }

    // The markers, and the lines to which the user can go over.
    Pickable PointsAndLines() const {
        // Made anew for each prompt, because GoOverTo can set the profile: while that is null,
        // lines of any section pass, and after the first pick only those of its section. Markers
        // are let through separately, since these are linked to their point alone and name no
        // profile.
        return {[lines = In(m_profile, AnyLine()).accepts](const AcDbObjectId& entity) {
                    return IsMarker(entity) || lines(entity);
                },
                Text::NoPointOfElement};
    }

    void GoOverTo(const AcDbObjectId& entity) {
        // Writes through to the caller's profile and element, but his view stays as it was, for
        // m_view is a copy. If the entity shows no element, the old one stays and gets its markers
        // again.
        if (const auto shown = FindShownElement(entity)) shown->CopyTo(m_profile, m_element, m_view);
        // PickEntity leaves what was picked marked, so without this the earlier lines would stay
        // marked beside the new one.
        UnmarkEntities();
        MarkEntity(entity);
        Show();
    }

    static bool IsMarker(const AcDbObjectId& entity) {
        int id = 0;
        return GetXDataPrPointLink(entity, id);
    }

private:
    void Show() const {
        // Every point must be there to pick, even one that repeats a point of another element,
        // because the user is choosing within this element.
        unsigned options = MarkerOption::Labelled | MarkerOption::EveryPoint;
        if (m_purpose == PointPurpose::ToChange) options |= MarkerOption::ToChange;
        DrawTemporarily([&] { DrawPrElemPointMarkers(m_element, m_view, nullptr, options); });
    }

    const c_RuMnPrProfil*& m_profile;
    c_RuMnPrElement*& m_element;
    c_Transform2d m_view;
    PointPurpose m_purpose;
    // Members are built before the constructor's body runs, so the scope already stands when the
    // first Show draws, and it ends together with this object.
    TemporaryDrawingScope m_erases;
};

// Empty when the user gives up.
c_RuMnPrPointReference PickMarker(const c_RuMnPrProfil* profile, c_RuMnPrElement* element,
                                  const c_Transform2d& view, PointPurpose purpose) {
    // These markers refer to the function's own parameters, so nothing reaches the caller. That is
    // enough here: the filter lets only markers through, and the element can't change.
    const ElementMarkers markers(profile, element, view, purpose);
    const auto picked = PickEntity({Text::PickMarker}, {ElementMarkers::IsMarker, Text::NoPointOfElement});
    return picked ? markers.PointOf(picked.value.id).value_or(c_RuMnPrPointReference())
                  : c_RuMnPrPointReference();
}

// In the section's coordinates.
std::optional<AcGePoint2d> PlaceOn(const c_RuMnPrElement& line, const ShownElement& picked) {
    const auto curve = line.GetCurve2d();
    if (!curve) return std::nullopt;
    // The click is in the drawing and the curve in the section, so the point goes back through the
    // view first. A click seldom lies exactly on the line, hence the closest point.
    c_Point2d at = picked.at;
    picked.view.InvertPoint(at);
    return curve->closestPoint(at).point;
}

// Only the question for StartOfElement offers "Novatocka" and "Os", so PickPrElemPoint gets those
// answers for no other purpose.
Question ElementQuestion(PointPurpose purpose) {
    if (purpose == PointPurpose::StartOfElement) return {Text::StartPoint, Text::StartPointKeywords};
    if (purpose == PointPurpose::PointOrLine) return {Text::SecondPoint, Text::SecondPointKeywords};
    return {Text::PickElement, Text::PickElementKeywords};
}

// None when the list was cancelled. The element is found anew, since deleting calculates the profile.
std::optional<c_RuMnPrPointReference> ChooseOrDelete(const c_RuMnPrProfil& profile,
                                                     c_RuMnPrElement*& element) {
    const c_Ruvi_ResourceOverride resources;
    // Kept by type, because the pointer may no longer be good once the dialog has run.
    const c_RuMnPrElemTipId before = element ? element->GetElemTipId() : c_RuMnPrElemTipId();
    c_DlgPpEditElements dialog(profile, element);
    const bool isAccepted = dialog.run() == QDialog::Accepted;
    // Done after a cancel as well, since something may have been deleted by then. The first type
    // chosen in the list goes before the element that the caller had.
    element = profile.FindElement(dialog.chosenTypes.empty() ? before : dialog.chosenTypes.front());
    return isAccepted ? std::optional(dialog.GetChoice()) : std::nullopt;
}

// Appends points to a list, and tells the user how many he has picked.
class PickedPoints {
public:
    // Without a number there is no end.
    explicit PickedPoints(c_RuMnPrPointReferenceArray& points, int wanted = 0)
        : m_points(points), m_wanted(wanted) {}

    // True when they are complete.
    bool Add(const c_RuMnPrPointReference& point) {
        if (point.IsEmpty()) return false;
        m_points.push_back(point);
        // Counts only what this object has added, not what the list held before. With 2 wanted,
        // the first point is reported and the second returns true without a message; with 0 wanted
        // the count is 1 or more here and never matches.
        if (++m_count == m_wanted) return true;
        acedPrompt(FormatText(LoadRuviString(Text::PointsPicked), m_count));
        return false;
    }

private:
    c_RuMnPrPointReferenceArray& m_points;
    int m_wanted;
    int m_count = 0;
};

void ShowFlaggedPoints(const c_RuMnPrProfil* profile, const c_RuMnPrElement* element,
                       const c_Transform2d& view, const c_FlagList& highlighted, MarkerScope mode) {
    // Both modes link the element, without which no point would be highlighted and a pick couldn't
    // tell whose point it is. For a whole profile the labels are left out, and points that repeat
    // another element's get no marker of their own.
    DrawTemporarily([&] {
        if (mode == MarkerScope::OfElement) {
            DrawPrElemPointMarkers(
                element, view, &highlighted,
                MarkerOption::LinkElement | MarkerOption::Labelled | MarkerOption::EveryPoint);
        } else if (profile) {
            for (const c_RuMnPrElement& one : profile->GetElements().Items())
                DrawPrElemPointMarkers(&one, view, &highlighted, MarkerOption::LinkElement);
        }
    });
}

}  // namespace

c_RuMnPrPointReference PointToBuildOn(const c_RuMnPrElement& line, const c_RuMnPrPointReference& picked) {
    const c_RuMnPrElemTip* const type = line.GetElemTip();
    const int index = line.FindPointIndex(line.FindPointById(picked.pointId)),
              last = line.GetPointCount() - 1;
    // Only an end of a layer's underside with at least two points can stand for another point;
    // everything else is returned as picked.
    if (!type || !IsUndersideOfLayer(type->name) || last < 1 || (index != 0 && index != last)) return picked;
    // The neighbour towards the middle: of points 0 to 4, it is 1 for 0 and 3 for 4. If it lies
    // within PointTolerance of the end, there is no face to speak of and the neighbour is given
    // instead.
    const int foot = index == 0 ? 1 : last - 1;
    const bool hasFace = !AreWithin(line.GetPointAt(foot)->GetPositionRef(),
                                    line.GetPointAt(index)->GetPositionRef(), PointTolerance);
    return hasFace ? picked : line.GetPointReferenceAt(foot);
}

void PickPrElemPoint(c_RuMnPrPointReference& reference, const c_RuMnPrProfil*& profile,
                     c_RuMnPrElement*& element, c_RuMnPrElemPoint*& point, c_Transform2d& view,
                     PointPurpose purpose, OwnStart* start) {
    // Cleared first, so that each early return leaves a consistent result. Profile and view are
    // kept, since "Os" needs the profile that the caller already has.
    reference = {};
    element = nullptr;
    point = nullptr;
    const Pickable pickable = purpose == PointPurpose::ToChange ? AnyElement() : AnyLine();
    const auto picked = PickShownElement(ElementQuestion(purpose), pickable);
    if (start) *start = {picked.Is("Novatocka")};

    c_RuMnPrPointReference chosen;
    if (picked) {
        picked.value.CopyTo(profile, element, view);
        // An element without points has no markers to offer, so the click itself tells the place.
        // The caller gets the element, but no reference and no point.
        if (start && element->GetPointCount() == 0) {
            start->place = PlaceOn(*element, picked.value);
            return;
        }
    } else if (picked.Is("Os") && profile) {
        element = profile->FindElementByName(Type::AxisPoint.left);
        if (element) chosen = element->GetFirstPointReference();
    } else if (picked.Is("Seznam") && PickPrProfil(profile, view)) {
        chosen = ChooseFromElementList(profile, view).value_or(chosen);
        element = profile->FindElement(chosen.elementType);
        // A pick was already limited to lines by the filter, but the list offers elements of other
        // kinds too, so its choice is checked here.
        if (element && purpose != PointPurpose::ToChange && !IsLine(element->GetKind())) {
            Tell(Text::NoLine);
            element = nullptr;
        }
    }
    if (!element) return;
    // Nothing has named a point yet, as after a click on a line, so the user is asked for a
    // marker.
    if (chosen.IsEmpty()) chosen = PickMarker(profile, element, view, purpose);
    // Points from the list or the axis haven't gone through ElementMarkers, which does this for
    // picked markers.
    if (purpose != PointPurpose::ToChange) chosen = PointToBuildOn(*element, chosen);
    point = element->FindPointById(chosen.pointId);
    if (point) reference = chosen;
}

int PickPointOfElement(std::string_view keywords, std::string_view prompt, const c_RuMnPrProfil& profile,
                       c_RuMnPrElement*& element, const c_Transform2d& view, c_RuMnPrElemPoint*& point,
                       c_RuMnPrPointReference& reference) {
    point = nullptr;
    reference = {};
    const auto take = [&](const c_RuMnPrPointReference& chosen) {
        // Looks in the element as it is at that moment, which GoOverTo or the list may have
        // changed since the call. The reference is filled only if the point is found there.
        point = element ? element->FindPointById(chosen.pointId) : nullptr;
        if (point) reference = chosen;
    };

    const Question question{std::string(prompt).c_str(), std::string(keywords).c_str()};
    // ElementMarkers needs a pointer that it can refer to. It stays on this profile, because the
    // filter lets no line of another section through.
    const c_RuMnPrProfil* only = &profile;
    ElementMarkers markers(only, element, view, PointPurpose::ToChange);
    for (;;) {
        const auto picked = PickEntity(question, markers.PointsAndLines());
        if (picked.Is("Seznam")) {
            // Ends the call whatever the outcome, since the markers still drawn may belong to an
            // element that the list has deleted or replaced.
            const auto choice = ChooseOrDelete(profile, element);
            if (choice) take(*choice);
            return choice ? RTKWORD : RTNORM;
        }
        if (!picked) return picked.status;
        if (const auto marked = markers.PointOf(picked.value.id)) {
            take(*marked);
            return RTNORM;
        }
        markers.GoOverTo(picked.value.id);
    }
}

int PickPoints(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_RuMnPrPointReferenceArray& points,
               const c_Transform2d& view) {
    ElementMarkers markers(profile, element, view);
    PickedPoints collected(points);
    for (;;) {
        auto picked = PickEntity({Text::PickPoints, Text::PickPointsKeywords, 0}, markers.PointsAndLines());
        // Asks again for lines only, and that answer takes the place of the first: Esc here gives
        // up altogether, and Enter finishes.
        if (picked.Is("Element")) picked = PickEntity({Text::PickOtherElement}, In(profile, AnyLine()));
        // Points added before giving up stay in the caller's list.
        if (picked.Is("Preklici") || picked.status == RTCAN) return GaveUp;
        if (!picked) return picked.status;

        if (const auto point = markers.PointOf(picked.value.id))
            collected.Add(*point);
        else
            markers.GoOverTo(picked.value.id);
    }
}

int PickNPoints(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element,
                c_RuMnPrPointReferenceArray& points, const c_Transform2d& view, int count) {
    const Question question{FormatText(LoadRuviString(Text::PickSoManyPoints), count).c_str(),
                            Text::FinishKeyword};
    ElementMarkers markers(profile, element, view);
    PickedPoints collected(points, count);
    for (;;) {
        const auto picked = PickEntity(question, markers.PointsAndLines());
        if (!picked) return picked.status == RTCAN ? GaveUp : picked.status;
        const auto point = markers.PointOf(picked.value.id);
        // Going over to another element doesn't count as a point, and those collected so far are
        // kept.
        if (!point) markers.GoOverTo(picked.value.id);
        if (point && collected.Add(*point)) return count;
    }
}

int PickPointsOfProfile(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element,
                        c_RuMnPrPointReferenceArray& points, c_Transform2d& view, int count,
                        const c_FlagList& highlighted, MarkerScope& mode) {
    constexpr int ModeChanged = 1;
    const Question question = mode == MarkerScope::OfElement
                                  ? Question{Text::PickInElement, Text::PickInElementKeywords}
                                  : Question{Text::PickInProfile, Text::PickInProfileKeywords};
    // The flag list is one design object's, in which another's type numbers mean other elements.
    const auto isOfObject = [&profile, isElement = AnyElement().accepts](const AcDbObjectId& entity) {
        // The order matters: the linked profile is used without a check, so the entity must first
        // be known to show an element. The profile is captured by reference, so once the first
        // pick has set it, only its design object is accepted.
        return isElement(entity) &&
               (!profile || profile->GetDesignObject() == FindLinkedProfil(entity)->GetDesignObject());
    };
    const TemporaryDrawingScope erases;
    // Drawn once for each call. Picks change the profile and element but not the markers, which
    // follow when the caller asks again.
    ShowFlaggedPoints(profile, element, view, highlighted, mode);
    PickedPoints collected(points, count);
    for (;;) {
        const auto picked = PickShownElement(question, {isOfObject, Text::NoPointOfElement});
        if (picked.Is("Profil") || picked.Is("Element")) {
            // The question and the markers were chosen for the old mode, so the call ends here and
            // the next one sets up both.
            mode = picked.Is("Profil") ? MarkerScope::OfProfile : MarkerScope::OfElement;
            return ModeChanged;
        }
        if (!picked) return GaveUp;
        picked.value.CopyTo(profile, element, view);
        if (collected.Add(element->GetPointReference(picked.value.pointId))) return count;
    }
}

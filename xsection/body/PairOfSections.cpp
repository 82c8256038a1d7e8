/*
 * Builds the pieces of line between two sections by copying a guide and shifting it sideways, or
 * up and down in the long profile, by the distance that the point has from the guide in each
 * section. The points that both sections share are tried in rounds, because a guide may itself be
 * a line that this pair has yet to build. A point that isn't wanted waits too, as another may
 * still choose it for its source. The choices are kept in the view, which outlives the pair.
 */
#include "xsection/body/PairOfSections.h"

#include "alignment/Alignment.h"
#include "alignment/polylines/OffsetProfile.h"
#include "xsection/body/BodyLines.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/profile/Profile.h"

namespace {

constexpr std::string_view GroundTypes[] = {"Zemin", "ZEMIN", "Humus", "HUMUS"};
constexpr std::string_view LayerPrefix = "TRUP3D_";

c_RuMnPrPointReference SourceOf(const c_RuMnPrElemPoint& point) {
    c_RuMnPrPointReference source;
    c_RuMnPrElemPoint::GetSourcePointReference(point, source);
    return source;
}

// An empty reference has no line, so a point that is built from nothing keeps to an additional or
// the main alignment instead.
bool HasLine(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point) {
    const c_RuMnPrElement* const element = point.IsEmpty() ? nullptr : profile.FindElement(point.elementType);
    return element && element->IsCalculated() && !profile.GetElements().IsHidden(point.elementType);
}

}  // namespace

BodyView::BodyView(const SectionedRoute& owner, bool allPoints, bool plan)
    : owner(owner),
      allPoints(allPoints),
      plan(plan),
      chosen(ChooseBodyPoints(owner, plan ? MarkedPoints::InPlan : MarkedPoints::InProfile)) {
    for (const std::string_view name : GroundTypes)
        if (const c_RuMnPrElemTip* type = owner.GetPrElemTipMap().FindByName(name))
            groundTypes.push_back(type->id.number);
}

// The flags that the other constructor collected are dropped, so at first the types alone decide.
// The list can still grow by sources while lines are built.
BodyView::BodyView(const SectionedRoute& owner, const c_RuMnPrElemTipIdArray& types)
    : BodyView(owner, false, false) {
    chosen = {};
    wholeTypes = types;
}

bool BodyView::Wants(const c_RuMnPrElemTipId& type, std::int32_t pointId) const {
    return allPoints || chosen.HasFlag(type.number, pointId) || wholeTypes.Contains(type);
}

// The sections are copied but the view is shared: a source chosen in this pair is already chosen
// when the next pair with the same view begins.
PairOfSections::PairOfSections(BodyView& view, const BodySection& first, const BodySection& second)
    : m_view(view), m_first(first), m_second(second) {
    if (view.plan)
        view.owner.GetOs().BuildAlgnPolylineRange(m_main, first.stac, second.stac);
    else
        view.owner.GetNiveleta().BuildAlgnPolylineRangeX(m_main, first.stac, second.stac);
}

// A point may stand before the one that it is built from, so those that wait are tried again.
void PairOfSections::BuildLines(c_RuMnOsTrupElements& lines) {
    // The container must start empty because guides are looked up in it by type and point id
    // alone; a line left from another pair would run between other stations.
    std::vector<Point> open = FindCommonPoints();
    // Take a marked kerb built from an unmarked edge that stands before it. In round 1 the edge
    // waits and the kerb chooses it; in round 2 the edge gets its line and the kerb finds it. The
    // loop ends with a round in which nothing was settled or chosen, and points still waiting then
    // get no line.
    for (bool changed = true; changed;) {
        changed = false;
        std::size_t kept = 0;
        for (const Point& point : open) {
            const Outcome outcome = BuildLine(point, lines);
            if (outcome != Outcome::Waits) changed = true;
            // Compacts the list in place: kept never passes the point being read, so nothing
            // unread is overwritten.
            if (outcome != Outcome::Settled) open[kept++] = point;
        }
        open.resize(kept);
    }
}

std::vector<PairOfSections::Point> PairOfSections::FindCommonPoints() const {
    std::vector<Point> points;
    for (const c_RuMnPrElement& element : m_first.profile->GetElements().Items()) {
        const c_RuMnPrElemTipId& type = element.GetElemTipId();
        // Ground is left out by type number, even if all points are wanted.
        if (!IsLine(element.GetKind()) || std::ranges::count(m_view.groundTypes, type.number) > 0) continue;
        const c_RuMnPrElement* other = m_second.profile->FindElement(type);
        // An element must be calculated in both sections, since the positions of its points are
        // compared in both.
        if (!other || !element.IsCalculated() || !other->IsCalculated()) continue;
        for (const auto& point : element.GetActivePointArray())
            if (const c_RuMnPrElemPoint* partner = other->FindPointById(point->GetId()))
                points.push_back({&element, &*point, partner});
    }
    return points;
}

auto PairOfSections::BuildLine(const Point& point, c_RuMnOsTrupElements& lines) -> Outcome {
    // Not Settled, which would drop the point from the rounds before a later one could choose it.
    if (!m_view.Wants(point.element->GetElemTipId(), point.first->GetId())) return Outcome::Waits;

    // Both start at the main alignment, so a point that follows no other one ends up beside the
    // axis or grade line.
    int index = SectionedRoute::MainAlignment;
    int secondIndex = index;
    const bool firstFollows = m_first.profile->FindPointAlignment(point.first, m_view.plan, index);
    const bool secondFollows = m_second.profile->FindPointAlignment(point.second, m_view.plan, secondIndex);
    // Where another line stands in for the source's, as a berm in a cut does for the shoulder, that has no
    // line here.
    const c_RuMnPrPointReference source = SourceOf(*point.first);
    if (!firstFollows && !secondFollows && source == SourceOf(*point.second) &&
        HasLine(*m_first.profile, source) && HasLine(*m_second.profile, source))
        return BuildBesideSource(point, source, lines);

    // Both sections must name the same additional alignment. If the point keeps to number 2 in one
    // and to the main one in the other, the piece runs beside the main one.
    if (index == secondIndex && index != SectionedRoute::MainAlignment)
        BuildBesideAdditional(point, index, lines);
    else if (m_view.plan)
        AddBeside(m_main, {0, 0}, point, false, lines);
    else
        AddBeside(m_main, {m_first.height, m_second.height}, point, true, lines);
    return Outcome::Settled;
}

auto PairOfSections::BuildBesideSource(const Point& point, const c_RuMnPrPointReference& source,
                                       c_RuMnOsTrupElements& lines) -> Outcome {
    // Even when all points are wanted, the first meeting with a source costs a round: it is
    // flagged here and looked up in the next one.
    if (!m_view.chosen.HasFlag(source.elementType.number, source.pointId)) {
        m_view.chosen.SetFlag(source.elementType.number, source.pointId, true);
        return Outcome::ChoseSource;
    }
    bool keepRadius = false;
    const c_RuMnAlgnPolyline* guide =
        lines.FindPolyline(source.elementType, source.pointId, m_view.plan, keepRadius);
    // The source may be later in this round, or may have been settled without a line. In the
    // second case this point stays open until the rounds end.
    if (!guide) return Outcome::Waits;

    // The guide came from a point common to both sections, which is why both profiles are expected
    // to have the source.
    const Places places = PlacesOf(*m_first.profile->FindPoint(source), *m_second.profile->FindPoint(source));
    AddBeside(*guide, places, point, keepRadius || !m_view.plan, lines);
    return Outcome::Settled;
}

void PairOfSections::BuildBesideAdditional(const Point& point, int index, c_RuMnOsTrupElements& lines) const {
    const SectionedRoute& owner = m_view.owner;
    const c_RuMnAlignment* additional = m_view.plan ? owner.GetOsAt(index) : owner.GetNiveletaAt(index);
    if (!additional) return;

    // One that begins or ends between the sections doesn't reach both.
    double from = 0;
    double to = 0;
    if (!owner.GetDodatnaStacAtStac(m_view.plan, m_first.stac, index, from)) from = 0;
    if (!owner.GetDodatnaStacAtStac(m_view.plan, m_second.stac, index, to)) to = from;

    c_RuMnAlgnPolyline guide;
    if (m_view.plan) {
        // An additional axis may run against the main one. From 80 to 50, the range is built as 50
        // to 80 and then reversed, so that its first vertex lies at the first section, as
        // AddBeside needs.
        additional->BuildAlgnPolylineRange(guide, std::min(from, to), std::max(from, to));
        if (to < from) guide.Reverse();
    } else {
        additional->BuildAlgnPolylineRangeX(guide, from, to);
    }
    const Places places{m_first.profile->GetXlinePosition(additional->GetName()),
                        m_second.profile->GetXlinePosition(additional->GetName())};
    // Stations are converted in the plan alone.
    AddBeside(guide, places, point, true, lines, m_view.plan);
}

// The guide runs from the first section to the second. With needsStations, its stations aren't the axis's.
void PairOfSections::AddBeside(const c_RuMnAlgnPolyline& guide, Places guidePlaces, const Point& point,
                               bool keepRadius, c_RuMnOsTrupElements& lines, bool needsStations) const {
    const c_RuMnPrElemTipId& key = point.element->GetElemTipId();
    const c_RuMnPrElemTip* type = m_view.owner.GetPrElemTipMap().FindById(key);
    // An empty guide has no first or last station to hang the offsets on.
    if (!type || guide.numVerts() == 0) return;

    // To the right of a grade line is below it.
    const double toRight = m_view.plan ? 1 : -1;
    const Places places = PlacesOf(*point.first, *point.second);
    // The offsets are tied to the guide's own stations, which for an additional axis differ from
    // those of the sections. In the plan, an edge at 3.0 and 3.5 with a kerb at 3.2 and 3.7 gives
    // 0.2 at both ends, so the kerb stays parallel. In the profile, a point at 101.12 beside a
    // guide at 101.00 gives -0.12, which is to the left and so above.
    c_RuMnStacFlagPolyline offsets;
    offsets.AddVertex(guide.GetStacAt(0), toRight * (places.first - guidePlaces.first), m_first.direction,
                      m_view.plan);
    offsets.AddVertex(guide.GetStacAt(guide.numVerts() - 1), toRight * (places.second - guidePlaces.second),
                      m_second.direction, m_view.plan);

    // Works on a copy, because the guide is used again: it may be m_main or a line that is already
    // in the container.
    auto line = std::make_unique<c_RuMnAlgnPolyline>(guide);
    if (!line->IntersectWithPolyline(offsets, keepRadius)) return;
    // Must follow the intersection, which still matches the offsets by the guide's stations.
    if (needsStations) line->ReStation(m_view.owner.GetOs(), m_first.stac, m_second.stac);
    lines.AddLine(std::string(LayerPrefix) + type->layer, type->colour, key, point.first->GetId(),
                  std::move(line), m_view.plan, keepRadius);
}

auto PairOfSections::PlacesOf(const c_RuMnPrElemPoint& first, const c_RuMnPrElemPoint& second) const
    -> Places {
    const AcGePoint2d& a = first.GetPositionRef();
    const AcGePoint2d& b = second.GetPositionRef();
    return m_view.plan ? Places{a.x, b.x} : Places{a.y, b.y};
}

/*
 * Joins the calculated cross sections of a design object into lines along its axis. BuildView goes
 * through the sections in order, has PairOfSections make the short pieces between each two
 * neighbours, and passes them to MergeElement, which lengthens the type's last stretch or begins a
 * new one. Plan and profile are kept in separate lists that are built the same way. Pointers
 * handed out by the Find functions lead into these lists and end with the next build.
 */
#include "xsection/body/BodyLines.h"

#include "xsection/body/PairOfSections.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// Searched from the back, because stretches are appended in order of station and only the latest
// can be continued.
c_RuMnOsTrupElement* FindLast(const std::vector<std::unique_ptr<c_RuMnOsTrupElement>>& elements,
                              const c_RuMnPrElemTipId& key) {
    for (const auto& element : elements | std::views::reverse)
        if (element->key == key) return element.get();
    return nullptr;
}

}  // namespace

c_RuMnOsTrupPolyline::c_RuMnOsTrupPolyline(int pointId, std::unique_ptr<c_RuMnAlgnPolyline> geometry,
                                           bool keepRadius)
    : c_RuMnBaseObject(ObjectType::BodyLine),
      geometry(std::move(geometry)),
      pointId(pointId),
      keepRadius(keepRadius) {}

// Defined here because the header only declares c_RuMnAlgnPolyline, and deleting the geometry
// needs the complete type.
c_RuMnOsTrupPolyline::~c_RuMnOsTrupPolyline() = default;

// When the point has no line, keepRadius is left as the caller set it.
c_RuMnAlgnPolyline* c_RuMnOsTrupElement::FindPolyline(int pointId, bool& keepRadius) const {
    for (const auto& line : lines | std::views::reverse) {
        if (line->pointId != pointId) continue;
        keepRadius = line->keepRadius;
        return line->geometry.get();
    }
    return nullptr;
}

void c_RuMnOsTrupElement::AddPolyline(int pointId, std::unique_ptr<c_RuMnAlgnPolyline> line,
                                      bool keepRadius) {
    lines.push_back(std::make_unique<c_RuMnOsTrupPolyline>(pointId, std::move(line), keepRadius));
}

void c_RuMnOsTrupElements::BuildOsTrupElements(bool allPoints, std::uint32_t views,
                                               const std::function<bool(double stac)>& counts,
                                               const c_RuMnPrElemTipIdArray* lasting) {
    for (const bool plan : {true, false}) {
        if (!(views & (plan ? Plan : Profile))) continue;
        // The old lines go even when there is no owner to build new ones from; a view that wasn't
        // asked for keeps its lines.
        Side(plan).clear();
        if (m_owner) BuildView(BodyView(*m_owner, allPoints, plan), counts, lasting);
    }
}

void c_RuMnOsTrupElements::BuildProfileOf(const c_RuMnPrElemTipIdArray& types) {
    m_profile.clear();
    if (m_owner) BuildView(BodyView(*m_owner, types), {});
}

void c_RuMnOsTrupElements::BuildView(BodyView view, const std::function<bool(double stac)>& counts,
                                     const c_RuMnPrElemTipIdArray* lasting) {
    // This copy must be taken before the first pair is built, or points added on the way would
    // count as asked for.
    const BodyView asked = view;  // it grows by the points that others are built from
    const auto lasts = [&](const c_RuMnPrElemTipId& type, int pointId) {
        return !lasting || asked.Wants(type, pointId) || lasting->Contains(type);
    };
    const c_RuMnPrProfilDefSeznam& sections = m_owner->GetPrProfilDefSeznam();
    std::optional<BodySection> before;
    for (int i = 0; i < sections.GetCount(); ++i) {
        std::optional<BodySection> section = BodySection::Of(*sections.GetAt(i));
        // A section that isn't accepted counts as missing and breaks the lines on both sides. With
        // stations 0, 20, 40 and 60 and 40 refused, only the pair 0 to 20 is built.
        if (section && counts && !counts(section->stac)) section.reset();
        if (before && section) {
            // A fresh holder without an owner for each pair, so that its pieces can be joined to
            // the stretches one by one.
            c_RuMnOsTrupElements pieces;
            PairOfSections(view, *before, *section).BuildLines(pieces);
            for (const auto& piece : pieces.Side(view.plan)) {
                // Only the vertices are dropped. The line itself stays, so pieces of neighbouring
                // pairs still have the same points and MergeElement can join them.
                for (const auto& line : piece->lines)
                    if (!lasts(piece->key, line->pointId)) *line->geometry = {};
                // A pair is known by the index of its first section, which is i - 1 here.
                MergeElement(*piece, i - 1, view.plan, false);
            }
        }
        // Also done when the section is empty: the next one then has no partner, and no line is
        // drawn across the gap.
        before = section;
    }
    // They have grown with room for more, which a copy doesn't take.
    for (const auto& element : Side(view.plan))
        for (const auto& line : element->lines)
            line->geometry = std::make_unique<c_RuMnAlgnPolyline>(*line->geometry);
}

// The lines in space aren't touched.
void c_RuMnOsTrupElements::RemoveAll() {
    m_plan.clear();
    m_profile.clear();
}

void c_RuMnOsTrupElements::GetElementsOf(const c_RuMnPrElemTipId& key, c_RuMnOsTrupElementArray& out,
                                         bool plan) const {
    for (const auto& element : Side(plan))
        if (element->key == key) out.push_back(element.get());
}

c_RuMnOsTrupElement* c_RuMnOsTrupElements::FindElement(const c_RuMnPrElemTipId& key, bool plan) const {
    // Finds the first stretch, where MergeElement needs the last. A type whose lines break off has
    // several, and GetElementsOf gives them all.
    const auto found = std::ranges::find(Side(plan), key, &c_RuMnOsTrupElement::key);
    return found == Side(plan).end() ? nullptr : found->get();
}

c_RuMnAlgnPolyline* c_RuMnOsTrupElements::FindPolyline(const c_RuMnPrElemTipId& key, int pointId, bool plan,
                                                       bool& keepRadius) const {
    const c_RuMnOsTrupElement* element = FindElement(key, plan);
    return element ? element->FindPolyline(pointId, keepRadius) : nullptr;
}

void c_RuMnOsTrupElements::AddLine(std::string_view name, int colour, const c_RuMnPrElemTipId& key,
                                   int pointId, std::unique_ptr<c_RuMnAlgnPolyline> line, bool plan,
                                   bool keepRadius) {
    c_RuMnOsTrupElement* element = FindElement(key, plan);
    // The new stretch is owned by the list; the raw pointer stays good when the list grows, as
    // only the unique_ptr moves.
    if (!element)
        element = Side(plan).emplace_back(std::make_unique<c_RuMnOsTrupElement>(name, colour, key)).get();
    element->AddPolyline(pointId, std::move(line), keepRadius);
}

void c_RuMnOsTrupElements::MergeElement(const c_RuMnOsTrupElement& piece, int pair, bool plan,
                                        bool keepRadius) {
    const auto lineOf = [](const c_RuMnOsTrupElement& element, int pointId) {
        bool unused = false;
        return element.FindPolyline(pointId, unused);
    };
    c_RuMnOsTrupElement* element = FindLast(Side(plan), piece.key);
    // To be continued, the stretch must end at the pair just before and have lines for the same
    // points. After pair 2, a piece of pair 3 continues it, while one of pair 5, or one with a
    // further point, begins a new stretch.
    const bool continues =
        element && element->lastPair == pair - 1 && element->lines.size() == piece.lines.size() &&
        std::ranges::all_of(piece.lines, [&](const auto& line) { return lineOf(*element, line->pointId); });

    if (continues) {
        for (const auto& line : piece.lines)
            lineOf(*element, line->pointId)->AssignFromPolyline(*line->geometry);
    } else {
        auto begun = std::make_unique<c_RuMnOsTrupElement>(piece.name, piece.colour, piece.key);
        // The geometry is copied because the piece is const and still owned by the caller.
        for (const auto& line : piece.lines)
            begun->AddPolyline(line->pointId, std::make_unique<c_RuMnAlgnPolyline>(*line->geometry),
                               keepRadius);
        element = Side(plan).emplace_back(std::move(begun)).get();
    }
    // Noted in both cases, as the next pair is compared with it to see whether the stretch goes
    // on.
    element->lastPair = pair;
}

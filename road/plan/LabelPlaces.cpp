#include "road/plan/LabelPlaces.h"

#include "design/workspace/Workspace.h"
#include "platform/database/entities/Blocks.h"
#include "road/drawing/SeenShapes.h"

#include <utility>

namespace {

constexpr const char* Application = "RuviLabelPlace";

enum GroupCode { ApplicationName = 1001, Vector = 1010, Int16 = 1070, Int32 = 1071 };

// How a label's texts stand in the drawing now, other than its block has them.
struct LabelPlace {
    LabelRank rank = LabelRank::None;
    AcGeVector2d moved;
    std::int32_t hidden = 0;  // a bit for each of the first attributes

    static constexpr std::size_t MostHidden = 31;
    bool Hides(std::size_t attribute) const { return attribute < MostHidden && (hidden >> attribute & 1); }
    void Hide(std::size_t attribute) {
        if (attribute < MostHidden) hidden |= 1 << attribute;
    }

    // One that says nothing of itself has the given rank.
    static LabelPlace Of(const AcDbObject& entity, LabelRank rank) {
        const ResultBuffer items = entity.xData(Application);
        if (items.size() != 4) return {rank, {}, 0};
        const auto* moved = std::get_if<AcGePoint3d>(&items[2].value);
        return {LabelRank(items[1].integer()), moved ? moved->plan() - AcGePoint2d() : AcGeVector2d(),
                items[3].integer()};
    }

    void AddTo(ResultBuffer& data) const {
        data.add(ApplicationName, Application)
            .add(Int16, static_cast<std::int32_t>(rank))
            .add(Vector, AcGePoint3d{moved.x, moved.y, 0})
            .add(Int32, hidden);
    }

    bool operator==(const LabelPlace&) const = default;
};

struct Label {
    AcDbObjectId id;
    LabelPlace place;
    MovableTexts texts;
};

// --- The ways that a label's texts may go

struct Span {
    double low = INFINITY;
    double high = -INFINITY;

    void Extend(double value) { low = std::min(low, value), high = std::max(high, value); }
    double Length() const { return high - low; }
    double Middle() const { return (low + high) / 2; }
};

// What texts take up, as seen from their label's point.
struct TextSpans {
    TextSpans(const AcGePoint2d& point, const std::vector<TextCorners>& texts)
        : right((texts[0][1] - texts[0][0]).normal()), up(-right.right()) {
        double height = 0;
        for (const TextCorners& text : texts) {
            height = std::max(height, text[0].distanceTo(text[3]));
            for (const AcGePoint2d& corner : text) {
                across.Extend((corner - point).dot(right));
                upwards.Extend((corner - point).dot(up));
            }
        }
        gap = 0.4 * height;
    }

    // A rectangle around the texts of a label at that point.
    TextCorners FrameAt(const AcGePoint2d& point, double margin) const {
        const auto corner = [&](double x, double y) { return point + right * x + up * y; };
        const double left = across.low - margin, low = upwards.low - margin;
        const double end = across.high + margin, high = upwards.high + margin;
        return {corner(left, low), corner(end, low), corner(end, high), corner(left, high)};
    }

    // For a reader.
    AcGeVector2d right;
    AcGeVector2d up;
    Span across;
    Span upwards;
    double gap = 0;
};

using Ways = std::vector<AcGeVector2d>;

// A height stands beside its cross. It may go nearer, to the other side or below, but not where it would be
// taken for the height of a neighbour.
Ways WaysBesideAPoint(const TextSpans& spans) {
    const double distance = std::max({0.0, spans.across.low, -spans.across.high});
    const double nearer = std::copysign(std::max(0.0, distance - spans.gap), -spans.across.Middle());
    const double otherSide = -2 * spans.across.Middle(), below = -2 * spans.upwards.Middle();
    Ways ways{{}};
    for (const double x : {nearer, otherSide - nearer, otherSide}) ways.push_back(spans.right * x);
    for (const double x : {0.0, nearer}) ways.push_back(spans.right * x + spans.up * below);
    return ways;
}

// Above or below the arrow, and a little towards one of its ends.
Ways WaysAlongAnArrow(const TextSpans& spans) {
    const double below = -2 * spans.upwards.Middle(), off = std::copysign(spans.gap, spans.upwards.Middle());
    const double aside = spans.across.Length() / 4, beyond = spans.across.Length() / 2 + spans.gap;
    Ways ways;
    for (const double y : {0.0, below, off, below - off})
        for (const double x : {0.0, aside, -aside, beyond, -beyond})
            ways.push_back(spans.right * x + spans.up * y);
    return ways;
}

// Texts on both sides of a line go all to one side of it, or further out or in.
Ways WaysAlongALine(const TextSpans& spans) {
    const double above = spans.gap - spans.upwards.low, below = -spans.gap - spans.upwards.high;
    const double out = std::copysign(spans.across.Length() + spans.gap, spans.across.Middle());
    Ways ways;
    for (const double step : {0.0, 0.5, -0.5, 1.0, -1.0, 1.5, 2.0})
        for (const double y : {0.0, above, below}) ways.push_back(spans.right * (step * out) + spans.up * y);
    return ways;
}

Ways WaysOf(LabelRank rank, const TextSpans& spans) {
    switch (rank) {
        case LabelRank::StakeOut:
        case LabelRank::Ground:
            return WaysBesideAPoint(spans);
        case LabelRank::Slope:
            return WaysAlongAnArrow(spans);
        default:
            return WaysAlongALine(spans);
    }
}

// --- All labels of the plans

struct PlanPart {
    DrawingGroup group;
    LabelRank rank = LabelRank::None;  // of labels that the terrain has drawn there
};

constexpr PlanPart PlanParts[] = {
    {DrawingGroup::Plan},
    {DrawingGroup::TrafficItem},
    {DrawingGroup::SectionMarkers},
    {DrawingGroup::StakeOut},
    {DrawingGroup::ResultantSlopes},
    {DrawingGroup::PlanLeftBank, LabelRank::Ground},
    {DrawingGroup::PlanRightBank, LabelRank::Ground},
    {DrawingGroup::SectionGroundInPlan, LabelRank::Ground},
    {DrawingGroup::ProfileGroundInPlan, LabelRank::Ground},
};

// Calls `visit` for each label in the plans of all objects, with the rank that its part gives it.
template <typename Visit>
void VisitLabels(Visit visit) {
    const c_RuMnDesignWorkspace* workspace = GetCurrentWorkspace();
    if (!workspace) return;
    for (const c_RuMnDesignObject* object : workspace->GetAllObjects())
        for (const auto& [group, rank] : PlanParts)
            for (const AcDbObjectId& id : GetDrawnEntities(*object, group))
                if (const Opened<AcDbBlockReference> reference{id}) visit(*reference, rank);
}

class PlanLabels {
public:
    PlanLabels() {
        VisitLabels([&](const AcDbBlockReference& label, LabelRank rank) {
            Read(label, LabelPlace::Of(label, rank));
        });
        std::ranges::stable_sort(m_labels, {}, [](const Label& label) { return label.place.rank; });
    }

    void Arrange() {
        std::vector<MovableTexts> texts;
        for (Label& label : m_labels) texts.push_back(std::move(label.texts));
        const std::vector<std::optional<AcGeVector2d>> ways = FindRoom(texts, m_lines);
        for (std::size_t i = 0; i < m_labels.size(); ++i)
            if (m_labels[i].place.rank != LabelRank::None) Place(m_labels[i], ways[i]);
    }

private:
    void Read(const AcDbBlockReference& reference, const LabelPlace& place) {
        SeenShapes shown;
        reference.draw(shown);
        std::ranges::copy(shown.Pieces(), std::back_inserter(m_lines));
        Label label{reference.objectId(), place, {std::move(shown.texts)}};
        if (place.rank != LabelRank::None) label.texts.texts = TextsOfBlock(reference, place);
        if (label.texts.texts.empty()) return;
        if (place.rank != LabelRank::None)
            label.texts.ways = WaysOf(place.rank, TextSpans(reference.position().plan(), label.texts.texts));
        m_labels.push_back(std::move(label));
    }

    // Where they stand when nothing is in their way.
    static std::vector<TextCorners> TextsOfBlock(const AcDbBlockReference& reference,
                                                 const LabelPlace& place) {
        SeenShapes found;
        for (std::size_t i = 0; i < reference.attributes().size(); ++i) {
            const AcDbAttribute& text = *reference.attributes()[i];
            if (!text.isInvisible() || place.Hides(i)) text.AcDbText::drawVisible(found);
        }
        for (TextCorners& text : found.texts)
            for (AcGePoint2d& corner : text) corner = corner - place.moved;
        return found.texts;
    }

    static void Place(const Label& label, const std::optional<AcGeVector2d>& way) {
        LabelPlace place{label.place.rank, way.value_or(AcGeVector2d()), 0};
        const Opened<AcDbBlockReference> reference(label.id, OpenMode::Write);
        if (!way)
            for (std::size_t i = 0; i < reference->attributes().size(); ++i)
                if (!reference->attributes()[i]->isInvisible() || label.place.Hides(i)) place.Hide(i);
        if (place == label.place) return;

        reference->assertWriteEnabled();
        const AcGeVector2d by = place.moved - label.place.moved;
        for (std::size_t i = 0; i < reference->attributes().size(); ++i) {
            AcDbAttribute& text = *reference->attributes()[i];
            text.move({by.x, by.y, 0});
            if (place.Hides(i) != label.place.Hides(i)) text.setInvisible(place.Hides(i));
        }
        ResultBuffer data;
        place.AddTo(data);
        reference->setXData(data);
    }

    std::vector<Label> m_labels;
    std::vector<PlanLine> m_lines;
};

bool isDrawingLabels = false;

}  // namespace

void AddLabelRank(ResultBuffer& link, LabelRank rank) {
    if (rank != LabelRank::None) LabelPlace{rank, {}, 0}.AddTo(link);
}

RoomForCards::RoomForCards() {
    VisitLabels([&](const AcDbBlockReference& label, LabelRank rank) {
        if (LabelPlace::Of(label, rank).rank != LabelRank::None) return;
        SeenShapes shown;
        label.draw(shown);
        std::ranges::copy(shown.texts, std::back_inserter(m_taken));
    });
}

bool RoomForCards::Take(const AcDbObjectId& card) {
    const Opened<AcDbBlockReference> reference(card);
    SeenShapes shown;
    if (reference) reference->draw(shown);
    if (shown.texts.empty()) return true;
    const AcGePoint2d point = reference->position().plan();
    const TextSpans spans(point, shown.texts);
    const TextCorners frame = spans.FrameAt(point, 2 * spans.gap);
    if (std::ranges::any_of(m_taken, [&](const TextCorners& taken) { return Overlap(frame, taken); }))
        return false;
    m_taken.push_back(frame);
    return true;
}

LabelPlacesScope::LabelPlacesScope() : m_isOutermost(!std::exchange(isDrawingLabels, true)) {}

LabelPlacesScope::~LabelPlacesScope() {
    if (!m_isOutermost) return;
    isDrawingLabels = false;
    PlanLabels().Arrange();
}

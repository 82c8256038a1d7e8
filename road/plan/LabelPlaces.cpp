#include "road/plan/LabelPlaces.h"

#include "design/workspace/Workspace.h"
#include "host/geometry/LabelRoom.h"
#include "model/application/DesignResources.h"
#include "platform/database/entities/Blocks.h"
#include "platform/editor/input/Prompts.h"
#include "platform/geometry/BoxTree.h"
#include "platform/os/Format.h"
#include "road/drawing/SeenShapes.h"
#include "xsection/links/EntityLinks.h"

#include <map>
#include <numbers>
#include <utility>

namespace {

constexpr const char* Application = "RuviLabelPlace";

enum class LabelText { NoRoom = 51120 };

enum GroupCode { ApplicationName = 1001, Vector = 1010, Int16 = 1070, Int32 = 1071 };

// How a text stands other than its block has it: turned about the label's point, and then moved.
struct TextMove {
    AcGeVector2d by;
    double turn = 0;

    AcGeMatrix2d About(const AcGePoint2d& point) const {
        return AcGeMatrix2d::placement(point + by - (point - AcGePoint2d()).rotatedBy(turn), turn, 1, 1);
    }
    AcGeMatrix2d BackAbout(const AcGePoint2d& point) const {
        return TextMove{-by.rotatedBy(-turn), -turn}.About(point);
    }
    bool operator==(const TextMove&) const = default;
};

// How a label's texts stand in the drawing now.
struct LabelPlace {
    LabelRank rank = LabelRank::None;
    std::vector<TextMove> moves{{}};  // one for all attributes, or one for each
    std::int32_t hidden = 0;          // a bit for each of the first attributes

    static constexpr std::size_t MostHidden = 31;
    bool Hides(std::size_t attribute) const { return attribute < MostHidden && (hidden >> attribute & 1); }
    void Hide(std::size_t attribute) {
        if (attribute < MostHidden) hidden |= 1 << attribute;
    }

    // One that says nothing of itself has the given rank.
    static LabelPlace Of(const AcDbObject& entity, LabelRank rank) {
        const ResultBuffer items = entity.xData(Application);
        if (items.size() < 4) return {rank};
        LabelPlace place{LabelRank(items[1].integer()), {}, items[items.size() - 1].integer()};
        for (std::size_t i = 2; i + 1 < items.size(); ++i) {
            const auto* move = std::get_if<AcGePoint3d>(&items[i].value);
            place.moves.push_back(move ? TextMove{{move->x, move->y}, move->z} : TextMove());
        }
        return place;
    }

    const TextMove& MoveOf(std::size_t attribute) const {
        return moves[std::min(attribute, moves.size() - 1)];
    }

    void AddTo(ResultBuffer& data) const {
        data.add(ApplicationName, Application).add(Int16, static_cast<std::int32_t>(rank));
        for (const auto& [by, turn] : moves) data.add(Vector, AcGePoint3d{by.x, by.y, turn});
        data.add(Int32, hidden);
    }

    bool operator==(const LabelPlace&) const = default;
};

struct Label {
    AcDbObjectId id;
    LabelPlace place;
    MovableTexts texts;
    AcGePoint2d point;
    std::vector<std::size_t> attributes{};  // the one of each text
    std::vector<TextMove> arranged{{}};     // where the texts stand before they go one of their ways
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

// A little to and fro, on either side of the cross section's line.
Ways WaysAlongASection(const TextSpans& spans) {
    Ways ways;
    for (const double y : {0.0, -2 * spans.upwards.Middle()})
        for (const double x : {0.0, 0.25, -0.25, 0.5, -0.5})
            ways.push_back(spans.right * (x * spans.across.Length()) + spans.up * y);
    return ways;
}

// Turns a text that runs across its cross section, so that it runs along it, with its middle beside the
// point.
TextMove AlongTheSection(const TextCorners& text, const AcGePoint2d& point) {
    using std::numbers::pi;
    constexpr double Noise = 1e-9, Gap = 0.4;
    const AcGeVector2d across = (text[1] - text[0]).normal();
    const double height = text[0].distanceTo(text[3]);
    const double turn = std::cos(across.angle() + pi / 2 - Noise) < 0 ? -pi / 2 : pi / 2;
    const AcGeVector2d middle = (text[0] - point + (text[2] - point)) * 0.5;
    const AcGeVector2d wanted = across * std::copysign((0.5 + Gap) * height, middle.dot(across));
    return {wanted - middle.rotatedBy(turn), turn};
}

// Above or below the arrow, a little towards one of its ends, or on the far side of another text.
Ways WaysAlongAnArrow(const TextSpans& spans) {
    const double below = -2 * spans.upwards.Middle(), off = std::copysign(spans.gap, spans.upwards.Middle());
    const double far = std::copysign(spans.upwards.Length() + spans.gap, spans.upwards.Middle());
    const double aside = spans.across.Length() / 4, beyond = spans.across.Length() / 2 + spans.gap;
    Ways ways;
    for (const double x : {0.0, aside, -aside, beyond, -beyond})
        for (const double y : {0.0, below, off, below - off, far, below - far})
            ways.push_back(spans.right * x + spans.up * y);
    return ways;
}

// Texts on both sides of a line go all to one side of it, or further out. Further in they would stand on the
// road.
Ways WaysAlongALine(const TextSpans& spans) {
    const double above = spans.gap - spans.upwards.low, below = -spans.gap - spans.upwards.high;
    const double out = std::copysign(spans.across.Length() + spans.gap, spans.across.Middle());
    Ways ways;
    for (const double step : {0.0, 0.5, 1.0, 1.5, 2.0, 2.5, 3.0, -0.5, -1.0})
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

struct NeighbouringTexts {
    TextCorners frame;
    bool lackRoom = false;
    c_RuMnPrProfilDef* section = nullptr;

    AcGeBoundBlock2d Box() const {
        AcGeBoundBlock2d box;
        for (const AcGePoint2d& corner : frame) box.extend(corner);
        return box;
    }
};

// Those without room, and on from each to all that are in its way or belong to the same section.
std::vector<std::size_t> FindCrowded(const std::vector<NeighbouringTexts>& texts) {
    std::map<const c_RuMnPrProfilDef*, std::vector<std::size_t>> sections;
    std::vector<std::size_t> found;
    std::vector<bool> isFound(texts.size());
    const auto add = [&](std::size_t i) {
        if (!isFound[i]) found.push_back(i);
        isFound[i] = true;
    };
    for (std::size_t i = 0; i < texts.size(); ++i) {
        if (texts[i].section) sections[texts[i].section].push_back(i);
        if (texts[i].lackRoom) add(i);
    }
    const BoxTree boxes(texts.size(), [&](std::size_t i) { return texts[i].Box(); });
    for (std::size_t next = 0; next < found.size(); ++next) {
        const NeighbouringTexts& crowded = texts[found[next]];
        std::ranges::for_each(sections[crowded.section], add);
        boxes.anyNear(crowded.Box(), [&](std::size_t i) {
            if (Overlap(crowded.frame, texts[i].frame)) add(i);
            return false;
        });
    }
    return found;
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
        std::vector<std::optional<AcGeVector2d>> ways = FindWays();
        if (TurnCrowdedMarks(ways)) ways = FindWays();
        std::size_t hidden = 0;
        bool isNews = false;
        for (std::size_t i = 0; i < m_labels.size(); ++i) {
            if (m_labels[i].place.rank == LabelRank::None) continue;
            Place(m_labels[i], ways[i]);
            hidden += !ways[i];
            isNews = isNews || (!ways[i] && m_labels[i].place.hidden == 0);
        }
        if (isNews) acedPrompt("\n" + FormatText(LoadRuviString(LabelText::NoRoom), int(hidden)));
    }

private:
    void Read(const AcDbBlockReference& reference, const LabelPlace& place) {
        SeenShapes shown;
        reference.draw(shown);
        std::ranges::copy(shown.Pieces(), std::back_inserter(m_lines));
        Label label{reference.objectId(), place, {std::move(shown.texts)}, reference.position().plan()};
        if (place.rank != LabelRank::None) ReadTextsOfBlock(reference, label);
        if (label.texts.texts.empty()) return;
        if (place.rank != LabelRank::None)
            label.texts.ways = WaysOf(place.rank, TextSpans(label.point, label.texts.texts));
        m_labels.push_back(std::move(label));
    }

    // Where they stand when nothing is in their way.
    static void ReadTextsOfBlock(const AcDbBlockReference& reference, Label& label) {
        label.texts.texts.clear();
        for (std::size_t i = 0; i < reference.attributes().size(); ++i) {
            const AcDbAttribute& text = *reference.attributes()[i];
            SeenShapes found;
            if (!text.isInvisible() || label.place.Hides(i)) text.AcDbText::drawVisible(found);
            const AcGeMatrix2d back = label.place.MoveOf(i).BackAbout(label.point);
            for (const TextCorners& corners : found.texts) {
                label.texts.texts.push_back(Moved(corners, back));
                label.attributes.push_back(i);
            }
        }
    }

    static TextCorners Moved(TextCorners text, const AcGeMatrix2d& matrix) {
        for (AcGePoint2d& corner : text) corner = matrix * corner;
        return text;
    }

    std::vector<std::optional<AcGeVector2d>> FindWays() const {
        std::vector<MovableTexts> texts;
        for (const Label& label : m_labels) texts.push_back(label.texts);
        return FindRoom(texts, m_lines);
    }

    // Where sections are so close that a stake-out point or a slope finds no room between them, those
    // sections have all their points' texts along them. False when there are none.
    bool TurnCrowdedMarks(const std::vector<std::optional<AcGeVector2d>>& ways) {
        std::vector<NeighbouringTexts> texts;
        std::vector<Label*> labels;
        for (std::size_t i = 0; i < m_labels.size(); ++i) {
            Label& label = m_labels[i];
            const bool isSlope = label.place.rank == LabelRank::Slope && !ways[i];
            if (label.place.rank != LabelRank::StakeOut && !isSlope) continue;
            const TextSpans spans(label.point, label.texts.texts);
            NeighbouringTexts& found = texts.emplace_back();
            found.frame = spans.FrameAt(label.point, (isSlope ? 2 : 1) * spans.gap);
            found.lackRoom = !ways[i];
            GetXDataPrProfilDefLink(label.id, found.section);
            labels.push_back(&label);
        }
        std::map<const c_RuMnPrProfilDef*, std::vector<Label*>> sections;
        for (const std::size_t i : FindCrowded(texts))
            if (labels[i]->place.rank == LabelRank::StakeOut) sections[texts[i].section].push_back(labels[i]);
        for (auto& [section, marks] : sections) TurnAlongTheSection(marks);
        // The names of sections have room further out.
        std::ranges::stable_sort(m_labels, {}, [](const Label& label) {
            return label.arranged == std::vector<TextMove>(1) ? label.place.rank : LabelRank::MainPoint;
        });
        return !sections.empty();
    }

    // In the order of their points: a height that had passed its neighbour's would be taken for that one.
    static void TurnAlongTheSection(std::vector<Label*>& marks) {
        for (Label* mark : marks) Turn(*mark);
        const TextCorners& text = marks.front()->texts.texts.front();
        const AcGeVector2d along = (text[1] - text[0]).normal();
        const auto placeOf = [&, origin = marks.front()->point](const Label* mark) {
            return (mark->point - origin).dot(along);
        };
        std::ranges::sort(marks, {}, placeOf);
        std::vector<LabelRoom> rooms;
        for (const Label* mark : marks) {
            const TextSpans spans(mark->point, mark->texts.texts);
            rooms.push_back({placeOf(mark), spans.across.Length() + 3 * spans.gap});
        }
        SpreadApart(rooms, INFINITY);
        for (std::size_t i = 0; i < marks.size(); ++i)
            Shift(*marks[i], along * (rooms[i].middle - placeOf(marks[i])));
    }

    static void Turn(Label& mark) {
        mark.arranged.assign(mark.attributes.back() + 1, {});
        for (std::size_t i = 0; i < mark.attributes.size(); ++i) {
            TextCorners& text = mark.texts.texts[i];
            const TextMove move = AlongTheSection(text, mark.point);
            mark.arranged[mark.attributes[i]] = move;
            text = Moved(text, move.About(mark.point));
        }
        mark.texts.ways = WaysAlongASection(TextSpans(mark.point, mark.texts.texts));
    }

    static void Shift(Label& mark, const AcGeVector2d& by) {
        for (TextMove& move : mark.arranged) move.by = move.by + by;
        for (TextCorners& text : mark.texts.texts)
            for (AcGePoint2d& corner : text) corner = corner + by;
    }

    static void Place(const Label& label, const std::optional<AcGeVector2d>& way) {
        LabelPlace place{label.place.rank};
        const Opened<AcDbBlockReference> reference(label.id, OpenMode::Write);
        if (way) {
            place.moves = label.arranged;
            for (TextMove& move : place.moves) move.by = move.by + *way;
        } else {
            for (std::size_t i = 0; i < reference->attributes().size(); ++i)
                if (!reference->attributes()[i]->isInvisible() || label.place.Hides(i)) place.Hide(i);
        }
        if (place == label.place) return;

        reference->assertWriteEnabled();
        for (std::size_t i = 0; i < reference->attributes().size(); ++i) {
            AcDbAttribute& text = *reference->attributes()[i];
            text.transformBy(place.MoveOf(i).About(label.point) *
                             label.place.MoveOf(i).BackAbout(label.point));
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
    if (rank != LabelRank::None) LabelPlace{rank}.AddTo(link);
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

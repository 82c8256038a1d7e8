/*
 * Finds room for the labels in the plans, by moving, turning or hiding the texts of their block
 * references. Each label keeps its rank, the moves of its texts and its hidden attributes in
 * extended data; reading takes these moves back, so that every arrangement starts from where the
 * block has the texts. Labels without a rank are obstacles, and cards are turned before the others
 * are arranged around them. Several arrangements are tried in memory, and the one that hides least
 * is written to the drawing. This happens when the outermost LabelPlacesScope ends, so that nested
 * drawing leads to one arrangement; SpreadLabels moves a given set at once and hides nothing.
 */
#include "road/plan/LabelPlaces.h"

#include "alignment/Alignment.h"
#include "alignment/route/BlockObject.h"
#include "design/workspace/Workspace.h"
#include "host/geometry/LabelRoom.h"
#include "model/application/DesignResources.h"
#include "platform/database/entities/Blocks.h"
#include "platform/editor/input/Prompts.h"
#include "platform/geometry/BoxTree.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "road/plan/CardPlaces.h"
#include "xsection/links/EntityLinks.h"

#include <map>
#include <numbers>
#include <utility>

namespace {

// Labels are read and written under this name; with another one, the moves in existing drawings
// would no longer be found.
constexpr const char* Application = "RuviLabelPlace";

enum class LabelText { NoRoom = 51120, UsersLabels = 51126 };

// The group codes of extended data in DXF: a name, a point of three reals, and integers of 16 and
// 32 bits.
enum GroupCode { ApplicationName = 1001, Vector = 1010, Int16 = 1070, Int32 = 1071 };

// How a text stands other than its block has it: turned about the label's point, and then moved.
struct TextMove {
    AcGeVector2d by;
    double turn = 0;

    // The point itself goes to point + by, whatever the turn. With the point at (10, 0), a quarter
    // turn and no move, the origin becomes (10, -10), and a corner at (12, 0) comes to (10, 2).
    AcGeMatrix2d About(const AcGePoint2d& point) const {
        return AcGeMatrix2d::placement(point + by - (point - AcGePoint2d()).rotatedBy(turn), turn, 1, 1);
    }
    // The exact inverse of About. As the turn is undone first here, the move has to be turned back
    // too: a move of (0, 3) with a quarter turn is undone by (-3, 0) after the turn back.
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

    // The bits are stored as a signed 32-bit number, and 31 of them keep clear of its sign.
    // Attributes from index 31 on can't be hidden: Hide passes over them and Hides answers false.
    static constexpr std::size_t MostHidden = 31;
    bool Hides(std::size_t attribute) const { return attribute < MostHidden && (hidden >> attribute & 1); }
    void Hide(std::size_t attribute) {
        if (attribute < MostHidden) hidden |= 1 << attribute;
    }

    // One that says nothing of itself has the given rank.
    static LabelPlace Of(const AcDbObject& entity, LabelRank rank) {
        const ResultBuffer items = entity.xData(Application);
        // The shortest record has four items: the name, the rank, one move and the hidden bits.
        // With three moves there are six, the moves at 2 to 4 and the bits at 5.
        if (items.size() < 4) return {rank};
        LabelPlace place{LabelRank(items[1].integer()), {}, items[items.size() - 1].integer()};
        for (std::size_t i = 2; i + 1 < items.size(); ++i) {
            // The turn travels as the z of the point. An item that is no point still yields a
            // move, so that the later ones keep their index.
            const auto* move = std::get_if<AcGePoint3d>(&items[i].value);
            place.moves.push_back(move ? TextMove{{move->x, move->y}, move->z} : TextMove());
        }
        return place;
    }

    // An attribute past the end takes the last move, so a single move serves all of them. `moves`
    // must not be empty.
    const TextMove& MoveOf(std::size_t attribute) const {
        return moves[std::min(attribute, moves.size() - 1)];
    }

    // Must write the items in the order in which Of reads them.
    void AddTo(ResultBuffer& data) const {
        data.add(ApplicationName, Application).add(Int16, static_cast<std::int32_t>(rank));
        for (const auto& [by, turn] : moves) data.add(Vector, AcGePoint3d{by.x, by.y, turn});
        data.add(Int32, hidden);
    }

    bool operator==(const LabelPlace&) const = default;
};

// A label as it is arranged in memory. `place` is what the drawing holds now, while `texts` are
// where they stand without it. `attributes` runs parallel to the texts; an attribute with several
// texts occurs several times.
struct Label {
    AcDbObjectId id;
    LabelPlace place;
    MovableTexts texts;
    AcGePoint2d point;
    std::vector<std::size_t> attributes{};  // the one of each text
    std::vector<std::size_t> leftOut{};     // attributes
    // One neutral move for a label that has not been turned. TurnAlongSections recognises such
    // labels by this.
    std::vector<TextMove> arranged{{}};     // where the texts stand before they go one of their ways
};

// --- The ways that a label's texts may go

using Ways = std::vector<AcGeVector2d>;

// A height stands beside its cross. It may go nearer, to the other side or below, but not where it would be
// taken for the height of a neighbour.
Ways WaysBesideAPoint(const TextSpans& spans) {
    // The free distance between the point and the text, 0 if the text reaches over the point. A
    // text from 1 to 4 with a gap of 0.3 gives distance 1, nearer -0.7 and otherSide -5: it may
    // then stand from 0.3 to 3.3, from -3.3 to -0.3, or from -4 to -1.
    const double distance = std::max({0.0, spans.across.low, -spans.across.high});
    const double nearer = std::copysign(std::max(0.0, distance - spans.gap), -spans.across.Middle());
    const double otherSide = -2 * spans.across.Middle(), below = -2 * spans.upwards.Middle();
    // Begins with the way of no length, which leaves the text where it is.
    Ways ways{{}};
    for (const double x : {nearer, otherSide - nearer, otherSide}) ways.push_back(spans.right * x);
    for (const double x : {0.0, nearer}) ways.push_back(spans.right * x + spans.up * below);
    return ways;
}

// A little to and fro, on either side of the cross section's line.
Ways WaysAlongASection(const TextSpans& spans) {
    Ways ways;
    // Twice the middle, negated, mirrors the text to the other side of the line. Along the line it
    // gives way by a tenth of its length.
    for (const double y : {0.0, -2 * spans.upwards.Middle()})
        for (const double x : {0.0, 0.1, -0.1})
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
    // A quarter turn to the left, unless the text would then be upside down. Text at 0 degrees
    // goes to 90, text at 90 degrees back to 0. The noise settles the limit: without it, rounding
    // could turn texts at 0 degrees either way.
    const double turn = std::cos(across.angle() + pi / 2 - Noise) < 0 ? -pi / 2 : pi / 2;
    // The mean of two opposite corners, measured from the point.
    const AcGeVector2d middle = (text[0] - point + (text[2] - point)) * 0.5;
    // Once turned, the text's height lies in the old reading direction. For a height of 2 its
    // middle comes to stand 1.8 from the point, which leaves 0.8 free, on the side where it was
    // before.
    const AcGeVector2d wanted = across * std::copysign((0.5 + Gap) * height, middle.dot(across));
    // About turns first and moves afterwards, so the move starts from the turned middle.
    return {wanted - middle.rotatedBy(turn), turn};
}

// Above or below the arrow, a little towards one of its ends, or on the far side of another text.
Ways WaysAlongAnArrow(const TextSpans& spans) {
    // `off` and `far` lead away from the arrow on the text's own side. On the other side, after
    // the mirroring by `below`, they are subtracted for the same reason. A text from 0.2 to 1.2
    // with a gap of 0.2 gives below -1.4, off 0.2 and far 1.2.
    const double below = -2 * spans.upwards.Middle(), off = std::copysign(spans.gap, spans.upwards.Middle());
    const double far = std::copysign(spans.upwards.Length() + spans.gap, spans.upwards.Middle());
    const double aside = spans.across.Length() / 4, beyond = spans.across.Length() / 2 + spans.gap;
    Ways ways;
    for (const double x : {0.0, aside, -aside, beyond, -beyond})
        for (const double y : {0.0, below, off, below - off, far, below - far})
            ways.push_back(spans.right * x + spans.up * y);
    return ways;
}

// Texts on both sides of a line go all to one side of it, or further out, also beyond its other end. Further
// in they would stand on the road.
Ways WaysAlongALine(const TextSpans& spans, const std::vector<PlanLine>& mark) {
    // Leaves half a gap between the line and the nearest text. Texts from -1 to 1.2 with a gap of
    // 0.4 go up by 1.2, to stand from 0.2 to 2.4, or down by 1.4, to stand from -2.4 to -0.2.
    const double above = spans.gap / 2 - spans.upwards.low, below = -spans.gap / 2 - spans.upwards.high;
    // One step is the texts' length and a gap, with the sign of the side on which they stand. A
    // whole step therefore clears the place that they had.
    const double out = std::copysign(spans.across.Length() + spans.gap, spans.across.Middle());
    // The reach of the mark, measured from the label's point in the direction of the texts.
    Span line;
    for (const PlanLine& piece : mark)
        for (const AcGePoint2d& end : {piece.from, piece.to})
            line.Extend((end - spans.point).dot(spans.right));
    // Puts the texts' near edge one gap beyond the far end of the line. Without a mark the span is
    // empty and this value means nothing; it is not used then.
    const double otherEnd =
        out > 0 ? line.low - spans.gap - spans.across.high : line.high + spans.gap - spans.across.low;
    Ways ways;
    const auto add = [&](double x) {
        for (const double y : {0.0, above, below}) ways.push_back(spans.right * x + spans.up * y);
    };
    for (const double step : {0.0, 0.5, 1.0, 1.5, 2.0, -0.5, -1.0}) add(step * out);
    if (!mark.empty())
        for (const double step : {0.0, 0.5, 1.0, 1.5}) add(otherEnd - step * out);
    return ways;
}

// The ways depend on how far the texts reach, so they must be worked out again when a label loses
// some of its texts, as in KeepMainTexts.
Ways WaysOf(LabelRank rank, const TextSpans& spans, const std::vector<PlanLine>& mark) {
    switch (rank) {
        case LabelRank::StakeOut:
        case LabelRank::Ground:
            return WaysBesideAPoint(spans);
        case LabelRank::Slope:
            return WaysAlongAnArrow(spans);
        default:
            return WaysAlongALine(spans, mark);
    }
}

// The tag of the text that a label keeps where it has no room for the others. The heights of numbered points
// stand in their table.
std::string_view MainTextOf(LabelRank rank) {
    // An empty tag means that the rank has no main text; FindHidden passes over such labels.
    switch (rank) {
        case LabelRank::Section:
            return "OPIS";
        case LabelRank::StakeOut:
            return "OZNAKA";
        case LabelRank::Ground:
            return "VISINA";
        default:
            return {};
    }
}

// --- All labels of the plans

struct PlanPart {
    DrawingGroup group;
    LabelRank rank = LabelRank::None;  // of labels that the terrain has drawn there
};

// The rank given here counts only for labels whose extended data has none. Without either, a label
// is a card or an obstacle.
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
    // Without a workspace nothing is visited, and there is nothing to arrange.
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
};

// Those without room, and on from each to all that are in its way or belong to the same section.
std::vector<std::size_t> FindCrowded(const std::vector<NeighbouringTexts>& texts) {
    std::map<const c_RuMnPrProfilDef*, std::vector<std::size_t>> sections;
    // Both the result and the queue: the loop below goes on over what `add` appends, until nothing
    // new turns up. The flags let each index in once, so it comes to an end.
    std::vector<std::size_t> found;
    std::vector<bool> isFound(texts.size());
    const auto add = [&](std::size_t i) {
        if (!isFound[i]) found.push_back(i);
        isFound[i] = true;
    };
    for (std::size_t i = 0; i < texts.size(); ++i) {
        // Texts without a section are not gathered, or they would all count as neighbours by way
        // of the null pointer.
        if (texts[i].section) sections[texts[i].section].push_back(i);
        if (texts[i].lackRoom) add(i);
    }
    const BoxTree boxes(texts.size(), [&](std::size_t i) { return BoxAround(texts[i].frame); });
    for (std::size_t next = 0; next < found.size(); ++next) {
        const NeighbouringTexts& crowded = texts[found[next]];
        std::ranges::for_each(sections[crowded.section], add);
        // The boxes only preselect; Overlap decides on the frames themselves, which may be turned.
        // False is returned so that the search goes on to further neighbours.
        boxes.anyNear(BoxAround(crowded.frame), [&](std::size_t i) {
            if (Overlap(crowded.frame, texts[i].frame)) add(i);
            return false;
        });
    }
    return found;
}

// Finds the labels' places. Of several arrangements, the one that hides least is drawn.
struct Arrangement {
    // The texts go in in the order of the labels, so ways[i] belongs to labels[i]. An empty way
    // means that no room was found.
    Arrangement(std::vector<Label> all, const std::vector<PlanLine>& lines) : labels(std::move(all)) {
        std::vector<MovableTexts> texts;
        for (const Label& label : labels) texts.push_back(label.texts);
        ways = FindRoom(texts, lines);
    }

    // Texts of sections and stake-out points, and all.
    std::pair<std::size_t, std::size_t> CountHidden() const {
        std::pair<std::size_t, std::size_t> hidden;
        for (std::size_t i = 0; i < labels.size(); ++i) {
            const std::size_t texts = labels[i].leftOut.size() + (ways[i] ? 0 : labels[i].texts.texts.size());
            hidden.first += labels[i].place.rank <= LabelRank::StakeOut ? texts : 0;
            hidden.second += texts;
        }
        return hidden;
    }

    std::vector<Label> labels;
    std::vector<std::optional<AcGeVector2d>> ways;
};

class PlanLabels {
public:
    PlanLabels() {
        VisitLabels([&](const AcDbBlockReference& label, LabelRank rank) {
            Read(label, LabelPlace::Of(label, rank));
        });
        // Needs all labels to have been read, since cards keep clear of their texts. It adds the
        // cards to the labels, so the sorting has to come after it.
        ArrangeCards();
        std::ranges::stable_sort(m_labels, {}, [](const Label& label) { return label.place.rank; });
    }

    // Takes the labels to stand as their block has them: extended data is not looked at, and the
    // ones to be moved are treated as main points whatever they are.
    PlanLabels(const std::vector<AcDbObjectId>& labels, const std::vector<AcDbObjectId>& fixed) {
        const auto read = [&](const std::vector<AcDbObjectId>& ids, LabelRank rank) {
            for (const AcDbObjectId& id : ids)
                if (const Opened<AcDbBlockReference> reference{id}) Read(*reference, {rank});
        };
        read(fixed, LabelRank::None);
        read(labels, LabelRank::MainPoint);
    }

    // Hides none.
    void Spread() const {
        const Arrangement arranged(m_labels, m_lines);
        for (std::size_t i = 0; i < m_labels.size(); ++i)
            if (m_labels[i].place.rank != LabelRank::None && arranged.ways[i])
                Place(m_labels[i], arranged.ways[i]);
    }

    void Arrange() {
        Arrangement best(m_labels, m_lines);
        const auto compare = [&](std::vector<Label> labels) {
            Arrangement other(std::move(labels), m_lines);
            // Only a smaller count replaces the best, so of equals the earlier and simpler
            // arrangement stays.
            if (other.CountHidden() < best.CountHidden()) best = std::move(other);
        };
        if (const Indexes crowded = FindCrowdedMarks(best); !crowded.empty()) {
            // Both attempts start afresh from m_labels. The indexes fit it because `best` still
            // had the same order when they were found.
            compare(TurnAlongSections(m_labels, crowded));
            compare(KeepMainTexts(m_labels, crowded));
        }
        // The best may have been sorted anew by now, so these indexes are used with its own labels
        // and not with m_labels. Texts that were left out before stay so.
        if (const Indexes hidden = FindHidden(best); !hidden.empty())
            compare(KeepMainTexts(best.labels, hidden));

        std::size_t hidden = 0;
        std::string usersLabels;
        for (std::size_t i = 0; i < best.labels.size(); ++i) {
            const Label& label = best.labels[i];
            if (label.place.rank == LabelRank::None) continue;
            Place(label, best.ways[i]);
            // Counts labels, not texts: one that has lost part of its texts counts like one that
            // is gone.
            hidden += !best.ways[i] || !label.leftOut.empty();
            if (!best.ways[i] && label.place.rank == LabelRank::MainPoint)
                AddUsersLabels(label.point, usersLabels);
        }
        Tell(hidden, usersLabels);
    }

private:
    // Those at a place where a label is hidden.
    static void AddUsersLabels(const AcGePoint2d& hidden, std::string& names) {
        constexpr double Noise = 1e-4;
        for (const c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects())
            for (const c_RuMnBlockObject& label : object->GetBlockObjects()) {
                const c_RuMnAlgnPosDefinition& place = label.GetPosition();
                if (label.drawnInPlan && place.IsValid() && hidden.distanceTo(place.GetPoint()) < Noise)
                    AddToList(names, label.GetName());
            }
    }

    // Of a drawing only when something else is hidden: plans are drawn again after nearly every change. What
    // the user has typed is named: who digs there must know of it.
    static void Tell(std::size_t hidden, const std::string& usersLabels) {
        static std::tuple<const AcDbDatabase*, std::size_t, std::string> told;
        const std::tuple now(GetCurrentDatabase(), hidden, usersLabels);
        // The state is remembered even if nothing is said. After 3 hidden labels, a redraw with 3
        // is silent; after one with 0 in between, 3 are reported again.
        if (std::exchange(told, now) == now || hidden == 0) return;
        std::string text = FormatText(LoadRuviString(LabelText::NoRoom), int(hidden));
        if (!usersLabels.empty())
            text += " " + FormatText(LoadRuviString(LabelText::UsersLabels), usersLabels);
        acedPrompt("\n" + text);
    }

    void Read(const AcDbBlockReference& reference, const LabelPlace& place) {
        SeenShapes shown;
        reference.draw(shown);
        if (place.rank == LabelRank::None) {
            // A card that is taken becomes an obstacle only in ArrangeCards, once it has been
            // turned.
            if (!m_cards.Take(reference, shown)) AddFixed(reference.objectId(), shown);
            return;
        }
        // Lines count as obstacles even if the label turns out to have no texts, hence before the
        // return below.
        std::ranges::copy(shown.lines, std::back_inserter(m_lines));
        Label label{reference.objectId(), place, {}, reference.position().plan()};
        ReadTextsOfBlock(reference, label);
        if (label.texts.texts.empty()) return;
        label.texts.ways = WaysOf(place.rank, TextSpans(label.point, label.texts.texts), shown.lines);
        // Moved away only now, as the lines were still needed above.
        label.texts.mark = std::move(shown.lines);
        // Ground heights and stake-out points count as the same kind of mark.
        label.texts.kindOfMark = int(place.rank == LabelRank::Ground ? LabelRank::StakeOut : place.rank);
        m_labels.push_back(std::move(label));
    }

    void AddFixed(const AcDbObjectId& id, const SeenShapes& shown) {
        std::ranges::copy(shown.lines, std::back_inserter(m_lines));
        // The default place has no rank, and both Spread and Arrange pass over such labels, so
        // these are not changed in the drawing.
        if (!shown.texts.empty()) m_labels.push_back({id, {}, {shown.texts}, {}});
    }

    // They keep clear of the grades too, which have little room to move, and of the main points' lines.
    void ArrangeCards() {
        // Gathered as copies, because AddFixed appends to m_labels below.
        std::vector<TextCorners> texts;
        std::vector<PlanLine> marks;
        for (const Label& label : m_labels) {
            if (label.place.rank <= LabelRank::Grade)
                std::ranges::copy(label.texts.texts, std::back_inserter(texts));
            if (label.place.rank == LabelRank::MainPoint)
                std::ranges::copy(label.texts.mark, std::back_inserter(marks));
        }
        for (const CardPlaces::Card& card : m_cards.Arrange(texts, marks)) AddFixed(card.id, card.shown);
    }

    // Where they stand when nothing is in their way.
    static void ReadTextsOfBlock(const AcDbBlockReference& reference, Label& label) {
        label.texts.texts.clear();
        for (std::size_t i = 0; i < reference.attributes().size(); ++i) {
            const AcDbAttribute& text = *reference.attributes()[i];
            SeenShapes found;
            // What an earlier arrangement has hidden is read as well, so that it can come back
            // when there is room. Attributes that the block itself keeps invisible are left out.
            if (!text.isInvisible() || label.place.Hides(i)) text.AcDbText::drawVisible(found);
            // Takes the present move off, so that repeated arranging doesn't add one move to
            // another.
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

    using Indexes = std::vector<std::size_t>;

    // The stake-out points of sections that are so close that one of their points or slopes finds no room.
    static Indexes FindCrowdedMarks(const Arrangement& arranged) {
        std::vector<NeighbouringTexts> texts;
        Indexes labels;
        for (std::size_t i = 0; i < arranged.labels.size(); ++i) {
            const Label& label = arranged.labels[i];
            const bool isHidden = !arranged.ways[i],
                       isSlope = label.place.rank == LabelRank::Slope && isHidden;
            // Stake-out points all take part, as they may be in the way. Slopes do so only when
            // hidden, to lead to the points around them.
            if (label.place.rank != LabelRank::StakeOut && !isSlope) continue;
            const TextSpans spans(label.point, label.texts.texts);
            // A slope looks for its neighbours in twice the margin.
            texts.push_back({spans.Frame((isSlope ? 2 : 1) * spans.gap), isHidden, SectionOf(label)});
            labels.push_back(i);
        }
        // FindCrowded counts in `texts`, so its results are led back to the labels. Slopes are
        // dropped here, for only points are turned or shortened.
        Indexes marks;
        for (const std::size_t i : FindCrowded(texts))
            if (arranged.labels[labels[i]].place.rank == LabelRank::StakeOut) marks.push_back(labels[i]);
        return marks;
    }

    // Of those that have a main text.
    static Indexes FindHidden(const Arrangement& arranged) {
        Indexes hidden;
        for (std::size_t i = 0; i < arranged.labels.size(); ++i)
            if (!arranged.ways[i] && !MainTextOf(arranged.labels[i].place.rank).empty()) hidden.push_back(i);
        return hidden;
    }

    static c_RuMnPrProfilDef* SectionOf(const Label& label) {
        c_RuMnPrProfilDef* section = nullptr;
        GetXDataPrProfilDefLink(label.id, section);
        return section;
    }

    static std::vector<Label> KeepMainTexts(std::vector<Label> labels, const Indexes& changed) {
        for (const std::size_t i : changed) {
            const Label& label = labels[i];
            const Opened<AcDbBlockReference> reference(label.id);
            Label kept = label;
            kept.texts.texts.clear();
            kept.attributes.clear();
            for (std::size_t text = 0; text < label.attributes.size(); ++text) {
                const std::size_t attribute = label.attributes[text];
                if (reference->attributes()[attribute]->tag() == MainTextOf(label.place.rank)) {
                    kept.texts.texts.push_back(label.texts.texts[text]);
                    kept.attributes.push_back(attribute);
                } else {
                    kept.leftOut.push_back(attribute);
                }
            }
            // Without a main text the label stays whole; otherwise it would lose everything.
            if (kept.attributes.empty()) continue;
            // What is left is smaller and may stand elsewhere, so it gets ways of its own.
            kept.texts.ways =
                WaysOf(kept.place.rank, TextSpans(kept.point, kept.texts.texts), kept.texts.mark);
            labels[i] = std::move(kept);
        }
        return labels;
    }

    using Marks = std::vector<Label*>;

    static std::vector<Label> TurnAlongSections(std::vector<Label> labels, const Indexes& marks) {
        std::map<const c_RuMnPrProfilDef*, Marks> sections;
        // The pointers lead into `labels`, so it must be neither resized nor sorted before the
        // sections are done.
        for (const std::size_t i : marks) sections[SectionOf(labels[i])].push_back(&labels[i]);
        for (auto& [section, ofSection] : sections) TurnAlongTheSection(ofSection);
        // The names of sections have room further out.
        std::ranges::stable_sort(labels, {}, [](const Label& label) {
            // Turned points are sorted in among the main points; the others keep to their rank.
            return label.arranged == std::vector<TextMove>(1) ? label.place.rank : LabelRank::MainPoint;
        });
        return labels;
    }

    // In the order of their points. Where there are too many, each keeps to its own point.
    static void TurnAlongTheSection(Marks& marks) {
        // The texts must be turned first, as the direction of the section is read from them
        // afterwards.
        for (Label* mark : marks) Turn(*mark);
        const TextCorners& text = marks.front()->texts.texts.front();
        const AcGeVector2d along = (text[1] - text[0]).normal();
        // The origin is copied, because the sorting below changes which mark is at the front.
        const auto placeOf = [&, origin = marks.front()->point](const Label* mark) {
            return (mark->point - origin).dot(along);
        };
        std::ranges::sort(marks, {}, placeOf);
        std::vector<LabelRoom> rooms;
        double widest = 0;
        for (const Label* mark : marks) {
            const TextSpans spans(mark->point, mark->texts.texts);
            rooms.push_back({placeOf(mark), spans.across.Length() + 3 * spans.gap});
            widest = std::max(widest, rooms.back().width);
        }
        SpreadApart(rooms, widest);
        // Each room's middle lies on the same scale as placeOf, so the difference is how far the
        // mark has to go along the section.
        for (std::size_t i = 0; i < marks.size(); ++i)
            Shift(*marks[i], along * (rooms[i].middle - placeOf(marks[i])));
    }

    static void Turn(Label& mark) {
        // Reaches up to the last attribute with a text, the indexes being in ascending order. With
        // texts in 0 and 2 there are three moves, and the one between stays neutral.
        mark.arranged.assign(mark.attributes.back() + 1, {});
        for (std::size_t i = 0; i < mark.attributes.size(); ++i) {
            TextCorners& text = mark.texts.texts[i];
            const TextMove move = AlongTheSection(text, mark.point);
            mark.arranged[mark.attributes[i]] = move;
            text = Moved(text, move.About(mark.point));
        }
        // Worked out before the shift along the section, which changes neither the texts' length
        // nor their distance from the line.
        mark.texts.ways = WaysAlongASection(TextSpans(mark.point, mark.texts.texts));
    }

    static void Shift(Label& mark, const AcGeVector2d& by) {
        // Moves and corners must change together: the corners serve to find room, the moves are
        // what is drawn.
        for (TextMove& move : mark.arranged) move.by = move.by + by;
        for (TextCorners& text : mark.texts.texts)
            for (AcGePoint2d& corner : text) corner = corner + by;
    }

    static void Place(const Label& label, const std::optional<AcGeVector2d>& way) {
        LabelPlace place{label.place.rank};
        const Opened<AcDbBlockReference> reference(label.id, OpenMode::Write);
        if (way) {
            place.moves = label.arranged;
            // The way is added to the move and not to the turn, so it acts on the text as already
            // turned.
            for (TextMove& move : place.moves) move.by = move.by + *way;
            for (const std::size_t attribute : label.leftOut) place.Hide(attribute);
        } else {
            for (std::size_t i = 0; i < reference->attributes().size(); ++i)
                if (!reference->attributes()[i]->isInvisible() || label.place.Hides(i)) place.Hide(i);
        }
        // A label that stays as it was is not modified, which spares the drawing needless changes.
        if (place == label.place) return;

        reference->assertWriteEnabled();
        for (std::size_t i = 0; i < reference->attributes().size(); ++i) {
            AcDbAttribute& text = *reference->attributes()[i];
            // The right-hand matrix acts first: the text goes back to where the block has it and
            // from there to its new place. From a move of (0, 3) to one of (0, 5) it rises by 2.
            text.transformBy(place.MoveOf(i).About(label.point) *
                             label.place.MoveOf(i).BackAbout(label.point));
            // Touches just those whose hiding changes, so the block's own invisible attributes
            // stay as they are.
            if (place.Hides(i) != label.place.Hides(i)) text.setInvisible(place.Hides(i));
        }
        // Has to match what was just done to the texts, since the next reading takes exactly these
        // moves back.
        ResultBuffer data;
        place.AddTo(data);
        reference->setXData(data);
    }

    std::vector<Label> m_labels;
    std::vector<PlanLine> m_lines;
    CardPlaces m_cards;
};

bool isDrawingLabels = false;

}  // namespace

void AddLabelRank(ResultBuffer& link, LabelRank rank) {
    // Written with one neutral move and nothing hidden, as befits a label just drawn. Without a
    // rank nothing is added, and the one of its plan part counts.
    if (rank != LabelRank::None) LabelPlace{rank}.AddTo(link);
}

// The flag's former value tells whether another scope is already open; only the first finds it
// unset.
LabelPlacesScope::LabelPlacesScope() : m_isOutermost(!std::exchange(isDrawingLabels, true)) {}

LabelPlacesScope::~LabelPlacesScope() {
    if (!m_isOutermost) return;
    // Reset before arranging, so that a scope opened from then on is an outermost one again.
    isDrawingLabels = false;
    PlanLabels().Arrange();
}

void SpreadLabels(const std::vector<AcDbObjectId>& labels, const std::vector<AcDbObjectId>& fixed) {
    if (!labels.empty()) PlanLabels(labels, fixed).Spread();
}

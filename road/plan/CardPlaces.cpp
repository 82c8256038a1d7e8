/*
 * Turns cards about their apexes to where they cover the least of what is around them. Take is
 * called first, for each label, and accepts those that still stand where their recorded place
 * says; Arrange then settles them one after another in that order. For each card, Room gathers the
 * neighbours within reach, and Surroundings puts a cost on each turn that is tried. A card that
 * turns is written back with its new place, which the next Take reads. Turns found are remembered
 * between calls, by what was around the card.
 */
#include "road/plan/CardPlaces.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Polylines.h"
#include "platform/geometry/BoxTree.h"
#include "road/RoadObject.h"
#include "road/plan/PlanLabel.h"

#include <climits>
#include <numbers>
#include <unordered_map>
#include <utility>

namespace {

constexpr const char* Application = "RuviCardPlace";

// Group codes of extended data. A 1010 point stays as written when its entity is moved, so a card
// that was moved no longer agrees with its record.
enum GroupCode { ApplicationName = 1001, Vector = 1010, Real = 1040 };

// Where the system has put a card, and how far it has turned it there.
struct CardPlace {
    AcGePoint2d apex;
    double rotation = 0;
    double turn = 0;

    static std::optional<CardPlace> Of(const AcDbBlockReference& card) {
        const ResultBuffer items = card.xData(Application);
        // The items are the application's name, the vector and the turn. The vector's z holds the
        // rotation, as AddTo writes it.
        const auto* const place = items.size() == 3 ? std::get_if<AcGePoint3d>(&items[1].value) : nullptr;
        if (!place) return {};
        return CardPlace{place->plan(), place->z, items[2].real()};
    }
    void AddTo(ResultBuffer& data) const {
        data.add(ApplicationName, Application)
            .add(Vector, AcGePoint3d{apex.x, apex.y, rotation})
            .add(Real, turn);
    }
    // False once the card has been moved or rotated since its place was recorded. The remainder
    // lets full turns count as none: 6.2831 and 0 differ by less than 0.0001.
    bool IsThatOf(const AcDbBlockReference& card) const {
        constexpr double Noise = 1e-4;
        return card.position().plan().distanceTo(apex) < Noise &&
               std::abs(std::remainder(card.rotation() - rotation, 2 * std::numbers::pi)) < Noise;
    }
};

TextSpans Turned(TextSpans spans, double by) {
    spans.right = spans.right.rotatedBy(by);
    spans.up = spans.up.rotatedBy(by);
    return spans;
}

// Things by their boxes, so that a card is only compared with those that it can reach.
template <typename Thing>
class Neighbourhood {
public:
    explicit Neighbourhood(std::vector<Thing> things)
        : m_things(std::move(things)),
          m_boxes(m_things.size(), [this](std::size_t i) { return BoxAround(m_things[i]); }) {}

    std::vector<Thing> FindNear(const AcGeBoundBlock2d& box) const {
        std::vector<Thing> near;
        // Returning false keeps the search going, so that it visits each box nearby rather than
        // stopping at the first. Boxes are only a first sieve; the exact tests come in
        // Surroundings.
        m_boxes.anyNear(box, [&](std::size_t i) {
            near.push_back(m_things[i]);
            return false;
        });
        return near;
    }

private:
    // Must stay declared before the tree, whose boxes are made from these things during
    // construction.
    std::vector<Thing> m_things;
    BoxTree m_boxes;
};

// Each piece by itself, so that a change elsewhere leaves its chords as they are to the last bit.
std::vector<PlanLine> ChordsOf(const c_RuMnAlignment& axis) {
    constexpr double Deviation = 0.01;
    AcDbPolyline outline;
    axis.AddToPolyline(outline);
    std::vector<PlanLine> chords;
    for (int i = 1; i < outline.numVerts(); ++i) {
        AcGePoint2d from = outline.pointAt(i - 1);
        if (outline.bulgeAt(i - 1) != 0) {
            const auto arc = CurveOfPath({outline.vertices()[i - 1], outline.vertices()[i]}, false);
            const auto [start, end] = arc->interval();
            // Each chord runs from the previous point to this one, and the exchange moves the
            // start along.
            for (const AcGePointOnCurve2d& place : SamplePoints(*arc, start, end, Deviation))
                chords.push_back({std::exchange(from, place.point), place.point});
        }
        // Closes the arc's last gap up to its vertex. For a straight piece this is the only chord.
        chords.push_back({from, outline.pointAt(i)});
    }
    return chords;
}

template <typename Lines>
struct AxisInPlan {
    double halfWidth;  // of the carriageway; 0 when it has none
    Lines lines;
};
using DrawnAxis = AxisInPlan<Neighbourhood<PlanLine>>;
using NearAxis = AxisInPlan<std::vector<PlanLine>>;

std::vector<DrawnAxis> FindDrawnAxes() {
    std::vector<DrawnAxis> axes;
    if (const c_RuMnDesignWorkspace* const workspace = GetCurrentWorkspace())
        for (const c_RuMnDesignObject* const object : workspace->GetAllObjects()) {
            if (!IsDrawn(*object, DrawingGroup::Plan)) continue;
            const auto* const road = dynamic_cast<const c_RuRdRoadObject*>(object);
            axes.push_back(
                {road ? road->GetPolSirinaVozisca() : 0, Neighbourhood(ChordsOf(object->GetOs()))});
        }
    return axes;
}

// What it costs to lie on something: what can't be read then counts most.
enum Cost { OnACard = 1000, OnAText = 20, OnAPole = 30, OnACarriagewaysEdge = 15, OnALine = 10 };

// What a card may come to lie on as it turns.
struct Surroundings {
    // What doesn't count any more beyond `limit` isn't looked at.
    int CostOf(const TextSpans& card, const TextCorners& pole, int limit) const {
        const TextCorners frame = card.Frame(card.gap);
        int cost = 0;
        const auto add = [&](const auto& things, auto costOn) {
            // Stops as soon as the limit is reached. The sum may then be incomplete, but FindTurn
            // only takes a cost below the limit, so it can't be chosen by mistake.
            for (auto thing = things.begin(); thing != things.end() && cost < limit; ++thing)
                cost += costOn(*thing);
        };
        // The costliest come first, so that a bad turn is given up early. Poles may cross each
        // other at no cost, and texts, marks and axes count only against the frame.
        add(cards, [&](const TextCorners& other) {
            return Overlap(frame, other) * OnACard + Overlap(pole, other) * OnAPole;
        });
        add(poles, [&](const TextCorners& other) { return Overlap(frame, other) * OnAPole; });
        add(texts, [&](const TextCorners& text) { return Overlap(frame, text) * OnAText; });
        add(marks, [&](const PlanLine& line) { return IsCrossed(frame, line) * OnALine; });
        add(axes, [&](const NearAxis& axis) { return CostOn(axis, card); });
        return cost;
    }

    std::vector<TextCorners> cards;
    std::vector<TextCorners> poles;
    std::vector<TextCorners> texts;
    std::vector<PlanLine> marks;
    std::vector<NearAxis> axes;

private:
    static int CostOn(const NearAxis& axis, const TextSpans& card) {
        const auto isOnCard = [&](double margin) {
            const TextCorners frame = card.Frame(margin);
            return std::ranges::any_of(axis.lines,
                                       [&](const PlanLine& line) { return IsCrossed(frame, line); });
        };
        if (axis.halfWidth == 0) return isOnCard(card.gap) * OnALine;
        int cost = 0;
        // Grows the nearer the card comes to the axis. With a half width of 4, an axis within 4 of
        // the card costs 15, within 2 it costs 45, and one that crosses the card itself 105. A
        // narrower margin can't be hit when the wider one isn't, hence the break.
        for (const double share : {1.0, 0.5, 0.0}) {
            if (!isOnCard(share * axis.halfWidth)) break;
            cost = 2 * cost + OnACarriagewaysEdge;
        }
        return cost;
    }
};

class Room {
public:
    Room(const std::vector<TextCorners>& texts, const std::vector<PlanLine>& marks,
         const std::vector<CardPlaces::Card>& cards)
        : m_texts(texts),
          m_marks(marks),
          m_axes(FindDrawnAxes()),
          m_reaches(cards.size(), [&](std::size_t i) { return ReachOf(cards[i]); }) {
        // Later cards are still to be settled, but their apexes already count, so that earlier
        // cards keep off them.
        for (const CardPlaces::Card& card : cards) m_poles.push_back(MarkOf(card));
    }

    // The turn of the next card from where it stands when nothing is in its way.
    double FindTurn(const CardPlaces::Card& card) {
        // The card must be the next in the order given to the constructor: the number of cards
        // already settled serves as its index here and in Take.
        const Surroundings surroundings = FindAround(card);
        const std::size_t situation = HashOf(card, surroundings);
        const auto known = KnownTurns().find(situation);
        const double turn = known != KnownTurns().end() ? known->second : FindTurn(card, surroundings);
        // Remembered turns are entered again too, because KeepTurns replaces the old table by this
        // one. Situations that didn't come up this time are thereby dropped.
        m_turns.emplace(situation, turn);
        return turn;
    }

    void Take(const CardPlaces::Card& card) {
        // The full pole replaces the mark at the apex. This has to come before the card is added,
        // which moves the index on to the next one.
        m_poles[m_cards.size()] = card.pole.Frame(0);
        m_cards.push_back(card.frame.Frame(card.frame.gap));
    }

    // For the next time: plans are drawn again after nearly every change, which reaches few cards.
    void KeepTurns() { KnownTurns() = std::move(m_turns); }

private:
    using Turns = std::unordered_map<std::size_t, double>;

    // That the cards had last, by what was around them.
    static Turns& KnownTurns() {
        static Turns turns;
        return turns;
    }

    static std::size_t HashOf(const CardPlaces::Card& card, const Surroundings& surroundings) {
        // Goes by the exact bytes and their order, so the slightest difference in a neighbour
        // makes it a new situation and the turn is sought again.
        std::size_t hash = 0;
        const auto add = [&]<typename Thing>(const Thing* things, std::size_t count) {
            static_assert(std::is_trivially_copyable_v<Thing>);
            const std::string_view bytes(reinterpret_cast<const char*>(things), count * sizeof(Thing));
            hash = 31 * hash + std::hash<std::string_view>()(bytes);
        };
        const auto addAll = [&](const auto& things) { add(things.data(), things.size()); };
        // The frame and pole are measured as the card stands now, so its present turn belongs to
        // the situation.
        add(&card.turn, 1);
        add(&card.frame, 1);
        add(&card.pole, 1);
        addAll(surroundings.cards);
        addAll(surroundings.poles);
        addAll(surroundings.texts);
        addAll(surroundings.marks);
        for (const NearAxis& axis : surroundings.axes) {
            add(&axis.halfWidth, 1);
            addAll(axis.lines);
        }
        return hash;
    }

    // Tries turns in steps of 15 degrees, going up to 75 to either side of the upright position
    // and of the opposite one. The first that costs nothing wins at once; otherwise the cheapest
    // does, and among equals the earliest, which lies closest to one of those two positions.
    static double FindTurn(const CardPlaces::Card& card, const Surroundings& surroundings) {
        using std::numbers::pi;
        constexpr int Steps = 6;  // in a right angle
        double best = 0;
        int least = INT_MAX;
        for (int step = 0; step < Steps; ++step) {
            const double aside = step * pi / 2 / Steps;
            for (const double turn : {aside, -aside, pi + aside, pi - aside}) {
                // Turns are counted from the undisturbed position, but the shapes already stand at
                // the card's own turn. A card at 30 degrees that tries 45 is therefore turned by
                // only 15.
                const double by = turn - card.turn;
                const int cost =
                    surroundings.CostOf(Turned(card.frame, by), Turned(card.pole, by).Frame(0), least);
                if (cost == 0) return turn;
                if (cost < least) std::tie(least, best) = std::tuple(cost, turn);
            }
        }
        return best;
    }

    static TextCorners MarkOf(const CardPlaces::Card& card) {
        TextSpans mark = card.pole;
        // Without its extents the pole shrinks to the apex, and the frame adds just the gap around
        // it.
        mark.across = mark.upwards = {0, 0};
        return mark.Frame(mark.gap);
    }

    // A box that holds the card however it is turned.
    static AcGeBoundBlock2d ReachOf(const CardPlaces::Card& card) {
        const AcGePoint2d& apex = card.frame.point;
        // The farthest corner sets the radius: one that lies 30 across and 40 up from the apex
        // gives 50 to each side. Turning about the apex doesn't change that distance, so the boxes
        // in m_reaches still hold after cards have turned.
        double farthest = 0;
        for (const TextSpans& part : {card.frame, card.pole})
            for (const AcGePoint2d& corner : part.Frame(part.gap))
                farthest = std::max(farthest, corner.distanceTo(apex));
        AcGeBoundBlock2d reach(apex, apex);
        reach.grow(farthest);
        return reach;
    }

    Surroundings FindAround(const CardPlaces::Card& card) const {
        const AcGeBoundBlock2d reach = ReachOf(card);
        Surroundings found{{}, {}, m_texts.FindNear(reach), m_marks.FindNear(reach), {}};
        m_reaches.anyNear(reach, [&](std::size_t i) {
            // Cards before this one are settled and count in full, while those after it count only
            // by their marks. The card itself is left out of both.
            if (i < m_cards.size()) found.cards.push_back(m_cards[i]);
            if (i != m_cards.size()) found.poles.push_back(m_poles[i]);
            return false;
        });
        for (const DrawnAxis& axis : m_axes) {
            AcGeBoundBlock2d withCarriageway = reach;
            // CostOn widens the frame by up to the half width on each side, which moves its
            // corners out by the square root of 2 times that: about 5.7 for a half width of 4.
            withCarriageway.grow(std::numbers::sqrt2 * axis.halfWidth);
            if (auto lines = axis.lines.FindNear(withCarriageway); !lines.empty())
                found.axes.push_back({axis.halfWidth, std::move(lines)});
        }
        return found;
    }

    Neighbourhood<TextCorners> m_texts;
    Neighbourhood<PlanLine> m_marks;
    std::vector<DrawnAxis> m_axes;
    BoxTree m_reaches;                 // of all cards
    std::vector<TextCorners> m_cards;  // that have their place
    std::vector<TextCorners> m_poles;  // of all cards; at first only their marks at the apexes
    Turns m_turns;
};

// The frame's lines count too: it may be larger than its texts.
CardPlaces::Card Measure(const AcDbObjectId& id, const AcGePoint2d& apex, const SeenShapes& shown,
                         double turn) {
    // Both parts start from the texts, but the pole's extents are then emptied, so that it keeps
    // only the texts' directions and grows from the apex along its own lines.
    CardPlaces::Card card{id, shown, turn, {apex, shown.texts}, {apex, shown.texts}};
    double farthest = 0;
    for (const PlanLine& line : shown.lines) farthest = std::max(farthest, line.to.distanceTo(apex));
    card.pole.across = card.pole.upwards = {};
    card.pole.Extend(apex);
    for (const PlanLine& line : shown.lines) {
        // A line with an end near the apex belongs to the pole. If the farthest line end is 50
        // away, an end 4 from the apex makes it pole and one 6 away leaves it to the frame.
        const bool beginsAtApex =
            std::min(line.from.distanceTo(apex), line.to.distanceTo(apex)) < farthest / 10;
        TextSpans& part = beginsAtApex ? card.pole : card.frame;
        part.Extend(line.from);
        part.Extend(line.to);
    }
    return card;
}

}  // namespace

// Records a turn of 0, so the rotation passed in must be that of the undisturbed position.
void AddCardPlace(ResultBuffer& link, const AcGePoint2d& apex, double rotation) {
    CardPlace{apex, rotation}.AddTo(link);
}

bool CardPlaces::Take(const AcDbBlockReference& label, const SeenShapes& shown) {
    const std::optional<CardPlace> place = CardPlace::Of(label);
    // A label without a record, without texts, or no longer where its record says is refused and
    // stays as it is.
    if (!place || shown.texts.empty() || !place->IsThatOf(label)) return false;
    m_cards.push_back(Measure(label.objectId(), place->apex, shown, place->turn));
    return true;
}

const std::vector<CardPlaces::Card>& CardPlaces::Arrange(const std::vector<TextCorners>& texts,
                                                         const std::vector<PlanLine>& marks) {
    if (m_cards.empty()) return m_cards;
    Room room(texts, marks, m_cards);
    for (Card& card : m_cards) {
        const double turn = room.FindTurn(card);
        // The exact comparison suffices, since the recorded turn is one that an earlier search
        // gave. A card whose turn stays the same isn't opened for writing.
        if (turn != card.turn) {
            const Opened<AcDbBlockReference> reference(card.id, OpenMode::Write);
            TurnLabel(*reference, turn - card.turn);
            ResultBuffer data;
            // The rotation is read back after turning, so that the record agrees with the label
            // when Take next compares them.
            CardPlace{card.frame.point, reference->rotation(), turn}.AddTo(data);
            reference->setXData(data);
            // Measured anew from the turned label, because the cards that follow must keep clear
            // of it as it now stands.
            SeenShapes shown;
            reference->draw(shown);
            card = Measure(card.id, card.frame.point, shown, turn);
        }
        room.Take(card);
    }
    room.KeepTurns();
    return m_cards;
}

#include "road/plan/CardPlaces.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Polylines.h"
#include "road/RoadObject.h"
#include "road/plan/PlanLabel.h"

#include <climits>
#include <numbers>

namespace {

constexpr const char* Application = "RuviCardPlace";

enum GroupCode { ApplicationName = 1001, Vector = 1010, Real = 1040 };

// Where the system has put a card, and how far it has turned it there.
struct CardPlace {
    AcGePoint2d apex;
    double rotation = 0;
    double turn = 0;

    static std::optional<CardPlace> Of(const AcDbBlockReference& card) {
        const ResultBuffer items = card.xData(Application);
        const auto* const place = items.size() == 3 ? std::get_if<AcGePoint3d>(&items[1].value) : nullptr;
        if (!place) return {};
        return CardPlace{place->plan(), place->z, items[2].real()};
    }
    void AddTo(ResultBuffer& data) const {
        data.add(ApplicationName, Application)
            .add(Vector, AcGePoint3d{apex.x, apex.y, rotation})
            .add(Real, turn);
    }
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

struct DrawnAxis {
    const c_RuMnAlignment* axis;
    double halfWidth;  // of the carriageway; 0 when it has none

    bool Crosses(const TextCorners& frame) const {
        const AcDbPolyline outline({{frame[0]}, {frame[1]}, {frame[2]}, {frame[3]}, {frame[0]}});
        c_RuMnAlgnStacPoint crossing[1];
        return axis->IntersectWithPolyline(outline, crossing, Extend::None) > 0;
    }
};

std::vector<DrawnAxis> FindDrawnAxes() {
    std::vector<DrawnAxis> axes;
    if (const c_RuMnDesignWorkspace* const workspace = GetCurrentWorkspace())
        for (const c_RuMnDesignObject* const object : workspace->GetAllObjects()) {
            if (!IsDrawn(*object, DrawingGroup::Plan)) continue;
            const auto* const road = dynamic_cast<const c_RuRdRoadObject*>(object);
            axes.push_back({&object->GetOs(), road ? road->GetPolSirinaVozisca() : 0});
        }
    return axes;
}

// What it costs to lie on something: what can't be read then counts most.
enum Cost { OnACard = 1000, OnAText = 20, OnAPole = 30, OnACarriagewaysEdge = 15, OnALine = 10 };

class Room {
public:
    Room(const std::vector<TextCorners>& texts, const std::vector<CardPlaces::Card>& cards)
        : m_texts(texts), m_axes(FindDrawnAxes()) {
        for (const CardPlaces::Card& card : cards) m_poles.push_back(MarkOf(card));
    }

    // The turn of a card from where it stands when nothing is in its way.
    double FindTurn(const CardPlaces::Card& card, std::size_t index) const {
        using std::numbers::pi;
        constexpr int Steps = 6;  // in a right angle
        double best = 0;
        int least = INT_MAX;
        for (int step = 0; step < Steps; ++step) {
            const double aside = step * pi / 2 / Steps;
            for (const double turn : {aside, -aside, pi + aside, pi - aside}) {
                const int cost = FindCost(card, index, turn - card.turn);
                if (cost == 0) return turn;
                if (cost < least) std::tie(least, best) = std::tuple(cost, turn);
            }
        }
        return best;
    }

    void Take(const CardPlaces::Card& card, std::size_t index) {
        m_cards.push_back(card.frame.Frame(card.frame.gap));
        m_poles[index] = card.pole.Frame(0);
    }

private:
    static TextCorners MarkOf(const CardPlaces::Card& card) {
        TextSpans mark = card.pole;
        mark.across = mark.upwards = {0, 0};
        return mark.Frame(mark.gap);
    }

    int FindCost(const CardPlaces::Card& card, std::size_t index, double turn) const {
        const TextSpans spans = Turned(card.frame, turn);
        const TextCorners frame = spans.Frame(spans.gap), pole = Turned(card.pole, turn).Frame(0);
        int cost = 0;
        for (const TextCorners& text : m_texts) cost += Overlap(frame, text) * OnAText;
        for (const TextCorners& other : m_cards)
            cost += Overlap(frame, other) * OnACard + Overlap(pole, other) * OnAPole;
        for (std::size_t i = 0; i < m_poles.size(); ++i)
            cost += (i != index && Overlap(frame, m_poles[i])) * OnAPole;
        for (const DrawnAxis& axis : m_axes) cost += FindCostOn(axis, spans);
        return cost;
    }

    static int FindCostOn(const DrawnAxis& axis, const TextSpans& card) {
        if (axis.halfWidth == 0) return axis.Crosses(card.Frame(card.gap)) * OnALine;
        int cost = 0;
        for (const double share : {1.0, 0.5, 0.0}) {
            if (!axis.Crosses(card.Frame(share * axis.halfWidth))) break;
            cost = 2 * cost + OnACarriagewaysEdge;
        }
        return cost;
    }

    const std::vector<TextCorners>& m_texts;
    std::vector<TextCorners> m_cards;
    std::vector<TextCorners> m_poles;  // of all cards; at first only their marks at the apexes
    std::vector<DrawnAxis> m_axes;
};

// The frame's lines count too: it may be larger than its texts.
CardPlaces::Card Measure(const AcDbObjectId& id, const AcGePoint2d& apex, const SeenShapes& shown,
                         double turn) {
    CardPlaces::Card card{id, shown, turn, {apex, shown.texts}, {apex, shown.texts}};
    const std::vector<PlanLine> lines = shown.Pieces();
    double farthest = 0;
    for (const PlanLine& line : lines) farthest = std::max(farthest, line.to.distanceTo(apex));
    card.pole.across = card.pole.upwards = {};
    card.pole.Extend(apex);
    for (const PlanLine& line : lines) {
        const bool beginsAtApex =
            std::min(line.from.distanceTo(apex), line.to.distanceTo(apex)) < farthest / 10;
        TextSpans& part = beginsAtApex ? card.pole : card.frame;
        part.Extend(line.from);
        part.Extend(line.to);
    }
    return card;
}

}  // namespace

void AddCardPlace(ResultBuffer& link, const AcGePoint2d& apex, double rotation) {
    CardPlace{apex, rotation}.AddTo(link);
}

bool CardPlaces::Take(const AcDbBlockReference& label, const SeenShapes& shown) {
    const std::optional<CardPlace> place = CardPlace::Of(label);
    if (!place || shown.texts.empty() || !place->IsThatOf(label)) return false;
    m_cards.push_back(Measure(label.objectId(), place->apex, shown, place->turn));
    return true;
}

const std::vector<CardPlaces::Card>& CardPlaces::Arrange(const std::vector<TextCorners>& texts) {
    if (m_cards.empty()) return m_cards;
    Room room(texts, m_cards);
    for (std::size_t i = 0; i < m_cards.size(); ++i) {
        Card& card = m_cards[i];
        const double turn = room.FindTurn(card, i);
        if (turn != card.turn) {
            const Opened<AcDbBlockReference> reference(card.id, OpenMode::Write);
            TurnLabel(*reference, turn - card.turn);
            ResultBuffer data;
            CardPlace{card.frame.point, reference->rotation(), turn}.AddTo(data);
            reference->setXData(data);
            SeenShapes shown;
            reference->draw(shown);
            card = Measure(card.id, card.frame.point, shown, turn);
        }
        room.Take(card, i);
    }
    return m_cards;
}

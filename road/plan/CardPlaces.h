#pragma once

#include "road/drawing/SeenShapes.h"
#include "road/plan/TextSpans.h"

class AcDbBlockReference;
class ResultBuffer;
class c_RuMnAlignment;

// What a card's extended data says of it, so that it can be turned about its apex, also in a later sitting.
void AddCardPlace(ResultBuffer& link, const AcGePoint2d& apex, double rotation);

// Finds places for the cards of all plans, which are too large to make room for others. Each turns about its
// apex until it lies on nothing: to the inside of the curve, or a little. Where that can't be, it lies on a
// line rather than on a carriageway, and there rather than on another card.
class CardPlaces {
public:
    struct Card {
        AcDbObjectId id;
        SeenShapes shown;
        double turn;  // from where it stands when nothing is in its way
        TextSpans frame;
        TextSpans pole;  // from the apex to the frame
    };

    // False for other labels, and for a card that the user has moved: it stays.
    bool Take(const AcDbBlockReference& label, const SeenShapes& shown);

    // Around these texts and lines. The cards are turned in the drawing, too.
    const std::vector<Card>& Arrange(const std::vector<TextCorners>& texts,
                                     const std::vector<PlanLine>& marks);

private:
    std::vector<Card> m_cards;
};

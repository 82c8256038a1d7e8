#pragma once

#include "xsection/elements/Element.h"
#include "xsection/points/DirectedPoints.h"

// A line of the calculation that the user has edited in one section. It remembers how the calculation laid
// the line, and so tells the measures that are his from those that follow the calculation.
class EditedElement final : public c_RuMnPrElement {
public:
    // A former record doesn't tell how the line was when the user edited it.
    enum class Record { Former, WithEdit };
    explicit EditedElement(Record record = Record::WithEdit) : m_record(record) {}
    EditedElement(const c_RuMnPrElement& edited, const c_RuMnPrElement& laid);
    std::unique_ptr<c_RuMnPrElement> Clone() const override;
    // One with the same measures, all of which are the user's.
    std::unique_ptr<c_RuMnPrElement> CopyAsGiven() const { return std::make_unique<c_RuMnPrElement>(*this); }

    // Takes over what the user hasn't given from the line as it is laid now: bases, widths and falls, each by
    // itself. Corners that he has inserted stay as high over or under the line, and as far from its nearer
    // corner. All of this starts from the line as he edited it, so constants that are tried out and put back
    // leave no trace. Does nothing where the line has other points than before.
    void Follow(const c_RuMnPrElement& laid);

    // The points as they were laid.
    c_RuMnPrPointArray& GetLaid() { return m_laid; }
    const c_RuMnPrPointArray& GetLaid() const { return m_laid; }

    // The user has given the way to that point, though it may have followed another one there before.
    void GiveWay(std::int32_t pointId, const c_RuMnPrPointDirection& way);
    // The user has given the way to that point, or how far it goes, in another section for this one too. So
    // it is his also where the line was laid just so.
    void HoldWay(std::int32_t pointId);
    void HoldDistance(std::int32_t pointId);

    bool HasOwnMeasures() const;
    // Whether the user has given the way to that point itself, and how far it goes.
    bool HasOwnFall(std::int32_t pointId) const;
    bool HasOwnDistance(std::int32_t pointId) const;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

    // What the user has given of a corner.
    struct Given {
        std::optional<c_RuMnPrPointDirection> way;
        bool distance = false;
        double baseMoved = 0;  // to the other side of the section
    };

private:
    void FollowFromEdit(const c_RuMnPrPointArray& now);
    void Hold(std::int32_t pointId, auto areSame, auto take, auto layOtherwise);
    Given FindGiven(const c_RuMnPrElemPointVector& own, const c_RuMnPrElemPointVector& laid,
                    const c_RuMnPrElemPointVector& now, const c_RuMnPrPointArray& line) const;
    const c_RuMnPrElemPointVector* FindUnder(const c_RuMnPrElemPointVector& laid) const;
    const c_RuMnPrElemPointVector* FindBase(const c_RuMnPrPointArray& line,
                                            const c_RuMnPrElemPointVector& step) const;

    struct Piece;
    std::vector<std::optional<Piece>> PiecesAtInserted() const;
    std::optional<Piece> FindPiece(int from, int to) const;
    void MoveInserted(const std::vector<std::optional<Piece>>& piecesBefore);
    bool IsInserted(int index) const;

    c_RuMnPrPointArray m_laid;

    // The line as the user left it, and how it was laid then. Empty until it first follows.
    struct Edit {
        c_RuMnPrPointArray own, laid;
        bool GivesWay(std::int32_t pointId) const;
    };
    Edit FindEdit() const;
    Edit m_edit;
    Record m_record = Record::WithEdit;  // from which it is read
};

#pragma once

#include "xsection/elements/Element.h"

// A line of the calculation that the user has edited in one section. It remembers how the calculation laid
// the line, and so tells the measures that are his from those that follow the calculation.
class EditedElement final : public c_RuMnPrElement {
public:
    EditedElement() = default;
    EditedElement(const c_RuMnPrElement& edited, const c_RuMnPrElement& laid);
    std::unique_ptr<c_RuMnPrElement> Clone() const override;
    // One with the same measures, all of which are the user's.
    std::unique_ptr<c_RuMnPrElement> CopyAsGiven() const { return std::make_unique<c_RuMnPrElement>(*this); }

    // Takes over what the user hasn't given from the line as it is laid now: bases, widths and falls, each by
    // itself. Corners that he has inserted stay as high over or under the line. Does nothing where the line
    // has other points than before.
    void Follow(const c_RuMnPrElement& laid);

    // The points as they were laid.
    c_RuMnPrPointArray& GetLaid() { return m_laid; }
    const c_RuMnPrPointArray& GetLaid() const { return m_laid; }

    bool HasOwnMeasures() const;
    // Whether the way to that point is the user's.
    bool HasOwnFall(std::int32_t pointId) const;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    std::vector<std::optional<double>> FallsAtInserted() const;
    void TurnInserted(const std::vector<std::optional<double>>& fallsBefore);
    bool IsInserted(int index) const;

    c_RuMnPrPointArray m_laid;
};

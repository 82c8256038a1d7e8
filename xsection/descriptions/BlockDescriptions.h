#pragma once

#include "model/values/BlockDescription.h"
#include "xsection/descriptions/Description.h"

// A block at a point, its attributes filled with the values of the section: name, station, heights.
class c_RuMnPrOpisBlock : public c_RuMnPrOpis {
public:
    explicit c_RuMnPrOpisBlock(int number = 0) : c_RuMnPrOpisBlock(DescriptionKind::Block, number) {}
    std::unique_ptr<c_RuMnPrOpis> Clone() const override;

    const c_BlockDesc& GetBlockDesc() const { return m_block; }
    void SetBlockDesc(const c_BlockDesc& block) { m_block = block; }
    const c_RuMnPrPointReference& GetInsertPoint() const { return m_anchor; }
    void SetInsertPoint(const c_RuMnPrPointReference& anchor) { m_anchor = anchor; }

    bool Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) override;
    bool Save(RecordWriter& out) const override;

protected:
    c_RuMnPrOpisBlock(DescriptionKind kind, int number) : c_RuMnPrOpis(kind, number) {}
    bool Read(RecordReader& in, c_RuMnPrElement* oldHolder) override;

    c_RuMnPrPointReference m_anchor;
    c_BlockDesc m_block;
};

// The mark of a point's height.
class c_RuMnPrOpisBlockKota : public c_RuMnPrOpisBlock {
public:
    // Where the text stands from the point. Any other number draws the block of the block description.
    enum class Variant : std::int32_t { LeftAbove = 0, LeftBelow = 1, RightAbove = 2, RightBelow = 3 };

    explicit c_RuMnPrOpisBlockKota(int number = 0, Variant variant = Variant::LeftAbove)
        : c_RuMnPrOpisBlock(DescriptionKind::Elevation, number), m_variant(variant) {}
    std::unique_ptr<c_RuMnPrOpis> Clone() const override;

    Variant GetVariant() const { return m_variant; }

    bool Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) override;
    bool Save(RecordWriter& out) const override;

private:
    bool Read(RecordReader& in, c_RuMnPrElement* oldHolder) override;

    Variant m_variant;
};

constexpr int HeightMarkVariants = 4;
// The block that marks a height with its text on that side of the point. Its layer is left open.
c_BlockDesc HeightMark(c_RuMnPrOpisBlockKota::Variant variant);

// An arrow along the line between two points, with its slope in the attribute "NAKLON".
class c_RuMnPrOpisBlockNaklon : public c_RuMnPrOpisBlock {
public:
    enum class Format : std::int32_t { Percent = 0, Ratio = 1 };

    explicit c_RuMnPrOpisBlockNaklon(int number = 0) : c_RuMnPrOpisBlock(DescriptionKind::Slope, number) {}
    std::unique_ptr<c_RuMnPrOpis> Clone() const override;

    void SetPoints(const c_RuMnPrPointReference& first, const c_RuMnPrPointReference& second,
                   const c_RuMnPrPointReference& anchor, Format format);
    const c_RuMnPrPointReference& GetFirstPoint() const { return m_first; }
    const c_RuMnPrPointReference& GetSecondPoint() const { return m_second; }

    // Takes the block whose arrow points downhill. The holder calls it when it has calculated its points;
    // nothing changes when it lacks one of the two.
    void ChooseArrow(const c_RuMnPrElement& holder);

    bool Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) override;
    bool Save(RecordWriter& out) const override;

private:
    bool Read(RecordReader& in, c_RuMnPrElement* oldHolder) override;

    c_RuMnPrPointReference m_first;
    c_RuMnPrPointReference m_second;
    Format m_format = Format::Percent;
};

// A block with a line under it for each area and length of the section.
class c_RuMnPrOpisBlockPovrsine : public c_RuMnPrOpisBlock {
public:
    explicit c_RuMnPrOpisBlockPovrsine(int number = 0) : c_RuMnPrOpisBlock(DescriptionKind::Areas, number) {}
    std::unique_ptr<c_RuMnPrOpis> Clone() const override;

    bool Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) override;
};

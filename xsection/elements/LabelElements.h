#pragma once

#include "model/values/BlockDescription.h"
#include "xsection/descriptions/Description.h"
#include "xsection/elements/Element.h"

// A block at each of its points, whose attributes show the section's data. It has no outline.
class c_RuMnPrElementBlock final : public c_RuMnPrElement {
public:
    explicit c_RuMnPrElementBlock(const c_RuMnPrElemTipId& type = {}, c_BlockDesc block = {})
        : c_RuMnPrElement(ElementKind::Block, type), m_block(std::move(block)) {}
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    const c_BlockDesc& GetBlockDesc() const { return m_block; }
    void SetBlockDesc(c_BlockDesc block) { m_block = std::move(block); }

    std::unique_ptr<AcDbEntity> GetPolyline() const override;
    std::unique_ptr<AcGeCurve2d> GetCurve2d() const override;
    bool GetBoundBlock(AcGeBoundBlock2d&) const override { return false; }
    bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    c_BlockDesc m_block;
};

// Holds a description, and the points at which that stands.
class c_RuMnPrElementOpis final : public c_RuMnPrElement {
public:
    explicit c_RuMnPrElementOpis(const c_RuMnPrElemTipId& type = {},
                                 std::unique_ptr<c_RuMnPrOpis> description = nullptr);
    c_RuMnPrElementOpis(const c_RuMnPrElementOpis& other);
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    // Null when it has none.
    c_RuMnPrOpis* GetDescription() const { return m_description.get(); }
    void SetDescription(std::unique_ptr<c_RuMnPrOpis> description);

    int Calculate(const c_RuMnPrElementArray* context, bool force) override;
    bool MirrorX() override;
    // Draws the description, not a line.
    bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
    bool IsStorable() const override { return m_description != nullptr; }

private:
    std::unique_ptr<c_RuMnPrOpis> m_description;
};

/*
 * Puts labels into a section: a block inserted at its calculated points, or a description that
 * draws itself. Both kinds leave points, calculation state and the common part of the record to
 * the base element and add a payload of their own. The owner profile supplies the texts of a
 * block's attributes, and without one a description isn't drawn. The holder keeps its description
 * in step with itself when it is calculated, mirrored or copied.
 */
#include "xsection/elements/LabelElements.h"

#include "model/values/DataValue.h"
#include "model/values/Units.h"
#include "platform/database/entities/Entity.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"

namespace {

// The blocks belong to the section itself, and don't grow with the scale that it is printed in.
constexpr double BlockDrawingScale = 1000;

}  // namespace

// --- Block

std::unique_ptr<c_RuMnPrElement> c_RuMnPrElementBlock::Clone() const {
    return std::make_unique<c_RuMnPrElementBlock>(*this);
}

std::unique_ptr<AcDbEntity> c_RuMnPrElementBlock::GetPolyline() const {
    return nullptr;
}

std::unique_ptr<AcGeCurve2d> c_RuMnPrElementBlock::GetCurve2d() const {
    return nullptr;
}

bool c_RuMnPrElementBlock::CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const {
    if (!IsCalculated()) return false;
    const ElementDrawing target(*this, drawing, view);
    if (!target) return false;
    // Without an owner profile each text comes out empty instead of failing the drawing.
    const AttributeTextSource texts = [&](DataType kind) {
        const c_RuMnPrProfil* profile = GetOwnerProfile();
        return profile ? profile->GetDataValText(kind, profile->GetDesignObject()) : std::string();
    };
    // A point that isn't calculated is passed over, so the result is true even when no block was
    // inserted.
    for (const auto& point : GetActivePointArray())
        if (point->IsCalculated())
            m_block.InsertForObject(texts, target.Shown(point->GetPositionRef()), {}, BlockDrawingScale, 0,
                                    target.Link());
    return true;
}

bool c_RuMnPrElementBlock::Save(RecordWriter& out) const {
    return SaveWithKindVersion(out) && m_block.Save(out);
}

// Older files hold just the base part for this kind, and the block then stays as it was before
// loading.
bool c_RuMnPrElementBlock::Load(RecordReader& in) {
    if (!LoadingHas(FileVersion::RecordsOfElementKinds)) return c_RuMnPrElement::Load(in);
    return LoadWithKindVersion(in) && m_block.Load(in);
}

// --- Description holder

c_RuMnPrElementOpis::c_RuMnPrElementOpis(const c_RuMnPrElemTipId& type,
                                         std::unique_ptr<c_RuMnPrOpis> description)
    : c_RuMnPrElement(ElementKind::Description, type) {
    SetDescription(std::move(description));
}

// The description has one owner, so a copy needs a clone, which SetDescription gives the copy's
// type id.
c_RuMnPrElementOpis::c_RuMnPrElementOpis(const c_RuMnPrElementOpis& other) : c_RuMnPrElement(other) {
    if (other.m_description) SetDescription(other.m_description->Clone());
}

std::unique_ptr<c_RuMnPrElement> c_RuMnPrElementOpis::Clone() const {
    return std::make_unique<c_RuMnPrElementOpis>(*this);
}

void c_RuMnPrElementOpis::SetDescription(std::unique_ptr<c_RuMnPrOpis> description) {
    m_description = std::move(description);
    if (m_description) m_description->SetElemTipId(GetElemTipId());
}

int c_RuMnPrElementOpis::Calculate(const c_RuMnPrElementArray* context, bool force) {
    if (IsCalculated() && !force) return 0;
    const int changed = c_RuMnPrElement::Calculate(context, force);
    // The arrow is chosen after the base calculation because ChooseArrow is handed this element
    // and its points.
    if (m_description && m_description->GetKind() == DescriptionKind::Slope)
        static_cast<c_RuMnPrOpisBlockNaklon&>(*m_description).ChooseArrow(*this);
    return changed;
}

bool c_RuMnPrElementOpis::MirrorX() {
    if (m_description) m_description->MirrorX();
    return c_RuMnPrElement::MirrorX();
}

bool c_RuMnPrElementOpis::CreateDbEntity(c_GraphicalInterface&, const c_Transform2d& view) const {
    c_RuMnPrProfil* profile = GetOwnerProfile();
    return IsCalculated() && m_description && profile && m_description->Draw(*profile, view);
}

bool c_RuMnPrElementOpis::Save(RecordWriter& out) const {
    if (!m_description || !SaveWithKindVersion(out)) return false;
    // The kind precedes the description's data, as Load must create the right class before it can
    // read that.
    out.Int32(static_cast<std::int32_t>(m_description->GetKind()));
    return m_description->Save(out);
}

bool c_RuMnPrElementOpis::Load(RecordReader& in) {
    if (!LoadWithKindVersion(in)) return false;
    auto description = c_RuMnPrOpis::Create(DescriptionKind(in.Int32()));
    if (!description || !description->Load(in)) {
        in.Fail();
        return false;
    }
    // Reached only after a complete read, so a failed one leaves the former description in place.
    SetDescription(std::move(description));
    return true;
}

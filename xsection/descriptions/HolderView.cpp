/*
 * Finds the holder of a description in a profile and calculates the holder's points for drawing.
 * Profile and view are kept by reference, so both must outlive this object.
 */
#include "xsection/descriptions/HolderView.h"

#include "xsection/links/EntityLinks.h"
#include "xsection/profile/Profile.h"

HolderView::HolderView(const c_RuMnPrOpis& description, const c_RuMnPrProfil& profile,
                       const c_Transform2d& view)
    : m_profile(profile), m_view(view), m_holder(profile.FindElement(description.GetElemTipId())) {}

const c_RuMnPrElemPoint* HolderView::Evaluate(const c_RuMnPrPointReference& reference) const {
    c_RuMnPrElemPoint* point = m_holder ? m_holder->FindPointById(reference.pointId) : nullptr;
    // Calculating can fail and the point is still returned, which is why Locate checks
    // IsCalculated.
    if (point) point->Calculate(&m_profile, m_holder, &m_profile.GetElements());
    return point;
}

std::optional<AcGePoint2d> HolderView::Locate(const c_RuMnPrPointReference& reference) const {
    const c_RuMnPrElemPoint* point = Evaluate(reference);
    if (!point || !point->IsCalculated()) return std::nullopt;
    return point->GetPositionRef();
}

AcGePoint3d HolderView::InDrawing(const AcGePoint2d& position) const {
    return {m_view.GetX(position.x), m_view.GetY(position.y), 0};
}

ResultBuffer HolderView::Link() const {
    // Dereferences the holder unchecked, so a point must have been found first.
    return BuildXDataPrElementLink(m_profile, *m_holder, m_view);
}

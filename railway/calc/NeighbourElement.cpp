/*
 * Draws another profile's elements as the picture of one element in the owner's section. The shown
 * profile is held by a reference that is looked up anew at every use, so its bounds and picture
 * fail quietly once it no longer exists. Clones refer to the same profile.
 */
#include "railway/calc/NeighbourElement.h"

#include "host/drawing/GraphicalInterface.h"
#include "platform/database/entities/Entity.h"
#include "road/drawing/NewEntities.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/profile/Profile.h"

NeighbourElement::NeighbourElement(const c_RuMnPrElemTipId& type, const c_RuMnPrProfil& shown)
    : c_RuMnPrElement(type), m_shown(&shown) {}

std::unique_ptr<c_RuMnPrElement> NeighbourElement::Clone() const {
    return std::make_unique<NeighbourElement>(*this);
}

bool NeighbourElement::GetBoundBlock(AcGeBoundBlock2d& bounds) const {
    const auto* const shown = m_shown.GetObjectPtr<c_RuMnPrProfil>();
    return shown && shown->GetBoundBlock(bounds);
}

bool NeighbourElement::CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const {
    const auto* const shown = m_shown.GetObjectPtr<c_RuMnPrProfil>();
    const c_RuMnPrProfil* const owner = GetOwnerProfile();
    // The owner is needed as well, because the links set below name it.
    if (!shown || !owner) return false;

    // Either may be null when the profile has no such element; the comparison below then leaves
    // nothing out.
    const c_RuMnPrElement* const ground = shown->FindElementByName(Type::Ground.left);
    const c_RuMnPrElement* const strippedGround = shown->FindElementByName(Type::StrippedGround.left);
    // Must be made before the loop, since it gathers the entities that are created from here on.
    const NewEntities drawn;
    for (const c_RuMnPrElement& element : shown->GetElements().Items())
        if (&element != ground && &element != strippedGround) element.CreateDbEntity(drawing, view);

    // The shown profile is made anew with each calculation, so no command must get to edit it.
    for (const AcDbObjectId& id : drawn.Get())
        if (const Opened<AcDbEntity> entity{id, OpenMode::Write})
            SetXDataPrElementLink(*entity, *owner, *this, view);
    return true;
}

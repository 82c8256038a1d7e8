/*
 * Keeps what was drawn for a section together with the height it had then, so that a later change
 * can be noticed. NoteDrawn stores both after a drawing, and HasOtherHeight compares that height
 * with the present one.
 */
#include "xsection/stations/SectionsToRedraw.h"

#include "xsection/stations/ProfileDefinition.h"

namespace {

std::optional<double> HeightNow(const c_RuMnPrProfilDef* section) {
    double height = 0;
    return section && section->GetNiveletaHeight(height) ? std::optional(height) : std::nullopt;
}

}  // namespace

c_RuMnPrecniToRedraw::c_RuMnPrecniToRedraw(const c_RuMnPrProfilDef* definition,
                                           const c_Transform2d& placement)
    : definition(definition), placement(placement) {
    if (definition) definition->GetStac(stac);
}

c_RuMnPrProfilDef* c_RuMnPrecniToRedraw::GetProfilDef() const {
    return definition.GetObjectPtr<c_RuMnPrProfilDef>();
}

void c_RuMnPrecniToRedraw::NoteDrawn(AcDbObjectIdArray entities) {
    picture = std::make_shared<AcDbObjectIdArray>(std::move(entities));
    box.reset();
    height = HeightNow(GetProfilDef());
    isOld = false;
}

const AcDbObjectIdArray& c_RuMnPrecniToRedraw::GetEntities() const {
    // Static, because a reference to it is returned when nothing has been drawn.
    static const AcDbObjectIdArray none;
    return picture ? *picture : none;
}

bool c_RuMnPrecniToRedraw::HasOtherHeight() const {
    constexpr double Rounding = 1e-6;  // a break that moves changes the last digits far beyond its neighbours
    const std::optional<double> now = HeightNow(GetProfilDef());
    // A height missing on either side, or on both, counts as changed. A shift from 250 to
    // 250.0000004 does not, one to 250.00001 does.
    return !height || !now || std::abs(*height - *now) > Rounding;
}

void c_RuMnPrecniToRedrawList::RemoveById(const c_RuMnPrProfilDef* definition) {
    const c_RuMnObjectRef removed(definition);
    std::erase_if(*this, [&](const c_RuMnPrecniToRedraw& record) { return record.definition == removed; });
}

void c_RuMnPrecniToRedrawList::RemoveDeleted() {
    std::erase_if(*this, [](const c_RuMnPrecniToRedraw& record) {
        // A record that never had a definition stays; one whose definition can no longer be found
        // goes.
        return record.definition != c_RuMnObjectRef() && !record.GetProfilDef();
    });
}

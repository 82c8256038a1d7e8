/*
 * Reads and writes the two records that enclose a block's entities in a drawing file. The opening
 * record keeps the name, origin and flags that it was read with, for whoever builds the block from
 * them. When it is written, the owning block supplies name, plan origin and two of the flags, so
 * that changes to the block reach the file.
 */
#include "platform/database/entities/BlockLimits.h"

#include "platform/database/tables/SymbolTables.h"

namespace {

// Bits of group 70.
constexpr int Anonymous = 1;
constexpr int HasAttributeDefinitions = 2;

}  // namespace

const AcRxClass* BlockBegin::desc() {
    static const AcRxClass description = HostClass<BlockBegin>("AcDbBlockBegin", AcDbEntity::desc(), "BLOCK");
    return &description;
}

bool BlockBegin::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 2:
            m_name = item.text;
            return true;
        case 3:
            return true;  // the name again
        case 70:
            m_flags = item.integer();
            return true;
    }
    return item.isOfPoint(10, m_origin) || AcDbEntity::takeItem(item, filer);
}

ErrorStatus BlockBegin::dxfOutFields(AcDbDxfFiler& filer) const {
    const Opened<AcDbBlockTableRecord> block(ownerId());
    const int kind = (block->isAnonymous() ? Anonymous : 0) |
                     (block->hasAttributeDefinitions() ? HasAttributeDefinitions : 0);
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbBlockBegin");
    filer.writeItem(2, block->name());
    // The two known bits are computed anew and the others kept: 6 becomes 4 once a named block has
    // no attribute definitions.
    filer.writeItem(70, (m_flags & ~(Anonymous | HasAttributeDefinitions)) | kind);
    // The block's origin has no height, so that one is taken from the record as it was read.
    filer.writePoint(10, AcGePoint3d{block->origin().x, block->origin().y, m_origin.z});
    filer.writeItem(3, block->name());
    return filer.filerStatus();
}

const AcRxClass* BlockEnd::desc() {
    static const AcRxClass description = HostClass<BlockEnd>("AcDbBlockEnd", AcDbEntity::desc(), "ENDBLK");
    return &description;
}

ErrorStatus BlockEnd::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbBlockEnd");
    return filer.filerStatus();
}

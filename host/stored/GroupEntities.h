#pragma once

#include "host/stored/StoredObject.h"

// The entities of one object group, kept in the drawing in the order in which they were drawn. Erased
// entities may stay in the list; they don't open any more.
class Ruvi_AcListObjects : public StoredObject<Ruvi_AcListObjects> {
public:
    static constexpr const char* ClassName = "Ruvi_AcListObjects";
    static constexpr const char* DxfName = "RUVI_ACLISTOBJECTS";
    static constexpr const char* Application = "sewer";

    const AcDbObjectIdArray& GetIds() const { return m_ids; }
    void AppendId(const AcDbObjectId& id);
    // Whether modules have changed data since the first of them was drawn: the picture may lie.
    bool MayBeOld() const;
    // Erases the entities and empties the list. Undo stops there when the picture may be old. What a block is
    // made of stays in it: undo brings back only the block's reference.
    void EraseAll();

    ErrorStatus dwgInFields(AcDbDwgFiler& filer) override;
    ErrorStatus dwgOutFields(AcDbDwgFiler& filer) const override;
    ErrorStatus dxfInFields(AcDbDxfFiler& filer) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;
    std::unique_ptr<AcDbObject> copyForUndo() const override;

private:
    AcDbObjectIdArray m_ids;
    std::uint64_t m_dataRevision = 0;  // when the first one was drawn in this sitting
};

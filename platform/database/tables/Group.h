#pragma once

#include "platform/database/objects/Object.h"

#include <string>

// Entities that other programs choose together. Erased ones aren't saved with it, nor is one without any:
// those programs take missing members for damage.
class AcDbGroup : public AcDbObject {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // Without erased ones.
    AcDbObjectIdArray entities() const;

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    std::string m_description;
    int m_isAnonymous = 0;
    int m_isSelectable = 1;
    AcDbObjectIdArray m_entities;
};

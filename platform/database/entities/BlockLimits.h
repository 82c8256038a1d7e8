#pragma once

#include "platform/database/entities/Entity.h"

// The records that stand before and after a block's entities in a drawing file. Other programs take them
// for entities, and may have hung data on them.
class BlockBegin final : public AcDbEntity {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const std::string& name() const { return m_name; }
    const AcGePoint3d& origin() const { return m_origin; }

    void drawVisible(PlanPainter&) const override {}
    void move(const AcGeVector3d&) override {}
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    std::string m_name;
    AcGePoint3d m_origin;
    int m_flags = 0;
};

class BlockEnd final : public AcDbEntity {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    void drawVisible(PlanPainter&) const override {}
    void move(const AcGeVector3d&) override {}
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;
};

#pragma once

#include "platform/database/Database.h"

// What is drawn from now on. Asking takes the same time in a full drawing as in an empty one.
class NewEntities {
public:
    AcDbObjectIdArray Get() const {
        const Opened<AcDbBlockTableRecord> space = ModelSpace();
        if (!space || space->entities().size() <= m_before) return {};
        return {space->entities().begin() + m_before, space->entities().end()};
    }

private:
    static Opened<AcDbBlockTableRecord> ModelSpace() {
        const AcDbDatabase* const drawing = GetCurrentDatabase();
        return drawing ? Opened<AcDbBlockTableRecord>(drawing->modelSpace()) : Opened<AcDbBlockTableRecord>();
    }
    static std::size_t CountEntities() {
        const Opened<AcDbBlockTableRecord> space = ModelSpace();
        return space ? space->entities().size() : 0;
    }

    std::size_t m_before = CountEntities();
};

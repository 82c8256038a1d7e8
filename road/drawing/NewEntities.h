#pragma once

#include "host/drawing/HostGraphicalInterface.h"

// What is added to the current picture from now on.
class NewEntities {
public:
    AcDbObjectIdArray Get() const {
        AcDbObjectIdArray ids = GetGraphicalInterface().GetObjectGroupIds();
        ids.erase(ids.begin(), ids.begin() + std::min(m_before, ids.size()));
        return ids;
    }

private:
    std::size_t m_before = GetGraphicalInterface().GetObjectGroupIds().size();
};

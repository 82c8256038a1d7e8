#pragma once

#include "platform/database/objects/Object.h"

// Groups of an object's record that its class doesn't know, as text of a drawing file. They are written
// back at the end of the subclass in which they stood. Entities and entries of tables have a RecordDifference
// in their place.
struct KeptGroups {
    std::string subclass;
    std::string groups;
};

struct AcDbObject::Extras {
    // For an object whose class nobody knows: the name of its record, all groups below, and the records that
    // follow it.
    std::string recordName;
    std::string followers;

    std::string ownership;  // reactors and extension dictionary, which stand before the owner
    std::vector<KeptGroups> groups;
    ResultBuffer xdata;
};

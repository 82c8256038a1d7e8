#pragma once

#include "design/objects/DesignObject.h"
#include "model/records/FileVersion.h"
#include "model/settings/ProfileTableRows.h"

// Old files have the rows of the profile's table in the part of the record that is each kind's own. Of newer
// ones this reads nothing.
inline bool LoadOldVpTabela(c_RuMnDesignObject& object, RecordReader& in) {
    if (LoadingHas(FileVersion::TableRows)) return true;
    const auto rows = object.ChangeVpTabela();
    rows->clear();
    return rows->Load(in);
}

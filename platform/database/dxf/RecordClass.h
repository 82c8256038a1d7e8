#pragma once

#include "platform/database/dxf/DxfText.h"
#include "platform/database/objects/RxClass.h"

// The class that reads a record of a drawing file, null when nobody knows it. Mostly the name is enough;
// where several classes share one, `groups`, which stands at the beginning of the record, says which it is.
const AcRxClass* ClassOfRecord(std::string_view dxfName, const DxfScanner& groups);
bool SharesRecordName(std::string_view dxfName);

// The value of the record's first group with that code, as it stands there; empty when it has none.
std::string_view ValueInRecord(int code, DxfScanner groups);

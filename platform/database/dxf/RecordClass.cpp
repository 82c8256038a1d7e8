/*
 * Finds the class for a record by its name, and looks into its groups only where classes share
 * that name. The scanners are passed or taken as copies, so the caller's position doesn't move,
 * and each search ends at the next group 0.
 */
#include "platform/database/dxf/RecordClass.h"

#include "platform/database/dxf/OldRecords.h"
#include "platform/database/entities/Annotations.h"

namespace {

// For polylines and dimensions.
const AcRxClass* ClassOfLastSubclass(std::string_view dxfName, const DxfScanner& groups) {
    std::string subclass;
    DxfScanner scanner = groups;
    for (DxfItem item; scanner.next(item) && item.code != 0;)
        if (item.code == 100) subclass = item.text;
    // Only a record without any marker is judged by its flags; one whose last marker is unknown
    // gets no class.
    if (subclass.empty())
        subclass = SubclassOfOldRecord(dxfName, DxfItem{70, ValueInRecord(70, groups)}.integer());
    const AcRxClass* const description = GetClassDictionary().at(subclass);
    // A subclass that belongs to a record of another name doesn't count.
    return description && description->dxfName == dxfName ? description : nullptr;
}

bool IsTable(DxfScanner groups) {
    for (DxfItem item; groups.next(item) && item.code != 0;)
        if (item.code == 1001 && item.text == TableApplication) return true;
    return false;
}

}  // namespace

bool SharesRecordName(std::string_view dxfName) {
    return dxfName == "POLYLINE" || dxfName == "DIMENSION" || dxfName == "INSERT";
}

// The scanner must stand behind the record's own group 0, or the searches would end at once.
const AcRxClass* ClassOfRecord(std::string_view dxfName, const DxfScanner& groups) {
    if (dxfName == "INSERT") return IsTable(groups) ? AcDbTable::desc() : AcDbBlockReference::desc();
    if (SharesRecordName(dxfName)) return ClassOfLastSubclass(dxfName, groups);
    return GetClassDictionary().atDxfName(dxfName);
}

std::string_view ValueInRecord(int code, DxfScanner groups) {
    for (DxfItem item; groups.next(item) && item.code != 0;)
        if (item.code == code) return item.text;
    return {};
}

/*
 * Sorts the groups of records without subclasses under the markers (code 100) that divide a record
 * today. The last subclass follows from the record's name and flags; with it, a record kept as
 * loose groups, or the vertices of a mesh, can be split by group code alone. Where a class can
 * write the record itself, its output serves as the pattern instead, and the old groups are dealt
 * out to the subclasses found there. Values pass through as text, unchanged.
 */
#include "platform/database/dxf/OldRecords.h"

#include "platform/database/dxf/DxfText.h"

#include <algorithm>
#include <map>

namespace {

constexpr struct {
    std::string_view dxfName;
    std::string_view subclass;
} SubclassOfName[] = {
    {"TRACE", "AcDbTrace"},          {"SHAPE", "AcDbShape"},
    {"VIEWPORT", "AcDbViewport"},    {"VPORT", "AcDbViewportTableRecord"},
    {"VIEW", "AcDbViewTableRecord"}, {"UCS", "AcDbUCSTableRecord"},
};

// By the kind that the flags hold.
constexpr std::string_view SubclassOfDimension[] = {
    "AcDbRotatedDimension",   "AcDbAlignedDimension", "AcDb2LineAngularDimension",
    "AcDbDiametricDimension", "AcDbRadialDimension",  "AcDb3PointAngularDimension",
    "AcDbOrdinateDimension",  "AcDbDimension",
};

// Bits of the flags of polylines and their vertices.
constexpr int InSpace = 8;
constexpr int IsMesh = 16;
constexpr int IsFaceMesh = 64;

// What only one kind of dimension has: the points and the angle that it measures.
bool IsOfOneDimension(int code) {
    // The first test gives 13 to 16, 23 to 26 and 33 to 36, the coordinates of the measured
    // points. Codes such as 10, 11 and 12 stay with the common part.
    return (code % 10 >= 3 && code % 10 <= 6 && code >= 13 && code <= 36) || code == 40 || code == 50 ||
           code == 52;
}

bool IsOfAnyEntity(int code) {
    return code == 6 || code == 8 || code == 48 || code == 60 || code == 62 || code == 67;
}

}  // namespace

std::string SubclassOfOldRecord(std::string_view dxfName, int flags) {
    // Three bits give 0 to 7 and the table has eight names, so no flags lead outside it: 33 & 7 is
    // 1, the aligned dimension.
    if (dxfName == "DIMENSION") return std::string(SubclassOfDimension[flags & 7]);
    if (dxfName == "POLYLINE")
        return flags & IsFaceMesh ? "AcDbPolyFaceMesh"
               : flags & IsMesh   ? "AcDbPolygonMesh"
               : flags & InSpace  ? "AcDb3dPolyline"
                                  : "AcDb2dPolyline";
    for (const auto& known : SubclassOfName)
        if (known.dxfName == dxfName) return std::string(known.subclass);
    return {};
}

void GiveSubclasses(std::string_view dxfName, const std::string& subclass, std::vector<KeptGroups>& groups) {
    // Groups that already stand under a subclass stay as they are, so a second call changes
    // nothing.
    if (subclass.empty() || groups.empty() || !groups.front().subclass.empty()) return;
    if (dxfName == "DIMENSION") {
        KeptGroups common{"AcDbDimension", {}}, own{subclass, {}};
        DxfScanner scanner(groups.front().groups);
        for (DxfItem item; scanner.next(item);)
            AppendGroup(IsOfOneDimension(item.code) ? own.groups : common.groups, item.code, item.text);
        // Not before the loop has ended: the scanner's texts point into the groups that are
        // replaced here.
        groups = {common, own};
        return;
    }
    groups.front().subclass = subclass;
    if (subclass.ends_with("TableRecord")) groups.insert(groups.begin(), {"AcDbSymbolTableRecord", {}});
}

std::string VerticesWithSubclasses(const std::string& vertices, const std::string& subclass) {
    std::string result, common, own;
    int flags = 0;
    const auto finishVertex = [&] {
        if (common.empty()) return;
        result += common;
        // In a face mesh, bit 64 tells the points from the faces: flags of 192 contain it and give
        // a vertex, 128 alone gives a face record.
        const bool isFace = subclass == "AcDbPolyFaceMesh" && !(flags & IsFaceMesh);
        if (isFace) {
            AppendGroup(result, 100, "AcDbFaceRecord");
        } else {
            AppendGroup(result, 100, "AcDbVertex");
            AppendGroup(result, 100, subclass + "Vertex");
        }
        result += own;
    };
    DxfScanner scanner(vertices);
    for (DxfItem item; scanner.next(item);) {
        if (item.code == 0) {
            // The markers between the two halves depend on the flags, so a vertex is put together
            // only when the next one begins, and the last one after the loop.
            finishVertex();
            common.clear();
            own.clear();
            AppendGroup(common, 0, item.text);
            AppendGroup(common, 100, "AcDbEntity");
            continue;
        }
        if (item.code == 70) flags = item.integer();
        AppendGroup(IsOfAnyEntity(item.code) ? common : own, item.code, item.text);
    }
    finishVertex();
    return result;
}

std::string WithSubclassesOf(const std::string& written, const std::string& record) {
    struct Subclass {
        std::string groups;
        std::map<int, int> codes;  // how often the class writes each here
    };
    // Those of the record, then those of each vertex.
    std::vector<std::vector<Subclass>> records;
    DxfScanner scanner(written);
    for (DxfItem item; scanner.next(item);) {
        if (item.code == 0) records.emplace_back();
        if (item.code == 0 || item.code == 100)
            AppendGroup(records.back().emplace_back().groups, item.code, item.text);
        // The marker itself is counted too, so the codes of a new part are never empty.
        ++records.back().back().codes[item.code];
    }
    std::size_t place = 0;
    scanner = DxfScanner(record);
    for (DxfItem item; scanner.next(item);) {
        if (item.code == 0) {
            // Records are matched by their order. Those beyond the last one of the pattern are
            // dropped.
            if (place++ < records.size()) continue;
            break;
        }
        // Needs a pattern in which each matched record has at least one group 100, as the second
        // part is read without a check.
        std::vector<Subclass>& subclasses = records[place - 1];
        const bool isOfEntity =
            subclasses[1].groups.starts_with("100\nAcDbEntity") && IsOfAnyEntity(item.code);
        Subclass* taker = isOfEntity ? &subclasses[1] : &subclasses.back();
        // The first subclass with a place left for the code takes the group. If two subclasses
        // write one 40 each, the first 40 goes to the earlier, the second to the later, and a
        // third to the last subclass of the record.
        for (Subclass& subclass : subclasses) {
            const auto code = subclass.codes.find(item.code);
            if (code == subclass.codes.end() || code->second == 0) continue;
            --code->second;
            taker = &subclass;
            break;
        }
        AppendGroup(taker->groups, item.code, item.text);
    }
    std::string result;
    for (const auto& subclasses : records)
        for (const Subclass& subclass : subclasses) result += subclass.groups;
    return result;
}

bool IsOldVariable(std::string_view name) {
    static constexpr std::string_view Names[] = {
        "$ATTDIA",   "$ATTREQ",   "$AXISMODE", "$AXISUNIT",    "$BLIPMODE", "$COORDS",
        "$DRAGMODE", "$FASTZOOM", "$FLATLAND", "$GRIDMODE",    "$GRIDUNIT", "$HANDLING",
        "$OSMODE",   "$SNAPANG",  "$SNAPBASE", "$SNAPISOPAIR", "$SNAPMODE", "$SNAPSTYLE",
        "$SNAPUNIT", "$VIEWCTR",  "$VIEWDIR",  "$VIEWSIZE"};
    return std::find(std::begin(Names), std::end(Names), name) != std::end(Names);
}

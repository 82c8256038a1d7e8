#pragma once

#include "platform/os/Files.h"
#include "tests/TestDesign.h"
#include "tests/TestSite.h"
#include "tests/design/OldFile.h"
#include "xsection/parameters/ParameterTree.h"

// One post without signs.
inline void WriteOldTraffic(OldFile& out) {
    out.Texts({"Start of Prometna Oprema"});
    out.Int32(1);
    if (out.v >= 70) out.Int32(1), out.Base(10100, 0);
    out.Reals({1, 2, 3, 4, 5, 6, 3, 1});
    out.Numbers({0, 0});
    out.Bytes(std::string(8 + 4 + 4 + 4 + 6 * 4 + 4 * 8 + 4 + 4 * 8 + 1 + 2 + 4 + 2 * 8, '\0'));
    if (out.v >= 47) out.Texts({"Zebre"});
    out.Texts({"End of Prometna Oprema"});
}

// What a road adds to the design object's record: field by field, and with the versions as plain numbers.
inline void WriteOldRoad(OldFile& out, const std::string& spareTitle = {}) {
    const int v = out.v;
    const auto row = [&](const std::string& title) {
        out.Numbers({1, 1002, static_cast<int>(title.size())});
        out.Bytes(title);
        out.Reals({2, 4, 2});
        out.Texts({"Sloj", ""});
    };
    if (v < 28) out.Alignment(0), out.Alignment(0);
    if (v >= 28) out.Int32(0);
    c_RuMnDataValFolder().Save(out);
    if (v >= 33 && v < 80) row(spareTitle);
    if (v < 60) row("Teren");
    if (v >= 89) out.Int32(1);
    out.Int32(0);  // no widenings
    for (int side = 0; side < 2 && v >= 27; ++side) v >= 84 ? out.Numbers({1, 0}) : out.Numbers({0});
    out.Int32(0);  // no cross-falls of curves
    out.Real(7.5);
    if (v >= 40) out.Int32(0), out.Bool(true);
    out.Texts({"", "", ""});
    out.Int32(0);
    if (v <= 53 || v == 55) out.SectionList(12);
    out.Base(2002, 0, ""), out.Numbers({0, 0});
    out.Base(2002, 0, ""), out.Numbers({0, 1, 3});
    const int road = out.ObjectId();
    out.DesignObject(road + 5000);
    out.Int32(4);
    if (v < 60) row("Dno");
    out.Int32(road);
    if (v >= 46) WriteOldTraffic(out);
    if (v >= 71) out.Bool(true);
}

// A workspace of that version. The axes of its two objects have these apexes, rounded with a radius of 100
// and transitions of 30. `ownPart` writes what their kind adds.
inline std::string OldWorkspaceOf(int version, DesignObjectKind kind, const std::vector<c_Point2d>& apexes,
                                  std::function<void(OldFile&)> ownPart) {
    DeleteCurrentWorkspace();
    CreateNewWorkspace();
    TestDesignObject sample(nullptr);
    sample.kind = kind;
    c_RuMnAlignment& axis = sample.GetOs();
    for (const c_Point2d& apex : apexes)
        axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 100, 30, 30), true,
                           false);
    return OldFile(version, sample, std::move(ownPart)).Take();
}

// In place of the current one, whatever that holds.
inline bool OpenWorkspaceFrom(const std::string& path, std::string_view content) {
    SaveFile(path, content);
    DeleteCurrentWorkspace();
    return OpenWorkspace(path);
}

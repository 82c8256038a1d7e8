#include "xsedit/picking/TemporaryDrawing.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/ObjectGroup.h"
#include "xsection/elements/Element.h"

namespace {

// It belongs to no project.
constexpr const char* GroupProject = "TEMP_GUID";
constexpr int GroupKind = 21;

}  // namespace

void DrawTemporarily(const std::function<void()>& draw) {
    c_ObjectGroupGuard group(GroupProject, GroupKind, 0, 0);
    // What is drawn outside the group would stay for good.
    if (group.EraseGroup()) draw();
}

void DrawTemporarily(const c_RuMnPrElement& element, const c_Transform2d& view) {
    DrawTemporarily([&] { element.CreateDbEntity(GetGraphicalInterface(), view); });
}

void EraseTemporaryDrawing() {
    DrawTemporarily([] {});
}

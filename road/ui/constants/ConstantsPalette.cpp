/*
 * Joins the tree of constants to the object it shows. A change of object goes through Show, which
 * swaps the tracked pointer, refills the tree, restores or folds its folders, sets the redraw
 * button and renames the window. The pointer also tracks an object of another kind, for which the
 * tree stays empty.
 */
#include "road/ui/constants/ConstantsPalette.h"

#include "platform/editor/view/View.h"
#include "road/RoadObject.h"
#include "road/sections/SectionProblems.h"
#include "road/ui/constants/ConstantsTree.h"
#include "road/ui/workspace/DesignPaletteSet.h"

namespace {

// Null for another kind.
c_RuRdRoadObject* WithConstants(c_RuMnDesignObject* object) {
    const bool has = object && (object->GetObjectKind() == DesignObjectKind::Road ||
                                object->GetObjectKind() == DesignObjectKind::Railway);
    return has ? ToRoadObject(object) : nullptr;
}

// The tree picks its folders by these two traits, so when both agree, the open folders of one
// object fit the other.
bool HaveSameFolders(const c_RuRdRoadObject* a, const c_RuRdRoadObject* b) {
    return a && b && a->GetObjectKind() == b->GetObjectKind() &&
           a->IsSetting15007On() == b->IsSetting15007On();
}

}  // namespace

c_PrecniKonstantePalette::c_PrecniKonstantePalette()
    : Panel(232),
      m_tree(place<c_TreeConsts>("constants")),
      m_object([this] { Show(nullptr, false); }, [this] { NameObject(); }) {
    onClick("redraw", [this] {
        // The pointer is used unchecked: Show disables the button while there is no object.
        m_object.Get()->RedrawQueuedPrecni();
        if (c_RuRdRoadObject* const road = WithConstants(m_object.Get())) PrintLostElements(*road);
        GetDisplay().update();
        GetDisplay().focusDrawing();
    });
    Show(nullptr, false);
}

bool c_PrecniKonstantePalette::SetDesignObject(c_RuMnDesignObject* object, bool force) {
    if (object && object == m_object.Get() && !force) return false;
    Show(object, !force && HaveSameFolders(WithConstants(m_object.Get()), WithConstants(object)));
    return true;
}

void c_PrecniKonstantePalette::Refresh() {
    Show(m_object.Get(), true);
}

void c_PrecniKonstantePalette::Show(c_RuMnDesignObject* object, bool keepOpenFolders) {
    // Read before SetData deletes the nodes. An empty list leaves the whole tree folded.
    const std::vector<bool> open = keepOpenFolders ? m_tree.GetOpenFolders() : std::vector<bool>();
    m_object.Set(object);
    m_tree.SetData(WithConstants(object));
    m_tree.OpenFolders(open);
    enable({"redraw"}, object != nullptr);
    NameObject();
}

void c_PrecniKonstantePalette::NameObject() {
    const c_RuRdRoadObject* const road = WithConstants(m_object.Get());
    const std::string title = LoadRuviString(PaletteSetText::Constants);
    setWindowTitle(QString::fromStdString(road ? title + ": " + road->GetName() : title));
}

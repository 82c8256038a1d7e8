/*
 * Runs the choice of a design object in a dialog whose tree is filled once, as the dialog is made.
 */
#include "road/ui/workspace/ObjectSelectionDialog.h"

#include "model/application/DesignResources.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/ui/workspace/WorkspaceTree.h"

namespace {

enum class SelectionText { NoObjectSelected = 4110 };

class c_DlgSelectObjekt : public Dialog {
public:
    explicit c_DlgSelectObjekt(QWidget* parent) : Dialog(2072, parent) { m_tree.FillWorkspace(); }

    c_RuMnDesignObject* GetObject() const { return m_tree.GetSelectedObject(); }

private:
    bool check() override {
        // The root, a project or a folder gives no object and is refused with the message. A
        // category passes, since its item carries the id of its object.
        return GetObject() || refuse(m_tree, LoadRuviString(SelectionText::NoObjectSelected));
    }

    c_DlgMnTreeWorkspace& m_tree = place<c_DlgMnTreeWorkspace>("workspace");
};

}  // namespace

int ShowDlgSelectObjekt(QWidget* parent, c_RuMnDesignObject*& object) {
    const c_Ruvi_ResourceOverride resources;
    c_DlgSelectObjekt dialog(parent);
    const int result = dialog.run();
    object = result == QDialog::Accepted ? dialog.GetObject() : nullptr;
    return result;
}

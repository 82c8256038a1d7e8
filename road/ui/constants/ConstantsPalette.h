#pragma once

#include "design/objects/DesignObjectPointer.h"
#include "platform/window/dialogs/Panel.h"

class c_TreeConsts;

// Shows the cross-section constants of one road or railway, and lets go of an object that is destroyed. Its
// window title names the object.
class c_PrecniKonstantePalette : public Panel {
public:
    c_PrecniKonstantePalette();

    // Null, or an object without constants, shows none. False, and nothing changes, when the object is shown
    // already and isn't forced. Unless it is forced, an object with the same folders shows them as open as
    // they were.
    bool SetDesignObject(c_RuMnDesignObject* object, bool force);
    // Reads the constants again.
    void Refresh();

private:
    void Show(c_RuMnDesignObject* object, bool keepOpenFolders);
    void NameObject();

    c_TreeConsts& m_tree;
    DesignObjectPointer m_object;
};

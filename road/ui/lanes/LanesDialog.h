#pragma once

#include "host/ui/ListControl.h"
#include "platform/window/dialogs/Dialog.h"
#include "xsection/calc/Side.h"

class c_RuRdDodatniPas;
class c_RuRdRoadObject;

// Lists the additional lanes of both sides, and changes them in the road at once. The axes of lanes that were
// added or edited are the caller's to build.
class c_DlgRdDodatniPasovi : public Dialog {
public:
    explicit c_DlgRdDodatniPasovi(c_RuRdRoadObject& road, QWidget* parent = nullptr);

    bool hasChanged() const { return m_hasChanged; }

private:
    void addSide(Side side, const char* list, const char* add, const char* edit, const char* remove);
    void fillList(Side side);
    // Null adds one.
    void editLane(Side side, const c_RuRdDodatniPas* lane);
    void editSelected(Side side);
    void deleteSelected(Side side);
    void noteChange(Side side);

    c_RuRdRoadObject& m_road;
    BySide<c_ListCtrlEx*> m_lists{};
    bool m_hasChanged = false;
};

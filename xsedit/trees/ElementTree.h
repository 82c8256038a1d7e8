#pragma once

#include "platform/window/controls/ColumnTree.h"
#include "xsection/points/PointReference.h"

class c_RuMnPrElement;
class c_RuMnPrElemPoint;
class c_RuMnPrProfil;

// Elements, each with its points under it: green what is calculated, red what isn't.
class ElementTree : public ColumnTree {
public:
    ElementTree();

    // Unless this is on, conditional points and the crossings of two rays have no rows.
    bool showsAllKinds = false;

    // The profile knows the names. A null parent makes it a root.
    QTreeWidgetItem* AddElement(QTreeWidgetItem* parent, const c_RuMnPrProfil& profile, const c_RuMnPrElement& element);

    // Without a point for an element's row; of type 0 when there is neither.
    c_RuMnPrPointReference GetSelected() const { return itemData<c_RuMnPrPointReference>(selectedItem()); }

private:
    QTreeWidgetItem* AddRow(QTreeWidgetItem* parent, const std::string& text, const c_RuMnPrPointReference& shown,
                            bool isCalculated);
    void AddPoint(QTreeWidgetItem* parent, const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point,
                  const c_RuMnPrPointReference& reference);
};

#pragma once

#include "platform/window/dialogs/Dialog.h"
#include "xsection/points/PointReference.h"

class c_RuMnPrElement;
class c_RuMnPrProfil;
class ElementTree;
class QTreeWidgetItem;

// The evaluated elements of a profile and how their points are defined, to choose from.
class c_DlgPpSelectElement : public Dialog {
public:
    explicit c_DlgPpSelectElement(const c_RuMnPrProfil& profile);

    // After OK: the type of the selected element, or of the selected point's; and that point. Either may be
    // empty.
    c_RuMnPrElemTipIdArray chosenTypes;
    c_RuMnPrPointReferenceArray chosenPoints;
    // Both in one: without a point for an element, and of type 0 for nothing.
    c_RuMnPrPointReference GetChoice() const;

protected:
    // Leaves the tree empty.
    explicit c_DlgPpSelectElement(int layout);
    bool apply() override;

    ElementTree& m_tree;
};

// The areas alone.
class c_DlgPpEditPovrsine : public c_DlgPpSelectElement {
public:
    explicit c_DlgPpEditPovrsine(const c_RuMnPrProfil& profile);
};

// With every kind of point, and a button that deletes at once, after which the profile is calculated anew. It
// opens at the element, which may be null.
class c_DlgPpEditElements : public c_DlgPpSelectElement {
public:
    c_DlgPpEditElements(const c_RuMnPrProfil& profile, const c_RuMnPrElement* element);

private:
    void showEvent(QShowEvent* event) override;
    void DeleteSelected();
    void Fill(const c_RuMnPrElemTipId& opened);

    const c_RuMnPrProfil& m_profile;
    QTreeWidgetItem* m_openedRow = nullptr;
};

// Shows where a profile's elements come from: the characteristic profiles that it refers to, and its own
// templates.
class c_DlgPpEditPe : public Dialog {
public:
    explicit c_DlgPpEditPe(const c_RuMnPrProfil& profile);
};

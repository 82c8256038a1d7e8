/*
 * Shows the elements of a section in trees, to choose one, to delete one, or just to look at where
 * they come from. The choosing dialogs share one base, whose `apply` gathers the selected type and
 * point for the caller. The editing dialog also changes the section while it stays open: it stores
 * the change in the template, has the section recalculated and then fills its tree anew, because
 * the old elements are gone by then.
 */
#include "xsedit/trees/ElementDialogs.h"

#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/GoingElements.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/trees/ElementTree.h"
#include "xsedit/trees/TreeTexts.h"

#include <algorithm>

namespace {

enum Layout { SelectLayout = 204, OriginsLayout = 205, EditLayout = 2200 };

// `shown` is the profile that knows the names.
void AddTemplates(ElementTree& tree, QTreeWidgetItem* parent, const c_RuMnPrProfil& shown,
                  const c_RuMnPrProfil& profile) {
    for (int i = 0; i < profile.GetTmplCount(); ++i) {
        // The first template gets no row of its own; its elements hang directly on the parent. The
        // second one appears as "Template 1".
        QTreeWidgetItem* const holder = i == 0 ? parent : tree.addItem(parent, FormatText("Template %ld", i));
        for (const c_RuMnPrElement& element : profile.GetTmpl(i)->GetElements().Items())
            tree.AddElement(holder, shown, element);
    }
}

// Those of the last profile of the branch, which leads there from the shown one.
void AddReferenced(ElementTree& tree, QTreeWidgetItem* parent, std::vector<const c_RuMnPrProfil*> branch) {
    const c_RuMnPrProfil& profile = *branch.back();
    for (int i = 0; i < profile.GetReferencedProfilCount(); ++i) {
        const c_RuMnPrProfil* const referenced = profile.GetReferencedProfil(i);
        // A missing reference is skipped, but still counts in the numbers of the rows that follow.
        if (!referenced) continue;
        QTreeWidgetItem* const row =
            tree.addItem(parent, FormatText(LoadRuviString(TreeText::Characteristic), i));
        row->setExpanded(true);
        // Profiles may refer to each other in a circle. If A leads to B and B back to A, the
        // second A gets its row but nothing below it; without this the recursion wouldn't end.
        // Only the current branch counts, so a profile reached by two ways is shown twice.
        if (std::ranges::count(branch, referenced) > 0) continue;
        AddTemplates(tree, row, *branch.front(), *referenced);
        branch.push_back(referenced);
        AddReferenced(tree, row, branch);
        branch.pop_back();
    }
}

}  // namespace

c_DlgPpSelectElement::c_DlgPpSelectElement(int layout)
    : Dialog(layout), m_tree(place<ElementTree>("elements")) {}

c_DlgPpSelectElement::c_DlgPpSelectElement(const c_RuMnPrProfil& profile)
    : c_DlgPpSelectElement(SelectLayout) {
    for (const c_RuMnPrElement& element : profile.GetElements().Items())
        m_tree.AddElement(nullptr, profile, element);
}

c_RuMnPrPointReference c_DlgPpSelectElement::GetChoice() const {
    // A point says more than its type, so it goes first. With nothing chosen, the result has an
    // empty type and no point.
    if (!chosenPoints.empty()) return chosenPoints.front();
    return {chosenTypes.empty() ? c_RuMnPrElemTipId() : chosenTypes.front(), c_RuMnPrPointReference::NoPoint};
}

bool c_DlgPpSelectElement::apply() {
    const c_RuMnPrPointReference selected = m_tree.GetSelected();
    // The number 0 means that no type is selected. A selected point goes into both lists, its type
    // into the first.
    if (selected.elementType.number != 0) chosenTypes.push_back(selected.elementType);
    if (!selected.IsEmpty()) chosenPoints.push_back(selected);
    return true;
}

c_DlgPpEditPovrsine::c_DlgPpEditPovrsine(const c_RuMnPrProfil& profile) : c_DlgPpSelectElement(SelectLayout) {
    for (const c_RuMnPrElement& element : profile.GetElements().Items())
        if (element.GetKind() == ElementKind::Area) m_tree.AddElement(nullptr, profile, element);
}

c_DlgPpEditElements::c_DlgPpEditElements(const c_RuMnPrProfil& profile, const c_RuMnPrElement* element)
    : c_DlgPpSelectElement(EditLayout), m_profile(profile) {
    // Has to be set before `Fill`, which builds the rows.
    m_tree.showsAllKinds = true;
    Fill(element ? element->GetElemTipId() : c_RuMnPrElemTipId());
    onClick("choose", [this] { accept(); });
    onClick("delete", [this] { DeleteSelected(); });
}

// Only now has the tree the height that decides how far it can scroll.
void c_DlgPpEditElements::showEvent(QShowEvent* event) {
    c_DlgPpSelectElement::showEvent(event);
    if (m_openedRow) m_tree.scrollToItem(m_openedRow, QAbstractItemView::PositionAtTop);
}

void c_DlgPpEditElements::Fill(const c_RuMnPrElemTipId& opened) {
    // Clearing deletes the rows, so the remembered one has to be forgotten with them, or
    // `showEvent` could scroll to a row that no longer exists.
    m_tree.clear();
    m_openedRow = nullptr;
    for (const c_RuMnPrElement& element : m_profile.GetElements().Items()) {
        QTreeWidgetItem* const row = m_tree.AddElement(nullptr, m_profile, element);
        if (element.GetElemTipId() == opened) m_openedRow = row;
    }
    if (!m_openedRow) return;
    m_openedRow->setExpanded(true);
    m_tree.scrollToItem(m_openedRow, QAbstractItemView::PositionAtTop);
}

void c_DlgPpEditElements::DeleteSelected() {
    const c_RuMnPrPointReference selected = m_tree.GetSelected();
    c_RuMnPrElement* const element = m_profile.FindElement(selected.elementType);
    const bool isPoint = !selected.IsEmpty();
    if (!element) return;
    // To remove a point the element must be editable; to remove the whole element it must be
    // deletable.
    if (isPoint ? !CheckEditable(*element) : !CheckDeletable(m_profile, selected.elementType)) return;
    GoingElements going(m_profile);
    // Gathered before the question, so that the user reads the names of what goes.
    if (!isPoint) going.Add(m_profile, {selected.elementType});
    const MessageAnswer answer =
        RuviMessageBoxText(isPoint ? LoadRuviString(TreeText::DeletePoint)
                                   : FormatText(LoadRuviString(TreeText::DeleteElement), going.NameAll()),
                           MessageButtons::YesNoCancel);
    if (answer == MessageAnswer::Cancel) return;

    // No deletes as well, only not everywhere; Cancel alone leaves the section as it is.
    const bool everywhere = answer == MessageAnswer::Yes;
    // The point is taken from the evaluated element, which the next calculation makes anew. So it
    // has to be copied into the template before the section is redrawn, or the point would come
    // back.
    if (!isPoint)
        RemovePrElementOfType(m_profile, selected.elementType, everywhere);
    else if (RemoveElementPoint(*element, selected))
        CopyPrElementToTmpl(m_profile, selected.elementType, everywhere);
    // From here on `element` is stale; what follows uses the type id only.
    RedrawSection(m_profile);
    TellHowToRestore(m_profile, selected.elementType);
    // Opens the element again after a point was deleted. If the type is gone, no row is opened.
    Fill(selected.elementType);
}

c_DlgPpEditPe::c_DlgPpEditPe(const c_RuMnPrProfil& profile) : Dialog(OriginsLayout) {
    // The branch starts with the shown profile itself, which supplies the names and also stops a
    // reference that leads back to it.
    AddReferenced(place<ElementTree>("characteristic"), nullptr, {&profile});
    AddTemplates(place<ElementTree>("own"), nullptr, profile, profile);
}

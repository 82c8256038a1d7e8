/*
 * Builds the rows of a tree of profile elements, each row carrying the point reference that a
 * selection later hands back. AddElement makes the element's row and then sends its active points
 * through AddPoint, and both rely on AddRow for storing and colouring. showsAllKinds is read while
 * rows are being added, so it has to be set before AddElement.
 */
#include "xsedit/trees/ElementTree.h"

#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/profile/Profile.h"
#include "xsedit/trees/PointTexts.h"
#include "xsedit/trees/TreeTexts.h"

ElementTree::ElementTree() {
    setColumns({{LoadRuviString(TreeText::Title), 200}, {"", 100}, {"", 100}, {"", 100}, {"", 100}});
}

QTreeWidgetItem* ElementTree::AddElement(QTreeWidgetItem* parent, const c_RuMnPrProfil& profile,
                                         const c_RuMnPrElement& element) {
    std::string name;
    profile.GetElemTipName(element.GetElemTipId(), name);
    QTreeWidgetItem* const row = AddRow(
        parent, name, element.GetPointReference(c_RuMnPrPointReference::NoPoint), element.IsCalculated());
    // The comparison relies on the order of PointKind: RayIntersection and whatever follows it are
    // left out unless showsAllKinds is on.
    for (const auto& point : element.GetActivePointArray())
        if (showsAllKinds || point->GetKind() < PointKind::RayIntersection)
            AddPoint(row, profile, *point, element.GetPointReference(point->GetId()));
    return row;
}

QTreeWidgetItem* ElementTree::AddRow(QTreeWidgetItem* parent, const std::string& text,
                                     const c_RuMnPrPointReference& shown, bool isCalculated) {
    QTreeWidgetItem* const row = addItem(parent, text, shown);
    setColour(*row, isCalculated ? QColor(34, 139, 34) : QColor(Qt::red));
    return row;
}

void ElementTree::AddPoint(QTreeWidgetItem* parent, const c_RuMnPrProfil& profile,
                           const c_RuMnPrElemPoint& point, const c_RuMnPrPointReference& reference) {
    // The tab puts the number in the first column and leaves the other four to DescribePoint.
    AddRow(parent, FormatText("%ld\t%s", point.GetId(), DescribePoint(profile, point)), reference,
           point.IsCalculated());
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&point);
    if (!conditional) return;
    // No reference can name an alternative, so its row stands for the conditional point.
    int number = 0;
    for (const c_RuMnPrElemPointIf_Alternative& alternative : conditional->GetAlternatives()) {
        // Copies count from 0 and labels from 1: the first pass copies alternative 0, then
        // ++number shows it as 1.
        const auto tried = conditional->CopyAlternativePoint(number);
        AddRow(parent,
               FormatText(LoadRuviString(TreeText::Alternative), ++number,
                          DescribeConditions(profile, alternative.preConditions),
                          DescribePoint(profile, *tried)),
               reference, tried->IsCalculated());
    }
}

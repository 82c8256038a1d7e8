#pragma once

#include "alignment/route/Route.h"
#include "host/ui/TreeList.h"
#include "xsection/parameters/ParameterTree.h"

class c_RuRdRoadObject;

// The constants of a road's or a railway's cross sections: folders, their values, and the stretches with
// other values. The user edits them in place, and adds, moves and deletes stretches. It points into the
// object, and must be given another before that goes.
class c_TreeConsts : public c_TreeListEditColumns {
public:
    c_TreeConsts();

    // Null empties it. Everything is folded.
    void SetData(c_RuRdRoadObject* object);

    // Which folders are open, in the order in which they are seen; for a tree of the same shape.
    std::vector<bool> GetOpenFolders() const;
    void OpenFolders(const std::vector<bool>& open);

private:
    using Node = c_TreeListItemData;

    void InsertFolder(Node* parent, const c_RuMnDataValFolder& folder);
    Node* InsertSection(Node* parent, const c_RuMnDataValOdsek& stretch);
    void InsertValues(Node* parent, const c_RuMnDataValArray& values);
    bool IsShown(ParameterFolder folder, const Node* parent) const;
    bool IsRailway() const;

    void ShowMenu(const QPoint& place);
    void NewStretch();
    void EditStretch();
    void DeleteStretch();

    Changing<c_RuMnDataValFolder> Change();
    void LetDrawingFollow();
    // After a value of the whole road has changed: a stretch has a copy of each, also of those that nobody
    // has typed there.
    void TellWhatStretchesKeep(const Node& value) const;
    // Of a stretch that no cross section shows.
    void TellIfUnseen(const Node& node) const;

    // In the first column.
    std::string NameOf(const Node& node) const;
    void SetRowTexts(Node& node) override;
    CellEdit GetCellEditKind(const Node& node, int column) const override;
    bool OnCellEdited(Node& node, int column, const std::string& text, int entry) override;
    void OnCellButton(Node& node, int column) override;
    void FillCellCombo(const Node& node, int column, c_QelInPlaceComboBox& combo) override;
    void SetupCellButton(const Node& node, int column, c_QelInPlaceButton& button) override;

    c_RuRdRoadObject* m_object = nullptr;
};

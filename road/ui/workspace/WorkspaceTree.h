#pragma once

#include "model/objects/ObjectId.h"
#include "platform/window/controls/ColumnTree.h"

#include <optional>

class PaletteActions;
class c_RuMnDesignObject;
class c_RuMnDesignProject;
class c_RuMnFolderOfObjects;

// The items below a design object, in their order. Only a road has the last two.
enum class ObjectCategory { Plan, Profile, Sections, Traffic, ResultantSlopes };

// The current workspace as a tree of projects, folders and design objects. Items know what they show by its
// id, so that one whose object is gone finds nothing. Scripts call it "workspace".
class c_DlgMnTreeWorkspace : public ColumnTree {
public:
    c_DlgMnTreeWorkspace();

    // Lets the user rename items in place, and drag a design object into another folder of its project, which
    // `actions` carries out.
    void AllowEditing(PaletteActions& actions);

    // Shows the workspace anew, with the root and the projects open. Nothing is selected, and nobody hears of
    // that.
    void FillWorkspace();
    // These append an item with all that is below it.
    QTreeWidgetItem* AddProjectItem(const c_RuMnDesignProject& project);
    QTreeWidgetItem* AddFolderItem(const c_RuMnFolderOfObjects& folder, QTreeWidgetItem* parent);
    QTreeWidgetItem* AddObjectItem(const c_RuMnDesignObject& object, QTreeWidgetItem* parent);
    // Selects the item, opens it and brings it into view.
    void Select(QTreeWidgetItem* item);
    // Nothing is selected afterwards.
    void RemoveSelectedItem();
    // Into another folder of its project, where it is selected. Nothing for objects that are gone by now.
    void MoveObject(c_RuMnBaseObjectId id, c_RuMnBaseObjectId folderId);

    // Null when something else is selected. A category counts as its design object.
    c_RuMnDesignObject* GetSelectedObject() const;
    c_RuMnDesignProject* GetSelectedProject() const;
    c_RuMnFolderOfObjects* GetSelectedFolder() const;
    std::optional<ObjectCategory> GetSelectedCategory() const;
    bool IsRootSelected() const;

protected:
    void keyPressEvent(QKeyEvent* event) override;
    QStringList mimeTypes() const override;
    QMimeData* mimeData(const QList<QTreeWidgetItem*>& items) const override;
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    struct Shown {
        c_RuMnBaseObjectId id{};  // none for the root
        std::optional<ObjectCategory> category{};
    };

    QTreeWidgetItem* AddItem(QTreeWidgetItem* parent, const std::string& text, const char* picture,
                             Shown shown, Qt::ItemFlags abilities = {});
    void AddContents(const c_RuMnFolderOfObjects& folder, QTreeWidgetItem* parent);
    template <typename T>
    static T* ObjectOf(const QTreeWidgetItem* item);
    QTreeWidgetItem* FindItem(c_RuMnBaseObjectId id) const;
    template <typename T>
    void Rename(QTreeWidgetItem& item);

    PaletteActions* m_actions = nullptr;
};

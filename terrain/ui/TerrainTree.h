#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <QTreeWidget>

class c_trPovrsina;

// What an item of the terrain tree stands for.
enum class ZeminItemKind {
    None = 0,
    Database = 1,
    Povrsina = 2,    // a surface of the database
    SkupTock = 3,    // a point group of one
    SkupNizov = 4,   // a string group of one
    BreakLines = 6,  // all 3D break lines
    TrPovrsina = 7,  // a surface of the surface list
};

// The open terrain project as a tree. Items know their records by id, so that one whose record is gone finds
// nothing.
class c_DlgTreeZemin : public QTreeWidget {
    Q_OBJECT

public:
    explicit c_DlgTreeZemin(QWidget* parent = nullptr);

    // Shows the project as it is now. What was selected stays selected while it exists, and with keepExpanded
    // open surfaces stay open.
    void Rebuild(const c_RuTrDatabase& database, bool keepExpanded);

    // New items at the end of their parent; without one that is the root.
    QTreeWidgetItem* AddPovrsinaItem(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                                     QTreeWidgetItem* parent, bool expanded);
    QTreeWidgetItem* AddTrPovrsinaItem(const c_trPovrsina& surface, QTreeWidgetItem* parent, bool expanded);

    // The selected item when it is of that kind, else null.
    QTreeWidgetItem* GetSelectedItemOfKind(ZeminItemKind kind) const;
    // What the selected item stands for; null when that is something else. The surface of the database is
    // also that of a selected group.
    c_RuTrPovrsina* GetSelectedPovrsina() const;
    const c_RuTrSkupTock* GetSelectedSkupTock() const;
    const c_RuTrSkupNizov* GetSelectedSkupNizov() const;
    c_trPovrsina* GetSelectedTrPovrsina() const;

    // Names the selected surface anew, after it was changed.
    void RefreshPovrsinaItem();
    void RemoveSelectedItem() { delete currentItem(); }

signals:
    // At the place on the screen where the selected item's menu is to open.
    void menuWanted(const QPoint& place);

protected:
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    QTreeWidgetItem* AddItem(ZeminItemKind kind, int id, const std::string& text, QTreeWidgetItem* parent);
    void AddSkupTockItem(const c_RuTrSkupTock& group, QTreeWidgetItem* parent);
    void AddSkupNizovItem(const c_RuTrSkupNizov& group, QTreeWidgetItem* parent);
    int SelectedId(ZeminItemKind kind) const;
};

#pragma once

#include "platform/window/dialogs/Dialog.h"

class c_RuTrPovrsina;
class c_trPovrsina;
class QComboBox;
class QLineEdit;
class QRadioButton;

// Makes a terrain surface, or changes the name and kind of one.
class c_DlgSurface : public Dialog {
public:
    explicit c_DlgSurface(QWidget* parent = nullptr);
    explicit c_DlgSurface(c_RuTrPovrsina* surface, QWidget* parent = nullptr);
    explicit c_DlgSurface(c_trPovrsina* surface, QWidget* parent = nullptr);

    // The surface that was changed, or after OK the one that was made: it stands already in the terrain
    // database or in the surface list. The other one is null.
    c_RuTrPovrsina* povrsina = nullptr;
    c_trPovrsina* trPovrsina = nullptr;

    void accept() override;

private:
    void ShowKind(QRadioButton* kind);
    void FillCivilSurfaces();
    void UpdateCivilList();
    // False, with a message, while the surface needs a name and has none.
    bool HasName() const;
    bool TakeKind(c_RuTrPovrsina& surface, const std::string& civilName) const;
    bool MakeSurface(const std::string& name, const std::string& civilName);

    // All null when the language library lacks the dialog.
    QRadioButton* m_database = nullptr;
    QRadioButton* m_civil = nullptr;
    QRadioButton* m_tin = nullptr;  // null also where the layout leaves it out
    QLineEdit* m_name = nullptr;
    QComboBox* m_civilSurface = nullptr;
};

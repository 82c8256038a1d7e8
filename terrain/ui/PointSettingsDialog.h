#pragma once

#include "platform/window/dialogs/Dialog.h"

struct c_RuTrTockaNastavitve;
class QLineEdit;

// How the points of a surface are drawn: their block, layer, colour and attributes.
class c_DlgNastavitveZemin : public Dialog {
public:
    // The settings are changed on OK.
    explicit c_DlgNastavitveZemin(c_RuTrTockaNastavitve* settings, QWidget* parent = nullptr);

    void accept() override;

private:
    // Each text of the settings with its field.
    struct Field {
        std::string c_RuTrTockaNastavitve::*text;
        const char* control;
    };
    static const Field Fields[];

    QLineEdit* field(const char* name) const;
    void ChooseBlockFile();
    void ChooseColour();

    c_RuTrTockaNastavitve* m_settings;
};

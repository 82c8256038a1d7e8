#pragma once

#include <QWidget>

class c_RuMnDesignObject;

// Shows the cross-section constants of one design object, and lets go of an object that is destroyed.
class c_PrecniKonstantePalette : public QWidget {
public:
    c_PrecniKonstantePalette();

    // Null shows none. False, and nothing changes, when the object is shown already and isn't forced.
    bool SetDesignObject(c_RuMnDesignObject* object, bool force);
    // Reads the constants again.
    void Refresh();
};

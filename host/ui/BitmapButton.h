#pragma once

#include "platform/window/dialogs/Dialog.h"

#include <QToolButton>

// A tool button with a picture of the current language library.
class c_vCAdUiBitmapButton : public QToolButton {
public:
    using QToolButton::QToolButton;

    // Puts the button at its place in its parent. False when the library lacks the picture.
    bool Create(const char* bitmapName, const QRect& rectangle) {
        const QPixmap picture = LoadBitmap(bitmapName);
        setIcon(picture);
        setIconSize(picture.deviceIndependentSize().toSize());
        setAutoRaise(true);
        setGeometry(rectangle);
        return !picture.isNull();
    }
};

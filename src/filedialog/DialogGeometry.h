#pragma once

#include "platform/Export.h"

#include <QRect>

// The position and size of the file dialog, without its shadow. They are stored for the next dialog.
struct CORVANE_TEST_EXPORT DialogGeometry
{
    // Returns the stored values, adjusted to the present screens. At first, the dialog is in the middle of
    // the primary screen.
    static DialogGeometry load();
    // Stores the values. If the width or height is still the one in `opened`, with which the dialog opened,
    // leaves the stored one unchanged, because larger text can have enlarged the dialog.
    void save(const QSize& opened = {}) const;
    static QSize minimumSize();

    QRect window;
    // The window's rectangle while it isn't maximised.
    QRect restore;
    bool isMaximized = false;
};

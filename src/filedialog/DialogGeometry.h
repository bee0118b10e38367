#pragma once

#include "platform/Export.h"

#include <QRect>

// Position and size of the file dialog, which are stored for the next one. Without the window's shadow.
struct CORVANE_TEST_EXPORT DialogGeometry
{
    // Returns the stored values, adjusted to the present screens. At first, the dialog is in the middle of
    // the primary screen.
    static DialogGeometry load();
    void save() const;
    static QSize minimumSize();

    QRect window;
    // The window's rectangle while it isn't maximised.
    QRect restore;
    bool isMaximized = false;
};

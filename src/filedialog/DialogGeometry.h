#pragma once

#include "platform/Export.h"

#include <QRect>

// Where the dialog was and how large, from one run to the next. The rectangles are those of what people see
// of the window.
struct CORVANE_TEST_EXPORT DialogGeometry
{
    // As it was last, on a screen that is there now; at first in the middle of the primary one.
    static DialogGeometry load();
    void save() const;
    static QSize minimumSize();

    QRect window;
    // That of the window while it isn't maximised.
    QRect restore;
    bool isMaximized = false;
};

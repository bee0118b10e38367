#pragma once

#include "platform/Export.h"

#include <QPixmap>

class QWidget;

// Why something else stands in the place of a web page.
enum class PageFailure {
    Network,      // it didn't come
    PageEnded,    // the process that drew it has
    Engine,       // there is no browser
    Administrator // whom the engine doesn't serve
};

// What became of a browser that isn't there.
CORVANE_EXPORT PageFailure engineFailure();
QString pageFailureText(PageFailure failure);
QPixmap pageFailurePicture(PageFailure failure);

// To be called as the page shows: its button gets the keyboard if the web page had it.
void takeFocusOfPage(const QWidget* standIn, QWidget* button);

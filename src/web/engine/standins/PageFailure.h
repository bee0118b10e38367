#pragma once

#include "platform/Export.h"

#include <QIcon>

class NuvoIconWidget;
class QWidget;

// The reason why a web page is replaced by a notice.
enum class PageFailure {
    Network,       // the page couldn't be loaded
    PageEnded,     // the page's process has ended
    Engine,        // no browser could be created
    Administrator, // the engine doesn't run for the administrator (root)
    Server         // the server has reported an error
};

// Returns why no browser could be created: Administrator or Engine.
CORVANE_EXPORT PageFailure engineFailure();
QString pageFailureText(PageFailure failure);
// Returns a widget for pageFailureIcon(), which follows the skin.
NuvoIconWidget* createPageFailurePicture();
QIcon pageFailureIcon(PageFailure failure);

// Gives `button` the keyboard focus if the web page had it. Call when the notice is shown.
void takeFocusOfPage(const QWidget* standIn, QWidget* button);

#pragma once

#include "platform/Export.h"

#include <QPoint>
#include <QString>

#include <optional>

class KBrowserDialog;

namespace corvane {

// The settings of a dialog that shows a page. Lengths are in design pixels.
struct BrowserDialogWish
{
    QString url;
    QString title;
    int width = 400;
    int height = 200;
    bool isModal = true;
    bool hasCaption = true;
    int resizeEdge = 2;
    QString errorUrl; // if empty, the suite's own error page is used
    int loadingTimeout = 0;
    bool isChildWindow = false;
    bool usesCookie = false;
    bool isRaised = false;
    std::optional<QPoint> position; // in screen pixels
    bool hasMinimizeButton = false;
    bool hasMaximizeButton = false;
    double opacity = 1;
    bool isSingleWindow = false; // has no parent, even if it is modal or a child window
    bool isDragEnabled = false;
};

// Opens a dialog for the page of the browser with this ID, or for the program itself if browserId is -1.
// Returns null if the page may not open the URL.
CORVANE_TEST_EXPORT KBrowserDialog* showBrowserDialog(const BrowserDialogWish& wish, int browserId);

// Opens a dialog for the program itself, in the default size.
CORVANE_EXPORT void CreateDialogBrowser(const QString& url, const char16_t* applicationName);

} // namespace corvane

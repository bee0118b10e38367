#pragma once

#include "platform/Export.h"

#include <QPoint>
#include <QString>

#include <optional>

class KBrowserDialog;

namespace corvane {

// A page that is to have a dialog of its own. Lengths are those of the design.
struct BrowserDialogWish
{
    QString url;
    QString title;
    int width = 400;
    int height = 200;
    bool isModal = true;
    bool hasCaption = true;
    int resizeEdge = 2;
    QString errorUrl; // empty: the suite's own page says that it didn't come
    int loadingTimeout = 0;
    bool isChildWindow = false;
    bool usesCookie = false;
    bool isRaised = false;
    std::optional<QPoint> position; // in pixels of the screen
    bool hasMinimizeButton = false;
    bool hasMaximizeButton = false;
    double opacity = 1;
    bool isSingleWindow = false; // has no parent, whatever else is said
    bool isDragEnabled = false;
};

// Opens the dialog for the page of that browser, or for the program itself with -1. Null when that page may
// not open the address.
CORVANE_TEST_EXPORT KBrowserDialog* showBrowserDialog(const BrowserDialogWish& wish, int browserId);

// The same for native code, in the usual size.
CORVANE_EXPORT void CreateDialogBrowser(const QString& url, const char16_t* applicationName);

} // namespace corvane

#pragma once

#include <QStringList>

// Returns the address of the page that a launcher should show, which follows "plugin://pageBrowser?" in its
// arguments. Returns an empty string if there is none.
QString browserPage(const QStringList& arguments);

// Shows the page in a window and returns when the window is closed.
int showBrowserPage(const QString& url);

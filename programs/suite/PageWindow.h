#pragma once

#include <QStringList>

// Returns the address of the page that the command line requests with "plugin://pageBrowser?", or an empty
// string if there is none.
QString browserPage(const QStringList& arguments);

// Shows the page and returns when its window was closed.
int showBrowserPage(const QString& url);

#pragma once

#include <QStringList>

// The address of the page that a launcher is to show, behind "plugin://pageBrowser?"; empty when it names
// none.
QString browserPage(const QStringList& arguments);

// Until its window is closed.
int showBrowserPage(const QString& url);

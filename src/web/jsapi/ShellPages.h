#pragma once

#include <QStringList>

// Opens pages of the suite's shell with the launcher. A string from a page can't add further arguments to the
// launcher's command line.
namespace corvane {

// Opens the page "plugin://<page>?<query>". Returns false if the launcher isn't installed.
bool openShellPage(const QString& page, const QString& query);

// Returns the values as ";a=1;b=2", as some pages of the shell need them. Leaves out values that are empty or
// aren't strings.
QString joinCommandParams(const QVariantMap& values);

} // namespace corvane

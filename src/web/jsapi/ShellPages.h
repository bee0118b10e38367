#pragma once

#include <QStringList>

// Opens pages of the suite's shell with the launcher. Each argument is passed as one, so that no string
// from a page becomes a further argument.
namespace corvane {

// Opens the page "plugin://<page>?<query>". Returns false if the launcher isn't installed.
bool openShellPage(const QString& page, const QString& query);

// Returns the values as ";a=1;b=2", as some pages of the shell need them. Leaves out values that are empty or
// aren't strings.
QString joinCommandParams(const QVariantMap& values);

} // namespace corvane

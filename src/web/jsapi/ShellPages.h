#pragma once

#include <QStringList>

// The suite's launcher opens pages of its shell and documents from a command line. Each argument goes as one,
// so that no text of a page becomes a further one.
namespace corvane {

// "plugin://<page>?<query>". False when the launcher isn't installed.
bool openShellPage(const QString& page, const QString& query);

// "a=1;b=2", as some of the pages take it; values that aren't texts are left out.
QString joinCommandParams(const QVariantMap& values);

} // namespace corvane

#pragma once

#include "platform/krt/dirs.h"

#include <QProcess>

// Starts another program of the suite with product values of its own. Its windows are visible only if isShown
// is set.
inline void startSuiteProgram(QProcess& process, const QString& name, const QStringList& arguments,
                              const QByteArray& productValues, bool isShown = false)
{
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    if (!isShown)
        environment.insert("QT_QPA_PLATFORM", "offscreen");
    environment.insert("CORVANE_PRODUCT_VALUES", QString::fromUtf8(productValues));
    process.setProcessEnvironment(environment);
    process.start(krt::dirs::app() + '/' + name, arguments);
}

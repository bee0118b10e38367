#pragma once

#include "platform/Export.h"

#include <QStringList>

namespace corvane {

// What the suite's background program is asked to do.
class CORVANE_EXPORT KLauncherRunParam
{
public:
    enum Kind : qint32 { CheckService = 0, InstallService = 1, Run = 2, Plain = 3 };

    KLauncherRunParam() = default;
    KLauncherRunParam(const QString& command, const QStringList& arguments);
    explicit KLauncherRunParam(const QStringList& arguments);

    // As the program takes it.
    QStringList toArguments() const;
    // One line that splits into these again; an argument that is wholly in quotes is the text between them.
    QString toCommandLine() const;

    qint32 kind = Run;
    bool isAdministrator = false;
    bool isRepeated = false;
    bool isHidden = true; // not used, like those below
    QString command;
    QStringList arguments;
    QString folder;
    QString tag;
    qint32 timeout = -1;
};

class CORVANE_EXPORT KCloudLauncherHelper
{
public:
    // Through the cloud service. False when the background program isn't installed; nobody waits for what
    // comes of it.
    static bool run(const KLauncherRunParam& parameters);
};

} // namespace corvane

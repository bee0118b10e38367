#pragma once

#include "platform/Export.h"

#include <QStringList>

namespace corvane {

// The parameters of a request to the suite's background program.
class CORVANE_EXPORT KLauncherRunParam
{
public:
    enum Kind : qint32 { CheckService = 0, InstallService = 1, Run = 2, Plain = 3 };

    KLauncherRunParam() = default;
    KLauncherRunParam(const QString& command, const QStringList& arguments);
    explicit KLauncherRunParam(const QStringList& arguments);

    // Returns the parameters in the form that the program expects.
    QStringList toArguments() const;
    // Returns the arguments as one line that can be split into them again. An argument that is already in
    // quotes isn't quoted again.
    QString toCommandLine() const;

    qint32 kind = Run;
    bool isAdministrator = false;
    bool isRepeated = false;
    bool isHidden = true; // not used, like the members below
    QString command;
    QStringList arguments;
    QString folder;
    QString tag;
    qint32 timeout = -1;
};

// Starts the suite's background program.
class CORVANE_EXPORT KCloudLauncherHelper
{
public:
    // Starts the program through the cloud service, without waiting for the result. Returns false if the
    // program isn't installed.
    static bool run(const KLauncherRunParam& parameters);
};

} // namespace corvane

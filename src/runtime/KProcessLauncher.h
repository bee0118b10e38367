#pragma once

#include "platform/KernelEvent.h"

#include <QObject>
#include <QRunnable>
#include <QString>

// Starts a program so that it outlives this one, in a thread pool, which deletes the launcher afterwards. The
// program runs in the application's folder.
class CORVANE_EXPORT KProcessLauncher : public QObject, public QRunnable
{
    Q_OBJECT

public:
    static constexpr platform::KernelHandle NoHandle = -1;

    // The program may stand in double quotes. An argument line without blanks is one argument as it stands.
    // Without handle, the signal brings none.
    KProcessLauncher(const QString& arguments, const QString& program, bool withoutHandle);

    void run() override;

Q_SIGNALS:
    // The handle is signalled when the program has ended. Who receives it closes it.
    void finishLaunchingProcess(bool success, int process);

private:
    const QString m_arguments;
    const QString m_program;
    const bool m_withoutHandle;
};

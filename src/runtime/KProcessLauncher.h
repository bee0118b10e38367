#pragma once

#include "platform/KernelEvent.h"

#include <QObject>
#include <QRunnable>
#include <QString>

// Starts a program that isn't ended with this process. It runs in the application's folder. Run the launcher
// in a thread pool, which deletes it afterwards.
class CORVANE_EXPORT KProcessLauncher : public QObject, public QRunnable
{
    Q_OBJECT

public:
    static constexpr platform::KernelHandle NoHandle = -1;

    // `program` can be in double quotes. If `arguments` contains no spaces, it is passed unchanged as one
    // argument. If withoutHandle is true, the signal contains no handle.
    KProcessLauncher(const QString& arguments, const QString& program, bool withoutHandle);

    void run() override;

Q_SIGNALS:
    // Emitted when the program was started. `process` is a handle that is signalled when the program has
    // ended. The receiver must close it.
    void finishLaunchingProcess(bool success, int process);

private:
    const QString m_arguments;
    const QString m_program;
    const bool m_withoutHandle;
};

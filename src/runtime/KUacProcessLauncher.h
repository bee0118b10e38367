#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QRunnable>
#include <QString>

// Has the desktop open or start a file that is there and safe, in a thread pool, which deletes the launcher
// afterwards.
class CORVANE_EXPORT KUacProcessLauncher : public QObject, public QRunnable
{
    Q_OBJECT

public:
    // The verb "runas" asks the user for administrator rights.
    KUacProcessLauncher(const QString& file, const QString& verb, const QString& parameters);

    void run() override;

    QString getFile() const { return m_file; }
    QString getVerb() const { return m_verb; }
    QString getParameters() const { return m_parameters; }

Q_SIGNALS:
    void finishRunProcess(const QString& file, const QString& verb, const QString& parameters, bool success,
                          const QString& message);

private:
    void runSuccess(const QString& message);
    void runFailed(const QString& message);

    const QString m_file;
    const QString m_verb;
    const QString m_parameters;
};

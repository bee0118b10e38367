#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QRunnable>
#include <QString>

// Lets the desktop open or start a file, if the file exists and is safe. Run the launcher in a thread pool,
// which deletes it afterwards.
class CORVANE_EXPORT KUacProcessLauncher : public QObject, public QRunnable
{
    Q_OBJECT

public:
    // With the verb "runas", the user is asked for administrator rights.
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

#pragma once

#include "runtime/threads/KAsyncTask.h"

#include <QHash>
#include <QString>

namespace http {
struct Request;
}

// Reports that a program has started: with a usage event and, if the program is the shell, with a short
// record for the statistics server.
class KAppLifeInfoSender : public corvane::KAsyncTask
{
    Q_OBJECT
public:
    using Values = QHash<QString, QString>;

    explicit KAppLifeInfoSender(const QString& applicationName);

    // Counts this start. Call before the task runs, on the reporting thread.
    void doInit();
    void addValues(const Values& values);
    Values startValues() const;
    // Returns the values for the report that the program ends.
    Values endValues() const;
    static qint64 uptimeSeconds();

    void doRun() override;

    // Returns the record. `attempt` is included unless it is 0.
    QByteArray buildRecord(int attempt, bool hasModuleWindowCount) const;

private:
    Values commonValues() const;
    // Returns a request without an address if nothing is to be sent.
    http::Request requestOf(int attempt) const;

    const QString m_applicationName;
    Values m_values;
};

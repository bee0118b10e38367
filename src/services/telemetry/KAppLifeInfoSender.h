#pragma once

#include "runtime/threads/KAsyncTask.h"

#include <QHash>
#include <QNetworkRequest>
#include <QString>

// Reports that a program has started: an event for the data collection and, from the shell, a short record
// that goes straight to the statistics server.
class KAppLifeInfoSender : public corvane::KAsyncTask
{
    Q_OBJECT
public:
    using Values = QHash<QString, QString>;

    explicit KAppLifeInfoSender(const QString& applicationName);

    // Counts this start. Before the task runs, on the thread that reports.
    void doInit();
    void addValues(const Values& values);
    Values startValues() const;
    // What the end is reported with.
    Values endValues() const;
    static qint64 uptimeSeconds();

    void doRun() override;

    // Attempt 0 tells none.
    QByteArray buildRecord(int attempt, bool hasModuleWindowCount) const;

private:
    Values commonValues() const;
    // Returns a request without an address if nothing is to be sent.
    QNetworkRequest requestOf(int attempt) const;

    const QString m_applicationName;
    Values m_values;
};

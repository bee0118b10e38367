#pragma once

#include <QHash>
#include <QString>

// Reports how long an add-on takes to provide a project's data. Not thread-safe; guarded by its owner's lock.
class KTesselInitPerf
{
public:
    void start();
    void setSdkType(const QString& type) { m_sdkType = type; }
    // Stores the current time for the project. Later calls do nothing.
    void markDataAvailable(qint64 projectId);
    void reportInit(qint64 projectId) const;

private:
    qint64 m_start = 0; // in milliseconds since 1970, or 0 before start()
    QString m_sdkType;
    QHash<qint64, qint64> m_elapsed;
};

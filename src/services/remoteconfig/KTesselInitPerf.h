#pragma once

#include <QHash>
#include <QString>

// Reports how long an add-on takes until a project's data is there. Its owner's lock guards it.
class KTesselInitPerf
{
public:
    void start();
    void setSdkType(const QString& type) { m_sdkType = type; }
    // The first time counts.
    void markDataAvailable(qint64 projectId);
    void reportInit(qint64 projectId) const;

private:
    qint64 m_start = 0; // milliseconds since 1970; 0: not started
    QString m_sdkType;
    QHash<qint64, qint64> m_elapsed;
};

#pragma once

#include "runtime/threads/KAsyncTask.h"
#include "services/domains/appconfig/CacheDataStruct.h"

// Reads the cached copy of a configuration in the background and checks whether it is still valid.
class CORVANE_EXPORT KGetCacheTask : public corvane::KAsyncTask
{
    Q_OBJECT

public:
    KGetCacheTask(const QString& cacheFilePath, int validityMinutes);

    void doRun() override;
    void onRunComplete() override;

Q_SIGNALS:
    void getCacheFinished(const QByteArray& data, CacheDataStatus status);

protected:
    // Reads the file. Subclasses can use another format. Returns false if the file can't be opened or doesn't
    // belong to this configuration.
    virtual bool getCacheData(CacheDataStruct& cache);

    const QString m_cacheFilePath;

private:
    CacheDataStatus read();

    const int m_validityMinutes;
    CacheDataStatus m_status = CacheDataStatus::NotRead;
    QByteArray m_data;
};

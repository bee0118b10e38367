#pragma once

#include "runtime/threads/KAsyncTask.h"
#include "services/domains/CacheDataStruct.h"

// Reads the kept copy of a configuration in the background and says whether it is still good.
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
    // Reads the file, in whatever form it has. False when that can't be opened or isn't this configuration's.
    virtual bool getCacheData(CacheDataStruct& cache);

    const QString m_cacheFilePath;

private:
    CacheDataStatus read();

    const int m_validityMinutes;
    CacheDataStatus m_status = CacheDataStatus::NotRead;
    QByteArray m_data;
};

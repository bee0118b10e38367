#pragma once

#include "runtime/threads/KAsyncTask.h"
#include "services/domains/CacheDataStruct.h"

// Keeps a copy of a configuration in the background.
class CORVANE_EXPORT KUpdateCacheTask : public corvane::KAsyncTask
{
    Q_OBJECT

public:
    // The flag is for tasks that derive from this one.
    KUpdateCacheTask(const QString& cacheFilePath, const QByteArray& data, bool flag);

    void doRun() override;
    void onRunComplete() override;

Q_SIGNALS:
    void updateCacheFinished(bool ok);

protected:
    // Writes the file, in whatever form it has. False when it isn't there as a whole.
    virtual bool writeCacheData(const CacheDataStruct& cache);

    const QString m_cacheFilePath;
    const bool m_flag;

private:
    const QByteArray m_data;
    bool m_isWritten = false;
};

#pragma once

#include "runtime/threads/KAsyncTask.h"
#include "services/domains/appconfig/CacheDataStruct.h"

// Writes the cached copy of a configuration in the background.
class CORVANE_EXPORT KUpdateCacheTask : public corvane::KAsyncTask
{
    Q_OBJECT

public:
    // `flag` is available to subclasses and isn't used here.
    KUpdateCacheTask(const QString& cacheFilePath, const QByteArray& data, bool flag);

    void doRun() override;
    void onRunComplete() override;

Q_SIGNALS:
    void updateCacheFinished(bool ok);

protected:
    // Writes the file. Subclasses can use another format. Returns false if the file couldn't be written
    // completely.
    virtual bool writeCacheData(const CacheDataStruct& cache);

    const QString m_cacheFilePath;
    const bool m_flag;

private:
    const QByteArray m_data;
    bool m_isWritten = false;
};

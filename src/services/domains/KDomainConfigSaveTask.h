#pragma once

#include "runtime/threads/KAsyncTask.h"

// Writes a configuration to its cache file in the background, and shares its time and digest with the suite's
// other programs.
class KDomainConfigSaveTask : public corvane::KAsyncTask
{
    Q_OBJECT

public:
    KDomainConfigSaveTask(const QString& lastUpdateKey, const QString& filePath, const QByteArray& data,
                          bool isEncrypted);

    void doRun() override;

Q_SIGNALS:
    void sig_configWriteSucceed();
    void sig_configCreateFailed(const QString& path);
    void sig_configWriteFailed(qint64 expectedSize, qint64 writtenSize, const QString& error);

private:
    const QString m_lastUpdateKey;
    const QString m_filePath;
    const QByteArray m_data;
    const bool m_isEncrypted;
};

#include "services/domains/KDomainConfigSaveTask.h"

#include "platform/WholeFile.h"
#include "platform/krt/kcc.h"
#include "platform/krt/settings.h"
#include "runtime/ciphers/ConfigurationCipher.h"
#include "services/domains/DomainSource.h"

#include <QCryptographicHash>
#include <QDateTime>

KDomainConfigSaveTask::KDomainConfigSaveTask(const QString& lastUpdateKey, const QString& filePath,
                                             const QByteArray& data, bool isEncrypted)
    : m_lastUpdateKey(lastUpdateKey)
    , m_filePath(filePath)
    , m_data(data)
    , m_isEncrypted(isEncrypted)
{}

void KDomainConfigSaveTask::doRun()
{
    const QByteArray text =
        m_isEncrypted ? QByteArray::fromStdString(encryptConfigData(m_data.toStdString())) : m_data;
    if (m_filePath.isEmpty() || text.isEmpty())
        return;
    const platform::WholeFileLock lock(m_filePath);
    if (!lock.isHeld()) {
        Q_EMIT sig_configCreateFailed(m_filePath);
        return;
    }
    QString error;
    if (!platform::writeWholeFile(m_filePath, text, &error)) {
        Q_EMIT sig_configWriteFailed(text.size(), 0, error);
        return;
    }
    if (!m_lastUpdateKey.isEmpty())
        krt::KCommonSettings().setValue("DomainMgr/" + m_lastUpdateKey, QDateTime::currentMSecsSinceEpoch());
    krt::kcc::flushWrite(cacheSignKey(m_filePath),
                         QString(QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex().toUpper()));
    Q_EMIT sig_configWriteSucceed();
}

#include "moc_KDomainConfigSaveTask.cpp"

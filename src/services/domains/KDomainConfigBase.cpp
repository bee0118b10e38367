#include "services/domains/KDomainConfigBase.h"

#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"

#include <QFile>
#include <QFileInfo>

namespace {

QString boolText(bool value)
{
    return value ? "true" : "false";
}

} // namespace

KDomainService KDomainConfigBase::getDomainService(const QString& service, const QString& zoneGroup) const
{
    {
        const std::lock_guard lock(m_mutex);
        const auto found = m_services.constFind(service);
        if (found != m_services.constEnd() && found->zones.contains(zoneGroup))
            return *found;
    }
    return m_nextConfig ? m_nextConfig->getDomainService(service, zoneGroup) : KDomainService();
}

void KDomainConfigBase::clearDomainConfig()
{
    bool isEmpty = true;
    {
        const std::lock_guard lock(m_mutex);
        isEmpty = m_services.isEmpty();
    }
    if (!isEmpty)
        setDomainConfig({});
}

bool KDomainConfigBase::hasHost(const QString& scheme, const QString& host) const
{
    const std::lock_guard lock(m_mutex);
    return std::any_of(m_services.begin(), m_services.end(),
                       [&](const KDomainService& service) { return isServedAt(service, scheme, host); });
}

DomainServices KDomainConfigBase::services() const
{
    const std::lock_guard lock(m_mutex);
    return m_services;
}

KDomainOrigin KDomainConfigBase::origin() const
{
    const std::lock_guard lock(m_mutex);
    return m_origin;
}

void KDomainConfigBase::setNextConfig(KDomainConfigBase* next)
{
    if (next != this)
        m_nextConfig = next;
}

bool KDomainConfigBase::needVerifySignature() const
{
    return krt::kcmc::support("DomainCfgVerifySignature");
}

void KDomainConfigBase::setDomainConfig(const DomainServices& services, const KDomainOrigin& origin)
{
    {
        const std::lock_guard lock(m_mutex);
        m_services = services;
        m_origin = origin;
    }
    Q_EMIT sig_configUpdated();
}

bool KDomainConfigBase::updateConfigData(const QByteArray& data, bool isEncrypted, bool isVerified,
                                         const KDomainOrigin& origin)
{
    DomainServices services;
    if (!parseDomainConfig(data, isEncrypted, isVerified, signInfo(), keepEmptyScheme(), services)) {
        Q_EMIT sig_configContentsInvalid(data);
        return false;
    }
    setDomainConfig(services, origin);
    return true;
}

bool KDomainConfigBase::updateDomainConfig(const QString& path, bool isEncrypted)
{
    constexpr char function[] = "KDomainConfigBase::updateDomainConfig";
    const QString details = QString("cfgFilePath=%1, bCrypted=%2").arg(path, boolText(isEncrypted));
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) {
        Q_EMIT sig_configOpenFailed(path);
        logError(function, "Open config file failed, " + details);
        return false;
    }
    const bool isBuiltIn = path.startsWith(':');
    const auto kind = isBuiltIn ? KDomainOrigin::BuiltIn : originOfFiles();
    const KDomainOrigin origin{kind, path, isBuiltIn ? QDateTime() : QFileInfo(file).lastModified()};
    const bool ok = updateConfigData(file.readAll(), isEncrypted, needVerifySignature(), origin);
    if (ok)
        logInfo(function, "Update config succeed, " + details);
    else
        logError(function, "Update config failed, " + details);
    return ok;
}

void KDomainConfigBase::logInfo(const char* function, const QString& message) const
{
    KxLoggerLite::writeInfo(QByteArray("corvane!") + metaObject()->className(),
                            QString("[%1] %2").arg(function, message));
}

void KDomainConfigBase::logError(const char* function, const QString& message) const
{
    KxLoggerLite::writeError(QByteArray("corvane!") + metaObject()->className(),
                             QString("[%1] %2").arg(function, message));
}

#include "moc_KDomainConfigBase.cpp"

#include "services/domains/KLocalDomainConfig.h"

#include "services/domains/DomainFiles.h"

#include <QFile>

bool KLocalDomainConfig::initConfig()
{
    constexpr char function[] = "KLocalDomainConfig::findConfigPaths";
    QStringList paths = customDomainFiles();
    m_isBuiltIn = paths.isEmpty();
    if (m_isBuiltIn && QFile::exists(builtInDomainFile()))
        paths << builtInDomainFile();
    if (paths.isEmpty()) {
        logError(function, "Find config failed");
        Q_EMIT sig_configLocalMissing();
        return false;
    }
    logInfo(function, "Find config succeed, m_localCfgList=" + paths.join(';') + ';');
    return updateDomainConfig(paths.first(), !m_isBuiltIn && areCustomDomainFilesEncrypted());
}

bool KLocalDomainConfig::needVerifySignature() const
{
    return !m_isBuiltIn && KDomainConfigBase::needVerifySignature();
}

#include "moc_KLocalDomainConfig.cpp"

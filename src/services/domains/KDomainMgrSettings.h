#pragma once

#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/domains/DomainConfigUrl.h"

// Returns whether an expired copy remains in use without a download if the server reports the same digest.
inline bool isDigestCheckedBeforeUpdate()
{
    return krt::kcmc::boolValue("DomainCfgs", "CheckMd5BeforeUpdate");
}

// The settings through which the suite's programs share the state of the cached domain configuration.
class KDomainMgrSettings : public krt::KCommonSettings
{
public:
    KDomainMgrSettings() { beginGroup("DomainMgr"); }

    // Returns when the cached configuration of the servers, or that of a local file, was written, in
    // milliseconds since 1970.
    qint64 lastUpdate(bool isLocal) const { return value(timeKey(isLocal)).toLongLong(); }
    void setLastUpdate(bool isLocal, qint64 time) { setValue(timeKey(isLocal), time); }

    // Returns the MD5 digest of the unencrypted configuration.
    QString lastMd5() const { return value("ConfigLastMd5").toString(); }
    void setLastMd5(const QString& digest) { setValue("ConfigLastMd5", digest); }

    // Returns the address that the configuration was downloaded from.
    DomainConfigUrl lastUrl() const
    {
        const QStringList parts = value("ConfigUrlLastUpdate").toString().split(';', Qt::SkipEmptyParts);
        return parts.size() < 2 ? DomainConfigUrl() : DomainConfigUrl{parts[1], parts[0]};
    }
    void setLastUrl(const DomainConfigUrl& config)
    {
        setValue("ConfigUrlLastUpdate", config.version + ';' + config.url);
    }

private:
    static const char* timeKey(bool isLocal)
    {
        return isLocal ? "LocalConfigLastUpdate" : "ConfigLastUpdate";
    }
};

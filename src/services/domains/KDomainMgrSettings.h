#pragma once

#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/domains/DomainConfigUrl.h"

// An expired copy whose digest the server names needs no download.
inline bool isDigestCheckedBeforeUpdate()
{
    return krt::kcmc::boolValue("DomainCfgs", "CheckMd5BeforeUpdate");
}

// What the suite's programs tell each other about the cached domain configuration.
class KDomainMgrSettings : public krt::KCommonSettings
{
public:
    KDomainMgrSettings() { beginGroup("DomainMgr"); }

    // When the copy of the servers' configuration was written, or that of a local one; milliseconds since
    // 1970.
    qint64 lastUpdate(bool isLocal) const { return value(timeKey(isLocal)).toLongLong(); }
    void setLastUpdate(bool isLocal, qint64 time) { setValue(timeKey(isLocal), time); }

    // The MD5 digest of its plain text.
    QString lastMd5() const { return value("ConfigLastMd5").toString(); }
    void setLastMd5(const QString& digest) { setValue("ConfigLastMd5", digest); }

    // The address that it came from.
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

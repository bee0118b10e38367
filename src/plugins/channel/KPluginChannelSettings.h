#pragma once

#include "platform/Export.h"
#include "platform/Settings.h"

#include <QDate>
#include <QUrl>

#include <memory>

namespace kpluginchannel {

// The group of the user's settings that belongs to the channel.
class CORVANE_TEST_EXPORT KChannelSettings : public platform::Settings
{
public:
    KChannelSettings();
};

} // namespace kpluginchannel

// The configuration of the plug-in channel in this process, from the user's settings or else from the product
// file. Most values are read once, in the constructor. Thread-safe.
class CORVANE_EXPORT KPluginChannelSettings
{
public:
    KPluginChannelSettings();

    bool isEnable() const { return m_isEnabled; }
    bool isLogEnabled() const { return m_isLogEnabled; }
    // Returns whether the test mode for servers is on, which uses other keys and accepts any value in the
    // settings.
    bool isTestMode() const { return m_isTestMode; }

    // Returns how many of a thousand devices report errors.
    int errorReportOfKdc() const { return m_errorReports; }
    // Returns how many of a thousand devices report successful steps.
    int successReportOfKdc() const { return m_successReports; }
    // Returns how many of a thousand devices report their daily probe.
    int dailyProbeKdcProbability() const { return m_probeReports; }
    // Returns how many of a thousand devices report requests for instances.
    int requestRequiredIdsProbability() const { return m_idsReports; }

    // Returns the main server's domain, followed by those of its substitutes.
    QStringList domains() const { return m_domains; }
    int masterDomainRetryCount() const { return m_masterRetries; }
    QString probePath() const;
    QUrl idsUrl() const { return m_idsUrl; }
    QString serverVersion() const { return "v1"; }
    // Returns the key with which servers encrypt their responses. Each request names it.
    QByteArray aesKey() const;
    QByteArray aesIv() const;
    QString skv() const;

    // Returns for how many seconds the list of this user's instances is valid.
    qint64 validPersonasDuration() const { return m_idsDuration; }
    // Returns the time between two requests in seconds. Read from the settings with each call.
    int intervalTime() const;
    // Returns the time in milliseconds after a request within which programs that start join its schedule.
    // Read from the settings with each call.
    int mergedTime() const;
    QDate lastProbeDate() const;
    void setLastProbeDate(const QDate& date) const;

    bool isEnableCleanCache() const { return m_isCleaningEnabled; }
    int minValidOldVekVersionCount() const { return m_oldVersions; }
    int maxFirstCacheCount() const { return m_keptCaches; }
    int delayCleanCacheTime() const { return m_cleaningDelay; } // in milliseconds after the start
    // Returns the time of the last cleaning in seconds since 1970.
    qint64 lastCleanCacheTime() const { return m_lastCleaning; }
    void setLastCleanCacheTime(qint64 seconds) const;

private:
    bool m_isEnabled;
    bool m_isLogEnabled;
    bool m_isTestMode;
    int m_errorReports;
    int m_successReports;
    int m_probeReports;
    int m_idsReports;
    QStringList m_domains;
    int m_masterRetries;
    QUrl m_idsUrl;
    qint64 m_idsDuration;
    bool m_isCleaningEnabled;
    int m_oldVersions;
    int m_keptCaches;
    int m_cleaningDelay;
    qint64 m_lastCleaning;
};

using ChannelSettingsPointer = std::shared_ptr<const KPluginChannelSettings>;

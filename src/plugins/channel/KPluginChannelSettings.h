#pragma once

#include "platform/Export.h"
#include "platform/Settings.h"

#include <QDate>
#include <QUrl>

#include <memory>

namespace kpluginchannel {

// The channel's place among the user's settings.
class CORVANE_TEST_EXPORT KChannelSettings : public platform::Settings
{
public:
    KChannelSettings();
};

} // namespace kpluginchannel

// How the plug-in channel works in this process: what the user's settings say, else the product file. Most is
// read once, when the object is made; may be asked from any thread.
class CORVANE_EXPORT KPluginChannelSettings
{
public:
    KPluginChannelSettings();

    bool isEnable() const { return m_isEnabled; }
    bool isLogEnabled() const { return m_isLogEnabled; }
    // For those who test the servers: other keys, and no limits to what the settings say.
    bool isTestMode() const { return m_isTestMode; }

    // How many of a thousand devices report.
    int errorReportOfKdc() const { return m_errorReports; }
    int successReportOfKdc() const { return m_successReports; }
    int dailyProbeKdcProbability() const { return m_probeReports; }
    int requestRequiredIdsProbability() const { return m_idsReports; }

    // The first one, and those that stand in for it.
    QStringList domains() const { return m_domains; }
    int masterDomainRetryCount() const { return m_masterRetries; }
    QString probePath() const;
    QUrl idsUrl() const { return m_idsUrl; }
    QString serverVersion() const { return "v1"; }
    // What the servers' answers are enciphered with. The servers are told which key that is.
    QByteArray aesKey() const;
    QByteArray aesIv() const;
    QString skv() const;

    // Seconds for which the list of this user's instances holds.
    qint64 validPersonasDuration() const { return m_idsDuration; }
    // Seconds between two requests, and milliseconds within which programs that start join one schedule. Both
    // are read anew each time.
    int intervalTime() const;
    int mergedTime() const;
    QDate lastProbeDate() const;
    void setLastProbeDate(const QDate& date) const;

    bool isEnableCleanCache() const { return m_isCleaningEnabled; }
    int minValidOldVekVersionCount() const { return m_oldVersions; }
    int maxFirstCacheCount() const { return m_keptCaches; }
    int delayCleanCacheTime() const { return m_cleaningDelay; } // milliseconds after the start
    // Seconds since 1970.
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

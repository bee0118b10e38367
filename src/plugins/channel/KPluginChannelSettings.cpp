#include "plugins/channel/KPluginChannelSettings.h"

#include "platform/krt/kcmc.h"
#include "plugins/instance/PluginSettings.h"

namespace {

constexpr char ServicePath[] = "/api/v1/plugins/vek/";
constexpr int UsualInterval = 3600;
constexpr int ShortestInterval = 900;
constexpr qint64 OneDay = 24 * 3600;
constexpr int CleaningDelay = 300000;

using kpluginchannel::KChannelSettings;

QString productValue(const char* key)
{
    return krt::kcmc::value("PluginChannel", key);
}

// Returns whether the settings contain the word in the product file that enables the test mode.
bool isTestModeWanted(const KChannelSettings& settings)
{
    const QString word = productValue("TestMagic");
    return !word.isEmpty() && settings.value("testMagic").toString() == word &&
           settings.value("testMode", true).toBool();
}

int atLeastOne(const KChannelSettings& settings, const char* key, int usual)
{
    const int number = settings.value(key, usual).toInt();
    return number > 0 ? number : usual;
}

} // namespace

namespace kpluginchannel {

KChannelSettings::KChannelSettings()
    : platform::Settings(QSettings::UserScope, pluginSettings("channel").path())
{}

} // namespace kpluginchannel

KPluginChannelSettings::KPluginChannelSettings()
{
    const KChannelSettings settings;
    m_isEnabled = settings.value("enable", true).toBool();
    m_isLogEnabled = settings.value("log", true).toBool();
    m_isTestMode = isTestModeWanted(settings);

    m_errorReports = settings.value("ErrorReportOfKdc", 1000).toInt();
    m_successReports = settings.value("SuccessReportOfKdc", 1).toInt();
    m_probeReports = settings.value("DailyProbeKdcProbability", 1000).toInt();
    m_idsReports = settings.value("RequestRequiredIdsProbability", 1).toInt();

    for (const auto& [key, usual] : {std::pair("masterDomain", "MasterDomain"),
                                     {"slaveDomain1", "SlaveDomain1"},
                                     {"slaveDomain2", "SlaveDomain2"},
                                     {"slaveDomain3", "SlaveDomain3"}})
        m_domains << settings.value(key, productValue(usual)).toString();
    m_masterRetries = qMax(0, settings.value("masterDomainRetryCount", 1).toInt());
    m_idsUrl = QUrl(settings.value("idsUrl", productValue("IdsUrl")).toString());
    m_idsUrl.setPath(ServicePath + QString("ids"));
    m_idsDuration = settings.value("ValidPersonasDuration", 7 * OneDay).toUInt();
    if (!m_isTestMode)
        m_idsDuration = qMax(m_idsDuration, OneDay);

    m_isCleaningEnabled = settings.value("enableCleanCache", true).toBool();
    m_oldVersions = atLeastOne(settings, "minValidOldVekVersionCount", 1);
    m_keptCaches = atLeastOne(settings, "maxFirstCacheCount", 3);
    m_cleaningDelay =
        m_isTestMode ? atLeastOne(settings, "delayCleanCacheTime", CleaningDelay) : CleaningDelay;
    m_lastCleaning = settings.value("lastCleanCacheTime").toLongLong();
}

QString KPluginChannelSettings::probePath() const
{
    return ServicePath + QString("ver");
}

QByteArray KPluginChannelSettings::aesKey() const
{
    return productValue(m_isTestMode ? "TestPayloadKey" : "PayloadKey").toLatin1();
}

QByteArray KPluginChannelSettings::aesIv() const
{
    return productValue("PayloadIv").toLatin1();
}

QString KPluginChannelSettings::skv() const
{
    return productValue(m_isTestMode ? "TestPayloadKeyVersion" : "PayloadKeyVersion");
}

int KPluginChannelSettings::intervalTime() const
{
    const KChannelSettings settings;
    if (m_isTestMode)
        return settings.value("intervalTime", UsualInterval).toInt();
    const int seconds = settings.value("IntervalTimeShrinkedInSec", UsualInterval).toInt();
    return seconds == -1 ? UsualInterval : qBound(ShortestInterval, seconds, UsualInterval);
}

int KPluginChannelSettings::mergedTime() const
{
    return KChannelSettings().value("mergedTime", 3000).toInt();
}

QDate KPluginChannelSettings::lastProbeDate() const
{
    return KChannelSettings().value("LastProbeDate").toDate();
}

void KPluginChannelSettings::setLastProbeDate(const QDate& date) const
{
    KChannelSettings().setValue("LastProbeDate", date);
}

void KPluginChannelSettings::setLastCleanCacheTime(qint64 seconds) const
{
    KChannelSettings().setValue("lastCleanCacheTime", QString::number(seconds));
}

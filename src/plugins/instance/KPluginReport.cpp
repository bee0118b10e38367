#include "plugins/instance/KPluginReport.h"

#include "core/UsageEvents.h"
#include "platform/krt/settings.h"
#include "plugins/instance/Attribute.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QCoreApplication>
#include <QRandomGenerator>

namespace {

bool isFrequent(int kind, int code)
{
    return kind == 3 || kind == 4 || (kind == 5 && (code == 10 || code == 0)) || (kind == 0 && code == 5);
}

// Returns whether this is one of the small programs that run beside the main ones.
bool isAuxiliaryHostProcess()
{
    static const bool isAuxiliary =
        QStringList{"kdocreminder", "ZEDEVivora", "chromehost", "kpluginwrapper"}.contains(
            QCoreApplication::applicationName());
    return isAuxiliary;
}

bool isWanted(int kind, int code)
{
    return !KDcInfoCDetail::isFirebasePlatform() ||
           (kind != 5 && !(kind == 0 && code == 32 && isAuxiliaryHostProcess()));
}

void post(int kind, int code, int rate, const QStringList& values, int oneIn)
{
    corvane::UsageValues fields{{"infotype", QString::number(kind)},
                                {"errorcode", QString::number(code)},
                                {"sr", QString::number(rate)}};
    if (!values.isEmpty())
        fields.insert("extrainfo", values.join('&'));
    corvane::postUsageEvent("corvane_kpluginmgr_vekplugins", fields, oneIn);
}

} // namespace

bool KPluginReport::isSampled(uint rate)
{
    return rate <= 1 || QRandomGenerator::global()->bounded(rate) == 0;
}

const KPluginReport::SamplingSettings& KPluginReport::loadSamplingSettings()
{
    static const SamplingSettings sampling = [] {
        krt::KPluginsSettings settings;
        settings.beginGroup("kpluginmgr");
        return SamplingSettings{settings.value("uvEnable", true).toBool(),
                                settings.value("usr", 1000).toInt(), settings.value("psr", 1000).toUInt()};
    }();
    return sampling;
}

void KPluginReport::sendPluginsInfo(int kind, int code, const QStringList& values)
{
    if (!isWanted(kind, code))
        return;
    const SamplingSettings& sampling = loadSamplingSettings();
    if (sampling.isByUser)
        postPluginsInfo(kind, code, sampling.userRate, values);
    else
        postPluginsInfoSampled(kind, code, int(sampling.reportRate), values);
}

void KPluginReport::sendPluginInfo(const Attribute& plugin, int kind, int code, const QStringList& values)
{
    sendPluginsInfo(kind, code, QStringList{plugin.name, plugin.version} + values);
}

void KPluginReport::postPluginsInfo(int kind, int code, int rate, const QStringList& values)
{
    const int oneIn = isFrequent(kind, code) ? rate : 1;
    post(kind, code, oneIn, values, oneIn);
}

void KPluginReport::postPluginsInfoSampled(int kind, int code, int rate, const QStringList& values)
{
    if (!isFrequent(kind, code))
        post(kind, code, 1, values, 1);
    else if (isSampled(uint(qMax(rate, 0))))
        post(kind, code, rate, values, 1);
}

void KPluginReport::reportAttrPlgMatchError(const Attribute& listed, const Attribute& local)
{
    corvane::postUsageEvent("corvane_kpluginmgr_kplugin_attrplgmatcherror",
                            {{"attr_name", listed.name},
                             {"attr_version", listed.version},
                             {"localattr_name", local.name},
                             {"localattr_version", local.version},
                             {"event_version", "1.0"}});
}

void KPluginReport::reportStorageMatchError(const Attribute& listed, const QString& workingPath)
{
    corvane::postUsageEvent("corvane_kpluginmgr_kplugin_storagematcherror",
                            {{"attr_name", listed.name},
                             {"attr_version", listed.version},
                             {"storage_workingpath", workingPath},
                             {"event_version", "1.0"}});
}

#include "moc_KPluginReport.cpp"

#include "plugins/instance/KPluginReport.h"

#include "core/UsageEvents.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QCoreApplication>
#include <QRandomGenerator>

namespace {

struct Sampling
{
    Sampling()
    {
        krt::KPluginsSettings settings;
        settings.beginGroup("kpluginmgr");
        isByUser = settings.value("uvEnable", true).toBool();
        userRate = settings.value("usr", 1000).toInt();
        reportRate = settings.value("psr", 1000).toUInt();
    }

    bool isByUser;
    int userRate;
    uint reportRate;
};

bool isFrequent(int kind, int code)
{
    return kind == 3 || kind == 4 || (kind == 5 && (code == 10 || code == 0)) || (kind == 0 && code == 5);
}

// Small programs that run beside the applications.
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

} // namespace

bool KPluginReport::isSampled(uint rate)
{
    return rate <= 1 || QRandomGenerator::global()->bounded(rate) == 0;
}

void KPluginReport::sendPluginsInfo(int kind, int code, const QStringList& values)
{
    static const Sampling sampling;
    const bool isRare = isFrequent(kind, code);
    if (!isWanted(kind, code) || (isRare && !sampling.isByUser && !isSampled(sampling.reportRate)))
        return;
    const int rate = !isRare ? 1 : sampling.isByUser ? sampling.userRate : int(sampling.reportRate);
    corvane::UsageValues fields{{"infotype", QString::number(kind)},
                                {"errorcode", QString::number(code)},
                                {"sr", QString::number(rate)}};
    if (!values.isEmpty())
        fields.insert("extrainfo", values.join('&'));
    corvane::postUsageEvent("corvane_kpluginmgr_vekplugins", fields, sampling.isByUser ? rate : 1);
}

// What plug-ins tell the data collection of their downloads.

#include "core/UsageEvents.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/onlineparams.h"
#include "platform/krt/settings.h"
#include "plugins/instance/KPluginPrivate.h"
#include "plugins/services/KPluginQueryFlowRequest.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/RemoteRules.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace {

// How many users are told of one by; the remote configuration may want more of them.
int readRemoteRate()
{
    constexpr qint64 ratesGroup = 5236;
    constexpr int usualRate = 1000;
    const auto module = corvane::firstRemoteModule(ratesGroup);
    const auto rate = module ? module->values().value("probability") : nullptr;
    return rate && rate->type == KTesselValue::String ? rate->stringValue.toInt() : usualRate;
}

bool isReportingOn()
{
    static const bool isOn = [] {
        krt::KPluginsSettings settings;
        settings.beginGroup("kpluginmgr");
        return settings.value("reportResultEnable", true).toBool();
    }();
    return isOn;
}

// Each step of these plug-ins is wanted.
bool isAccurate(const QString& name)
{
    static const QJsonArray names = [] {
        QVariant text;
        krt::onlineparams::getParam_extra("plugins", "pluginsdownload", text);
        return QJsonDocument::fromJson(text.toString().toUtf8()).array();
    }();
    return krt::kcmc::support("PluginDownLoadAccurateInfoCollect") && names.contains(name);
}

int rateOf(const QString& name)
{
    static const int remoteRate = readRemoteRate();
    return isAccurate(name) ? 1 : remoteRate;
}

QString number(bool isTrue)
{
    return isTrue ? "1" : "0";
}

void post(const char* event, const corvane::UsageValues& values, int oneIn)
{
    corvane::postUsageEvent(QString("corvane_kpluginmgr_kplugin_") + event, values, oneIn);
}

} // namespace

void KPluginPrivate::reportDownloadStage(DownloadStage stage) const
{
    if (isAccurate(m_attribute.name))
        post("download",
             {{"stage", QString::number(stage)},
              {"name", m_attribute.name},
              {"version", m_attribute.version},
              {"diffversion", m_diffVersion},
              {"succeed", number(stage != NotProven && stage != NotUnpacked)}},
             1);
}

void KPluginPrivate::reportDownloadResult(bool isSucceeded, const KDownloadErrorInfo& result) const
{
    if (!isReportingOn())
        return;
    const bool isSplit = krt::kcmc::support("PluginDownLoadAccurateInfoCollect");
    const int slash = m_currentUrl.lastIndexOf('/') + 1;
    corvane::UsageValues values = {{"succeed", number(isSucceeded)},
                                   {"name", m_attribute.name},
                                   {"version", m_attribute.version},
                                   {"downloadurl", isSplit ? m_currentUrl.left(slash) : m_currentUrl},
                                   {"downloadbytes", QString::number(result.totalBytes)},
                                   {"times", QString::number(m_downloadTimer.elapsed())}};
    if (isSplit)
        values["filename"] = m_currentUrl.mid(slash);
    const QString error = QString::number(result.errorCode);
    const QString status = QString::number(result.httpStatusCode);
    if (isSplit && !isSucceeded) {
        values["descriptionoferrinfo"] = result.description;
        values["codeoferrinfo"] = error;
        values["httpstatuscodeoferrinfo"] = status;
        post("download", values, 1);
        return;
    }
    const int oneIn = rateOf(m_attribute.name);
    values["pb"] = QString::number(oneIn);
    values["extrainfo"] = isSucceeded ? QString() : error + '&' + status;
    post("download", values, oneIn);
}

void KPluginPrivate::reportFlowControl(const KPluginQueryFlowRequest& request, bool isAllowed) const
{
    if (!krt::kcmc::support("PluginFlowControl") || !isReportingOn())
        return;
    const int oneIn = rateOf(m_attribute.name);
    post("flowcontrol",
         {{"requestsuccess", number(request.isSucceed())},
          {"manualplugin", number(touchByManual())},
          {"allowdownload", number(isAllowed)},
          {"name", m_attribute.name},
          {"version", m_attribute.version},
          {"pagesize", QString::number(request.pageSize())},
          {"modifytime", QString::number(request.modifyTime())},
          {"packageurl", request.packageUrl()},
          {"httpstatuscode", QString::number(request.httpStatusCode())},
          {"pb", QString::number(oneIn)}},
         oneIn);
}

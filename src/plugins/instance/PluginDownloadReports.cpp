#include "plugins/instance/PluginDownload.h"

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/onlineparams.h"
#include "platform/krt/settings.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/PluginPackage.h"
#include "plugins/services/KPluginDiffQueryManager.h"
#include "plugins/services/KPluginQueryFlowRequest.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/RemoteRules.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace {

// Returns n if one of n users sends reports. The remote configuration can change it.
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
    static const bool isOn = krt::KPluginsSettings().value("kpluginmgr/reportResultEnable", true).toBool();
    return isOn;
}

// Returns whether every step of this plug-in's downloads is reported.
bool canCollectAccurateInfo(const QString& name)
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
    return canCollectAccurateInfo(name) ? 1 : remoteRate;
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

void PluginDownload::reportStage(Stage stage) const
{
    if (canCollectAccurateInfo(m_attribute.name))
        post("download",
             {{"stage", QString::number(stage)},
              {"name", m_attribute.name},
              {"version", m_attribute.version},
              {"diffversion", diffVersion},
              {"succeed", number(stage != NotProven && stage != NotUnpacked)}},
             1);
}

void PluginDownload::reportResult(bool isSucceeded, const KDownloadErrorInfo& result) const
{
    if (!isReportingOn())
        return;
    const bool isSplit = krt::kcmc::support("PluginDownLoadAccurateInfoCollect");
    const QString address = platform::addressForLog(m_requestedUrl);
    const int slash = address.lastIndexOf('/') + 1;
    corvane::UsageValues values = {{"succeed", number(isSucceeded)},
                                   {"name", m_attribute.name},
                                   {"version", m_attribute.version},
                                   {"downloadurl", isSplit ? address.left(slash) : address},
                                   {"downloadbytes", QString::number(result.totalBytes)},
                                   {"times", QString::number(m_timer.elapsed())}};
    if (isSplit)
        values["filename"] = address.mid(slash);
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

void PluginDownload::reportInstallation(const PluginPackageResult& result)
{
    const bool isPatch = !diffVersion.isEmpty();
    if (result.ok) {
        KPluginReport::sendPluginInfo(m_attribute, 3, 1, {});
        if (isPatch) {
            KPluginReport::sendPluginInfo(m_attribute, 3, 20, {diffVersion});
            m_diffResults[diffVersion] << "1";
            reportDiffUpdate(true, {});
        }
        return;
    }
    if (result.problem == PluginPackageResult::HiddenPatch)
        KPluginReport::sendPluginInfo(
            m_attribute, 1, result.problem,
            {platform::addressForLog(m_requestedUrl), m_diffResults.keys().join(';')});
    else if (result.problem != PluginPackageResult::None)
        KPluginReport::sendPluginInfo(m_attribute, 1, result.problem, result.details);
    if (isPatch)
        m_diffResults[diffVersion] += result.patchCodes;
}

void PluginDownload::reportDiffUpdate(bool isSucceeded, const QStringList& missed) const
{
    static const std::pair<uint, uint> rates = [] {
        krt::KPluginsSettings settings;
        settings.beginGroup("kpluginmgr/diffup");
        return std::pair(settings.value("rtsr", 1000).toUInt(), settings.value("rtfsr", 100).toUInt());
    }();
    const uint rate = isSucceeded ? rates.first : rates.second;
    if (!KPluginReport::isSampled(rate))
        return;
    QStringList tried;
    for (auto result = m_diffResults.begin(); result != m_diffResults.end(); ++result)
        tried << result.key() + ':' + result->join(':');
    corvane::UsageValues values{{"name", m_attribute.name},
                                {"ver", m_attribute.version},
                                {"hit", number(!m_diffResults.isEmpty())},
                                {"success", number(isSucceeded)},
                                {"sr", QString::number(rate)},
                                {"tried", tried.join(';')}};
    if (!missed.isEmpty())
        values["missed"] = missed.join(';');
    if (!m_queriedVersions.isEmpty())
        values["replied"] = m_queriedVersions.join(';');
    corvane::postUsageEvent("corvane_kpluginmgr_diffupdate", values);
}

void PluginDownload::reportDynamicDiffResult(const char* state) const
{
    const int oneIn = KPluginDiffQueryManager::readDiffQueryProbability();
    if (oneIn != 0)
        post("dynamicdiffresult",
             {{"state", state},
              {"name", m_attribute.name},
              {"version", m_attribute.version},
              {"pb", QString::number(oneIn)}},
             oneIn);
}

void PluginDownload::reportFlowControl(const KPluginQueryFlowRequest& request, bool isAllowed) const
{
    if (!krt::kcmc::support("PluginFlowControl") || !isReportingOn())
        return;
    const int oneIn = rateOf(m_attribute.name);
    post("flowcontrol",
         {{"requestsuccess", number(request.isSucceed())},
          {"manualplugin", number(m_load.isManual())},
          {"allowdownload", number(isAllowed)},
          {"name", m_attribute.name},
          {"version", m_attribute.version},
          {"pagesize", QString::number(request.pageSize())},
          {"modifytime", QString::number(request.modifyTime())},
          {"packageurl", platform::addressForLog(request.packageUrl())},
          {"httpstatuscode", QString::number(request.httpStatusCode())},
          {"pb", QString::number(oneIn)}},
         oneIn);
}

// What a plug-in asks the maker's services before it is downloaded: whether it may be, and for patches that
// its list doesn't name.

#include "core/UsageEvents.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginTasks.h"
#include "plugins/services/KPluginDiffQueryManager.h"
#include "plugins/services/KPluginDiffQueryer.h"
#include "plugins/services/KPluginNetFlowController.h"
#include "plugins/services/KPluginQueryFlowRequest.h"

#include <QThread>

namespace {

bool isTrue(const QString& text)
{
    return text.compare(QLatin1String("true"), Qt::CaseInsensitive) == 0;
}

} // namespace

bool KPluginPrivate::isFlowControlled() const
{
    return krt::kcmc::support("PluginFlowControl") && isTrue(m_attribute.flow_control);
}

bool KPluginPrivate::hasDynamicUrl() const
{
    return krt::kcmc::support("PluginSpecifyDynamicUrl") && isTrue(m_attribute.dynamic_url);
}

void KPluginPrivate::beginDownload()
{
    if (isFlowControlled() || hasDynamicUrl())
        askToDownload();
    else
        download(m_currentUrl);
}

KPluginFlowRequestInfo KPluginPrivate::flowInfo() const
{
    KPluginFlowRequestInfo info;
    info.isManual = touchByManual();
    info.hasOldPlugin = m_hasOldPlugin;
    info.packageSize = m_currentUrlSize;
    info.packageUrl = m_currentUrl;
    info.name = m_attribute.name;
    info.version = m_attribute.version;
    info.diffVersion = m_diffVersion;
    info.host = m_attribute.host;
    info.mode = m_attribute.mode;
    if (KPluginNetFlowController* const controller = KPluginNetFlowController::instance()) {
        info.userTypes = controller->userTypes();
        info.accountId = controller->accountId();
    }
    return info;
}

void KPluginPrivate::askToDownload()
{
    logPlugin(QString("KPluginPrivate::doQueryNetFlow: %1,%2").arg(m_attribute.name, m_attribute.version));
    logLoadTime("doQueryNetFlow", "start doQueryNetFlow");
    KPluginNetFlowController* const controller = KPluginNetFlowController::instance();
    KPluginQueryFlowRequest* const request = controller ? controller->queryFlow(flowInfo()) : nullptr;
    if (!request)
        return finishedDownload(false,
                                "KPluginPrivate::doQueryNetFlow create request failed. " + m_attribute.name);
    const int number = m_loadNumber;
    connect(request, &KPluginQueryFlowRequest::completed, this, [this, request, number] {
        request->deleteLater();
        if (isCurrent(number))
            onMayDownload(*request);
    });
}

void KPluginPrivate::onMayDownload(const KPluginQueryFlowRequest& request)
{
    logLoadTime("onQueryFlowFinished", "end queryNetFlow");
    const bool isAllowed = request.isSucceed()
                               ? request.isAllowDownload()
                               : touchByManual() || (m_attribute.mode == "auto" &&
                                                     m_attribute.flow_control_failed_action == "continue");
    QStringList values{m_attribute.name, m_attribute.version, QString::number(touchByManual()),
                       QString::number(isAllowed)};
    if (!request.isSucceed())
        values << QString::number(request.resultState()) << QString::number(request.replyErrorCode())
               << QString::number(request.httpStatusCode());
    KPluginReport::sendPluginsInfo(4, request.isSucceed() ? 0 : 1, values);
    reportFlowControl(request, isAllowed);
    if (!isAllowed)
        return finishedDownload(false,
                                QString("KPluginPrivate::onQueryFlowFinished loadFailed %1 not allow to "
                                        "download")
                                    .arg(m_attribute.name));
    if (hasDynamicUrl() && !request.packageUrl().isEmpty())
        m_currentUrl = request.packageUrl();
    download(m_currentUrl);
}

void KPluginPrivate::reportDownload(bool isSucceeded, qint64 size) const
{
    KPluginNetFlowController* const controller =
        isFlowControlled() && !krt::kcmc::support("PluginDownLoadAccurateInfoCollect")
            ? KPluginNetFlowController::instance()
            : nullptr;
    if (controller)
        controller->reportDownInfo(flowInfo(), isSucceeded, size);
}

void KPluginPrivate::askForDiffVersions()
{
    m_hasAskedForDiffs = true;
    if (!KPluginDiffQueryManager::instance())
        return tryFullDownload();
    const auto find = [name = m_attribute.name, version = m_attribute.version,
                       listed = m_attribute.diff_list.split(';', Qt::SkipEmptyParts)] {
        QStringList versions = downloadedVersions(name);
        versions.removeAll(version);
        for (const QString& known : listed)
            versions.removeAll(known);
        return versions;
    };
    const auto ask = [this](const QStringList& versions) {
        KPluginDiffQueryManager* const manager =
            versions.isEmpty() ? nullptr : KPluginDiffQueryManager::instance();
        KPluginDiffQueryer* const query =
            manager ? manager->newQuery(m_attribute.name, m_attribute.version) : nullptr;
        if (!query)
            return tryFullDownload();
        query->setManual(touchByManual());
        query->setMissed(versions);
        const int number = m_loadNumber;
        connect(query, &KPluginDiffQueryer::queryResult, this,
                [this, number](bool isAnswered, const QVariantMap& answer) {
                    if (isCurrent(number))
                        takeDiffVersions(isAnswered ? answer : QVariantMap());
                });
        manager->start(query);
    };
    if (!inBackground(find, ask))
        finishedDownload(false, "no thread for it");
}

void KPluginPrivate::takeDiffVersions(const QVariantMap& answer)
{
    const int oneIn = KPluginDiffQueryManager::reportProbability();
    if (oneIn != 0)
        corvane::postUsageEvent("corvane_kpluginmgr_kplugin_dynamicdiffresult",
                                {{"state", answer.isEmpty() ? "falied" : "succeed"},
                                 {"name", m_attribute.name},
                                 {"version", m_attribute.version},
                                 {"pb", QString::number(oneIn)}},
                                oneIn);
    // Patches at addresses of their own aren't supported.
    if (answer.isEmpty() || answer.contains("diffpath"))
        return tryFullDownload();
    for (const QVariant& version : answer["diffver"].toList())
        m_diffUrls[KPluginVersion(version.toString())] = resolveDynamicUrl(
            m_attribute.url_diff, m_attribute.name, m_attribute.version, version.toString());
    tryDiffDownload();
}

// What a plug-in asks the maker's services before it is downloaded: whether it may be, and for patches that
// its list doesn't name.

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/WholeFile.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginPoolStorage.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/KPluginStorageFinder.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginLog.h"
#include "plugins/instance/PluginPackage.h"
#include "plugins/instance/PluginTasks.h"
#include "plugins/services/KPluginDiffQueryManager.h"
#include "plugins/services/KPluginDiffQueryer.h"
#include "plugins/services/KPluginNetFlowController.h"
#include "plugins/services/KPluginQueryFlowRequest.h"

#include <QFile>
#include <QSettings>

namespace {

bool isText(const QString& text, const char* expected)
{
    return text.compare(QLatin1String(expected), Qt::CaseInsensitive) == 0;
}

bool isTrue(const QString& text)
{
    return isText(text, "true");
}

// Beside a copy from a dynamic address: which package it was, as the service told it.
QString originFile(const QString& folder)
{
    return folder + "/__origin";
}

QByteArray originOf(const KPluginQueryFlowRequest& request)
{
    const bool isKnown = request.pageSize() != 0 && request.modifyTime() != 0;
    return isKnown ? QByteArray::number(request.pageSize()) + ' ' + QByteArray::number(request.modifyTime())
                   : QByteArray();
}

} // namespace

bool KPluginPrivate::pluginSpecifyFlowControl() const
{
    return krt::kcmc::support("PluginFlowControl") && isTrue(m_attribute.flow_control);
}

bool KPluginPrivate::pluginSpecifyDynamicUrl() const
{
    return krt::kcmc::support("PluginSpecifyDynamicUrl") && isTrue(m_attribute.dynamic_url);
}

// Where else the plug-in may come from, as a file beside the downloaded ones says.
QString KPluginPrivate::customDistSrc() const
{
    if (!pluginSpecifyDynamicUrl())
        return {};
    if (!m_customDistSrc) {
        const QString folder = corvane::getPluginDirPath(corvane::PluginFolder_Data, false);
        m_customDistSrc = QSettings(folder + '/' + m_attribute.name + ".ini", QSettings::IniFormat)
                              .value("plugin/customDistSrc")
                              .toString();
    }
    return *m_customDistSrc;
}

void KPluginPrivate::beginDownload()
{
    if (pluginSpecifyFlowControl() || pluginSpecifyDynamicUrl())
        doQueryNetFlow();
    else
        doDownload(m_currentUrl);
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
    info.customDistSrc = customDistSrc();
    if (KPluginNetFlowController* const controller = KPluginNetFlowController::instance()) {
        info.userTypes = controller->userTypes();
        info.accountId = controller->accountId();
    }
    return info;
}

void KPluginPrivate::doQueryNetFlow()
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
            onQueryFlowFinished(*request);
    });
}

void KPluginPrivate::onQueryFlowFinished(const KPluginQueryFlowRequest& request)
{
    logLoadTime("onQueryFlowFinished", "end queryNetFlow");
    const bool isAllowed =
        request.isSucceed() ? request.isAllowDownload()
                            : touchByManual() || (isText(m_attribute.mode, "auto") &&
                                                  isText(m_attribute.flow_control_failed_action, "continue"));
    QStringList values{m_attribute.name, m_attribute.version, QString::number(touchByManual()),
                       QString::number(isAllowed)};
    if (!request.isSucceed())
        values << QString::number(request.resultState()) << QString::number(request.replyErrorCode())
               << QString::number(request.httpStatusCode());
    KPluginReport::sendPluginsInfo(4, request.isSucceed() ? 0 : 1, values);
    logPlugin("KPluginPrivate::onQueryFlowFinished " + values.join(',') + ' ' +
              platform::addressForLog(request.packageUrl()));
    reportFlowControl(request, isAllowed);
    m_origin = pluginSpecifyDynamicUrl() ? originOf(request) : QByteArray();
    if (m_isRenewing)
        return renew(request, isAllowed);
    if (!isAllowed)
        return finishedDownload(false,
                                QString("KPluginPrivate::onQueryFlowFinished loadFailed %1 not allow to "
                                        "download")
                                    .arg(m_attribute.name));
    if (pluginSpecifyDynamicUrl() && !request.packageUrl().isEmpty())
        m_currentUrl = request.packageUrl();
    doDownload(m_currentUrl);
}

// What is here can be used in any case; whether there is something newer, the service knows.
void KPluginPrivate::startRenewal()
{
    m_isRenewing = true;
    m_data.clear();
    m_diffVersion.clear();
    m_currentUrl = m_attribute.url;
    m_currentUrlSize = m_attribute.size;
    doQueryNetFlow();
}

void KPluginPrivate::renew(const KPluginQueryFlowRequest& request, bool isAllowed)
{
    const auto keep = [this](const char* why) {
        finishedDownload(true, QString("plugin %1 use local because %2").arg(m_attribute.name, why));
    };
    if (!request.isSucceed())
        return keep("reqeust failed");
    QFile known(originFile(m_storage->localPath()));
    if (!m_origin.isEmpty() && known.open(QFile::ReadOnly) && known.readAll() == m_origin)
        return keep("curr storage is newest");
    if (!isAllowed)
        return keep("it may not be downloaded");
    const QString last = m_storage->lastUrl();
    if (!request.packageUrl().isEmpty())
        m_currentUrl = request.packageUrl();
    else if (last.isEmpty() || last.compare(m_attribute.url, Qt::CaseInsensitive) == 0)
        return keep("last download is from default url");
    if (!tryLockDownload())
        return keep("somebody else downloads it");
    doDownload(m_currentUrl);
}

void KPluginPrivate::keepOrigin() const
{
    const QString file = originFile(package().workingPath);
    if (m_origin.isEmpty())
        QFile::remove(file);
    else
        platform::writeWholeFile(file, m_origin);
}

void KPluginPrivate::reportDownload(bool isSucceeded, qint64 size) const
{
    KPluginNetFlowController* const controller = krt::kcmc::support("PluginDownLoadAccurateInfoCollect")
                                                     ? nullptr
                                                     : KPluginNetFlowController::instance();
    if (controller)
        controller->reportDownInfo(flowInfo(), isSucceeded, size);
}

void KPluginPrivate::askForDiffVersions()
{
    m_hasAskedForDiffs = true;
    const auto find = [name = m_attribute.name, version = m_attribute.version,
                       listed = m_attribute.diff_list.split(';', Qt::SkipEmptyParts)] {
        QStringList versions = KPluginStorageFinder(name, version).find();
        for (const QString& known : listed)
            versions.removeAll(known);
        return versions;
    };
    const auto ask = [this](const QStringList& versions) {
        KPluginDiffQueryManager* const manager =
            versions.isEmpty() ? nullptr : KPluginDiffQueryManager::instance();
        KPluginDiffQueryer* const query = manager ? manager->newQuery(q) : nullptr;
        if (!query) {
            reportDiffUpdate(false, versions);
            return tryFullDownload();
        }
        query->setManual(touchByManual());
        query->setMissed(versions);
        const int number = m_loadNumber;
        connect(query, &KPluginDiffQueryer::queryResult, this,
                [this, number](bool isAnswered, const QVariantMap& answer) {
                    if (isCurrent(number))
                        onDiffQueryResult(isAnswered, answer);
                });
        manager->start(query);
        m_missedVersions = versions;
        reportDynamicDiffResult("start");
    };
    if (!inBackground(find, ask))
        finishedDownload(false, "no thread for it");
}

void KPluginPrivate::onDiffQueryResult(bool isAnswered, const QVariantMap& answer)
{
    reportDynamicDiffResult(isAnswered ? "succeed" : "falied");
    if (!isAnswered)
        m_queriedVersions += m_missedVersions;
    // Patches at addresses of their own aren't supported.
    if (!isAnswered || answer.contains("diffpath")) {
        reportDiffUpdate(false, m_missedVersions);
        return tryFullDownload();
    }
    for (const QVariant& version : answer["diffver"].toList()) {
        m_queriedVersions << version.toString();
        m_diffUrls[KPluginVersion(version.toString())] = resolveDynamicUrl(
            m_attribute.url_diff, m_attribute.name, m_attribute.version, version.toString());
    }
    tryDiffDownload();
}

#include "plugins/instance/PluginDownload.h"

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/LowPriority.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginLog.h"
#include "plugins/instance/PluginPackage.h"
#include "plugins/services/KPluginNetFlowController.h"
#include "plugins/services/KPluginQueryFlowRequest.h"
#include "runtime/threads/KThreadPool.h"

#include <QFile>
#include <QSettings>

namespace {

bool isText(const QString& text, const char* expected)
{
    return text.compare(QLatin1String(expected), Qt::CaseInsensitive) == 0;
}

QByteArray originOf(const KPluginQueryFlowRequest& request)
{
    const bool isKnown = request.pageSize() != 0 && request.modifyTime() != 0;
    return isKnown ? QByteArray::number(request.pageSize()) + ' ' + QByteArray::number(request.modifyTime())
                   : QByteArray();
}

} // namespace

bool isTrue(const QString& text)
{
    return isText(text, "true");
}

bool PluginDownload::pluginSpecifyFlowControl() const
{
    return krt::kcmc::support("PluginFlowControl") && isTrue(m_attribute.flow_control);
}

bool hasDynamicUrl(const Attribute& attribute)
{
    return krt::kcmc::support("PluginSpecifyDynamicUrl") && isTrue(attribute.dynamic_url);
}

QString PluginDownload::customDistSrc() const
{
    if (!hasDynamicUrl(m_attribute))
        return {};
    if (!m_customDistSrc) {
        const QString folder = corvane::getPluginDirPath(corvane::PluginFolder_Data, false);
        m_customDistSrc = QSettings(folder + '/' + m_attribute.name + ".ini", QSettings::IniFormat)
                              .value("plugin/customDistSrc")
                              .toString();
    }
    return *m_customDistSrc;
}

void PluginDownload::beginDownload()
{
    if (pluginSpecifyFlowControl() || hasDynamicUrl(m_attribute))
        doQueryNetFlow();
    else
        doDownload();
}

KPluginFlowRequestInfo PluginDownload::flowInfo() const
{
    KPluginFlowRequestInfo info;
    info.isManual = m_load.isManual();
    info.hasOldPlugin = m_load.hasOldPlugin;
    info.packageSize = currentUrlSize;
    info.packageUrl = currentUrl;
    info.name = m_attribute.name;
    info.version = m_attribute.version;
    info.diffVersion = diffVersion;
    info.host = m_attribute.host;
    info.mode = m_attribute.mode;
    info.customDistSrc = customDistSrc();
    if (KPluginNetFlowController* const controller = KPluginNetFlowController::instance()) {
        info.userTypes = controller->userTypes();
        info.accountId = controller->accountId();
    }
    return info;
}

void PluginDownload::doQueryNetFlow()
{
    logPlugin(QString("KPluginPrivate::doQueryNetFlow: %1,%2").arg(m_attribute.name, m_attribute.version));
    m_times.log("doQueryNetFlow", "start doQueryNetFlow");
    KPluginNetFlowController* const controller = KPluginNetFlowController::instance();
    KPluginQueryFlowRequest* const request = controller ? controller->queryFlow(flowInfo()) : nullptr;
    if (!request)
        return finish(false, "KPluginPrivate::doQueryNetFlow create request failed. " + m_attribute.name);
    const int number = m_number;
    connect(request, &KPluginQueryFlowRequest::completed, this, [this, request, number] {
        request->deleteLater();
        if (isCurrent(number))
            onQueryFlowFinished(*request);
    });
}

void PluginDownload::onQueryFlowFinished(const KPluginQueryFlowRequest& request)
{
    m_times.log("onQueryFlowFinished", "end queryNetFlow");
    const bool isAllowed =
        request.isSucceed()
            ? request.isAllowDownload()
            : m_load.isManual() || (isText(m_attribute.mode, "auto") &&
                                    isText(m_attribute.flow_control_failed_action, "continue"));
    QStringList values{m_attribute.name, m_attribute.version, QString::number(m_load.isManual()),
                       QString::number(isAllowed)};
    if (!request.isSucceed())
        values << QString::number(request.resultState()) << QString::number(request.replyErrorCode())
               << QString::number(request.httpStatusCode());
    KPluginReport::sendPluginsInfo(4, request.isSucceed() ? 0 : 1, values);
    logPlugin("KPluginPrivate::onQueryFlowFinished " + values.join(',') + ' ' +
              platform::addressForLog(request.packageUrl()));
    reportFlowControl(request, isAllowed);
    if (hasDynamicUrl(m_attribute)) {
        m_dynamicSize = request.pageSize();
        m_origin = originOf(request);
    }
    if (!m_load.renewedFolder.isEmpty())
        return decideRenewal(request, isAllowed);
    if (!isAllowed) {
        constexpr int FirstHttpError = 400;
        if (!request.isSucceed() && request.httpStatusCode() < FirstHttpError)
            errorInfo.errorCode = KDownloadErrorInfo::NoConnection;
        return finish(false, QString("KPluginPrivate::onQueryFlowFinished loadFailed %1 not allow to "
                                     "download")
                                 .arg(m_attribute.name));
    }
    if (hasDynamicUrl(m_attribute) && !request.packageUrl().isEmpty())
        currentUrl = request.packageUrl();
    doDownload();
}

void PluginDownload::renew(const Load& load)
{
    takeLoad(load);
    doQueryNetFlow();
}

// Decides whether to download the newer package. The copy on this machine can be used in any case.
void PluginDownload::decideRenewal(const KPluginQueryFlowRequest& request, bool isAllowed)
{
    const auto keep = [this](const char* why) {
        finish(true, QString("plugin %1 use local because %2").arg(m_attribute.name, why));
    };
    if (!request.isSucceed())
        return keep("reqeust failed");
    const auto isNewest = [this](const QString& folder) {
        QFile known(folder + '/' + PluginOriginFileName);
        return !m_origin.isEmpty() && known.open(QFile::ReadOnly) && known.readAll() == m_origin;
    };
    const QString next = m_load.renewedFolder + '/' + NextCopyFolderName;
    if (isNewest(m_load.renewedFolder)) {
        // If another copy waits for a later load, the service has withdrawn its package.
        corvane::KThreadPool* const pool = QFile::exists(next) ? pluginThreadPool(m_load.mode) : nullptr;
        if (pool)
            pool->run([folder = m_load.renewedFolder] {
                const platform::LowPriority background;
                removeNextCopy(folder);
            });
        return keep("curr storage is newest");
    }
    if (isNewest(next))
        return keep("curr storage is newest");
    if (!isAllowed)
        return keep("the service doesn't allow the download");
    const QString& last = m_load.renewedUrl;
    if (!request.packageUrl().isEmpty())
        currentUrl = request.packageUrl();
    else if (last.isEmpty() || last.compare(m_attribute.url, Qt::CaseInsensitive) == 0)
        return keep("last download is from default url");
    if (!tryLock())
        return keep("another program is downloading it");
    doDownload();
}

void PluginDownload::reportDownload(bool isSucceeded, qint64 size) const
{
    KPluginNetFlowController* const controller = krt::kcmc::support("PluginDownLoadAccurateInfoCollect")
                                                     ? nullptr
                                                     : KPluginNetFlowController::instance();
    if (controller)
        controller->reportDownInfo(flowInfo(), isSucceeded, size);
}

void PluginDownload::onDiffQueryResult(bool isAnswered, const QVariantMap& answer)
{
    reportDynamicDiffResult(isAnswered ? "succeed" : "falied");
    if (!isAnswered)
        m_queriedVersions += m_missedVersions;
    // Patches at separate addresses aren't supported.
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

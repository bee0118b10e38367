#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "platform/AddressForLog.h"
#include "platform/PathInside.h"
#include "platform/download/KDownloadMgr.h"
#include "platform/download/KDownloadParams.h"
#include "platform/download/KDownloadTask.h"
#include "platform/krt/dirs.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/KxWebViewJsApiRunner.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/PageDialogs.h"
#include "web/jsapi/ProtectedPaths.h"

#include <json/json.h>

#include <QDir>
#include <QStandardPaths>

namespace {

bool isLegal(const QString& path)
{
    const QString native = corvane::toNativePath(path);
    return krt::dirs::isValidPath(native) && corvane::isValidFileName(native) &&
           (native.isEmpty() || !corvane::isProtectedPath(native));
}

// Returns whether the suite trusts the file because of its folder: a page there is one of the suite's own,
// and other files contain accounts or settings.
bool isKeptBySuite(const QString& path)
{
    return corvane::isTrustedLocalPath(path) || platform::liesInside(path, krt::dirs::halvaneHome()) ||
           platform::liesInside(path, krt::dirs::localHalvaneHome());
}

// Returns the path for a file with that name in the user's download folder, or an empty string if there is no
// name or no folder.
QString downloadPath(const QString& name)
{
    const QString plainName = QFileInfo(corvane::toNativePath(name)).fileName();
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);
    const QString target = QFileInfo(folder).symLinkTarget();
    return plainName.isEmpty() || folder.isEmpty() ? QString()
                                                   : (target.isEmpty() ? folder : target) + '/' + plainName;
}

} // namespace

void KxJSApiUtilHandler::download(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const auto text = [&](const char* name) { return parameters[name].toString(); };
    QString path = text("path");
    if (!isLegal(path))
        return corvane::refuseCall(context, "illegal path");
    if (parameters["selectSaveFileName"].toBool()) {
        if (path.isEmpty())
            path = downloadPath(text("filename"));
        if (path.isEmpty())
            return;
        const QString filter = text("filter").trimmed();
        const auto chosen = corvane::askForFiles(
            *this,
            {corvane::FileQuestion::SaveName, text("caption"), path, filter.isEmpty() ? "*.*" : filter},
            nullptr);
        if (!chosen || chosen->isEmpty())
            return;
        path = chosen->first();
        d->chosenPaths.add(context.page(), ChosenPaths::Writing, {path});
    } else if (QDir::isRelativePath(path)) {
        return corvane::refuseCall(context, "illegal path");
    } else if (!d->chosenPaths.mayWrite(context.page(), corvane::toNativePath(path)) &&
               !jsObject()->requireSecurityLevel(context, KxWebViewSecurity_Own)) {
        return;
    }
    if (isKeptBySuite(corvane::toNativePath(path)) &&
        !jsObject()->requireSecurityLevel(context, KxWebViewSecurity_Own))
        return;

    if (hasManyTransfers())
        return corvane::refuseCall(context, "too many transfers");
    const QString url = text("url");
    if (isRiskReport() && !krt::dirs::isFileFormatSafe(path))
        reportRisk("common.util.download", path, {{"download_url", platform::addressForLog(url)}});
    const QString id = downloadUrl(url, path, parameters["directGet"].toBool(), text("referer"));
    // Not JSON, because pages expect this form.
    if (container() && isTransferOf(id, container()->getMainFrameLoadedUrl()))
        tellPage("event.download.start", "{'id': '" + id + "' }");
    context.m_result["id"] = id.toStdString();
    context.m_result["path"] = path.toStdString();
}

QString KxJSApiUtilHandler::downloadUrl(const QString& url, const QString& path, bool isDirect,
                                        const QString& referer)
{
    if (url.isEmpty())
        return {};
    KDownloadParams request;
    request.setUrl(url)
        .setSavePath(corvane::toNativePath(path))
        .setOperation(isDirect ? KDownloadParams::Get : KDownloadParams::Download)
        .setTag("vekcefbrowser_download")
        .setEnableSSL(true)
        .setHeader("Cache-Control", "max-age=900")
        .setHeader("User-Agent", "Mozilla/5.0 (Windows NT 6.1; WOW64; rv:48.0) Gecko/20100101 Firefox/48.0")
        .setHeader("Referer", referer);
    const TASKID number = KDownloadMgr::defaultInstance()->createTask(request);
    const QString id = QString::number(number);
    auto* const transfer = new KDownloadTask(this);
    d->downloads.insert(id, transfer);
    d->transferPages[id] = jsObject()->callingPage();
    connect(transfer, &KDownloadTask::onProgress, this, [=](TASKID, qint64 total, qint64 transferred) {
        const double part = total > 0 ? double(transferred) / double(total) : 0;
        tellOfTransfer(id, "event.download.progress", {{"id", id}, {"progress", part}});
    });
    // Pages of other sites can start any number, so theirs are forgotten when they have ended.
    const auto forget = [=, isStranger = !jsObject()->callingStranger().isEmpty()] {
        if (isStranger && d->downloads.remove(id) > 0)
            transfer->deleteLater();
    };
    connect(transfer, &KDownloadTask::onSuccess, this, [=] {
        forget();
        tellOfTransfer(id, "event.download.end", {{"id", id}});
    });
    connect(transfer, &KDownloadTask::onError, this, [=](TASKID, const KDownloadErrorInfo& error) {
        forget();
        tellOfFailure(id, "event.download.error", error);
    });
    transfer->attach(number);
    transfer->run();
    return id;
}

void KxJSApiUtilHandler::cancelDownload(KxWebViewJSContext& context)
{
    const QString id = parseContextArgs(context, true)["taskId"].toString();
    if (id.isEmpty())
        return corvane::refuseCall(context, "failed on invalid parameters");
    if (!d->downloads.contains(id) || !isTransferOf(id, context.page()))
        return corvane::refuseCall(context, "download task not found");
    delete d->downloads.take(id);
}

void KxJSApiUtilHandler::isFileDownloadWithCommonUtil(KxWebViewJSContext& context)
{
    context.m_result["result"] = true;
}

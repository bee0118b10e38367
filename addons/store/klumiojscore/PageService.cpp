// Handles the calls of the store's pages, which arrive through KLumioJsApiHost. Results that take time are
// sent to the page as events.

#include "apps/store/KJsPluginLoader.h"
#include "apps/store/KLumioJsApiHost.h"
#include "apps/store/KLumioResApplySDK.h"
#include "apps/store/KLumioResNetworkSDK.h"
#include "platform/PathInside.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "services/domains/OwnHosts.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <QUrl>

namespace {

// Sends an event to the page, if it still exists.
void tellPage(quint64 notifyId, const QString& event, const QVariantMap& data)
{
    // Looks the page up by its number only when the event is delivered in the application's
    // thread, because the page can be closed while a download runs.
    const auto tell = [=] {
        if (KJsApiNotify* const page = KLumioJsApiHost::instance().findApi(notifyId))
            page->notifyEvent(event, data);
    };
    if (qApp)
        QMetaObject::invokeMethod(qApp, tell);
}

QVariantMap refuse(const char* reason)
{
    return {{"ok", false}, {"error", reason}};
}

bool isFromStore(const QUrl& url)
{
    const QUrl store(krt::kcmc::value("ResourceStore", "Url"));
    // The authority includes the port, so the configured host with a different port isn't the same
    // server. Without a configured address the host is empty, and only the second test below can
    // succeed.
    const bool isSameServer =
        !store.host().isEmpty() && url.scheme() == store.scheme() && url.authority() == store.authority();
    return isSameServer || (url.scheme() == "https" && corvane::isOwnHost(url));
}

// Downloads a resource and adds it to the user's templates.
QVariantMap install(const QVariantMap& arguments)
{
    const QString name = arguments.value("name").toString();
    const QString url = arguments.value("url").toString();
    const QString id = arguments.value("id").toString();
    const quint64 page = arguments.value("notifyId").toULongLong();
    // The name becomes part of two paths, in the temporary folder and later in the user's
    // templates. A name such as "../a" would lead out of both.
    if (!platform::isPlainFileName(name))
        return refuse("A file can't have this name.");
    if (!isFromStore(QUrl(url)))
        return refuse("Only files from the store can be downloaded.");

    // Shared with the success callback, which needs the folder until the template is applied.
    // QTemporaryDir deletes the folder when the last reference goes, so a failed download leaves
    // nothing behind either.
    const auto folder = std::make_shared<QTemporaryDir>();
    klumioresnetwork::DownloadArgs request;
    request.resourceArgs.id = id;
    request.resourceArgs.urls = QStringList(url);
    request.resourceArgs.md5 = arguments.value("md5").toString();
    request.saveArgs.saveFilePath = folder->filePath(name);
    // Without a digest from the page there is nothing to compare, and an empty one would match no
    // file.
    request.saveArgs.bCheckMd5 = !request.resourceArgs.md5.isEmpty();
    const auto apply = [=](const QString&, const klumioresnetwork::DownloadSuccessInfo& information) {
        QVariantMap result;
        const auto code = KLumioResApplySDK::getInstance().lumioResApply(
            {{"appId", krt::appName()}, {"type", "template"}},
            {{"id", id}, {"name", name}, {"resourcePath", information.saveFilePath}}, result);
        // The template has been copied to its final place by now, or couldn't be, so the download
        // isn't needed any more.
        folder->remove();
        tellPage(page, code == lumio::NoError ? "installed" : "failed", {{"id", id}});
    };
    const auto tellProgress = [=](const QString&, int percent) {
        tellPage(page, "progress", {{"id", id}, {"percent", percent}});
    };
    const auto tellFailure = [=](const QString&, const klumioresnetwork::DownloadFailInfo& information) {
        tellPage(page, "failed", {{"id", id}, {"error", information.description}});
    };
    // An empty key means that the download wasn't started. Otherwise "ok" only says that it has
    // begun: the outcome follows as an "installed" or "failed" event, and the page can pass the
    // key to "cancel".
    const QString key =
        KLumioResNetworkSDK::getInstance().startDownload(request, apply, tellProgress, tellFailure);
    return {{"ok", !key.isEmpty()}, {"key", key}};
}

} // namespace

extern "C" {

Q_DECL_EXPORT void loadJsapiService()
{
    KLumioResNetworkSDK::getInstance();
    KLumioResApplySDK::getInstance();
}

Q_DECL_EXPORT void onLumioJsCall(const QString& method, const QVariant& arguments, QVariant& result)
{
    // Arguments that aren't a map become an empty one. install() then refuses, because an empty
    // address belongs to no store.
    const QVariantMap values = arguments.toMap();
    if (method == "install")
        result = install(values);
    else if (method == "cancel")
        result = QVariantMap{
            {"ok", KLumioResNetworkSDK::getInstance().cancelDownload(values.value("key").toString())}};
    else
        result = refuse("There is no such method.");
}
}

#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "desktop/KDesktopShortcut.h"
#include "platform/AddressForLog.h"
#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "platform/download/KDownloadMgr.h"
#include "platform/download/KDownloadParams.h"
#include "platform/download/KDownloadTask.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"
#include "ui/draw/ReadPicture.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageCallChecks.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/dispatch/PageTrust.h"

#include <json/json.h>

#include <QCryptographicHash>
#include <QFileInfo>
#include <QStandardPaths>

// Desktop shortcuts that open a page again.

namespace {

constexpr qint64 LargestIcon = 4 << 20;
constexpr int LongestIconSide = 4096; // in pixels

void log(const QString& text, bool isWarning)
{
    const char* const tag = "ApiDesktopShortCutHelper";
    if (isWarning)
        KxLoggerLite::writeWarning(tag, text);
    else
        KxLoggerLite::writeInfo(tag, text);
}

// Writes the outcome into the context's result. An empty error means success.
void answer(KxWebViewJSContext& context, const QString& error)
{
    context.m_result["success"] = error.isEmpty();
    context.m_result["errMsg"] = error.toStdString();
    if (!error.isEmpty())
        log(error, true);
}

struct Shortcut
{
    QString name;
    QString argument;
    bool isArgumentAll; // whether argument is the launcher's whole command line

    QString linkPath() const
    {
        return QStandardPaths::writableLocation(QStandardPaths::DesktopLocation) + '/' + name + ".lnk";
    }
    QString commandLine() const
    {
        return isArgumentAll ? argument : "/quillane plugin://pageBrowser?" + argument + " /:showtofront";
    }
};

// Returns the reason why the request is invalid, or an empty string. Names from pages mustn't lead to other
// folders.
QString problemWith(const QVariantMap& parameters, const QStringList& required)
{
    if (parameters.isEmpty())
        return R"(Please put parameters into the \"params\" object.)";
    for (const QString& key : required) {
        if (!parameters.contains(key))
            return QStringLiteral("error, no key=%1").arg(key);
        if (parameters[key].toString().isEmpty())
            return QStringLiteral("error, key=%1 empty").arg(key);
    }
    return platform::isPlainFileName(parameters["shortCutName"].toString())
               ? QString()
               : QStringLiteral("error, key=shortCutName is no name");
}

Shortcut shortcutFrom(const QVariantMap& parameters)
{
    return {parameters["shortCutName"].toString(), parameters["argument"].toString(),
            parameters["bUseOriginArgument"].toBool()};
}

// Returns whether the file is an image, whatever its name. Other files aren't stored for a page.
bool isIcon(const QByteArray& file)
{
    const QImage picture = readPicture(file);
    return !picture.isNull() && qMax(picture.width(), picture.height()) <= LongestIconSide;
}

// Returns the path for the icon. Each site has its own names, so that it can't replace icons of other sites'
// shortcuts.
QString iconPath(const QString& folder, const QString& name, const QUrl& stranger)
{
    const QByteArray site =
        QCryptographicHash::hash(corvane::siteOf(stranger).toUtf8(), QCryptographicHash::Md5);
    return folder + '/' + (stranger.isEmpty() ? QString() : site.toHex().left(12) + '-') + name;
}

// Returns the error for the page. Pages of other sites learn neither the server's reply, because the server
// can be an internal one, nor the paths of the user's files.
QString iconError(const QString& error, const QUrl& stranger)
{
    if (stranger.isEmpty())
        return error;
    log(error, true);
    return "the icon can't be fetched";
}

// Creates the shortcut and returns the error, or an empty string.
QString writeShortcut(const Shortcut& shortcut, const QString& icon, const QString& description)
{
    if (!QFile::exists(icon))
        return icon + " not exists";
    const QString launcher = krt::dirs::launchExePath();
    QString error;
    const bool isWritten = KDesktopShortcut::createDesktopShortCut(
        launcher, shortcut.commandLine(), QFileInfo(launcher).absolutePath(), icon, description,
        shortcut.linkPath(), 0, error);
    return isWritten ? QString() : error;
}

} // namespace

void KxJSApiUtilHandler::createDesktopShortCut(KxWebViewJSContext& context)
{
    const QVariantMap parameters = context.getMap("params");
    const Shortcut shortcut = shortcutFrom(parameters);
    const QString problem = problemWith(parameters, {"icon", "argument", "shortCutName"});
    if (!problem.isEmpty())
        return answer(context, problem);
    const QString url = parameters["icon"].toString();
    const QString wantedName = parameters["saveIconName"].toString();
    const QString iconName = wantedName.isEmpty() ? url.section('/', -1) : wantedName;
    const QString folder = krt::dirs::addons("data") + "/quillbrowser/downloadIconPath";
    const QUrl stranger = jsObject()->callingStranger();
    if (!platform::makeUserFolder(folder))
        return answer(context, iconError("errorPath=" + folder, stranger));
    if (!krt::ksafe::KProcess::checkUrl(url) || !platform::isPlainFileName(iconName))
        return answer(context, QStringLiteral("error, url=%1, checkUrl").arg(platform::addressForLog(url)));

    log(QStringLiteral("download start, iconUrl=%1, saveIconName=%2")
            .arg(platform::addressForLog(url), wantedName),
        false);
    const QString icon = iconPath(folder, iconName, stranger);
    KDownloadParams request;
    request.setUrl(url)
        .setOperation(KDownloadParams::Get)
        .setLargestSize(LargestIcon)
        .setTag("vekcefbrowser_download")
        .setEnableSSL(true);
    auto* const transfer = new KDownloadTask(this);
    auto answerLater = [this, transfer, call = context](const QString& error) mutable {
        transfer->deleteLater();
        answer(call, error);
        jsObject()->publishResult(call);
    };
    connect(transfer, &KDownloadTask::onSuccess, this, [=]() mutable {
        const QByteArray file = transfer->getData();
        QString error = "the icon is no picture";
        if (!isIcon(file) || !platform::writeWholeFile(icon, file, &error))
            return answerLater(iconError(error, stranger));
        // In the meantime, others can have created a shortcut with the same name.
        const bool mayWrite =
            stranger.isEmpty() ||
            corvane::makesOwnLauncher({"common.util.createDesktopShortCut", parameters, stranger});
        answerLater(mayWrite ? writeShortcut(shortcut, icon, parameters["description"].toString())
                             : QString("permission denied."));
    });
    connect(transfer, &KDownloadTask::onError, this, [=](TASKID, const KDownloadErrorInfo& error) mutable {
        const QString text = QStringLiteral("errorCode=%1,httpStatusCode=%2,description=%3,url=%4")
                                 .arg(QString::number(error.errorCode), QString::number(error.httpStatusCode),
                                      error.description, platform::addressForLog(error.url));
        answerLater(iconError(text, stranger));
    });
    transfer->attach(KDownloadMgr::defaultInstance()->createTask(request));
    transfer->run();
}

void KxJSApiUtilHandler::resolveDesktopShortCut(KxWebViewJSContext& context)
{
    const QVariantMap parameters = context.getMap("params");
    const Shortcut shortcut = shortcutFrom(parameters);
    QString error = problemWith(parameters, {"shortCutName"});
    QString target;
    QString arguments;
    QString icon;
    int iconIndex = 0;
    if (!error.isEmpty() || !KDesktopShortcut::resolveDesktopShortcut(shortcut.linkPath(), target, arguments,
                                                                      icon, iconIndex, error))
        return answer(context, error);
    answer(context, QString());
    context.m_result["currentTarget"] = krt::dirs::launchExePath().toStdString();
    context.m_result["currentTargetArgument"] = shortcut.commandLine().toStdString();
    context.m_result["linkTarget"] = target.toStdString();
    context.m_result["linkTargetArgument"] = arguments.toStdString();
}

void KxJSApiUtilHandler::deleteDesktopShortCut(KxWebViewJSContext& context)
{
    const QVariantMap parameters = context.getMap("params");
    const QString problem = problemWith(parameters, {"shortCutName"});
    const bool isDeleted =
        problem.isEmpty() && KDesktopShortcut::deleteDesktopShortcut(shortcutFrom(parameters).linkPath());
    answer(context, !problem.isEmpty() ? problem : isDeleted ? QString() : "error, remove failed");
}

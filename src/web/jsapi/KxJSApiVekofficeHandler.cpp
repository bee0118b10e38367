#include "web/jsapi/KxJSApiVekofficeHandler.h"

#include "desktop/KScreengrabMgr.h"
#include "platform/Processes.h"
#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "ui/icons/IconPictures.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/PageDialogs.h"

#include <json/json.h>

#include <QClipboard>
#include <QDateTime>
#include <QDir>
#include <QGuiApplication>
#include <QLocale>
#include <QPointer>
#include <QStandardPaths>
#include <QWidget>

namespace {

const corvane::PageNamespace vekoffice("common.vekoffice", corvane::createHandler<KxJSApiVekofficeHandler>);

// The functions that the screenshot add-on offers.
constexpr int ScreenGrabFlags = 0x7E17F7FF;

// Returns the date on which this library was built.
QString releaseDate()
{
    return QLocale::c().toDate(QString(__DATE__).simplified(), "MMM d yyyy").toString("yyyy-MM-dd");
}

// Saves the image in the clipboard and returns the file's path, or an empty string on failure.
QString savePicture(const QString& folder)
{
    const QByteArray png = toPng(QGuiApplication::clipboard()->image());
    const QString name = "VEK" + KxJSApiVekofficeHandler::tr("Screenshot") +
                         QDateTime::currentDateTime().toString("yyyyMMddhhmmss") + ".PNG";
    const QString path = QDir(folder).absoluteFilePath(name);
    return !png.isEmpty() && platform::writeWholeFile(path, png) ? path : QString();
}

} // namespace

void KxJSApiVekofficeHandler::screenShot(KxWebViewJSContext& context)
{
    const QString wanted = parseContextArgs(context, false)["path"].toString();
    // Only one screenshot at a time, because it needs the user.
    static bool isRunning = false;
    if (isRunning || QGuiApplication::mouseButtons() != Qt::NoButton)
        return;
    const QString usual =
        QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation) + "/kvekscreengrab";
    const QString folder = QDir::cleanPath(corvane::expandPathMacros(wanted, usual));
    QString path;
    if (platform::makeUserFolder(folder)) {
        const QWidget* const view = corvane::pageView(*this);
        const QPointer<KxJSApiVekofficeHandler> self(this);
        isRunning = true;
        const int result =
            KScreengrabMgr::instance().trigger(KscrnGrabHelper::DlgType_Plain, nullptr,
                                               {{"vekWId", view ? qint64(view->effectiveWinId()) : 0},
                                                {"from", "corvane_webjs"},
                                                {"flags", ScreenGrabFlags}},
                                               nullptr);
        isRunning = false;
        if (!self)
            return;
        if (result == 1)
            path = savePicture(folder);
    }
    const QFileInfo file(path);
    context.m_result["name"] = file.fileName().toStdString();
    context.m_result["size"] = path.isEmpty() ? "" : std::to_string(file.size());
    // The path contains the user's name.
    if (jsObject()->getSecurityLevel() == KxWebViewSecurity_Own)
        context.m_result["path"] = path.toStdString();
}

void KxJSApiVekofficeHandler::getAppInfo(KxWebViewJSContext& context)
{
    static const QString built = releaseDate();
    const std::pair<const char*, QString> members[] = {
        {"jsApiVersion", "1.3.0"},
        {"appname", QCoreApplication::applicationName()},
        {"componentName", krt::appName()},
        {"channel", KDcInfoCDetail::getMC()},
        {"version", KDcInfoCDetail::getVersion()},
        {"guid", KDcInfoCDetail::getGuid()},
        {"hdid", KDcInfoCDetail::getHdid()},
        {"hdid3", KDcInfoCDetail::getHdid3()},
        {"uuid", KDcInfoCDetail::getUuid()},
        {"computerName", QSysInfo::machineHostName()},
        {"systemUserName", platform::userName()},
        {"testingLevel", krt::kcmc::value("VersionDescription", "type")},
        {"product", krt::kcmc::value("ProductVersionName", "VersionName")},
        {"releaseDate", built},
        {"languageType", krt::i18n::language(1, true)},
        {"platform", "win"}, // on all systems, because pages check it
    };
    for (const auto& [name, value] : members)
        context.m_result[name] = value.toStdString();
}

void KxJSApiVekofficeHandler::openApp(KxWebViewJSContext& context)
{
    context.m_result["callstatus"] = "not implement";
}

void KxJSApiVekofficeHandler::search(KxWebViewJSContext& context)
{
    openApp(context);
}

#include "moc_KxJSApiVekofficeHandler.cpp"

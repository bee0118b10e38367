/*
 * Turns the path of a local URL into a place on disk, with a handler class for each category. A
 * handler splits the path into parts and returns either a folder with a relative path or one
 * complete file path. Paths with too few parts give an empty LocalUrl. Some handlers also refuse
 * requests by the asking page or the resource type, and images named by a token must pass a check
 * of their content too.
 */
#include "web/engine/addresses/LocalUrlCategories.h"

#include "platform/PathInside.h"
#include "platform/krt/kcc.h"
#include "platform/krt/pluginconfig.h"
#include "plugins/services/kpluginplatformutil.h"
#include "runtime/KxLoggerLite.h"
#include "services/domains/ServiceDomains.h"
#include "services/icons/KAppIconConfig.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/addresses/ImagePathToken.h"
#include "web/engine/addresses/KJSLocalUrlConfigMgr.h"
#include "web/engine/addresses/KJSLocalUrlResourceHandlerFactory.h"
#include "web/engine/addresses/ResourceHeaders.h"

#include <QDir>

namespace {

QString commonFolder()
{
    return krt::pluginconfig::getPluginResourcePath("kfecommonresource");
}

// Returns the URL of the server with the suite's public files.
QString contentServer()
{
    return corvane::domainUrl("cdn");
}

// Searches the icon packages before the search folders, so a packaged icon wins over another of
// the same name. Returns an empty string if neither has it.
QString findIconFile(const QString& name)
{
    // The name is appended to folders below, so one with path parts could lead out of them.
    if (!platform::isPlainFileName(name))
        return {};
    const auto& packages = KDrawHelper::getIconSubPackageDirs();
    for (auto package = packages.begin(); package != packages.end(); ++package) {
        for (const QString& folder : package.value()) {
            // The leading ':' makes this a Qt resource path. mid(1) drops the folder's own first
            // character: key "/a" and folder ":/b" give ":/a/b/" and the name.
            const QString path = ':' + package.key() + folder.mid(1) + '/' + name;
            if (QFileInfo::exists(path))
                return path;
        }
    }
    // Only the part after the last dot counts, so "a.b.png" gives "png". A name without a dot
    // never matches a search folder.
    const QString extension = name.contains('.') ? name.section('.', -1) : QString();
    for (const auto& [folder, folderExtension] : KDrawHelper::getIconSearchDir()) {
        const QString path = folder + '/' + name;
        if (!extension.isEmpty() && folderExtension == extension && QFileInfo::exists(path))
            return path;
    }
    return {};
}

} // namespace

bool corvane::mayReadFiles(const QUrl& page)
{
    return page.isEmpty() || page.scheme() == "qrc" || isTrustedPage(page) || isOnLocalUrlHost(page);
}

KJSLocalUrlResourceHandler::LocalUrl
KJSLocalUrlBizCommonResourceHandler::_ParseLocalUrl(const QStringList& segments)
{
    if (segments.size() < 2)
        return {};
    // For "common/js/a.js", the relative path is "js/a.js" and the last value is 7, the length of
    // "common/".
    return {true, commonFolder(), m_urlPath.section('/', 1), {}, segments[0].size() + 1};
}

QString KJSLocalUrlBizCommonResourceHandler::_GetRemoteBaseUrl()
{
    return contentServer();
}

KJSLocalUrlResourceHandler::LocalUrl
KJSLocalUrlGlobalCommonResourceHandler::_ParseLocalUrl(const QStringList&)
{
    // No category precedes the path, so all of it is relative to the shared folder and the length
    // to cut is 0.
    return {true, commonFolder(), m_urlPath, {}, 0};
}

KJSLocalUrlResourceHandler::LocalUrl
KJSLocalUrlAddonsResourceHandler::_ParseLocalUrl(const QStringList& segments)
{
    if (segments.size() < 3)
        return {};
    // The configured folder takes precedence; the plug-in's usual resource folder is used only if
    // none is configured.
    QString folder = KJSLocalUrlConfigMgr::instance().pluginResourcePath(segments[1]);
    if (folder.isEmpty())
        folder = krt::pluginconfig::getPluginResourcePath(segments[1]);
    return {true, folder, m_urlPath.section('/', 2), {}, 0};
}

bool KJSLocalUrlPathResourceHandler::_PreCheck()
{
    // Read once, at the first request, so a later change of the setting has no effect until the
    // program restarts.
    static const bool isEnabled =
        krt::kcc::value(krt::kcc::pluginPerfix() + "cef/localurl/enablePathUrl").toBool();
    if (!isEnabled) {
        logResource(KxLoggerLite::Info(), L"LocalUrlResourceHandler",
                    "KJSLocalUrlPathResourceHandler::_PreCheck", "Path url is not enabled.", {});
        return false;
    }
    return corvane::mayReadFiles(m_askingPage);
}

KJSLocalUrlResourceHandler::LocalUrl
KJSLocalUrlPathResourceHandler::_ParseLocalUrl(const QStringList& segments)
{
    if (segments.size() < 3)
        return {};
    // This Base64 variant has no '/', so an encoded folder stays one part of the path.
    // "path/QzovYQ/b.txt" gives the folder "C:/a" and the file "b.txt".
    const QByteArray folder = QByteArray::fromBase64(segments[1].toUtf8(), QByteArray::Base64UrlEncoding);
    return {true, QString::fromUtf8(folder), m_urlPath.section('/', 2), {}, 0};
}

KJSLocalUrlResourceHandler::LocalUrl
KJSLocalUrlIconResourceHandler::_ParseLocalUrl(const QStringList& segments)
{
    if (segments.size() < 3)
        return {};
    // Parts between the category and the name are ignored. An icon that isn't found still gives a
    // filled result, but with an empty path.
    return {true, {}, {}, findIconFile(segments.last()), 0};
}

// Downloaded icons can contain scripts. In a page or frame, these would have the rights of the suite's local
// pages.
bool KJSLocalUrlAppIconResourceHandler::_PreCheck()
{
    return m_type == IJSApiCefRequest::Image || m_type == IJSApiCefRequest::Favicon ||
           m_type == IJSApiCefRequest::XmlHttpRequest;
}

KJSLocalUrlResourceHandler::LocalUrl
KJSLocalUrlAppIconResourceHandler::_ParseLocalUrl(const QStringList& segments)
{
    if (segments.size() < 2)
        return {};
    return {true, KAppIconConfig::cacheFolder(), segments.last(), {}, 0};
}

QString KJSLocalUrlIconResourceHandler::_GetRemoteBaseUrl()
{
    return contentServer();
}

bool KJSLocalUrlImgPathResourceHandler::_PreCheck()
{
    if (m_type == IJSApiCefRequest::Image)
        return true;
    warn("KJSLocalUrlImgPathResourceHandler::_PreCheck", "Resource type of imgpath request is not allowed.",
         {{"type", QString::number(m_type)}});
    return false;
}

KJSLocalUrlResourceHandler::LocalUrl
KJSLocalUrlImgPathResourceHandler::_ParseLocalUrl(const QStringList& segments)
{
    if (segments.size() != 2)
        return {};
    constexpr char Operation[] = "KJSLocalUrlImgPathResourceHandler::_ParseLocalUrl";
    ImagePathToken::Failure failure;
    const QString name = ImagePathToken::decode(segments[1], failure);
    if (failure != ImagePathToken::None) {
        warn(Operation,
             failure == ImagePathToken::NotDecoded ? "Imgpath url decode failed."
                                                   : "Imgpath url decrypt failed.",
             {});
        return {};
    }
    // Even a token that decodes correctly may only name a file below the data folder; pathInside()
    // gives an empty path for others.
    const QString root =
        QDir::cleanPath(kpluginplatformutil::getAbsolutePluginPlatformPath(PluginPlatformPath::Data, true));
    const QString path = platform::pathInside(root, name);
    if (path.isEmpty()) {
        warn(Operation, "Imgpath is not in required directory.", {});
        return {};
    }
    return {true, {}, {}, path, 0};
}

// Returns whether the file is an image, whatever its name is.
bool KJSLocalUrlImgPathResourceHandler::_CheckFileType()
{
    constexpr struct
    {
        const char* suffix;
        const char* start;
    } Types[] = {{"jpg", "\xFF\xD8"}, {"jpeg", "\xFF\xD8"}, {"png", "\x89PNG\r\n\x1A\n"}};

    // Suffix and content must agree: a JPEG file named "a.png" is refused. A file without a suffix
    // is refused without a log entry.
    const QString suffix = m_info.suffix().toLower();
    if (suffix.isEmpty())
        return false;
    const char* message = "File type is not allowed.";
    for (const auto& type : Types) {
        if (suffix != QLatin1String(type.suffix))
            continue;
        const QByteArray start = type.start;
        // peek() leaves the read position at the start, so the data can still be read in full
        // afterwards. A file shorter than the signature doesn't match.
        if (m_file.peek(start.size()) == start)
            return true;
        message = "File type mismatch with file content.";
    }
    warn("KJSLocalUrlImgPathResourceHandler::_CheckFileType", message, {{"path", m_path}});
    return false;
}

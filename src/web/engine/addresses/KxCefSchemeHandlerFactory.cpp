#include "web/engine/addresses/KxCefSchemeHandlerFactory.h"

#include "platform/PathInside.h"
#include "plugins/manager/KPluginManager.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/values/KJSApiUtil.h"
#include "web/engine/addresses/KxCefSchemeHandlerAdapter.h"
#include "web/engine/addresses/LocalUrlCategories.h"
#include "web/engine/host/IJSApiCefBrowser.h"

#include <QFileInfo>
#include <QIcon>
#include <QUrl>

namespace {

constexpr int LargestSide = 1024;

// Returns the folder of the plug-in whose page the browser shows, or an empty string.
QString pluginFolder(int browserId)
{
    const QString name = KJSApiUtil::getBrowsersGroupNameByBrowserId(browserId);
    const KPluginManager* const plugins = name.isEmpty() ? nullptr : KPluginManager::getInstance();
    return plugins && plugins->getPlugin(name) ? plugins->getPluginPath(name, true) : QString();
}

// Returns the plug-in's own file for an icon that its page requests, or an empty string.
QString pluginIconFile(int browserId, const QStringList& segments)
{
    const QString folder = pluginFolder(browserId);
    if (folder.isEmpty())
        return {};
    const QString name = QString("icons/%1x%2/%3.").arg(segments[1], segments[2], segments[3]);
    for (const char* const extension : {"svg", "png"}) {
        const QString path = platform::pathInside(folder, name + extension);
        if (QFileInfo(path).isFile())
            return path;
    }
    return {};
}

} // namespace

HRESULT KxCefSchemeHandlerFactory::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiResourceHandlerFactory>(this, identifier, object);
}

HRESULT KxCefSchemeHandlerFactory::Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame,
                                          IJSApiCefRequest* request, IJSApiResourceHandler** handler)
{
    const int browserId = browser ? browser->GetIdentifier() : -1;
    const QString url = request ? request->GetURL() : QString();
    const QSize size = iconSize(segmentsOf(url));
    const bool isLarge = qMax(size.width(), size.height()) > corvane::limits::LargestIconSide;
    if (isLarge && frame && !corvane::mayReadFiles(QUrl(frame->GetURL())))
        return S_OK;
    const QByteArray png = getSchemeData(browserId, url);
    if (!png.isNull())
        *handler = kbase::create<KxCefSchemeHandlerAdapter>(png).detach();
    return S_OK;
}

QByteArray KxCefSchemeHandlerFactory::getSchemeData(int browserId, const QString& url) const
{
    const QStringList segments = segmentsOf(url);
    if (segments.size() == 3 && segments[0] == "prop")
        return toPng(KDrawHelper::getImageFromTheme(segments[1], segments[2], QImage()));
    const QSize size = iconSize(segments);
    if (size.isEmpty())
        return {};
    // The plug-in's file replaces the theme's icon. Added to it, it would be ignored if the theme has the
    // same size.
    const QString own = pluginIconFile(browserId, segments);
    const QIcon icon = own.isEmpty() ? KDrawHelper::loadIcon(segments[3]) : QIcon(own);
    return toPng(iconPixels(icon, size).toImage());
}

QSize KxCefSchemeHandlerFactory::iconSize(const QStringList& segments) const
{
    const bool isIcon = segments.size() == 4 && segments[0] == "icon";
    return isIcon ? sizeOf(segments[1], segments[2]) : QSize();
}

QStringList KxCefSchemeHandlerFactory::segmentsOf(const QString& url)
{
    const QUrl parsed(url);
    return parsed.authority() == "skin" ? parsed.path(QUrl::FullyDecoded).split('/', Qt::SkipEmptyParts)
                                        : QStringList();
}

QSize KxCefSchemeHandlerFactory::sizeOf(const QString& width, const QString& height)
{
    const QSize size(width.toInt(), height.toInt());
    const bool isUsable =
        size.width() > 0 && size.height() > 0 && size.width() <= LargestSide && size.height() <= LargestSide;
    return isUsable ? size : QSize();
}

#include "web/engine/addresses/KxCefSchemeHandlerFactory.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "web/engine/addresses/KxCefSchemeHandlerAdapter.h"
#include "web/engine/host/IJSApiCefBrowser.h"

#include <QBuffer>
#include <QIcon>
#include <QUrl>

namespace {

constexpr int LargestSide = 1024;

template<typename Picture>
QByteArray toPng(const Picture& picture)
{
    QByteArray png;
    QBuffer buffer(&png);
    if (!picture.isNull())
        picture.save(&buffer, "PNG");
    return png;
}

} // namespace

HRESULT KxCefSchemeHandlerFactory::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiResourceHandlerFactory>(this, identifier, object);
}

HRESULT KxCefSchemeHandlerFactory::Create(IJSApiCefBrowser* browser, IJSApiCefFrame*,
                                          IJSApiCefRequest* request, IJSApiResourceHandler** handler)
{
    const int browserId = browser ? browser->GetIdentifier() : -1;
    const QByteArray png = request ? getSchemeData(browserId, request->GetURL()) : QByteArray();
    if (!png.isNull())
        *handler = kbase::create<KxCefSchemeHandlerAdapter>(png).detach();
    return S_OK;
}

QByteArray KxCefSchemeHandlerFactory::getSchemeData(int, const QString& url) const
{
    const QStringList segments = segmentsOf(url);
    if (segments.size() == 3 && segments[0] == "prop")
        return toPng(KDrawHelper::getImageFromTheme(segments[1], segments[2], QImage()));
    if (segments.size() != 4 || segments[0] != "icon")
        return {};
    const QSize size = sizeOf(segments[1], segments[2]);
    return size.isEmpty() ? QByteArray() : toPng(KDrawHelper::loadIcon(segments[3]).pixmap(size));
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

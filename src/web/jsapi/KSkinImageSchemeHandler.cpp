#include "web/jsapi/KSkinImageSchemeHandler.h"

#include "web/engine/addresses/KxCefScinimgHandlerFactory.h"

#include <cstring>
#include <new>

QString KSkinImageSchemeHandler::schemeName()
{
    return "skinimg";
}

QString KSkinImageSchemeHandler::getMIMEFromPath(const QString&)
{
    return "image/png";
}

void KSkinImageSchemeHandler::getDataFromPath(const QString& url, char** data, qint64* size)
{
    *data = nullptr;
    *size = 0;
    const QByteArray png = getSkinIconData(KxCefSchemeHandlerFactory::segmentsOf(url));
    if (png.isNull())
        return;
    *data = static_cast<char*>(::operator new(std::size_t(png.size())));
    *size = png.size();
    std::memcpy(*data, png.constData(), std::size_t(png.size()));
}

QUrl KSkinImageSchemeHandler::toQrcPath(const QString&)
{
    return {};
}

QMap<QString, QString> KSkinImageSchemeHandler::getHeaderMap(const QString&, const QString&)
{
    return {{"Access-Control-Allow-Origin", "*"}};
}

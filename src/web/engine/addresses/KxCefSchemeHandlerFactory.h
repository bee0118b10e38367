#pragma once

#include "platform/Export.h"
#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QStringList>

class QUrl;

// Serves the theme's images to pages, as PNG:
//   quillimg://skin/prop/<theme class>/<property>
//   quillimg://skin/icon/<width>/<height>/<icon name>
// Pages of a plug-in get the plug-in's own file icons/<width>x<height>/<icon name>.svg or .png if there is
// one.
class KxCefSchemeHandlerFactory : public IJSApiResourceHandlerFactory
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                   IJSApiResourceHandler** handler) override;

    // Returns the PNG data, or null if there is no image for this URL.
    virtual QByteArray getSchemeData(int browserId, const QString& url) const;
    // Returns the size of the icon that the parts of a URL's path request, or an empty one.
    virtual QSize iconSize(const QStringList& segments) const;

    // Returns the parts of the URL's path, or an empty list if its host isn't "skin".
    CORVANE_PART_EXPORT static QStringList segmentsOf(const QString& url);
    // Returns the size, or an empty one if a side isn't a positive number or is too large.
    static QSize sizeOf(const QString& width, const QString& height);
};

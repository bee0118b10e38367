#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QStringList>

class QUrl;

// Gives pages the theme's pictures, as PNG:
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

    // Null when the address means no picture.
    virtual QByteArray getSchemeData(int browserId, const QString& url) const;

    // The names in the path of an address of the skin; none of any other.
    static QStringList segmentsOf(const QString& url);
    // A picture that is larger than that would only use up memory: null for it and for no size.
    static QSize sizeOf(const QString& width, const QString& height);
};

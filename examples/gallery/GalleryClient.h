#pragma once

#include "services/cloud/KClientSvrProxy.h"

class KxUtilWebWidgetFactoryBase;

// Opens pages in windows for the gallery's web pages.
class GalleryClient : public KClientSvrProxy
{
    Q_OBJECT

public:
    using KClientSvrProxy::KClientSvrProxy;

    void addBrowserPage(QWidget* parent, const QString& url, bool isToolBarVisible,
                        const QVariantMap& extra) override;
    // Creates small windows, which stay above the page's own window.
    static KxUtilWebWidgetFactoryBase& smallWindows();
};

#pragma once

#include "services/cloud/KClientSvrProxy.h"

class KxUtilWebWidgetFactoryBase;

// What the gallery offers pages that want others opened: a window with the page.
class GalleryClient : public KClientSvrProxy
{
    Q_OBJECT

public:
    using KClientSvrProxy::KClientSvrProxy;

    void addBrowserPage(QWidget* parent, const QString& url, bool isToolBarVisible,
                        const QVariantMap& extra) override;
    // The same small, above the page's own window.
    static KxUtilWebWidgetFactoryBase& smallWindows();
};

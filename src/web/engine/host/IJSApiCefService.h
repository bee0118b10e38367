#pragma once

#include "web/engine/host/IJSApiCefClient.h"

class IJSApiBrowsersGroup;
class IKJSLocalHandler;
class QWidget;

struct JSApiWindowInfo
{
    QWidget* parent = nullptr;
    QRect geometry;
    QString name;
};

struct JSApiBrowserSettings
{
    quint32 backgroundColor = 0; // ARGB, or 0 for the engine's own
    bool allowsAllOrigins = false;
    bool notifiesPopup = false;
    bool isJsApiEnabled = false;
    bool tellsDragRegions = false; // whether OnDraggableRegionsChanged() is called
    QStringList scripts;           // that run in every page before its own
};

struct JSApiRequestContextSettings
{
    QString cachePath; // if empty, nothing is stored
    bool ignoresCertificateErrors = false;
};

// The browser engine.
class IJSApiCefService : public IUnknown
{
public:
    virtual HRESULT CreateBrowser(const JSApiWindowInfo& window, IJSApiCefClient* client, const QString& url,
                                  const JSApiBrowserSettings& settings, IJSApiCefRequestContext* context,
                                  IJSApiCefMessageRouterBrowserSideHandler* queries,
                                  IKJSLocalHandler* localHandler, IJSApiBrowsersGroup* group) = 0;
    virtual HRESULT CreateRequestContext(const JSApiRequestContextSettings& settings,
                                         IJSApiCefRequestContext** context) = 0;
    virtual QString GetUserAgent() = 0;
    // Closes every browser. The engine can't be started again.
    virtual void Shutdown() = 0;
};

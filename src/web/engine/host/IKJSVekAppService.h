#pragma once

#include "platform/kbase/IUnknown.h"

#include <QMap>
#include <QString>
#include <QStringList>

#include <functional>

class IJSApiCefBrowser;
class IJSApiResourceHandlerFactory;

// The services that a program offers to the JavaScript core that it has loaded.
class IKJSVekAppService : public IUnknown
{
public:
    static constexpr GUID iid{"70DEFB73-9658-4241-9267-E2471DAC30A6"};

    virtual QString browserPipeName() = 0;
    // Sends a usage report, but only for one in oneIn users.
    virtual HRESULT reportEvent(const QString& name, const QMap<QString, QString>& values, int oneIn) = 0;
    virtual HRESULT postIpcEvent(const qint32* value) = 0;
    virtual QStringList rendererSwitches() = 0;
    virtual IUnknown* extensionManager() = 0;
    virtual int launchBrowserProcess(const QString& pipeName) = 0;
    virtual qint32 rendererSwitchFlag() = 0;
    virtual HRESULT createLocalUrlHandlers(IJSApiResourceHandlerFactory** factory) = 0;
    virtual HRESULT createFileHandlers(const QString& urlPrefix, const QString& folder,
                                       IJSApiResourceHandlerFactory** factory) = 0;
    // Calls `add` with factories that serve the files of the browser's group, if the group has an
    // IJSApiPageSource.
    virtual HRESULT registerPageHostFiles(IJSApiCefBrowser* browser,
                                          const std::function<void(IJSApiResourceHandlerFactory*)>& add) = 0;
};

#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/KCefHexfold.h"
#include "web/engine/host/IKJSVekAppService.h"

#include <QObject>

// The services that this program offers to the JavaScript core: names and switches for the process that
// browsers share, usage reports, files for pages, and events from other processes.
class KJSVekAppService : public IKJSVekAppService
{
public:
    // Returns the object that events are posted to. It doesn't handle them itself; install an event filter.
    QObject* eventHub() { return &m_eventHub; }

    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    QString browserPipeName() override;
    HRESULT reportEvent(const QString& name, const QMap<QString, QString>& values, int oneIn) override;
    HRESULT postIpcEvent(const qint32* value) override;
    QStringList rendererSwitches() override;
    IUnknown* extensionManager() override;
    int launchBrowserProcess(const QString& pipeName) override;
    qint32 rendererSwitchFlag() override;
    HRESULT createLocalUrlHandlers(IJSApiResourceHandlerFactory** factory) override;
    HRESULT createFileHandlers(const QString& urlPrefix, const QString& folder,
                               IJSApiResourceHandlerFactory** factory) override;
    HRESULT registerPageHostFiles(IJSApiCefBrowser* browser,
                                  const std::function<void(IJSApiResourceHandlerFactory*)>& add) override;

private:
    KCefHexfold m_options;
    QObject m_eventHub;
};

// Returns the pipe of the browser host process for this user and version. Programs with different settings
// for that process have different pipes.
QString browserPipeName();
// Returns the command-line switches of the browser host process.
QStringList rendererSwitchList();

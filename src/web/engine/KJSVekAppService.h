#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/KCefHexfold.h"
#include "web/engine/host/IKJSVekAppService.h"

#include <QObject>

// What the JavaScript core asks of the program that loads it: names and switches for the process that
// browsers share, reports, and a way for its events into the program.
class KJSVekAppService : public IKJSVekAppService
{
public:
    // Where posted events arrive; it handles none itself.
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

// The pipe that the browser host process of this user and version listens on. Programs that differ in what it
// is made of have one each.
QString browserPipeName();
// What that process is told on its command line.
QStringList rendererSwitchList();

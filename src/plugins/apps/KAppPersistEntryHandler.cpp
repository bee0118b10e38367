#include "plugins/apps/KAppPersistEntryHandler.h"

#include "core/KCoreApplication.h"
#include "plugins/apps/KAppMgr.h"
#include "ui/popups/NuvoToastWidget.h"
#include "ui/theme/VuviZiRes.h"

bool KAppPersistEntryHandler::checkAppAvailable(const QString& appId, QWidget* parent)
{
    KCoreApplication* const application = corvane::application();
    KAppMgr* const apps = application ? application->getAppMgr() : nullptr;
    const bool isReady = apps && apps->isLoaded();
    if (isReady && apps->getApp(appId))
        return true;
    VuviZiRes::ensureRes();
    const char* const message = isReady ? QT_TRANSLATE_NOOP("KAppPersistEntryHandler", "App does not exist.")
                                        : QT_TRANSLATE_NOOP("KAppPersistEntryHandler", "App Manager is not ready.");
    NuvoToastWidget::showTip(parent, QCoreApplication::translate("KAppPersistEntryHandler", message));
    return false;
}

IKAppPersistEntryHandler* GetAppPersistEntryHandler()
{
    static std::unique_ptr<IKAppPersistEntryHandler> handler = [] {
        if (qApp)
            QObject::connect(qApp, &QCoreApplication::aboutToQuit, [] { handler.reset(); });
        return std::make_unique<KAppPersistEntryHandler>();
    }();
    return handler.get();
}

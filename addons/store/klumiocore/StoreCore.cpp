// The template store of a program. After the host has loaded this library and called StartLumioCore(), it can
// open the store with lumio::NuvoLumioCoreMgr.

#include "apps/store/KLumioCoreInterface.h"
#include "apps/store/KLumioJsServiceLoader.h"
#include "apps/store/NuvoLumioCoreMgr.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppRunner.h"
#include "plugins/manager/KPluginManager.h"

#include <QApplication>
#include <QWidget>

#include <memory>

namespace {

const QString InstanceName = QStringLiteral("vek_liteLumiocoreImpl");
const QString Shop = QStringLiteral("lumioresourceshop");

// Starts the store, which is an app.
class StoreCore : public QObject, public lumio::KLumioCoreInterface
{
public:
    explicit StoreCore(QObject* parent)
        : QObject(parent)
    {
        KPluginManager::registerPluginInstanceObject(InstanceName, this);
        connect(qApp, &QCoreApplication::aboutToQuit, this,
                [] { KPluginManager::unRegisterPluginInstanceObject(InstanceName); });
        KLumioJsServiceLoader::instance().loadLumioJsapiService();
        // Tells the store's manager that it is ready.
        if (QObject* const manager = lumio::NuvoLumioCoreMgr::Instance()) {
            QMetaObject::invokeMethod(manager, "notifyLumioCoreInit");
            QMetaObject::invokeMethod(manager, "notifyTqlInit");
        }
    }

    void openResourceShop(QVariantMap& parameters) override
    {
        KAppMgr* const apps = KAppMgr::getInstance();
        if (!apps)
            return;
        const auto open = [apps, wish = parameters] {
            const auto context = std::make_shared<KAppContext>();
            context->host = QApplication::activeWindow();
            context->src = wish.value("from", "store").toString();
            context->args = wish;
            if (KAppRunner* const runner = apps->getAppRunner())
                runner->runApp(Shop, context, nullptr, 0);
        };
        // Replaces an earlier request that is still waiting, so that only one window opens.
        m_waiting = std::make_unique<QObject>();
        if (apps->getApp(Shop) || !apps->waitForApps(m_waiting.get(), open))
            open();
    }

private:
    std::unique_ptr<QObject> m_waiting; // the context of a request that waits for the list of apps
};

} // namespace

extern "C" Q_DECL_EXPORT void StartLumioCore()
{
    if (qApp && !KPluginManager::getPluginInstanceObject(InstanceName))
        new StoreCore(qApp);
}

#include "desktop/TipsClient.h"

#include "core/AddOnFunction.h"
#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "desktop/KWindowsStateProxy.h"
#include "platform/krt/kcmc.h"
#include "plugins/manager/KPluginManager.h"

#include <QLibrary>

namespace {

const QString AddOn = QStringLiteral("ktipsclientmanager");
constexpr char ProxyProperty[] = "__KWindowsStateProxy__";

ITipsClientManager* registeredManager()
{
    return dynamic_cast<ITipsClientManager*>(KPluginManager::getPluginInstanceObject(AddOn));
}

} // namespace

ITipsClientManager* tipsClientMgrInstance()
{
    KCoreApplication* const application = corvane::application();
    if ((application && application->isInPreviewMode()) || !krt::kcmc::support("VekClientTips") ||
        krt::kcmc::support("ShieldingTips"))
        return nullptr;
    if (KPluginManager::getPluginInstanceObject(AddOn))
        return registeredManager();
    // Never deleted, because the add-on stays loaded. Its function registers the manager with the plug-in
    // manager.
    static auto* const library = new QSharedPointer<QLibrary>;
    if (!*library)
        *library = KLibraries::holdAddOn(AddOn);
    const auto create = corvane::functionOf<decltype(&CreateClientObjFunc)>(*library, "CreateClientObjFunc");
    if (!create)
        return nullptr;
    create();
    return registeredManager();
}

IKWindowsState* windowsStateProxyInstance()
{
    KCoreApplication* const application = corvane::application();
    if (!application || !krt::kcmc::support("VekClientTips"))
        return nullptr;
    if (auto* const known = application->property(ProxyProperty).value<QObject*>())
        return qobject_cast<KWindowsStateProxy*>(known);
    auto* const proxy = new KWindowsStateProxy(application);
    application->setProperty(ProxyProperty, QVariant::fromValue<QObject*>(proxy));
    return proxy;
}

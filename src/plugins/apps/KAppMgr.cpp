#include "plugins/apps/KAppMgr.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "core/PluginFinder.h"
#include "core/ProgramStart.h"
#include "platform/krt/krt.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgrPrivate.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/kpluginconfig.h"
#include "runtime/threads/KThreadTiming.h"

#include <QTimer>

namespace {

constexpr char InstanceProperty[] = "__CORVANE_KAppManager__";
const QString AddOn = QStringLiteral("kappmgr");

// Returns the folder of this program's own add-on, or else of the one for all programs.
QString addOnFolder()
{
    const QString folder = kpluginconfig::getPluginPath(AddOn, {});
    return folder.isEmpty() ? kpluginconfig::getPluginPath(AddOn, "zarn") : folder;
}

} // namespace

KAppMgr* KAppMgr::getInstance()
{
    QCoreApplication* const application = QCoreApplication::instance();
    if (!application || QCoreApplication::closingDown())
        return nullptr;
    if (auto* const known = application->property(InstanceProperty).value<QObject*>())
        return qobject_cast<KAppMgr*>(known);
    auto* const manager = new KAppMgr(application);
    application->setProperty(InstanceProperty, QVariant::fromValue<QObject*>(manager));
    connect(application, &QCoreApplication::aboutToQuit, manager, &KAppMgr::term);
    return manager;
}

KAppMgr::KAppMgr(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<KAppMgrPrivate>())
{
    qRegisterMetaType<KAppContext>("KAppContext");
    if (const KThreadTiming* const start = corvane::comingStart())
        connect(start, &KThreadTiming::threadTiming, this, &KAppMgr::onThreadTiming, Qt::QueuedConnection);
    else
        QTimer::singleShot(0, this, &KAppMgr::onThreadTiming);
}

KAppMgr::~KAppMgr()
{
    // The add-on unregisters its object during this call.
    d->impl = nullptr;
    if (const auto destroy =
            corvane::functionOf<decltype(&DestroyAppImplInst)>(d->library, "DestroyAppImplInst"))
        destroy();
}

void KAppMgr::onThreadTiming()
{
    init();
}

void KAppMgr::init()
{
    if (!isInited())
        load();
}

void KAppMgr::load()
{
    if (!d->library) {
        const QString folder = addOnFolder();
        if (!folder.isEmpty())
            d->library = KLibraries::holdFile(folder + '/' + krt::getLibFileName(AddOn));
    }
    const auto create = corvane::functionOf<decltype(&CreateAppImplInst)>(d->library, "CreateAppImplInst");
    if (create && !d->hasCreated) {
        d->hasCreated = true;
        create();
        if (IKPluginKeeper* const keeper = IKPluginKeeper::current())
            keeper->registerPluginApiToJs("AppMgr", corvane::functionOf<IKPluginKeeper::ApiCreator>(
                                                        d->library, "GetExtensionJsApiObj"));
    }
    if (d->impl && !d->impl->isInited())
        d->impl->init();
}

bool KAppMgr::isInited() const
{
    return d->impl && d->impl->isInited();
}

bool KAppMgr::isLoaded() const
{
    return d->impl && d->impl->isLoaded();
}

bool KAppMgr::waitForApps(QObject* context, const std::function<void()>& function)
{
    const KPluginManager* const plugins = KPluginManager::getInstance();
    if (plugins && !plugins->isForbidden() && !plugins->isLoadFinished())
        return corvane::pluginFinder().whenListed(context, [=] {
            if (!waitForApps(context, function))
                function();
        });
    // The add-on itself may be a plug-in.
    init();
    if (!isInited() || isLoaded())
        return false;
    auto* const waiting = new QObject(context);
    connect(this, &KAppMgr::loadFinished, waiting, [=] {
        disconnect(waiting);
        waiting->deleteLater();
        function();
    });
    return true;
}

void KAppMgr::term()
{
    if (d->impl)
        d->impl->term();
}

void KAppMgr::registerAppMgrImpl(QObject* implementation)
{
    using AppMgr::IKAppMgr;
    unRegisterAppMgrImpl();
    auto* const impl = qobject_cast<IKAppMgr*>(implementation);
    d->impl = impl;
    if (!impl)
        return;
    connect(impl, &IKAppMgr::loadFinished, this, &KAppMgr::loadFinished);
    connect(impl, &IKAppMgr::initFinished, this, &KAppMgr::initFinished);
    connect(impl, &IKAppMgr::appSearchFinished, this, &KAppMgr::appSearchFinished);
    connect(impl, &IKAppMgr::loadIconFinished, this, &KAppMgr::loadIconFinished);
    connect(impl, &IKAppMgr::updateAppConfigFinished, this, &KAppMgr::updateAppConfigFinished);
    connect(impl, &IKAppMgr::appListChanged, this, &KAppMgr::appListChanged);
    impl->init();
}

void KAppMgr::unRegisterAppMgrImpl()
{
    if (d->impl)
        disconnect(d->impl, nullptr, this, nullptr);
    d->impl = nullptr;
}

void KAppMgr::registerAppNofityFilter(AppMgr::IKAppNotifyFilter* filter)
{
    if (!d->filters.contains(filter))
        d->filters << filter;
}

void KAppMgr::unRegisterAppNofityFilter(AppMgr::IKAppNotifyFilter* filter)
{
    d->filters.removeAll(filter);
}

void KAppMgr::fireAppNotify(AppMgr::KAppNotify* notification)
{
    const auto filters = d->filters;
    for (AppMgr::IKAppNotifyFilter* const filter : filters) {
        // A filter may have unregistered another one.
        if (d->filters.contains(filter))
            filter->onAppNotify(notification);
    }
}

#include "moc_KAppMgr.cpp"

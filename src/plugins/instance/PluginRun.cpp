#include "plugins/instance/PluginRun.h"

#include "platform/krt/krt.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/instance/IRunner.h"
#include "plugins/instance/IRunnerMgr.h"
#include "plugins/instance/PluginDownload.h"
#include "plugins/instance/PluginLog.h"

#include <QFile>
#include <QPointer>

PluginRun::PluginRun(KPlugin* plugin, const Attribute& attribute)
    : m_plugin(plugin)
    , m_attribute(attribute)
{}

uint PluginRun::run(const QVariantMap& newContext)
{
    const QString who = QString("name:%1,version:%2").arg(m_attribute.name, m_attribute.version);
    if (status == KPlugin::Run_Running) {
        logPluginWarning("KPluginPrivate::run " + who + ",is running");
        return status;
    }
    if (status == KPlugin::Run_Succeed && m_plugin->state() == KPlugin::Loaded) {
        logPluginWarning("KPluginPrivate::run " + who + ",has run,just invoke");
        invoke(newContext.value("RunningParams").toMap());
        return KPlugin::Run_Succeed;
    }
    context = newContext;
    status = KPlugin::Run_Running;
    const QPointer<PluginRun> guard(this);
    if (m_plugin->state() == KPlugin::Loaded)
        startRunner();
    else
        // Updates a plug-in with a dynamic address before it starts, instead of for the next start.
        runWhenLoaded(hasDynamicUrl(m_attribute) ? KPlugin::Option_Default : KPlugin::Option_OnlyLocal);
    return guard ? status.load() : uint(KPlugin::Run_Failed);
}

// If the plug-in isn't on this machine, a local-only load is followed by one that downloads it.
void PluginRun::runWhenLoaded(uint options)
{
    const auto goOn = [this, options](KPlugin::State outcome) {
        if (outcome == KPlugin::Loaded)
            startRunner();
        else if (outcome == KPlugin::Invalid && options == KPlugin::Option_OnlyLocal)
            runWhenLoaded(KPlugin::Option_Default);
        else
            finish(KPlugin::Run_Failed);
    };
    const QPointer<PluginRun> guard(this);
    const KPlugin::State now = m_plugin->load(options, KPlugin::Load_Manual);
    if (guard && now == KPlugin::Loading)
        waitForLoad(goOn);
    else if (guard)
        goOn(now);
}

void PluginRun::stop()
{
    if (endWaiting(m_waiter))
        finish(KPlugin::Run_Failed);
}

QObject* PluginRun::newWaiter()
{
    endWaiting(m_waiter);
    return m_waiter = new QObject(this);
}

bool PluginRun::endWaiting(QObject* waiter)
{
    if (!waiter || waiter != m_waiter)
        return false;
    m_waiter->deleteLater();
    m_waiter = nullptr;
    return true;
}

// Calls ended once, with the result of the current load.
void PluginRun::waitForLoad(std::function<void(KPlugin::State outcome)> ended)
{
    QObject* const waiter = newWaiter();
    const auto end = [this, waiter, ended](KPlugin::State outcome) {
        if (endWaiting(waiter))
            ended(outcome);
    };
    connect(m_plugin, &KPlugin::loadSuccess, waiter, [end] { end(KPlugin::Loaded); });
    connect(m_plugin, &KPlugin::loadFailed, waiter, [end] { end(KPlugin::Invalid); });
    connect(m_plugin, &KPlugin::loadCanceled, waiter, [end] { end(KPlugin::Uninit); });
}

// Waits for the runner manager, which is being loaded, unless the program quits or stop() is called before.
void PluginRun::waitForRunner(IKPluginKeeper* keeper)
{
    QObject* const waiter = newWaiter();
    const auto end = [this, waiter] {
        if (endWaiting(waiter))
            startRunner();
    };
    connect(keeper, &IKPluginKeeper::runnerLoadFinished, waiter, end);
    connect(keeper, &QObject::destroyed, waiter, end);
    connect(m_plugin, &KPlugin::loadCanceled, waiter, end);
}

void PluginRun::startRunner()
{
    IKPluginKeeper* const keeper = m_plugin->state() == KPlugin::Loaded ? IKPluginKeeper::current() : nullptr;
    if (keeper && !keeper->isRunnerLoadFinished())
        return waitForRunner(keeper);
    IRunnerMgr* const runners = keeper ? keeper->getRunnerManager() : nullptr;
    const QPointer<PluginRun> guard(this);
    const bool isStarted = runners && runners->runnerCount() > 0 && runners->runPlugin(m_plugin);
    // The runner may have reported a result already.
    if (guard && !isStarted && status == KPlugin::Run_Running)
        finish(KPlugin::Run_Failed);
}

void PluginRun::finish(KPlugin::RunStatus outcome)
{
    status = outcome;
    addNameSpaceTojs();
    logPluginWarning(QString("KPluginPrivate::onRunPluginFinished name:%1,version:%2,run status:%3")
                         .arg(m_attribute.name, m_attribute.version, QString::number(outcome)));
    if (outcome == KPlugin::Run_Succeed || outcome == KPlugin::Run_Failed)
        Q_EMIT m_plugin->runFinish(outcome == KPlugin::Run_Succeed);
}

void PluginRun::invoke(const QVariantMap& parameters)
{
    if (status != KPlugin::Run_Succeed || !runner)
        return;
    const QPointer<PluginRun> guard(this);
    runner->invoke(parameters);
    if (guard)
        Q_EMIT m_plugin->invoke(parameters);
}

void PluginRun::addNameSpaceTojs()
{
    if (m_attribute.api_namespace.isEmpty() || status != KPlugin::Run_Succeed || m_attribute.type != "dll")
        return;
    const QString library = m_plugin->localPath() + '/' + krt::getLibFileName(m_attribute.name);
    IKPluginKeeper* const keeper = IKPluginKeeper::current();
    if (keeper && QFile::exists(library))
        keeper->registerPluginApiToJs(m_attribute.api_namespace, nullptr);
    else
        logPluginWarning(
            QString("KPluginPrivate::addNameSpaceTojs name:%1,version:%2,strNamespace:%3 strDllPath:%4")
                .arg(m_attribute.name, m_attribute.version, m_attribute.api_namespace, library));
}

#include "moc_PluginRun.cpp"

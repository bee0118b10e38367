#include "platform/krt/krt.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/instance/IRunner.h"
#include "plugins/instance/IRunnerMgr.h"
#include "plugins/instance/KPluginPrivate.h"
#include "plugins/instance/PluginLog.h"

#include <QFile>

uint KPluginPrivate::run(const QVariantMap& context)
{
    const QString who = QString("name:%1,version:%2").arg(m_attribute.name, m_attribute.version);
    if (runStatus == KPlugin::Run_Running) {
        logPluginWarning("KPluginPrivate::run " + who + ",is running");
        return runStatus;
    }
    if (runStatus == KPlugin::Run_Succeed && state() == KPlugin::Loaded) {
        logPluginWarning("KPluginPrivate::run " + who + ",has run,just invoke");
        invokeRunner(context.value("RunningParams").toMap());
        return KPlugin::Run_Succeed;
    }
    runContext = context;
    runStatus = KPlugin::Run_Running;
    const QPointer<KPluginPrivate> guard(this);
    if (state() == KPlugin::Loaded)
        startRunner();
    else
        runWhenLoaded(true);
    return guard ? runStatus.load() : uint(KPlugin::Run_Failed);
}

// First with what is here, then with what can be downloaded.
void KPluginPrivate::runWhenLoaded(bool isLocalOnly)
{
    const auto goOn = [this, isLocalOnly](KPlugin::State outcome) {
        if (outcome == KPlugin::Loaded)
            startRunner();
        else if (outcome == KPlugin::Invalid && isLocalOnly)
            runWhenLoaded(false);
        else
            finishRun(KPlugin::Run_Failed);
    };
    const QPointer<KPluginPrivate> guard(this);
    const KPlugin::State now =
        load(isLocalOnly ? KPlugin::Option_OnlyLocal : KPlugin::Option_Default, KPlugin::Load_Manual);
    if (guard && now == KPlugin::Loading)
        waitForLoad(goOn);
    else if (guard)
        goOn(now);
}

QObject* KPluginPrivate::newRunWaiter()
{
    endWaiting(m_runWaiter);
    return m_runWaiter = new QObject(this);
}

bool KPluginPrivate::endWaiting(QObject* waiter)
{
    if (!waiter || waiter != m_runWaiter)
        return false;
    m_runWaiter->deleteLater();
    m_runWaiter = nullptr;
    return true;
}

// Calls back once, with the end of the load that goes on.
void KPluginPrivate::waitForLoad(std::function<void(KPlugin::State outcome)> ended)
{
    QObject* const waiter = newRunWaiter();
    const auto end = [this, waiter, ended](KPlugin::State outcome) {
        if (endWaiting(waiter))
            ended(outcome);
    };
    connect(q, &KPlugin::loadSuccess, waiter, [end] { end(KPlugin::Loaded); });
    connect(q, &KPlugin::loadFailed, waiter, [end] { end(KPlugin::Invalid); });
    connect(q, &KPlugin::loadCanceled, waiter, [end] { end(KPlugin::Uninit); });
}

// Whoever starts plug-ins is on the way, unless the program ends first or nobody wants the plug-in any more.
void KPluginPrivate::waitForRunner(IKPluginKeeper* keeper)
{
    QObject* const waiter = newRunWaiter();
    const auto end = [this, waiter] {
        if (endWaiting(waiter))
            startRunner();
    };
    connect(keeper, &IKPluginKeeper::runnerLoadFinished, waiter, end);
    connect(keeper, &QObject::destroyed, waiter, end);
    connect(q, &KPlugin::loadCanceled, waiter, end);
}

void KPluginPrivate::startRunner()
{
    IKPluginKeeper* const keeper = state() == KPlugin::Loaded ? IKPluginKeeper::current() : nullptr;
    if (keeper && !keeper->isRunnerLoadFinished())
        return waitForRunner(keeper);
    IRunnerMgr* const runners = keeper ? keeper->getRunnerManager() : nullptr;
    const QPointer<KPluginPrivate> guard(this);
    const bool isStarted = runners && runners->runnerCount() > 0 && runners->runPlugin(q);
    // It may have told already how it ended.
    if (guard && !isStarted && runStatus == KPlugin::Run_Running)
        finishRun(KPlugin::Run_Failed);
}

void KPluginPrivate::finishRun(KPlugin::RunStatus status)
{
    runStatus = status;
    addNameSpaceTojs();
    logPluginWarning(QString("KPluginPrivate::onRunPluginFinished name:%1,version:%2,run status:%3")
                         .arg(m_attribute.name, m_attribute.version, QString::number(status)));
    if (status == KPlugin::Run_Succeed || status == KPlugin::Run_Failed)
        Q_EMIT q->runFinish(status == KPlugin::Run_Succeed);
}

void KPluginPrivate::invokeRunner(const QVariantMap& parameters)
{
    if (runStatus != KPlugin::Run_Succeed || !runner)
        return;
    const QPointer<KPluginPrivate> guard(this);
    runner->invoke(parameters);
    if (guard)
        Q_EMIT q->invoke(parameters);
}

void KPluginPrivate::addNameSpaceTojs()
{
    if (m_attribute.api_namespace.isEmpty() || runStatus != KPlugin::Run_Succeed || m_attribute.type != "dll")
        return;
    const QString library = localPath() + '/' + krt::getLibFileName(m_attribute.name);
    IKPluginKeeper* const keeper = IKPluginKeeper::current();
    if (keeper && QFile::exists(library))
        keeper->registerPluginApiToJs(m_attribute.api_namespace, nullptr);
    else
        logPluginWarning(
            QString("KPluginPrivate::addNameSpaceTojs name:%1,version:%2,strNamespace:%3 strDllPath:%4")
                .arg(m_attribute.name, m_attribute.version, m_attribute.api_namespace, library));
}

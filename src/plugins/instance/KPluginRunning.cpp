#include "platform/krt/krt.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/instance/IRunner.h"
#include "plugins/instance/IRunnerMgr.h"
#include "plugins/instance/KPluginPrivate.h"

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
        return runStatus;
    }
    runContext = context;
    runStatus = KPlugin::Run_Running;
    if (state() == KPlugin::Loaded)
        startRunner();
    else
        runWhenLoaded(true);
    return runStatus;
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
            q->onRunPluginFinished(KPlugin::Run_Failed);
    };
    const KPlugin::State now =
        load(isLocalOnly ? KPlugin::Option_OnlyLocal : KPlugin::Option_Default, KPlugin::Load_Manual);
    if (now == KPlugin::Loading)
        waitForRun(goOn);
    else
        goOn(now);
}

// Calls back once, with the end of the load that goes on.
void KPluginPrivate::waitForRun(std::function<void(KPlugin::State outcome)> ended)
{
    auto* const waiter = new QObject(this);
    const auto end = [this, waiter, ended](KPlugin::State outcome) {
        disconnect(q, nullptr, waiter, nullptr);
        waiter->deleteLater();
        ended(outcome);
    };
    connect(q, &KPlugin::loadSuccess, waiter, [end] { end(KPlugin::Loaded); });
    connect(q, &KPlugin::loadFailed, waiter, [end] { end(KPlugin::Invalid); });
    connect(q, &KPlugin::loadCanceled, waiter, [end] { end(KPlugin::Uninit); });
}

void KPluginPrivate::startRunner()
{
    IKPluginKeeper* const keeper = IKPluginKeeper::current();
    if (keeper && !keeper->isRunnerLoadFinished()) {
        // Whoever starts plug-ins is on the way.
        connect(keeper, &IKPluginKeeper::runnerLoadFinished, this, [this, keeper] {
            disconnect(keeper, &IKPluginKeeper::runnerLoadFinished, this, nullptr);
            startRunner();
        });
        return;
    }
    IRunnerMgr* const runners = keeper ? keeper->getRunnerManager() : nullptr;
    if (!runners || runners->runnerCount() < 1 || !runners->runPlugin(q))
        q->onRunPluginFinished(KPlugin::Run_Failed);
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
    runner->invoke(parameters);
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

#pragma once

#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/instance/IRunner.h"
#include "plugins/instance/IRunnerMgr.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginThreadPoolMgr.h"

#include <QStringList>

namespace support {

// Provides a plug-in with the services of the plug-in manager, without a program.
class PluginKeeper : public IKPluginKeeper, public IRunnerMgr, public IRunner
{
public:
    PluginKeeper() { setCurrent(this); }

    KPluginThreadPoolMgr* getThreadPoolMgr() override { return &pools; }
    IRunnerMgr* getRunnerManager() override { return this; }
    bool isRunnerLoadFinished() const override { return isRunnerLoaded; }
    bool isDistributerLoadSuccess() const override { return distributer; }
    QObject* getPluginInstance(const QString& name) override
    {
        return name == "kplugindistributer" ? distributer : nullptr;
    }
    void registerPluginApiToJs(const QString&, ApiCreator) override {}

    int runnerCount() override { return 1; }
    bool runPlugin(KPlugin* plugin) override
    {
        heard << "run " + plugin->runContext()["RunningParams"].toMap()["text"].toString();
        plugin->setRunner(this);
        QMetaObject::invokeMethod(plugin, "onRunPluginFinished", Qt::QueuedConnection,
                                  Q_ARG(KPlugin::RunStatus, KPlugin::Run_Succeed));
        return true;
    }
    void invoke(const QVariantMap& parameters) override
    {
        heard << "invoke " + parameters["text"].toString();
    }

    KPluginThreadPoolMgr pools;
    bool isRunnerLoaded = true;
    QObject* distributer = nullptr;
    QStringList heard;
};

} // namespace support

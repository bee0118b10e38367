#pragma once

#include "plugins/instance/Attribute.h"
#include "plugins/instance/KPlugin.h"

#include <atomic>
#include <functional>

class IKPluginKeeper;

// The run of one plug-in: loads it if it isn't loaded, has the runner manager start it, and passes parameters
// on while it runs. Owned by KPluginPrivate.
class PluginRun : public QObject
{
    Q_OBJECT

public:
    PluginRun(KPlugin* plugin, const Attribute& attribute);

    uint run(const QVariantMap& newContext);
    // Stores how the run has ended and emits the plug-in's runFinish().
    void finish(KPlugin::RunStatus outcome);
    // Ends a run that still waits for a load or for the runner manager.
    void stop();
    void invoke(const QVariantMap& parameters);
    void addNameSpaceTojs();

    std::atomic<uint> status{KPlugin::Run_None};
    QVariantMap context;
    IRunner* runner = nullptr; // not owned

private:
    void runWhenLoaded(uint options); // for options, see KPlugin::load()
    void startRunner();
    void waitForLoad(std::function<void(KPlugin::State outcome)> ended);
    void waitForRunner(IKPluginKeeper* keeper);
    QObject* newWaiter();
    // Stops waiting with this waiter. Returns false if the run was no longer waiting with it.
    bool endWaiting(QObject* waiter);

    KPlugin* const m_plugin;
    const Attribute m_attribute;
    QObject* m_waiter = nullptr; // a child, while the run waits for something
};

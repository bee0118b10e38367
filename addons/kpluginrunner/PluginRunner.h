#pragma once

#include "plugins/instance/IRunnerMgr.h"

#include <QObject>

class KPluginManager;

// Starts a program's plug-ins. Registers itself with the plug-in manager, which owns it.
class PluginRunner : public QObject, public IRunnerMgr
{
    Q_OBJECT

public:
    explicit PluginRunner(KPluginManager* manager);
    ~PluginRunner() override;

    int runnerCount() override { return 1; }
    bool runPlugin(KPlugin* plugin) override;

public Q_SLOTS:
    // Starts a plug-in by its name. The other arguments are ignored; only older versions used them.
    void run(const QString& name, const QString& entry, const QString& parameters, const QString& type);

private:
    KPluginManager* const m_manager;
};

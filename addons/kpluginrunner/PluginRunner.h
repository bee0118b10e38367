#pragma once

#include "plugins/instance/IRunnerMgr.h"

#include <QObject>

class KPluginManager;

// Starts the plug-ins of a program. It tells the plug-in manager of itself and belongs to it.
class PluginRunner : public QObject, public IRunnerMgr
{
    Q_OBJECT

public:
    explicit PluginRunner(KPluginManager* manager);
    ~PluginRunner() override;

    int runnerCount() override { return 1; }
    bool runPlugin(KPlugin* plugin) override;

public Q_SLOTS:
    // For callers that only know the name. The other texts are what older runners were told.
    void run(const QString& name, const QString& entry, const QString& parameters, const QString& type);

private:
    KPluginManager* const m_manager;
};

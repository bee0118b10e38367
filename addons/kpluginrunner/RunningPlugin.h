#pragma once

#include "plugins/instance/IRunner.h"

#include <QObject>

#include <memory>

class KPlugin;

// A plug-in that was started. Owned by the plug-in until the program ends.
//
// A plug-in of the type "dll" contains a library with its name, which exports CreateRunner(). Other plug-ins
// contain only files. Objects that use the files are notified of each run by the plug-in.
class RunningPlugin : public QObject, public IRunner
{
public:
    explicit RunningPlugin(KPlugin* plugin);
    ~RunningPlugin() override;

    bool start();
    void invoke(const QVariantMap& parameters) override;

private:
    KPlugin* const m_plugin;
    std::unique_ptr<IRunner> m_runner;
};

#pragma once

#include "plugins/instance/IRunner.h"

#include <QObject>
#include <QSharedPointer>

#include <memory>

class KPlugin;
class QLibrary;

// A plug-in that has been started. It belongs to the plug-in and ends with the program.
//
// A plug-in of the type "dll" brings a library of its name, which exports
//     extern "C" IRunner* CreateRunner(KPlugin* plugin);
// Null means that it can't run. Others bring only files: who uses those hears of each run from the plug-in.
class RunningPlugin : public QObject, public IRunner
{
public:
    explicit RunningPlugin(KPlugin* plugin);
    ~RunningPlugin() override;

    bool start();
    void invoke(const QVariantMap& parameters) override;

private:
    KPlugin* const m_plugin;
    // Its code has to be there until the last.
    QSharedPointer<QLibrary> m_library;
    std::unique_ptr<IRunner> m_runner;
};

#pragma once

#include <QObject>
#include <QPointer>
#include <QSharedPointer>

#include <atomic>
#include <mutex>

class QLibrary;
struct KOperationStrategyRequestContext;

// Finds and loads the add-on for operation strategies once, and calls its object.
class KOperationStrategyModuleLoader : public QObject
{
public:
    enum LoadState {
        Unknown,
        PluginPathError,
        PluginInstanceError,
        PluginLoadError,
        PluginLoadedAndGetInstanceError,
        PluginLoadedAndGetInstanceSuccess,
    };

    // Calls a method of the add-on's object. `method` is "Invoke" or "Query".
    bool call(const char* method, const KOperationStrategyRequestContext& context);
    // Called when the program has started.
    void OnThreadTimingEvent() { m_hasStarted = true; }

private:
    LoadState loadModule();

    std::once_flag m_loading;
    QSharedPointer<QLibrary> m_library;
    QPointer<QObject> m_instance;
    std::atomic<bool> m_hasStarted{false};
};

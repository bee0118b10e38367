#pragma once

#include "platform/Export.h"

#include <QString>

#include <atomic>
#include <mutex>
#include <string>

// Finds the plug-ins of any program through an add-on, which is loaded by the first call. Without the add-on,
// no plug-in is found. One instance for each process. Thread-safe.
class CORVANE_EXPORT KPluginConfigProxyHandle
{
public:
    static KPluginConfigProxyHandle& instance();

    // Returns the plug-in's folder. `flag` is passed to the add-on unchanged.
    QString getPluginPath(const std::string& host, const std::string& name, bool flag);
    QString getPluginResourcePath(const std::string& host, const std::string& name);
    bool hasPlugin(const std::string& host, const std::string& name, bool flag, QString& path);
    bool isPluginConfiged(const std::string& host, const std::string& name, bool flag);

    // Returns whether the user's settings select the runtime library instead of the add-on.
    bool isUseOld();
    // Returns whether the user's settings contain the path of another copy of the add-on, which may find more
    // plug-ins than the installed one.
    bool isReplaced();

private:
    struct Functions;

    KPluginConfigProxyHandle() = default;
    const Functions* functions();

    std::mutex m_mutex; // guards the loading of the add-on
    std::atomic<const Functions*> m_functions{nullptr};
};

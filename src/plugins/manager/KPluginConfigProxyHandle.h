#pragma once

#include "platform/Export.h"

#include <QString>

#include <atomic>
#include <mutex>
#include <string>

// Asks the add-on that knows for every application where its plug-ins are. It is loaded by the first question
// and stays; without it nothing is known. There is one for the process; any thread may ask.
class CORVANE_EXPORT KPluginConfigProxyHandle
{
public:
    static KPluginConfigProxyHandle& instance();

    // The flag goes to the add-on as it is.
    QString getPluginPath(const std::string& host, const std::string& name, bool flag);
    QString getPluginResourcePath(const std::string& host, const std::string& name);
    bool hasPlugin(const std::string& host, const std::string& name, bool flag, QString& path);
    bool isPluginConfiged(const std::string& host, const std::string& name, bool flag);

    // Whether the user's settings want the runtime library asked instead.
    bool isUseOld();

private:
    struct Functions;

    KPluginConfigProxyHandle() = default;
    const Functions* functions();

    std::mutex m_mutex; // over loading
    std::atomic<const Functions*> m_functions{nullptr};
};

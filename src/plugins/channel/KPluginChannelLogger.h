#pragma once

#include "plugins/channel/KPluginChannelSettings.h"

class KPluginChannelError;

// Writes the channel's log lines, each with the name of its function, if the settings enable them.
class CORVANE_EXPORT KPluginChannelLogger
{
public:
    // `scope` is written before the function's name, for example "KPluginChannelRunner::".
    KPluginChannelLogger(const ChannelSettingsPointer& settings, const char* scope)
        : m_isOn(settings && settings->isLogEnabled())
        , m_scope(scope)
    {}

    void logInfo(const char* function, const QString& context = {}) const;
    void logWarning(const char* function, const QString& text) const;
    void logError(const char* function, const KPluginChannelError& error) const;

private:
    const bool m_isOn;
    const char* const m_scope;
};

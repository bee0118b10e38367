/*
 * Composes log lines from a scope, a function name, a level and a message, and passes them to
 * KxLoggerLite under a fixed module name.
 */
#pragma once

#include "runtime/KxLoggerLite.h"

#include <QString>

// Writes log lines that begin with the name of the calling function:
//   const FunctionLog loaderLog("kpluginmgr", "KPluginLoader::");
//   loaderLog.warning(__func__, "no such file");
class FunctionLog
{
public:
    explicit FunctionLog(const char* module, const char* scope = "")
        : m_module(module)
        , m_scope(scope)
    {}

    void info(const char* function, const QString& message) const
    {
        KxLoggerLite::writeInfo(m_module, line(function, "info", message));
    }
    void warning(const char* function, const QString& message) const
    {
        KxLoggerLite::writeWarning(m_module, line(function, "warning", message));
    }
    void error(const char* function, const QString& message) const
    {
        KxLoggerLite::writeError(m_module, line(function, "error", message));
    }

private:
    QString line(const char* function, const char* level, const QString& message) const
    {
        // One call with all arguments replaces the markers in a single pass, so a "%1" within the
        // message stays as it is.
        return QString("func: %1%2, %3: %4").arg(m_scope, function, level, message);
    }

    // Only the pointers are kept, so both strings must outlive the object, as literals do.
    const char* const m_module;
    const char* const m_scope;
};

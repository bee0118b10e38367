#include "plugins/channel/KPluginChannelLogger.h"

#include "plugins/channel/KPluginChannelError.h"
#include "runtime/KxLoggerLite.h"

namespace {

constexpr char Module[] = "kpluginchannel";

} // namespace

void KPluginChannelLogger::logInfo(const char* function, const QString& context) const
{
    if (!m_isOn)
        return;
    const QString line = QString("function: %1%2").arg(m_scope, function);
    KxLoggerLite::writeInfo(Module, context.isEmpty() ? line : line + ", context: " + context);
}

void KPluginChannelLogger::logWarning(const char* function, const QString& text) const
{
    if (m_isOn)
        KxLoggerLite::writeWarning(Module, QString("function: %1%2, error: %3").arg(m_scope, function, text));
}

void KPluginChannelLogger::logError(const char* function, const KPluginChannelError& error) const
{
    if (m_isOn)
        KxLoggerLite::writeWarning(
            Module, QString("function: %1%2, step: %3, error: %4, detail_error: %5, detail_error_text: %6")
                        .arg(m_scope, function, kpluginchannel::nameOf(error.step()),
                             kpluginchannel::nameOf(error.error()), QString::number(error.detailError()),
                             error.detailErrorText()));
}

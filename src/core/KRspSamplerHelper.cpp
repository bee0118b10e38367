#include "core/KRspSamplerHelper.h"

#include "platform/desktop/TopLevelWindows.h"
#include "runtime/sharing/KWinSystemMutex.h"

quint64 KRspSamplerHelper::createResponseSampleHwnd(const QString& className, const QString& windowName)
{
    return platform::createHiddenWindow(className, windowName);
}

void KRspSamplerHelper::destroyResponseSampleHwnd(quint64 window)
{
    platform::destroyHiddenWindow(window);
}

bool namedMutexAbsent(const QString& name)
{
    QString plainName = name;
    for (const QString& space : {QStringLiteral("Global\\"), QStringLiteral("Local\\")}) {
        if (name.startsWith(space))
            plainName = name.mid(space.size());
    }
    return !KWinSystemMutex(plainName).isLocked();
}

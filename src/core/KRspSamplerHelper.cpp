#include "core/KRspSamplerHelper.h"

#include "runtime/sharing/KWinSystemMutex.h"

quint64 KRspSamplerHelper::createResponseSampleHwnd(const QString&, const QString&)
{
    return 0;
}

void KRspSamplerHelper::destroyResponseSampleHwnd(quint64) {}

bool namedMutexAbsent(const QString& name)
{
    QString plainName = name;
    for (const QString& space : {QStringLiteral("Global\\"), QStringLiteral("Local\\")}) {
        if (name.startsWith(space))
            plainName = name.mid(space.size());
    }
    return !KWinSystemMutex(plainName).isLocked();
}

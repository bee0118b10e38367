#include "services/icons/KOnlineIconProxy.h"

#include "platform/PerApplication.h"
#include "services/icons/KOnlineIconMgrImpl.h"

KOnlineIconProxy* KOnlineIconProxy::instance()
{
    return perApplication<KOnlineIconProxy>();
}

KOnlineIconProxy::KOnlineIconProxy(QObject* parent)
    : QObject(parent)
    , m_manager(std::make_unique<KOnlineIconMgrImpl>())
{}

KOnlineIconProxy::~KOnlineIconProxy() = default;

#include "moc_KOnlineIconProxy.cpp"

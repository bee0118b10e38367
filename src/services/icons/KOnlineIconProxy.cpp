#include "services/icons/KOnlineIconProxy.h"

#include "services/icons/KOnlineIconMgrImpl.h"

#include <QCoreApplication>
#include <QPointer>

KOnlineIconProxy* KOnlineIconProxy::instance()
{
    static QPointer<KOnlineIconProxy> proxy;
    if (!proxy && QCoreApplication::instance())
        proxy = new KOnlineIconProxy(QCoreApplication::instance());
    return proxy;
}

KOnlineIconProxy::KOnlineIconProxy(QObject* parent)
    : QObject(parent)
    , m_manager(std::make_unique<KOnlineIconMgrImpl>())
{}

KOnlineIconProxy::~KOnlineIconProxy() = default;

#include "moc_KOnlineIconProxy.cpp"

#include "services/cloud/KCloudAdapterProxy.h"

#include "core/KLibraries.h"

#include <QLibrary>

KCloudAdapterProxy::KCloudAdapterProxy(QObject* parent)
    : QObject(parent)
    , m_library(KLibraries::holdAddOn("kcloudadapter"))
{
    if (m_library)
        m_getHandler = reinterpret_cast<decltype(m_getHandler)>(m_library->resolve("GetCloudAdapterHandler"));
}

KCloudAdapterProxy::~KCloudAdapterProxy() = default;

cloudadapter::IKCloudAdapter* KCloudAdapterProxy::callHandler() const
{
    return m_getHandler ? m_getHandler() : nullptr;
}

#include "moc_KCloudAdapterProxy.cpp"

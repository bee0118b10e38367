#include "services/cloud/KCloudAdapterProxy.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"

KCloudAdapterProxy::KCloudAdapterProxy(QObject* parent)
    : QObject(parent)
    , m_library(KLibraries::holdAddOn("kcloudadapter"))
    , m_getHandler(corvane::functionOf<decltype(m_getHandler)>(m_library, "GetCloudAdapterHandler"))
{}

KCloudAdapterProxy::~KCloudAdapterProxy() = default;

cloudadapter::IKCloudAdapter* KCloudAdapterProxy::callHandler() const
{
    return m_getHandler ? m_getHandler() : nullptr;
}

#include "moc_KCloudAdapterProxy.cpp"

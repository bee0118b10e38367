#include "platform/krt/kccservice.h"

namespace krt::kcc {

ConfigCenterService* service()
{
    // Never destroyed, because values are stored until the process has ended.
    static auto* const only = new ConfigCenterService;
    return only;
}

void ConfigCenterService::setLoader(IConfigDllLoader* loader)
{
    const std::lock_guard lock(m_mutex);
    m_loader = loader;
}

void ConfigCenterService::reportLostValue(const QString& key)
{
    const std::lock_guard lock(m_mutex);
    if (!m_proxy && m_loader)
        m_loader->init();
    if (m_proxy)
        m_proxy->reportLostValue(key);
}

KConfigCenterSdkProxy::~KConfigCenterSdkProxy()
{
    const std::lock_guard lock(service()->m_mutex);
    if (service()->m_proxy == this)
        service()->m_proxy = nullptr;
}

void KConfigCenterSdkProxy::init(const QVariantMap& values)
{
    m_log = reinterpret_cast<LogFunction>(values["ccSdkLogFunc"].value<void*>());
    m_post = reinterpret_cast<PostFunction>(values["ccSdkPostFunc"].value<void*>());
    const std::lock_guard lock(service()->m_mutex);
    service()->m_proxy = this;
}

void KConfigCenterSdkProxy::reportLostValue(const QString& key) const
{
    constexpr int everyUser = 1;
    if (m_log)
        m_log(__func__, __LINE__, "can't store " + key);
    if (m_post)
        m_post("configcenter_store_failed", {{"key", key}}, everyUser, 0, 0);
}

} // namespace krt::kcc

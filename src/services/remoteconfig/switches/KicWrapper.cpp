/*
 * Creates the switches on first use, under a lock, so that simultaneous first calls share one
 * object.
 */
#include "services/remoteconfig/switches/KicWrapper.h"

#include "services/remoteconfig/KicSettings.h"

KicWrapper::KicWrapper(QObject* parent)
    : QObject(parent)
{}

// Defined here, where KicSettings is a complete type, as unique_ptr needs to delete it.
KicWrapper::~KicWrapper() = default;

KicSettings* KicWrapper::settings()
{
    const std::lock_guard lock(m_mutex);
    if (!m_settings)
        m_settings = std::make_unique<KicSettings>();
    return m_settings.get();
}

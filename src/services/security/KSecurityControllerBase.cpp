#include "services/security/KSecurityControllerBase.h"

KSecurityControllerBase::KSecurityControllerBase(int type, const QString& key)
    : m_type(type)
    , m_key(key)
{}

KSecurityControllerBase::~KSecurityControllerBase() = default;

void KSecurityControllerBase::setFlags(quint64 mask)
{
    changeFlags(m_flags | mask);
}

void KSecurityControllerBase::clearFlags(quint64 mask)
{
    changeFlags(m_flags & ~mask);
}

void KSecurityControllerBase::changeFlags(quint64 flags)
{
    if (std::exchange(m_flags, flags) != flags)
        onFlagsChanged(flags);
}

#include "moc_KSecurityControllerBase.cpp"

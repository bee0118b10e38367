#include "apps/store/KLumioResApply.h"

bool KLumioResApply::loadLib(QString& errorDescription, QString& errorCode)
{
    if (!loadFile("path not exist %1", errorDescription, errorCode))
        return false;
    m_query = reinterpret_cast<Query>(resolve("QueryMethod"));
    m_apply = reinterpret_cast<Apply>(resolve("LumioresApply"));
    return true;
}

bool KLumioResApply::queryMethod(const QString& method, QStringList& list, bool& flag)
{
    return m_query && m_query(method, list, flag);
}

#include "moc_KLumioResApply.cpp"

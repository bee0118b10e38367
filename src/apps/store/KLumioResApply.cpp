/*
 * Looks up the add-on's two functions after the base class has loaded the library; if QueryMethod
 * is missing, its pointer stays null and queryMethod() returns false.
 */
#include "apps/store/KLumioResApply.h"

bool KLumioResApply::loadLib(QString& errorDescription, QString& errorCode)
{
    if (!loadFile("path not exist %1", errorDescription, errorCode))
        return false;
    m_query = reinterpret_cast<decltype(m_query)>(resolve("QueryMethod"));
    m_apply = reinterpret_cast<decltype(m_apply)>(resolve("LumioresApply"));
    return true;
}

bool KLumioResApply::queryMethod(const QString& method, QStringList& list, bool& flag)
{
    return m_query && m_query(method, list, flag);
}

#include "moc_KLumioResApply.cpp"

/*
 * Keeps the creation functions of a namespace in a list and offers a caller only those that its
 * browser's permissions allow. getProperties() gives out names with their indexes, and
 * getCreateFunc() turns such an index back into a function. Entries are only appended, so an ID
 * stays valid once it is given out.
 */
#include "ExtensionObject.h"

#include "BrowserOwners.h"

#include <algorithm>

ExtensionObject::ExtensionObject(const QString& apiNamespace, const BrowserOwners& owners)
    : m_apiNamespace(apiNamespace)
    , m_owners(owners)
{}

bool ExtensionObject::has(const QString& functionName) const
{
    return std::any_of(m_functions.begin(), m_functions.end(),
                       [&](const Function& function) { return function.name == functionName; });
}

bool ExtensionObject::add(const QString& functionName, JSApiFunc create)
{
    if (functionName.isEmpty() || !create || has(functionName))
        return false;
    m_functions.push_back({functionName, create});
    return true;
}

bool ExtensionObject::isAllowed(const JSContextEnv& caller, const Function& function) const
{
    const auto information = m_owners.informationOf(caller.browserId);
    return !information || information->Allows(m_apiNamespace, function.name);
}

JSApiFunc ExtensionObject::getCreateFunc(const JSContextEnv& caller, qint32 memberId)
{
    if (memberId < 0 || std::size_t(memberId) >= m_functions.size())
        return nullptr;
    const Function function = m_functions[std::size_t(memberId)];
    // Checks the permission again, because a caller can pass an ID that getProperties() didn't
    // give it.
    return isAllowed(caller, function) ? function.create : nullptr;
}

bool ExtensionObject::getProperties(const JSContextEnv& caller, QHash<QString, qint32>& members)
{
    for (std::size_t id = 0; id < m_functions.size(); ++id) {
        // Objects that are left out still use up their IDs: if the second of three is denied, the
        // caller gets 0 and 2.
        if (isAllowed(caller, m_functions[id]))
            members.insert(m_functions[id].name, qint32(id));
    }
    return true;
}

/*
 * Routes registrations and permission data to two tables of objects and to one registry of owners
 * that both tables consult. Each table gets a built-in object in the constructor, which therefore
 * has the ID 0 and a name that later registrations can't take.
 */
#include "ExtensionMgr.h"

#include "PageObjects.h"

#include "runtime/KxLoggerLite.h"

ExtensionMgr::ExtensionMgr()
    : m_security(std::make_shared<ExtensionObject>("Security", m_owners))
    , m_extensions(std::make_shared<ExtensionObject>("VekExtension", m_owners))
{
    m_security->add("Digest", createDigest);
    m_extensions->add("Fonts", createFonts);
}

bool ExtensionMgr::registerApiNamespace(const ExtensionApi& api)
{
    // An unknown namespace ends in false, just as a refused name does in a known one.
    for (const auto& object : {m_security, m_extensions}) {
        if (object->apiNamespace() == api.apiNamespace)
            return object->add(api.functionName, api.create);
    }
    return false;
}

bool ExtensionMgr::registerAuthInfo(const ExtensionAuthInfo& information)
{
    return m_owners.add(information);
}

bool ExtensionMgr::associateAuthInfoId(const ExtensionAuthAssociation& association)
{
    return m_owners.associate(association);
}

void ExtensionMgr::reportTrackAuthInfo(const ExtensionAuthTrace& trace)
{
    const QString line = QString("browser %1: %2").arg(QString::number(trace.browserId), trace.text);
    KxLoggerLite::writeInfo("kextensionmgr", line);
}

// Objects that have moved to "VekExtension" are only available there.
bool ExtensionMgr::allowsExtention(const QString& name)
{
    return !m_extensions->has(name);
}

std::weak_ptr<IExtensionObject> ExtensionMgr::extensionObject(Extension extension)
{
    // Anything but Security gives the second table.
    return extension == Security ? m_security : m_extensions;
}

#include "web/bridge/jscore/KExtensionJsApiMgr.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "runtime/FunctionLog.h"
#include "web/engine/host/IJSPropertyList.h"

#include <QLibrary>

namespace {

const FunctionLog extensionLog("kextensionmgr");
const QString AddOn = QStringLiteral("addons/kextensionmgr/kextensionmgr");

} // namespace

KExtensionJsApiMgr& KExtensionJsApiMgr::getInstance()
{
    static KExtensionJsApiMgr instance;
    return instance;
}

KExtensionJsApiMgr::~KExtensionJsApiMgr()
{
    deinit();
}

void KExtensionJsApiMgr::writeError(const char* function, const QString& message)
{
    extensionLog.error(function, message);
}

IExtensionMgr* KExtensionJsApiMgr::manager()
{
    if (!m_isTried) {
        m_isTried = true;
        init();
    }
    return m_manager;
}

void KExtensionJsApiMgr::init()
{
    const char* const function = "KExtensionJsApiMgr::init";
    KLibraries* const libraries = KLibraries::getInstance();
    if (!libraries)
        return writeError(function, "KLibraries instance is null");
    if (!libraries->load(AddOn, QString()))
        return writeError(function, "load kextensionmgr dll fail");
    m_library = libraries->itemref(AddOn);
    if (!m_library)
        return writeError(function, "kextensionmgr lib is null");
    const auto create = corvane::functionOf<decltype(&createExtensionMgr)>(m_library, "createExtensionMgr");
    if (!create)
        return writeError(function, "resolve function createExtensionMgr() fail");
    m_manager = create();
    if (!m_manager)
        return writeError(function, "KExtensionMgrInstance is null");
    extensionLog.info(function, "KExtensionMgrInstance load succeed");
}

void KExtensionJsApiMgr::deinit()
{
    if (!m_manager)
        return;
    m_manager = nullptr;
    if (const auto end = corvane::functionOf<decltype(&deleteExtensionMgr)>(m_library, "deleteExtensionMgr"))
        end();
    else
        writeError("KExtensionJsApiMgr::deinit", "resolve function deleteExtensionMgr() fail");
}

bool KExtensionJsApiMgr::registerApiNamespace(const ExtensionApi& api)
{
    return manager() && m_manager->registerApiNamespace(api);
}

bool KExtensionJsApiMgr::registerAuthInfo(const ExtensionAuthInfo& information)
{
    return manager() && m_manager->registerAuthInfo(information);
}

bool KExtensionJsApiMgr::associateAuthInfoId(const ExtensionAuthAssociation& association)
{
    return manager() && m_manager->associateAuthInfoId(association);
}

void KExtensionJsApiMgr::reportTrackAuthInfo(const ExtensionAuthTrace& trace)
{
    if (manager())
        m_manager->reportTrackAuthInfo(trace);
}

bool KExtensionJsApiMgr::allowsExtention(const QString& name)
{
    return manager() && m_manager->allowsExtention(name);
}

IUnknown* KExtensionJsApiMgr::serviceObject()
{
    return manager() ? m_manager->serviceObject() : nullptr;
}

bool KExtensionJsApiMgr::getCreateFunc(IExtensionMgr::Extension extension, const JSContextEnv& caller,
                                       qint32 memberId, JSApiFunc& create)
{
    if (memberId < 0 || !manager())
        return false;
    const auto object = m_manager->extensionObject(extension).lock();
    const JSApiFunc function = object ? object->getCreateFunc(caller, memberId) : nullptr;
    if (function)
        create = function;
    return function;
}

bool KExtensionJsApiMgr::getProperties(IExtensionMgr::Extension extension, const JSContextEnv& caller,
                                       IJSPropertyList* members)
{
    if (!members || !manager())
        return false;
    const auto object = m_manager->extensionObject(extension).lock();
    if (!object)
        return false;
    QHash<QString, qint32> found;
    object->getProperties(caller, found);
    for (auto member = found.begin(); member != found.end(); ++member)
        members->AddMember(member.key(), IJSPropertyList::ReadOnlyProperty, member.value(), JSScope_Storage);
    return true;
}

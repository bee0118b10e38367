#pragma once

#include "web/bridge/jscore/IExtensionMgr.h"

#include <QSharedPointer>

class IJSPropertyList;
class QLibrary;

// Calls the extension manager, an add-on that is loaded when it is first needed. Without the add-on, all
// functions fail. GUI thread only.
class KExtensionJsApiMgr
{
public:
    static KExtensionJsApiMgr& getInstance();

    bool registerApiNamespace(const ExtensionApi& api);
    bool registerAuthInfo(const ExtensionAuthInfo& information);
    bool associateAuthInfoId(const ExtensionAuthAssociation& association);
    void reportTrackAuthInfo(const ExtensionAuthTrace& trace);
    bool allowsExtention(const QString& name);
    IUnknown* serviceObject();

    bool getCreateFunc(IExtensionMgr::Extension extension, const JSContextEnv& caller, qint32 memberId,
                       JSApiFunc& create);
    bool getProperties(IExtensionMgr::Extension extension, const JSContextEnv& caller,
                       IJSPropertyList* members);

    // Writes an error into the log, in the form that all code for extensions uses.
    static void writeError(const char* function, const QString& message);

private:
    KExtensionJsApiMgr() = default;
    ~KExtensionJsApiMgr();
    // Returns the add-on's manager, or null if it can't be loaded. Tries to load it only once.
    IExtensionMgr* manager();
    void init();
    void deinit();

    bool m_isTried = false;
    IExtensionMgr* m_manager = nullptr;
    QSharedPointer<QLibrary> m_library;
};

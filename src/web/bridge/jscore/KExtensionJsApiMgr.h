#pragma once

#include "web/bridge/jscore/IExtensionMgr.h"

#include <QSharedPointer>

class IJSPropertyList;
class QLibrary;

// The extension manager, an add-on that is loaded when it is first needed. Without it every question is
// answered with no. All on the GUI thread.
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

    // A line of the log, as all that has to do with extensions writes them.
    static void writeError(const char* function, const QString& message);

private:
    KExtensionJsApiMgr() = default;
    ~KExtensionJsApiMgr();
    // Null when it can't be loaded, which is tried once.
    IExtensionMgr* manager();
    void init();
    void deinit();

    bool m_isTried = false;
    IExtensionMgr* m_manager = nullptr;
    QSharedPointer<QLibrary> m_library;
};

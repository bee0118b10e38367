#pragma once

#include "web/bridge/jscore/KVekExtentionMgrImpl.h"

#include <QPointer>

class KPluginApiMgr;

// The native objects of the namespace "Extention", registered by plug-ins and the program. The namespace is
// the old form of "VekExtension": a page gets only the objects that the extension manager still allows.
class CORVANE_EXPORT KVekExtentionAPIMgr final : public KVekExtentionMgrImpl
{
public:
    static KVekExtentionAPIMgr& getInstance();

    // Sets the manager that finds the objects of plug-ins. Without this call, the plug-in manager's own is
    // used.
    HRESULT InitProxyFn(KPluginApiMgr* plugins);
    // Registers an object of a plug-in. Requests the object from the plug-in when a page first uses it.
    HRESULT AddDelayObject(const QString& name);
    HRESULT GetCreateFunc(const JSContextEnv& caller, quint32 id, JSApiFunc& create) override;

private:
    KVekExtentionAPIMgr();
    ~KVekExtentionAPIMgr();

    QPointer<KPluginApiMgr> m_plugins;
};

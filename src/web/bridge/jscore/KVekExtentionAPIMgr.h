#pragma once

#include "web/bridge/jscore/KVekExtentionMgrImpl.h"

#include <QPointer>

class KPluginApiMgr;

// The objects of the name space "Extention", which plug-ins and the program register. The old form of
// "VekExtension": a page gets only those that the extension manager still allows.
class CORVANE_EXPORT KVekExtentionAPIMgr final : public KVekExtentionMgrImpl
{
public:
    static KVekExtentionAPIMgr& getInstance();

    // Who finds the objects of plug-ins.
    HRESULT InitProxyFn(KPluginApiMgr* plugins);
    // An object of a plug-in, which is looked for when a page first asks for it.
    HRESULT AddDelayObject(const QString& name);
    HRESULT GetCreateFunc(const JSContextEnv& caller, quint32 id, JSApiFunc& create) override;

private:
    QPointer<KPluginApiMgr> m_plugins;
};

#pragma once

#include "web/bridge/jscore/KVekExtentionMgrImpl.h"

// The objects of the name space "Extention", which plug-ins and the program register. The old form of
// "VekExtension": a page gets only those that the extension manager still allows.
class CORVANE_EXPORT KVekExtentionAPIMgr final : public KVekExtentionMgrImpl
{
public:
    static KVekExtentionAPIMgr& getInstance();

    HRESULT GetCreateFunc(const JSContextEnv& caller, quint32 id, JSApiFunc& create) override;
};

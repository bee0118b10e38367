#pragma once

#include "web/bridge/jscore/IExtensionMgr.h"
#include "web/engine/host/IMAVJSCore.h"

class KVekExtentionMgrImpl;

// A name space whose members are native objects, each made when a page touches it.
class ObjectNamespace : public IJSNamespaceProvider
{
public:
    HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) final;
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) final { return S_OK; }
    HRESULT Invoke(const JSContextEnv&, qint32, const JSApiArguments&, KJSVariant*, KJSVariant*) final
    {
        return S_OK;
    }

protected:
    // Null where this page has no such member.
    virtual JSApiFunc findCreator(const JSContextEnv& caller, qint32 id) = 0;
};

// The objects that were registered with a manager of this library.
class RegisteredNamespace final : public ObjectNamespace
{
public:
    explicit RegisteredNamespace(KVekExtentionMgrImpl& manager)
        : m_manager(manager)
    {}

    HRESULT Describe(const JSContextEnv& caller, IJSPropertyList* members) override;

private:
    JSApiFunc findCreator(const JSContextEnv& caller, qint32 id) override;

    KVekExtentionMgrImpl& m_manager;
};

// Those of the extension manager.
class ExtensionNamespace final : public ObjectNamespace
{
public:
    explicit ExtensionNamespace(IExtensionMgr::Extension extension)
        : m_extension(extension)
    {}

    // 1 when there are none to be had.
    HRESULT Describe(const JSContextEnv& caller, IJSPropertyList* members) override;

private:
    JSApiFunc findCreator(const JSContextEnv& caller, qint32 id) override;

    const IExtensionMgr::Extension m_extension;
};

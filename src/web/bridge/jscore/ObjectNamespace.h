#pragma once

#include "web/bridge/jscore/IExtensionMgr.h"
#include "web/engine/host/IMAVJSCore.h"

class KVekExtentionMgrImpl;

// A namespace whose members are native objects. Each is created when a page uses it.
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
    // Returns the function that creates the member, or null if the page has no such member.
    virtual JSApiFunc findCreator(const JSContextEnv& caller, qint32 id) = 0;
};

// The namespace of the objects that are registered with one of this library's managers.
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

// The namespace of the extension manager's objects.
class ExtensionNamespace final : public ObjectNamespace
{
public:
    explicit ExtensionNamespace(IExtensionMgr::Extension extension)
        : m_extension(extension)
    {}

    // Describes the objects. Returns 1 if the extension manager has none.
    HRESULT Describe(const JSContextEnv& caller, IJSPropertyList* members) override;

private:
    JSApiFunc findCreator(const JSContextEnv& caller, qint32 id) override;

    const IExtensionMgr::Extension m_extension;
};

/*
 * Ties both namespaces to one registry of owners, so that a browser's permissions apply to each of
 * them.
 */
#pragma once

#include "BrowserOwners.h"
#include "ExtensionObject.h"

// The extension manager, which manages the native objects of the namespaces "Security" and "VekExtension".
class ExtensionMgr final : public IExtensionMgr
{
public:
    ExtensionMgr();

    bool registerApiNamespace(const ExtensionApi& api) override;
    bool registerAuthInfo(const ExtensionAuthInfo& information) override;
    bool associateAuthInfoId(const ExtensionAuthAssociation& association) override;
    void reportTrackAuthInfo(const ExtensionAuthTrace& trace) override;
    bool allowsExtention(const QString& name) override;
    IUnknown* serviceObject() override { return nullptr; }
    // The pointer is weak because the manager owns the objects. Callers must lock it and handle
    // null.
    std::weak_ptr<IExtensionObject> extensionObject(Extension extension) override;

private:
    // Must stay above both objects, which keep references to it and are constructed after it.
    BrowserOwners m_owners;
    const std::shared_ptr<ExtensionObject> m_security;
    const std::shared_ptr<ExtensionObject> m_extensions;
};

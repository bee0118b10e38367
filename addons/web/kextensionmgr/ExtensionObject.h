#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/bridge/jscore/IExtensionMgr.h"

#include <vector>

class BrowserOwners;

// The native objects of one namespace. The ID of an object is its index in the order of registration.
class ExtensionObject final : public IExtensionObject
{
public:
    ExtensionObject(const QString& apiNamespace, const BrowserOwners& owners);

    JSApiFunc getCreateFunc(const JSContextEnv& caller, qint32 memberId) override;
    bool getProperties(const JSContextEnv& caller, QHash<QString, qint32>& members) override;

    const QString& apiNamespace() const { return m_apiNamespace; }
    bool has(const QString& functionName) const;
    // Registers a function. If the name is in use, returns false and changes nothing.
    bool add(const QString& functionName, JSApiFunc create);

private:
    struct Function
    {
        QString name;
        JSApiFunc create;
    };

    bool isAllowed(const JSContextEnv& caller, const Function& function) const;

    const QString m_apiNamespace;
    const BrowserOwners& m_owners;
    std::vector<Function> m_functions;
};

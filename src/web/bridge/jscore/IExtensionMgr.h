#pragma once

#include "web/bridge/jscore/JSApiFunc.h"
#include "web/engine/host/ScriptValues.h"

#include <QHash>

#include <memory>

// Decides which native objects an owner's pages can find. Pages of an owner without this object can find all
// of them. Implemented by the program.
class IExtensionAuthInfo : public IUnknown
{
public:
    static constexpr GUID iid{"0C5A3A52-53B6-4F0E-9B0D-3E1B7C2A9D41"};

    virtual bool Allows(const QString& apiNamespace, const QString& functionName) = 0;
};

// A native object of a namespace, with the function that creates it.
struct ExtensionApi
{
    QString apiNamespace;
    QString functionName;
    JSApiFunc create = nullptr;
};

// The permissions that an owner of pages registers under a key.
struct ExtensionAuthInfo
{
    QString ownerName;
    QString informationKey;
    IExtensionAuthInfo* information = nullptr;
};

// Assigns an owner's registered permissions to a browser.
struct ExtensionAuthAssociation
{
    qint32 browserId = 0;
    QString ownerName;
    QString informationKey;
};

// A log message about a browser's permissions.
struct ExtensionAuthTrace
{
    qint32 browserId = 0;
    QString text;
};

// The native objects of one namespace.
class IExtensionObject
{
public:
    virtual ~IExtensionObject() = default;

    // Returns the function that creates the member, or null if the page has no such member.
    virtual JSApiFunc getCreateFunc(const JSContextEnv& caller, qint32 memberId) = 0;
    virtual bool getProperties(const JSContextEnv& caller, QHash<QString, qint32>& members) = 0;
};

// The interface of the extension manager add-on, which copies the data that it is given.
class IExtensionMgr
{
public:
    enum Extension { Security, VekExtension };

    virtual bool registerApiNamespace(const ExtensionApi& api) = 0;
    virtual bool registerAuthInfo(const ExtensionAuthInfo& information) = 0;
    virtual bool associateAuthInfoId(const ExtensionAuthAssociation& association) = 0;
    virtual void reportTrackAuthInfo(const ExtensionAuthTrace& trace) = 0;
    // Returns whether pages still get the object with that name from the old namespace "Extention".
    virtual bool allowsExtention(const QString& name) = 0;
    // Returns the add-on's service object, or null if there is none. The add-on keeps its ownership.
    virtual IUnknown* serviceObject() = 0;
    virtual std::weak_ptr<IExtensionObject> extensionObject(Extension extension) = 0;

protected:
    ~IExtensionMgr() = default;
};

// The add-on's functions.
extern "C" {
Q_DECL_EXPORT IExtensionMgr* createExtensionMgr();
Q_DECL_EXPORT void deleteExtensionMgr();
}

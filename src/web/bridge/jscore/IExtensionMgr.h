#pragma once

#include "web/bridge/jscore/JSApiFunc.h"
#include "web/engine/host/ScriptValues.h"

#include <QHash>

#include <memory>

// What the extension manager add-on offers, and what it is told. The add-on copies what it keeps.

// Decides which objects the pages of its owner find. Without one they find all.
class IExtensionAuthInfo : public IUnknown
{
public:
    static constexpr GUID iid{"0C5A3A52-53B6-4F0E-9B0D-3E1B7C2A9D41"};

    virtual bool Allows(const QString& apiNamespace, const QString& functionName) = 0;
};

struct ExtensionApi
{
    QString apiNamespace;
    QString functionName;
    JSApiFunc create = nullptr;
};

struct ExtensionAuthInfo
{
    QString ownerName;
    QString informationKey;
    IExtensionAuthInfo* information = nullptr;
};

struct ExtensionAuthAssociation
{
    qint32 browserId = 0;
    QString ownerName;
    QString informationKey;
};

struct ExtensionAuthTrace
{
    qint32 browserId = 0;
    QString text;
};

// The objects of one name space.
class IExtensionObject
{
public:
    virtual ~IExtensionObject() = default;

    // Null where this page has no member of that id.
    virtual JSApiFunc getCreateFunc(const JSContextEnv& caller, qint32 memberId) = 0;
    virtual bool getProperties(const JSContextEnv& caller, QHash<QString, qint32>& members) = 0;
};

class IExtensionMgr
{
public:
    enum Extension { Security, VekExtension };

    virtual bool registerApiNamespace(const ExtensionApi& api) = 0;
    virtual bool registerAuthInfo(const ExtensionAuthInfo& information) = 0;
    virtual bool associateAuthInfoId(const ExtensionAuthAssociation& association) = 0;
    virtual void reportTrackAuthInfo(const ExtensionAuthTrace& trace) = 0;
    // Whether pages still get an object of that name from "Extention".
    virtual bool allowsExtention(const QString& name) = 0;
    // Null when there is none. It stays the add-on's.
    virtual IUnknown* serviceObject() = 0;
    virtual std::weak_ptr<IExtensionObject> extensionObject(Extension extension) = 0;

protected:
    ~IExtensionMgr() = default;
};

// The add-on's two entries: "createExtensionMgr" and "deleteExtensionMgr".
using CreateExtensionMgrFunction = IExtensionMgr* (*)();
using DeleteExtensionMgrFunction = void (*)();

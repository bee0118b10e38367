#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

#include <QVariantMap>

class IJSApiBrowsersGroup;
class IJSApiCefBrowser;
class IJSApiCefRequestContext;
class IJSApiCefService;
class IJSClassEvents;
class IJSExtentionObject;
class IJSPropertyList;
class IKJSApiAuthorizer;
class IKJSLocalHandler;
class IKJSVekAppService;
class QObject;
struct JSCoreEventArgs;

// When a browser's widget was made, its browser, the first page on its way, drawn by a process and there; in
// milliseconds since 1970, 0 for what hasn't happened.
struct BrowserProfileInfo
{
    qint64 constructed = 0;
    qint64 created = 0;
    qint64 loading = 0;
    qint64 renderViewReady = 0;
    qint64 loaded = 0;
    QVariantMap extras;
};

// What the core knows of a living browser.
class IJSBrowserInfo
{
public:
    virtual IJSApiCefBrowser* GetBrowser() = 0;
    virtual IJSApiBrowsersGroup* GetBrowsersGroup() = 0; // may be null
    // The browser moves to another group; null leaves it in none.
    virtual void SetBrowsersGroup(IJSApiBrowsersGroup* group) = 0;
    virtual IJSApiCefRequestContext* GetRequestContext() = 0;
    virtual IKJSLocalHandler* GetLocalHandler() = 0; // may be null
    // What the browser's owner has measured.
    virtual const BrowserProfileInfo& GetProfileInfo() = 0;
    virtual void SetProfileInfo(const BrowserProfileInfo& info) = 0;
    virtual void Close() = 0;

protected:
    ~IJSBrowserInfo() = default;
};

// Objects that every page finds by name. Several providers may add members to one.
class IJSNamespaceProvider
{
public:
    virtual ~IJSNamespaceProvider() = default;

    virtual HRESULT Describe(const JSContextEnv& caller, IJSPropertyList* members) = 0;
    virtual HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) = 0;
    virtual HRESULT PutProperty(const JSContextEnv& caller, qint32 id, const KJSVariant& value) = 0;
    virtual HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments,
                           KJSVariant* result, KJSVariant* error) = 0;
};

// The JavaScript core: the engine with its browsers, and the native objects that pages can call. A library of
// its own, loaded when the first page is shown. Pointers it answers stay its own.
class IMAVJSCore
{
public:
    virtual IJSApiCefService* GetJSApiCefService() = 0;
    // Null when that browser is gone.
    virtual IJSBrowserInfo* GetBrowserInfo(qint32 browserId) = 0;

    // The provider lives as long as the core.
    virtual void RegisterNamespace(const QString& name, IJSNamespaceProvider* provider) = 0;
    virtual qint32 AllocClassId() = 0;
    // Makes a page's value of a native object and takes over the caller's reference.
    virtual HRESULT BindObject(const JSContextEnv& caller, IJSExtentionObject* object, qint64 bindValue,
                               KJSVariant* result) = 0;

    // Decides for the browsers' group of that name, else for the namespace, and with an empty name for all
    // others. What needs a right is refused where nobody decides.
    virtual HRESULT RegisterAuthorizer(const QString& name, IKJSApiAuthorizer* authorizer) = 0;
    // The one of exactly that name, or null.
    virtual IKJSApiAuthorizer* GetAuthorizer(const QString& name) = 0;
    // Asks whoever decides about the caller, who may ask the user: meanwhile the page may go.
    virtual bool IsAuthorized(const QueryAuthInfo& question) = 0;
    // What a person is told that a right is about.
    virtual QString GetScopeText(EVEKJSApiAuthScope scope) = 0;

    // Something that is deleted when the caller's page has gone, also by navigation: a parent for what a page
    // needs only as long as it is there. Null when it has gone.
    virtual QObject* GetPage(const JSContextEnv& caller) = 0;
    // Pages give functions to native objects as values with an IJSObjectWarp. Runs one of them soon; false
    // when its page has gone.
    virtual bool CallFunction(const JSContextEnv& caller, const KJSVariant& function,
                              const KJSVariantList& arguments) = 0;
    virtual bool IsPageFunction(const JSContextEnv& caller, const KJSVariant& value) = 0;
    virtual IJSClassEvents* GetClassEvents(qint32 classId) = 0;

    // Does what an event asks for that a local handler has brought to the GUI thread.
    virtual void DispatchEvent(const JSCoreEventArgs& event) = 0;

    // Closes all browsers and lets go of everything that came from outside.
    virtual void Uninitialize() = 0;

protected:
    ~IMAVJSCore() = default;
};

// The library's one entry: "GetMAVJSCoreDelegate".
using GetMAVJSCoreDelegateFunction = IMAVJSCore* (*)(IKJSVekAppService* host);

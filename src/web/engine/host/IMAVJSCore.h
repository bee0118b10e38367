#pragma once

#include "platform/Export.h"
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

// Times in a browser's life, in milliseconds since 1970, or 0 if they aren't known yet.
struct BrowserProfileInfo
{
    qint64 constructed = 0;
    qint64 created = 0;
    qint64 loading = 0;
    qint64 renderViewReady = 0;
    qint64 loaded = 0;
    QVariantMap extras;
};

// The core's information about an open browser.
class IJSBrowserInfo
{
public:
    virtual IJSApiCefBrowser* GetBrowser() = 0;
    virtual IJSApiBrowsersGroup* GetBrowsersGroup() = 0; // may be null
    // Moves the browser to another group. If `group` is null, it is in none.
    virtual void SetBrowsersGroup(IJSApiBrowsersGroup* group) = 0;
    virtual IJSApiCefRequestContext* GetRequestContext() = 0;
    virtual IKJSLocalHandler* GetLocalHandler() = 0; // may be null
    // Returns the times that the browser's owner has set.
    virtual const BrowserProfileInfo& GetProfileInfo() = 0;
    virtual void SetProfileInfo(const BrowserProfileInfo& info) = 0;
    virtual void Close() = 0;

protected:
    ~IJSBrowserInfo() = default;
};

// Adds members to an object that every page finds by its name. An object can have several providers.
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

// The JavaScript core: the browser engine with its browsers, and the native objects that pages can call. A
// library that is loaded when the first page is shown. Returned pointers are owned by the core.
class CORVANE_EXPORT IMAVJSCore
{
public:
    virtual IJSApiCefService* GetJSApiCefService() = 0;
    // Returns the browser with this ID, or null if it is closed.
    virtual IJSBrowserInfo* GetBrowserInfo(qint32 browserId) = 0;

    // Adds a provider for an object with this name. The provider must exist as long as the core.
    virtual void RegisterNamespace(const QString& name, IJSNamespaceProvider* provider) = 0;
    virtual qint32 AllocClassId() = 0;
    // Sets `result` to a value that gives the page a native object. Takes the caller's reference to the
    // object.
    virtual HRESULT BindObject(const JSContextEnv& caller, IJSExtentionObject* object, qint64 bindValue,
                               KJSVariant* result) = 0;

    // Sets the authorizer for the pages of the browser group with this name, or for the namespace with this
    // name. If `name` is empty, it decides for all others. Calls that need a right are refused if there is no
    // authorizer.
    virtual HRESULT RegisterAuthorizer(const QString& name, IKJSApiAuthorizer* authorizer) = 0;
    // Returns the authorizer that was registered with this name, or null if there is none.
    virtual IKJSApiAuthorizer* GetAuthorizer(const QString& name) = 0;
    // Returns whether the caller has the right. The authorizer may ask the user, and the page may be closed
    // meanwhile.
    virtual bool IsAuthorized(const QueryAuthInfo& question) = 0;
    // Returns the description of a right that users see.
    virtual QString GetScopeText(EVEKJSApiAuthScope scope) = 0;

    // Returns an object that is deleted when the caller's page is closed or replaced by another one, as a
    // parent for objects that only this page needs. Returns null if the page is already closed.
    virtual QObject* GetPage(const JSContextEnv& caller) = 0;
    // Calls a function that a page has passed to a native object, from the event loop. Such a function is a
    // value with an IJSObjectWarp. Returns false if its page is closed.
    virtual bool CallFunction(const JSContextEnv& caller, const KJSVariant& function,
                              const KJSVariantList& arguments) = 0;
    virtual bool IsPageFunction(const JSContextEnv& caller, const KJSVariant& value) = 0;
    virtual IJSClassEvents* GetClassEvents(qint32 classId) = 0;

    // Handles an event that a local handler has passed to the GUI thread.
    virtual void DispatchEvent(const JSCoreEventArgs& event) = 0;

    // Closes all browsers and releases all providers, authorizers and services.
    virtual void Uninitialize() = 0;

protected:
    ~IMAVJSCore() = default;
};

// The library's only entry point.
extern "C" Q_DECL_EXPORT IMAVJSCore* GetMAVJSCoreDelegate(IKJSVekAppService* host);
using GetMAVJSCoreDelegateFunction = decltype(&GetMAVJSCoreDelegate);

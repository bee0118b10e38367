#pragma once

#include "MemberList.h"
#include "PageFunctions.h"

#include "platform/kbase/xo_comptr.h"
#include "web/engine/host/IJSExtentionObject.h"

#include <QJsonObject>

#include <functional>
#include <map>
#include <memory>

class Browser;
class Core;
class IKJSApiAuthorizer;

// The native objects that one page's scripts have: the namespaces, and the objects that the scripts got from
// them. Scripts know the objects by numbers, which are only valid in that page.
class PageObjects
{
public:
    PageObjects(Core& core, Browser& browser);
    ~PageObjects();

    // Starts a new page: releases the previous page's objects, and returns the namespaces for the new one.
    QString begin(double documentId);
    // Reads a property. `call` contains the object's number, the member's index and the arguments.
    QString get(const QJsonArray& call);
    // Writes a property. `call` is as for get().
    QString set(const QJsonArray& call);
    // Calls a function. `call` is as for get().
    QString invoke(const QJsonArray& call);
    // Releases the objects with these numbers, which scripts no longer use.
    void release(const QJsonArray& numbers);

    // Returns an object that is deleted with the page.
    QObject* page() const { return m_functions.get(); }
    void endPage() { m_functions.reset(); }
    bool hasFunction(const KJSVariant& value) const { return m_functions && m_functions->origin(value); }
    bool callFunction(const KJSVariant& function, const KJSVariantList& arguments);

private:
    struct Object
    {
        kbase::xo_comptr<IJSExtentionObject> native; // null for a namespace
        std::shared_ptr<MemberList> members;
        QString name; // the path by which scripts reach the object
    };
    struct Use;

    JSContextEnv caller() const;
    QJsonObject add(const Object& object, int type);
    QString use(const QJsonArray& call, const std::function<HRESULT(Use&)>& function);
    IKJSApiAuthorizer* authorizerOf(const Use& use) const;
    bool isAllowed(const Use& use) const;
    void tellAuthorizer(const Use& use) const;

    // Converts a value from a script. `name` is the native function or property that gets it.
    KJSVariant fromJson(const QJsonValue& value, const QString& name) const;
    // Converts a value for a script. Gives native objects numbers, and then sets hasObjects to true.
    QJsonValue toJson(const KJSVariant& value, const QString& name, bool& hasObjects);
    QJsonValue describe(IUnknown* object, const QString& name, bool& hasObjects);

    Core& m_core;
    Browser& m_browser;
    std::unique_ptr<PageFunctions> m_functions;
    std::map<int, Object> m_objects;
    std::map<int, std::shared_ptr<MemberList>> m_classes;
    int m_lastNumber = 0;
};

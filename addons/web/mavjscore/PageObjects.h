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

// The native objects that the scripts of one page have: the namespaces and what they got from them. Scripts
// know them by numbers, which mean nothing in other pages.
class PageObjects
{
public:
    PageObjects(Core& core, Browser& browser);
    ~PageObjects();

    // Another page begins: the objects of the last one go, and this one gets the namespaces.
    QString begin(double documentId);
    // The text is a list: object, member, arguments.
    QString get(const QJsonArray& call);
    QString set(const QJsonArray& call);
    QString invoke(const QJsonArray& call);
    // Scripts have lost these.
    void release(const QJsonArray& numbers);

    // Lives as long as the page does.
    QObject* page() const { return m_functions.get(); }
    void endPage() { m_functions.reset(); }
    bool hasFunction(const KJSVariant& value) const { return m_functions && m_functions->origin(value); }
    bool callFunction(const KJSVariant& function, const KJSVariantList& arguments);

private:
    struct Object
    {
        kbase::xo_comptr<IJSExtentionObject> native; // null for a namespace
        std::shared_ptr<MemberList> members;
        QString name; // as scripts reach it
    };
    struct Use;

    JSContextEnv caller() const;
    QJsonObject add(const Object& object, int type);
    QString use(const QJsonArray& call, const std::function<HRESULT(Use&)>& function);
    IKJSApiAuthorizer* authorizerOf(const Use& use) const;
    bool isAllowed(const Use& use) const;
    void tellAuthorizer(const Use& use) const;

    // The name is that of what gets the value.
    KJSVariant fromJson(const QJsonValue& value, const QString& name) const;
    // Objects get numbers; hasObjects tells whether there were any.
    QJsonValue toJson(const KJSVariant& value, const QString& name, bool& hasObjects);
    QJsonValue describe(IUnknown* object, const QString& name, bool& hasObjects);

    Core& m_core;
    Browser& m_browser;
    std::unique_ptr<PageFunctions> m_functions;
    std::map<int, Object> m_objects;
    std::map<int, std::shared_ptr<MemberList>> m_classes;
    int m_lastNumber = 0;
};

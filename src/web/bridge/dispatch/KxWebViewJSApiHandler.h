#pragma once

#include "platform/Export.h"
#include "web/bridge/dispatch/KxWebViewSecurityLevel.h"

#include <QObject>
#include <QPair>
#include <QVariant>

#include <memory>

class KxWebViewAsynJSObject;
class KxWebViewJSContext;
class KxWebViewJsApiRunner;

// Handles what pages call in one namespace, such as "common.account". Each slot whose only parameter is a
// KxWebViewJSContext& is a method of that name, which writes its result into the context. To return the
// result later, the slot leaves the context unchanged, stores a copy and passes the copy to
// KxWebViewAsynJSObject::publishResult(). The page gets no answer from a method without a result, unless it
// fails. Owns the handlers that are registered with it. GUI thread only.
//
// If the property "dispatchMethod" is true, the slot of that name gets all calls that no other slot
// handles. The method's name is in the context's property "method".
class CORVANE_EXPORT KxWebViewJSApiHandler : public QObject
{
    Q_OBJECT

public:
    KxWebViewJSApiHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxWebViewJSApiHandler() override;

    // Registers the handlers of the namespaces within this one. Called when one of them is first needed.
    virtual void initHandlers();
    // Registers the handler under the name and takes ownership of it. Deletes the previous handler of that
    // name.
    virtual void setHandler(const QString& name, KxWebViewJSApiHandler* handler);
    // Returns the handler for the longest registered namespace that method begins with, and the namespace. If
    // there is none, returns an empty name and null.
    virtual QPair<QString, KxWebViewJSApiHandler*> findHandler(const QString& method);
    virtual bool isHandlersValid() const;

    // Returns the object that the page calls, or null if it has been deleted.
    KxWebViewAsynJSObject* jsObject() const;
    void setJsObject(KxWebViewAsynJSObject* jsObject);
    // Returns the page's web view, or null if there is none.
    KxWebViewJsApiRunner* container() const;

    // Sets whether the page shows an alert if it calls a method without parameters. Use it only while you
    // develop pages.
    void enableJsAlert(bool enable);
    bool isJsAlertEnable() const;
    void jsAlert(const QString& message);

    // Returns the request's "params". If they are empty, warnIfEmpty is true and alerts are enabled, the page
    // shows an alert.
    QVariantMap parseContextArgs(KxWebViewJSContext& context, bool warnIfEmpty);

protected Q_SLOTS:
    void disableGlobalInfoCollect(KxWebViewJSContext& context);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
